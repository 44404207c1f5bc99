import type { Direction } from '@sdk/trading/enums';
import { defaultStopLossPips, defaultTakeProfitPips, priceFromPips, roundToTick, signOf } from './pips';

// A take profit and a stop loss, of an order or of a position, are one thing with two signs.

export type LevelName = 'takeProfit' | 'stopLoss';

const kinds = {
  takeProfit: { side: 1, defaultPips: defaultTakeProfitPips },
  stopLoss: { side: -1, defaultPips: defaultStopLossPips },
};

/** What a level's distance is measured from, and in. */
export interface LevelScale {
  readonly level: LevelName;
  readonly direction: Direction;
  readonly base: number;
  readonly tickSize: number;
}

export interface LevelPlace {
  readonly price: number;
  /** Whole, and positive while the level lies on its own side of the base. */
  readonly pips: number;
}

/** On the tick, and at the default distance when `pips` is 0 or no number. */
export function levelAtPips(
  pips: number | null,
  { level, direction, base, tickSize }: LevelScale,
): LevelPlace {
  const { side, defaultPips } = kinds[level];
  const distance = pips || defaultPips;
  return {
    price: roundToTick(priceFromPips(side * distance, base, direction, tickSize), tickSize),
    pips: distance,
  };
}

/** At the default distance when `price` is no number. */
export function levelAtPrice(price: number | null, scale: LevelScale): LevelPlace {
  if (price === null || Number.isNaN(price)) return levelAtPips(null, scale);
  const { level, direction, base, tickSize } = scale;
  // + 0 turns a negative zero into a plain one
  return { price, pips: Math.round((kinds[level].side * signOf(direction) * (price - base)) / tickSize) + 0 };
}

/** What turns a position's prices into money of the account. */
export interface Stake {
  readonly direction: Direction;
  readonly openPrice: number;
  readonly volume: number;
  /** From the currency of the profit into the account's. */
  readonly rate: number;
  /** The rate at which the opening price is converted: today's, unless the account paid for what it holds. */
  readonly openRate: number;
}

/** What closing at that price brings; negative for a loss. */
export const amountAtPrice = (price: number, { direction, openPrice, volume, rate, openRate }: Stake) =>
  signOf(direction) * volume * (price * rate - openPrice * openRate);

export const priceForAmount = (amount: number, { direction, openPrice, volume, rate, openRate }: Stake) =>
  (openPrice * openRate + (signOf(direction) * amount) / volume) / rate;
