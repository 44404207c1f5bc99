/*
 * Takes a filled order ticket through its confirmation: the order is sent, and the same dialog
 * then shows how it ended. placeOrder sends the request and passes the answer through settled and
 * show, which fill the result and reason signals; leave picks the next screen from that result.
 * isSent and result also decide whether closeWhenOld may still dismiss the dialog. Toasts are
 * silenced from construction until the dialog starts to close or the order is left in execution,
 * and leftWith keeps the orders known at closing for toastOf.
 */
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
import { defer, filter, map, merge, type Observable, of, take, tap, timeout } from 'rxjs';
import { answerOf } from '@core/network/answer-of';
import { ConnectionStatus } from '@core/state/connection-status';
import { CoreStoreService } from '@core/state/core-store.service';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import type { Order } from '@sdk/trading/order';
import { selectIsCashAccount } from '@store/accounts/selectors';
import { changeVolumeForInstrument } from '@store/orders/actions';
import { isWorking } from '@store/orders/model';
import type { OrdersState } from '@store/orders/reducer';
import { selectNetVolume, selectOrderById, selectOrdersState } from '@store/orders/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { injectSendOnce, type Outcome } from '@ui/actions/send-once';
import { IonIcon } from '@ui/elements/ion-icon';
import { DetailComponent } from '@ui/lists/detail.component';
import { injectOwnModal } from '@ui/modal/own-modal';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { BoldPipe, EscapePipe } from '@ui/text/markup.pipes';
import { SideComponent } from '@ui/text/side.component';
import type { ToastData } from '@ui/toast/toast-data';
import { refusedOrder } from '../../common/notices';
import { signOf } from '../../common/pips';
import { TradeButtonComponent } from '../../common/trade-button.component';
import { TradeDialogComponent } from '../../common/trade-dialog.component';
import { DealStateService } from '../../positions/deal-state.service';
import { commissionText } from '../form/model';
import type { OrderDraft } from '../form/order-form';
import { OrderResultState } from '../order-enums';
import { orderSubject } from '../order-subject';
import { OrderService } from '../order.service';
import { silenceToasts } from '../silence-toasts';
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
  private readonly deals = inject(DealStateService);
  private readonly analytics = inject(ANALYTICS);
  private readonly ownModal = injectOwnModal();
  private readonly core = inject(CoreStoreService);
  private readonly send = injectSendOnce();
  private readonly destroyRef = inject(DestroyRef);

  protected readonly states = OrderResultState;
  /**
   * Read once at construction, so a later change in the store doesn't reach an open dialog.
   */
  protected readonly isCashAccount = this.store.selectSignal(selectIsCashAccount)();
  protected readonly commission = computed(() => commissionText(this.orderForm().cost));
  /**
   * Stays undefined until followConversion delivers its first value.
   */
  protected readonly conversion = signal<number | null | undefined>(undefined);
  /** What a netting account holds once the order is filled. */
  protected readonly netVolume = signal(0);

  /**
   * Read at two moments, when the dialog closes and when a toast is built, so that toastOf can
   * compare them.
   */
  private readonly orders = this.store.selectSignal(selectOrdersState);
  /**
   * May be called twice for one dialog: when the order is left in execution, and again when the
   * dialog closes.
   */
  private readonly endSilence = silenceToasts();
  /**
   * True from the start of the request; only a refusal or failure sets it back. While it is true,
   * closeWhenOld leaves the dialog open.
   */
  private isSent = false;
  /** The orders that were known when the client left. */
  private leftWith?: OrdersState;
  protected readonly result = signal<OrderResult | undefined>(undefined);
  /** Why the order was refused, ready to show. */
  protected readonly reason = signal('');

  ngOnInit(): void {
    // Hooked to the modal's event and not to leave, because closeWhenOld dismisses the dialog too,
    // and both ways must keep the orders and end the silence.
    this.ownModal()?.addEventListener('ionModalWillDismiss', () => {
      this.leftWith = this.orders();
      this.endSilence();
    });
    // Started here and not in the constructor: the streams read required inputs, which throw until
    // Angular has set them. They work through their side effects, so the subscription ignores the
    // values.
    merge(this.followConversion(), this.followNetVolume(), this.closeWhenOld())
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe();
  }

  protected readonly placeOrder = async () => {
    const request = this.order();
    // the event of a sale too
    void this.analytics.logClick('slide_to_buy');
    // Dispatched before the request goes out, so the volume is passed on even if the order is then
    // refused.
    this.store.dispatch(
      changeVolumeForInstrument({ instrument: request.instrument ?? '', volume: request.contracts ?? 0 }),
    );
    // Clears the reason left by an earlier failed try.
    this.reason.set('');
    const outcome = await this.send({
      name: 'orders.menu.order',
      subject: orderSubject(request.instrument),
      request: defer(() => {
        // Inside defer this runs on subscription, so the flag changes when the request really
        // starts and not when it is described.
        this.isSent = true;
        return this.orderService.createOrder(request);
      }),
      // Both are needed afterwards: settled and ended find the order by its id, and orderResult
      // picks its view by the status.
      isWhole: ({ orderId, status }) => !!orderId && !!status,
      toast: (late) => this.toastOf(late),
    });
    if (outcome?.state === 'done') {
      const order = await answerOf(this.settled(outcome.answer));
      this.show(order);
      // it may end while the client reads that it waits
      if (order && isWorking(order)) this.ended(order).subscribe((ended) => this.show(ended));
    } else if (outcome?.state === 'unknown') this.result.set(inExecution);
    else if (outcome) {
      // A failure that can be told as an order goes through show like any other answer. Otherwise
      // just the text is set and result stays as it was, so the client can try again.
      const refused = refusedOrder(outcome);
      if (refused) this.show(refused);
      else this.reason.set(outcome.text);
      // Without a result the dialog is a plain confirmation again, and closeWhenOld may dismiss
      // it.
      this.isSent = false;
    }
    // its fill is told by a toast
    if (this.result() === inExecution) this.endSilence();
  };

  protected readonly leave = async () => {
    // Read before the wait, so a fill that arrives during the dismissal doesn't change where the
    // client is taken. A rejected order leads nowhere, and the client stays on the screen under
    // the dialog.
    const state = this.result()?.state;
    if (!(await this.ownModal()?.dismiss())) return;
    if (state === OrderResultState.FILLED) await this.orderService.navigateToPositions();
    else if (state !== OrderResultState.REJECTED) await this.orderService.navigateToOrders();
  };

  /** A market order is accepted first and filled a moment later. */
  private settled(answered: Order): Observable<Order> {
    // Other types may wait for their price for days, so their first answer is shown as it is.
    if (answered.type !== 'market') return of(answered);
    const id = answered.orderId ?? '';
    // The limit applies to the first value. A fill after one second is passed on; after 4000 ms
    // without one, the order held in the store is taken, or the original answer if the store has
    // none. take(1) is needed because a store selection doesn't complete by itself, and placeOrder
    // waits for this stream.
    return this.ended(answered).pipe(
      timeout({ first: FILL_PATIENCE_MS, with: () => this.store.select(selectOrderById({ id })) }),
      take(1),
      map((held) => held ?? answered),
    );
  }

  /**
   * Gives the order once, as soon as it no longer works. If the dialog is destroyed first, the
   * stream completes without a value.
   */
  private ended({ orderId }: Order): Observable<Order> {
    return this.orderService.orderById(orderId ?? '').pipe(
      filter((order) => !isWorking(order)),
      take(1),
      takeUntilDestroyed(this.destroyRef),
    );
  }

  /**
   * An undefined order changes nothing. An error code or message is turned into text by the order
   * service; without either, the order's comment serves as the reason, and an empty text clears
   * it.
   */
  private show(order: Order | undefined): void {
    if (!order) return;
    const { error, comment } = order;
    this.reason.set(
      error.errorCode || error.errorMessage ? this.orderService.reasonOf(order, error) : (comment ?? ''),
    );
    this.result.set(orderResult(order, this.orderForm(), this.isCashAccount));
  }

  /** A success is told by its notification, unless the last one came while this dialog stood and silenced it. */
  private toastOf(outcome: Outcome<Order>): ToastData | undefined {
    // leftWith is unset while the dialog stands, and then the notice is built at once.
    if (outcome.state === 'done' && this.leftWith) {
      const { projector } = selectOrderById({ id: outcome.answer.orderId ?? '' });
      // The projector takes the orders slice itself, so one lookup serves both the kept state and
      // the present one.
      const [before, now] = [projector(this.leftWith), projector(this.orders())];
      // No toast if the order was unknown at closing, or was working then and has ended since: its
      // notification came after the silence. An order already filled at closing had its
      // notification silenced, so it gets the notice below.
      if (!before || (isWorking(before) && now && !isWorking(now))) return undefined;
    }
    return this.orderService.orderNotice(this.order(), outcome);
  }

  /** Its figures hold for the moment at which it opened. */
  private closeWhenOld(): Observable<unknown> {
    const pauses$ = this.core.applicationState$.pipe(filter((state) => state === 'background'));
    const losses$ = this.core.connectionStatus$.pipe(filter((status) => status !== ConnectionStatus.Ready));
    // Applies until the order is sent or has a result; after that the client must be able to read
    // the outcome, even if the connection drops.
    return merge(pauses$, losses$).pipe(
      filter(() => !this.isSent && !this.result()),
      tap(() => void this.ownModal()?.dismiss()),
    );
  }

  private followConversion(): Observable<unknown> {
    const { instrumentFeed, amount, direction } = this.orderForm();
    // The profit currency is null if the draft has no instrument feed.
    const pair = [instrumentFeed?.instrument.currencyProfit ?? null, amount.ccy] as const;
    return this.deals.followConversion(pair, direction).pipe(tap((rate) => this.conversion.set(rate)));
  }

  private followNetVolume(): Observable<unknown> {
    const { instrument, contracts, direction } = this.order();
    // Signed by direction, so a sale lowers the held volume: 0.3 held and 0.1 sold gives
    // 0.19999999999999998, which the rounding below turns into 0.2.
    const ordered = (contracts ?? 0) * signOf(direction);
    // Without netting the filter lets nothing through, and netVolume stays 0.
    return this.store.select(selectNetVolume({ symbol: instrument ?? '' })).pipe(
      filter(() => !!this.orderForm().account?.nettingMode),
      // without the last bits that a sum of fractions leaves behind
      tap((held) => this.netVolume.set(Number((held + ordered).toFixed(8)))),
    );
  }
}
