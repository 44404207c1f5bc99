/*
 * Keeps the deals in the store in step with the server. Notifications enter as `dealNtf`; from
 * there they feed the loads that are under way and are told on as opened or closed deals. The list
 * and the single deal are requested by separate commands, and both merge what was notified
 * meanwhile into their answer, so that a change during the request isn't lost. A new connection or
 * late notifications unload what is held.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { select, Store } from '@ngrx/store';
import { EMPTY, filter, map, mergeMap, switchMap, take } from 'rxjs';
import { failureText, isAbsence } from '@core/errors/command-error';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { LOGGER } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import type { Deal } from '@sdk/trading/deal';
import { UpdateType } from '@sdk/trading/enums';
import { TradingService } from '@sdk/trading/trading-service';
import { changeCurrentAccount } from '../accounts/actions';
import { selectShownAccountId } from '../accounts/selectors';
import {
  commandEffect,
  lateNotifications,
  newConnections,
  notificationEffect,
  sendAgain,
  withNews,
} from '../effects';
import { changedSince, withItems } from '../maps';
import { selectQuotes } from '../quotes/selectors';
import { selectSortingCurrent } from '../sorting/selectors';
import {
  addPositions,
  addSingleDeal,
  dealClosed,
  dealMissing,
  dealNtf,
  dealOpened,
  loadDealById,
  loadPositions,
  loadPositionsError,
  unloadPositions,
} from './actions';
import { DealModel } from './deal-model';
import { isNews, positionsOf, setNetTakeProfitAndStopLoss } from './model';
import { selectDealById, selectPositionsState } from './selectors';

/** A position that was closed before the notifications came would stay open here. */
export const subscribeDeals$ = createEffect(
  () => {
    const store = inject(Store);
    const held = store.selectSignal(selectPositionsState);
    const shown = store.selectSignal(selectShownAccountId);
    return lateNotifications(...SUBSCRIBED_AFTER_LOGIN.positions).pipe(
      mergeMap(() => {
        // Read before the actions below go out, so that it is the failure from before the
        // unloading that is repeated.
        const { singleDeal, isError, missingDeal } = held();
        const accountId = shown();
        const failure = missingDeal ? dealMissing({ dealId: missingDeal }) : loadPositionsError();
        // The order counts: `loadPositions$` skips an account whose positions are still held, so
        // the unloading has to come before the loading.
        return [
          unloadPositions({ deals: new Map() }),
          ...(accountId ? [loadPositions({ accountId })] : []),
          // the screen of a single one fetches that by itself, but after a failure only at a tap
          ...(isError && !singleDeal ? [failure] : []),
        ];
      }),
    );
  },
  { functional: true },
);

export const dealNtf$ = notificationEffect(
  () => injectCommands(TradingService).onDeal(),
  (deal) => dealNtf({ deal }),
);

/**
 * It calls `inject`, so it has to run while an effect is being set up, as in the outer function of
 * `call`, and not when an action arrives.
 */
const notifiedDeals = () =>
  inject(Actions).pipe(
    ofType(dealNtf),
    map(({ deal }) => deal),
    filter((deal) => isNews(deal)),
  );

/**
 * Nothing is loaded from here; with an empty map no currency rates are given back.
 */
export const unloadPositions$ = createEffect(
  () => newConnections().pipe(map(() => unloadPositions({ deals: new Map() }))),
  { functional: true },
);

export const loadPositions$ = commandEffect(loadPositions, {
  order: 'newest',
  call: () => {
    const trading = injectCommands(TradingService);
    const store = inject(Store);
    const notified = notifiedDeals();
    const held = store.selectSignal(selectPositionsState);
    const sorting = store.selectSignal(selectSortingCurrent);
    const quotes = store.selectSignal(selectQuotes);
    const logger = inject(LOGGER);
    return ({ accountId }) => {
      // Asking again for the account that is already held sends no request and gives no answer.
      if (held().positions && held().accountId === accountId) return EMPTY;
      // Taken before the request, so that comparing it with the quotes at the answer leaves just
      // the prices that changed in between.
      const quotesBefore = quotes();
      // Notified deals of this account are put behind those of the list and keyed by id, so a deal
      // that came both ways stands in the map once.
      return trading.tradingDealGetList({ accountId }).pipe(
        // the money at the top of a screen follows the deals too, and has no button to try again
        sendAgain((failure) => {
          // The error is dispatched from here, as this command has no `failure` of its own.
          logger.error(failureText(failure));
          store.dispatch(loadPositionsError());
        }),
        withNews(notified.pipe(filter((deal) => deal.accountId === accountId))),
        map(([list, news]) => ({
          deals: withItems(new Map<string, Deal>(), [...list, ...news], ({ id }) => id),
          sortBy: sorting(),
          quotes: [...changedSince(quotesBefore, quotes()).values()],
        })),
      );
    };
  },
  until: [changeCurrentAccount, unloadPositions],
  answer: ({ deals, sortBy, quotes }, { accountId }) =>
    addPositions({
      deals: new Map([...deals].map(([id, deal]) => [id, dealModel(deal)])),
      positions: positionsOf(deals.values()),
      accountId,
      sortBy,
      quotes,
    }),
});

/**
 * Deals of the list and a single one both pass through here, so they get their net take profit and
 * stop loss in the same way.
 */
const dealModel = ({ backingObject }: Deal) => setNetTakeProfitAndStopLoss(new DealModel(backingObject));

export const loadDealById$ = commandEffect(loadDealById, {
  order: 'newest',
  call: () => {
    const trading = injectCommands(TradingService);
    const store = inject(Store);
    const notified = notifiedDeals();
    // `take(1)` looks at the store once, so later changes of the deal don't start another request.
    // Of several notifications during the request the last one wins over the response; without
    // any, the response is used.
    return ({ dealId }) =>
      store.pipe(
        select(selectDealById({ dealId })),
        take(1),
        switchMap((deal) => (deal ? EMPTY : trading.tradingDealGet({ id: dealId }))),
        withNews(notified.pipe(filter(({ id }) => id === dealId))),
        map(([deal, news]) => news.at(-1) ?? deal),
      );
  },
  answer: (deal) => addSingleDeal({ deal: dealModel(deal) }),
  // An absent deal is kept apart from a failed request, and `subscribeDeals$` repeats whichever of
  // the two it was.
  failure: (error, { dealId }) => (isAbsence(error) ? dealMissing({ dealId }) : loadPositionsError()),
});

export const dealNtfMessage$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(dealNtf),
      mergeMap(({ deal }) => {
        // This listens to `dealNtf` itself, without the `isNews` filter of `notifiedDeals`. A
        // creation counts as opened whatever its status; an update is told on only when the status
        // is 'closed', and anything else gives no action.
        if (deal.updateType === UpdateType.UPD_CREATE) return [dealOpened({ deal })];
        const isClosed = deal.updateType === UpdateType.UPD_UPDATE && deal.status === 'closed';
        return isClosed ? [dealClosed({ deal })] : [];
      }),
    ),
  { functional: true },
);
