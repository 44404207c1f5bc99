/*
 * Runs the form that edits the levels of an open position and starts its closing. Deal, instrument
 * and market are condensed into `terms`; a change of these or of a field runs `updateForm`, which
 * passes the terms to the three level forms and publishes one `view` for the template. Saving
 * builds its request from the same level forms and sends it, then leaves for the positions list or
 * shows the error. While a request is under way, the levels don't follow the deal.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Capacitor } from '@capacitor/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { createSelector, Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { merge } from 'rxjs';
import { TradingRestriction } from '@sdk/accounts/instrument-rule';
import type { Instrument } from '@sdk/instruments/instrument';
import { tickSizeDigits } from '@sdk/instruments/tick-size';
import { Deal } from '@sdk/trading/deal';
import { selectHasLastPrices } from '@store/feeds/selectors';
import { selectInstrumentRule } from '@store/instrument-rules/selectors';
import type { DealModel } from '@store/positions/deal-model';
import { selectLastPrice } from '@store/quotes/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { injectSendOnce } from '@ui/actions/send-once';
import { ToastService } from '@ui/toast/toast.service';
import { NumberFieldComponent } from '../../common/number-field.component';
import { positionsRoute } from '../../common/portfolio-paths';
import { TradeButtonComponent } from '../../common/trade-button.component';
import { DealModalService } from '../deal-modal.service';
import { DealStateService } from '../deal-state.service';
import { LevelForm } from './level-form';
import { LastVisitedField, type LevelTerms } from './model';

/**
 * Also replaces a computed 0, because both places that use it fall back with `||`.
 */
const DEFAULT_DIGITS = 2;

/**
 * Joins three parts of the store into one value. `lastPrice` is undefined unless the feed has last
 * prices for the instrument's path, and the terms then use the closing price.
 */
const selectMarket = ({ symbol, path }: Instrument, feedId: number) =>
  createSelector(
    selectInstrumentRule({ symbol: symbol ?? '' }),
    selectHasLastPrices({ feedId, path }),
    selectLastPrice({ symbol, feedId }),
    (rule, hasLastPrices, last) => ({
      isForbidden: rule?.tradingRestrictions === TradingRestriction.Disable,
      lastPrice: hasLastPrices ? last?.decimalPrice : undefined,
    }),
  );

/**
 * Sets take profit, stop loss and trailing stop of an open position, and closes it. Content marked `top` stands
 * above the levels, `center` below them and `bottom` after the buttons.
 */
@Component({
  selector: 'kx-deal-form',
  imports: [
    IonButton,
    IonToggle,
    NumberFieldComponent,
    ProcessingActionDirective,
    TradeButtonComponent,
    TranslatePipe,
  ],
  templateUrl: './deal-form.component.html',
  host: { class: 'flex flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealFormComponent {
  readonly deal = input.required<DealModel>();
  readonly instrument = input.required<Instrument>();

  private readonly dealStateService = inject(DealStateService);
  private readonly modalService = inject(DealModalService);
  private readonly life = inject(DestroyRef);
  private readonly router = inject(Router);
  private readonly store = inject(Store);
  private readonly send = injectSendOnce();

  /** By the field of the deal that each of them sets. */
  private readonly levels = [
    ['takeProfit', new LevelForm('takeProfit', 'positions.dialog.tp')],
    ['stopLoss', new LevelForm('stopLoss', 'positions.dialog.sl')],
    ['trail', new LevelForm('trailingStop', 'positions.dialog.ts')],
  ] as const;
  /**
   * True from just before sending until the outcome. It is a plain field, so changing it updates
   * nothing by itself.
   */
  private isSending = false;

  private readonly feedId = computed(() => this.deal().feedId ?? -1);
  /**
   * Holds a signal inside a signal, since the selector itself depends on the inputs; `market`
   * unwraps it. Reading the feed through its own computed keeps price changes of the deal from
   * building a new selector each time.
   */
  private readonly selectedMarket = computed(() =>
    this.store.selectSignal(selectMarket(this.instrument(), this.feedId())),
  );
  private readonly market = computed(() => this.selectedMarket()());

  protected readonly Field = LastVisitedField;
  /** The number pad of iOS has no minus. */
  protected readonly amountKeyboard = Capacitor.getPlatform() === 'ios' ? 'text' : 'numeric';
  protected readonly priceDigits = computed(
    () => tickSizeDigits(this.instrument().tickSize) || DEFAULT_DIGITS,
  );
  /**
   * Negative digits are raised to 0, and 0 becomes the default: -1 gives 2, while 3 stays 3.
   */
  protected readonly accCurDigits = computed(
    () => Math.max(this.deal().netProfit?.digits ?? 0, 0) || DEFAULT_DIGITS,
  );
  protected readonly dealEditable = computed(() => !this.deal().editProtected);
  protected readonly isForbidden = computed(() => this.market().isForbidden);
  protected readonly tradingDisabled = computed(() => !this.dealEditable() || this.isForbidden());
  /**
   * Holds until the first update with terms. A position without a price keeps showing this
   * untouched state.
   */
  protected readonly view = signal({
    levels: this.levels.map(([, level]) => level.view()),
    isValid: true,
    formChanged: false,
  });

  /** Null while the position has no price. */
  private readonly terms = computed((): LevelTerms | null => {
    const { direction, openPrice, closePrice, volume, profitCR, oPCR, isMVBasedProfit } = this.deal();
    // Levels can't be worked out without a price. Null makes both `updateForm` and `updateDeal`
    // return early.
    if (!closePrice) return null;
    // The bases differ: take profit starts from the closing price, stop loss from the last price
    // if there is one. With 1.1050 and 1.1047 they are 1.1050 and 1.1047; with a last price of 0
    // or none, both are 1.1050. The opening rate differs from the current one only where
    // `isMVBasedProfit` is set and `oPCR` is there.
    return {
      direction: direction ?? 'buy',
      openPrice: openPrice?.value ?? 0,
      volume: volume ?? 0,
      rate: profitCR ?? 1,
      openRate: (isMVBasedProfit ? oPCR : profitCR) ?? 1,
      bases: { takeProfit: closePrice.value, stopLoss: this.market().lastPrice || closePrice.value },
      tickSize: this.instrument().tickSize ?? 1,
      priceDigits: this.priceDigits(),
      accCurDigits: this.accCurDigits(),
    };
  });

  constructor() {
    const toasts = inject(ToastService);
    toasts.SilentToast = true;
    // The flag outlives the form, so it has to be cleared here for a client who leaves without
    // closing the position.
    this.life.onDestroy(() => (toasts.SilentToast = false));
    // Only `terms` is tracked. The update also reads the deal and writes `view`, which must not
    // become dependencies of the effect. A changed deal still gets here, as it produces a new
    // terms object while it has a price.
    effect(() => {
      this.terms();
      untracked(() => this.updateForm());
    });
    // Covers typing, which leaves `terms` as they are and so wouldn't run the effect.
    merge(...this.levels.map(([, { group }]) => group.valueChanges))
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.updateForm());
  }

  protected readonly closeDeal = () =>
    this.modalService.showCloseConfirmationModal({
      props: { deal: this.deal(), instrument: this.instrument() },
    });

  protected readonly updateDeal = async (): Promise<void> => {
    const terms = this.terms();
    if (!terms || !this.view().isValid) return;
    const instrument = this.instrument();
    // Built before anything is awaited, so it holds the levels as they stand at this moment,
    // whatever the prices do next.
    const change = this.dealStateService.updateDeal(this.prepareEditDealRequest(terms));
    // From here a deal that changes in the store no longer reaches the fields, so what was sent
    // isn't replaced before its outcome is known.
    this.isSending = true;
    const outcome = await this.send(change);
    this.isSending = false;
    // Without an outcome there is nothing to report, and the form stays open.
    if (!outcome) return;
    if (outcome.state === 'done') {
      await this.router.navigate([positionsRoute]);
      return;
    }
    // Lets the levels follow the deal again, including changes that came while the request was
    // under way.
    this.updateForm();
    const props = { instrument, error: change.toast(outcome) };
    this.modalService.showErrorConfirmationModal({ props }).subscribe();
  };

  /**
   * Moving the focus changes no value, so the form has to be updated by hand after the level has
   * noted the visit.
   */
  protected visit(level: LevelForm, field: LastVisitedField, hasFocus: boolean): void {
    level.visit(field, hasFocus);
    this.updateForm();
  }

  /**
   * Each level first follows the deal and is then updated with the terms. Without terms the last
   * view stays.
   */
  private updateForm(): void {
    const terms = this.terms();
    if (!terms) return;
    for (const [field, level] of this.levels) {
      // the notification of a change may come before its answer
      if (!this.isSending) level.follow(this.deal()[field], this.dealEditable(), terms);
      level.update(terms);
    }
    // Read after the loop, so that texts, validity and the changed mark all belong to the same
    // terms. One invalid level makes the whole form invalid.
    const levels = this.levels.map(([, level]) => level);
    this.view.set({
      levels: levels.map((level) => level.view(terms)),
      isValid: levels.every(({ group }) => group.valid),
      formChanged: levels.some((level) => level.isChanged(terms)),
    });
  }

  /** Names all levels: the server removes one that is left out. */
  private prepareEditDealRequest(terms: LevelTerms): Deal {
    const deal = this.deal();
    // The spread makes a shallow copy, so setting the levels doesn't write into the deal's own
    // backing object.
    const request = new Deal({ ...deal.backingObject });
    for (const [field, level] of this.levels) request[field] = level.value(deal[field], terms);
    return request;
  }
}
