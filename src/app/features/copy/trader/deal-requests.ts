import { fill } from '@core/codec/record';
import { dayjs } from '@core/text/dates';
import { DealFilter } from '@sdk/trading/deal';
import { ALL_TIME, TraderTab } from '@store/copy/model';

/** The earliest time of each chip. By calendar days, since clocks change. */
export function timeBounds(now: number): ReadonlyMap<string, number> {
  const daysBack = (days: number) => dayjs(now).subtract(days, 'day').startOf('day').valueOf();
  return new Map([
    // in seconds: the server reads it as a time in January 1970
    [ALL_TIME, Math.floor(now / 1000)],
    ['tandix.filter.time.yesterday', daysBack(1)],
    ['tandix.filter.time.prev-week', daysBack(7)],
    ['tandix.filter.time.prev-month', daysBack(30)],
  ]);
}

/** By the number of the filter's `fromCloseTime`; that it isn't the one of a deal's `closeTime` is meant. */
const NEWEST_FIRST = -22;

export function dealRequest(
  segment: TraderTab,
  traderId: number,
  investorId: number | undefined,
  since: number,
) {
  const copies = { accountId: investorId ?? null, signalTraderId: traderId };
  const closed = { status: 'trade', fromCloseTime: since } as const;
  const request = {
    [TraderTab.OVERVIEW]: undefined,
    [TraderTab.COPYPOSITIONS]: { ...copies, fromOpenTime: since },
    [TraderTab.COPYHISTORY]: { ...copies, ...closed },
    [TraderTab.TRADEHISTORY]: { accountId: traderId, ...closed },
  }[segment];
  return request && fill(DealFilter, { ...request, sortBy: NEWEST_FIRST });
}
