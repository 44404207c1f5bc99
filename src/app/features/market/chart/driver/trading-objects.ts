/*
 * Mirrors the store's open deals and waiting orders of one instrument onto a chart. Each kind has
 * its own stream: a flag from the store decides whether its list or an empty one flows on, and
 * each new list is compared with the one drawn before, so that the engine hears of differences
 * alone. A subscription first clears the chart, because the comparison starts from nothing drawn.
 * Engine calls go through `callEngine`, so one that throws doesn't end the stream.
 */
import { inject } from '@angular/core';
import type { IChart } from '@chart-api';
import { createSelector, type Selector, Store } from '@ngrx/store';
import { defer, merge, type Observable, of, switchMap, tap } from 'rxjs';
import type { Decimal } from '@core/codec/decimals';
import { decimalText } from '@core/text/number-text';
import { selectShowDeals, selectShowOrders } from '@store/charts/selectors';
import { isWorking, type OrderModel } from '@store/orders/model';
import { selectActiveOrders } from '@store/orders/selectors';
import type { DealModel } from '@store/positions/deal-model';
import { isActiveDealStatus } from '@store/positions/model';
import { selectDealPrices, selectPositionByInstrument } from '@store/positions/selectors';
import { engineCalls } from './engine-calls';

/**
 * Keeps the order of the position's deal ids. An id without a deal in the map falls out: ids a and
 * b with just a known give [a], which is then filtered by status.
 */
const selectOpenDeals = (instrument: string) =>
  createSelector(selectPositionByInstrument({ instrument }), selectDealPrices, (position, deals) =>
    (position?.dealIds ?? [])
      .flatMap((id) => deals?.get(id) ?? [])
      .filter(({ status }) => isActiveDealStatus(status)),
  );

/**
 * Orders of other types are left out even when they are working.
 */
const selectWaitingOrders = (symbol: string) =>
  createSelector(selectActiveOrders, (orders) =>
    [...(orders?.values() ?? [])].filter(
      (order) =>
        order.instrument === symbol && (order.type === 'limit' || order.type === 'stop') && isWorking(order),
    ),
  );

/** Keeps the client's open deals and waiting orders in one instrument on the chart, unless he has hidden them. */
export function tradingObjects(): (chart: IChart, symbol: string) => Observable<unknown> {
  const store = inject(Store);
  const callEngine = engineCalls();

  /** Draws what is new or has changed, and takes off what is gone. */
  function keepDrawn<Item>(
    isShown: Selector<object, boolean>,
    items: Selector<object, readonly Item[]>,
    { idOf, draw, remove }: Drawing<Item>,
  ): Observable<unknown> {
    // Made anew at each call, so deals and orders are compared apart and a new subscription starts
    // empty.
    let drawn: ReadonlyMap<string, Item> = new Map();
    // Hiding switches to an empty list, which makes the comparison below take everything off.
    // Showing again then finds nothing drawn and draws the whole list.
    return store.select(isShown).pipe(
      switchMap((shown) => (shown ? store.select(items) : of([]))),
      tap((list) => {
        // Items without an id share the key '', so the last of them stands for all.
        const now = new Map(list.map((item) => [idOf(item) ?? '', item]));
        // With a and b drawn, a list of a changed a and a new c removes b, then draws a and c.
        for (const id of drawn.keys()) if (!now.has(id)) callEngine(() => remove(id));
        // Items are compared by identity: a change is noticed when the store holds a new object
        // for it.
        for (const [id, item] of now) if (drawn.get(id) !== item) callEngine(() => draw(item));
        drawn = now;
      }),
    );
  }

  return (chart, symbol) =>
    defer(() => {
      // Objects left from an earlier subscription are unknown to the new maps and would otherwise
      // not be removed.
      callEngine(() => chart.clearTradingObjects());
      return merge(
        keepDrawn(selectShowDeals, selectOpenDeals(symbol), {
          idOf: ({ id }) => id,
          draw: (deal) => drawDeal(chart, deal),
          remove: (id) => chart.removeDeal(id),
        }),
        keepDrawn(selectShowOrders, selectWaitingOrders(symbol), {
          idOf: ({ orderId }) => orderId,
          draw: (order) => drawOrder(chart, order),
          remove: (id) => chart.removeOrder(id),
        }),
      );
    });
}

interface Drawing<Item> {
  idOf: (item: Item) => string | null;
  draw: (item: Item) => void;
  remove: (id: string) => void;
}

/**
 * The object is tested, not its number, so a price of 0 becomes '0' and a missing one stays null.
 */
const valueText = (price: Decimal | null) => (price ? String(price.value) : null);

/**
 * Missing amounts go out as '0', while a missing take profit or stop loss goes out as null.
 */
function drawDeal(chart: IChart, deal: DealModel): void {
  chart.updateDeal(
    deal.id ?? '',
    deal.direction === 'buy',
    String(deal.openPrice?.value ?? 0),
    String(deal.netProfit?.value ?? 0),
    String(deal.volume ?? 0),
    valueText(deal.takeProfit),
    valueText(deal.stopLoss),
    decimalText(deal.netTakeProfit),
    decimalText(deal.netStopLoss),
    deal.accountCurrency ?? '',
  );
}

/**
 * The volume goes out as a number here, whereas a deal's is sent as text.
 */
function drawOrder(chart: IChart, order: OrderModel): void {
  chart.updateOrder(
    order.orderId ?? '',
    order.direction === 'buy',
    order.type === 'limit',
    String(order.price?.value ?? 0),
    order.volume ?? 0,
    valueText(order.takeProfit),
    valueText(order.stopLoss),
  );
}
