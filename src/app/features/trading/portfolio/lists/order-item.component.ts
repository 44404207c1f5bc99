/*
 * Draws one order of the portfolio's list as a trade row, with a time and a label below it at the
 * right edge. Everything shown is derived from the `order` input and nothing is read from the
 * store, so a change reaches the row only when the parent passes another order object.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { isWorking, type OrderModel } from '@store/orders/model';
import { LocalizedDatePipe } from '@ui/dates/localized-date.pipe';
import { TradeRowComponent } from './trade-row.component';

/**
 * The label depends on the status: 'active' gets the expiration text, and another status is
 * appended to 'orders.status.' to form its own key. An order whose time formats to nothing shows
 * 'G.T.C' instead.
 */
@Component({
  selector: 'kx-order-item',
  imports: [LocalizedDatePipe, TradeRowComponent, TranslatePipe],
  template: `
    @let row = order();
    <kx-trade-row
      [class.bg-pressed]="row.status !== 'active'"
      [description]="row.instrumentDescription"
      [trade]="row"
    >
      <div class="text-xs leading-6 min-[360px]:text-sm">
        {{ (row.effectiveTime | kxLocalizedDate: 'longDate' : timeMode()) || 'G.T.C' }}
      </div>
      <div class="text-sm text-medium">
        {{
          (row.status === 'active' ? 'orders.dialog.expiration' : 'orders.status.' + row.status) | translate
        }}
      </div>
    </kx-trade-row>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderItemComponent {
  readonly order = input.required<OrderModel>();
  /** An expiration is kept in UTC, every other time in the server's zone. */
  protected readonly timeMode = computed(() => (isWorking(this.order()) ? undefined : 'GMT'));
}
