import type { Account } from '@sdk/accounts/account';
import { type Instrument, TradeMode } from '@sdk/instruments/instrument';
import type { Direction, OrderType } from '@sdk/trading/enums';
import type { QuoteModel } from '@store/quotes/model';
import { parseLocaleNumber } from './typed-numbers';

/** What a field holds: a text while the client types, a number when the app fills it. */
type Typed = string | number | null | undefined;

/** The order ticket's form, as far as it is checked. */
export interface OrderFormValue {
  type: OrderType;
  direction: Direction;
  account?: Pick<Account, 'nettingMode'> | null;
  instrumentFeed?: { instrument: Instrument | null | undefined } | null;
  price: {
    val: Typed;
    minStep?: Typed;
    quote?: Pick<QuoteModel, 'decimalBid' | 'decimalAsk'> | null;
  };
  amount: { val: Typed; minOrderMargin?: Typed; maxOrderMargin?: Typed; enoughFunds?: boolean | null };
  volume: { val: Typed; minContracts?: Typed; maxContracts?: Typed; minStep?: Typed; closable?: Typed };
}

/** `type` ends a translation key, which `args` fill. */
export interface OrderFormError {
  type: string;
  args?: Readonly<Record<number, number>>;
}

/** 0 where there is no number. */
const numberOf = (value: Typed): number => Number(parseLocaleNumber(value)) || 0;

const isOffStep = (value: number, step: number) =>
  step !== 0 && Math.abs(value - Math.round(value / step) * step) > 1e-8;

export function checkPrice({ type, direction, price }: OrderFormValue): OrderFormError | null {
  if (type === 'market') return null;
  const [value, step] = [numberOf(price.val), numberOf(price.minStep)];
  if (!value) return { type: 'required' };
  if (isOffStep(value, step)) return { type: 'pricestep', args: { 0: step } };
  if (!price.quote) return null;
  // a limit order waits for a better price than the current one, a stop order for a worse one
  const { decimalBid: bid, decimalAsk: ask } = price.quote;
  const current = direction === 'buy' ? ask : bid;
  const waitsBelow = (type === 'limit') === (direction === 'buy');
  const isWaiting = waitsBelow ? value <= current : value >= current;
  return isWaiting ? null : { type: `quote.${type}.${direction}` };
}

export function checkAmount({ type, amount, volume }: OrderFormValue): OrderFormError | null {
  const value = numberOf(amount.val);
  const [least, greatest] = [numberOf(amount.minOrderMargin), numberOf(amount.maxOrderMargin)];
  if (!value) return { type: 'required' };
  if (value < 0) return { type: 'invalid' };
  if (least && value < least) return { type: 'amountmin', args: { 0: value, 1: least } };
  if (greatest && value > greatest) return { type: 'amountmax', args: { 0: value, 1: greatest } };
  const needsFunds = type === 'market' && numberOf(volume.val) > numberOf(volume.closable);
  return needsFunds && !amount.enoughFunds ? { type: 'nofunds' } : null;
}

export function checkVolume({ volume }: OrderFormValue): OrderFormError | null {
  const value = numberOf(volume.val);
  const [least, greatest] = [numberOf(volume.minContracts), numberOf(volume.maxContracts)];
  const step = numberOf(volume.minStep);
  if (!value) return { type: 'required' };
  if (value < 0) return { type: 'invalid' };
  if (least && value < least) return { type: 'volumemin', args: { 0: least } };
  if (greatest && value > greatest) return { type: 'volumemax', args: { 0: greatest } };
  return isOffStep(value, step) ? { type: 'volumestep', args: { 0: step } } : null;
}

/** Whether the order may only reduce a position that is held the other way round. */
export function onlyCloses({ type, direction, account, instrumentFeed }: OrderFormValue): boolean {
  const instrument = instrumentFeed?.instrument;
  if (!account?.nettingMode || !instrument?.tradable) return false;
  if (type === 'market' && !instrument.isTradingHours) return false;
  const { tradeMode } = instrument;
  return (
    tradeMode === TradeMode.TM_CLOSE_ONLY ||
    tradeMode === (direction === 'buy' ? TradeMode.TM_SELL_ONLY : TradeMode.TM_BUY_ONLY)
  );
}

/** `closable` is what is held the other way round and not being closed yet. */
export const checkNetting = ({ volume }: OrderFormValue, closable: number): OrderFormError | null =>
  numberOf(volume.val) > closable ? { type: 'nettingVolume', args: { 0: Math.max(closable, 0) } } : null;
