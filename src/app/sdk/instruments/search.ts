/*
 * Holds the requests and answers for finding instruments. One filter serves the full search, the
 * short search and the list of those viewed last; the answers differ in whether they carry whole
 * instruments or brief ones. The filter by countries and categories has a request of its own and
 * answers with instruments paired with feed names.
 */
import { bool, child, code, id, int, list, text, texts, uint, uints } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { Instrument, InstrumentBrief, InstrumentCategory, TradeMode } from './instrument';

/**
 * Many numbers equal those in Instrument, such as 41 for category and 44 for country, but not all
 * do: feedIds is 4 here and 60 there, copyTradeEnabled 59 here and 56 there. The fields therefore
 * cannot simply be picked from Instrument.
 */
export class InstrumentSearchFilter extends record({
  symbol: text(1),
  path: text(2),
  description: text(3),
  feedIds: uints(4),
  id: uint(5),
  /** Values of `TradeMode`. */
  tradeModes: uints(14),
  createDate: uint(36),
  namespaceId: id(39),
  category: code<InstrumentCategory>(41),
  sector: uint(42),
  exchange: text(43),
  country: text(44),
  /** Exactly these, where `symbol` matches a part. */
  symbols: texts(45),
  watchlistId: id(46),
  instrumentGroupId: id(47),
  ids: uints(48),
  sortBy: int(49),
  pageSize: uint(50),
  skip: uint(51),
  deleted: bool(53),
  visible: bool(54),
  custom: text(56),
  /** Values of `InstrumentCategory`. */
  categories: uints(57),
  countries: texts(58),
  copyTradeEnabled: bool(59),
}) {}

/**
 * The instruments have number 2 because the token takes 1, while InstrumentBriefList has them at
 * 1. The two answers are not interchangeable even where the same filter was sent.
 */
export class InstrumentSearchResult extends record({
  searchToken: uint(1),
  instruments: list(2, () => Instrument),
}) {}

export class InstrumentBriefList extends record({ instruments: list(1, () => InstrumentBrief) }) {}

/**
 * Splits the default result into two lists of brief instruments, for margin and for cash; nothing
 * here rules out an instrument appearing in both.
 */
export class DefaultInstrumentSearch extends record({
  marginInstruments: list(1, () => InstrumentBrief),
  cashInstruments: list(2, () => InstrumentBrief),
}) {}

export class InstrumentCategoryQuery extends record({
  category: code<InstrumentCategory>(1),
  type: uint(2),
  isFullSource: bool(3),
  custom: text(3),
}) {}

/**
 * Categories are records here, each with a category and a type, whereas InstrumentSearchFilter
 * takes plain numbers under the same name. A value for one cannot be handed to the other.
 */
export class InstrumentFilterRequest extends record({
  countries: texts(1),
  categories: list(2, () => InstrumentCategoryQuery),
  copyTradeEnabled: bool(3),
  excludedTradeMode: code<TradeMode>(4),
  custom: text(5),
}) {}

/**
 * Wraps the instrument instead of extending it, so its symbol is read as instrument.symbol and the
 * names of its feeds stand next to it.
 */
export class InstrumentFeedNames extends record({
  instrument: child(1, () => Instrument),
  feedNames: texts(2),
}) {}

export class InstrumentFeedNamesList extends record({ instruments: list(1, () => InstrumentFeedNames) }) {}
export class InstrumentCategoryAnswer extends record({ hasAnyIstrument: bool(1) }) {}
