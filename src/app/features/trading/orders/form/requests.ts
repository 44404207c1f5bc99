import { Decimal } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { Order } from '@sdk/trading/order';
import { OrderFormRequest } from '@sdk/trading/order-form';
import { contractsOf } from '@store/orders/model';
import type { LevelName } from '../../common/levels';
import { roundToTick } from '../../common/pips';
import type { ExpirationTimes } from './expiration';
import { typedNumber } from './model';
import type { OrderDraft } from './order-form';

// Prices travel with `digits`, those of the instrument.

/** A level that is off is sent, never left out. */
const NO_LEVEL = new Decimal(0, 0);

const typedDecimal = (text: string | null, digits: number) => new Decimal(typedNumber(text), digits);

/** A level whose field the client hasn't left yet may lie beside the tick. */
const levelOf = ({ price: { minStep }, ...draft }: OrderDraft, name: LevelName, digits: number) =>
  draft[name].checkbox
    ? new Decimal(roundToTick(typedNumber(draft[name].price), minStep ?? 0), digits)
    : NO_LEVEL;

/** Whose order it is, in what, and of which kind. */
const subjectOf = ({ account, instrumentFeed, direction, type }: OrderDraft) => ({
  accountId: account?.id ?? null,
  instrument: instrumentFeed?.instrument.symbol ?? null,
  direction,
  type,
});

const feedOf = ({ instrumentFeed }: OrderDraft) => ({ feedId: instrumentFeed?.feed.id ?? null });

/** Nothing while the price of a waiting order is missing, or the figure that the client gives. */
export function calculationRequest(draft: OrderDraft, digits: number): OrderFormRequest | undefined {
  const leader = draft.capture.lastVisited;
  const given = typedDecimal(draft[leader].val, digits);
  const price = draft.type === 'market' ? undefined : typedDecimal(draft.price.val, digits);
  if (!given.value || (price && !price.value)) return undefined;
  return fill(OrderFormRequest, {
    ...subjectOf(draft),
    ...feedOf(draft),
    ...(price && { price }),
    ...(leader === 'volume' ? { contracts: given.value } : { orderMargin: given }),
  });
}

export const costRequest = (draft: OrderDraft, digits: number): Order =>
  fill(Order, {
    ...subjectOf(draft),
    ...feedOf(draft),
    volume: typedNumber(draft.volume.val) || 0,
    price: new Decimal(typedNumber(draft.price.val) || 0, digits),
  });

/** Nothing when the volume is no plain decimal number. */
function getCommonOrderRequest(draft: OrderDraft, digits: number, times: ExpirationTimes) {
  const { type, price, volume, expiration } = draft;
  const contracts = typedNumber(volume.val);
  if (!/^\d+(\.\d+)?$/.test(String(contracts))) return undefined;
  return {
    ...subjectOf(draft),
    contracts,
    takeProfit: levelOf(draft, 'takeProfit', digits),
    stopLoss: levelOf(draft, 'stopLoss', digits),
    ...(type !== 'market' && {
      price: typedDecimal(price.val, digits),
      expirationTime: expiration.checkbox ? times[expiration.value] : 0,
    }),
  };
}

/** A market order carries the price that its side shows. */
export function getNewOrderReq(draft: OrderDraft, digits: number, times: ExpirationTimes): Order | undefined {
  const common = getCommonOrderRequest(draft, digits, times);
  const price = typedDecimal(draft.prices[draft.direction], digits);
  return common && fill(Order, { price, ...common, ...feedOf(draft) });
}

export function getEditOrderReq(
  { orderId }: Order,
  draft: OrderDraft,
  digits: number,
  times: ExpirationTimes,
): Order | undefined {
  const common = getCommonOrderRequest(draft, digits, times);
  return common && fill(Order, { ...common, orderId, status: 'active' });
}

/** With the order's own figures: whatever has been typed over them, it can be cancelled. */
export function getCancelOrderReq(order: Order): Order {
  const { orderId, accountId, instrument, type, direction, takeProfit, stopLoss, price, expirationTime } =
    order;
  return fill(Order, {
    orderId,
    accountId,
    instrument,
    type,
    direction,
    status: 'canceled',
    contracts: contractsOf(order),
    takeProfit: takeProfit?.value ? takeProfit : NO_LEVEL,
    stopLoss: stopLoss?.value ? stopLoss : NO_LEVEL,
    ...(type !== 'market' && { price, expirationTime: expirationTime ?? 0 }),
  });
}
