import {
  abs,
  difference,
  divide,
  map,
  SelectGTZProcedure,
  SelectLTZProcedure,
  smoothedMa,
  type Series,
} from '../../model/data/array-math';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { Calculation } from './ind-data-source';

/**
 * The share of the gains in all changes. While nothing was lost it has no value over the history, and is 100 for live
 * prices.
 */
export function rsi(prices: HLOCDataSource, price: Series, n: number): Calculation {
  const changes = difference(price);
  const gains = smoothedMa(map(changes, SelectGTZProcedure, 0), n);
  const losses = smoothedMa(abs(map(changes, SelectLTZProcedure, 0)), n);
  const indData = map(divide(gains, losses), (ratio) => 100 - 100 / (ratio + 1), 0);
  // the averages run on where there are no more bars
  for (const series of [indData, gains, losses]) series.fill(NaN, prices.lastBarIndex + 1);

  const next = (average: number, change: number) => ((average || 0) * (n - 1) + Math.max(change, 0)) / n;
  return {
    series: { indData, gains, losses },
    update(bar) {
      const change = bar > prices.placeholderCount ? price[bar] - price[bar - 1] : 0;
      gains[bar] = next(gains[bar - 1], change);
      losses[bar] = next(losses[bar - 1], -change);
      indData[bar] = 100 - 100 / (1 + gains[bar] / losses[bar]);
    },
  };
}
