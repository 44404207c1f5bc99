/*
 * Loads the orders of an account, keeps them up to date by notifications, and follows the prices
 * of what is traded. A notification comes in as `orderNtf`, gets its previous status and goes out
 * as `orderNtfUpdate`, from which notices are made and which the loads watch while they wait. That
 * way an answer that is older than a notification can't undo it. One `loadOrders` starts two
 * commands, for the working orders and for the first page of the past ones; a change of account or
 * an unload ends both.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { distinctUntilChanged, EMPTY, filter, map, mergeMap, tap } from 'rxjs';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { PAGE_SIZES } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import type { Order } from '@sdk/trading/order';
import { TradingService } from '@sdk/trading/trading-service';
import { changeCurrentAccount } from '../accounts/actions';
import { commandEffect, newConnections, notificationEffect, subscribeOnLogin, withNews } from '../effects';
import { loadInstruments } from '../instruments/actions';
import { changedSince, haveSameKeys, withItems } from '../maps';
import { isNews } from '../positions/model';
import { QuoteHold } from '../quotes/quote-hold';
import { selectSortingCurrent } from '../sorting/selectors';
import * as Orders from './actions';
import { hasEnded, OrderModel } from './model';
import { noticeOf } from './notices';
import {
  selectActiveOrders,
  selectInactiveOrders,
  selectInactiveOrdersPaging,
  selectOrdersState,
  selectTradedItems,
} from './selectors';

export const subscribeOrders$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.orders);

export const orderNotification$ = notificationEffect(
  () => injectCommands(TradingService).onOrder(),
  (order) => Orders.orderNtf({ order }),
);

/** What becomes of an order is told by what it was before. */
export const orderNtf$ = createEffect(
  () => {
    const store = inject(Store);
    const active = store.selectSignal(selectActiveOrders);
    const sorting = store.selectSignal(selectSortingCurrent);
    return inject(Actions).pipe(
      ofType(Orders.orderNtf),
      map(({ order }) => {
        const orderWithPreviousState = modelOf(order);
        // Has to be read before `orderNtfUpdate` goes out, while the state can still tell the old
        // status. An order that isn't among the working ones gets no previous status here.
        const before = active()?.get(order.orderId ?? '');
        if (before) orderWithPreviousState.previousStatus = before.status;
        return Orders.orderNtfUpdate({ orderWithPreviousState, sortBy: sorting() });
      }),
    );
  },
  { functional: true },
);

export const orderNtfMessage$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(Orders.orderNtfUpdate),
      map(({ orderWithPreviousState }) => noticeOf(orderWithPreviousState)),
      filter((notice) => notice !== null),
    ),
  { functional: true },
);

/** Follows the prices of what is open or waits: by the state alone, so that nothing is given back for somebody else. */
export const holdTradedQuotes$ = createEffect(
  () => {
    // A new map with the same keys as the last one is ignored; the held items are replaced when a
    // key comes or goes.
    const prices = new QuoteHold();
    return inject(Store)
      .select(selectTradedItems)
      .pipe(
        distinctUntilChanged(haveSameKeys),
        tap((items) => prices.replace(items.values())),
      );
  },
  { functional: true, dispatch: false },
);

/**
 * Calls `inject`, so it has to be called while a command is set up, and not later for a single
 * request.
 */
const notifiedOrders = () =>
  inject(Actions).pipe(
    ofType(Orders.orderNtfUpdate),
    map(({ orderWithPreviousState }) => orderWithPreviousState),
    filter((order) => isNews(order)),
  );

/**
 * `unloadOrders` also ends the list commands below, so no answer to a request from before the new
 * connection is taken up.
 */
export const unloadOrders$ = createEffect(
  () => newConnections().pipe(mergeMap(() => [Orders.unloadOrders(), Orders.unsubscribeOrders()])),
  { functional: true },
);

export const loadOrders$ = commandEffect(Orders.loadOrders, {
  order: 'newest',
  call: () => {
    const trading = injectCommands(TradingService);
    const store = inject(Store);
    const held = store.selectSignal(selectOrdersState);
    const sorting = store.selectSignal(selectSortingCurrent);
    const notified = notifiedOrders();
    return ({ accountId }) => {
      const { isActiveComplete, accountId: heldId } = held();
      // A complete list of another account is no reason to skip the request, so both have to
      // match.
      if (isActiveComplete && heldId === accountId) return EMPTY;
      return trading.tradingOrderGetList({ accountId }).pipe(
        withNews(notified.pipe(filter((order) => order.accountId === accountId))),
        map(([list, news]) => {
          // News are put in last, so they replace what the answer has. With A, B, C answered and
          // N, a changed B and a filled C notified, this gives A, the new B, the filled C, N.
          const orders = withItems(none, [...list.map(modelOf), ...news], idOf);
          // The ended ones may be dropped only after the merge. Dropping the filled C from the
          // news first would let the working C of the answer stay.
          return { orders: [...orders.values()].filter((order) => !hasEnded(order)), sortBy: sorting() };
        }),
      );
    };
  },
  until: [changeCurrentAccount, Orders.unloadOrders],
  // The account goes along with the orders, so that a list for another than the current one can be
  // told apart.
  answer: (answer, { accountId }) => Orders.addActiveOrders({ accountId, ...answer }),
  failure: () => Orders.loadOrdersError(),
});

export const loadInactiveOrders$ = commandEffect(Orders.loadOrders, {
  order: 'newest',
  call: () => {
    const page = historyPage();
    const held = inject(Store).selectSignal(selectInactiveOrders);
    return ({ accountId, sortBy }) => {
      // Kept from before the request: whatever differs when the page arrives has ended in between
      // and may be missing from it. A list that isn't loaded counts as empty.
      const before = held();
      return page({ accountId, sortBy }).pipe(
        map((first) => ({ ...first, ended: [...changedSince(before ?? none, held() ?? none).values()] })),
      );
    };
  },
  until: [changeCurrentAccount, Orders.unloadOrders],
  answer: (page) => Orders.addInactiveOrders(page),
  failure: () => Orders.loadInactiveOrdersError(),
});

export const loadMoreInactiveOrders$ = commandEffect(Orders.loadMoreInactiveOrders, {
  // each page begins where the one before it ended
  order: 'whenIdle',
  call: () => {
    const page = historyPage();
    const store = inject(Store);
    const paging = store.selectSignal(selectInactiveOrdersPaging);
    const sorting = store.selectSignal(selectSortingCurrent);
    // Sorting and count are read for each request, so a page continues from what is held at that
    // moment.
    return ({ accountId }) =>
      paging().bottomed ? EMPTY : page({ accountId, sortBy: sorting(), skip: paging().count });
  },
  // a first page begins the list anew, also one that was asked for before this page
  until: [changeCurrentAccount, Orders.unloadOrders, Orders.loadOrders, Orders.addInactiveOrders],
  answer: (page) => Orders.addMoreInactiveOrders(page),
  failure: () => Orders.loadInactiveOrdersError(),
});

/**
 * A page shorter than `take` is the last. With `take` at 20, 3 rows end the list and 20 don't; if
 * those were the last ones, the next page comes empty and ends it.
 */
function historyPage() {
  const trading = injectCommands(TradingService);
  const take = inject(PAGE_SIZES).orders;
  return (filter: { accountId: number; sortBy: number; skip?: number }) =>
    trading
      .tradingOrderGetHistory({ ...filter, take })
      .pipe(map((list) => ({ orders: list.map(modelOf), collectionBottomed: list.length < take })));
}

export const loadOrderById$ = commandEffect(Orders.loadOrderById, {
  order: 'newest',
  call: () => {
    const trading = injectCommands(TradingService);
    const notified = notifiedOrders();
    // The latest notification since the request wins over the answer, also when it tells that the
    // order has ended.
    return ({ accountId, orderId }) =>
      trading.tradingOrderGet({ accountId, orderId }).pipe(
        withNews(notified.pipe(filter((order) => order.orderId === orderId))),
        map(([order, news]) => news.at(-1) ?? modelOf(order)),
      );
  },
  answer: (order) => {
    const pushed = Orders.addPushOrder({ order });
    // its screen makes the instrument the active one: by now the client may have picked another elsewhere
    return order.instrument ? [loadInstruments({ symbols: [order.instrument] }), pushed] : pushed;
  },
  failure: () => Orders.loadOrdersError(),
});

/**
 * Shared as an empty start. It has to stay empty, which holds because `withItems` fills a copy and
 * `changedSince` only reads.
 */
const none: ReadonlyMap<string, OrderModel> = new Map();
const idOf = ({ orderId }: Order) => orderId;
const modelOf = ({ backingObject }: Order) => new OrderModel(backingObject);
