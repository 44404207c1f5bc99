/*
 * Describes the indicators that draw on traded volume; each entry reads its settings once and
 * returns layers and mostly a calculation. `vroc` and `vo` recompute a window of bars, the others
 * fill in one bar at a time. Those steps take running sums from the bar before and write only to
 * their own bar. A live price can therefore repeat the step for the last bar without counting its
 * volume twice.
 */
import { divide, ema, map, meanBack, multiply, nextEma, subtract } from '../../model/data/array-math';
import type { HLOCDataSource } from '../../model/data/price-store';
import { MA } from '../../model/settings/apply-to';
import type { Describe } from './indicator';
import { bars, DASHED, level, line } from './layer-plans';
import { barByBar, blank, overWindow } from './rules';

/** Indicators of what was traded, each in a pane of its own. */
export const volumes: Readonly<Record<string, Describe>> = {
  // Needs no calculation, as `volData` is already a series of the prices.
  vol: (settings) => ({
    caption: 'VOL',
    layers: [bars('volData', settings.color('vol.i1'))],
    digits: 0,
    scale: (axis) => axis.fixMinAtZero(),
  }),

  vroc: (settings, { volData }) => {
    // The window holds n + 1 bars, so the live bar still finds the one n bars before it, at index
    // 0. A volume of 150 after 120 gives 25.
    const n = settings.period('vroc.a2');
    return {
      caption: `VROC(${n})`,
      calculation: overWindow(n, [volData], (volume) => ({
        indData: map(volume, (now, _, i) => ((now - volume[i - n]) / volume[i - n]) * 100, 0),
      })),
      layers: [line('indData', settings.line('vroc'))],
      digits: 0,
    };
  },

  /** Whichever of the two periods is the shorter one. */
  vo: (settings, { volData }) => {
    const periods = [settings.period('vo.l5'), settings.period('vo.m5')];
    const [short, long] = [Math.min(...periods), Math.max(...periods)];
    return {
      caption: `VO(${short}, ${long})`,
      calculation: overWindow(long, [volData], (volume) => {
        // `EMA1Data` is the long average and `EMA2Data` the short one. A short average of 120 over
        // a long one of 100 gives 20, and equal periods give 0.
        const [EMA1Data, EMA2Data] = [ema(volume, 2 / (long + 1)), ema(volume, 2 / (short + 1))];
        return {
          EMA1Data,
          EMA2Data,
          indData: multiply(divide(subtract(EMA2Data, EMA1Data), EMA1Data), 100),
        };
      }),
      layers: [line('indData', settings.line('vo'))],
      digits: 0,
    };
  },

  obv: (settings, prices) => {
    const price = settings.price('obv.p1');
    const { volData } = prices;
    const indData = blank(prices);
    return {
      caption: 'OBV',
      calculation: barByBar(prices, { indData }, (bar) => {
        const before = indData[bar - 1];
        const direction = Math.sign(price[bar] - price[bar - 1]);
        // After NaN the sum starts with the bar's own volume. From 500, a volume of 80 leads to
        // 420 when the price falls, and leaves 500 when it stays the same.
        indData[bar] = Number.isNaN(before) ? volData[bar] : before + direction * volData[bar];
      }),
      layers: [line('indData', settings.line('obv'))],
      digits: 0,
    };
  },

  /** Adds up how much more was traded, not how much the price rose. */
  pvi: (settings, prices) => {
    const { volData, closeData } = prices;
    const indData = blank(prices);
    return {
      caption: 'PVI',
      calculation: barByBar(prices, { indData }, (bar) => {
        const before = indData[bar - 1];
        // an infinite share would stay in the sum for good
        const more = volData[bar - 1] === 0 ? 0 : (volData[bar] - volData[bar - 1]) / volData[bar - 1];
        // The first share starts the sum whichever way the price went. Later ones count only on a
        // higher close: a volume going from 100 to 150 then adds 0.5.
        if (Number.isNaN(before)) indData[bar] = more;
        else indData[bar] = closeData[bar] > closeData[bar - 1] ? before + more : before;
      }),
      layers: [line('indData', settings.line('pvi'))],
      digits: 5,
    };
  },

  /** Smaller changes of the price than `least` keep the direction. */
  tvi: (settings, prices) => {
    const price = settings.price('tvi.p1');
    const least = settings.number('tvi.o5');
    const [indData, directions] = [blank(prices), blank(prices)];
    return {
      caption: 'TVI',
      calculation: barByBar(prices, { indData, directions }, (bar) => {
        const before = indData[bar - 1];
        const change = price[bar] - price[bar - 1];
        // With `least` at 0.5, a rise of 0.7 sets the direction to 1, and a fall of 0.3 after it
        // still adds volume.
        const direction = Math.abs(change) > least ? Math.sign(change) : directions[bar - 1];
        // Starting from 0 gives the next bars a direction to keep, even if their changes are
        // small. Until a change exceeds `least`, the sum stays at 0.
        directions[bar] = Number.isNaN(before) ? 0 : direction;
        indData[bar] = (before || 0) + directions[bar] * prices.volData[bar];
      }),
      layers: [line('indData', settings.line('tvi'))],
      digits: 0,
    };
  },

  mfi: (settings, prices) => {
    const n = settings.period('mfi.a2');
    const indData = blank(prices);
    return {
      caption: `MFI(${n})`,
      calculation: barByBar(prices, { indData }, (bar) => {
        // Goes through the n bars again each time, so no sums have to be kept between bars.
        indData[bar] = moneyFlowIndex(prices, bar, n);
      }),
      levels: { level_top: 80, level_bottom: 20 },
      layers: [
        line('indData', settings.line('mfi')),
        level('level_top', { color: settings.color('mfi.q1'), width: 1, dash: DASHED }),
        level('level_bottom', { color: settings.color('mfi.r1'), width: 1, dash: DASHED }),
      ],
      digits: 4,
      scale: (axis) => axis.setFixedRange(100),
    };
  },

  ad: (settings, prices) => {
    const indData = blank(prices);
    return {
      caption: 'A/D',
      calculation: barByBar(prices, { indData }, (bar) => {
        // The NaN ahead of the oldest bar counts as 0, or the whole sum would be NaN.
        indData[bar] = (indData[bar - 1] || 0) + moneyFlowVolume(prices, bar);
      }),
      layers: [line('indData', settings.line('ad'))],
      digits: 0,
    };
  },

  cho: (settings, prices) => {
    const [fast, slow] = [settings.period('cho.z5'), settings.period('cho.a6')];
    const [adData, indData] = [blank(prices), blank(prices)];
    return {
      caption: 'CHO',
      calculation: barByBar(prices, { adData, indData }, (bar) => {
        // The same running sum as in `ad`. It has to be written first, because both averages below
        // include this bar.
        adData[bar] = (adData[bar - 1] || 0) + moneyFlowVolume(prices, bar);
        indData[bar] = meanBack(adData, bar, fast) - meanBack(adData, bar, slow);
      }),
      layers: [line('indData', settings.line('cho'))],
      digits: 4,
    };
  },

  fi: (settings, prices) => {
    const n = settings.period('fi.a2');
    const isSimple = settings.int('fi.ma') === MA.SMA;
    const price = settings.price('fi.p1');
    const [ma, indData] = [blank(prices), blank(prices)];
    return {
      caption: `FI(${n})`,
      calculation: barByBar(prices, { ma, indData }, (bar) => {
        // Despite its name, `ma` holds the raw product of price change and volume. The average
        // goes into `indData`.
        ma[bar] = (price[bar] - price[bar - 1]) * prices.volData[bar];
        // The simple average looks back over `ma`, while the exponential one continues from its
        // own last value.
        indData[bar] = isSimple ? meanBack(ma, bar, n) : nextEma(indData[bar - 1], ma[bar], 2 / (n + 1));
      }),
      levels: { zeroLine: 0 },
      layers: [line('indData', settings.line('fi')), level('zeroLine', settings.line('zl'))],
    };
  },
};

/** The volume, as far as the bar closed above its middle; negative below. */
function moneyFlowVolume({ highData, lowData, closeData, volData }: HLOCDataSource, bar: number): number {
  const [high, low, close] = [highData[bar], lowData[bar], closeData[bar]];
  // Runs from the full volume for a close at the high to its negative for a close at the low. With
  // a high of 10, a low of 6, a close of 9 and a volume of 200, the result is 100. A bar without a
  // range would divide by zero.
  return high === low ? 0 : ((close - low - (high - close)) / (high - low)) * volData[bar];
}

/** What was paid at rising prices, in percent of all. Bars without one before them count for neither side. */
function moneyFlowIndex({ hlc3Data, volData }: HLOCDataSource, bar: number, n: number): number {
  let [rising, falling] = [0, 0];
  // Stops at index 1, since each bar is compared with the one before it. A comparison with NaN is
  // false both ways, so such a bar adds nothing.
  for (let i = bar; i > bar - n && i > 0; i--) {
    const [now, before] = [hlc3Data[i], hlc3Data[i - 1]];
    if (now > before) rising += volData[i] * now;
    if (now < before) falling += volData[i] * now;
  }
  // Flows of 300 up and 100 down give 75. Without any falling flow the result is 100, even if
  // nothing rose either.
  return falling === 0 ? 100 : 100 - 100 / (1 + rising / falling);
}
