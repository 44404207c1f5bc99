/*
 * Describes the indicators drawn in the pane of the prices, in the same form as those with a pane
 * of their own: settings are read first, then caption, calculation and layer plans are returned.
 * Short formulas over a window or from bar to bar stand here, while longer ones come as
 * calculations from their own modules. Several lines of one indicator end up as sub-layers of a
 * single composite, in the order given, the first one lowest.
 */
import {
  add,
  multiply,
  nextEma,
  rollingMax,
  rollingMin,
  rollingStdDev,
  sma,
  subtract,
} from '../../model/data/array-math';
import { alligator } from './alligator';
import { fractals } from './fractals';
import { ichimoku } from './ichimoku';
import type { Describe } from './indicator';
import { arrows, band, crossing, dots, line } from './layer-plans';
import { parabolicSar } from './parabolic-sar';
import { PIVOT_LEVELS, pivotLine, pivotPoints } from './pivot-points';
import { barByBar, blank, overWindow } from './rules';
import { vwap } from './vwap';
import { zigzag } from './zigzag';

/** A number with no more digits than it takes to tell the settings apart. */
const short = (value: number) => String(Number(value.toFixed(3)));

/** The indicators that are drawn over the prices. */
export const overlays: Readonly<Record<string, Describe>> = {
  sma: (settings) => {
    const n = settings.period('sma.a2');
    return {
      caption: `SMA(${n})`,
      calculation: overWindow(n, [settings.price('sma.p1')], (price) => ({ indData: sma(price, n) })),
      layers: [line('indData', settings.line('sma'))],
    };
  },

  ema: (settings, prices) => {
    const n = settings.period('ema.a2');
    const price = settings.price('ema.p1');
    const indData = blank(prices);
    return {
      caption: `EMA(${n})`,
      calculation: barByBar(prices, { indData }, (bar) => {
        // Builds on the value of the bar before, so the bars must be calculated in ascending
        // order. For n = 14 the new price weighs 2/15 and the old average 13/15.
        indData[bar] = nextEma(indData[bar - 1], price[bar], 2 / (n + 1));
      }),
      layers: [line('indData', settings.line('ema'))],
    };
  },

  /** A deviation of 1 is a thousandth of the price. */
  env: (settings) => {
    const n = settings.period('env.a2');
    // A setting of 5 gives 0.005: around an average of 1.1 the lines run at 1.0945 and 1.1055.
    const share = settings.number('env.f2') / 1000;
    const { width, dash } = settings.line('env');
    return {
      caption: `ENV(${n})`,
      calculation: overWindow(n, [settings.price('env.p1')], (price) => {
        const middle = sma(price, n);
        return { envLower: multiply(middle, 1 - share), envUpper: multiply(middle, 1 + share) };
      }),
      layers: [
        line('envLower', { color: settings.color('env.q1'), width, dash }),
        line('envUpper', { color: settings.color('env.r1'), width, dash }),
      ],
    };
  },

  bb: (settings) => {
    const n = settings.period('bb.a2');
    const deviations = settings.number('bb.f2');
    return {
      caption: `BB(${n}, ${deviations})`,
      calculation: overWindow(n, [settings.price('bb.p1')], (price) => {
        const middle = sma(price, n);
        // With a standard deviation of 0.002 and a factor of 2 the band reaches 0.004 to either
        // side of the average.
        const distance = multiply(rollingStdDev(price, n), deviations);
        return { indData1: add(middle, distance), indData2: subtract(middle, distance) };
      }),
      layers: [band('indData1', 'indData2', settings.line('line'), settings.fill('line'))],
    };
  },

  dch: (settings, { highData, lowData }) => {
    const n = settings.period('dch.a2');
    return {
      caption: `DC(${n})`,
      calculation: overWindow(n, [highData, lowData], (high, low) => {
        // The middle line is half the sum of both edges: a highest price of 1.2 and a lowest of
        // 1.0 put it at 1.1.
        const [indData1, indData2] = [rollingMax(high, n), rollingMin(low, n)];
        return { indData1, indData2, indData3: multiply(add(indData1, indData2), 0.5) };
      }),
      layers: [
        band('indData1', 'indData2', settings.line('udl'), settings.fill('udl')),
        line('indData3', settings.line('line')),
      ],
    };
  },

  psar: (settings, prices) => {
    const step = settings.number('psar.d2');
    return {
      caption: `SAR(${short(step)})`,
      calculation: parabolicSar(prices, step, settings.number('psar.c2')),
      layers: [dots('sarData', settings.color('psar.q1'), settings.color('psar.r1'))],
    };
  },

  al: (settings, prices) => {
    // Each shift is read as a period too, so it is at least 1 unless the template's bounds say
    // otherwise, and it counts towards longestPeriod.
    const lines = [
      { group: 'v5', series: 'jawData' },
      { group: 'w5', series: 'teethData' },
      { group: 'x5', series: 'lipsData' },
    ].map(({ group, series }) => ({
      series,
      style: settings.line(group),
      n: settings.period(`${group}.a2`),
      shift: settings.period(`${group}.y5`),
    }));
    // The numbers in the caption are the shifts, not the periods of the averages.
    return {
      caption: `Alligator(${lines.map(({ shift }) => shift).join()})`,
      calculation: alligator(prices, settings.price('al.p1'), lines),
      layers: lines.map(({ series, style }) => line(series, style)),
    };
  },

  ichi: (settings, prices) => {
    // The names take the periods in the order of the groups, so both lists have to change
    // together.
    const [tenkan, kijun, senkou] = ['d6', 'e6', 'h6'].map((group) => settings.period(`${group}.a2`));
    // Both edges of the cloud share the width, the dash and the opacity of one group and differ
    // only in colour.
    const { width, dash } = settings.line('g6');
    const alpha = settings.number('g6.q4');
    const span = (color: string) => ({
      color: settings.color(color),
      fill: settings.translucent(color, alpha),
      width,
      dash,
    });
    return {
      caption: `ICHI(${tenkan},${kijun},${senkou})`,
      calculation: ichimoku(prices, tenkan, kijun, senkou),
      layers: [
        line('tenkanData', settings.line('d6')),
        line('kijunData', settings.line('e6')),
        line('chinkouData', settings.line('f6')),
        crossing('spanAData', span('g6.q1'), 'spanBData', span('g6.r1')),
      ],
    };
  },

  zz: (settings, prices) => {
    const depth = settings.period('zz.s5');
    // The setting is in hundredths: 14 becomes 0.14, which the caption shows as well.
    const deviation = settings.number('zz.t5') / 100;
    const backstep = settings.period('zz.u5');
    return {
      caption: `ZigZag(${depth},${short(deviation)},${backstep})`,
      calculation: zigzag(prices, depth, deviation, backstep),
      layers: [line('indData', settings.line('zz'))],
    };
  },

  // Reads no period, so longestPeriod stays 0 and the factory's count of bars can't set lacksBars;
  // only the calculation itself can.
  fract: (settings, prices) => ({
    caption: 'Fractals',
    calculation: fractals(prices),
    layers: [arrows('upData', settings.color('fract.q1'), 'downData', settings.color('fract.r1'))],
  }),

  vwap: (settings, prices) => ({
    caption: 'VWAP',
    calculation: vwap(prices, settings.price('vwap.p1'), settings.int('vwap.ti')),
    layers: [line('indData', settings.line('vwap'))],
  }),

  // Each level's name serves twice, as the group of its line settings and as the name given to its
  // line. The calculation and firstKnownBar come from one call, so that the lines ask about the
  // very levels they draw.
  pp: (settings, prices) => {
    const { calculation, firstKnownBar } = pivotPoints(prices);
    return {
      caption: 'PP',
      calculation,
      layers: PIVOT_LEVELS.map((name) => pivotLine(name, settings.line(name), firstKnownBar)),
    };
  },
};
