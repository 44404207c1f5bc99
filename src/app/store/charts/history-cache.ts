/*
 * Keeps chart histories as JSON text in the local database and drops an instrument's entries
 * around a split. Reads and writes build their keys with the same function, and the removal relies
 * on how those keys begin. Errors and waits of over three seconds become null for a read and a
 * plain completion for the rest, so callers get no error from the database.
 */
import { inject } from '@angular/core';
import {
  catchError,
  concat,
  concatMap,
  EMPTY,
  filter,
  ignoreElements,
  map,
  type Observable,
  of,
  timeout,
} from 'rxjs';
import { IndexedDbStorageService, IndexedDbStoreName } from '@core/storage/indexed-db-storage.service';
import type { ChartHistory } from '@sdk/charts/history';
import { timeframeToMinutes } from '@sdk/charts/timeframes';
import type { Split } from '@sdk/events/corporate-events';
import { areFromBeforeSplit } from './model';

type StoredHistory = Readonly<Omit<ChartHistory, 'backingObject' | `_mem_${number}`>>;

/**
 * The symbol has to stay in front: `dropOutdated` removes by `ch_${symbol}_`, where the last
 * underscore keeps AB apart from ABC.
 */
export const chartHistoryCacheKey = (
  symbol: string | null,
  datasourceId: number | null,
  minutes: number,
  blockId: number | null,
) => `ch_${symbol}_${datasourceId}_${minutes}_${blockId}`;

/** The order of the members is that of the entries which earlier versions have left. */
const entryOf = (history: ChartHistory): string =>
  JSON.stringify({
    oHLC: history.oHLC,
    id: history.id,
    backward: history.backward,
    count: history.count,
    timeframe: history.timeframe,
    dataSourceId: history.dataSourceId,
    instrument: history.instrument,
    backingObject: {},
    forward: history.forward,
    limitId: history.limitId,
    adminUpdateTimestamp: history.adminUpdateTimestamp,
  });

/** Some phones never answer a broken database. */
const PATIENCE = 3000;

/** Blocks of bars in the local database. What it can't read or write is as though it weren't there. */
export function historyCache() {
  const blocks = inject(IndexedDbStorageService).getStorage(IndexedDbStoreName.CHART);
  return {
    /** Drops what was kept of an instrument before its shares were split. */
    dropOutdated: (splits: readonly Split[]): Observable<never> => {
      const symbol = splits[0]?.symbol;
      if (!symbol) return EMPTY;
      const key = `split_${symbol}`;
      const now = Date.now();
      // With no mark yet, `checkedAt` is 0. For a split at time D, a check at D+20h drops the bars
      // and marks D+20h; one at D+30h drops them again, as that mark is under D+24h; later checks
      // leave them alone. `concat` starts on the mark only once the removal has completed.
      return blocks.getItem<number>(key).pipe(
        filter((checkedAt = 0) => areFromBeforeSplit(splits, checkedAt, now)),
        concatMap(() => concat(blocks.removeItems(`ch_${symbol}_`), blocks.setItem(key, now))),
        timeout(PATIENCE),
        ignoreElements(),
        catchError(() => EMPTY),
      );
    },
    // `decode` runs inside the stream, so an entry that it can't digest also counts as missing.
    read: <Block>(key: string, decode: (history: StoredHistory) => Block): Observable<Block | null> =>
      blocks.getItem<string>(key).pipe(
        timeout(PATIENCE),
        map((entry) => (entry ? decode(JSON.parse(entry) as StoredHistory) : null)),
        catchError(() => of(null)),
      ),
    // The key comes from the answer, not the request: `read` finds the block again only if the
    // answer repeats the instrument, datasource, bar length and id that were asked for.
    write: (history: ChartHistory): Observable<never> =>
      blocks
        .setItem(
          chartHistoryCacheKey(
            history.instrument,
            history.dataSourceId,
            timeframeToMinutes(history),
            history.id,
          ),
          entryOf(history),
        )
        .pipe(
          timeout(PATIENCE),
          ignoreElements(),
          catchError(() => EMPTY),
        ),
  };
}
