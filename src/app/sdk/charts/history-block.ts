import type { Instrument } from '../instruments/instrument';
import { tickSizeDigits } from '../instruments/tick-size';
import type { ChartHistory } from './history';
import { timeframeToMinutes } from './timeframes';

/** Parallel series, the oldest bar first: times in seconds, prices as they are shown. */
export interface Bars {
  time: number[];
  open: number[];
  high: number[];
  low: number[];
  close: number[];
  volume: number[];
}

export interface ChartBlock extends Bars {
  blockId: number;
  datasourceId: number;
  instrument: string;
  /** The next older block; 0: there is none. */
  previousBlockId: number;
  timeframeMinutes: number;
}

/** Only a source that reports trades counts volumes in fractions. */
function scales(instrument: Pick<Instrument, 'tickSize' | 'volumeDecimals'>, hasLastPrices: boolean) {
  return {
    price: 10 ** tickSizeDigits(instrument.tickSize),
    volume: hasLastPrices ? 10 ** (instrument.volumeDecimals ?? 0) : 1,
  };
}

/**
 * Unpacks the bars of a history block. The first number is a price that no bar goes below; then follow six for
 * each bar: open above low, high above open, low above the base, close above low, volume, and the seconds since
 * the bar before.
 */
export function decodeOhlcBlock(
  history: Pick<
    ChartHistory,
    'oHLC' | 'id' | 'backward' | 'dataSourceId' | 'instrument' | 'timeframe' | 'count'
  >,
  instrument: Pick<Instrument, 'tickSize' | 'volumeDecimals'>,
  hasLastPrices: boolean,
): ChartBlock {
  const packed = history.oHLC;
  if (!packed) throw new Error('The history block has no bars');
  const scale = scales(instrument, hasLastPrices);
  const bars: Bars = { close: [], high: [], low: [], open: [], time: [], volume: [] };
  let time = 0;
  for (let at = 1; at + 5 < packed.length; at += 6) {
    const low = packed[0]! + packed[at + 2]!;
    const open = low + packed[at]!;
    time += packed[at + 5]!;
    bars.close.push((low + packed[at + 3]!) / scale.price);
    bars.high.push((open + packed[at + 1]!) / scale.price);
    bars.low.push(low / scale.price);
    bars.open.push(open / scale.price);
    bars.time.push(time);
    bars.volume.push(packed[at + 4]! / scale.volume);
  }
  return {
    blockId: history.id ?? 0,
    datasourceId: history.dataSourceId ?? 0,
    instrument: history.instrument ?? '',
    previousBlockId: history.backward ?? 0,
    timeframeMinutes: timeframeToMinutes(history),
    ...bars,
  };
}

/** Packs bars as the server does. */
export function encodeOhlcBlock(
  bars: Bars,
  instrument: Pick<Instrument, 'tickSize' | 'volumeDecimals'>,
  hasLastPrices: boolean,
): number[] {
  const scale = scales(instrument, hasLastPrices);
  const units = (prices: number[]) => prices.map((price) => Math.round(price * scale.price));
  const [open, high, low, close] = [units(bars.open), units(bars.high), units(bars.low), units(bars.close)];
  const base = low.reduce((least, price) => Math.min(least, price), low[0] ?? 0);
  return bars.time.reduce(
    (packed, time, i) => {
      const bottom = low[i]!;
      packed.push(
        open[i]! - bottom,
        high[i]! - open[i]!,
        bottom - base,
        close[i]! - bottom,
        Math.round(bars.volume[i]! * scale.volume),
        time - (bars.time[i - 1] ?? 0),
      );
      return packed;
    },
    [base],
  );
}
