import { ErrorHandler, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import {
  audit,
  auditTime,
  buffer,
  combineLatest,
  connect,
  delayWhen,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  merge,
  mergeMap,
  NEVER,
  type Observable,
  shareReplay,
  startWith,
  switchMap,
  take,
  tap,
  throttle,
  timer,
  withLatestFrom,
} from 'rxjs';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { selectConnectionStatus } from '@core/state/selectors';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { ChartService } from '@sdk/charts/chart-service';
import { injectCommands } from '@sdk/inject-commands';
import { newConnections, notificationEffect, sendAgain, subscribeOnLogin, withNews } from '../effects';
import type { InstrumentOnFeed } from '../feeds/model';
import { selectPriceSources } from '../feeds/selectors';
import { Holds } from '../holds';
import { haveSameKeys } from '../maps';
import {
  addFirstQuotes,
  quoteDatasourceError,
  subscribeQuotes,
  unsubscribeQuotes,
  updateLastPrice,
  updateQuoteDelta,
} from './actions';
import { groupTrades, itemKey, listKey, overtake, type QuoteList, quoteList, TRADES_DELAY } from './model';

/** Milliseconds. */
const MINUTE = 60_000;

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
      // the first quotes count everything that was traded before them
      switchMap(() =>
        trades.pipe(connect((trade) => trade.pipe(buffer(trade.pipe(auditTime(TRADES_DELAY)))))),
      ),
      mergeMap(groupTrades),
      map((quotes) => updateLastPrice({ quotes })),
    );
  },
  { functional: true },
);

/** The server sends the quotes of the last list that it got, so each change sends the whole list. */
export const followHeldQuotes$ = createEffect(
  () => {
    const aggregator = injectCommands(AggregatorService);
    const errors = inject(ErrorHandler);
    const lists = heldLists().pipe(shareReplay(1));
    /** The last list that was answered, whose prices have come and go on. */
    let answered: QuoteList | null = null;
    const listsOfNewDays = newDays(lists).pipe(
      tap(() => (answered = null)),
      switchMap(() => lists.pipe(take(1))),
    );
    // while nothing is held, `lists` doesn't tell of them
    const newLines = newConnections().pipe(map(() => null));
    return merge(lists, listsOfNewDays, newLines).pipe(
      mergeMap((list) => {
        if (!list) {
          answered = null;
          return EMPTY;
        }
        const isReplaced = lists.pipe(filter((newer) => newer !== list));
        return aggregator.subscribeQuotes([...list.values()]).pipe(
          withNews(merge(aggregator.onQuoteBidAsk(), aggregator.onPriceChanged())),
          sendAgain((failure) => errors.handleError(failure), isReplaced),
          mergeMap(([quotes, news]) => {
            const isNew = [...list.keys()].some((key) => !answered?.has(key));
            answered = list;
            if (!isNew) return [];
            overtake(quotes.quoteValues ?? [], news);
            return [addFirstQuotes({ quotes })];
          }),
        );
      }),
    );
  },
  { functional: true },
);

const NO_QUOTES: QuoteList = new Map();

/** What the server is to send; null while it can't be told. */
function heldLists(): Observable<QuoteList | null> {
  const store = inject(Store);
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
    distinctUntilChanged((before, now) => haveSameKeys(before ?? NO_QUOTES, now ?? NO_QUOTES)),
  );
}

/**
 * Only a list brings the closing prices and volumes with which a trading day begins. All clients hear of it at the same
 * moment, and a server may say it often: so each waits for a time of his own, and then leaves it for a while.
 */
function newDays(lists: Observable<QuoteList | null>): Observable<unknown> {
  return injectCommands(ChartService)
    .onPreviousSessionInfoUpdated()
    .pipe(
      withLatestFrom(lists),
      filter(
        ([{ instrumentSymbol, dataSourceId }, list]) => !!list?.has(listKey(instrumentSymbol, dataSourceId)),
      ),
      audit(() => timer(Math.random() * MINUTE)),
      throttle(() => timer(10 * MINUTE), { leading: true, trailing: true }),
    );
}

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

/** Counted while the server can answer. */
const PATIENCE = 5000;

export const missingSource$ = createEffect(
  () => {
    const store = inject(Store);
    const status$ = store.select(selectConnectionStatus);
    const patience = status$.pipe(
      switchMap((status) => (status === ConnectionStatus.Ready ? timer(PATIENCE) : NEVER)),
      take(1),
    );
    return inject(Actions).pipe(
      ofType(subscribeQuotes),
      delayWhen(() => patience),
      withLatestFrom(store.select(selectPriceSources)),
      mergeMap(([{ items }, find]) =>
        items
          .filter((item) => !find(item)?.datasource)
          .map((instrFeed) => quoteDatasourceError({ instrFeed })),
      ),
    );
  },
  { functional: true },
);
