import { computed, DestroyRef, Directive, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import {
  catchError,
  combineLatest,
  debounceTime,
  defer,
  EMPTY,
  filter,
  map,
  merge,
  type Observable,
  Subject,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { selectOnce } from '@core/state/select-once';
import type { InstrumentFeed } from '@core/state/state';
import { dayjs } from '@core/text/dates';
import { LOGGER } from '@core/tokens';
import type { Account } from '@sdk/accounts/account';
import type { InstrumentRule } from '@sdk/accounts/instrument-rule';
import { type Direction, oppositeOf } from '@sdk/trading/enums';
import type { OrderForm } from '@sdk/trading/order-form';
import { selectIsCashAccount } from '@store/accounts/selectors';
import { selectHasLastPrices, selectInstrumentFeedPair } from '@store/feeds/selectors';
import { selectInstrumentRule } from '@store/instrument-rules/selectors';
import { selectClosableVolume } from '@store/orders/selectors';
import type { QuoteModel } from '@store/quotes/model';
import { QuoteHold } from '@store/quotes/quote-hold';
import { selectLastPrice, selectQuote } from '@store/quotes/selectors';
import type { NotificationModel } from '@ui/status/notification.component';
import type { LevelName } from '../../common/levels';
import type { OrderFormError } from '../../common/order-checks';
import { nettingVolumeValidator, validateOrderForm } from '../../common/order-form.validators';
import { formatToDigits } from '../../common/typed-numbers';
import { OrderExpiration, TpSlLockKind } from '../order-enums';
import { OrderService, type TradedInstrument } from '../order.service';
import { expirationTimes } from './expiration';
import {
  buttonDetails,
  calculatedFields,
  fieldText,
  levelNames,
  lockedLevel,
  typedNumber,
  volumeUnit,
} from './model';
import { createOrderForm, type OrderPatch } from './order-form';
import { calculationRequest } from './requests';

/** After the last change of a typed field. */
const TYPING_REST_MS = 250;
const quietly = { emitEvent: false };
const typedFields = ['volume', 'price', 'amount'] as const;

export type TypedField = (typeof typedFields)[number];

/** An instrument on its feed, as it stands now. */
export interface Market extends TradedInstrument {
  readonly quote: QuoteModel;
  /** Where the source reports trades. */
  readonly lastPrice: number | undefined;
  readonly rule: InstrumentRule | undefined;
}

/** The form that both order screens are built on: it follows the market, and has the server work out its cost. */
@Directive()
export abstract class OrderFormBase {
  protected readonly store = inject(Store);
  protected readonly logger = inject(LOGGER);
  protected readonly orderService = inject(OrderService);
  protected readonly destroyRef = inject(DestroyRef);
  private readonly quotes = new QuoteHold();

  readonly orderForm = createOrderForm();
  /** The form is written without events: the view knows it from here alone. */
  readonly state = signal(this.read());
  readonly draft = computed(() => this.state().draft);
  readonly instrumentDigits = computed(() => this.draft().price.quote?.digits || 2);
  readonly expirationTimes = signal(expirationTimes(dayjs()));
  readonly isCashAccount = toSignal(this.store.select(selectIsCashAccount));
  /** Until the next calculation succeeds. */
  private readonly hasCalculationFailed = signal(false);

  private market?: Market;
  /** Of each side, what an order the other way round would close. */
  private closable: Readonly<Record<Direction, number>> = { buy: 0, sell: 0 };
  /** What the client types is left alone. */
  protected readonly focused = signal<TypedField | LevelName | undefined>(undefined);
  /** Calls for a calculation, though nothing was typed. */
  protected readonly costs = new Subject<void>();
  /** A typed figure may be the cause, so the fields stay open. */
  private readonly unexpectedError: NotificationModel = {
    severity: 'warn',
    text: 'error.trading.13',
    actions: [{ actionText: 'utils.tryagain', action: () => this.costs.next() }],
  };
  protected readonly calculationError = computed(() =>
    this.hasCalculationFailed() ? this.unexpectedError : undefined,
  );

  constructor() {
    const form = this.orderForm;
    form.setValidators(validateOrderForm);
    form.controls.volume.controls.val.setAsyncValidators(nettingVolumeValidator(this.store, form));
    // A field leads from its first change on, not from its focus. Else a client who only looks into the
    // amount, which is rounded, would have the volume worked out anew from it.
    for (const lastVisited of ['volume', 'amount'] as const) {
      form.controls[lastVisited].controls.val.valueChanges
        .pipe(takeUntilDestroyed())
        .subscribe(() => form.controls.capture.setValue({ lastVisited }, quietly));
    }
    form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.refresh());
  }

  focusField(field: TypedField, hasFocus: boolean): void {
    this.focused.set(hasFocus ? field : undefined);
    if (!hasFocus) this.orderForm.controls[field].controls.val.markAsTouched();
    this.refresh();
  }

  /** From now on the level's price stays, and its distance follows the market. */
  focusLevel(level: LevelName, hasFocus: boolean): void {
    this.focused.set(hasFocus ? level : undefined);
    if (hasFocus) this.write({ [level]: { lastVisited: TpSlLockKind.VALUE } });
    else this.refresh();
  }

  /** It starts at the default distance. */
  toggleLevel(level: LevelName, checkbox: boolean): void {
    if (this.focused() === level) this.focused.set(undefined);
    this.orderForm.controls[level].reset({ checkbox }, quietly);
    this.refresh();
  }

  /** The day may have changed since the screen was opened. */
  renewExpirations(): void {
    this.expirationTimes.update((times) => ({
      ...expirationTimes(dayjs()),
      [OrderExpiration.CUSTOM]: times[OrderExpiration.CUSTOM],
    }));
  }

  /** `time` is the moment of a custom one. */
  updateExpiration(value: OrderExpiration, time?: number): void {
    if (time) this.expirationTimes.update((times) => ({ ...times, [value]: time }));
    this.write({ expiration: { checkbox: value !== OrderExpiration.GTC, value } });
  }

  pickVolume(volume: number): void {
    this.orderForm.controls.volume.controls.val.setValue(fieldText(volume));
  }

  /**
   * Keeps the form on an instrument: `fill` writes it once the market is known, and returns what else calls for a
   * calculation. Later prices touch only the two sides and the levels.
   */
  protected follow(pair: InstrumentFeed, fill: (market: Market) => Observable<unknown>): Observable<unknown> {
    const market$ = this.marketOf(pair);
    this.quotes.replace([pair]);
    return market$.pipe(
      take(1),
      switchMap((first) => {
        this.market = first;
        return merge(
          this.calculations(fill(first)),
          market$.pipe(tap((market) => this.updateQuotes(market))),
          this.closableChanges(pair),
        );
      }),
    );
  }

  /** What both screens take from the instrument and the account. */
  protected fillMarket({ instrument, feed, quote, rule }: Market, account: Account): void {
    const { minStep = null, minContracts = null, maxContracts = null } = rule ?? {};
    this.write({
      instrumentFeed: { instrument, feed },
      account,
      amount: { ccy: account.currency },
      price: { ccy: instrument.currencyProfit, minStep: instrument.tickSize, quote },
      volume: { contractName: volumeUnit(instrument), minStep, minContracts, maxContracts },
      margin: null,
      cost: null,
    });
  }

  /**
   * Has the server work out the cost, and the amount of the volume or the other way round. Silent with nothing to
   * ask.
   */
  protected recalculateFields(): Observable<OrderForm> {
    return defer(() => {
      const asked = this.draft();
      const request = calculationRequest(asked, this.instrumentDigits());
      const derived = asked.capture.lastVisited === 'volume' ? 'amount' : 'volume';
      if (!request) {
        const hasPrice = asked.type === 'market' || typedNumber(asked.price.val);
        if (hasPrice) this.write({ [derived]: { val: null }, buttonDetails: buttonDetails(asked) });
        return EMPTY;
      }
      return this.orderService.calculateOrderForm(request).pipe(
        tap((answer) => {
          const { controls } = this.orderForm;
          const control = controls[derived].controls.val;
          // the client may have gone on to type there meanwhile
          if (control.value === asked[derived].val || this.draft().capture.lastVisited !== derived) {
            control.setValue(
              fieldText(derived === 'amount' ? answer.orderMargin : answer.contracts),
              quietly,
            );
          }
          control.markAsTouched();
          controls.price.controls.val.markAsTouched();
          this.write(calculatedFields(asked, answer, !!this.isCashAccount()));
          this.hasCalculationFailed.set(false);
        }),
      );
    });
  }

  /** What a screen does around each calculation that a change calls for. */
  protected abstract recalculate(): Observable<unknown>;

  protected write(patch: OrderPatch): void {
    this.orderForm.patchValue(patch, quietly);
    this.refresh();
  }

  private marketOf(pair: InstrumentFeed): Observable<Market> {
    const traded$ = this.store.select(selectInstrumentFeedPair({ instrFeed: pair })).pipe(filter(Boolean));
    return combineLatest({
      traded: traded$,
      quote: this.store.select(selectQuote(pair)).pipe(filter(Boolean)),
      last: this.store.select(selectLastPrice(pair)),
      hasLastPrices: traded$.pipe(
        take(1),
        switchMap(({ instrument: { path } }) =>
          this.store.pipe(selectOnce(selectHasLastPrices({ ...pair, path }))),
        ),
      ),
      rule: this.store.select(selectInstrumentRule(pair)),
    }).pipe(
      map(({ traded, quote, last, hasLastPrices, rule }) => ({
        ...traded,
        quote,
        rule,
        lastPrice: hasLastPrices ? last?.decimalPrice : undefined,
      })),
    );
  }

  /** What may be closed is loaded after the form is filled, and again over each new connection. */
  private closableChanges({ symbol }: InstrumentFeed): Observable<unknown> {
    return combineLatest({
      buy: this.store.select(selectClosableVolume({ symbol, direction: 'buy' })),
      sell: this.store.select(selectClosableVolume({ symbol, direction: 'sell' })),
    }).pipe(
      tap((closable) => {
        this.closable = closable;
        this.refresh();
      }),
    );
  }

  /** Each new connection calls for one too: the line may have been lost with the last one. */
  private calculations(triggers: Observable<unknown>): Observable<unknown> {
    const typed = typedFields.map((field) =>
      this.orderForm.controls[field].controls.val.valueChanges.pipe(debounceTime(TYPING_REST_MS)),
    );
    const { connectionReady$, fundsChanges$ } = this.orderService;
    return merge(connectionReady$, fundsChanges$, this.costs, triggers, ...typed).pipe(
      switchMap(() =>
        this.recalculate().pipe(
          catchError((error: unknown) => {
            this.logger.error(failureText(error));
            this.hasCalculationFailed.set(true);
            return EMPTY;
          }),
        ),
      ),
    );
  }

  private updateQuotes(market: Market): void {
    const { instrument, feed, quote } = (this.market = market);
    this.write({
      instrumentFeed: { instrument, feed },
      prices: {
        sell: quote.decimalBid ? formatToDigits(quote.decimalBid, quote.digits) : null,
        buy: quote.decimalAsk ? formatToDigits(quote.decimalAsk, quote.digits) : null,
      },
      price: { quote },
    });
  }

  private updateLimits({ quote, lastPrice, instrument }: Market): void {
    const draft = this.orderForm.getRawValue();
    for (const level of levelNames) {
      const locked = lockedLevel(level, draft, { quote, lastPrice, tickSize: instrument.tickSize ?? 0 });
      if (!locked) continue;
      this.orderForm.controls[level].patchValue(
        level === this.focused() ? { pips: locked.pips } : locked,
        quietly,
      );
    }
  }

  private refresh(): void {
    if (this.market) this.updateLimits(this.market);
    const { direction, account } = this.orderForm.getRawValue();
    const closes = account?.nettingMode || this.isCashAccount();
    const closable = closes ? this.closable[oppositeOf(direction)] : 0;
    this.orderForm.controls.volume.patchValue({ closable }, quietly);
    // the netting check hangs on the volume, and depends on nearly all else
    this.orderForm.controls.volume.controls.val.updateValueAndValidity(quietly);
    this.state.set(this.read());
  }

  private read() {
    const { controls, valid } = this.orderForm;
    const errorOf = (field: TypedField): OrderFormError | undefined => {
      const { touched, errors } = controls[field].controls.val;
      return touched ? errors?.[field] : undefined;
    };
    return {
      draft: this.orderForm.getRawValue(),
      isValid: valid && !!this.market,
      errors: { price: errorOf('price'), volume: errorOf('volume'), amount: errorOf('amount') },
      isLevelInvalid: { takeProfit: controls.takeProfit.invalid, stopLoss: controls.stopLoss.invalid },
    };
  }
}
