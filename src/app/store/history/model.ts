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

/** Of each source: what has been fetched and is not shown yet, and how many of its records are shown. */
export type HistoryRest = BySource<{ readonly buffer: readonly HistoryItem[]; readonly used: number }>;
export const noRest: HistoryRest = bySource(() => ({ buffer: [], used: 0 }));

/** The sources that have nothing more. */
export type Bottomed = Partial<BySource<boolean>>;
export const isComplete = (bottomed: Bottomed) => historySources.every((source) => bottomed[source]);

/** What to ask a source for: it goes on right after what it has given. */
export const nextRange = ({ buffer, used }: HistoryRest[HistorySource], pageSize: number) => ({
  skip: used + buffer.length,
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

/** The next rows of the list, and what is left for later. */
export function mergePage(rest: HistoryRest, { values, need, sortValue }: HistoryPage) {
  const order = historyOrder(sortValue);
  const queues = bySource((source) => {
    const buffer = [...rest[source].buffer, ...values[source]];
    return {
      buffer,
      used: rest[source].used,
      reserve: buffer.length === need ? 1 : 0,
      mayHaveMore: values[source].length >= nextRange(rest[source], need).take,
    };
  });
  const all = historySources.map((source) => queues[source]);
  const rows: HistoryItem[] = [];
  while (rows.length < need && all.some(({ buffer, reserve }) => buffer.length > reserve)) {
    const first = all
      .filter(({ buffer }) => buffer.length)
      .reduce((best, queue) => (order(queue.buffer[0]!, best.buffer[0]!) < 0 ? queue : best));
    rows.push(first.buffer.shift()!);
    first.used++;
    // its next record is still on the server, and may belong before those of the others
    if (first.mayHaveMore && !first.buffer.length) break;
  }
  return { rows, rest: bySource((source) => ({ buffer: queues[source].buffer, used: queues[source].used })) };
}

export const total = ({ positiveSum, negativeSum }: Pick<ProfitSums, 'positiveSum' | 'negativeSum'>) =>
  sumOf(positiveSum ?? ZERO_DECIMAL, negativeSum ?? ZERO_DECIMAL);
