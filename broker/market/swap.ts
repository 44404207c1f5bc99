import { InstrumentCategory } from '@sdk/instruments/instrument';
import type { Direction } from '@sdk/trading/enums';
import type { Listing } from './listing';
import { dayOf, serverTime } from './schedule';

const rates: Partial<Record<InstrumentCategory, readonly [number, number]>> = {
  [InstrumentCategory.CATEGORY_FOREX]: [-2.4, 0.6],
  [InstrumentCategory.CATEGORY_CRYPTO]: [-18, -6],
  [InstrumentCategory.CATEGORY_STOCK]: [-7.2, -2.8],
};

/** In percent of the position's value for a year. */
export function swapRates({ category }: Pick<Listing, 'category'>): { buy: number; sell: number } {
  const [buy, sell] = rates[category] ?? [-5.5, -1.5];
  return { buy, sell };
}

/** Wednesday's night counts for the weekend too. */
export const TRIPLE_DAY = 3;

/** Nights that a position is charged for between two moments, by the server's midnight. */
export function chargedNights(from: number, to: number): number {
  let nights = 0;
  for (let day = dayOf(serverTime(from)); day < dayOf(serverTime(to)); day++) {
    const weekday = (day + 4) % 7;
    if (weekday === TRIPLE_DAY) nights += 3;
    else if (weekday !== 0 && weekday !== 6) nights += 1;
  }
  return nights;
}

/** For one position over so many nights, in the currency of its value. */
export const swapOf = (listing: Listing, direction: Direction, value: number, nights: number) =>
  (value * swapRates(listing)[direction] * nights) / 100 / 360;
