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
  switchMap,
  take,
  tap,
} from 'rxjs';
import { selectActiveInstrument } from '@core/state/selectors';
import { loadOrders } from '@store/orders/actions';
import type { OrderModel } from '@store/orders/model';
import { selectOrdersError } from '@store/orders/selectors';
import { loadPositions } from '@store/positions/actions';
import { ErrorComponent } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { hideChat } from '@shell/chat/hide-chat';
import { pairOf } from '../../common/activate-instrument';
import { isSamePair, OrderService } from '../order.service';
import { OrderNavigateBackComponent } from '../panels/order-navigate-back.component';
import { OrderEditComponent } from './order-edit.component';
import { OrderInfoComponent } from './order-info.component';
import { OrderNewComponent } from './order-new.component';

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
    @if (hasError() || !screens().length) {
      <kx-order-navigate-back />
      @if (hasError()) {
        <kx-error class="m-auto" />
      } @else {
        <kx-loader class="m-auto" />
      }
    }
    <!-- hidden, not dropped: what was typed is there again when the orders can be loaded -->
    <div class="min-h-0 flex-1 flex-col" [class]="hasError() || !screens().length ? 'hidden' : 'flex'">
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
      }
    </div>
  `,
  host: { class: 'ion-page justify-start bg-surface' },
  providers: [OrderService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderPageComponent {
  private readonly store = inject(Store);
  private readonly route = inject(ActivatedRoute);
  private readonly orderService = inject(OrderService);

  /** One at most. As a list, another order gets a screen of its own. */
  private readonly screens$ = this.route.paramMap.pipe(
    map((parameters) => parameters.get('id')),
    distinctUntilChanged(),
    switchMap((id): Observable<Screen[]> =>
      id ? this.screenOf(id).pipe(startWith([])) : of([{ mode: 'new' }]),
    ),
  );
  protected readonly screens = toSignal(this.screens$, { requireSync: true });
  private readonly haveListsFailed = this.store.selectSignal(selectOrdersError);
  private readonly isFound = toSignal(
    this.orderService.connectionReady$.pipe(switchMap(() => this.loadUnlisted())),
  );
  protected readonly hasError = computed(
    () => this.haveListsFailed() || (this.isFound() === false && !this.screens().length),
  );

  constructor() {
    hideChat();

    const loads$ = this.orderService.connectionReady$.pipe(
      switchMap(() => merge(this.loadNamed(), this.loadForAccount())),
    );
    merge(loads$, this.activateOrdered()).pipe(takeUntilDestroyed()).subscribe();
  }

  /** Decided once: an order that is filled while it is being changed keeps its screen. */
  private screenOf(id: string): Observable<Screen[]> {
    return combineLatest([this.orderService.orderById(id), this.orderService.currentAccountId$]).pipe(
      take(1),
      map(([order, accountId]) => [
        { mode: order.status === 'active' && order.accountId === accountId ? 'edit' : 'view', order },
      ]),
    );
  }

  private loadNamed(): Observable<unknown> {
    if (this.route.snapshot.paramMap.has('id')) return EMPTY;
    return this.route.queryParamMap.pipe(
      map((query) => query.get('symbol')),
      distinctUntilChanged(),
      filter(Boolean),
      tap((symbol) => this.orderService.loadPushInstrument(symbol)),
    );
  }

  private loadUnlisted(): Observable<boolean | undefined> {
    return combineLatest([this.route.paramMap, this.orderService.currentAccountId$]).pipe(
      switchMap(([parameters, accountId]) => {
        const id = parameters.get('id');
        return id ? this.orderService.loadUnlistedOrder(accountId, id).pipe(startWith(undefined)) : EMPTY;
      }),
    );
  }

  /** Another account has rules, positions and orders of its own. */
  private loadForAccount(): Observable<unknown> {
    return this.orderService.currentAccountId$.pipe(
      tap((accountId) => {
        this.store.dispatch(loadPositions({ accountId }));
        this.store.dispatch(loadOrders(accountId));
      }),
      switchMap(() => this.orderService.symbolFeedPair$),
      tap((pair) => this.orderService.loadActiveInstrument(pair)),
    );
  }

  /** An address names only the order; chart, tabs and rule follow the active instrument. */
  private activateOrdered(): Observable<unknown> {
    const active = this.store.selectSignal(selectActiveInstrument);
    return this.screens$.pipe(
      tap(([screen]) => {
        const pair = screen?.order && pairOf(screen.order);
        if (pair && !isSamePair(pair, active())) this.orderService.updateActiveInstrument(pair);
      }),
    );
  }
}
