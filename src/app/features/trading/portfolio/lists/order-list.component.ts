/*
 * Lists orders in virtual rows, asks for further past ones and opens an order on a press. The rows
 * come in through `orders`; when the paged rows emit `more`, `fetchMore` dispatches the request,
 * and the result returns by way of the store and the same input. The constructor offers this
 * list's sort fields, and the chosen value is handed to the paged rows, which scroll to the top
 * when it changes.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { AppRoutes } from '@core/app-routes';
import { OrderField } from '@sdk/trading/order';
import { selectCurrentAccountId } from '@store/accounts/selectors';
import { loadMoreInactiveOrders } from '@store/orders/actions';
import type { OrderModel } from '@store/orders/model';
import {
  selectInactiveOrdersBottomed,
  selectOrdersError,
  selectOrdersSortingValue,
} from '@store/orders/selectors';
import { setupOrdersSorting } from '@store/sorting/actions';
import { selectSortingCurrent } from '@store/sorting/selectors';
import { offerSorting } from '@ui/lists/offer-sorting';
import { VirtualRowDirective } from '@ui/virtual-rows/virtual-rows.component';
import { activateInstrumentOf } from '../../common/activate-instrument';
import { OrderItemComponent } from './order-item.component';
import { PagedRowsComponent } from './paged-rows.component';

/**
 * Each pair is a field and the translation key of its label. `as const` keeps both as literal
 * types and the pairs readonly.
 */
const sortFields = [
  [OrderField.instrument, 'sorting.fields.instrument'],
  [OrderField.sortingTime, 'sorting.fields.time'],
  [OrderField.direction, 'sorting.fields.side'],
  [OrderField.type, 'sorting.fields.type'],
  [OrderField.volume, 'orders.dialog.volume'],
  [OrderField.status, 'sorting.fields.status'],
  [OrderField.price, 'orders.dialog.order-price'],
] as const;

/** The working orders, and after them the past ones, page by page. */
@Component({
  selector: 'kx-order-list',
  imports: [OrderItemComponent, PagedRowsComponent, VirtualRowDirective],
  template: `
    <kx-paged-rows
      [hasFailed]="hasFailed()"
      [isComplete]="isComplete()"
      [items]="orders()"
      [key]="id"
      [sortValue]="sortValue()"
      (more)="fetchMore()"
    >
      <ng-template [kxVirtualRow]="orders()" let-order>
        <button
          type="button"
          class="block w-full border-b border-line bg-surface -outline-offset-2 hover:bg-ground active:bg-pressed"
          (click)="onOrderItemClick(order)"
        >
          <kx-order-item [order]="order" />
        </button>
      </ng-template>
    </kx-paged-rows>
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderListComponent {
  readonly orders = input.required<readonly OrderModel[]>();

  private readonly router = inject(Router);
  private readonly store = inject(Store);
  private readonly accountId = this.store.selectSignal(selectCurrentAccountId);
  /**
   * Once true, the paged rows emit no more requests and show the list's end instead of the loader.
   */
  protected readonly isComplete = this.store.selectSignal(selectInactiveOrdersBottomed);
  /**
   * It can be true while working orders are listed, since those show without the past ones. The
   * paged rows then put a retry button in place of the loader.
   */
  protected readonly hasFailed = this.store.selectSignal(selectOrdersError);
  /**
   * The paged rows scroll only on a truthy value, so undefined or 0 leaves the position as it is.
   */
  protected readonly sortValue = this.store.selectSignal(selectSortingCurrent);
  /**
   * A null id becomes undefined, as the paged rows' key type allows a string or undefined but not
   * null.
   */
  protected readonly id = ({ orderId }: OrderModel) => orderId ?? undefined;

  constructor() {
    // Gets neither the store nor an injector as an argument, so it belongs in the constructor,
    // where inject() works.
    offerSorting(sortFields, selectOrdersSortingValue, setupOrdersSorting);
  }

  protected fetchMore(): void {
    // A missing id and 0 both end the request here, without a dispatch.
    const accountId = this.accountId();
    if (accountId) this.store.dispatch(loadMoreInactiveOrders({ accountId }));
  }

  protected onOrderItemClick(order: OrderModel): void {
    // Dispatched before the navigation starts, so it comes ahead of whatever the order's own page
    // dispatches.
    this.store.dispatch(activateInstrumentOf(order));
    void this.router.navigate([`/${AppRoutes.ORDER}`, order.orderId]);
  }
}
