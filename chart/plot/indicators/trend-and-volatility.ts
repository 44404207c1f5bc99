/*
 * Describes four indicators by their caption, calculation and layers. Settings are read once, when
 * an indicator is described, and the calculation keeps them from then on. Three recompute a window
 * of bars through `overWindow`, while `chv` continues its own average bar by bar. The names of the
 * returned series must match those given to `line`.
 */
import {
  abs,
  add,
  difference,
  ema,
  map,
  multiply,
  nextEma,
  rollingStdDev,
  safeDivide,
  SelectGTProcedure,
  SelectGTZProcedure,
  sma,
  subtract,
  zip,
  zipWith,
  type Series,
} from '../../model/data/array-math';
import type { Describe } from './indicator';
import { line } from './layer-plans';
import { barByBar, blank, digitsOfChange, overWindow } from './rules';

/** How strong a trend is and how much prices move, each in a pane of its own. */
export const trendAndVolatility: Readonly<Record<string, Describe>> = {
  dmi: (settings, { highData, lowData, closeData }) => {
    // Two averages are stacked here, so the window reaches back over twice the period: with 14, a
    // live price recomputes 31 bars.
    const n = settings.period('adx.a2');
    return {
      caption: `ADX(${n})`,
      calculation: overWindow(2 * n + 2, [highData, lowData, closeData], (high, low, close) =>
        directionalMovement(high, low, close, 2 / (n + 1)),
      ),
      layers: [
        line('adxData', settings.line('adx')),
        line('diPlusData', settings.line('di_plus')),
        line('diMinusData', settings.line('di_min')),
      ],
    };
  },

  /** A simple average of the true ranges. */
  atr: (settings, prices) => {
    const n = settings.period('atr.a2');
    const { highData, lowData, closeData } = prices;
    return {
      caption: `ATR(${n})`,
      calculation: overWindow(n, [highData, lowData, closeData], (high, low, close) => {
        // The first range is NaN, as there is no close before it. The window has n + 1 bars, which
        // still leaves n ranges for the average of a live bar.
        const ranges = high.map((top, i) => Math.max(top, close[i - 1]) - Math.min(low[i], close[i - 1]));
        return { indData: sma(ranges, n) };
      }),
      layers: [line('indData', settings.line('atr'))],
      digits: digitsOfChange(prices, 4),
    };
  },

  stddev: (settings, prices) => {
    const n = settings.period('stddev.a2');
    return {
      caption: `StdDev(${n})`,
      calculation: overWindow(n, [settings.price('stddev.p1')], (price) => ({
        indData: rollingStdDev(price, n),
      })),
      layers: [line('indData', settings.line('stddev'))],
      digits: digitsOfChange(prices, 4),
      // A standard deviation is never negative.
      scale: (axis) => axis.fixMinAtZero(),
    };
  },

  chv: (settings, prices) => {
    const [n, span] = [settings.period('chv.a2'), settings.period('chv.r5')];
    const { highData, lowData } = prices;
    const [emaData, indData] = [blank(prices), blank(prices)];
    return {
      caption: `CHV(${n})`,
      calculation: barByBar(prices, { emaData, indData }, (bar) => {
        emaData[bar] = nextEma(emaData[bar - 1], highData[bar] - lowData[bar], 2 / (n + 1));
        // NaN until `span` bars of the average exist, which makes the result NaN too. A rise from
        // 0.0010 to 0.0012 gives 20.
        const before = emaData[bar - span];
        indData[bar] = ((emaData[bar] - before) / before) * 100;
      }),
      layers: [line('indData', settings.line('chv'))],
      digits: 1,
    };
  },
};

/** The shares of the movement that went up and down, and how far they are apart. */
function directionalMovement(
  high: Series,
  low: Series,
  close: Series,
  alpha: number,
): Record<string, Series> {
  const up = map(difference(high), SelectGTZProcedure, 0);
  // A falling low counts as a positive movement.
  const down = map(multiply(difference(low), -1), SelectGTZProcedure, 0);
  const ranges = high.map((top, i) => {
    // Without a close before it, a bar's range is just its high less its low.
    const before = close[i - 1] ?? NaN;
    return Number.isNaN(before) ? top - low[i] : Math.max(top, before) - Math.min(low[i], before);
  });
  // Movements become percentages of the bar's range before they are averaged: 2 in a range of 8
  // enters as 25.
  const share = (movement: Series, other: Series) =>
    ema(safeDivide(multiply(zipWith(movement, SelectGTProcedure, other, 0), 100), ranges), alpha);
  const [plus, minus] = [share(up, down), share(down, up)];
  // Shares of 30 and 10 give 0.5, which enters the last average as 50.
  const apart = safeDivide(abs(subtract(plus, minus)), add(plus, minus));
  // Bars without a price get NaN, whatever the averages hold there.
  const real = (series: Series) => zip(series, (value, price) => (Number.isNaN(price) ? NaN : value), high);
  return {
    diPlusData: real(plus),
    diMinusData: real(minus),
    adxData: real(ema(multiply(apart, 100), alpha)),
  };
}
