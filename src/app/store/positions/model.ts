import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { type Deal, DealField } from '@sdk/trading/deal';
import { type DealStatus, UpdateType } from '@sdk/trading/enums';
import type { CurrencyRate } from '@sdk/wallet/currency';
import { signedComparator } from '../sorting/model';
import { type DealModel, gainAt } from './deal-model';

/** The deals of the account in one instrument. */
export interface PositionEntry {
  readonly instrument: string;
  readonly dealIds: readonly string[];
}

/** Whether a notification tells how the deal or order stands. */
export const isNews = ({ updateType }: Pick<Deal, 'updateType'>) =>
  updateType === UpdateType.UPD_CREATE || updateType === UpdateType.UPD_UPDATE;

export const isActiveDealStatus = (status: DealStatus | null | undefined) =>
  status === 'open' || status === 'closing';

const ranks: Readonly<Record<DealStatus, number>> = { open: 0, closing: 1, trade: 2, closed: 4 };
const rankOf = ({ status }: Pick<Deal, 'status'>) => (status ? ranks[status] : 0);
/** The open ones first. */
export const compareDealStatus = (a: Pick<Deal, 'status'>, b: Pick<Deal, 'status'>) => rankOf(a) - rankOf(b);

const valueOf = (figure: Decimal | null | undefined) => figure?.value ?? 0;

export const dealComparator = signedComparator<Deal>({
  [DealField.instrument]: (deal) => deal.instrument ?? '',
  [DealField.direction]: (deal) => deal.direction ?? '',
  [DealField.volume]: (deal) => deal.volume ?? 0,
  [DealField.openPrice]: (deal) => valueOf(deal.openPrice),
  [DealField.netProfit]: (deal) => valueOf(deal.netProfit),
  [DealField.commission]: (deal) => valueOf(deal.commission),
  [DealField.swap]: (deal) => valueOf(deal.swap),
  [DealField.openTime]: (deal) => deal.openTime ?? 0,
});

/** To so many digits, a half upwards. */
export const roundToDigits = (value: number, digits: number) =>
  Math.round(value * 10 ** digits) / 10 ** digits;

type Rate = Pick<CurrencyRate, 'bid' | 'ask'>;
const sideOf = ({ direction }: Deal, rate: Rate) => (direction === 'buy' ? rate.bid : rate.ask);

/** What else a deal's value depends on. */
export interface Terms {
  /** A new one, of the currencies of the deal. */
  readonly rate?: Rate | undefined;
  /** Of the account's money. The deal itself may have none: a profit of nothing comes as a plain 0. */
  readonly currencyDigits?: number | undefined;
}

/** The deal as it stands at that price. One that is closed stays as it is. */
export function recalculateDeal(
  deal: DealModel,
  price: number,
  { rate, currencyDigits }: Terms = {},
): DealModel {
  if (!isActiveDealStatus(deal.status)) return deal;
  const digits = currencyDigits ?? deal.netProfit?.digits ?? 2;
  // a rate of 0 means that there is none yet
  const profitCR = (rate && sideOf(deal, rate)) || (deal.profitCR ?? 1);
  const gain = gainAt(deal, price);
  const converted = deal.isMVBasedProfit
    ? marketValueGain(deal, price, profitCR, digits)
    : roundToDigits(gain * profitCR, digits);
  const net = converted + valueOf(deal.commission) + valueOf(deal.swap);
  return setNetTakeProfitAndStopLoss(
    deal.with({
      profitCR,
      closePrice: createFromNumber(price, deal.openPrice?.digits),
      profit: createFromNumber(gain, deal.profit?.digits),
      convertedProfit: createFromNumber(converted, digits),
      netProfit: createFromNumber(net, digits),
    }),
  );
}

/** What the position is worth now less what was paid for it, each converted at the rate of its own day. */
function marketValueGain(deal: Deal, price: number, profitCR: number, digits: number): number {
  const volume = deal.volume ?? 0;
  const now = roundToDigits(price * volume * profitCR, digits);
  const then = roundToDigits(valueOf(deal.openPrice) * volume * (deal.oPCR ?? 1), digits);
  return deal.direction === 'buy' ? now - then : then - now;
}

/** Completes a deal that nobody else has yet. */
export function setNetTakeProfitAndStopLoss(deal: DealModel): DealModel {
  const digits = deal.netProfit?.digits ?? 2;
  const rate = deal.profitCR ?? 1;
  const resultAt = (level: Decimal | null) => {
    if (!level || level.value <= 0) return undefined;
    const gain = deal.isMVBasedProfit
      ? marketValueGain(deal, level.value, rate, digits)
      : gainAt(deal, level.value) * rate;
    return createFromNumber(gain + valueOf(deal.swap) + valueOf(deal.commission), digits);
  };
  deal.netTakeProfit = resultAt(deal.takeProfit);
  deal.netStopLoss = resultAt(deal.stopLoss);
  return deal;
}

/**
 * The deal at the price of its side; the very same one when neither that price nor the rate is new to it. A price
 * of 0 means that there is none yet.
 */
export function revalued(deal: DealModel, price: number | null | undefined, terms: Terms): DealModel {
  if (!price) return deal;
  const { rate } = terms;
  const known = deal.closePrice?.value === price && (!rate || sideOf(deal, rate) === deal.profitCR);
  return known && deal.convertedProfit ? deal : recalculateDeal(deal, price, terms);
}

/** By instrument, in the order in which each first occurs. */
export function positionsOf(deals: Iterable<Deal>): PositionEntry[] {
  const ids = new Map<string, string[]>();
  for (const { instrument, id } of deals) {
    if (!instrument || !id) continue;
    const held = ids.get(instrument);
    if (held) held.push(id);
    else ids.set(instrument, [id]);
  }
  return [...ids].map(([instrument, dealIds]) => ({ instrument, dealIds }));
}
