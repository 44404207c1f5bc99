/*
 * Runs the form that opens a real account. A load starts when the connection is ready, on a retry,
 * or when the client changes the accounting model, kind, currency or leverage. Each reply
 * refreshes the lists on offer and is written back with form.take, which emits no value changes
 * and so doesn't start another load. confirm sends the form and hands a finished account to
 * AccountCreationService, while showFailure puts a refusal on the page, the form or single
 * controls. Field order matters, since later initialisers use earlier ones.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { type AbstractControl, ReactiveFormsModule } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { EMPTY, Subject, catchError, map, merge, switchMap, tap } from 'rxjs';
import { ANALYTICS, COMMON_ICONS, STATIC_URLS } from '@core/tokens';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { BrowserService } from '@shell/browser.service';
import { ConnectionAwareBase } from '@shell/lifecycle/connection-aware';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import type { Outcome } from '@ui/actions/send-once';
import { IonIcon } from '@ui/elements/ion-icon';
import { EnterDirective } from '@ui/forms/enter.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { InputWithModalListComponent } from '@ui/forms/input-with-modal-list.component';
import { failureNotice, globalErrorOf, showFieldErrors, showGlobalError } from '@ui/forms/server-errors';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { ModalService } from '@ui/modal/modal.service';
import { LatinDigitsDirective } from '@ui/number-field/latin-digits.directive';
import { RadioButtonModel } from '@ui/radio-group/radio-button.model';
import { RadioGroupComponent } from '@ui/radio-group/radio-group.component';
import { ScrollToDirective } from '@ui/scroll/scroll-to.directive';
import { ErrorComponent, type ErrorModel } from '@ui/status/error.component';
import { FormFieldErrors, GlobalError } from '@ui/status/form-errors';
import { LoaderComponent } from '@ui/status/loader.component';
import { NotificationComponent } from '@ui/status/notification.component';
import { BoldPipe } from '@ui/text/markup.pipes';
import { AccountKind, PositionAccountingModel } from '../account-types';
import { AccountCreationService } from './account-creation.service';
import { AccountOpeningService } from './account-opening.service';
import { AccountRealForm } from './account-real-form';
import { ACCOUNTS_CONFIG } from './accounts-config';
import { IskAgreementsComponent } from './isk-agreements.component';
import { type OpeningError, OpeningUnexpectedError } from './opening-errors';
import {
  type AccountPreset,
  type FormDetails,
  leverageKeyOf,
  presetValues,
  valuesForFirstDetails,
  valuesForKind,
  valuesForNewDetails,
} from './opening-form';
import { injectOpening } from './send-opening';

/** The form that opens a real account in the member area. Every choice asks the server what else is on offer. */
@Component({
  selector: 'kx-account-real',
  imports: [
    BoldPipe,
    BusyLabelComponent,
    EnterDirective,
    ErrorComponent,
    FieldErrorComponent,
    IconButtonComponent,
    InputWithModalListComponent,
    IonButton,
    IonCheckbox,
    IonIcon,
    IonInput,
    IskAgreementsComponent,
    LatinDigitsDirective,
    LoaderComponent,
    NotificationComponent,
    ProcessingActionDirective,
    RadioGroupComponent,
    ReactiveFormsModule,
    ScrollToDirective,
    TranslatePipe,
  ],
  templateUrl: './account-real.component.html',
  host: { class: 'flex flex-1 flex-col gap-5' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountRealComponent extends ConnectionAwareBase {
  /**
   * Read once, in ngOnInit; a later change of the input doesn't reach the form.
   */
  readonly formData = input<AccountPreset>();

  private readonly accountOpeningService = inject(AccountOpeningService);
  private readonly creation = inject(AccountCreationService);
  private readonly config = inject(ACCOUNTS_CONFIG);
  private readonly analytics = inject(ANALYTICS);
  private readonly translations = inject(TranslateService);
  private readonly browser = inject(BrowserService);
  private readonly modals = inject(ModalService);
  private readonly route = inject(ActivatedRoute);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly cyDomain = inject(STATIC_URLS).vexoDomainURL['CY'] ?? '';

  protected readonly form = new AccountRealForm();
  /** A new object with every change of the form, of its errors too. */
  protected readonly value = toSignal(this.form.events.pipe(map(() => this.form.getRawValue())), {
    initialValue: this.form.getRawValue(),
  });
  /**
   * The value is always an object, so the && only makes the signal depend on it. globalErrorOf
   * reads the form, which isn't a signal, and would otherwise never be asked again.
   */
  protected readonly globalError = computed(() => this.value() && globalErrorOf(this.form));
  protected readonly state = toSignal(this.accountOpeningService.openingProcessState$);
  protected readonly errorState = signal<ErrorModel | undefined>(undefined);
  protected readonly currencies = signal<readonly string[]>([]);
  protected readonly leverages = signal<readonly string[]>([]);
  protected readonly isAgreeSwapFreeAccount = signal(false);
  protected readonly opening = injectOpening();

  protected readonly positionOptions = [
    this.option(PositionAccountingModel.Netting, 'netting'),
    this.option(PositionAccountingModel.Hedging, 'hedging'),
  ];
  private readonly kinds = {
    margin: this.option(AccountKind.Margin, 'margin'),
    cash: this.option(AccountKind.Cash, 'cash'),
    isk: this.option(AccountKind.ISK, 'isk'),
  };
  /**
   * Margin is always offered. With cashRequired true and iskRequired false the list is margin,
   * cash.
   */
  protected readonly kindOptions = computed(() => {
    const { cashRequired, iskRequired } = this.value();
    const { margin, cash, isk } = this.kinds;
    return [margin, ...(cashRequired ? [cash] : []), ...(iskRequired ? [isk] : [])];
  });

  private readonly fetches = new Subject<void>();
  /**
   * Remembers the client's own choice, because a repeated first load sets fullSwapFree anew from
   * the reply.
   */
  private hasDeclinedSwapFree = false;

  constructor() {
    super();
    const { positionAccountingModel, accountType, currency, leverage, fullSwapFree } = this.form.controls;
    // The tap runs before the choice reaches loadDetails, so the request already carries the
    // values that go with the new kind.
    const kinds = accountType.valueChanges.pipe(
      tap((kind) => this.form.take(valuesForKind(kind, this.config))),
    );
    const choices = merge(
      positionAccountingModel.valueChanges,
      kinds,
      currency.valueChanges,
      leverage.valueChanges,
    );
    // True marks a load that fills the form as if for the first time, false one that follows a
    // choice. switchMap drops the answer still awaited when a newer load starts, so a slow reply
    // can't overwrite a later choice.
    merge(this.fetches.pipe(map(() => true)), choices.pipe(map(() => false)))
      .pipe(
        switchMap((isFirst) => this.loadDetails(isFirst)),
        takeUntilDestroyed(),
      )
      .subscribe();
    // Hears only the client, since take is silent about value changes.
    fullSwapFree.valueChanges
      .pipe(takeUntilDestroyed())
      .subscribe((isOn) => (this.hasDeclinedSwapFree = !isOn));
  }

  override ngOnInit(): void {
    void this.analytics.logScreenView('Real acc reg');
    this.form.take(presetValues(this.formData() ?? {}));
    // The destroyRef is passed because ngOnInit runs outside an injection context. A parameter
    // that is absent leaves its control alone; one that is present sets it to true only for the
    // exact text "true".
    this.route.queryParamMap.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((query) => {
      for (const name of ['accountTypeDisabled', 'positionAccountingModelDisabled'] as const) {
        if (query.has(name)) this.form.take({ [name]: query.get(name) === 'true' });
      }
    });
    // last: the first request carries the preset
    super.ngOnInit();
  }

  /**
   * Loads as for the first time whenever the connection becomes ready, so the first values are
   * applied again.
   */
  protected override onConnectionReady(): void {
    this.fetches.next();
  }

  protected override onDestroy(): void {
    // The state is held by a root service, and the next form would otherwise start with what this
    // one left.
    this.accountOpeningService.resetOpeningState();
  }

  protected onCcySelection(picked: string | undefined): void {
    const { currency } = this.form.controls;
    // Picking the same currency again mustn't start a load, but it does clear a message the server
    // left on the control.
    if (picked && picked !== currency.value) currency.setValue(picked);
    else this.forgetRefusal(currency);
  }

  protected onLeverageSelection(picked: string | undefined): void {
    const { leverage, leverageText } = this.form.controls;
    if (!picked || leverageKeyOf(picked) === leverage.value) return this.forgetRefusal(leverage);
    // The text goes first: setting the leverage starts a load at once, and that load reads the
    // whole form. The text control itself isn't among the choices that trigger one.
    leverageText.setValue(picked);
    leverage.setValue(leverageKeyOf(picked));
  }

  protected onFocus(): void {
    this.form.setErrors(null);
  }

  protected onKeyUp(): void {
    if (this.form.valid) void this.confirm();
  }

  /**
   * An arrow property, so it can be handed on as an action. The busy check matters because onKeyUp
   * calls it too, and a second press could open a second account. An undefined outcome is left
   * without any reaction.
   */
  protected readonly confirm = async (): Promise<void> => {
    if (this.opening.isBusy()) return;
    this.form.setErrors(null);
    void this.analytics.logClick('real_account_action');
    const outcome = await this.opening.send({
      request: this.accountOpeningService.createRealAccount(this.form.getRawValue()),
      // The service turns a missing number into '', and such an answer doesn't count as a complete
      // account.
      isWhole: ({ number }) => !!number,
      name: 'accounts.real-new.header',
      done: 'accounts.real-new.success-header',
    });
    if (outcome?.state === 'done') void this.creation.onSuccess(outcome.answer);
    else if (outcome) this.showFailure(outcome);
  };

  protected openCYDomain(event: Event): void {
    // Stops the link's own navigation, so the address is opened through the browser service alone.
    event.preventDefault();
    this.browser.openURL(this.cyDomain);
  }

  protected readonly showFullSwapFreeTip = () =>
    this.modals.showInfoModal({
      props: { info: { descriptionText: 'accounts.full-swap-free-account-tip' } },
    });

  private loadDetails(isFirst: boolean) {
    // getRawValue reads the controls directly. That matters here, because a control announces its
    // change before the parent's own value is updated, and because disabled controls have to be
    // included.
    return this.accountOpeningService.getAccountFormData(this.form.getRawValue()).pipe(
      tap((details) => {
        this.currencies.set(details.currencies);
        this.leverages.set(Object.values(details.leverages));
        if (isFirst) this.updateForm(details);
        else this.form.take(valuesForNewDetails(this.form.getRawValue(), details, this.config));
      }),
      catchError((error: OpeningError) => {
        // where no accounts are opened, another try changes nothing
        const isFinal = isFirst && !(error instanceof OpeningUnexpectedError);
        // Without an action there is no retry to offer. That is so only when a first load fails
        // with something other than OpeningUnexpectedError; a load after a choice can always be
        // repeated.
        this.errorState.set({
          primaryText: error.MainText,
          secondaryText: error.SecondaryText,
          ...(!isFinal && { action: this.retry }),
        });
        // Ends this one load quietly. An error let through would end the subscription in the
        // constructor, and later choices would load nothing.
        return EMPTY;
      }),
    );
  }

  /**
   * Goes back to 'loading' first, then repeats the load as a first one, even if the failed load
   * followed a choice.
   */
  private readonly retry = (): Promise<unknown> => {
    this.accountOpeningService.resetOpeningState();
    return Promise.resolve(this.fetches.next());
  };

  private updateForm(details: FormDetails): void {
    this.isAgreeSwapFreeAccount.set(details.isAgreeSwapFreeAccount);
    // Comes before take, which leaves the agreements alone in a disabled form. It is silent, so
    // disabling isn't taken for a choice.
    if (details.isLK2 && this.form.enabled) this.form.disable({ emitEvent: false });
    // If the server offers swap-free and the client has switched it off, the result is false, also
    // after a reconnection. Until then the offer is accepted by default.
    this.form.take({
      ...valuesForFirstDetails(this.form.getRawValue(), details, this.config),
      fullSwapFree: details.isAgreeSwapFreeAccount && !this.hasDeclinedSwapFree,
    });
  }

  private showFailure(outcome: Exclude<Outcome<unknown>, { state: 'done' }>): void {
    // Is false for an outcome that wasn't refused, so both instanceof checks fail and the general
    // notice with the outcome's text is shown.
    const failure = outcome.state === 'refused' && outcome.failure;
    if (failure instanceof GlobalError) return this.errorState.set({ primaryText: failure.message });
    if (failure instanceof FormFieldErrors) {
      // a message on a control that isn't shown would lock the button without a word
      const { currency, leverage, agent_id } = this.form.controls;
      const { leverageRequired, agentReferralFlag } = this.form.getRawValue();
      // Currency always takes part. With leverageRequired false and agentReferralFlag true, the
      // controls passed on are currency and agent_id.
      const shown = {
        currency,
        ...(leverageRequired && { leverage }),
        ...(agentReferralFlag && { agent_id }),
      };
      return showFieldErrors(this.form, failure, shown);
    }
    showGlobalError(this.form, failureNotice(outcome.text));
  }

  private forgetRefusal(control: AbstractControl): void {
    // Takes away the server's message but keeps what the control's own validator finds, so an
    // empty required field stays invalid. Calling updateValueAndValidity instead would emit a
    // value change and start a load.
    control.setErrors(control.validator?.(control) ?? null);
    this.form.setErrors(null);
  }

  /**
   * For "netting" the texts are accounts.real-new.netting and accounts.real-new.netting-ex. They
   * are streams, so they follow a change of language.
   */
  private option<Value>(value: Value, name: string): RadioButtonModel<Value> {
    return new RadioButtonModel({
      value,
      label$: this.translations.stream(`accounts.real-new.${name}`),
      description$: this.translations.stream(`accounts.real-new.${name}-ex`),
    });
  }
}
