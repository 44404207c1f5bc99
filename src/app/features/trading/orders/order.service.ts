/*
 * Stands between the order screens and the store, the trading and chart services, the router and
 * the message texts. Its streams start from the active instrument: when that pair changes, feed,
 * price, markup and rule state switch to the new one together. Orders go out through `createOrder`
 * and `editOrder`, which turn an answer with an error code into a thrown `Refused`; the notice
 * methods then word the outcome for a toast. Lookups of lesser weight, such as costs and chart
 * points, log a failure instead of passing it on.
 */
import { Injectable, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { createSelector, Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import {
  concatMap,
  defaultIfEmpty,
  distinctUntilChanged,
  filter,
  first,
  from,
  map,
  merge,
  type Observable,
  skip,
  switchMap,
  take,
  tap,
  throttleTime,
} from 'rxjs';
import { isAbsence } from '@core/errors/command-error';
import { logFailure } from '@core/errors/end-on-failure';
import { updateActiveInstrument } from '@core/state/actions';
import { selectOnce } from '@core/state/select-once';
import { CoreStoreService } from '@core/state/core-store.service';
import { selectActiveInstrument } from '@core/state/selectors';
import type { InstrumentFeed } from '@core/state/state';
import { decimalText } from '@core/text/number-text';
import { LOGGER } from '@core/tokens';
import type { Feed } from '@sdk/aggregator/feeds';
import { ChartService } from '@sdk/charts/chart-service';
import { MiniChartPeriod } from '@sdk/charts/prices';
import { injectCommands } from '@sdk/inject-commands';
import type { Instrument } from '@sdk/instruments/instrument';
import type { Order } from '@sdk/trading/order';
import type { NewOrderCostInfo, OrderForm, OrderFormRequest } from '@sdk/trading/order-form';
import { shortOrderId } from '@sdk/trading/short-order-id';
import { TradingService } from '@sdk/trading/trading-service';
import {
  selectAccounts,
  selectCurrentAccountId,
  selectCurrentAccountStats,
  selectHasNoAccount,
  selectSettledAccountId,
} from '@store/accounts/selectors';
import { selectHistoryMarkup, selectInstrumentFeedPair } from '@store/feeds/selectors';
import { loadInstrumentRule } from '@store/instrument-rules/actions';
import { selectInstrumentRuleInError } from '@store/instrument-rules/selectors';
import { loadInstruments, loadWidgetInstruments } from '@store/instruments/actions';
import { selectInstrument } from '@store/instruments/selectors';
import { addPushOrder } from '@store/orders/actions';
import { closesDeal, OrderModel } from '@store/orders/model';
import { selectIsOrderUnlisted, selectOrderById } from '@store/orders/selectors';
import { selectDisplayPrice } from '@store/quotes/selectors';
import type { Deed, Outcome } from '@ui/actions/send-once';
import { Refused } from '@ui/status/failure-words';
import type { ToastData } from '@ui/toast/toast-data';
import { NoticeTexts, type TradingFailure } from '../common/notice-texts';
import { refusedOrder } from '../common/notices';
import { ordersRoute, positionsRoute } from '../common/portfolio-paths';

export interface TradedInstrument {
  readonly instrument: Instrument;
  readonly feed: Feed;
}

/**
 * Compares by content, since the store may hand out a new object for the same pair. Null or
 * undefined never equals a pair that has a symbol.
 */
export const isSamePair = (one: InstrumentFeed, other: InstrumentFeed | null | undefined) =>
  one.symbol === other?.symbol && one.feedId === other.feedId;

/** Milliseconds between two changes of the funds that are told. */
const FUNDS_REST = 3000;

/** The current one first. */
const selectAccountIds = createSelector(selectAccounts, selectCurrentAccountId, (accounts, current) =>
  [...accounts.keys()].sort((one, other) => Number(other === current) - Number(one === current)),
);

/** What the order ticket asks of the store and the server. Each screen and dialog provides one of its own. */
@Injectable()
export class OrderService {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly logger = inject(LOGGER);
  private readonly texts = new NoticeTexts(inject(TranslateService));
  private readonly trading = injectCommands(TradingService);
  private readonly charts = injectCommands(ChartService);

  /** Outlives the mini chart, which gives way to the full chart and to the other tabs. */
  readonly miniChartTimeframe = signal(MiniChartPeriod.Month1);

  readonly connectionReady$ = inject(CoreStoreService).isReady$;
  /**
   * Holds back until there is a settled account, so subscribers can use the id without a check.
   */
  readonly currentAccountId$ = this.store.select(selectSettledAccountId).pipe(filter(Boolean));
  /**
   * What the client trades elsewhere, pays in or takes out leaves other funds for an order. Not told with every price,
   * by which a server may value the margin too.
   */
  readonly fundsChanges$ = this.store.select(selectCurrentAccountStats).pipe(
    filter(Boolean),
    map(({ balance, margin }) => `${balance?.value} ${margin}`),
    distinctUntilChanged(),
    skip(1),
    throttleTime(FUNDS_REST, undefined, { leading: true, trailing: true }),
  );
  /**
   * The source of the streams below. Without the comparison, a new object for the same pair would
   * make each of them drop its selection and select again.
   */
  readonly symbolFeedPair$ = this.store
    .select(selectActiveInstrument)
    .pipe(filter(Boolean), distinctUntilChanged(isSamePair));
  /**
   * Can emit null, unlike the pair it is derived from, so users of it must allow for that.
   */
  readonly activeInstrumentFeed$: Observable<TradedInstrument | null> = this.symbolFeedPair$.pipe(
    switchMap((instrFeed) => this.store.select(selectInstrumentFeedPair({ instrFeed }))),
  );
  /**
   * `switchMap` lets go of the former pair, so its prices can't arrive after the instrument has
   * changed.
   */
  readonly activeInstrumentLastPrice$ = this.symbolFeedPair$.pipe(
    switchMap((pair) => this.store.select(selectDisplayPrice(pair))),
  );
  readonly activeInstrumentMarkup$ = this.symbolFeedPair$.pipe(
    switchMap((pair) => this.store.select(selectHistoryMarkup(pair))),
  );
  readonly instrumentRuleInError$ = this.symbolFeedPair$.pipe(
    switchMap((pair) => this.store.select(selectInstrumentRuleInError(pair))),
  );

  /** Silent while the store is without the order, as it is after each reconnection. */
  orderById(id: string): Observable<OrderModel> {
    return this.store.select(selectOrderById({ id })).pipe(filter(Boolean));
  }

  /** Fetches an order that the lists turn out not to hold, from whichever account. */
  loadUnlistedOrder(orderId: string): Observable<'found' | 'missing' | 'failed'> {
    // A client without accounts may never get lists that could lack the order, so this is a second
    // way out of the wait below.
    const hasNoAccount$ = this.store.select(selectHasNoAccount);
    // Stays true only while each failure so far means that the order isn't there. If one account
    // answers so and the next call fails for another reason, the result is 'failed', because the
    // order may still exist; if both say it is absent, the result is 'missing'.
    let isMissing = true;
    // Whichever of the two turns true first starts the search, once. The accounts are then asked
    // one after another, the current one first, and `first` ends the search at a match, so the
    // remaining accounts aren't asked. If there are no accounts or no match, it yields null.
    return merge(this.store.select(selectIsOrderUnlisted({ id: orderId })), hasNoAccount$).pipe(
      filter(Boolean),
      take(1),
      switchMap(() => this.store.pipe(selectOnce(selectAccountIds))),
      switchMap((accountIds) => from(accountIds)),
      concatMap((accountId) =>
        this.trading
          .tradingOrderGet({ accountId, orderId })
          .pipe(tap({ error: (failure) => (isMissing &&= isAbsence(failure)) }), logFailure(this.logger)),
      ),
      first((order) => order.orderId === orderId, null),
      map((order) => {
        // Null comes from the default of `first`. With an empty list of accounts no call was made,
        // `isMissing` is still true and the answer is 'missing'.
        if (!order) return isMissing ? 'missing' : 'failed';
        // The order itself isn't returned. It is dispatched to the store before 'found' is told,
        // and a caller reads it through `orderById`.
        this.store.dispatch(addPushOrder({ order: new OrderModel(order.backingObject) }));
        return 'found';
      }),
    );
  }

  /**
   * Requests the instrument and its rule but leaves the active pair as it is. The feed plays no
   * part here.
   */
  loadActiveInstrument({ symbol }: InstrumentFeed): void {
    this.store.dispatch(loadInstruments({ symbols: [symbol] }));
    this.loadInstrumentRule(symbol);
  }

  loadInstrumentRule(symbol: string): void {
    this.store.dispatch(loadInstrumentRule({ symbol }));
  }

  /** Makes it the active one, on its first feed. */
  loadPushInstrument(symbol: string): void {
    this.store.dispatch(loadWidgetInstruments({ symbol }));
    this.loadInstrumentRule(symbol);
  }

  /**
   * Requests the data first and then names the pair active, which moves `symbolFeedPair$` and all
   * that hangs on it.
   */
  updateActiveInstrument({ symbol, feedId }: InstrumentFeed): void {
    this.loadActiveInstrument({ symbol, feedId });
    this.store.dispatch(updateActiveInstrument({ instrumentFeed: { symbol, feedId } }));
  }

  navigateToOrders(): Promise<boolean> {
    return this.router.navigateByUrl(ordersRoute);
  }

  navigateToPositions(): Promise<boolean> {
    return this.router.navigateByUrl(positionsRoute);
  }

  /**
   * A failure reaches the caller here, unlike in the two methods that follow.
   */
  calculateOrderForm(request: OrderFormRequest): Observable<OrderForm> {
    return this.trading.tradingGetOrderForm(request);
  }

  /** Null when it can't be had. */
  getNewOrderCostInfo(request: Order): Observable<NewOrderCostInfo | null> {
    // `logFailure` ends the stream without a value and `defaultIfEmpty` turns that into null. In
    // the reverse order a failure would pass the default by, and the caller would get nothing at
    // all.
    return this.trading
      .tradingGetNewOrderCostInfo(request)
      .pipe(logFailure(this.logger), defaultIfEmpty(null));
  }

  /** Oldest first; nothing when they can't be had. */
  getMiniChartPoints(instrument: string, timespan: MiniChartPeriod): Observable<number[]> {
    // Points without a value are dropped, so 1.1, null and 1.2 become two prices; a 0 would stay.
    // After a failure the stream completes without a list, and the mini chart keeps what it
    // showed.
    return this.charts.chartMiniHistory({ instrument, timespan }).pipe(
      map(({ points }) => (points ?? []).flatMap(({ value }) => value ?? [])),
      logFailure(this.logger),
    );
  }

  /** Throws `Refused`, with the order that came back. */
  createOrder(request: Order): Observable<Order> {
    // Time and random digits in base 36; `slice(2)` cuts the leading "0." off. The same label
    // stands in the log line before the request and in the one after it, which ties the two
    // together.
    const label = `Seq No: order-${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`;
    const subject = `Account: ${request.accountId}, Instrument:${request.instrument}`;
    // Written when the method is called, not when the result is subscribed to.
    this.logger.info(`Creating order. ${label}, ${subject}, BeginTime:${new Date()}`);
    return this.trading.tradingOrder(request).pipe(
      tap((order) => {
        // A refusal arrives as an ordinary answer with an error code, so it has to be looked for
        // here. Failures of the call itself skip this step and reach the subscriber unchanged.
        const { errorCode, errorMessage } = order.error;
        const start = errorCode
          ? `Error order. ${label}, ErrCode: ${errorCode}, ErrMsg: ${errorMessage}`
          : `Submitting order. ${label}, Order Id: ${order.orderId}`;
        this.logger.info(`${start}, ${subject}, EndTime:${new Date()}`);
        // Comes after the log line, as nothing behind a throw would run. An error thrown inside
        // `tap` becomes the error of the stream.
        if (errorCode) throw new Refused(this.reasonOf(order, order.error), order);
      }),
    );
  }

  /** A change of an order, or its cancellation: only the status tells which. The server notifies a success. */
  editOrder(request: Order): Deed<Order> {
    // Describes the change for the code that sends it: its name, the request, the test of the
    // answer and the toast for each outcome.
    return {
      name: 'orders.menu.order',
      request: this.trading.tradingOrder(request).pipe(
        tap((order) => {
          const { errorCode, errorMessage } = order.error;
          if (!errorCode) return;
          this.logger.error(`(Error Code: ${errorCode}) ${errorMessage}`);
          // The `false` says that this isn't a new order. Left out, the default in `reasonOf`
          // would judge by `closesDeal` and might word the reason as for a new one.
          throw new Refused(this.reasonOf(order, order.error, false), order);
        }),
      ),
      // An answer with neither an error code nor an order id doesn't count as whole.
      isWhole: ({ orderId }) => !!orderId,
      toast: (outcome) => this.changeNotice(request, outcome),
    };
  }

  /** Why an order was refused, for the client. */
  reasonOf(order: Order, error: TradingFailure, isNewOrder = !closesDeal(order)): string {
    // Unless the caller says otherwise, an order is new when it closes no deal. The tick size is
    // read once from the store and is undefined while the instrument isn't there.
    const { instrument, comment, type } = order;
    const tickSize = this.store.selectSignal(selectInstrument({ symbol: instrument }))()?.tickSize;
    return this.texts.reason(error, { comment, type, isNewOrder }, { tickSize: decimalText(tickSize) });
  }

  /** What the client reads of a new order once he has left its confirmation. */
  orderNotice({ direction, contracts, instrument }: Order, outcome: Outcome<Order>): ToastData {
    const { texts } = this;
    // Every other state gives an error toast with the text of the outcome, including the one where
    // no answer came.
    const isDone = outcome.state === 'done';
    return {
      severity: isDone ? 'success' : 'error',
      refusedOrder: refusedOrder(outcome)?.orderId,
      summary: `${texts.direction(direction)} ${decimalText(contracts)} ${instrument}`,
      detail: isDone ? texts.write('orders.flow.status.placed') : outcome.text,
    };
  }

  /** What the client reads of a change that wasn't made, or may not have been. */
  changeNotice(
    { type, direction, orderId, instrument }: Order,
    outcome: Outcome<Order>,
  ): ToastData | undefined {
    const { texts } = this;
    switch (outcome.state) {
      case 'done':
        // No toast, since the server's own notice of the success would make it the second.
        return undefined;
      case 'unknown':
        // The change may have gone through, so the text speaks of a missing answer and not of a
        // failure.
        return {
          severity: 'error',
          summary: texts.write('ntf.order.modification.unanswered.title'),
          detail: texts.write('ntf.order.modification.unanswered.body'),
        };
      default: {
        // The order matters: the values are passed by position, and the text of the outcome
        // follows them as the fifth.
        const values = [
          texts.direction(direction),
          texts.orderType(type),
          shortOrderId(orderId ?? ''),
          instrument,
        ];
        return {
          severity: 'error',
          summary: texts.write('ntf.order.modification.failed.title', texts.orderType(type)),
          detail: texts.write('ntf.order.modification.failed.body', ...values, outcome.text),
        };
      }
    }
  }
}
