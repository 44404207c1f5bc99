import { ErrorHandler, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import {
  audit,
  auditTime,
  buffer,
  combineLatest,
  connect,
  delay,
  EMPTY,
  filter,
  map,
  mergeMap,
  type Observable,
  pairwise,
  startWith,
  switchMap,
  withLatestFrom,
} from 'rxjs';
import { reportFailure } from '@core/errors/end-on-failure';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { selectConnectionStatus } from '@core/state/selectors';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { injectCommands } from '@sdk/inject-commands';
import { notificationEffect, subscribeOnLogin } from '../effects';
import type { InstrumentOnFeed } from '../feeds/model';
import { selectPriceSources } from '../feeds/selectors';
import { Holds } from '../holds';
import {
  addFirstQuotes,
  quoteDatasourceError,
  subscribeQuotes,
  unsubscribeQuotes,
  updateLastPrice,
  updateQuoteDelta,
} from './actions';
import { groupTrades, itemKey, quoteList } from './model';

/** Milliseconds. */
const FRAME = 16;

export const subscribePrices$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.quotes);

export const bidAskChange$ = notificationEffect(
  () => injectCommands(AggregatorService).onQuoteBidAsk(),
  ({ values }) => updateQuoteDelta({ quotes: values }),
);
/**
 * Trades are told one by one, a busy market's by the hundred: those of a frame change the state together. Two of one
 * instrument don't, since the chart builds its newest bar of every trade.
 */
export const priceChange$ = createEffect(
  () => {
    const trades = injectCommands(AggregatorService).onPriceChanged();
    return inject(Actions).pipe(
      ofType(addFirstQuotes),
      // which count what was traded until then
      switchMap(() => trades.pipe(connect((trade) => trade.pipe(buffer(trade.pipe(auditTime(FRAME))))))),
      mergeMap(groupTrades),
      map((quotes) => updateLastPrice({ quotes })),
    );
  },
  { functional: true },
);

/** The server sends the quotes of the last list that it got, so each change sends the whole list. */
export const followHeldQuotes$ = createEffect(
  () => {
    const store = inject(Store);
    const aggregator = injectCommands(AggregatorService);
    const errors = inject(ErrorHandler);
    return combineLatest([
      heldItems(),
      store.select(selectPriceSources),
      store.select(selectConnectionStatus),
    ]).pipe(
      // what a screen asks for row by row goes out as one list
      audit(() => Promise.resolve()),
      // a new connection knows no list
      map(([items, find, status]) => (status === ConnectionStatus.Ready ? quoteList(items, find) : null)),
      startWith(null),
      pairwise(),
      mergeMap(([before, list]) => {
        const isNew = !!list && [...list.keys()].some((key) => !before?.has(key));
        if (!list || (!isNew && list.size === (before?.size ?? 0))) return EMPTY;
        return aggregator.subscribeQuotes([...list.values()]).pipe(
          filter(() => isNew),
          map((quotes) => addFirstQuotes({ quotes })),
          reportFailure(errors),
        );
      }),
    );
  },
  { functional: true },
);

function heldItems(): Observable<readonly InstrumentOnFeed[]> {
  const holds = new Holds<InstrumentOnFeed>(itemKey);
  return inject(Actions).pipe(
    ofType(subscribeQuotes, unsubscribeQuotes, updateConnectionState),
    map((action) => {
      switch (action.type) {
        case subscribeQuotes.type:
          holds.take(action.items);
          break;
        case unsubscribeQuotes.type:
          holds.release(action.items);
          break;
        case updateConnectionState.type:
          // whoever still shows a price asks again after the login
          if (action.status === ConnectionStatus.Connected) holds.clear();
      }
      return holds.items;
    }),
    startWith([]),
  );
}

const PATIENCE = 5000;

export const missingSource$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(subscribeQuotes),
      delay(PATIENCE),
      withLatestFrom(inject(Store).select(selectPriceSources)),
      mergeMap(([{ items }, find]) =>
        items
          .filter((item) => !find(item)?.datasource)
          .map((instrFeed) => quoteDatasourceError({ instrFeed })),
      ),
    ),
  { functional: true },
);
