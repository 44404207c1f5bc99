/*
 * Checks the indicators against a second, slower calculation made straight from the price columns.
 * The helpers take a bar `i` and look back from it, computing everything anew instead of carrying
 * state along, and the large table compares them with the real series on thirty late bars. A
 * second table holds how many bars pass before each listed series begins. The remaining tests fill
 * small stores with prices simple enough to work out months, turns and jumps by hand.
 */
import { fillStore } from '../../model/data/bars';
import { HLOCDataSource } from '../../model/data/price-store';
import { indicatorData, marketPrices } from './test-indicator';

// What the indicators' names mean everywhere, written out anew for one bar `i` of plain columns.

const prices = marketPrices(1500);
/**
 * Indexes count from the start of the store, so the first real bar is at `placeholderCount`, not
 * at 0.
 */
const { highData: H, lowData: L, closeData: C, volData: V, timeStamps: T } = prices;

/**
 * Newest first: `last(3, 10)` is 10, 9, 8. `dayBefore` relies on that order.
 */
const last = (n: number, i: number) => Array.from({ length: n }, (_, back) => i - back);
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const mean = (values: number[]) => sum(values) / values.length;
const highest = (n: number, i: number) => Math.max(...last(n, i).map((k) => H[k]));
const lowest = (n: number, i: number) => Math.min(...last(n, i).map((k) => L[k]));
const median = (i: number) => (H[i] + L[i]) / 2;
const typical = (i: number) => (H[i] + L[i] + C[i]) / 3;
/**
 * Divides by the number of bars, not by one less: closes of 1 and 3 deviate by 1.
 */
const deviation = (n: number, i: number) => {
  const closes = last(n, i).map((k) => C[k]);
  return Math.sqrt(mean(closes.map((close) => (close - mean(closes)) ** 2)));
};
/** From the first bar on: each value takes `share` of the way to the price. */
const smoothed = (share: number, of: (k: number) => number, i: number) => {
  // The first real price is the seed as it stands. With a share of 0.5 the prices 10, 20, 20 give
  // 10, 15, 17.5.
  let average = of(prices.placeholderCount);
  for (let k = prices.placeholderCount + 1; k <= i; k++) average += share * (of(k) - average);
  return average;
};
const ema = (n: number, of: (k: number) => number, i: number) => smoothed(2 / (n + 1), of, i);
/**
 * 0 with the close at the lowest low and 100 at the highest high; the row for `will` moves this
 * down by 100.
 */
const percentK = (i: number) => (100 * (C[i] - lowest(14, i))) / (highest(14, i) - lowest(14, i));
const macd = (i: number) => ema(12, (k) => C[k], i) - ema(26, (k) => C[k], i);
const awesome = (i: number) => mean(last(5, i).map(median)) - mean(last(34, i).map(median));
/**
 * The factor before the volume runs from -1 to 1. A high of 10, a low of 6 and a close of 9 give
 * (18 - 16) / 4 = 0.5, so half the volume counts as bought.
 */
const moneyFlow = (i: number) => ((2 * C[i] - H[i] - L[i]) / (H[i] - L[i])) * V[i];
const trueRange = (k: number) => Math.max(H[k] - L[k], Math.abs(H[k] - C[k - 1]), Math.abs(L[k] - C[k - 1]));
/** The share of the true ranges by which prices went up, or down. */
const directed = (way: 1 | -1, i: number) =>
  ema(
    14,
    (k) => {
      const [up, down] = [H[k] - H[k - 1], L[k - 1] - L[k]];
      const [own, other] = way === 1 ? [up, down] : [down, up];
      // Only the larger move counts, and equal ones count for neither side. If the high rises by 2
      // and the low falls by 1, up gets 2 over the true range and down gets 0.
      return own > Math.max(other, 0) ? (100 * own) / trueRange(k) : 0;
    },
    i,
  );
/**
 * Values of 30 and 10 give 100 * 20 / 40 = 50.
 */
const apart = (i: number) =>
  (100 * Math.abs(directed(1, i) - directed(-1, i))) / (directed(1, i) + directed(-1, i));
/**
 * An unbroken run, newest first: it ends at the first bar that fails the test, and never enters
 * the placeholders.
 */
const since = (i: number, isSame: (k: number) => boolean) => {
  const bars: number[] = [];
  for (let k = i; k >= prices.placeholderCount && isSame(k); k--) bars.push(k);
  return bars;
};
const accumulated = (i: number) => sum(since(i, () => true).map(moneyFlow));
/** All bars up to this one that have one before them. */
const moves = (i: number) => since(i, (k) => k > prices.placeholderCount);
/** A change of the close that the trade volume index minds. */
const LEAST = 0.0005;
/**
 * The day on the local clock; bar times are in seconds.
 */
const day = (i: number) => new Date(T[i] * 1000).toDateString();
const dayBefore = (i: number) => {
  // The first bar of another day, going back, is the last one of the day before, so its close is
  // that day's close. One day must fit into the 40 bars.
  const [end] = last(40, i).filter((k) => day(k) !== day(i));
  const bars = since(end, (k) => day(k) === day(end));
  return {
    high: Math.max(...bars.map((k) => H[k])),
    low: Math.min(...bars.map((k) => L[k])),
    close: C[end],
  };
};
const pivot = (i: number) => {
  const { high, low, close } = dayBefore(i);
  return (high + low + close) / 3;
};

// `at` gives the value expected at bar `i`. Rows of moved lines look elsewhere: the jaw shows what
// was calculated 8 bars earlier, while chinkou shows the close of 26 bars later.
it.each<[id: string, series: string, at: (i: number) => number]>([
  ['sma', 'indData', (i) => mean(last(10, i).map((k) => C[k]))],
  ['ema', 'indData', (i) => ema(14, (k) => C[k], i)],
  ['bb', 'indData1', (i) => mean(last(20, i).map((k) => C[k])) + 2 * deviation(20, i)],
  ['bb', 'indData2', (i) => mean(last(20, i).map((k) => C[k])) - 2 * deviation(20, i)],
  ['env', 'envUpper', (i) => mean(last(14, i).map((k) => C[k])) * 1.001],
  ['dch', 'indData3', (i) => (highest(20, i) + lowest(20, i)) / 2],
  ['al', 'jawData', (i) => smoothed(1 / 13, median, i - 8)],
  ['ichi', 'tenkanData', (i) => (highest(9, i) + lowest(9, i)) / 2],
  ['ichi', 'kijunData', (i) => (highest(26, i) + lowest(26, i)) / 2],
  ['ichi', 'spanBData', (i) => (highest(52, i - 26) + lowest(52, i - 26)) / 2],
  ['ichi', 'chinkouData', (i) => C[i + 26]],
  [
    'vwap',
    'indData',
    (i) => {
      const today = since(i, (k) => day(k) === day(i));
      return sum(today.map((k) => C[k] * V[k])) / sum(today.map((k) => V[k]));
    },
  ],
  ['pp', 'pivot', pivot],
  ['pp', 'res1', (i) => 2 * pivot(i) - dayBefore(i).low],
  ['pp', 'sup2', (i) => pivot(i) - dayBefore(i).high + dayBefore(i).low],
  ['pp', 'res3', (i) => dayBefore(i).high + 2 * (pivot(i) - dayBefore(i).low)],
  ['mtm', 'indData', (i) => (100 * C[i]) / C[i - 14]],
  [
    'rsi',
    'indData',
    (i) => {
      // Where there is no close before, the change is 0 rather than NaN, which would spoil all
      // later averages.
      const change = (k: number) => C[k] - (C[k - 1] || C[k]);
      const gain = smoothed(1 / 14, (k) => Math.max(change(k), 0), i);
      // An average gain of 3 against a loss of 1 gives 100 - 100 / 4 = 75.
      return 100 - 100 / (1 + gain / smoothed(1 / 14, (k) => Math.max(-change(k), 0), i));
    },
  ],
  ['macd', 'indMACD', macd],
  ['macd', 'indSMA', (i) => mean(last(9, i).map(macd))],
  ['stoh', 'dataK', percentK],
  ['stoh', 'dataD', (i) => mean(last(3, i).map(percentK))],
  ['will', 'indData', (i) => percentK(i) - 100],
  [
    'cci',
    'indData',
    (i) => {
      const bars = last(13, i).map(typical);
      // The mean distance from the mean, not the standard deviation. For typical prices 1, 2, 6
      // the mean is 3 and the distance 2, so the newest, 6, scores 3 / (0.015 * 2) = 100.
      const away = mean(bars.map((price) => Math.abs(price - mean(bars))));
      return (typical(i) - mean(bars)) / (0.015 * away);
    },
  ],
  [
    'dem',
    'indData',
    (i) => {
      const up = sum(last(13, i).map((k) => Math.max(H[k] - H[k - 1], 0)));
      // Rises of 3 in all against falls of 1 give 0.75.
      return up / (up + sum(last(13, i).map((k) => Math.max(L[k - 1] - L[k], 0))));
    },
  ],
  ['dpo', 'indData', (i) => C[i - 9] - mean(last(21, i).map((k) => C[k]))],
  ['ao', 'indData', awesome],
  ['ac', 'indData', (i) => awesome(i) - mean(last(5, i).map(awesome))],
  ['bears', 'indData', (i) => L[i] - ema(13, (k) => C[k], i)],
  ['bulls', 'indData', (i) => H[i] - ema(13, (k) => C[k], i)],
  ['vroc', 'indData', (i) => 100 * (V[i] / V[i - 14] - 1)],
  ['vo', 'indData', (i) => 100 * (ema(9, (k) => V[k], i) / ema(26, (k) => V[k], i) - 1)],
  [
    'obv',
    'indData',
    (i) =>
      sum(since(i, () => true).map((k) => (Math.sign(C[k] - C[k - 1]) || Number(C[k] !== C[k - 1])) * V[k])),
  ],
  [
    'mfi',
    'indData',
    (i) => {
      // The `>` is evaluated before the `===`, so a typical price that stays equal goes to the
      // falling side.
      const flow = (up: boolean) =>
        sum(last(14, i).map((k) => (typical(k) > typical(k - 1) === up ? typical(k) * V[k] : 0)));
      return (100 * flow(true)) / (flow(true) + flow(false));
    },
  ],
  ['ad', 'indData', accumulated],
  ['cho', 'indData', (i) => mean(last(3, i).map(accumulated)) - mean(last(10, i).map(accumulated))],
  [
    'pvi',
    'indData',
    (i) =>
      sum(
        moves(i).map((k) => (C[k] > C[k - 1] || k === prices.placeholderCount + 1 ? V[k] / V[k - 1] - 1 : 0)),
      ),
  ],
  [
    'tvi',
    'indData',
    (i) =>
      sum(
        moves(i).map((k) => {
          // A change too small to matter takes the direction of the last one that did. After
          // closes of 1, 1.01 and 1.0102 the third bar's volume still counts as up. A missing
          // close ends the search, as NaN fails the comparison, and counts as 0.
          let turn = k;
          while (Math.abs(C[turn] - C[turn - 1]) <= LEAST) turn--;
          return (Math.sign(C[turn] - C[turn - 1]) || 0) * V[k];
        }),
      ),
  ],
  ['fi', 'indData', (i) => mean(last(13, i).map((k) => (C[k] - C[k - 1]) * V[k]))],
  ['dmi', 'diPlusData', (i) => directed(1, i)],
  ['dmi', 'diMinusData', (i) => directed(-1, i)],
  // what lies further back has no weight left
  ['dmi', 'adxData', (i) => sum(last(150, i).map((k) => (2 / 15) * (13 / 15) ** (i - k) * apart(k)))],
  ['atr', 'indData', (i) => mean(last(14, i).map(trueRange))],
  ['stddev', 'indData', (i) => deviation(14, i)],
  ['chv', 'indData', (i) => 100 * (ema(14, (k) => H[k] - L[k], i) / ema(14, (k) => H[k] - L[k], i - 14) - 1)],
])('%s: %s is what its name says', (id, series, at) => {
  // The indicator gets the same threshold as the helper, or the two would disagree on which
  // changes to ignore.
  const values = indicatorData(id, prices, { 'tvi.o5': LEAST }).getSeries(series)!;
  // The window ends 31 bars before the last one, so chinkou's look 26 bars ahead still meets real
  // closes.
  const first = prices.lastBarIndex - 60;
  // Comparing the ratio with 1 holds huge volume sums and tiny differences to the same relative
  // precision.
  for (let i = first; i < first + 30; i++) expect(values[i] / at(i)).toBeCloseTo(1, 7);
});

/** Bars that must have come before the first value, with the usual settings. */
const WARM_UP: Readonly<Record<string, Readonly<Record<string, number>>>> = {
  sma: { indData: 9 },
  ema: { indData: 0 },
  bb: { indData1: 19 },
  env: { envLower: 13 },
  dch: { indData3: 19 },
  psar: { sarData: 0 },
  al: { jawData: 8, teethData: 5, lipsData: 3 },
  ichi: { tenkanData: 0, kijunData: 0, spanAData: 26, spanBData: 26 },
  vwap: { indData: 0 },
  mtm: { indData: 14 },
  macd: { indMACD: 0, indSMA: 8, indDiv: 8 },
  stoh: { dataK: 13, dataD: 15 },
  will: { indData: 13 },
  cci: { indData: 13 },
  dem: { indData: 13 },
  dpo: { indData: 20 },
  ao: { indData: 33 },
  ac: { indData: 37 },
  bears: { indData: 0 },
  vroc: { indData: 14 },
  vo: { indData: 0 },
  obv: { indData: 0 },
  pvi: { indData: 1 },
  tvi: { indData: 0 },
  mfi: { indData: 0 },
  ad: { indData: 0 },
  cho: { indData: 9 },
  fi: { indData: 13 },
  dmi: { adxData: 0 },
  atr: { indData: 14 },
  stddev: { indData: 13 },
  chv: { indData: 14 },
};

it('every indicator begins as soon as it has the bars that it needs', () => {
  // Counted from the first real bar. An average of 10 bars begins at 9; the jaw has a value at
  // once but shows it 8 bars later, so it begins at 8.
  const begins = (id: string, series: string) =>
    indicatorData(id, prices)
      .getSeries(series)!
      .findIndex((value) => !Number.isNaN(value)) - prices.placeholderCount;
  const found = Object.entries(WARM_UP).map(([id, lines]) => [
    id,
    Object.fromEntries(Object.keys(lines).map((series) => [series, begins(id, series)])),
  ]);
  // One comparison of the whole table shows all deviating series together.
  expect(Object.fromEntries(found)).toEqual(WARM_UP);
});

it('bars of a day belong to the same month on every clock', () => {
  vi.stubEnv('TZ', 'America/New_York');
  onTestFinished(() => void vi.unstubAllEnvs());
  // Makes sure that the changed time zone is in force: midnight UTC is 19:00 of the day before
  // there. By the local clock the bar of 1 February would thus fall into January.
  expect(new Date(0).getHours()).toBe(19);
  const days = new HLOCDataSource(1440, 0, 1, console);
  const time = Array.from({ length: 90 }, (_, i) => Date.UTC(2026, 0, 1 + i) / 1000);
  // Each bar costs the number of its month, so a bar put into the wrong month shows in the result.
  const price = time.map((seconds) => new Date(seconds * 1000).getUTCMonth() + 1);
  fillStore(days, { time, open: price, high: price, low: price, close: price }, false);
  // Cuts away the slots before and after the real bars, so that index 0 is the first day.
  const valuesOf = (id: string, series: string, changes = {}) =>
    indicatorData(id, days, changes).getSeries(series)!.slice(days.placeholderCount).slice(0, time.length);
  // High, low and close of the month before are all its number, and so is their pivot. January,
  // with no month before it, is expected to give 0.
  expect(valuesOf('pp', 'pivot')).toEqual(price.map((month) => month - 1));
  expect(valuesOf('vwap', 'indData', { 'vwap.ti': 2 })).toEqual(price);
});

describe('the turns of a trend', () => {
  // Opens and closes at the high, with the low always 2 below; the expected lows in the tests
  // below follow from that.
  const store = (highs: number[]) => {
    const made = new HLOCDataSource(1440, 0, 1, console);
    const low = highs.map((high) => high - 2);
    const time = highs.map((_, i) => i * 86400);
    fillStore(made, { time, open: highs, high: highs, low, close: highs }, false);
    return made;
  };
  const real = (id: string, series: string, highs: number[], changes = {}) => {
    const made = store(highs);
    return indicatorData(id, made, changes)
      .getSeries(series)!
      .slice(made.placeholderCount)
      .slice(0, highs.length);
  };

  it('the SAR follows the trend faster and faster, and jumps to its extreme where the price touches it', () => {
    const sar = real('psar', 'sarData', [10, 11, 13, 16, 20, 5, 4], { 'psar.d2': 0.1, 'psar.c2': 0.3 });
    // Starts at the first low, 10 - 2. Each step then goes a growing share, 0.1, 0.2, 0.3, of the
    // way to the highest high before the bar: 8.3, 9.24, 11.268.
    const expected = [8, 8];
    expected.push(8 + 0.1 * (11 - 8));
    expected.push(expected[2] + 0.2 * (13 - expected[2]));
    expected.push(expected[3] + 0.3 * (16 - expected[3]));
    // The low of 3 breaks through, so the value jumps to the trend's high of 20. The next step
    // starts again with a share of 0.1, now towards 3, and gives 18.3.
    expected.push(20, 20 - 0.1 * (20 - 3));
    sar.forEach((value, i) => expect(value).toBeCloseTo(expected[i], 9));
  });

  it('a fractal is higher than two bars on either side; of equal ones it is the last', () => {
    expect(real('fract', 'upData', [1, 2, 3, 2, 1])).toEqual([NaN, NaN, 3, NaN, NaN]);
    // The first 3 is no peak because the bar after it is as high; the second has two lower bars
    // after it and an equal one before.
    expect(real('fract', 'upData', [1, 2, 3, 3, 2, 1])).toEqual([NaN, NaN, NaN, 3, NaN, NaN]);
    expect(real('fract', 'downData', [3, 2, 1, 2, 3])).toEqual([NaN, NaN, -1, NaN, NaN]);
  });

  it('the zigzag goes from turn to turn', () => {
    const highs = [20, 21, 22, 23, 24, 23, 22, 21, 20, 19, 18, 19, 20, 21, 22, 23];
    const turns = real('zz', 'indData', highs, { 'zz.s5': 4, 'zz.u5': 2 });
    // Keeps only the bars with a turn. Bottoms are lows, so 18 and 16 belong to highs of 20 and
    // 18; the last bar ends the unfinished leg at its high.
    expect(turns.flatMap((value, i) => (Number.isNaN(value) ? [] : [[i, value]]))).toEqual([
      [0, 18],
      [4, 24],
      [10, 16],
      [15, 23],
    ]);
  });
});
