import { bool, child, code, double, id, int, list, text, texts, uint, uints } from '@core/codec/fields';
import { record } from '@core/codec/record';
import type { UpdateType } from '../trading/enums';

export class Datasource extends record({
  name: text(2),
  deleted: bool(3),
  enabled: bool(5),
  id: uint(6),
  lastPricesOutsideQuoteSession: bool(7),
  secondaryDataSource: uint(8),
  /** Lists and charts show the last trade instead of the bid. */
  hasLastPrices: bool(9),
  externalTrading: bool(10),
  description: text(11),
  dayCloseTime: child(12, () => DayCloseTime),
  hasL2Data: bool(13),
  updateType: uint<UpdateType>(63),
}) {}

export class DayCloseTime extends record({ base: code(1), offset: int(2) }) {}

export class Feed extends record({
  id: uint(1),
  name: text(2),
  /** The last rule that matches an instrument holds for it. */
  rules: list(3, () => FeedRule),
  externalTrading: bool(4),
  description: text(5),
  exchangeUsage: code(6),
  updateType: uint<UpdateType>(63),
}) {}

export class FeedRule extends record({
  /** The rule covers the instruments whose path begins so. */
  path: text(1),
  dataSourceId: uint(2),
  markup: child(3, () => FeedRuleMarkup),
}) {}

/** Added to the whole numbers of a quote, in the same units. */
export class FeedRuleMarkup extends record({ bid: double(1), ask: double(2) }) {}

/** A feed of a namespace; the queries send the namespace alone. */
export class FeedFilter extends record({
  id: id(1),
  namespaceId: id(2),
  feedId: uint(3),
  updateType: uint<UpdateType>(63),
}) {}

export class NamespaceFeeds extends record({ namespaceId: id(1), feeds: uints(2) }) {}
export class DatasourceBindingQuery extends record({ instrumentName: text(2), instruments: texts(3) }) {}

export class DatasourceBinding extends record({
  id: id(1),
  instrumentName: text(2),
  dataSourceSecurity: text(4),
  markup: uint(7),
  dataSourceId: uint(8),
  marketDepth: uint(9),
  updateType: uint<UpdateType>(63),
}) {}

export class DatasourceInstrumentType extends record({
  instrumentName: text(1),
  type: code(2),
  parameter: uint(3),
}) {}

export class QuoteFilter extends record({
  /** Also the key of the filter. */
  path: text(1),
  percent: double(2),
  count: uint(3),
  spreadPercent: double(4),
  spreadPercentCount: uint(5),
}) {}
