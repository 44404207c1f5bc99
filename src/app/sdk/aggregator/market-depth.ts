/*
 * Defines the records for market rows, market depth and daily figures. A `MarketDepthUpdate` has
 * room for levels in two forms: packed whole numbers in `bids` and `asks`, or a `MarketDepthBook`
 * with a `MarketDepthLevel` for each entry.
 */
import { bool, child, code, double, list, text, uint, uints } from '@core/codec/fields';
import { record } from '@core/codec/record';

export class QuoteData extends record({
  dataSourceName: text(1),
  marketRows: list(2, () => MarketRow),
  dataSourceId: uint(3),
  canBeOutsideQuoteSession: bool(4),
}) {}

export class MarketRow extends record({
  security: text(1),
  time: uint(2),
  bid: double(3),
  ask: double(4),
  dataSourceName: text(5),
  volume: double(6),
  price: double(7),
  dataSourceId: uint(8),
  bidVolume: double(9),
  askVolume: double(10),
  canBeOutsideQuoteSession: bool(11),
  volumeDirection: code(12),
}) {}

export class MarketDepthLevel extends record({ price: double(1), volume: double(2) }) {}

/**
 * Identifies its instrument by text, whereas the update around it has a numeric `instrumentId`. A
 * level doesn't tell its side; only the list it is in does.
 */
export class MarketDepthBook extends record({
  instrument: text(1),
  dataSourceId: uint(2),
  dataSourceName: text(3),
  bidRows: list(4, () => MarketDepthLevel),
  askRows: list(5, () => MarketDepthLevel),
}) {}

/** `bids` and `asks` are packed, `arrayFieldsCount` numbers to each level. */
export class MarketDepthUpdate extends record({
  instrumentId: uint(1),
  dataSourceId: uint(2),
  arrayFieldsCount: uint(3),
  bids: uints(4),
  asks: uints(5),
  snapshot: child(6, () => MarketDepthBook),
}) {}

/**
 * The entries are whole updates, so a book is one step deeper, in the `snapshot` of an entry.
 */
export class MarketDepthSnapshotList extends record({
  marketDepthSnapshotList: list(1, () => MarketDepthUpdate),
}) {}

export class DailyData extends record({
  dataSourceName: text(1),
  instrument: text(2),
  dayVolume: double(3),
  dayChange: double(4),
  dataSourceId: uint(5),
  instrumentId: uint(6),
}) {}
