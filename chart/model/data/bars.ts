import { filled, insertAll, type Series } from './array-math';
import { barStart, historyBarTime, opensBar } from './bar-time';
import type { HLOCDataSource } from './price-store';

/** Bars as the host hands them over: parallel arrays, the oldest bar first. */
export type Bars = Readonly<
  Partial<
    Record<
      'time' | 'open' | 'high' | 'low' | 'close' | 'volume' | 'hl2' | 'hlc3',
      readonly number[] | null | undefined
    >
  >
>;

/** What stands for prices and volumes that the host's arrays are too short for. */
interface Missing {
  price: number;
  volume: number;
}

/** The placeholders of a new store; the view adapts their count to its width. */
const PLACEHOLDERS = 100;

/** Fills a new store. With `raw` the host vouches for arrays of one length, and missing values count 1. */
export function fillStore(store: HLOCDataSource, bars: Bars, raw: boolean): void {
  const missing = raw ? { price: 1, volume: 1 } : { price: 0, volume: 0 };
  if (insertBars(store, bars, missing, (time) => time) !== null) store.setPlaceholderCount(PLACEHOLDERS);
}

/** Puts a block of older bars in front of the data and tells how many they are. */
export function prependBars(store: HLOCDataSource, bars: Bars): number {
  const count = insertBars(store, bars, { price: 0, volume: 1 }, (time) =>
    historyBarTime(time, store.period),
  );
  if (count !== null) store.fillPlaceholderTimes();
  return count ?? 0;
}

/** Null when an array is missing. */
function insertBars(
  store: HLOCDataSource,
  bars: Bars,
  missing: Missing,
  timeOf: (time: number) => number,
): number | null {
  const { time, open, close, high, low, volume } = bars;
  if (!time || !open || !close || !high || !low) {
    const name = (['time', 'open', 'close', 'high', 'low'] as const).find((array) => !bars[array]);
    store.logger.error(`Data array '${name}' is not found`);
    return null;
  }
  const count = time.length;
  const column = (values: readonly number[], shorter: number): Series => {
    const out: Series = [];
    for (let i = 0; i < count; i++) out.push(i < values.length ? Number(values[i]) : shorter);
    return out;
  };
  const highs = column(high, missing.price);
  const lows = column(low, missing.price);
  const closes = column(close, missing.price);
  const derived = (given: readonly number[] | null | undefined, of: typeof hlc3): Series =>
    given ? column(given, 0) : closes.map((value, i) => of(highs[i], lows[i], value));

  const at = store.placeholderCount;
  insertAll(store.timeStamps, at, column(time, 0).map(timeOf));
  insertAll(store.openData, at, column(open, missing.price));
  insertAll(store.highData, at, highs);
  insertAll(store.lowData, at, lows);
  insertAll(store.closeData, at, closes);
  insertAll(store.volData, at, volume ? column(volume, missing.volume) : filled(count, 1));
  insertAll(store.hl2Data, at, derived(bars.hl2, hl2));
  insertAll(store.hlc3Data, at, derived(bars.hlc3, hlc3));
  insertAll(store.hlcc4Data, at, derived(null, hlcc4));
  return count;
}

/** Takes a live price, also a late one, into the last bar, or opens a new one with it. Tells whether it opened one. */
export function mergeLiveTick(store: HLOCDataSource, time: number, price: number, volume: number): boolean {
  const seconds = Math.trunc(time);
  const lastBar = store.dataLength > 0 ? store.timeStamps[store.lastBarIndex] : NaN;
  if (Number.isNaN(lastBar) || opensBar(seconds, store.period, lastBar)) {
    openBar(store, barStart(seconds, store.period, lastBar), price, volume);
    return true;
  }
  const bar = store.lastBarIndex;
  const high = Math.max(store.highData[bar], price);
  const low = Math.min(store.lowData[bar], price);
  store.highData[bar] = high;
  store.lowData[bar] = low;
  store.closeData[bar] = price;
  store.volData[bar] += volume;
  store.hl2Data[bar] = hl2(high, low);
  store.hlc3Data[bar] = hlc3(high, low, price);
  store.hlcc4Data[bar] = hlcc4(high, low, price);
  return false;
}

function openBar(store: HLOCDataSource, time: number, price: number, volume: number): void {
  store.appendSlot();
  const bar = store.lastBarIndex;
  for (const name of store.seriesNames()) store.getSeries(name)![bar] = price;
  store.volData[bar] = volume;
  store.timeStamps[bar] = time;
  store.fillPlaceholderTimes();
}

const hl2 = (high: number, low: number) => (high + low) / 2;
const hlc3 = (high: number, low: number, close: number) => (high + low + close) / 3;
const hlcc4 = (high: number, low: number, close: number) => (high + low + 2 * close) / 4;
