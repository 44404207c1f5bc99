import { ChangeDetectionStrategy, Component, computed, forwardRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import {
  BehaviorSubject,
  catchError,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  merge,
  type Observable,
  skip,
  startWith,
  switchMap,
  takeUntil,
  tap,
  timer,
} from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { failureText } from '@core/errors/command-error';
import { selectOnce } from '@core/state/select-once';
import type { InstrumentFeed } from '@core/state/state';
import { CoreStoreService } from '@core/state/core-store.service';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import type { Account } from '@sdk/accounts/account';
import { selectCurrentAccount, selectHasNoAccount, selectSettledAccountId } from '@store/accounts/selectors';
import { askWhenReady } from '@store/effects';
import { selectInstrumentRule } from '@store/instrument-rules/selectors';
import { selectSavedVolume } from '@store/orders/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { Sender } from '@ui/actions/send-once';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { DetailComponent } from '@ui/lists/detail.component';
import { ModalService } from '@ui/modal/modal.service';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';
import { DirectionPipe } from '@ui/text/direction.pipe';
import type { LevelName } from '../../common/levels';
import { TradeButtonComponent } from '../../common/trade-button.component';
import { OrderModalService } from '../dialogs/order-modal.service';
import {
  buttonDetails,
  calculateNewOrderPrice,
  fieldText,
  getInitialVolume,
  levelNames,
} from '../form/model';
import { OrderFieldsComponent } from '../form/order-fields.component';
import { type Market, OrderFormBase } from '../form/order-form-base';
import type { OrderDraft, OrderPatch } from '../form/order-form';
import { costRequest, getNewOrderReq } from '../form/requests';
import { orderSubject } from '../order-subject';
import { OrderService } from '../order.service';
import { OrderTicketComponent } from '../panels/order-ticket.component';
import { silenceToasts } from '../silence-toasts';
import { type TradingBlock, TradingBlockService } from '../trading-block.service';

type OrderKind = Pick<OrderDraft, 'direction' | 'type'>;
const isSameKind = (one: OrderKind, other: OrderKind) =>
  one.direction === other.direction && one.type === other.type;

/** How long an order without an answer keeps the ticket from a second one in the same instrument. */
const SECOND_ORDER_MS = 10_000;

/** Composes a market, limit or stop order in the active instrument, up to its confirmation. */
@Component({
  selector: 'kx-order-new',
  imports: [
    DecimalPipe,
    DetailComponent,
    DirectionPipe,
    IconButtonComponent,
    NotificationComponent,
    OrderFieldsComponent,
    OrderTicketComponent,
    ProcessingActionDirective,
    TradeButtonComponent,
    TranslatePipe,
  ],
  templateUrl: './order-new.component.html',
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  providers: [
    OrderService,
    TradingBlockService,
    { provide: OrderFormBase, useExisting: forwardRef(() => OrderNewComponent) },
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderNewComponent extends OrderFormBase {
  protected readonly icons = inject(COMMON_ICONS);
  private readonly router = inject(Router);
  private readonly modals = inject(ModalService);
  private readonly orderModals = inject(OrderModalService);
  private readonly blocks = inject(TradingBlockService);
  private readonly ready$ = inject(CoreStoreService).onceReady$;
  private readonly askWhenReady = askWhenReady();
  private readonly sender = inject(Sender);

  protected readonly sides = ['sell', 'buy'] as const;
  protected readonly amountDigits = computed(() => this.draft().account?.currencyDigits || 2);

  /** False while the form still holds another instrument than the active one. */
  private readonly isFilled$ = new BehaviorSubject(false);
  protected readonly isFilled = toSignal(this.isFilled$);
  protected readonly block = signal<TradingBlock | undefined>(undefined);
  /** What a block has switched off comes back when it ends: the client counts on his stop loss. */
  private liftedLevels: Pick<OrderPatch, LevelName> = {};
  private readonly hasNoAccount = this.store.selectSignal(selectHasNoAccount);
  private readonly noAccount: NotificationModel = {
    severity: 'warn',
    text: 'accounts.none.text',
    actions: [{ actionText: 'accounts.modal.create-new-acc', action: () => this.openAccounts() }],
  };
  protected readonly notice = computed(() => {
    if (this.hasNoAccount()) return this.noAccount;
    return this.block()?.notice ?? this.calculationError();
  });
  protected readonly isClosedForGood = computed(
    () => !!(this.block()?.notice && this.block()?.reason.forever),
  );
  /** When the last order in this instrument was sent, while it has no answer. */
  protected readonly sentAt = computed(() => {
    const { underWay } = this.sender;
    return underWay().get(orderSubject(this.draft().instrumentFeed?.instrument.symbol));
  });
  /** The same once the client has been kept waiting for long enough. */
  private readonly overdue = toSignal(
    toObservable(this.sentAt).pipe(
      switchMap((sentAt) => timer((sentAt ?? 0) + SECOND_ORDER_MS - Date.now()).pipe(map(() => sentAt))),
    ),
  );
  /** The order goes to the account that it shows, never to one that the client is leaving. */
  private readonly settledAccountId = this.store.selectSignal(selectSettledAccountId);
  protected readonly canPlace = computed(() => {
    const { type, direction, prices, account } = this.draft();
    const hasPrice = type !== 'market' || prices[direction] !== null;
    const isSettled = !!account && account.id === this.settledAccountId();
    const isFree = this.sentAt() === this.overdue();
    return !!this.isFilled() && hasPrice && isSettled && isFree && this.state().isValid && !this.block();
  });
  protected readonly hasPlacingFailed = signal(false);
  /** Tells that the market has passed the order's price before the client has typed one. */
  private readonly priceOvertaken$ = toObservable(
    computed(() => !!this.state().errors.price && this.orderForm.controls.price.controls.val.pristine),
  ).pipe(filter(Boolean));

  constructor() {
    super();
    silenceToasts();
    void inject(ANALYTICS).logScreenView('order_form');
    this.orderService.symbolFeedPair$
      .pipe(
        tap(() => this.isFilled$.next(false)),
        switchMap((pair) => merge(this.listenTradingForbidden(pair), this.listenOrderTrading(pair))),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /**
   * The last word is a fresh calculation: the client may have typed a moment ago. A change after the tap calls it
   * off.
   */
  protected readonly placeOrder = () => {
    this.hasPlacingFailed.set(false);
    this.renewExpirations();
    return this.askWhenReady(() => this.recalculateFields()).pipe(
      takeUntil(merge(this.orderForm.valueChanges, this.orderService.symbolFeedPair$.pipe(skip(1)))),
      filter(() => this.canPlace()),
      switchMap(({ orderMargin }) => {
        const draft = this.draft();
        const request = getNewOrderReq(draft, this.instrumentDigits(), this.expirationTimes());
        if (!request) throw new Error('Malformed Request Object');
        this.logger.info('OrderForm: trading in progress = true');
        // whole steps of the volume may take less than the amount that was typed
        const amount = { ...draft.amount, val: fieldText(orderMargin) ?? draft.amount.val };
        return this.orderModals.showNewOrderModal(request, { ...draft, amount }, () => this.costs.next());
      }),
      catchError((error: unknown) => {
        this.logger.error(failureText(error));
        this.hasPlacingFailed.set(true);
        return EMPTY;
      }),
      takeUntilDestroyed(this.destroyRef),
    );
  };

  protected readonly showCostModal = () => {
    const draft = this.draft();
    return this.ready$.pipe(
      switchMap(() => this.orderService.getNewOrderCostInfo(costRequest(draft, this.instrumentDigits()))),
      map((cost) => ({
        direction: draft.direction,
        markup: cost?.halfMarkup?.value ?? NaN,
        interest: cost?.interest?.value ?? NaN,
        conversion: cost?.oPCR?.value,
        accountCurrency: draft.account?.currency ?? '',
        instrumentCurrency: draft.instrumentFeed?.instrument.currencyProfit ?? '',
      })),
      switchMap((data) => this.modals.showCostModal({ props: { data } })),
      takeUntilDestroyed(this.destroyRef),
    );
  };

  protected readonly showAmountLabelHelp = () =>
    this.modals.showInfoModal({
      props: { info: { descriptionText: 'orders.amount_label.tooltip', descriptionColor: 'medium' } },
    });

  /** The order's price follows the market until the client has typed one. */
  protected recalculate(): Observable<unknown> {
    const { type, direction, price } = this.draft();
    if (this.orderForm.controls.price.controls.val.pristine && price.quote) {
      this.write({
        price: { val: calculateNewOrderPrice(type, direction, price.minStep ?? 0, price.quote) },
      });
    }
    return this.recalculateFields();
  }

  private listenOrderTrading(pair: InstrumentFeed): Observable<unknown> {
    return this.store.pipe(
      selectOnce(selectCurrentAccount),
      switchMap((account) =>
        this.follow(pair, (market) => {
          const volume$ = this.updateForm(market, account);
          return merge(this.accountChanges(), volume$, this.kindChanges(), this.priceOvertaken$);
        }),
      ),
    );
  }

  /** Returns the change that a late rule makes to the volume. */
  private updateForm(market: Market, account: Account): Observable<unknown> {
    const { instrument, quote, rule } = market;
    const symbol = instrument.symbol ?? '';
    const saved = this.store.selectSignal(selectSavedVolume({ instrument: symbol }))();
    const volume = fieldText(saved || getInitialVolume(instrument, rule));
    this.fillMarket(market, account);
    this.write({
      direction: 'buy',
      type: 'market',
      price: { val: calculateNewOrderPrice('market', 'buy', instrument.tickSize ?? 0, quote) },
      volume: { val: volume },
    });
    // the price of a level means nothing in another instrument
    for (const level of levelNames) {
      this.toggleLevel(level, this.draft()[level].checkbox);
      if (this.liftedLevels[level]) this.liftedLevels[level] = { checkbox: true };
    }
    this.isFilled$.next(true);

    if (saved || rule) return EMPTY;
    return this.store.pipe(
      selectOnce(selectInstrumentRule({ symbol })),
      filter(() => this.draft().volume.val === volume),
      tap((late) => this.write({ volume: { val: fieldText(getInitialVolume(instrument, late)) } })),
    );
  }

  private kindChanges(): Observable<unknown> {
    return this.orderForm.valueChanges.pipe(
      map(() => this.draft()),
      startWith(this.draft()),
      distinctUntilChanged(isSameKind),
      // until the new costs are there, the button names the side alone
      tap(() => this.write({ buttonDetails: buttonDetails(this.draft()) })),
      skip(1),
    );
  }

  /** The order goes to the account that is the current one now, and what was worked out for the last one is gone. */
  private accountChanges(): Observable<unknown> {
    return this.store.select(selectCurrentAccount).pipe(
      filter(Boolean),
      filter(({ id }) => id !== this.draft().account?.id),
      tap((account) => {
        const { capture, amount } = this.draft();
        const val = capture.lastVisited === 'amount' ? amount.val : null;
        this.orderForm.controls.amount.reset({ val, ccy: account.currency }, { emitEvent: false });
        this.write({ account, margin: null, cost: null, buttonDetails: { secondaryText: null } });
      }),
    );
  }

  private listenTradingForbidden({ symbol }: InstrumentFeed): Observable<unknown> {
    return merge(this.isFilled$, this.orderForm.valueChanges).pipe(
      // the form begins each instrument with a buy at the market
      map(() => (this.isFilled$.value ? this.draft() : ({ direction: 'buy', type: 'market' } as const))),
      distinctUntilChanged(isSameKind),
      switchMap(({ direction, type }) => this.blocks.blockOf({ symbol, direction, orderType: type })),
      tap((block) => {
        this.block.set(block);
        // a pause empties the rules too, and must not take the stop loss along
        if (block?.isCertain) this.liftLevels();
        else if (!block) this.restoreLevels();
      }),
    );
  }

  private openAccounts(): void {
    void this.router.navigateByUrl(AppRoutes.ACCOUNTS);
  }

  private liftLevels(): void {
    for (const level of levelNames) {
      const held = this.draft()[level];
      if (!held.checkbox) continue;
      this.liftedLevels[level] = held;
      this.toggleLevel(level, false);
    }
  }

  private restoreLevels(): void {
    this.write(this.liftedLevels);
    this.liftedLevels = {};
  }
}
