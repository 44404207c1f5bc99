import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  type OnInit,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { defaultIfEmpty, filter, map, merge, type Observable, of, switchMap, take, tap, timeout } from 'rxjs';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import type { Order } from '@sdk/trading/order';
import { selectIsCashAccount } from '@store/accounts/selectors';
import { subscribeConversion, unsubscribeConversion } from '@store/conversion/actions';
import { needsConversion } from '@store/conversion/model';
import { selectConversionRate } from '@store/conversion/selectors';
import { changeVolumeForInstrument } from '@store/orders/actions';
import { isWorking } from '@store/orders/model';
import { selectNetVolume, selectOrderById } from '@store/orders/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { injectReadyWhileShown } from '@ui/actions/when-ready';
import { IonIcon } from '@ui/elements/ion-icon';
import { DetailComponent } from '@ui/lists/detail.component';
import { injectOwnModal } from '@ui/modal/own-modal';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { BoldPipe, EscapePipe } from '@ui/text/markup.pipes';
import { SideComponent } from '@ui/text/side.component';
import { signOf } from '../../common/pips';
import { TradeButtonComponent } from '../../common/trade-button.component';
import { TradeDialogComponent } from '../../common/trade-dialog.component';
import type { TradingFailure } from '../../common/notice-texts';
import { commissionText } from '../form/model';
import type { OrderDraft } from '../form/order-form';
import { OrderResultState } from '../order-enums';
import { type OrderOutcome, OrderService } from '../order.service';
import { inExecution, type OrderResult, orderResult } from './order-result';

/** How long the client is kept waiting for the fill of a market order. */
const FILL_PATIENCE_MS = 4000;

/** Shows a new order once more, sends it, and tells what became of it. */
@Component({
  selector: 'kx-new-order-modal',
  imports: [
    BoldPipe,
    DecimalPipe,
    DetailComponent,
    EscapePipe,
    IonButton,
    IonIcon,
    ProcessingActionDirective,
    SideComponent,
    TradeButtonComponent,
    TradeDialogComponent,
    TranslatePipe,
  ],
  templateUrl: './new-order-modal.component.html',
  providers: [OrderService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NewOrderModalComponent implements OnInit {
  /** The request. */
  readonly order = input.required<Order>();
  readonly orderForm = input.required<OrderDraft>();

  protected readonly icons = inject(COMMON_ICONS);
  private readonly store = inject(Store);
  private readonly orderService = inject(OrderService);
  private readonly analytics = inject(ANALYTICS);
  private readonly ownModal = injectOwnModal();
  private readonly ready$ = injectReadyWhileShown();
  private readonly destroyRef = inject(DestroyRef);

  protected readonly states = OrderResultState;
  protected readonly isCashAccount = this.store.selectSignal(selectIsCashAccount)();
  protected readonly commission = computed(() => commissionText(this.orderForm().cost));
  protected readonly conversion = signal<number | null | undefined>(undefined);
  /** What a netting account holds once the order is filled. */
  protected readonly netVolume = signal(0);

  protected readonly result = signal<OrderResult | undefined>(undefined);
  /** Why the order was refused, ready to show. */
  protected readonly reason = signal('');

  ngOnInit(): void {
    merge(this.followConversion(), this.followNetVolume())
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe();
  }

  protected readonly placeOrder = () => {
    const request = this.order();
    void this.analytics.logClick('slide_to_buy');
    this.store.dispatch(
      changeVolumeForInstrument({ instrument: request.instrument ?? '', volume: request.contracts ?? 0 }),
    );
    this.reason.set('');
    return this.ready$.pipe(
      switchMap(() =>
        this.orderService.createOrder(request).pipe(
          switchMap((outcome) => this.settled(outcome)),
          tap(({ order, error }) =>
            this.reason.set(error ? this.orderService.reasonOf(order, error) : (order.comment ?? '')),
          ),
          map(({ order }) => orderResult(order, this.orderForm(), this.isCashAccount)),
          defaultIfEmpty(inExecution),
        ),
      ),
      tap((result) => this.result.set(result)),
    );
  };

  protected readonly leave = async () => {
    const state = this.result()?.state;
    if (!(await this.ownModal()?.dismiss())) return;
    if (state === OrderResultState.FILLED) await this.orderService.navigateToPositions();
    else if (state !== OrderResultState.REJECTED) await this.orderService.navigateToOrders();
  };

  /** A market order is accepted first and filled a moment later. */
  private settled(outcome: OrderOutcome<TradingFailure>): Observable<OrderOutcome<TradingFailure>> {
    const { order: answered, error } = outcome;
    if (error || answered.type !== 'market') return of(outcome);
    const id = answered.orderId ?? '';
    return this.orderService.orderById(id).pipe(
      filter((order) => !isWorking(order)),
      timeout({ first: FILL_PATIENCE_MS, with: () => this.store.select(selectOrderById({ id })) }),
      take(1),
      map((held) => held ?? answered),
      map((order) => (order.status === 'rejected' ? { order, error: order.error } : { order })),
    );
  }

  private followConversion(): Observable<unknown> {
    const { instrumentFeed, amount, direction } = this.orderForm();
    const pair = {
      profitCurrency: instrumentFeed?.instrument.currencyProfit ?? null,
      accountCurrency: amount.ccy,
    };
    this.store.dispatch(subscribeConversion(pair));
    this.destroyRef.onDestroy(() => this.store.dispatch(unsubscribeConversion(pair)));
    const rate$ = this.store
      .select(selectConversionRate(pair))
      .pipe(map((rate) => (direction === 'buy' ? rate?.bid : rate?.ask)));
    return (needsConversion(pair) ? rate$ : of(1)).pipe(tap((rate) => this.conversion.set(rate)));
  }

  private followNetVolume(): Observable<unknown> {
    const { instrument, contracts, direction } = this.order();
    const ordered = (contracts ?? 0) * signOf(direction);
    return this.store.select(selectNetVolume({ symbol: instrument ?? '' })).pipe(
      filter(() => !!this.orderForm().account?.nettingMode),
      // without the last bits that a sum of fractions leaves behind
      tap((held) => this.netVolume.set(Number((held + ordered).toFixed(8)))),
    );
  }
}
