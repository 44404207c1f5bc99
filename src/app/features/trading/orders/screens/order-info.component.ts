/*
 * Shows an order without a form to change it. The version that the page opened with is on view
 * first and gives way to the newest one that OrderService notifies. Rows and caption are computed
 * from that one order signal, so they move together, while the account is looked up by the id in
 * the opened order.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { switchMap } from 'rxjs';
import { selectOnce } from '@core/state/select-once';
import { DateWriter } from '@core/text/date-writer';
import { ANALYTICS } from '@core/tokens';
import type { Order } from '@sdk/trading/order';
import { selectAccountById } from '@store/accounts/selectors';
import { captionOf } from '@ui/instrument/instrument-caption';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import { DetailComponent } from '@ui/lists/detail.component';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { TonePipe } from '@ui/numbers/tone.pipe';
import { LoaderComponent } from '@ui/status/loader.component';
import { DirectionPipe } from '@ui/text/direction.pipe';
import { OrderService } from '../order.service';
import { OrderNavigateBackComponent } from '../panels/order-navigate-back.component';
import { orderRows } from './order-rows';

/** An order that can't be changed, as it stands now. */
@Component({
  selector: 'kx-order-info',
  imports: [
    DecimalPipe,
    DetailComponent,
    DirectionPipe,
    InstrumentInfoComponent,
    LoaderComponent,
    OrderNavigateBackComponent,
    TonePipe,
    TranslatePipe,
  ],
  templateUrl: './order-info.component.html',
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  providers: [OrderService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderInfoComponent {
  /** As it was when the page opened. */
  readonly opened = input.required<Order>();

  private readonly store = inject(Store);
  private readonly orderService = inject(OrderService);
  private readonly dates = inject(DateWriter);

  /**
   * A required input can't be read yet while the fields are set up. As an observable it emits
   * later, once the input is bound, and the streams below start from there.
   */
  private readonly opened$ = toObservable(this.opened);
  private readonly notified = toSignal(
    this.opened$.pipe(switchMap(({ orderId }) => this.orderService.orderById(orderId ?? ''))),
  );
  private readonly traded = toSignal(this.orderService.activeInstrumentFeed$);

  protected readonly order = computed(() => this.notified() ?? this.opened());
  protected readonly account = toSignal(
    this.opened$.pipe(
      switchMap(({ accountId }) =>
        this.store.pipe(selectOnce(selectAccountById({ accountId: accountId ?? 0 }))),
      ),
    ),
  );
  /**
   * Until the feed of the active instrument is there, the order's symbol alone serves as the
   * caption.
   */
  protected readonly caption = computed(() => {
    const instrument = this.traded()?.instrument;
    return instrument ? captionOf(instrument) : { symbol: this.order().instrument };
  });
  protected readonly rows = computed(() => orderRows(this.order(), this.dates));

  /**
   * Logged once for each instance, not for each order: another value of `opened` doesn't log
   * again.
   */
  constructor() {
    void inject(ANALYTICS).logScreenView('order info');
  }
}
