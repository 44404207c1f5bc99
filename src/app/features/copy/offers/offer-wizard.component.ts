/*
 * Leads through three steps that share one offer, then publishes it. The form of a step is fed
 * from the offer and merges its changes back, so going back and forth keeps what was entered.
 * Moving on requires the shown form to be valid; in the last step it starts the sending, first of
 * the account and then of the offer. After success the dialog stays for a moment and closes
 * itself. While the account can't provide signals, confirming is disabled and an alert lets the
 * user change the account.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { switchMap, timer } from 'rxjs';
import { TandixBlockReason } from '@store/copy/model';
import { APPLICABLE_ACCOUNTS, ApplicableAccountsService } from '../applicable-accounts.service';
import { CopyActionService } from '../copy-action.service';
import { type Saved, Saving } from '../dialog/saving';
import { SavingDialogComponent } from '../dialog/saving-dialog.component';
import { TraderAlertComponent } from '../trader/trader-alert.component';
import type { OfferFormData, OfferResult } from './offer';
import { OfferConditionsComponent } from './offer-conditions.component';
import { OfferDetailsComponent } from './offer-details.component';
import { OfferFlows } from './offer-flows.service';

/** Each with the fields that its form shows. */
const steps: readonly { heading: string; flags: OfferFormData }[] = [
  { heading: 'tandix.strategy.new.first-step-header', flags: {} },
  {
    heading: 'tandix.strategy.new.second-step-header',
    flags: {
      schemeRequired: true,
      commissionRateRequired: true,
      periodRequired: true,
      commissionAccountIdRequired: true,
      commissionAccountIdDisabled: true,
    },
  },
  {
    heading: 'tandix.strategy.new.third-step-header',
    flags: {
      minDepositRequired: true,
      subscriptionConfirmationRequired: true,
      copyTradeAgreedRequired: true,
    },
  },
];

/** How long the wizard stands after it has saved. */
const PUBLISHING = 3000;

/** Publishes a strategy in three steps. */
@Component({
  selector: 'kx-copy-offer',
  imports: [
    IonButton,
    OfferConditionsComponent,
    OfferDetailsComponent,
    SavingDialogComponent,
    TraderAlertComponent,
    TranslatePipe,
  ],
  template: `
    <kx-saving-dialog
      [confirmText]="isLast() ? 'utils.confirm' : 'tandix.strategy.new.next-step'"
      [disabled]="!offer().canProvideSignals"
      [heading]="heading()"
      [saving]="saving"
      (confirmed)="next()"
    >
      @if (!offer().canProvideSignals) {
        <kx-trader-alert
          [traderAlert]="blocked"
          [traderId]="offer().traderId ?? 0"
          [accountChanged]="onAccountChanged"
        />
      }
      <!-- each step gets a form of its own -->
      @for (shown of [step()]; track shown) {
        @if (shown) {
          <kx-copy-trader-offer-conditions #form [offer]="flagged()" (detailsUpdated)="merge($event)" />
        } @else {
          <kx-copy-trader-offer-details #form [data]="offer()" (detailsUpdated)="merge($event)" />
        }
      }
      @if (step()) {
        <ion-button
          below
          expand="block"
          fill="clear"
          [disabled]="saving.isBusy()"
          (click)="step.set(step() - 1)"
        >
          {{ 'tandix.strategy.new.previous-step' | translate }}
        </ion-button>
      }
    </kx-saving-dialog>
  `,
  providers: [
    {
      provide: APPLICABLE_ACCOUNTS,
      // Replaces the token's value for this component and what it contains, so that accounts fit
      // for an offer are the ones to choose from. The wrapper keeps the call a method call on the
      // service.
      useFactory: () => {
        const accounts = inject(ApplicableAccountsService);
        return { getApplicableAccounts: () => accounts.getOfferApplicableAccounts() };
      },
    },
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OfferWizardComponent {
  readonly offerFormData = input.required<OfferFormData>();
  readonly onSend = input.required<(saved: Saved<OfferResult>) => void>();

  protected readonly offer = linkedSignal(this.offerFormData);
  /**
   * Stays within 0 to 2: next stops at the last step, and the back button is drawn from 1 on. The
   * template takes 0 for the details form and any other step for the conditions, so the details
   * must remain first.
   */
  protected readonly step = signal(0);
  protected readonly isLast = computed(() => this.step() === steps.length - 1);
  protected readonly heading = computed(() => steps[this.step()]!.heading);
  /**
   * Lays the step's flags over a copy, not over the offer itself. Going back from the third step
   * to the second thus hides the minimum deposit again, while its value is kept.
   */
  protected readonly flagged = computed(() => ({ ...this.offer(), ...steps[this.step()]!.flags }));
  protected readonly blocked = TandixBlockReason.OFFERACCOUNTBLOCKED;
  protected readonly saving = new Saving(this.onSend);

  private readonly form = viewChild.required<{ validate(): boolean }>('form');
  private readonly actionService = inject(CopyActionService);
  private readonly flows = inject(OfferFlows);
  private readonly life = inject(DestroyRef);

  protected merge(change: OfferFormData): void {
    this.offer.update((offer) => ({ ...offer, ...change }));
    // Any change takes the notice away, even the empty one that the terms toggle sends.
    this.saving.notice.set(undefined);
  }

  protected readonly onAccountChanged = async (traderId: number): Promise<void> => {
    // Comes before the wait for the picture, so the alert goes and the button is enabled at once.
    this.merge({ traderId, canProvideSignals: true });
    const picture = await this.flows.pictureOf(traderId);
    // Works on the offer as it is after the wait, so what was typed meanwhile is not lost. Unlike
    // merge, it leaves the notice alone.
    this.offer.update((offer) => ({ ...offer, ...picture }));
  };

  protected next(): void {
    if (!this.form().validate()) return;
    if (this.isLast()) void this.confirm();
    else this.step.update((step) => step + 1);
  }

  private async confirm(): Promise<void> {
    const { actionService } = this;
    // One snapshot serves both requests and the result, so a later edit can't make them disagree.
    const offer = this.offer();
    // The offer's request starts once the account's has answered. If the first fails, the second
    // is not sent.
    const request = actionService
      .saveTraderAccount(offer)
      .pipe(switchMap(() => actionService.saveTraderOffer(offer)));
    // The agreement is recorded just for a user whose offer does not carry it yet; in other cases
    // the last function gives a falsy value. The last step's rules have demanded the toggle by
    // now, so true is what the user has confirmed.
    const isSaved = await this.saving.send(
      'tandix.menu.mystrategy',
      request,
      { result: offer.traderId },
      () =>
        !offer.copyTradeAgreed && offer.userId && actionService.updateUserTradeAgreement(offer.userId, true),
    );
    // After a failed send the wizard stays on the last step with the offer kept.
    if (!isSaved) return;
    // The DestroyRef is passed in because code after an await runs outside the injection context.
    // If the wizard is destroyed during the wait, the timer ends and close is not called.
    timer(PUBLISHING)
      .pipe(takeUntilDestroyed(this.life))
      .subscribe(() => this.saving.close());
  }
}
