import type { Decimal } from '@core/codec/decimals';
import { Order, OrderField } from '@sdk/trading/order';
import { type Direction, type OrderStatus, UpdateType } from '@sdk/trading/enums';
import type { DealModel } from '../positions/deal-model';
import { signedComparator } from '../sorting/model';

export class OrderModel extends Order {
  /** The one that the order had before the notification that it came with; absent when it wasn't a working order. */
  previousStatus?: OrderStatus | null;
  /** What the client would trade at now; lists set it. */
  currentPrice?: Decimal;

  /** When the order came to its end, or when it expires. */
  get effectiveTime(): number | null {
    switch (this.status) {
      case 'canceled':
        return this.cancellationTime;
      case 'filled':
        return this.filledTime;
      case 'rejected':
        return this.rejectTime;
      default:
        return this.expirationTime;
    }
  }

  get effectivePrice(): Decimal | null | undefined {
    if (this.status === 'filled') return this.filledPrice;
    return isWorking(this) ? this.currentPrice : undefined;
  }
}

export const isWorking = ({ status }: Pick<Order, 'status'>) =>
  status === 'active' || status === 'in execution';

/** The id travels as 0 for an order that opens a deal. */
export const closesDeal = ({ dealId }: Pick<Order, 'dealId'>) => !!dealId && dealId !== '0';

/** Whether a notified order is over. */
export const hasEnded = (order: Pick<Order, 'status' | 'updateType'>) =>
  order.updateType === UpdateType.UPD_UPDATE && !isWorking(order);

export const orderComparator = signedComparator<Order>({
  [OrderField.instrument]: (order) => order.instrument ?? '',
  [OrderField.direction]: (order) => order.direction ?? '',
  [OrderField.type]: (order) => order.type ?? '',
  [OrderField.volume]: (order) => order.volume ?? 0,
  [OrderField.price]: (order) => order.price?.value ?? 0,
  [OrderField.sortingTime]: (order) => order.creationTime ?? 0,
});

/** The newest first. */
export const DEFAULT_SORTING = -OrderField.sortingTime;

type Sized = Partial<Pick<Order, 'contracts' | 'volume'>>;

/** What the client types is contracts; `volume` counts units, of which a contract may hold many. */
export const contractsOf = ({ contracts, volume }: Sized): number => contracts || volume || 0;

/** What of an instrument is held and what is on its way: its open deal, if any, and the working orders. */
export interface Exposure {
  readonly deal: (Pick<DealModel, 'direction'> & Sized) | undefined;
  readonly executing: readonly (Pick<Order, 'direction'> & Sized)[];
}

const sum = (orders: Exposure['executing']) => orders.reduce((total, order) => total + contractsOf(order), 0);
const going = (direction: Direction, orders: Exposure['executing']) =>
  sum(orders.filter((order) => order.direction === direction));

/** Negative when more is sold than bought. */
export function netVolume({ deal, executing }: Exposure): number {
  const held = contractsOf(deal ?? {}) * (deal?.direction === 'sell' ? -1 : 1);
  return held + going('buy', executing) - going('sell', executing);
}

/**
 * How much of a position of that direction may still be closed: without the orders of the same direction, as it is
 * meant.
 */
export const closableVolume = ({ deal, executing }: Exposure, direction: Direction): number =>
  (deal?.direction === direction ? contractsOf(deal) : 0) - going(direction, executing);
