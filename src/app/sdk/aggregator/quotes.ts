import { bool, code, double, ints, list, text, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';

/** One quote to subscribe: an instrument on the data source that its feed names. */
export class QuoteSubscriptionItem extends record({
  instrumentName: text(2),
  dataSourceId: uint(8),
  marketDepth: uint(9),
  filtered: bool(10),
}) {}

export class QuoteValuesList extends record({ quoteValues: list(2, () => QuoteValues) }) {}

/**
 * The snapshot of a quote. Prices are whole numbers in units of the last decimal of `tickSize`, times are
 * seconds, and the volumes of trades count units of the last of the instrument's `volumeDecimals`.
 */
export class QuoteValues extends record({
  instrumentId: uint(1),
  symbol: text(2),
  description: text(3),
  tickSize: double(4),
  bid: uint(5),
  ask: uint(6),
  price: uint(7),
  lastSessionClosingPrice: uint(8),
  maxPrice: uint(9),
  minPrice: uint(10),
  maxBid: uint(11),
  minBid: uint(12),
  maxAsk: uint(13),
  minAsk: uint(14),
  priceTime: uint(15),
  bidAskTime: uint(16),
  bidVolume: uint(17),
  askVolume: uint(18),
  priceVolume: uint(19),
  dailyVolume: uint(20),
  dataSourceId: uint(21),
  volumeDirection: code(22),
}) {}

/** A new last price, in the units of its quote. */
export class PriceChange extends record({
  instrumentId: uint(1),
  time: uint(2),
  bid: uint(3),
  ask: uint(4),
  dataSourceId: uint(5),
  volume: uint(8),
  tradingSession: uint(9),
  price: uint(10),
  quoteSession: uint(11),
  bidVolume: uint(12),
  askVolume: uint(13),
  volumeDirection: code(14),
  timeMilliseconds: uint(15),
  bidClean: uint(16),
  askClean: uint(17),
}) {}

export class QuoteBidAsk extends record({
  /** Packed: read it with `readBidAskChanges`. */
  values: ints(1),
}) {}

export class TradingHoursRequest extends record({ symbol: text(1), time: uint(2), instrumentId: uint(3) }) {}

/** Times are milliseconds of the server's wall clock, counted as though it were UTC. */
export class TradingHours extends record({
  records: list(1, () => TradingHoursRecord),
  startingFrom: uint(2),
}) {}

export class TradingHoursRecord extends record({ timestamp: uint(1), sessionOn: bool(2) }) {}
