import { filled, type Series } from '../../model/data/array-math';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { Calculation } from './ind-data-source';

/** A series without values, as long as the prices. */
export function blank(prices: HLOCDataSource): Series {
  return filled(prices.length, NaN);
}

/** Fraction digits for values as small as a change of the price: one more than it has, and never fewer than `least`. */
export function digitsOfChange(prices: HLOCDataSource, least: number): number {
  return Math.max(prices.digits + 1, least);
}

/**
 * The formula is applied to the whole inputs, and with every live price again to the last bar and the `back` bars
 * before it. So an average that depends on older bars too gets a slightly other value than the next rebuild will give
 * it, and that is meant.
 */
export function overWindow(
  back: number,
  inputs: readonly Series[],
  formula: (...inputs: Series[]) => Record<string, Series>,
): Calculation {
  const series = formula(...inputs);
  return {
    series,
    update(bar) {
      if (bar < back) return;
      const tail = formula(...inputs.map((input) => input.slice(bar - back, bar + 1)));
      for (const name of Object.keys(series)) series[name][bar] = tail[name][back];
    },
  };
}

/**
 * `step` fills in one bar, from its prices and from what the series hold before it. It may also write up to `ahead`
 * bars beyond; those bars are taken again with every live price, as a zoom may have cut off what stood there.
 */
export function barByBar(
  prices: HLOCDataSource,
  series: Record<string, Series>,
  step: (bar: number) => void,
  ahead = 0,
): Calculation {
  const run = (from: number, to: number) => {
    for (let bar = Math.max(from, prices.placeholderCount); bar <= to; bar++) step(bar);
  };
  run(0, prices.lastBarIndex);
  return { series, update: (bar) => run(bar - ahead, bar) };
}
