/*
 * Feeds the order list from the store and decides when an error takes its place. The selector
 * joins the active and the inactive orders into one array, which goes both to the list state and
 * to the list inside it. `orders` keeps its last array through a reload, whereas `listed` follows
 * the store exactly, and the error is judged by the latter. The constructor starts no load; from
 * here one is dispatched only through `retry`.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { createSelector, Store } from '@ngrx/store';
import { filter, startWith, switchMap } from 'rxjs';
import { ANALYTICS } from '@core/tokens';
import { selectCurrentAccountId } from '@store/accounts/selectors';
import { loadOrders } from '@store/orders/actions';
import {
  selectAllActiveOrders,
  selectInactiveOrders,
  selectOrdersAccountId,
  selectOrdersError,
} from '@store/orders/selectors';
import { resetSorting } from '@store/sorting/actions';
import { selectSortingCurrent } from '@store/sorting/selectors';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { retrying } from '@ui/status/error.component';
import { OrderListComponent } from './order-list.component';

/** Those that work can be cancelled also while the past ones can't be had. */
const selectOrders = createSelector(
  selectAllActiveOrders,
  selectInactiveOrders,
  selectOrdersError,
  (active, inactive, hasFailed) =>
    active && (inactive || (hasFailed && active.size))
      ? [...active.values(), ...(inactive?.values() ?? [])]
      : null,
);

@Component({
  selector: 'kx-order-list-wrapper',
  imports: [ListStateComponent, OrderListComponent],
  template: `
    <kx-list-state
      emptySecondaryText="positions.empty.subheader"
      emptyText="positions.empty.header"
      [error]="error()"
      [errorModel]="retry"
      [rows]="orders()"
    >
      <ng-template><kx-order-list [orders]="orders() ?? []" /></ng-template>
    </kx-list-state>
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderListWrapperComponent {
  private readonly store = inject(Store);
  /** The last ones stay while a new connection loads them again, but make way for those of another account. */
  protected readonly orders = toSignal(
    this.store
      .select(selectOrdersAccountId)
      .pipe(switchMap(() => this.store.select(selectOrders).pipe(filter(Boolean), startWith(undefined)))),
  );
  /**
   * Falls back to null whenever the store does, unlike `orders`, whose filter drops null.
   */
  private readonly listed = this.store.selectSignal(selectOrders);
  private readonly hasFailed = this.store.selectSignal(selectOrdersError);
  /**
   * With 2 active orders and the past ones failed, the selector gives 2 rows and there is no
   * error. With no active order it gives null, and the error is set even if `orders` still holds
   * older rows.
   */
  protected readonly error = computed(() => this.hasFailed() && !this.listed());
  private readonly accountId = this.store.selectSignal(selectCurrentAccountId);
  private readonly sortValue = this.store.selectSignal(selectSortingCurrent);
  /**
   * The account and the sorting are read at each call, so a retry uses those of the moment.
   * Without an account the id sent is 0.
   */
  protected readonly retry = retrying(() =>
    this.store.dispatch(loadOrders(this.accountId() ?? 0, this.sortValue())),
  );

  constructor() {
    void inject(ANALYTICS).logScreenView('Order List');
    // A parent's constructor runs before its child's, so the reset comes first and the list offers
    // its sort fields afterwards. Keep that order.
    this.store.dispatch(resetSorting());
  }
}
