/*
 * Defines the records that chart commands and notifications exchange: last prices, bars, ticks,
 * small charts and admin updates. Prices come in two forms: LastPrice, ChartPriceBar and ChartTick
 * hold them as whole numbers, while OhlcBar and the small charts hold doubles. Check which form a
 * record uses before passing a price from one to another.
 */
import { child, code, double, list, text, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { ChartTimeframe } from './timeframes';

/**
 * These numbers are sent as the timespan of a MiniChartRequest, so changing one changes what is
 * asked for.
 */
export enum MiniChartPeriod {
  Day1 = 10,
  Week1 = 20,
  Month1 = 30,
  Month3 = 40,
  Year1 = 50,
}

export class MiniChartRequest extends record({ instrument: text(1), timespan: code<MiniChartPeriod>(2) }) {}
/**
 * The value is field 1 and the time field 2, the reverse of the bar and tick records, where time
 * comes first.
 */
export class MiniChartPoint extends record({ value: double(1), timestamp: uint(2) }) {}

export class MiniChartHistory extends record({
  /** Oldest first. */
  points: list(1, () => MiniChartPoint),
}) {}

export class ExpressChartRequest extends record({ instrumentId: uint(1), desiredPoints: uint(2) }) {}

/**
 * The current and the three earlier prices stand beside the points, so they can be read without
 * searching the list.
 */
export class ExpressChart extends record({
  points: list(1, () => MiniChartPoint),
  priceDecimals: uint(2),
  price: double(3),
  priceDayAgo: double(4),
  priceSixMonthsAgo: double(5),
  priceYearAgo: double(6),
  feedId: uint(7),
}) {}

/**
 * Bids, asks and prices are whole numbers, while the volumes and tickSize are doubles. The symbol
 * is in instrumentSymbol. The record serves command 253, the list command 277 and the
 * previous-session notification, so a changed field reaches all three.
 */
export class LastPrice extends record({
  time: uint(1),
  bid: uint(2),
  ask: uint(3),
  /** Its id, not its symbol. */
  instrument: uint(4),
  maxBid: uint(5),
  maxAsk: uint(6),
  minBid: uint(7),
  minAsk: uint(8),
  previousSessionBid: uint(9),
  previousSessionAsk: uint(10),
  price: uint(11),
  priceTime: uint(12),
  previousSessionPrice: uint(13),
  lastTime: uint(14),
  lastBid: uint(15),
  lastAsk: uint(16),
  maxPrice: uint(17),
  minPrice: uint(18),
  bidVolume: double(19),
  askVolume: double(20),
  priceVolume: double(21),
  dayVolume: double(22),
  tickSize: double(23),
  currency: text(24),
  instrumentSymbol: text(25),
  dataSourceId: uint(26),
  volumeDirection: code(27),
  dayVolumeUsd: double(28),
  sessionStart: uint(29),
}) {}

/**
 * Here instrument is text, though LastPrice uses the same name for a number. The source is field
 * 9, while in LastPrice it is 26.
 */
export class LastPriceRequest extends record({ instrument: text(1), dataSourceId: uint(9) }) {}

/**
 * Fields 1 to 6 match OhlcBar in name and number, but the four prices are whole numbers here and
 * doubles there, so the records are not interchangeable.
 */
export class ChartPriceBar extends record({
  time: uint(1),
  open: uint(2),
  high: uint(3),
  low: uint(4),
  close: uint(5),
  volume: double(6),
  instrumentId: uint(7),
  dataSourceId: uint(8),
  custom: text(9),
}) {}

/**
 * The instrument is text at this level, while the bar inside has a numeric instrumentId of its
 * own.
 */
export class UpdateBarRequest extends record({
  instrument: text(1),
  timeframe: code<ChartTimeframe>(2),
  bar: child(3, () => ChartPriceBar),
}) {}

/**
 * Whole-number prices depend on the count of decimals: 12345 is 123.45 with two and 12.345 with
 * three. The request therefore states both the old and the new count.
 */
export class ChangeDecimalsRequest extends record({
  instrumentId: uint(1),
  oldDecimals: uint(2),
  newDecimals: uint(3),
}) {}

export class ChartTick extends record({
  time: uint(1),
  price: uint(2),
  priceVolume: double(3),
  direction: uint(4),
}) {}

export class TicksHistory extends record({
  dataSourceId: uint(1),
  instrumentId: uint(2),
  values: list(3, () => ChartTick),
}) {}

/**
 * Has fields in common with ChartHistory, but under other numbers: timeframe is 5 and count 6
 * here, against 2 and 3 there.
 */
export class ChartBarsRequest extends record({
  dataSourceId: uint(1),
  instrument: text(2),
  ltTime: uint(3),
  limit: uint(4),
  timeframe: code<ChartTimeframe>(5),
  count: uint(6),
}) {}

/**
 * The backoffice services for bar sources and historical data use this record too, so a change
 * here reaches beyond the charts.
 */
export class OhlcBar extends record({
  time: uint(1),
  open: double(2),
  high: double(3),
  low: double(4),
  close: double(5),
  volume: double(6),
}) {}

export class ChartBars extends record({ bars: list(1, () => OhlcBar), adminUpdateTimestamp: uint(2) }) {}

export class ChartsAdminUpdate extends record({
  instrumentId: uint(1),
  datasourceId: uint(2),
  timestamp: uint(3),
}) {}

export class InsertBarsResult extends record({ skipped: uint(1), inserted: uint(2), updated: uint(3) }) {}
