/*
 * Lets the client choose how a trader's deals are copied, by a rate or by a factor, and saves that
 * as a new subscription or as a change to a running one. The input data fills the form once at the
 * start; later changes to it only affect what is computed, such as the hints, the question for the
 * terms and whether the dialog is outdated. On confirming, the form is checked, turned into a
 * request and sent through Saving, and the dialog closes only after a success.
 */
import { ChangeDetectionStrategy, Component, type OnInit, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { TranslatePipe } from '@ngx-translate/core';
import { injectFormCheck } from '@core/forms/form-check';
import { checkboxRequiredValidator } from '@core/forms/validators';
import { PHONE } from '@core/phone';
import { COMMON_ICONS, PUSH_NOTIFICATIONS } from '@core/tokens';
import type { CopyTradeSubscription } from '@sdk/trading/copy-trade';
import { CopyTradeStatus } from '@sdk/trading/enums';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { ModalService } from '@ui/modal/modal.service';
import { DigitOnlyDirective } from '@ui/number-field/digit-only.directive';
import { NotificationComponent } from '@ui/status/notification.component';
import { CopyActionService } from '../copy-action.service';
import { CopyStoreService } from '../copy-store.service';
import { type Saved, Saving } from '../dialog/saving';
import { SavingDialogComponent } from '../dialog/saving-dialog.component';
import { TermsToggleComponent } from '../dialog/terms-toggle.component';
import {
  CopyingMode,
  type SubscribeFormData,
  outdatedText,
  subscriptionRequest,
  subscriptionRules,
} from './subscription';

const { Active, Paused, Unset } = CopyTradeStatus;

/** How a trader's deals are copied into an account, for a new subscription or a running one. */
@Component({
  selector: 'kx-subscribe',
  imports: [
    DigitOnlyDirective,
    FieldErrorComponent,
    IconButtonComponent,
    IonInput,
    IonRadio,
    IonRadioGroup,
    NotificationComponent,
    ProcessingActionDirective,
    ReactiveFormsModule,
    SavingDialogComponent,
    TermsToggleComponent,
    TranslatePipe,
  ],
  templateUrl: './subscribe.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SubscribeComponent implements OnInit {
  readonly subscribeFormData = input.required<SubscribeFormData>();
  readonly onSend = input.required<(saved: Saved<CopyTradeSubscription>) => void>();

  private readonly actionService = inject(CopyActionService);
  private readonly modals = inject(ModalService);
  private readonly check = injectFormCheck();
  private readonly isPhone = inject(PHONE).isNative;
  /**
   * Undefined until the first answer, which the hints use to tell not known yet from not allowed.
   */
  private readonly mayPush = toSignal(inject(PUSH_NOTIFICATIONS).isNotificationEnabledAndVisible());

  protected readonly icons = inject(COMMON_ICONS);
  /**
   * Takes the input itself and not its value, which can't be read before the inputs are set.
   */
  protected readonly saving = new Saving(this.onSend);
  /**
   * Each field names a control of the form below, and changeCopyingMode relies on that. The const
   * assertion keeps the names literal, so that they can index the controls.
   */
  protected readonly modes = [
    { mode: CopyingMode.Proportional, field: 'rate', isUsual: true },
    { mode: CopyingMode.Classic, field: 'factor', isUsual: false },
  ] as const;
  /**
   * These values only stand until ngOnInit, as the inputs can't be read here. Rate and factor are
   * kept as text.
   */
  protected readonly subscribeForm = inject(NonNullableFormBuilder).group({
    subscribeModeType: CopyingMode.Proportional as CopyingMode,
    rate: '1',
    factor: '1',
    flagConfirmingTerms: [true, checkboxRequiredValidator],
  });
  /** Has the view follow the form, which is no signal. */
  protected readonly formEvent = toSignal(this.subscribeForm.events);

  protected readonly asksForTerms = computed(() => {
    const { state, copyTradeAgreed } = this.subscribeFormData();
    return state === 'new' && !copyTradeAgreed;
  });

  private readonly shown = inject(CopyStoreService).copyTraderInfo;
  /**
   * A new subscription may start only where none is running, and an edit only where one is active
   * or paused. If that changes in the store while the form is open, the dialog refuses to send.
   */
  protected readonly outdated = computed(() => {
    const data = this.subscribeFormData();
    return outdatedText(this.shown(), data, data.state === 'new' ? [Unset] : [Active, Paused]);
  });

  /**
   * Only a new subscription gets hints. The one about push is added on a phone once the permission
   * is known, so it doesn't first show the wrong text and then change.
   */
  protected readonly hints = computed(() => {
    if (this.subscribeFormData().state !== 'new') return [];
    const push = this.mayPush()
      ? 'tandix.subscription.send-push-ntf'
      : 'tandix.alerts.subscription-enable-push';
    return [
      'tandix.alerts.subscription-change-condition',
      ...(this.isPhone && this.mayPush() !== undefined ? [push] : []),
    ];
  });

  ngOnInit(): void {
    const { subscribeModeType = CopyingMode.Proportional, rate, factor } = this.subscribeFormData();
    // setValue throws if a control is left out, so all four are given. A missing or zero rate
    // becomes 1, while 0.5 stays 0.5. The consent starts as given unless it is asked for;
    // otherwise its required validator would hold up a client who has agreed before.
    this.subscribeForm.setValue({
      subscribeModeType,
      rate: String(rate || 1),
      factor: String(factor || 1),
      flagConfirmingTerms: !this.asksForTerms(),
    });
  }

  protected async confirm(): Promise<void> {
    const data = this.subscribeFormData();
    const choice = this.subscribeForm.getRawValue();
    // The rules depend on the chosen mode and on whether the terms are asked for. If the check
    // fails, nothing is sent and the dialog stays as it is.
    if (!this.check(this.subscribeForm, subscriptionRules(choice.subscribeModeType, this.asksForTerms())))
      return;
    const request = subscriptionRequest(data, choice);
    // Read before sending, because by the time of the answer the input may already say that the
    // terms are agreed.
    const wasAsked = this.asksForTerms();
    // The consent is stored only after the subscription has been saved, and only if it was asked
    // for here and the user is known. A failed request thus leaves the agreement untouched.
    const isSaved = await this.saving.send(
      'tandix.subscribe.subscription',
      this.actionService.createSubscription(request),
      request,
      () => wasAsked && data.userId && this.actionService.updateUserTradeAgreement(data.userId, true),
    );
    if (isSaved) this.saving.close();
  }

  protected changeCopyingMode(): void {
    // Clears both fields, so that an error found in one mode doesn't linger after a switch to the
    // other. The errors are only removed, not checked again; that happens on confirming.
    for (const { field } of this.modes) this.subscribeForm.controls[field].setErrors(null);
  }

  /**
   * An arrow function, so it keeps its this when handed over as a value. The value of the mode is
   * part of both translation keys, so a new mode needs a title and a description.
   */
  protected readonly showExample = (mode: CopyingMode) =>
    this.modals.showInfoModal({
      props: {
        info: {
          titleText: `tandix.subscribe.${mode}_mode`,
          descriptionText: `tandix.subscribe.${mode}_description`,
          descriptionColor: 'medium',
          descriptionClass: 'text-sm',
        },
      },
    });
}
