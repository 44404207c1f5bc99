/*
 * Checks the store of bars through the three ways data enters it: a full load, live prices and
 * older bars put in front. After each, the data must stand between equal numbers of placeholders,
 * which have times but NaN for prices. Period rules are tested through the times of the bars that
 * open, as weeks and months don't follow a plain grid. Times are seconds and periods minutes.
 */
import { periodLabel } from './bar-time';
import { fillStore, mergeLiveTick, prependBars, type Bars } from './bars';
import { HLOCDataSource } from './price-store';

const MINUTE = 1;
const WEEK = 10080;
const MONTH = 43200;
const utc = (text: string) => Date.parse(`${text}Z`) / 1000;

/**
 * The clock stands still at 1,000,900 milliseconds, which places the slots of an empty store.
 * Logged errors are collected and attached to the store for the tests to read.
 */
function store(period: number, bars?: Bars, placeholders = 2) {
  const errors: string[] = [];
  const logger = { debug: () => undefined, error: (text: string) => void errors.push(text) };
  const made = new HLOCDataSource(period, 5, 0.00001, logger, () => 1_000_900);
  if (bars) fillStore(made, bars, false);
  made.setPlaceholderCount(placeholders);
  return Object.assign(made, { errors });
}

/**
 * All four prices share one array, so a live price can give high and low different values only if
 * the store keeps its own copies.
 */
const flat = (...time: number[]): Bars => {
  const prices = time.map(() => 10);
  return { time, open: prices, high: prices, low: prices, close: prices };
};

describe('price store', () => {
  it('keeps the data between placeholders whose times go on', () => {
    const prices = store(MINUTE, flat(1020, 1080, 1140));
    expect(prices.timeStamps).toEqual([900, 960, 1020, 1080, 1140, 1200, 1260]);
    expect(prices.openData).toEqual([NaN, NaN, 10, 10, 10, NaN, NaN]);
    expect([prices.lastBarIndex, prices.dataLength]).toEqual([4, 3]);

    // The count can grow or shrink afterwards; the times of the added slots go on from the data by
    // the period.
    prices.setPlaceholderCount(3);
    expect(prices.timeStamps).toEqual([840, 900, 960, 1020, 1080, 1140, 1200, 1260, 1320]);
    prices.setPlaceholderCount(1);
    expect(prices.timeStamps).toEqual([960, 1020, 1080, 1140, 1200]);
    expect(prices.volData).toEqual([NaN, 1, 1, 1, NaN]);
  });

  // A negative period of -5 still steps by 300 seconds, and the third slot falls on the clock's
  // 1000.
  it('counts around now while there is no bar', () => {
    const prices = store(-5, undefined, 1);
    prices.setPlaceholderCount(3);
    expect(prices.timeStamps).toEqual([400, 700, 1000, 1300, 1600, 1900]);
    expect(prices.closeData.every(Number.isNaN)).toBe(true);
  });

  // The time array sets the length: a short series is filled up with 0 and a long one cut. `hl2`
  // is given, so it is padded, not computed, while `hlc3` starts with (4 + 2 + 3) / 3 = 3.
  it('takes arrays of unequal length, and computes what the host leaves out', () => {
    const prices = store(
      MINUTE,
      { time: [60, 120, 180], open: [1, 2], high: [4, 5, 6, 7], low: [2, 2, 2], close: [3, 3, 3], hl2: [9] },
      0,
    );
    expect(prices.openData).toEqual([1, 2, 0]);
    expect(prices.highData).toEqual([4, 5, 6]);
    expect(prices.volData).toEqual([1, 1, 1]);
    expect(prices.hl2Data).toEqual([9, 0, 0]);
    expect(prices.hlc3Data).toEqual([3, 10 / 3, 11 / 3]);
    expect(prices.hlcc4Data).toEqual([3, 3.25, 3.5]);
  });

  it('never touches the arrays of the host', () => {
    const bars = flat(60, 120);
    const prices = new HLOCDataSource(MINUTE, 5, 0.1, console);
    fillStore(prices, bars, true);
    expect(prices.length).toBe(202);
    expect(bars.time).toEqual([60, 120]);
  });

  // Without placeholders the length counts bars alone, so 0 shows that nothing was taken in.
  it('stays as it is when an array is missing, and names it', () => {
    const prices = store(MINUTE, { time: [60], open: [1], high: [1], low: [1] }, 0);
    expect(prices.length).toBe(0);
    expect(prependBars(prices, {})).toBe(0);
    expect(prices.errors).toEqual(["Data array 'close' is not found", "Data array 'time' is not found"]);
  });
});

describe('live prices', () => {
  it('change the last bar until its time is over', () => {
    const prices = store(MINUTE, flat(600, 660));
    // The bar of 660 lasts until 720, so 719.9 still belongs to it. A price from before the bar,
    // at 500, goes into it as well.
    expect(mergeLiveTick(prices, 719.9, 12, 5)).toBe(false);
    expect(mergeLiveTick(prices, 500, 7, 1)).toBe(false);
    const bar = prices.lastBarIndex;
    const at = (name: string) => prices.getSeries(name)![bar];
    // Volume is 1 + 5 + 1 = 7, and `hlc3` is (12 + 7 + 7) / 3.
    expect(prices.seriesNames().map(at)).toEqual([12, 7, 10, 7, 7, 660, 9.5, 26 / 3, 8.25]);

    expect(mergeLiveTick(prices, 737, 0.1, 3)).toBe(true);
    expect([prices.lastBarIndex, prices.dataLength, prices.placeholderCount]).toEqual([bar + 1, 3, 2]);
    expect(prices.timeStamps.slice(bar)).toEqual([660, 720, 780, 840]);
    // Exactly 0.1 is expected, though (0.1 + 0.1 + 0.1) / 3 comes out slightly larger in floating
    // point.
    expect(prices.hlc3Data.slice(bar + 1)).toEqual([0.1, NaN, NaN]);
  });

  // The price at 6010 opens the bar of 6000. The minutes between get no bars, and the placeholders
  // on the right continue from the new one.
  it('move the placeholders along after a gap', () => {
    const prices = store(MINUTE, flat(600));
    mergeLiveTick(prices, 6010, 11, 1);
    expect(prices.timeStamps).toEqual([480, 540, 600, 6000, 6060, 6120]);
  });

  // The first price also moves the placeholders in front, which until then were counted from the
  // clock.
  it.each([0, 2])('open the first bar of a chart without data, with %i placeholders', (placeholders) => {
    const prices = store(MINUTE, flat(), placeholders);
    expect(mergeLiveTick(prices, 6010, 11, 1)).toBe(true);
    expect(mergeLiveTick(prices, 6011, 12, 1)).toBe(false);
    expect([prices.dataLength, prices.lastBarIndex, prices.length]).toEqual([
      1,
      placeholders,
      1 + 2 * placeholders,
    ]);
    expect(prices.highData[placeholders]).toBe(12);
    expect(prices.timeStamps[0]).toBe(6000 - 60 * placeholders);
  });

  // A month is 43200 minutes, or 30 days, but the calendar decides: January 31st at noon is 30.5
  // days on and opens nothing, while March 1st, 29 days after February 1st, does.
  it.each<[string, number, string, string, string | null]>([
    ['a week, counted from the last bar', WEEK, '2024-03-03T00:00', '2024-03-20T13:00', '2024-03-17T00:00'],
    ['the same week', WEEK, '2024-03-03T00:00', '2024-03-09T23:59', null],
    ['the last day of a long month', MONTH, '2024-01-01T00:00', '2024-01-31T12:00', null],
    ['a short month', MONTH, '2024-02-01T00:00', '2024-03-01T00:00', '2024-03-01T00:00'],
    ['a gap of months', MONTH, '2024-01-01T00:00', '2025-04-30T00:00', '2025-04-01T00:00'],
  ])('know %s', (_name, period, last, tick, opened) => {
    const prices = store(period, flat(utc(last)));
    expect(mergeLiveTick(prices, utc(tick), 1, 1)).toBe(opened !== null);
    expect(prices.timeStamps[prices.lastBarIndex]).toBe(utc(opened ?? last));
  });

  // With no bar to count from, weeks start from the first Monday of 1970, so this Wednesday falls
  // in the week of the 18th.
  it('begin the first week on a Monday', () => {
    const prices = store(WEEK, flat());
    mergeLiveTick(prices, utc('2024-03-20T13:00'), 1, 1);
    expect(prices.timeStamps[prices.lastBarIndex]).toBe(utc('2024-03-18T00:00'));
  });
});

describe('older bars', () => {
  // 479 goes down to 420 and 541 to 540. The gap between them stays, and the front placeholders
  // count back from 420.
  it('go in front of the data, on the grid of the period', () => {
    const prices = store(MINUTE, flat(600));
    expect(prependBars(prices, flat(479, 541))).toBe(2);
    expect(prices.timeStamps).toEqual([300, 360, 420, 540, 600, 660, 720]);
    expect(prices.dataLength).toBe(3);
  });

  // On a grid of 30 days counted from 1970, January 1st would slide back to December 19th.
  it('keep their weeks and months', () => {
    const month = utc('2024-01-01T00:00');
    const prices = store(MONTH, flat(utc('2024-02-01T00:00')), 0);
    prependBars(prices, flat(month));
    expect(prices.timeStamps[0]).toBe(month);
  });
});

// Larger units are tried first, and only whole multiples count: 525600 is no whole number of
// months or weeks, so it reads as days. 1500 is longer than a day but fits no unit, which gives
// '0'.
it.each([
  [
    [0, 60, 90, 120, 240],
    ['h0', 'h1', '90', 'h2', 'h4'],
  ],
  [
    [-15, 1440, 1500, 2880],
    ['15', 'D1', '0', 'D2'],
  ],
  [
    [10080, 20160, 43200, 525600],
    ['W1', 'W2', 'M1', 'D365'],
  ],
])('periods of %j minutes read %j', (minutes, labels) => {
  expect(minutes.map(periodLabel)).toEqual(labels);
});
