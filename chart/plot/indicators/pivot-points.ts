/*
 * Works out seven price levels for each day or month from the high, low and close of the span
 * before it, and lets each level be drawn as a line. The first bar of a span computes the levels
 * and its later bars copy them from the bar before, so bars have to be filled from the oldest on.
 * The oldest span has nothing to go by and gets zeros. `firstKnownBar` tells the layers where
 * those zeros end, which keeps them out of the line and out of the lowest and highest values.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { maxInRange, minInRange } from '../../model/data/array-math';
import { openingDay, periodLabel } from '../../model/data/bar-time';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { LayerOptions } from '../layers/base-box-layer';
import type { LayerDrawingContext } from '../layers/drawing-context';
import { LineLayer } from '../layers/line-layer';
import type { LineStyle } from '../layers/line-style';
import type { Calculation } from './ind-data-source';
import type { LayerPlan } from './layer-plans';
import { barByBar, blank } from './rules';

export const PIVOT_LEVELS = ['pivot', 'res1', 'res2', 'res3', 'sup1', 'sup2', 'sup3'] as const;

/** In the order of `PIVOT_LEVELS`. */
function levelsAfter(high: number, low: number, close: number): number[] {
  // A high of 12, a low of 9 and a close of 12 give a pivot of 11, resistances of 13, 14 and 16,
  // and supports of 10, 8 and 7.
  const pivot = (high + low + close) / 3;
  const [resistance, support, range] = [2 * pivot - low, 2 * pivot - high, high - low];
  return [pivot, resistance, pivot + range, resistance + range, support, pivot - range, support - range];
}

export interface PivotPoints {
  readonly calculation: Calculation;
  /** The levels of the first day or month are 0: nobody knows the prices before it. */
  firstKnownBar(): number;
}

/** Levels that follow from the prices of the day before, or of the month before where bars last a day or longer. */
export function pivotPoints(prices: HLOCDataSource): PivotPoints {
  const { highData, lowData, closeData, timeStamps } = prices;
  const byMonth = /^[DWM]/.test(periodLabel(Math.abs(prices.period)));
  const spanOf = (bar: number) => {
    const date = openingDay(timeStamps[bar], prices.period);
    const month = date.getUTCFullYear() * 12 + date.getUTCMonth();
    // Days stay below 32, so two dates never share a number.
    return byMonth ? month : month * 32 + date.getUTCDate();
  };

  const levels = PIVOT_LEVELS.map(() => blank(prices));
  /** How many bars of its span come before each bar. */
  const earlier = blank(prices);
  let unknown = 0;

  const calculation = barByBar(
    prices,
    { ...Object.fromEntries(PIVOT_LEVELS.map((name, i) => [name, levels[i]])), earlier },
    (bar) => {
      const before = bar - 1;
      const continues = bar > prices.placeholderCount && spanOf(bar) === spanOf(before);
      earlier[bar] = continues ? earlier[before] + 1 : 0;
      const start = bar - earlier[bar];
      if (start === prices.placeholderCount) {
        // Grows with each bar that joins the oldest span, live ones too, so `firstKnownBar` has to
        // be asked anew for each drawing.
        unknown = earlier[bar] + 1;
        for (const level of levels) level[bar] = 0;
      } else if (continues) {
        for (const level of levels) level[bar] = level[before];
      } else {
        // The span before ends at `before`. If it holds bars 0 to 2, bar 3 finds 2 in `earlier`
        // and takes 3 bars from index 0.
        const count = earlier[before] + 1;
        const high = maxInRange(highData, start - count, count);
        const low = minInRange(lowData, start - count, count);
        levelsAfter(high || 0, low || 0, closeData[before] || 0).forEach((value, i) => {
          levels[i][bar] = value;
        });
      }
    },
  );
  // the oldest span may have begun before its first bar here
  const startOf = (bar: number) => bar - earlier[bar];
  // With fewer than three spans the newest levels are either unknown or rest on the oldest span.
  const newest = startOf(prices.lastBarIndex);
  const oldest = prices.placeholderCount;
  return {
    calculation: { ...calculation, lacksBars: newest === oldest || startOf(newest - 1) === oldest },
    // Infinity lies beyond any last bar, so nothing is drawn while no level is known.
    firstKnownBar: () => (unknown < prices.dataLength ? prices.placeholderCount + unknown : Infinity),
  };
}

export const pivotLine = (series: string, style: LineStyle, firstKnownBar: () => number): LayerPlan => ({
  make: (options) => new PivotLayer({ ...options, series }, style, firstKnownBar),
  color: style.color,
});

/** Leaves out the bars without known levels: with 0 in view the prices would be a flat line. */
class PivotLayer extends LineLayer {
  constructor(
    options: LayerOptions,
    style: LineStyle,
    private readonly firstKnownBar: () => number,
  ) {
    super(options, () => style);
  }

  override draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    const { firstBar } = context;
    // The context belongs to the caller, so `firstBar` is put back after drawing.
    context.firstBar = Math.max(firstBar, this.firstKnownBar());
    if (context.firstBar <= context.lastBar) super.draw(canvas, context);
    context.firstBar = firstBar;
  }

  override minValue(first: number, count: number): number {
    // The end of the range stays put: 20 bars from 10, with levels known from 15, become 15 bars
    // from 15.
    const from = Math.max(first, this.firstKnownBar());
    return super.minValue(from, first + count - from);
  }

  override maxValue(first: number, count: number): number {
    const from = Math.max(first, this.firstKnownBar());
    return super.maxValue(from, first + count - from);
  }
}
