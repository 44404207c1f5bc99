/*
 * Describes the indicators that swing around a middle: each entry reads its settings at once and
 * returns a caption, a calculation and the plans of its layers. Where a value depends on a limited
 * number of bars, overWindow gets that number and a function over whole columns. Where it builds
 * on the bar before or scans back by itself, barByBar fills arrays made with blank(). Names such
 * as indData tie a calculated series to the layer that draws it.
 */
import {
  add,
  difference,
  divide,
  ema,
  map,
  meanBack,
  multiply,
  nextEma,
  rollingMax,
  rollingMin,
  SafeDivideProcedure,
  shift,
  sma,
  subtract,
  zipWith,
  type Series,
} from '../../model/data/array-math';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { Describe } from './indicator';
import { bars, crossing, DASHED, level, line, trendBars } from './layer-plans';
import { rsi } from './rsi';
import { barByBar, blank, digitsOfChange, overWindow } from './rules';

/** Indicators that swing around a middle, each in a pane of its own. */
export const oscillators: Readonly<Record<string, Describe>> = {
  // The price in percent of the one n bars ago: 1.1 after 1.0 gives 110, and an unchanged price
  // gives 100, not 0.
  mtm: (settings) => {
    const n = settings.period('mtm.a2');
    return {
      caption: `MTM(${n})`,
      calculation: overWindow(2 * n + 1, [settings.price('mtm.p1')], (price) => ({
        indData: zipWith(multiply(price, 100), SafeDivideProcedure, shift(price, n), 1),
      })),
      layers: [line('indData', settings.line('mtm'))],
    };
  },

  rsi: (settings, prices) => {
    const n = settings.period('rsi.a2');
    // One margin sets both guide lines: 30 puts them at 70 and 30.
    const margin = settings.int('rsi.g2');
    const alpha = settings.number('rsi.q4');
    return {
      caption: `RSI(${n})`,
      calculation: rsi(prices, settings.price('rsi.p1'), n),
      levels: { level_top: 100 - margin, level_bottom: margin },
      layers: [
        line('indData', settings.line('rsi')),
        level('level_top', { color: settings.translucent('rsi.q1', alpha), width: 1, dash: [] }),
        level('level_bottom', { color: settings.translucent('rsi.r1', alpha), width: 1, dash: [] }),
      ],
      // The index can't leave 0 to 100, so the scale needn't follow the values in view.
      scale: (axis) => axis.setFixedRange(100),
    };
  },

  /** The signal line is a simple average. */
  macd: (settings, prices) => {
    const [fast, slow] = [settings.period('macd.z3'), settings.period('macd.a4')];
    const n = settings.period('signal.a2');
    const crossingLine = (group: string) => ({
      ...settings.line(group),
      fill: settings.translucent(`${group}.i1`, settings.number(`${group}.q4`)),
    });
    // For periods of 12 and 26 and a signal of 9 the window is 2 * 26 = 52 bars. By then the slow
    // average keeps (25/27)^52, about 2 %, of the value that it began with.
    return {
      caption: `MACD(${fast}, ${slow})`,
      calculation: overWindow(2 * Math.max(n, fast, slow), [settings.price('macd.p1')], (price) => {
        const indMACD = subtract(ema(price, 2 / (fast + 1)), ema(price, 2 / (slow + 1)));
        const indSMA = sma(indMACD, n);
        return { indMACD, indSMA, indDiv: subtract(indMACD, indSMA) };
      }),
      layers: [
        crossing('indSMA', crossingLine('signal'), 'indMACD', crossingLine('macd')),
        bars('indDiv', settings.color('histogram.q1'), settings.color('histogram.r1')),
      ],
      digits: digitsOfChange(prices, 5),
      scale: (axis) => (axis.zeroBasedLabels = true),
    };
  },

  stoh: (settings, { highData, lowData, closeData }) => {
    const [n, slowing] = [settings.period('perc_k.a2'), settings.period('perc_k.j2')];
    const average = settings.period('perc_d.a2');
    // The three steps build on each other and reach back n - 1, slowing - 1 and average - 1 bars.
    // With 5 for each that makes 12, more than the doubled longest period of 10; with 14, 1 and 3
    // the doubled 28 wins over 15.
    const back = Math.max(2 * Math.max(slowing, n, average), n + slowing + average - 3);
    return {
      caption: `STO %K(${n}, ${slowing})`,
      calculation: overWindow(back, [highData, lowData, closeData], (high, low, close) => {
        // Places the close within the range of n bars: with a low of 1.0, a high of 1.2 and a
        // close of 1.15 it stands at 75.
        const lowest = rollingMin(low, n);
        const range = subtract(rollingMax(high, n), lowest);
        const dataK = sma(multiply(divide(subtract(close, lowest), range), 100), slowing);
        return { dataK, dataD: sma(dataK, average) };
      }),
      layers: [line('dataK', settings.line('perc_k')), line('dataD', settings.line('perc_d'))],
    };
  },

  will: (settings, { highData, lowData, closeData }) => {
    const n = settings.period('will.a2');
    return {
      caption: `%R(${n})`,
      calculation: overWindow(n, [highData, lowData, closeData], (high, low, close) => {
        // Measures from the top, unlike the stochastic: a close at the highest price gives 0, one
        // at the lowest -100. For 1.15 between 1.0 and 1.2 it is -25.
        const highest = rollingMax(high, n);
        const range = subtract(highest, rollingMin(low, n));
        return { indData: multiply(divide(subtract(highest, close), range), -100) };
      }),
      layers: [line('indData', settings.line('will'))],
    };
  },

  cci: (settings, prices) => {
    const n = settings.period('cci.a2');
    // The calculation writes into this very array and also offers it as its series, so it must not
    // be replaced by another. Bars that the condition below skips keep what blank() put there.
    const indData = blank(prices);
    const guide = (group: string) => ({
      ...settings.line(group),
      color: settings.translucent(`${group}.i1`, 0.4),
    });
    return {
      caption: `CCI(${n})`,
      calculation: barByBar(prices, { indData }, (bar) => {
        // begins a bar later than it could
        if (bar >= prices.placeholderCount + n) indData[bar] = cciAt(prices.hlc3Data, bar, n);
      }),
      levels: { level_top: 100, level_bottom: -100 },
      layers: [
        line('indData', settings.line('cci')),
        level('level_top', guide('e6')),
        level('level_bottom', guide('f6')),
      ],
    };
  },

  dem: (settings, { highData, lowData }) => {
    const n = settings.period('dem.a2');
    // NaN passes unchanged, because NaN < 0 is false; an unknown change doesn't turn into a 0.
    const rises = (change: number) => (change < 0 ? 0 : change);
    return {
      caption: `DeM(${n})`,
      calculation: overWindow(n, [highData, lowData], (high, low) => {
        // Only rises of the highs count here, and below only falls of the lows, turned positive.
        // Averages of 0.003 up and 0.001 down give 0.75, above the upper level.
        const up = sma(difference(high).map(rises), n);
        const down = sma(multiply(difference(low), -1).map(rises), n);
        return { indData: divide(up, add(up, down)) };
      }),
      levels: { level_top: 0.7, level_bottom: 0.3 },
      layers: [
        line('indData', settings.line('dem')),
        level('level_top', { color: settings.translucent('dem.q1', 0.2), width: 1, dash: DASHED }),
        level('level_bottom', { color: settings.translucent('dem.r1', 0.2), width: 1, dash: DASHED }),
      ],
      digits: 4,
      scale: (axis) => axis.setFixedRange(1),
    };
  },

  /** The price of half a period ago against the average. */
  dpo: (settings, prices) => {
    const n = settings.period('dpo.a2');
    // For n = 21 this is 9. The average itself reaches 20 bars back, so a window of n covers both.
    const back = Math.floor(n / 2) - 1;
    return {
      caption: `DPO(${n})`,
      calculation: overWindow(n, [settings.price('dpo.p1')], (price) => ({
        indData: map(sma(price, n), (average, _, i) => price[i - back] - average, 0),
      })),
      layers: [line('indData', settings.line('dpo'))],
      digits: prices.digits,
    };
  },

  ao: (settings, prices) => ({
    caption: 'AO',
    calculation: overWindow(34, [prices.hl2Data], (price) => ({ indData: awesome(price) })),
    layers: [trendBars(settings.barWidth('ao.j1'), settings.color('ao.q1'), settings.color('ao.r1'))],
    digits: prices.digits + 1,
  }),

  // Each value of the oscillator needs 33 earlier bars and the average over 5 of them 4 more,
  // hence 37.
  ac: (settings, prices) => ({
    caption: 'AC',
    calculation: overWindow(37, [prices.hl2Data], (price) => {
      const oscillator = awesome(price);
      return { indData: subtract(oscillator, sma(oscillator, 5)) };
    }),
    layers: [trendBars(settings.barWidth('ac.j1'), settings.color('ac.l1'), settings.color('ac.n1'))],
    digits: prices.digits + 1,
  }),

  bears: power('bears', 'Bears', ({ lowData }) => lowData),
  bulls: power('bulls', 'Bulls', ({ highData }) => highData),
};

function awesome(price: Series): Series {
  return subtract(sma(price, 5), sma(price, 34));
}

/**
 * For prices 1, 2, 3 and n = 3 the mean is 2 and the mean deviation 2/3, so the last bar gets 1 /
 * (2/3) / 0.015 = 100. Equal prices have no deviation and would divide 0 by 0, so they get 0.
 */
function cciAt(price: Series, bar: number, n: number): number {
  const mean = meanBack(price, bar, n);
  let deviations = 0;
  for (let i = bar; i > bar - n; i--) deviations += Math.abs(price[i] - mean);
  return deviations === 0 ? 0 : (price[bar] - mean) / (deviations / n) / 0.015;
}

/** How far the highs or the lows are from the average. */
function power(group: string, name: string, extremes: (prices: HLOCDataSource) => Series): Describe {
  return (settings, prices) => {
    const n = settings.period(`${group}.a2`);
    const price = settings.price(`${group}.p1`);
    const extreme = extremes(prices);
    // No layer shows emaData, but it is kept as a series because each bar continues from the
    // average of the one before.
    const [emaData, indData] = [blank(prices), blank(prices)];
    return {
      caption: `${name}(${n})`,
      calculation: barByBar(prices, { emaData, indData }, (bar) => {
        // The average has to be written before the next line uses it, and the bars must come in
        // ascending order. For n = 13 a new price weighs 2/14.
        emaData[bar] = nextEma(emaData[bar - 1], price[bar], 2 / (n + 1));
        indData[bar] = extreme[bar] - emaData[bar];
      }),
      layers: [bars('indData', settings.color(`${group}.i1`))],
      digits: prices.digits,
    };
  };
}
