/*
 * Loads what the server offers, builds the form from it and sends the entries. Each reply passes
 * through load() and updateForm(), which set the details, the country and the jurisdiction with
 * its consents, in that order. A change of jurisdiction loads again, and a new load cancels the
 * one under way. Sending follows the inherited register(), which calls send() and, on failures
 * other than a captcha demand, showFailure(). The picked country and the typed values outlive a
 * reload as far as the new reply allows.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  type AbstractControl,
  FormControl,
  FormRecord,
  ReactiveFormsModule,
  Validators,
} from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { Subject, firstValueFrom, takeUntil } from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { JurisdictionUnavailableError, UserFacingError } from '@core/errors/user-facing-error';
import { emailFailure } from '@core/forms/email';
import { checkboxRequiredValidator, latinOnlyValidator } from '@core/forms/validators';
import { answerOf } from '@core/network/answer-of';
import { ANALYTICS, COMMON_ICONS, LOGGER, STATIC_URLS } from '@core/tokens';
import type { CaptchaToken } from '@sdk/users/login';
import type { Jurisdiction, LkClaim } from '@sdk/users/registration';
import { BrowserService } from '@shell/browser.service';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { EnterDirective } from '@ui/forms/enter.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { showFieldErrors } from '@ui/forms/server-errors';
import type { ModalListItem } from '@ui/modal/modal-list-item';
import { ModalSize } from '@ui/modal/modal-options';
import { ModalService } from '@ui/modal/modal.service';
import { DigitOnlyDirective } from '@ui/number-field/digit-only.directive';
import { ScrollToDirective } from '@ui/scroll/scroll-to.directive';
import { ErrorComponent, type ErrorModel } from '@ui/status/error.component';
import { FormFieldErrors } from '@ui/status/form-errors';
import { LoaderComponent } from '@ui/status/loader.component';
import { NotificationComponent } from '@ui/status/notification.component';
import { TextFieldComponent, emailControl } from '../text-field.component';
import { CaptchaComponent } from '../captcha/captcha.component';
import { Lk1RegistrationService } from './lk1-registration.service';
import {
  type CountryRecord,
  type RegistrationDetails,
  unexpectedError,
  preselected,
  countryToShow,
} from './model';
import { RegistrationForm } from './registration-form';
import { RegistrationPageComponent } from './registration-page.component';
import { RichTextComponent } from './rich-text.component';

/**
 * An empty value passes, as Validators.required already reports it.
 */
const addressValidator = ({ value }: AbstractControl<string>) =>
  value && emailFailure(value) ? { email: true } : null;

/** The form of the member area, built from what the trading server offers. */
@Component({
  selector: 'kx-register',
  imports: [
    BusyLabelComponent,
    CaptchaComponent,
    DigitOnlyDirective,
    EnterDirective,
    ErrorComponent,
    FieldErrorComponent,
    IonButton,
    IonIcon,
    IonInput,
    IonToggle,
    LoaderComponent,
    NotificationComponent,
    ReactiveFormsModule,
    RegistrationPageComponent,
    RichTextComponent,
    ScrollToDirective,
    TextFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './register.component.html',
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RegisterComponent extends RegistrationForm {
  protected readonly service = inject(Lk1RegistrationService);
  protected readonly browser = inject(BrowserService);
  protected readonly icons = inject(COMMON_ICONS);
  private readonly modals = inject(ModalService);
  private readonly translations = inject(TranslateService);
  private readonly analytics = inject(ANALYTICS);
  private readonly logger = inject(LOGGER);
  private readonly life = inject(DestroyRef);
  /**
   * Read once from the address the page was opened with. An empty string stands for no agent, and
   * requestOf then sends no affiliateCode.
   */
  private readonly agent = inject(ActivatedRoute).snapshot.queryParamMap.get('a') ?? '';

  /**
   * A record and not a fixed group, because the names come with the claims of the chosen
   * jurisdiction. choose() fills it.
   */
  private readonly flags = new FormRecord<FormControl<boolean>>({});
  protected readonly registrationForm = this.builder.group({
    jurisdiction: ['', Validators.required],
    email: emailControl([Validators.required, addressValidator]),
    fname: ['', [Validators.required, latinOnlyValidator('fname')]],
    lname: ['', [Validators.required, latinOnlyValidator('lname')]],
    phone: ['', Validators.required],
    agent_id: this.agent,
    flags: this.flags,
    captchaV2: this.captchaV2,
  });
  protected readonly fields = this.registrationForm.controls;
  protected readonly cyDomainURL = inject(STATIC_URLS).vexoDomainURL['CY'] ?? '';
  protected readonly guestSessionAllowed = toSignal(this.auth.guestSessionAllowed$);
  /**
   * Nothing sets it back to loading, so a reload leaves the present form or error in place until
   * the reply is there.
   */
  protected readonly state = signal<'loading' | 'ready' | 'error' | 'unavailable'>('loading');
  protected readonly errorState = signal<ErrorModel | undefined>(undefined);
  protected readonly details = signal<RegistrationDetails | undefined>(undefined);
  /**
   * Holds the shown offers alone, while choose() searches the whole list of the details.
   */
  protected readonly offers = computed(() => this.details()?.jurisdictions.filter(({ show }) => show) ?? []);
  protected readonly chosen = signal<Jurisdiction | undefined>(undefined);
  protected readonly country = signal<CountryRecord | undefined>(undefined);
  protected readonly showAgentId = signal(!!this.agent);
  /**
   * The key of the country picked by hand. It is kept apart from the country signal so that
   * updateForm() can tell a pick from a default.
   */
  private pickedCountry: string | undefined;
  private readonly newLoad = new Subject<void>();

  constructor() {
    super();
    void this.analytics.logScreenView('Registration');
    this.auth.isReady$.pipe(takeUntilDestroyed()).subscribe(() => {
      // isReady$ may emit more than once. A form that was touched or changed isn't loaded anew, so
      // that the client's entries stay as they are.
      if (this.registrationForm.untouched && this.registrationForm.pristine) void this.fetchFormData();
    });
  }

  /**
   * An arrow function keeps its "this" when it is handed on as the action of the error state. It
   * loads without a jurisdiction.
   */
  protected readonly fetchFormData = (): Promise<void> => this.load();

  private async load(jurisdiction?: string): Promise<void> {
    // Has to come before the new request is subscribed to, or it would cancel that one as well.
    // Without it a slow reply for an earlier jurisdiction could overwrite a later one.
    this.newLoad.next();
    // load() also runs outside the constructor, where takeUntilDestroyed can't inject a DestroyRef
    // by itself and needs it passed in.
    const request = this.service
      .getRegistrationDetails(jurisdiction)
      .pipe(takeUntil(this.newLoad), takeUntilDestroyed(this.life));
    try {
      const details = await answerOf(request);
      // A request that was cancelled brings no details, and the form is left to the newer load.
      if (details) this.updateForm(details);
    } catch (failure) {
      // Failures that carry no text for the client get the general one.
      const { MainText, SecondaryText } = failure instanceof UserFacingError ? failure : unexpectedError();
      this.errorState.set({
        primaryText: MainText,
        secondaryText: SecondaryText,
        action: this.fetchFormData,
      });
      this.state.set(failure instanceof JurisdictionUnavailableError ? 'unavailable' : 'error');
    }
  }

  protected onJurisdictionSelection(alias: string | null): void {
    // Comes before the check, so even a selection that changes nothing stops the automatic load in
    // the constructor.
    this.registrationForm.markAsTouched();
    if (!alias || alias === this.fields.jurisdiction.value) return;
    // The consents change at once, from the details already there. As the control then holds the
    // new alias, the choose() that follows the reply sees no change and keeps what was ticked in
    // the meantime.
    this.choose(alias);
    void this.load(alias);
  }

  protected async onCountryCodeSelection(): Promise<void> {
    // The compare getter of Intl.Collator returns a bound function, so it can be taken off the
    // object. Without a current language the runtime's own locale sorts.
    const { compare } = new Intl.Collator(this.translations.getCurrentLang() ?? undefined);
    const data = (this.details()?.countryRecords ?? [])
      .map((value) => ({
        id: value.key,
        value,
        icon: { src: this.flagOf(value) },
        text: { label: value.countryPhoneText },
      }))
      .sort((a, b) => compare(a.text.label, b.text.label));
    const picked = await firstValueFrom(
      this.modals.showLongListModal<ModalListItem<CountryRecord>>({
        props: { data },
        size: ModalSize.EIGHTY,
      }),
    );
    // Closing the list without a pick leaves country and number as they were.
    if (!picked?.value) return;
    // The key lets countryToShow() find the same entry again in the next reply.
    this.pickedCountry = picked.value.key;
    this.showCountry(picked.value);
  }

  protected flagOf({ icon }: CountryRecord): string {
    return `assets/flags/${icon.toLowerCase()}.svg`;
  }

  protected labelOf({ description }: LkClaim): string {
    return (description ?? []).map(({ text }) => text).join('');
  }

  protected clearNotice(): void {
    // Running the validators again replaces errors that were set by hand, which removes the
    // notice. Without a notice there is nothing to recompute.
    if (this.notice) this.registrationForm.updateValueAndValidity();
  }

  protected continueAsGuest(): void {
    void this.analytics.logClick('register_guest_continue_button');
    this.auth.loginAsGuest();
  }

  protected send(captchaToken: CaptchaToken | undefined): Promise<unknown> {
    void this.analytics.logClick('register_action');
    // The country lives in a signal and not in the form, so it is added here. It is undefined
    // where no country selection is offered, and requestOf then puts a plus before the number if
    // it has none.
    const entries = { ...this.registrationForm.getRawValue(), country: this.country() };
    return this.service.register(entries, captchaToken);
  }

  protected override showFailure(failure: unknown): void {
    // Errors tied to fields are shown at those fields and aren't logged. The rest is logged and
    // becomes the notice of the base class.
    if (failure instanceof FormFieldErrors) {
      const { email, fname, lname, phone, agent_id } = this.fields;
      // The agent's field takes part only while it is on show.
      const shown = { email, fname, lname, phone, ...(this.showAgentId() && { agent_id }) };
      return showFieldErrors(this.registrationForm, failure, shown);
    }
    this.logger.error(failureText(failure));
    super.showFailure(failure);
  }

  private updateForm(details: RegistrationDetails): void {
    // Goes first, because choose() looks the alias up in these details.
    this.details.set(details);
    this.showCountry(countryToShow(details, this.pickedCountry));
    // A jurisdiction already chosen wins over the server's preselection. If the new list lacks it,
    // choose() empties the control.
    this.choose(this.fields.jurisdiction.value || preselected(details.jurisdictions));
    this.state.set('ready');
  }

  /** Digits that were typed for one calling code never go out under another. */
  private showCountry(country: CountryRecord | undefined): void {
    // Keys are compared, not objects, since each reply brings new records: a reload with 43-at
    // again keeps the number, a move to 49-de clears it.
    if (country?.key !== this.country()?.key) this.fields.phone.reset();
    this.country.set(country);
  }

  /** What was agreed to holds for one jurisdiction: a reload keeps it, a change does not. */
  private choose(alias: string): void {
    const { jurisdiction } = this.fields;
    const { flags } = this;
    const chosen = this.details()?.jurisdictions.find((offer) => offer.alias === alias);
    // Has to be read before the controls are removed and the jurisdiction is set. A consent
    // switched off in the same jurisdiction stays off even if the server has it selected, since ??
    // lets false through; after a change the server's selected decides.
    const kept = alias === jurisdiction.value ? flags.getRawValue() : {};
    for (const name of Object.keys(flags.controls)) flags.removeControl(name);
    for (const { alias: name, selected, required } of chosen?.claims ?? []) {
      if (name)
        flags.addControl(
          name,
          this.builder.control(kept[name] ?? !!selected, required ? checkboxRequiredValidator : null),
        );
    }
    // An alias that isn't among the offers leaves the control empty, and its required validator
    // then makes the form invalid.
    jurisdiction.setValue(chosen ? alias : '');
    this.chosen.set(chosen);
  }
}
