import { tickSizeDigits } from '@sdk/instruments/tick-size';
import type { Direction } from '@sdk/trading/enums';

// A pip is one tick of the instrument. It is positive as long as a take profit lies on the side of the gain and a
// stop loss on the side of the loss.

/** Where a level stands while its input holds nothing usable. */
export const defaultTakeProfitPips = 10;
export const defaultStopLossPips = 10;

/** The way in which prices have to move for a gain. */
export const signOf = (direction: Direction | null) => (direction === 'buy' ? 1 : -1);

/** The take profit so many pips from the base price. */
export const priceFromPips = (pips: number, basePrice: number, direction: Direction, tickSize: number) =>
  basePrice + pips * tickSize * signOf(direction);

/** The stop loss so many pips from the base price. */
export const stopPriceFromPips = (pips: number, direction: Direction, basePrice: number, tickSize: number) =>
  priceFromPips(-pips, basePrice, direction, tickSize);

/** The nearest price that the instrument can have: the server refuses any other. */
export const roundToTick = (price: number, tickSize: number) =>
  tickSize > 0 ? Number((Math.round(price / tickSize) * tickSize).toFixed(tickSizeDigits(tickSize))) : price;
