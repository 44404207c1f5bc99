/*
 * Asks whether an order should be cancelled, sends the request, and shows the outcome. The button
 * runs `closeOrder`, which passes the request through the send-once guard and has the order
 * service judge the answer. A failure sets `error`, which swaps the question for the error dialog
 * within the same modal. A success closes the modal and leads to the list of orders.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Instrument } from '@sdk/instruments/instrument';
import type { Order } from '@sdk/trading/order';
import { injectSendOnce } from '@ui/actions/send-once';
import { DetailComponent } from '@ui/lists/detail.component';
import { injectOwnModal } from '@ui/modal/own-modal';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { SideComponent } from '@ui/text/side.component';
import type { ToastData } from '@ui/toast/toast-data';
import { TradeButtonComponent } from '../../common/trade-button.component';
import { TradeDialogComponent } from '../../common/trade-dialog.component';
import { TradeErrorComponent } from '../../common/trade-error.component';
import { OrderService } from '../order.service';

@Component({
  selector: 'kx-cancel-order-modal',
  imports: [
    DecimalPipe,
    DetailComponent,
    SideComponent,
    TradeButtonComponent,
    TradeDialogComponent,
    TradeErrorComponent,
    TranslatePipe,
  ],
  template: `
    @let shown = order();
    @if (error(); as notice) {
      <kx-order-update-error [error]="notice" [instrument]="instrument()" />
    } @else {
      <kx-trade-dialog closable [instrument]="instrument()">
        <h2 class="pb-1 text-xl">{{ 'orders.dialog.cancel-question' | translate }}</h2>
        <div class="text-sm">
          <kx-detail label="orders.menu.order">
            <kx-side [direction]="shown.direction" />
            {{ 'orders.type.' + shown.type | translate }}
          </kx-detail>
          @if (shown.price) {
            <kx-detail label="orders.dialog.order-price"
              >{{ shown.price | kxDecimal }} {{ instrument()?.currencyProfit }}</kx-detail
            >
          }
          <kx-detail label="orders.dialog.volume">{{ shown.contracts | kxDecimal }}</kx-detail>
        </div>
        <kx-trade-button actions [action]="closeOrder" />
      </kx-trade-dialog>
    }
  `,
  providers: [OrderService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CancelOrderModalComponent {
  /** The request. */
  readonly order = input.required<Order>();
  /**
   * May be missing: the dialog then has no caption and the price no currency.
   */
  readonly instrument = input<Instrument>();

  protected readonly error = signal<ToastData | undefined>(undefined);
  private readonly orderService = inject(OrderService);
  private readonly ownModal = injectOwnModal();
  private readonly send = injectSendOnce();

  /**
   * An arrow function, because the template hands it to the button as a value and `this` has to
   * survive that. The promise lasts until the navigation is done, which lets the button stay busy
   * for the whole of it.
   */
  protected readonly closeOrder = async () => {
    // Read once, so that the answer is judged against the same order that was sent, even if the
    // input changes in between.
    const request = this.order();
    const outcome = await this.send(this.orderService.editOrder(request));
    // Without an outcome there is nothing to judge: the question stays open, with no error and no
    // navigation.
    if (!outcome) return;
    const error = this.orderService.changeNotice(request, outcome);
    if (error) return this.error.set(error);
    // The modal goes first, so that it does not lie over the list that is opened next.
    await this.ownModal()?.dismiss();
    await this.orderService.navigateToOrders();
  };
}
