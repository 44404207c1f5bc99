import { code, text, uint, uints } from '@core/codec/fields';
import { record } from '@core/codec/record';

/** The unit of a bar's period. */
export enum ChartTimeframe {
  Minute = 1,
  Day = 2,
  Week = 3,
  Month = 4,
  Tick = 5,
  Hour = 6,
}

export class ChartHistory extends record({
  instrument: text(1),
  timeframe: code<ChartTimeframe>(2),
  /** Units of `timeframe` in one bar. */
  count: uint(3),
  /** The block; 0 asks for the newest. */
  id: uint(4),
  /** Packed: see `readBars`. */
  oHLC: uints(5),
  /** The next older block; 0: there is none. */
  backward: uint(6),
  /** The next newer block. */
  forward: uint(7),
  limitId: uint(8),
  dataSourceId: uint(9),
  adminUpdateTimestamp: uint(10),
}) {}
