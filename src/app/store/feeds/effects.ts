/*
 * Loads the feeds and their sources of prices when the client is ready, passes on changes of
 * single feeds, and keeps the active instrument in step. An instrument named by its source is
 * turned into one named by its feed. If a changed feed is the one of the active instrument, an
 * action for the active feed follows.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { filter, forkJoin, map, switchMap, takeUntil } from 'rxjs';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import {
  backendErrorUpdate,
  clientReady,
  updateActiveFeed,
  updateActiveInstrument,
  updateActiveInstrumentWithDatasource,
} from '@core/state/actions';
import { selectOnce } from '@core/state/select-once';
import { selectActiveInstrument } from '@core/state/selectors';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { injectCommands } from '@sdk/inject-commands';
import { commandEffect, notificationEffect, subscribeOnLogin } from '../effects';
import { addFeedsAndDatasources, feedUpdate } from './actions';
import { selectFeedIdByDatasource } from './selectors';

export const subscribeFeeds$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.feeds);

export const loadFeeds$ = commandEffect(clientReady, {
  order: 'newest',
  // `forkJoin` answers once both calls have completed, so feeds and sources arrive in one action.
  // If either call fails, neither result is passed on.
  call: () => {
    const aggregator = injectCommands(AggregatorService);
    return () => forkJoin({ datasources: aggregator.datasourceGetAll(), feeds: aggregator.getFeeds({}) });
  },
  answer: addFeedsAndDatasources,
  failure: (error) => backendErrorUpdate({ error }),
});

export const feedUpdate$ = notificationEffect(
  () => injectCommands(AggregatorService).onFeedUpdate(),
  (feed) => feedUpdate({ feed }),
);

/** The chart names a source of prices where the rest of the app names a feed. */
export const activeInstrumentOfSource$ = createEffect(
  () => {
    const store = inject(Store);
    const actions = inject(Actions);
    // A newer choice wins over a pending lookup: `switchMap` drops it when another source is
    // named, `takeUntil` when an instrument is set by its feed. Otherwise the late result would
    // overwrite the newer instrument.
    return actions.pipe(
      ofType(updateActiveInstrumentWithDatasource),
      switchMap(({ instrumentDS: { symbol, datasourceId } }) =>
        store.pipe(
          selectOnce(selectFeedIdByDatasource({ datasourceId })),
          takeUntil(actions.pipe(ofType(updateActiveInstrument))),
          map((feedId) => updateActiveInstrument({ instrumentFeed: { symbol, feedId } })),
        ),
      ),
    );
  },
  { functional: true },
);

/** Whoever shows the active instrument reads it again. */
export const activeFeedChange$ = createEffect(
  () => {
    const store = inject(Store);
    // A change to feed 2 while the active instrument is on feed 1 dispatches nothing.
    return inject(Actions).pipe(
      ofType(feedUpdate),
      switchMap(({ feed }) =>
        store.pipe(
          selectOnce(selectActiveInstrument),
          filter(({ feedId }) => feedId === feed.id),
          map(({ feedId }) => updateActiveFeed({ feedId })),
        ),
      ),
    );
  },
  { functional: true },
);
