/*
 * Decides which order screen the address calls for and starts the loads behind it. The route's id
 * leads to editing or viewing that order, while an address without one leads to a new ticket,
 * possibly for the symbol in its query. The result is a list that stays empty while undecided,
 * during which the template shows the error if there is one and the loader otherwise. The same
 * stream is subscribed twice: once as the signal the template reads, and once to make the shown
 * order's instrument the active one. Store loads run beside it in a single subscription that ends
 * with the component.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { Store } from '@ngrx/store';
import {
  combineLatest,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  merge,
  type Observable,
  of,
  startWith,
  Subject,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { selectActiveInstrument } from '@core/state/selectors';
import { selectHasNoAccount } from '@store/accounts/selectors';
import { loadInstruments } from '@store/instruments/actions';
import { selectMissingInstrument } from '@store/instruments/selectors';
import { loadOrders } from '@store/orders/actions';
import type { OrderModel } from '@store/orders/model';
import { loadPositions } from '@store/positions/actions';
import { ErrorComponent, type ErrorModel, retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { hideChat } from '@shell/chat/hide-chat';
import { pairOf } from '../../common/activate-instrument';
import { notFound } from '../../common/not-found';
import { isSamePair, OrderService } from '../order.service';
import { OrderNavigateBackComponent } from '../panels/order-navigate-back.component';
import { OrderEditComponent } from './order-edit.component';
import { OrderInfoComponent } from './order-info.component';
import { OrderNewComponent } from './order-new.component';

/**
 * The new variant declares order as optional and undefined so that the template can track by
 * screen.order?.orderId without first checking the mode.
 */
type Screen = { mode: 'new'; order?: undefined } | { mode: 'edit' | 'view'; order: OrderModel };

/** Loads what the order ticket needs, and shows the screen that the address and the order's status call for. */
@Component({
  selector: 'kx-order-page',
  imports: [
    ErrorComponent,
    LoaderComponent,
    OrderEditComponent,
    OrderInfoComponent,
    OrderNavigateBackComponent,
    OrderNewComponent,
  ],
  template: `
    @for (screen of screens(); track screen.order?.orderId) {
      @switch (screen.mode) {
        @case ('edit') {
          <kx-order-edit [opened]="screen.order" />
        }
        @case ('view') {
          <kx-order-info [opened]="screen.order" />
        }
        @default {
          <kx-order-new />
        }
      }
    } @empty {
      <kx-order-navigate-back />
      @if (error(); as model) {
        <kx-error class="m-auto" [model]="model" />
      } @else {
        <kx-loader class="m-auto" />
      }
    }
  `,
  host: { class: 'ion-page justify-start bg-surface' },
  providers: [OrderService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderPageComponent {
  private readonly store = inject(Store);
  private readonly route = inject(ActivatedRoute);
  private readonly orderService = inject(OrderService);

  /**
   * Null when the route has no id. Repeats are dropped because each value restarts the switchMaps
   * built on it, which would decide the screen and look the order up again.
   */
  private readonly id$ = this.route.paramMap.pipe(
    map((parameters) => parameters.get('id')),
    distinctUntilChanged(),
  );
  private readonly symbol$ = this.route.queryParamMap.pipe(
    map((query) => query.get('symbol')),
    distinctUntilChanged(),
  );
  /** One at most. As a list, another order gets a screen of its own. */
  private readonly screens$ = this.id$.pipe(
    switchMap((id) =>
      id
        ? this.screenOf(id).pipe(startWith([]))
        : this.symbol$.pipe(switchMap((symbol) => this.ticketFor(symbol))),
    ),
  );
  /**
   * requireSync throws unless a value arrives during subscription. The route's maps emit at once
   * and each branch begins with an empty list or a finished ticket, so any new branch has to start
   * synchronously as well.
   */
  protected readonly screens = toSignal(this.screens$, { requireSync: true });

  /**
   * Has to be declared before search, whose initialiser takes it into the merge straight away.
   */
  private readonly retries = new Subject<void>();
  /**
   * Holds the outcome of the latest lookup. A ready connection or a retry drops the lookup under
   * way and starts another, and its leading undefined clears an earlier failure, so the loader
   * comes back meanwhile.
   */
  private readonly search = toSignal(
    merge(this.orderService.connectionReady$, this.retries).pipe(switchMap(() => this.loadUnlisted())),
  );
  private readonly symbol = toSignal(this.symbol$);
  private readonly missing = this.store.selectSignal(selectMissingInstrument);
  /** Why there is no screen, and how to try again. */
  protected readonly error = computed((): ErrorModel | undefined => {
    // A failure of the order goes before one of the instrument. Only a failed lookup gets a retry
    // that feeds the retries subject.
    if (this.search() === 'missing') return notFound('orders.not-found');
    if (this.search() === 'failed') return retrying(() => this.retries.next());
    const symbol = this.symbol();
    // The store's missing instrument counts only if it is the one in the address: with EURUSD in
    // the query and GBPUSD missing, no error is shown.
    if (!symbol || this.missing() !== symbol) return undefined;
    return {
      primaryText: 'error.trading.instrument',
      action: async () => this.orderService.loadPushInstrument(symbol),
    };
  });

  constructor() {
    hideChat();

    // Each ready connection starts these loads afresh, and switchMap lets go of the subscriptions
    // made for the previous one.
    const loads$ = this.orderService.connectionReady$.pipe(
      switchMap(() => merge(this.loadNamed(), this.loadForAccount())),
    );
    // The other two don't wait for the connection. Since all are merged, an error thrown in any of
    // them would end the others too. takeUntilDestroyed without an argument needs the injection
    // context that the constructor provides.
    merge(loads$, this.loadWithoutAccount(), this.activateOrdered()).pipe(takeUntilDestroyed()).subscribe();
  }

  /** Not before the instrument that the address names is the active one: it would be a ticket for another. */
  private ticketFor(symbol: string | null): Observable<Screen[]> {
    // With EURUSD in the address and GBPUSD active, the list is empty first and gets its ticket
    // once the active pair turns to EURUSD. After that take(1) stops listening, so a later change
    // of instrument leaves the ticket in place.
    const ticket: Screen[] = [{ mode: 'new' }];
    if (!symbol) return of(ticket);
    return this.orderService.symbolFeedPair$.pipe(
      filter((active) => active.symbol === symbol),
      take(1),
      map(() => ticket),
      startWith([]),
    );
  }

  /** Decided once: an order that is filled while it is being changed keeps its screen. */
  private screenOf(id: string): Observable<Screen[]> {
    // Waits until both the order and the account are known. An active order of account 7 opens for
    // editing while 7 is current, but only for viewing while 8 is.
    return combineLatest([this.orderService.orderById(id), this.orderService.currentAccountId$]).pipe(
      take(1),
      map(([order, accountId]) => [
        { mode: order.status === 'active' && order.accountId === accountId ? 'edit' : 'view', order },
      ]),
    );
  }

  private loadNamed(): Observable<unknown> {
    // With an id in the route, the instrument comes from the order itself, through
    // activateOrdered.
    if (this.route.snapshot.paramMap.has('id')) return EMPTY;
    return this.symbol$.pipe(
      filter(Boolean),
      tap((symbol) => this.orderService.loadPushInstrument(symbol)),
    );
  }

  /**
   * Gives undefined while a lookup runs and when there is no id, which the error signal reads as
   * nothing wrong.
   */
  private loadUnlisted() {
    return this.id$.pipe(
      switchMap((id) =>
        id ? this.orderService.loadUnlistedOrder(id).pipe(startWith(undefined)) : of(undefined),
      ),
    );
  }

  /** Another account has rules, positions and orders of its own. */
  private loadForAccount(): Observable<unknown> {
    // The pair is followed inside the account, so a change of instrument alone reloads the
    // instrument but not the positions and orders, whereas a change of account reloads all three.
    return this.orderService.currentAccountId$.pipe(
      tap((accountId) => {
        this.store.dispatch(loadPositions({ accountId }));
        this.store.dispatch(loadOrders(accountId));
      }),
      switchMap(() => this.orderService.symbolFeedPair$),
      tap((pair) => this.orderService.loadActiveInstrument(pair)),
    );
  }

  /** Whoever has no account yet can still read of the instrument. */
  private loadWithoutAccount(): Observable<unknown> {
    return this.store.select(selectHasNoAccount).pipe(
      filter(Boolean),
      switchMap(() => this.orderService.symbolFeedPair$),
      tap(({ symbol }) => this.store.dispatch(loadInstruments({ symbols: [symbol] }))),
    );
  }

  /** An address names only the order; chart, tabs and rule follow the active instrument. */
  private activateOrdered(): Observable<unknown> {
    // Read as a signal inside the tap, not combined as a stream: the comparison happens only when
    // a screen arrives, so a client who picks another instrument later isn't pulled back to the
    // order's.
    const active = this.store.selectSignal(selectActiveInstrument);
    return this.screens$.pipe(
      tap(([screen]) => {
        // Undefined for an empty list and for a new ticket, neither of which has an order to
        // follow.
        const pair = screen?.order && pairOf(screen.order);
        if (pair && !isSamePair(pair, active())) this.orderService.updateActiveInstrument(pair);
      }),
    );
  }
}
