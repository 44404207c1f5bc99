/*
 * Edits or cancels an order that waits for its price, in a form that keeps up with the order while
 * it is open. At the start it listens to the order's notifications, to a block on trading and to
 * the market, and fills the form. From then on followOrder() brings newer figures into the fields
 * that the client hasn't touched, measured against ownFigures. Saving builds a request from the
 * newest order and the draft, and ends either in an error dialog or back at the orders.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  forwardRef,
  inject,
  input,
  type OnInit,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { ignoreElements, merge, type Observable, switchMap, tap } from 'rxjs';
import { answerOf } from '@core/network/answer-of';
import { selectOnce } from '@core/state/select-once';
import type { Order } from '@sdk/trading/order';
import { selectAccountById } from '@store/accounts/selectors';
import { selectInstrument } from '@store/instruments/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { injectSendOnce } from '@ui/actions/send-once';
import { LocalizedDatePipe } from '@ui/dates/localized-date.pipe';
import { DetailComponent } from '@ui/lists/detail.component';
import { ShortIdPipe } from '@ui/numbers/short-id.pipe';
import { NotificationComponent } from '@ui/status/notification.component';
import { SideComponent } from '@ui/text/side.component';
import { openOrderTicket } from '@features/market';
import { pairOf } from '../../common/activate-instrument';
import { ordersRoute } from '../../common/portfolio-paths';
import { TradeButtonComponent } from '../../common/trade-button.component';
import { OrderModalService } from '../dialogs/order-modal.service';
import { getExpiration } from '../form/expiration';
import { commissionText, typedNumber } from '../form/model';
import { changeable, type Changeable, differ, fieldsOf, figuresOf } from '../form/order-changes';
import { OrderFieldsComponent } from '../form/order-fields.component';
import { OrderFormBase } from '../form/order-form-base';
import { getCancelOrderReq, getEditOrderReq } from '../form/requests';
import { OrderService } from '../order.service';
import { OrderTicketComponent } from '../panels/order-ticket.component';
import { TradingBlockService } from '../trading-block.service';

/** Changes or cancels a waiting order of the current account. */
@Component({
  selector: 'kx-order-edit',
  imports: [
    DetailComponent,
    IonButton,
    LocalizedDatePipe,
    NotificationComponent,
    OrderFieldsComponent,
    OrderTicketComponent,
    ProcessingActionDirective,
    ShortIdPipe,
    SideComponent,
    TradeButtonComponent,
    TranslatePipe,
  ],
  templateUrl: './order-edit.component.html',
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  providers: [
    OrderService,
    TradingBlockService,
    { provide: OrderFormBase, useExisting: forwardRef(() => OrderEditComponent) },
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderEditComponent extends OrderFormBase implements OnInit {
  /** As it was when the page opened. */
  readonly opened = input.required<Order>();

  private readonly router = inject(Router);
  private readonly orderModals = inject(OrderModalService);
  private readonly blocks = inject(TradingBlockService);
  private readonly send = injectSendOnce();

  private readonly notified = signal<Order | undefined>(undefined);
  private readonly order = computed(() => this.notified() ?? this.opened());
  protected readonly isBlocked = signal(false);
  protected readonly commission = computed(() => commissionText(this.draft().cost));

  /**
   * The draft in a form that can be compared. It holds the expiration as a choice, so the time
   * behind that choice is looked up.
   */
  private readonly figures = computed(() => {
    const draft = this.draft();
    return figuresOf(draft, this.expirationTimes()[draft.expiration.value]);
  });
  /** The order's own ones, as far as the form follows it, and the amount that the server last worked out for them. */
  private readonly ownFigures = signal(this.figures());
  /**
   * NaN is unequal to every number, so until an amount has been recorded, one that the client
   * entered last counts as a change.
   */
  private readonly initialAmount = signal(NaN);
  private readonly hasOwnFigures = computed(
    () => !changeable.some((name) => differ(this.figures(), this.ownFigures(), name)),
  );
  /**
   * Holds followOrder() back from the sending to the answer. As a part of changes$, its reset also
   * makes the form catch up with what came in meanwhile.
   */
  private readonly isUpdating = signal(false);
  /** Another device may change the order while the form is open. */
  private readonly changes$ = toObservable(
    computed(() => ({ order: this.order(), focused: this.focused(), isUpdating: this.isUpdating() })),
  );
  /**
   * The amount counts only where it was entered last; otherwise it merely results from the volume.
   * While there is no cost, nothing counts as changed.
   */
  protected readonly formChanged = computed(() => {
    const { cost, capture, amount } = this.draft();
    const hasOtherAmount =
      capture.lastVisited === 'amount' && typedNumber(amount.val) !== this.initialAmount();
    return cost !== null && (!this.hasOwnFigures() || hasOtherAmount);
  });

  ngOnInit(): void {
    const order = this.opened();
    const pair = pairOf(order);
    const intended = {
      symbol: pair.symbol,
      direction: order.direction ?? 'buy',
      orderType: order.type ?? 'market',
    };
    // Merge subscribes from top to bottom, so a version that orderById has at hand is in
    // `notified` before the form is filled.
    merge(
      this.orderService.orderById(order.orderId ?? '').pipe(tap((newest) => this.notified.set(newest))),
      this.blocks.blockOf(intended).pipe(tap((block) => this.isBlocked.set(!!block))),
      this.store.pipe(
        selectOnce(selectAccountById({ accountId: order.accountId ?? 0 })),
        switchMap((account) =>
          this.follow(pair, (market) => {
            this.fillMarket(market, account);
            this.write({ direction: order.direction ?? 'buy', type: order.type ?? 'market' });
            // Comes after the two lines above because it compares with the draft that they
            // prepare. The calls that follow also name the focused field, which they pass over.
            this.followOrder();
            return this.changes$.pipe(
              tap(({ focused }) => this.followOrder(focused)),
              ignoreElements(),
            );
          }),
        ),
      ),
    )
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe();
  }

  /**
   * The expirations are renewed first, as both the comparison and the request read their times.
   * Then followOrder() runs without a focused field, so an untouched one isn't sent with outdated
   * figures.
   */
  protected readonly editOrder = async () => {
    this.renewExpirations();
    this.followOrder();
    const request = getEditOrderReq(
      this.order(),
      this.draft(),
      this.instrumentDigits(),
      this.expirationTimes(),
    );
    if (!request || !this.state().isValid) return;
    // the change is notified before it is answered, and is no other's
    this.isUpdating.set(true);
    const outcome = await this.send(this.orderService.editOrder(request));
    this.isUpdating.set(false);
    // An empty outcome leaves the client on the form, without a message from here.
    if (!outcome) return;
    const error = this.orderService.changeNotice(request, outcome);
    if (error)
      await answerOf(this.orderModals.showErrorConfirmationModal({ instrument: this.instrument(), error }));
    else await this.orderService.navigateToOrders();
  };

  /**
   * Takes the newest version of the order, not the draft: unsaved edits play no part in a
   * cancellation.
   */
  protected readonly cancelOrder = () =>
    this.orderModals.showCloseConfirmationModal({
      order: getCancelOrderReq(this.order()),
      instrument: this.instrument(),
    });

  protected openNewOrder(): void {
    openOrderTicket(this.router, ordersRoute);
  }

  /**
   * Once the fields are worked out, an amount that results from the order's own figures becomes
   * the new baseline. If a rate moves it from 100 to 101, then 101 is recorded, and an amount
   * field still at 101 is no change.
   */
  protected recalculate(): Observable<unknown> {
    return this.recalculateFields().pipe(
      tap(() => {
        const { capture, amount } = this.draft();
        // it moves with the rates, which is no change of the client's
        if (capture.lastVisited === 'volume' && this.hasOwnFigures())
          this.initialAmount.set(typedNumber(amount.val));
      }),
    );
  }

  /**
   * Fields that the client hasn't changed take the order's newest figures; one that he is in waits until he leaves
   * it.
   */
  private followOrder(focused?: string): void {
    const order = this.order();
    // An order that is no longer active isn't followed, and the form keeps the figures it has.
    if (order.status !== 'active' || this.isUpdating()) return;
    const fields = fieldsOf(order, this.instrumentDigits());
    const newest = figuresOf(fields, order.expirationTime ?? 0);
    // Say the own price is 1.10 and the newest 1.12. A form that shows 1.10 takes over 1.12, while
    // a shown 1.15 is the client's and stays.
    const [shown, own] = [this.figures(), this.ownFigures()];
    const isTaken = (name: Changeable) => !differ(shown, own, name) && differ(shown, newest, name);
    const taken = changeable.filter((name) => isTaken(name) && name !== focused);
    for (const name of taken) {
      if (name === 'expiration')
        this.updateExpiration(getExpiration(newest.expiration, this.expirationTimes()), newest.expiration);
      else this.write({ [name]: fields[name] });
    }
    // as the form writes them: a level may have moved to the tick
    const written = this.figures();
    // The new baseline of each field: what the form wrote if it was taken, the old figure if it
    // waits for the focus to leave, so that it still counts as untouched, and the newest one
    // otherwise. A client's 1.15 is thus compared with 1.12 from now on.
    const following = changeable.map((name) => {
      if (taken.includes(name)) return [name, written[name]];
      return [name, isTaken(name) ? own[name] : newest[name]];
    });
    this.ownFigures.set(Object.fromEntries(following));
    // Of the fields taken over, only price and volume ask for new costs.
    if (taken.includes('price') || taken.includes('volume')) this.costs.next();
  }

  /**
   * Reads the store at each call, so a dialog gets the instrument as it is at that moment.
   */
  private instrument() {
    return this.store.selectSignal(selectInstrument({ symbol: this.opened().instrument }))();
  }
}
