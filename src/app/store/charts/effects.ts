/*
 * Turns each request for chart bars into one received block, and clears kept bars when splits of
 * the shares come in. A request first waits for its instrument and datasource in the store, then
 * goes to the local cache or the server, and a failure also comes back as `chartDataReceived`.
 * Requests queue in `concatMap`, so each inner stream has to complete, or those behind it never
 * start.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { createSelector, Store } from '@ngrx/store';
import {
  catchError,
  concatMap,
  EMPTY,
  map,
  merge,
  type Observable,
  of,
  switchMap,
  take,
  timeout,
} from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { CoreStoreService } from '@core/state/core-store.service';
import { selectOnce } from '@core/state/select-once';
import { LOGGER } from '@core/tokens';
import type { Datasource } from '@sdk/aggregator/feeds';
import { ChartService } from '@sdk/charts/chart-service';
import { type ChartBlock, decodeOhlcBlock } from '@sdk/charts/history-block';
import { injectCommands } from '@sdk/inject-commands';
import type { Instrument } from '@sdk/instruments/instrument';
import { addChartEvents } from '../events/actions';
import { selectDatasourceForInstrumentFeed } from '../feeds/selectors';
import { selectInstrument } from '../instruments/selectors';
import { chartDataReceived, loadChartData } from './actions';
import { chartHistoryCacheKey, historyCache } from './history-cache';
import { type HistoryRequest, noBars } from './model';

interface Source {
  instrument: Instrument;
  datasource: Datasource;
}

const selectSource = ({ instrument: symbol, feedId }: HistoryRequest) =>
  createSelector(
    selectInstrument({ symbol }),
    selectDatasourceForInstrumentFeed(symbol, feedId),
    (instrument, datasource): Source | null => (instrument && datasource ? { instrument, datasource } : null),
  );

/**
 * Milliseconds to wait for the instrument and its datasource. After that the request is answered
 * with `noBars` and datasource 0. The limit covers this first value only, not the loading that
 * follows.
 */
const PATIENCE = 5000;

/** One request after the other: the chart takes each answer for that of its last question. */
export const loadHistory$ = createEffect(
  () => {
    const store = inject(Store);
    // Built once, here, because it calls `inject`, which works while the effect is being created
    // but not later in the `concatMap` callback.
    const load = historyLoader();
    return inject(Actions).pipe(
      ofType(loadChartData),
      concatMap(({ historyData }) =>
        store.pipe(
          selectOnce(selectSource(historyData)),
          timeout({ first: PATIENCE, with: () => of(null) }),
          switchMap((source) => (source ? load(historyData, source) : of(noBars(historyData, 0)))),
          map((block) => chartDataReceived({ chartData: { ...block, requestedId: historyData.blockId } })),
        ),
      ),
    );
  },
  { functional: true },
);

/** The chart's events come after its newest bars, and mostly before the client scrolls back to older ones. */
export const dropBarsFromBeforeSplit$ = createEffect(
  () => {
    const cache = historyCache();
    return inject(Actions).pipe(
      ofType(addChartEvents),
      concatMap(({ items }) => cache.dropOutdated(items.splits ?? [])),
    );
  },
  { functional: true, dispatch: false },
);

/** Only the newest block still grows: every other one is fetched once and then read from the local database. */
function historyLoader() {
  const charts = injectCommands(ChartService);
  const logger = inject(LOGGER);
  const cache = historyCache();
  const { isReady$ } = inject(CoreStoreService);

  return (request: HistoryRequest, { instrument, datasource }: Source): Observable<ChartBlock> => {
    const { instrument: symbol, blockId, frameMinutes, timeframe, frameCount } = request;
    const dataSourceId = datasource.id ?? 0;
    // The cache keeps the undecoded history, so a stored entry and a fresh answer both pass
    // through this step, with the instrument and datasource of the current request.
    const decode = (history: Parameters<typeof decodeOhlcBlock>[0]) =>
      decodeOhlcBlock(history, instrument, !!datasource.hasLastPrices);

    // The decoded block goes out before the cache write ends, but the stream completes only after
    // it, so the next queued request waits for the write too. A throw from `decode` ends in
    // `catchError` like a failed call.
    const fetch = () =>
      // an earlier request would be dropped without an end, and hold up all that come after it
      isReady$.pipe(
        take(1),
        switchMap(() =>
          charts.chartHistory({
            instrument: symbol,
            dataSourceId,
            timeframe,
            count: frameCount,
            id: blockId,
          }),
        ),
        switchMap((history) => merge(of(decode(history)), blockId ? cache.write(history) : EMPTY)),
        catchError((error: unknown) => {
          logger.error(failureText(error));
          return of(noBars(request, dataSourceId));
        }),
      );
    // Block 0 skips the cache both ways. Block 7 of EURUSD, from datasource 1 in 60-minute bars,
    // is looked up as `ch_EURUSD_1_60_7`, and a null from `read`, for whatever reason, leads to
    // `fetch`.
    if (!blockId) return fetch();
    return cache
      .read(chartHistoryCacheKey(symbol, dataSourceId, frameMinutes, blockId), decode)
      .pipe(switchMap((block) => (block ? of(block) : fetch())));
  };
}
