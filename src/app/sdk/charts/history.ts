import { code, text, uint, uints } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { ChartTimeframe } from './timeframes';

export class ChartHistory extends record({
  instrument: text(1),
  timeframe: code<ChartTimeframe>(2),
  /** Units of `timeframe` in one bar. */
  count: uint(3),
  /** The block; 0 asks for the newest. */
  id: uint(4),
  /** Packed: see `decodeOhlcBlock`. */
  oHLC: uints(5),
  /** The next older block; 0: there is none. */
  backward: uint(6),
  /** The next newer block. */
  forward: uint(7),
  limitId: uint(8),
  dataSourceId: uint(9),
  adminUpdateTimestamp: uint(10),
}) {}
