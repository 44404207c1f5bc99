import { maxBack, minBack, type Series } from '../../model/data/array-math';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { Calculation } from './ind-data-source';
import { barByBar, blank } from './rules';

/**
 * A line from one turn of the price to the next. An extreme is the highest or lowest price of `depth` bars; it takes
 * the place of lesser ones up to `backstep` bars before it. `deviation` is a share of the price.
 */
export function zigzag(
  prices: HLOCDataSource,
  depth: number,
  deviation: number,
  backstep: number,
): Calculation {
  const [indData, low, high] = [blank(prices), blank(prices), blank(prices)];

  /** `side` is 1 for lows and -1 for highs. */
  const mark = (bar: number, side: 1 | -1) => {
    const [values, marks, extremeBack] =
      side === 1 ? [prices.lowData, low, minBack] : [prices.highData, high, maxBack];
    marks[bar] = NaN;
    const extreme = extremeBack(values, bar, depth);
    if (extreme === extremeBack(values, bar - 1, depth)) return;
    if (side * (values[bar] - extreme) > deviation * values[bar]) return;
    for (let before = bar - 1; before > 0 && before >= bar - backstep; before--) {
      if (side * (marks[before] - extreme) > 0) marks[before] = NaN;
    }
    if (values[bar] === extreme) marks[bar] = extreme;
  };

  return barByBar(prices, { indData, low, high }, (bar) => {
    if (bar < depth) return;
    mark(bar, 1);
    mark(bar, -1);
    // turns that the new extremes can't reach stay
    let from = Math.max(bar - backstep - 1, 0);
    while (from > 0 && Number.isNaN(indData[from])) from--;
    turn(indData, low, high, from, bar);
  });
}

/** Finds the turns after the one at `from`, or the first ones when there is none. */
function turn(turns: Series, low: Series, high: Series, from: number, to: number): void {
  let last = from;
  /** Of the last turn: 1 a low, -1 a high. */
  let side = Number.isNaN(turns[from]) ? 0 : Number.isNaN(low[from]) ? -1 : 1;
  for (let bar = from + 1; bar <= to; bar++) {
    turns[bar] = NaN;
    const [same, other] = side === 1 ? [low, high] : [high, low];
    if (side === 0) {
      if (Number.isNaN(low[bar]) && Number.isNaN(high[bar])) continue;
      side = Number.isNaN(low[bar]) ? -1 : 1;
      turns[bar] = side === 1 ? low[bar] : high[bar];
    } else if (Number.isNaN(other[bar])) {
      // further the same way: the turn moves on
      if (!(side * (same[bar] - turns[last]) < 0)) continue;
      turns[last] = NaN;
      turns[bar] = same[bar];
    } else if (Number.isNaN(same[bar])) {
      turns[bar] = other[bar];
      side = -side;
    } else continue;
    last = bar;
  }
}
