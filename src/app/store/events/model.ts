/*
 * Describes the rows, chips and periods of the corporate events list, and holds the pure functions
 * between them and the server's data. Records of each kind become rows through a function of their
 * own; filter, sorting and page become a request through `eventsRequest`. The present moment is
 * passed in, so nothing here reads the clock. Ranges stay in device time and are shifted only when
 * the request is written.
 */
import type { Decimal } from '@core/codec/decimals';
import type { InstanceId } from '@core/codec/instance-ids';
import type { Dayjs } from '@core/text/dates';
import { decimalText } from '@core/text/number-text';
import type {
  Dividend,
  Earning,
  EarningEventStatus,
  EarningEventType,
  Split,
  TickerChange,
} from '@sdk/events/corporate-events';
import { chipsOfType, type FilterChips } from '../filter-chips';
import type { FlagTable } from '../search/model';

export enum CorporateEventKind {
  DIVIDENDS = 'dividends',
  SPLITS = 'splits',
  EARNINGS = 'earnings',
  TICKER_CHANGES = 'ticker_changes',
}

/**
 * Tells the members of the chip union apart, so a check of `type` gives access to the fields of
 * that kind.
 */
export enum CorporateEventFilterKind {
  DATE = 'a',
  INSTRUMENT = 'b',
  COUNTRY = 'c',
  DISABLED = 'd',
}

/**
 * The first three move with the clock: a request works out their range again. `OTHER` keeps the
 * range stored in its chip.
 */
export enum CorporateEventPeriod {
  TODAY = 'TODAY',
  WEEK = 'WEEK',
  MONTH = 'MONTH',
  /** Picked in the calendar. */
  OTHER = 'OTHER',
}

export enum SortDirection {
  ASC = 'asc',
  DESC = 'desc',
}

/** In the device's time zone; without `to` it has no end. */
export interface DateRange {
  readonly from: Dayjs;
  readonly to?: Dayjs | undefined;
}

/** A chip of the calendar's filter. */
export type CorpEventsFilterEntry = { readonly id: string; readonly text: string } & (
  | {
      readonly type: CorporateEventFilterKind.DATE;
      /**
       * For a ready period the range is the one from when the chip was made, and requests pass
       * over it.
       */
      readonly dates: { readonly type: CorporateEventPeriod; readonly range: DateRange };
    }
  | { readonly type: CorporateEventFilterKind.INSTRUMENT; readonly symbol: string; readonly feedId: number }
  | {
      readonly type: CorporateEventFilterKind.COUNTRY;
      /**
       * Finds the country's name when the app's language changes; requests send `searchCode`
       * instead.
       */
      readonly code: string;
      /** The country's name as the server searches it. */
      readonly searchCode: string;
    }
  | { readonly type: CorporateEventFilterKind.DISABLED; readonly disabled: boolean }
);
export type CorpEventsFilter = FilterChips<CorpEventsFilterEntry>;

interface EventRow {
  id: InstanceId | null;
  /** Milliseconds. */
  date: number | null;
  instrument: {
    symbol: string | null;
    description: string | null;
    feedId: number | null;
    datasourceId: number | null;
  };
  /** As it is shown. */
  value?: string | undefined;
  /**
   * Absent from ticker changes, whose rows have no flag either.
   */
  country?: string | null;
  /** Names the picture of the country's flag. */
  flag?: string | undefined;
}
export interface DividendRow extends EventRow {
  amount: Decimal | null;
  currency: string | null;
  type: string | null;
  processingAllowed: boolean | null;
  isProcessed: boolean | null;
  comment: string | null;
}
export interface SplitRow extends EventRow {
  ratioFrom: number | null;
  ratioTo: number | null;
}
export interface EarningRow extends EventRow {
  eventTime: string | null;
  dateOfProviderUpdate: number | null;
  eventStatus: EarningEventStatus | null;
  eventType: EarningEventType | null;
  eventFiscalYear: number | null;
}
export interface TickerChangeRow extends EventRow {
  symbolNew: string | null;
  tickerChangeDatasource: number | null;
  processed: boolean | null;
  dateReceived: number | null;
  comment: string | null;
  tickerChangeError: number | null;
  dataSourceId: number | null;
}
/**
 * Rows bear no mark of their kind; the `kind` kept beside the list in the state has to tell it.
 */
export type CorporateEventListItem = DividendRow | SplitRow | EarningRow | TickerChangeRow;

/**
 * The records that name a country. `TickerChange` is not among them and builds its row without
 * `common`.
 */
type EventRecord = Dividend | Split | Earning;

/**
 * A country that the table lacks gives a row without a flag instead of an error. With an entry
 * `USA` whose code is `us`, the flag is `us`.
 */
const common = (event: EventRecord, countries: FlagTable) => ({
  id: event.id,
  date: event.date,
  instrument: {
    symbol: event.symbol,
    description: event.description,
    feedId: event.feedId,
    datasourceId: event.datasourceId,
  },
  country: event.country,
  flag: countries[event.country ?? '']?.code,
});

/**
 * An amount of 0.25 in USD is shown as `0.25 USD`, while the bare amount and currency stay in the
 * row as well.
 */
export const dividendRow = (event: Dividend, countries: FlagTable): DividendRow => ({
  ...common(event, countries),
  value: `${decimalText(event.amount)} ${event.currency ?? ''}`,
  currency: event.currency,
  type: event.type,
  processingAllowed: event.processingAllowed,
  isProcessed: event.isProcessed,
  amount: event.amount,
  comment: event.comment,
});

export const splitRow = (event: Split, countries: FlagTable): SplitRow => {
  const { ratioFrom, ratioTo } = event;
  // Both null and 0 count as unknown: 3 and 1 give `3:1`, 3 and 0 give no text. The raw numbers go
  // into the row in either case.
  const known = ratioFrom && ratioTo;
  return {
    ...common(event, countries),
    value: known ? `${decimalText(ratioFrom, 0, 5)}:${decimalText(ratioTo, 0, 5)}` : undefined,
    ratioFrom,
    ratioTo,
  };
};

/**
 * Sets no `value`, so earnings have no ready text to show.
 */
export const earningRow = (event: Earning, countries: FlagTable): EarningRow => ({
  ...common(event, countries),
  eventTime: event.eventTime,
  dateOfProviderUpdate: event.dateOfUpdateInProvider,
  eventStatus: event.eventStatus,
  eventType: event.eventType,
  eventFiscalYear: event.eventFiscalYear,
});

/**
 * `feedId` is fixed at -1 and not read from the record, so it cannot serve to look up a feed.
 * `datasource` and `datasourceId` are two different fields of the record; the latter appears twice
 * in the row.
 */
export const tickerChangeRow = (event: TickerChange): TickerChangeRow => ({
  id: event.id,
  date: event.date,
  instrument: {
    symbol: event.symbol,
    description: event.description,
    feedId: -1,
    datasourceId: event.datasourceId,
  },
  symbolNew: event.symbolNew,
  tickerChangeDatasource: event.datasource,
  processed: event.isProcessed,
  dateReceived: event.dateReceived,
  comment: event.comment,
  tickerChangeError: event.isError,
  dataSourceId: event.datasourceId,
});

/**
 * `isoWeek` begins on Monday whatever the locale, where dayjs's plain `week` follows the locale.
 * Sunday 3 January 2027 thus belongs to the week from 28 December 2026. The unit needs dayjs's
 * isoWeek plugin.
 */
const units = {
  [CorporateEventPeriod.TODAY]: 'day',
  [CorporateEventPeriod.WEEK]: 'isoWeek',
  [CorporateEventPeriod.MONTH]: 'month',
} as const;
/** The periods that one tap chooses. */
export type ReadyPeriod = keyof typeof units;

/**
 * Both ends belong to the range, as `endOf` gives the last millisecond: a day runs from
 * 00:00:00.000 to 23:59:59.999.
 */
export const rangeOf = (period: ReadyPeriod, now: Dayjs): DateRange => ({
  from: now.startOf(units[period]),
  to: now.endOf(units[period]),
});

/** The server counts the client's calendar days as though they were its own. */
const sameTimeInUtc = (moment: Dayjs) => moment.add(moment.utcOffset(), 'minute').valueOf();

/** One page of the list, which starts with the day of `now` unless the filter has dates. */
export function eventsRequest(
  list: { filter: CorpEventsFilter | undefined; sort: SortDirection; fieldSort: number },
  page: { skip: number; take: number },
  now: Dayjs,
) {
  // Should there be several date chips, the last one counts.
  const dates = chipsOfType(list.filter, CorporateEventFilterKind.DATE).at(-1)?.dates;
  // the app may stay open for days
  const range = dates && dates.type !== CorporateEventPeriod.OTHER ? rangeOf(dates.type, now) : dates?.range;
  // Instruments are searched by symbol alone; the chip's `feedId` is not sent.
  const symbols = chipsOfType(list.filter, CorporateEventFilterKind.INSTRUMENT).map(({ symbol }) => symbol);
  const countries = chipsOfType(list.filter, CorporateEventFilterKind.COUNTRY).map((chip) => chip.searchCode);
  // Undefined means that there is no such chip, which is not the same as `false`.
  const disabled = chipsOfType(list.filter, CorporateEventFilterKind.DISABLED).at(-1)?.disabled;
  // A negative `sortBy` means descending: field 2 becomes -2. `fromDate` is always sent; the other
  // conditions add a key only if they hold, since spreading undefined, 0 or false adds nothing.
  // `disabled` is compared with undefined so that `false` still reaches the server. At UTC+3,
  // midnight of 5 March is 21:00 UTC the day before, and the shift makes it 00:00 UTC on the 5th.
  return {
    ...page,
    sortBy: list.sort === SortDirection.DESC ? -list.fieldSort : list.fieldSort,
    fromDate: sameTimeInUtc(range?.from ?? now.startOf('day')),
    ...(range?.to && { toDate: sameTimeInUtc(range.to) }),
    ...(symbols.length && { symbols }),
    ...(countries.length && { countries }),
    ...(disabled !== undefined && { includeDisabledInstruments: disabled }),
  };
}

/** What a range picked in the calendar says on its chip. */
export function rangeText({ from, to }: DateRange, words: { from: string; to: string }): string {
  // Ends with a space so that the second half can follow directly; a range without an end keeps
  // that space.
  const start = `${words.from} ${from.format('DD.MM.YYYY')} `;
  return to ? `${start}${words.to} ${to.format('DD.MM.YYYY')}` : start;
}
