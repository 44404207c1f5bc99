import { sumOf, ZERO_DECIMAL } from '@core/codec/decimals';
import type { PeriodKind } from '@core/period-kind';
import type { ProfitSums } from '@sdk/trading/payment';
import { signedComparator } from '../sorting/model';
import type { HistoryItem } from './history-item';

export { PeriodKind as HistoryPeriodType } from '@core/period-kind';

export interface HistoryPeriod {
  periodType: PeriodKind;
  /** Milliseconds, of a period of the client's own. */
  range?: { from: number; to?: number | undefined };
}

/** With a sign it is a sort value: negative for descending order. */
export enum HistorySortKind {
  TIME = 1,
  MONEY = 2,
  INSTRUMENT = 3,
}

/** What the history is merged from, in the order in which equal rows stand. */
export const historySources = ['trades', 'payments', 'transactions'] as const;
export type HistorySource = (typeof historySources)[number];
export type BySource<Value> = Readonly<Record<HistorySource, Value>>;

export const bySource = <Value>(valueOf: (source: HistorySource) => Value) => ({
  trades: valueOf('trades'),
  payments: valueOf('payments'),
  transactions: valueOf('transactions'),
});

export type HistoryRest = BySource<{
  /** What has been fetched and is not shown yet. */
  readonly buffer: readonly HistoryItem[];
  /** How many of the source's records are shown. */
  readonly used: number;
  /** How many it has given, those that came twice included. */
  readonly fetched: number;
}>;
export const noRest: HistoryRest = bySource(() => ({ buffer: [], used: 0, fetched: 0 }));

/** The sources that have nothing more. */
export type Bottomed = Partial<BySource<boolean>>;
export const isComplete = (bottomed: Bottomed) => historySources.every((source) => bottomed[source]);

/** What to ask a source for: it goes on right after what it has given. */
export const nextRange = ({ fetched, used }: HistoryRest[HistorySource], pageSize: number) => ({
  skip: fetched,
  take: pageSize - (used % pageSize),
});

export interface HistoryPage {
  /** What the sources answered when they were asked for their next ranges. */
  values: BySource<readonly HistoryItem[]>;
  /** How many rows are wanted. */
  need: number;
  sortValue: number;
}

const comparator = signedComparator<HistoryItem>({
  [HistorySortKind.TIME]: (row) => row.closeTime ?? 0,
  [HistorySortKind.MONEY]: (row) => row.netProfit?.value ?? 0,
  [HistorySortKind.INSTRUMENT]: (row) => row.instrument ?? '',
});

/** By instrument, transactions have none: they come last, in both directions. */
export function historyOrder(sortValue: number) {
  const compare = comparator(sortValue);
  if (Math.abs(sortValue) !== HistorySortKind.INSTRUMENT) return compare;
  return (a: HistoryItem, b: HistoryItem) =>
    a.isTransaction() || b.isTransaction()
      ? Number(a.isTransaction()) - Number(b.isTransaction())
      : compare(a, b);
}

/** A deal that is closed in parts has a row for each of them. */
const keyOf = ({ trackId, closeTime }: HistoryItem) => trackId && `${trackId} ${closeTime}`;

/**
 * The next rows of the list, and what is left for later. A trade that was closed since the last page has moved the
 * server's records on, so that some come again: those that are `shown` or wait already are left out.
 */
export function mergePage(
  rest: HistoryRest,
  { values, need, sortValue }: HistoryPage,
  shown: readonly HistoryItem[] = [],
) {
  const order = historyOrder(sortValue);
  const known = new Set([...shown, ...historySources.flatMap((source) => rest[source].buffer)].map(keyOf));
  const isNew = (row: HistoryItem) => !row.trackId || !known.has(keyOf(row));
  const queues = bySource((source) => {
    const { buffer: waiting, used, fetched } = rest[source];
    const buffer = [...waiting, ...values[source].filter(isNew)];
    return {
      buffer,
      used,
      fetched: fetched + values[source].length,
      reserve: buffer.length === need ? 1 : 0,
      mayHaveMore: values[source].length >= nextRange(rest[source], need).take,
    };
  });
  const all = historySources.map((source) => queues[source]);
  const rows: HistoryItem[] = [];
  while (
    rows.length < need &&
    all.some(({ buffer, reserve }) => buffer.length > reserve) &&
    // the next record of such a source is still on the server, and may belong before those of the others
    !all.some(({ buffer, mayHaveMore }) => !buffer.length && mayHaveMore)
  ) {
    const first = all
      .filter(({ buffer }) => buffer.length)
      .reduce((best, queue) => (order(queue.buffer[0]!, best.buffer[0]!) < 0 ? queue : best));
    rows.push(first.buffer.shift()!);
    first.used++;
  }
  return {
    rows,
    rest: bySource((source) => {
      const { buffer, used, fetched } = queues[source];
      return { buffer, used, fetched };
    }),
  };
}

export const total = ({ positiveSum, negativeSum }: Pick<ProfitSums, 'positiveSum' | 'negativeSum'>) =>
  sumOf(positiveSum ?? ZERO_DECIMAL, negativeSum ?? ZERO_DECIMAL);
