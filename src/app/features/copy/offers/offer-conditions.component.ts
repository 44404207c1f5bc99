/*
 * Shows an offer's conditions and reports changes without keeping the offer itself. Data goes in a
 * circle: a choice or a typed deposit is emitted as a partial offer, the host merges it and hands
 * the whole back, and an effect copies that into the form silently. The form serves for checking
 * and for showing errors. Hosts call validate before they save or move on.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  output,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { injectFormCheck } from '@core/forms/form-check';
import { answerOf } from '@core/network/answer-of';
import { CopyTradeOfferScheme } from '@sdk/trading/enums';
import { selectAccounts } from '@store/accounts/selectors';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { WheelOffDirective } from '@ui/forms/wheel-off.directive';
import { ModalService } from '@ui/modal/modal.service';
import { LatinDigitsDirective } from '@ui/number-field/latin-digits.directive';
import { selectRealAccounts } from '../applicable-accounts.service';
import { CopyModalService } from '../copy-modal.service';
import { TermsToggleComponent } from '../dialog/terms-toggle.component';
import { ChoiceFieldComponent } from './choice-field.component';
import { type ConditionName, type OfferFormData, noCommission, usualFee } from './offer';
import { asksForTerms, conditionsRules, periods, rates, schemes } from './offer-rules';

const number = () => new FormControl<number | null>(null);

/** An offer's commission and what it asks of followers, as far as its flags say. The host keeps the offer. */
@Component({
  selector: 'kx-copy-trader-offer-conditions',
  imports: [
    ChoiceFieldComponent,
    FieldErrorComponent,
    IonInput,
    LatinDigitsDirective,
    ReactiveFormsModule,
    TermsToggleComponent,
    TranslatePipe,
    WheelOffDirective,
  ],
  templateUrl: './offer-conditions.component.html',
  host: { class: 'flex flex-col gap-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OfferConditionsComponent {
  readonly offer = input.required<OfferFormData>();
  /** What has changed, to be merged into the offer. */
  readonly detailsUpdated = output<OfferFormData>();

  private readonly store = inject(Store);
  private readonly modals = inject(ModalService);
  private readonly copyModalService = inject(CopyModalService);
  private readonly check = injectFormCheck();
  private readonly accounts = this.store.selectSignal(selectAccounts);
  private readonly commissionAccounts = this.store.selectSignal(selectRealAccounts);

  /**
   * The satisfies clause demands a control for each ConditionName, yet keeps the exact control
   * types for the group below.
   */
  private readonly conditions = {
    scheme: number(),
    commissionType: number(),
    commissionRate: number(),
    period: number(),
    commissionAccountId: number(),
    minDeposit: number(),
  } satisfies Record<ConditionName, unknown>;
  protected readonly offerDetailsForm = new FormGroup({
    ...this.conditions,
    flagConfirmingTerms: new FormControl(false, { nonNullable: true }),
  });
  /**
   * A control's errors are not a signal. This one changes with each form event, so whatever reads
   * it is worked out again when errors may have changed.
   */
  private readonly formEvent = toSignal(this.offerDetailsForm.events);

  protected readonly hasCommission = computed(
    () => this.offer().scheme !== CopyTradeOfferScheme.NoCommission,
  );
  protected readonly isPerformanceFee = computed(
    () => this.offer().scheme === CopyTradeOfferScheme.PerformanceFee,
  );
  protected readonly asksForTerms = computed(() => asksForTerms(this.offer()));

  constructor() {
    effect(() => {
      const offer = this.offer();
      // Run untracked, so that the offer stays the effect's one dependency whatever is read while
      // the controls are set.
      untracked(() => this.refill(offer));
    });
    const { minDeposit, flagConfirmingTerms } = this.offerDetailsForm.controls;
    // A refill is set with events off, so the host's own deposit does not come back to it through
    // here.
    minDeposit.valueChanges
      .pipe(takeUntilDestroyed())
      .subscribe((minDeposit) => this.detailsUpdated.emit({ minDeposit }));
    // The toggle's value stays in this form. The empty change just tells the host that something
    // was touched.
    flagConfirmingTerms.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.detailsUpdated.emit({}));
  }

  validate(): boolean {
    // Effects run some time after a signal changes, so the controls may lag behind the offer.
    // Refilling first makes the check see the current values.
    this.refill(this.offer());
    return this.check(this.offerDetailsForm, conditionsRules(this.offer()));
  }

  protected errorOf(name: ConditionName | 'flagConfirmingTerms'): string | undefined {
    // Reading formEvent makes the view depend on the form's events. Before the first event the
    // result is undefined.
    return this.formEvent() && this.offerDetailsForm.controls[name].errors?.['incorrect'];
  }

  protected readonly chooseScheme = async () => {
    // These errors belong to the old scheme. They go before the list opens, and pick clears the
    // scheme's own.
    this.forgive('commissionRate', 'period', 'commissionAccountId');
    const scheme = await this.pick(
      'scheme',
      schemes,
      (value) => `tandix.strategy.commission-scheme.${value}`,
    );
    // Compared with undefined and not tested for truth, so a scheme numbered 0 would still count
    // as chosen.
    if (scheme === undefined) return;
    const isFee = scheme === CopyTradeOfferScheme.PerformanceFee;
    // whichever account is the current one by now
    const account = isFee ? this.accounts().get(this.offer().traderId ?? 0) : undefined;
    // The account's id and name are sent even when undefined, so that the host's spread overwrites
    // the old ones. Going from a fee paid to account 7 to no commission sends an undefined id, and
    // the merged offer loses the 7.
    this.detailsUpdated.emit({
      ...(isFee ? usualFee : noCommission),
      commissionAccountId: account?.id,
      commissionAccountName: account?.name,
    });
  };

  protected readonly choosePeriod = async () => {
    const period = await this.pick(
      'period',
      periods,
      (value) => `tandix.strategy.commission-period.${value}`,
    );
    if (period) this.detailsUpdated.emit({ period });
  };

  protected readonly chooseRate = async () => {
    const commissionRate = await this.pick('commissionRate', rates, (value) => `${value}%`);
    if (commissionRate) this.detailsUpdated.emit({ commissionRate });
  };

  protected readonly chooseAccount = async () => {
    this.forgive('commissionAccountId');
    const account = await firstValueFrom(
      this.copyModalService.showCommissionAccountsModal(this.commissionAccounts() ?? []),
    );
    // A sheet closed without a choice leaves the account as it was.
    if (account)
      this.detailsUpdated.emit({ commissionAccountId: account.id, commissionAccountName: account.name });
  };

  /** Gives nothing when the list is closed, or what is set is chosen again. */
  private async pick(name: ConditionName, values: readonly number[], labelOf: (value: number) => string) {
    this.forgive(name);
    const items = values.map((value) => ({ id: value, value, text: { label: labelOf(value) } }));
    const picked = await answerOf(this.modals.pick(items));
    // Choosing the same value again must count as no change. Otherwise picking the fee scheme
    // twice would put the trader's own account back in place of a commission account chosen since.
    return picked === this.offer()[name] ? undefined : picked;
  }

  private forgive(...names: ConditionName[]): void {
    for (const name of names) this.conditions[name].setErrors(null);
  }

  private refill(offer: OfferFormData): void {
    for (const [name, control] of Object.entries(this.conditions)) {
      // An absent field becomes null, the empty value of these controls, so the comparison below
      // does not take undefined and null for a change.
      const value = offer[name as ConditionName] ?? null;
      // Equal values are skipped because setValue validates anew, which would wipe errors that
      // were set from outside.
      if (control.value !== value) control.setValue(value, { emitEvent: false });
    }
  }
}
