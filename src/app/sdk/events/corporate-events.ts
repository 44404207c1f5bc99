/*
 * Defines the records of earnings, splits, dividends and ticker changes, with the filter that asks
 * for them. Adding a single event sends the fields its command names, while the list commands send
 * each record's whole backing object. Field numbers belong to one class: 6 is the currency of a
 * dividend but the data source of a split.
 */
import { bool, code, decimal, double, id, int, list, text, texts, uint, uints } from '@core/codec/fields';
import { fieldNumbers, record } from '@core/codec/record';

/**
 * Error is 0, so test for null and not for truthiness.
 */
export enum EarningEventStatus {
  Error = 0,
  Estimated = 1,
  Confirmed = 2,
}

/**
 * The quarter is the value less 6: 7 is the first, 10 the fourth.
 */
export enum EarningEventType {
  FirstQuarter = 7,
  SecondQuarter = 8,
  ThirdQuarter = 9,
  FourthQuarter = 10,
}

/** The dates of all events are milliseconds. */
export class Earning extends record({
  id: id(1),
  date: uint(2),
  symbol: text(3),
  eventTime: text(4),
  datasourceId: uint(5),
  country: text(7),
  description: text(8),
  instrumentEnabled: bool(9),
  feedId: uint(10),
  eventStatus: code<EarningEventStatus>(11),
  eventType: code<EarningEventType>(12),
  eventFiscalYear: uint(13),
  dateOfUpdateInProvider: uint(14),
}) {}

export class Split extends record({
  id: id(1),
  date: uint(2),
  symbol: text(3),
  ratioFrom: double(4),
  ratioTo: double(5),
  datasourceId: uint(6),
  country: text(7),
  description: text(8),
  instrumentEnabled: bool(9),
  feedId: uint(10),
  sourceJson: text(11),
}) {}

/**
 * Its numbers also make up `CorporateEventField`, so renumbering a field changes what `sortBy`
 * means.
 */
export class Dividend extends record({
  id: id(1),
  /** The ex-dividend date. */
  date: uint(2),
  symbol: text(3),
  amount: decimal(4),
  datasourceId: uint(5),
  currency: text(6),
  country: text(7),
  description: text(8),
  isProcessed: bool(9),
  feedId: uint(10),
  instrumentEnabled: bool(11),
  type: text(12),
  processingAllowed: bool(13),
  comment: text(14),
  region: text(15),
}) {}

/** What events can be sorted by. */
export const CorporateEventField = fieldNumbers(Dividend);

export class TickerChange extends record({
  id: id(1),
  dateReceived: uint(2),
  /** The symbol before the change. */
  symbol: text(3),
  symbolNew: text(4),
  date: uint(5),
  datasourceId: uint(6),
  isProcessed: bool(7),
  description: text(8),
  comment: text(9),
  datasource: code(10),
  isError: code(11),
  instrumentEnabled: bool(12),
}) {}

/**
 * Not interchangeable with `TickerChange`: the date is number 4 here and 5 there.
 */
export class DeletedTickerChange extends record({
  id: id(1),
  dateReceived: uint(2),
  symbol: text(3),
  date: uint(4),
  datasourceId: uint(5),
}) {}

/**
 * Each command sends only the fields it names, so `feedIds` or `amountGte` do not travel with
 * those of `CorporateEventsService`. As an example of sorting, `amount` is number 4, so -4 puts
 * the largest amounts first.
 */
export class CorporateEventsFilter extends record({
  fromDate: uint(1),
  toDate: uint(2),
  symbol: text(3),
  loadLinkedSymbols: bool(4),
  symbols: texts(5),
  countries: texts(6),
  /** A `CorporateEventField`, negative for the descending order. */
  sortBy: int(7),
  take: uint(8),
  skip: uint(9),
  includeDisabledInstruments: bool(10),
  feedIds: uints(11),
  amountGte: double(12),
  notIncludeProcessingAllowed: bool(13),
}) {}

/** The chart engine reads the backing object by its keys, so it has to stay as it arrived. */
export class ChartEvents extends record({
  dividends: list(1, () => Dividend),
  splits: list(2, () => Split),
  earnings: list(3, () => Earning),
}) {}
