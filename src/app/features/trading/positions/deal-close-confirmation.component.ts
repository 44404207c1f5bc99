/*
 * Shows the figures of a position about to be closed, sends the closing and deals with its
 * outcome. The figures follow the store's copy of the deal through `current`, while `isLive` and
 * `lastLive` record how fresh they are, which goes along with the request. `confirm` then has
 * three ends: a refusal replaces the dialog with an error, an unclear outcome leaves it open with
 * a text, and success dismisses it and goes to the positions. Two effects keep the times and
 * statuses that `confirm` needs later.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  linkedSignal,
  type OnInit,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { ConnectionStatus } from '@core/state/connection-status';
import { selectConnectionStatus } from '@core/state/selectors';
import type { Instrument } from '@sdk/instruments/instrument';
import { dealClosed } from '@store/positions/actions';
import type { DealModel } from '@store/positions/deal-model';
import { selectDealById, selectPositionsError } from '@store/positions/selectors';
import { Sender, injectSendOnce } from '@ui/actions/send-once';
import { DetailComponent } from '@ui/lists/detail.component';
import { injectOwnModal } from '@ui/modal/own-modal';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { TonePipe } from '@ui/numbers/tone.pipe';
import type { ToastData } from '@ui/toast/toast-data';
import { positionsRoute } from '../common/portfolio-paths';
import { TradeButtonComponent } from '../common/trade-button.component';
import { TradeDialogComponent } from '../common/trade-dialog.component';
import { TradeErrorComponent } from '../common/trade-error.component';
import { DealStateService } from './deal-state.service';

/** Shows what closing a position brings, and closes it. */
@Component({
  selector: 'kx-deal-close-confirmation',
  imports: [
    DecimalPipe,
    DetailComponent,
    TonePipe,
    TradeButtonComponent,
    TradeDialogComponent,
    TradeErrorComponent,
    TranslatePipe,
  ],
  template: `
    @if (error(); as notice) {
      <kx-deal-update-error [error]="notice" [instrument]="instrument()" />
    } @else {
      @let info = current().priceInfo;
      @let profit = info.netProfit?.value ?? 0;
      <kx-trade-dialog closable [instrument]="instrument()">
        <h2 class="pb-1 text-xl">{{ 'positions.close.title' | translate }}</h2>
        <kx-detail label="orders.dialog.volume">{{ current().volume | kxDecimal }}</kx-detail>
        <kx-detail label="positions.dialog.profitLoss">
          <span class="font-semibold" [class]="profit | kxTone">
            {{ profit | kxDecimal: 2 }} {{ info.ccy }}
          </span>
        </kx-detail>
        @if (conversionValue(); as rate) {
          <kx-detail [label]="('positions.dialog.conversion' | translate) + ' (' + pair().join('/') + ')'">
            {{ rate | kxDecimal }}
          </kx-detail>
        }
        <kx-detail label="orders.dialog.cost"
          >{{ info.cost?.value ?? 0 | kxDecimal: 2 }} {{ info.ccy }}</kx-detail
        >
        <kx-trade-button actions [action]="confirm" [failure]="failure()" />
      </kx-trade-dialog>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealCloseConfirmationComponent implements OnInit {
  /**
   * The deal at opening. It gives the id to look up and stands in until the store yields a deal.
   */
  readonly deal = input.required<DealModel>();
  readonly instrument = input.required<Instrument>();

  private readonly dealStateService = inject(DealStateService);
  private readonly ownModal = injectOwnModal();
  private readonly life = inject(DestroyRef);
  private readonly router = inject(Router);
  private readonly store = inject(Store);
  private readonly send = injectSendOnce();
  /**
   * A signal within a signal: the outer one changes with the `deal` input, the inner one with the
   * store. A new price therefore does not create another selector, but a reader has to call twice.
   */
  private readonly held = computed(() =>
    this.store.selectSignal(selectDealById({ dealId: this.deal().id ?? '' })),
  );

  /** It closes at the price of the moment, so the figures go on moving. While it is being loaded, they stand still. */
  protected readonly current = linkedSignal<DealModel | undefined, DealModel>({
    source: () => this.held()(),
    // The store's deal comes first, then the one last shown, then the input. If the deal vanishes
    // during a reload after a profit of 12, the dialog goes on showing 12 and does not jump back
    // to the figures at opening.
    computation: (held, before) => held ?? before?.value ?? this.deal(),
  });
  private readonly status = this.store.selectSignal(selectConnectionStatus);
  private readonly hasLoadFailed = this.store.selectSignal(selectPositionsError);
  /**
   * A ready connection isn't enough while the deal is still missing from the store. After a failed
   * load it is, even without the deal.
   */
  private readonly isLive = computed(
    () => this.status() === ConnectionStatus.Ready && (!!this.held()() || this.hasLoadFailed()),
  );
  /** When the figures last moved. The dialog may have opened after the line was lost. */
  private lastLive = inject(Sender).lostAt;
  /** The form below, which silences the toasts, leaves its screen once the position is being closed. */
  private isFormGone = false;
  /**
   * From the instrument's profit currency to the account's. The template joins the two with a
   * slash for the label of the rate.
   */
  protected readonly pair = computed(
    () => [this.instrument().currencyProfit, this.deal().accountCurrency] as const,
  );
  /**
   * The template leaves the row out while this is null, undefined or 0.
   */
  protected readonly conversionValue = signal<number | null | undefined>(null);
  protected readonly error = signal<ToastData | null>(null);
  /** Why the position may still be open, ready to show. */
  protected readonly failure = signal<string | null>(null);

  constructor() {
    // The cleanup runs when `isLive` changes or the dialog is destroyed, so `lastLive` gets the
    // moment at which the live time ended. While live it keeps its older value, which `confirm`
    // then doesn't use.
    effect((onCleanup) => {
      if (this.isLive()) onCleanup(() => (this.lastLive = Date.now()));
    });
    // 'closed' leaves the flag untouched, so it tells what came before: straight from 'open' to
    // 'closed' it stays false, but with another status in between it is true.
    effect(() => {
      const { status } = this.current();
      if (status !== 'closed') this.isFormGone = status !== 'open';
    });
  }

  /**
   * Required inputs can't be read in the constructor yet. There is no injection context here
   * either, hence the DestroyRef passed by hand. Pair and direction are read once, so later
   * changes to them are not followed.
   */
  ngOnInit(): void {
    this.dealStateService
      .followConversion(this.pair(), this.deal().direction)
      .pipe(takeUntilDestroyed(this.life))
      .subscribe((rate) => this.conversionValue.set(rate));
  }

  protected readonly confirm = async (): Promise<void> => {
    this.failure.set(null);
    // Built from the figures on screen at the press, not from the deal at opening.
    const closing = this.dealStateService.closeDeal(this.current());
    // `asOf` is left undefined while the figures are live; otherwise it tells when they last were.
    const outcome = await this.send({ ...closing, asOf: this.isLive() ? undefined : this.lastLive });
    // Without an outcome the dialog stays open, with the earlier failure already cleared.
    if (!outcome) return;
    // If the outcome has no toast, the error stays null and the dialog remains in view.
    if (outcome.state === 'refused') return this.error.set(closing.toast(outcome) ?? null);
    // The dialog stays, with the text handed to its button.
    if (outcome.state !== 'done') return this.failure.set(outcome.text);
    // its notification came before the answer, while the form silenced the toasts
    const deal = this.current();
    // `current` is read after the wait, so it includes a status that arrived in the meantime. Both
    // conditions are needed, or a closing could be announced too early or twice.
    if (deal.status === 'closed' && !this.isFormGone) this.store.dispatch(dealClosed({ deal }));
    // Noted before the dismissal, which takes time. If the address has changed by then, the user
    // is not pulled away to the positions.
    const screen = this.router.url;
    await this.ownModal()?.dismiss();
    if (this.router.url === screen) await this.router.navigate([positionsRoute]);
  };
}
