import type { QuoteValues } from './quotes';

/** A change of one quote: time, bid and ask are steps when the time is at most a year, else the new values. */
export interface BidAskChange {
  instrumentId: number;
  /** Seconds. */
  time: number;
  bid: number;
  ask: number;
  bidVolume: number;
  askVolume: number;
  dataSourceId: number;
  /** How many ticks the change covers. */
  tickCount: number;
}

const YEAR = 365 * 86400;
const LENGTH = 8;

export const isAbsolute = (change: Pick<BidAskChange, 'time'>) => change.time > YEAR;

/**
 * Reads the packed numbers of a `QuoteBidAsk`. Each record begins with the count of the numbers that follow it;
 * the first one's count holds for all, and a newer server may add numbers at the end of each.
 */
export function readBidAskChanges(values: readonly number[] | null): BidAskChange[] {
  const changes: BidAskChange[] = [];
  const length = values?.[0] ?? 0;
  if (!values || !(length >= LENGTH)) return changes;
  for (let at = 0; at + length < values.length; at += length + 1) {
    changes.push({
      instrumentId: values[at + 1]!,
      time: values[at + 2]!,
      bid: values[at + 3]!,
      ask: values[at + 4]!,
      bidVolume: values[at + 5]!,
      askVolume: values[at + 6]!,
      dataSourceId: values[at + 7]!,
      tickCount: values[at + 8]!,
    });
  }
  return changes;
}

export const packBidAskChanges = (changes: readonly BidAskChange[]): number[] =>
  changes.flatMap((change) => [
    LENGTH,
    change.instrumentId,
    change.time,
    change.bid,
    change.ask,
    change.bidVolume,
    change.askVolume,
    change.dataSourceId,
    change.tickCount,
  ]);

/** What a quote's bid and ask become by a change. */
export function changedBidAsk(quote: Pick<QuoteValues, 'bidAskTime' | 'bid' | 'ask'>, change: BidAskChange) {
  const { time, bid, ask, bidVolume, askVolume, tickCount } = change;
  const from = isAbsolute(change) ? null : quote;
  return {
    bidAskTime: (from?.bidAskTime ?? 0) + time,
    bid: (from?.bid ?? 0) + bid,
    ask: (from?.ask ?? 0) + ask,
    bidVolume,
    askVolume,
    tickCount,
  };
}
