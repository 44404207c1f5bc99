/*
 * Describes, as numbered fields, the messages used to look after the instrument catalogue:
 * markups, visibility by namespace, currency exchange paths, feed links, uploads and days off. The
 * records hold data and no logic; the instrument service names them as the requests and answers of
 * its commands. An upload carries whole instruments with their currencies, and its result lists
 * errors by symbol. Nested records are given as functions, so their classes are looked up after
 * the declaration has been evaluated.
 */
import { child, code, id, list, text, texts, uint, uints } from '@core/codec/fields';
import { pick, record } from '@core/codec/record';
import { CurrencyInfo } from '../wallet/currency';
import { Instrument } from './instrument';
import type { UpdateType } from '../trading/enums';

/**
 * The picked fields keep their numbers from Instrument: 1, 35, 65 and 66. Instrument.fields is
 * read while this module loads, so instrument.ts has to be evaluated first; an import from there
 * back to here could break that order.
 */
export class InstrumentMarkup extends record(
  pick(Instrument.fields, 'symbol', 'markup', 'halfMarkup', 'markupMode'),
) {}

export class InstrumentMarkupList extends record({ instruments: list(1, () => InstrumentMarkup) }) {}
export class InstrumentVisibility extends record({ namespaceId: id(1), paths: texts(2) }) {}

export class CurrencyExchangePath extends record({
  currencyMargin: text(1),
  currencyProfit: text(2),
  /** Filled in by the server. */
  exchangePath: texts(3),
}) {}

/**
 * The feed id travels in a record of its own, so feed 7 is given as { id: 7 } and not as a bare
 * number. FeedIdValue is declared below: without the function around it, loading the module would
 * throw a ReferenceError.
 */
export class InstrumentFeedLink extends record({ path: text(1), feedId: child(2, () => FeedIdValue) }) {}
export class FeedIdValue extends record({ id: uint(1) }) {}

export class InstrumentUpload extends record({
  instruments: list(1, () => Instrument),
  currencies: list(2, () => CurrencyInfo),
}) {}

/**
 * The symbol is what ties an error to an instrument of the upload, since no position in the
 * uploaded list is carried.
 */
export class InstrumentError extends record({
  symbol: text(1),
  errorCode: uint(2),
  errorDescription: text(3),
}) {}

export class InstrumentUploadResult extends record({ instrumentErrors: list(1, () => InstrumentError) }) {}
export class DataSourceIdList extends record({ dataSourceIds: uints(1) }) {}

/** A closure of trading for the instruments under a path. */
export class Dayoff extends record({
  id: id(1),
  path: text(2),
  close: uint(3),
  reopen: uint(4),
  type: code(5),
  updateType: uint<UpdateType>(63),
}) {}
