import { Decimal, sumOf } from '@core/codec/decimals';
import { decimalText } from '@core/text/number-text';
import type { InstrumentRule } from '@sdk/accounts/instrument-rule';
import type { Instrument } from '@sdk/instruments/instrument';
import type { Direction, OrderType } from '@sdk/trading/enums';
import type { OrderForm } from '@sdk/trading/order-form';
import type { QuoteModel } from '@store/quotes/model';
import { levelAtPips, levelAtPrice, type LevelName } from '../../common/levels';
import { roundToTick } from '../../common/pips';
import { formatPips, formatToDigits, parseLocaleNumber } from '../../common/typed-numbers';
import { TpSlLockKind } from '../order-enums';
import type { OrderDraft, OrderPatch } from './order-form';

export const levelNames = ['takeProfit', 'stopLoss'] as const;

/** NaN for a field that holds no number. */
export const typedNumber = (text: string | null): number => parseLocaleNumber(text) ?? NaN;

/** A figure as it stands in a field: without groups. */
export const fieldText = (figure: Decimal | number | null | undefined) =>
  decimalText(figure).replace(/\s/g, '') || null;

const unitPresets = [1, 5, 10, 20, 30, 50, 80, 100];
const forexPresets = [1, 5, 10, 30, 50, 80, 100, 150, 200, 250, 300, 400, 500, 600, 700, 800, 900, 1000].map(
  (thousands) => thousands * 1000,
);

/** The classes of instruments, by a piece of their path. */
const classes: readonly { path: string; presets: readonly number[]; volume?: number }[] = [
  { path: '/Stocks', presets: unitPresets, volume: 100 },
  { path: '/Indices/', presets: unitPresets },
  { path: '/Metals/', presets: unitPresets, volume: 1 },
  { path: '/Forex/', presets: forexPresets, volume: 10_000 },
  { path: '/Crypto/', presets: [], volume: 1 },
];

const classOf = (instrument: Pick<Instrument, 'path'>) =>
  classes.find(({ path }) => instrument.path?.includes(path));

export const volumePresets = (instrument: Pick<Instrument, 'path'>) => classOf(instrument)?.presets ?? [];

/** None where a contract holds many units: "20 barrels" would be said of 20 contracts. */
export const volumeUnit = ({
  contractName,
  contractSize,
}: Pick<Instrument, 'contractName' | 'contractSize'>) => (contractSize === 1 ? contractName : null);

/** For an instrument that the client hasn't traded yet. */
export const getInitialVolume = (
  instrument: Pick<Instrument, 'path'>,
  rule: Pick<InstrumentRule, 'minContracts'> | undefined,
) => rule?.minContracts || classOf(instrument)?.volume;

/** A round price at least ten ticks from the market, on the side where such an order waits. */
export function calculateNewOrderPrice(
  type: OrderType,
  direction: Direction,
  tickSize: number,
  { bid, ask, digits }: Pick<QuoteModel, 'bid' | 'ask' | 'digits'>,
): string {
  // in whole units of the last digit: doubles would miss a price that lies on the grid
  const current = direction === 'buy' ? ask : bid;
  const grid = 10 * Math.round(tickSize * 10 ** digits);
  const waitsBelow = (type === 'limit') === (direction === 'buy');
  const waiting = grid * (waitsBelow ? Math.floor(current / grid) - 1 : Math.ceil(current / grid) + 1);
  return formatToDigits((type !== 'market' && waiting > 0 ? waiting : current) / 10 ** digits, digits);
}

export interface MarketPrices {
  readonly quote: Pick<QuoteModel, 'decimalBid' | 'decimalAsk' | 'digits'>;
  /** Where the source reports trades. */
  readonly lastPrice: number | undefined;
  readonly tickSize: number;
}

type LockedDraft = Pick<OrderDraft, 'type' | 'direction' | LevelName> & { price: { val: string | null } };

/** Price and distance of a level, one after the other that leads; nothing while it is off or has nothing to go by. */
export function lockedLevel(level: LevelName, draft: LockedDraft, market: MarketPrices) {
  const { direction, [level]: held } = draft;
  const base = baseOf(level, draft, market);
  if (!held.checkbox || !base) return undefined;

  const { quote, tickSize } = market;
  const scale = { level, direction, base, tickSize };
  const typed = roundToTick(typedNumber(held.price), tickSize);
  const { price, pips } =
    held.lastVisited === TpSlLockKind.VALUE
      ? levelAtPrice(level === 'takeProfit' && typed === 0 ? null : typed, scale)
      : levelAtPips(typedNumber(held.pips), scale);
  return { price: formatToDigits(price, quote.digits), pips: formatPips(pips) };
}

/** What a level is measured from: a stop loss within the spread would close the position at once. */
function baseOf(
  level: LevelName,
  { type, direction, price }: LockedDraft,
  { quote: { decimalBid: bid, decimalAsk: ask }, lastPrice }: MarketPrices,
): number {
  if (type !== 'market') return typedNumber(price.val);
  const isBuy = direction === 'buy';
  if (level === 'takeProfit') return isBuy ? ask : bid;
  return isBuy ? Math.min(bid, lastPrice || bid) : Math.max(ask, lastPrice || ask);
}

/** A cash account gets money for what it sells, so there the commission is taken off the amount. */
export const commissionSign = ({ direction }: Pick<OrderDraft, 'direction'>, isCash: boolean) =>
  isCash && direction === 'sell' ? -1 : 1;

/** What the place button says; with the server's answer, also what a market order moves on the account. */
export function buttonDetails(draft: OrderDraft, answer?: OrderForm, isCash = false) {
  const { type, direction, amount } = draft;
  if (type !== 'market') return { primaryText: 'orders.dialog.place-order', secondaryText: null };
  const { orderMargin, commission } = answer ?? {};
  const charged =
    commission && new Decimal(commissionSign(draft, isCash) * commission.value, commission.digits);
  const total = orderMargin && charged ? sumOf(orderMargin, charged) : orderMargin;
  return {
    primaryText: `orders.dialog.direction.${direction}`,
    secondaryText: total ? `${decimalText(total)} ${amount.ccy}` : null,
  };
}

/** The limits and the cost that the server has worked out. */
export const calculatedFields = (draft: OrderDraft, answer: OrderForm, isCash: boolean): OrderPatch => ({
  volume: {
    minStep: answer.contractsStep,
    minContracts: answer.minContracts,
    maxContracts: answer.maxContracts,
  },
  amount: {
    minOrderMargin: answer.minOrderMargin?.value ?? null,
    maxOrderMargin: answer.maxOrderMargin?.value ?? null,
    enoughFunds: (answer.freeMarginAfter?.value ?? 0) >= 0,
  },
  cost: decimalText(answer.commission),
  margin: decimalText(answer.freeMargin),
  leverage: answer.leverage,
  buttonDetails: buttonDetails(draft, answer, isCash),
});

/** A commission is shown as what it takes from the account. */
export const commissionText = (cost: string | null) => (typedNumber(cost) > 0 ? `-${cost}` : (cost ?? ''));
