import { nextEma, type Series } from '../../model/data/array-math';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { Calculation } from './ind-data-source';
import { barByBar, blank } from './rules';

interface AlligatorLine {
  readonly series: string;
  readonly n: number;
  /** So many bars later than its own the line shows each value, also where there is no bar yet. */
  readonly shift: number;
}

/** Smoothed averages of a price, each moved to the right. */
export function alligator(
  prices: HLOCDataSource,
  price: Series,
  lines: readonly AlligatorLine[],
): Calculation {
  const averages = lines.map((line) => ({ ...line, average: blank(prices), shifted: blank(prices) }));
  const series = Object.fromEntries(
    averages.flatMap(({ series: name, average, shifted }) => [
      [name, shifted],
      [`${name}:average`, average],
    ]),
  );
  const furthest = Math.max(...lines.map(({ shift }) => shift));
  return barByBar(
    prices,
    series,
    (bar) => {
      for (const { n, shift, average, shifted } of averages) {
        average[bar] = nextEma(average[bar - 1], price[bar], 1 / n);
        if (bar + shift < shifted.length) shifted[bar + shift] = average[bar];
      }
    },
    furthest,
  );
}
