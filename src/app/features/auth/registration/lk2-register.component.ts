/*
 * Holds the e-mail, password, consent and captcha controls of one registration form and hands the
 * first two to the service. The inherited register() drives it: it calls validate(), waits for a
 * captcha token, calls validate() again and then send(). Whatever send() rejects with goes back to
 * register(), which turns it into a new puzzle or a notice, so nothing is caught here.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule, Validators } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { checkboxRequiredValidator } from '@core/forms/validators';
import { STATIC_URLS } from '@core/tokens';
import type { CaptchaToken } from '@sdk/users/login';
import { BrowserService } from '@shell/browser.service';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { ScrollToDirective } from '@ui/scroll/scroll-to.directive';
import { NotificationComponent } from '@ui/status/notification.component';
import { TextFieldComponent, checkEmail, emailControl } from '../text-field.component';
import { CaptchaComponent } from '../captcha/captcha.component';
import { PasswordStrengthComponent } from '../password/password-strength.component';
import { Lk2RegistrationService } from './lk2-registration.service';
import { RegistrationForm } from './registration-form';
import { RegistrationPageComponent } from './registration-page.component';

@Component({
  selector: 'kx-lk2-register',
  imports: [
    BusyLabelComponent,
    CaptchaComponent,
    EnterDirective,
    IonButton,
    IonToggle,
    NotificationComponent,
    PasswordStrengthComponent,
    ReactiveFormsModule,
    RegistrationPageComponent,
    RouterLink,
    ScrollToDirective,
    TextFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './lk2-register.component.html',
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Lk2RegisterComponent extends RegistrationForm {
  protected readonly service = inject(Lk2RegistrationService);
  protected readonly browser = inject(BrowserService);
  protected readonly urls = inject(STATIC_URLS);

  /**
   * Each name equals a key of the flags group below, so the two lists have to change together.
   */
  protected readonly consents = [
    { name: 'ageCheck', text: 'components.register.flagAgeCheck' },
    { name: 'terms', text: 'lk2.register.agree.by' },
    { name: 'mailing', text: 'lk2.register.mailing' },
    { name: 'phoneAgreement', text: 'components.register.phoneAgreement' },
  ];
  /**
   * All four consents start switched on. Only ageCheck and terms carry a validator, so mailing and
   * phoneAgreement can't make the form invalid. The captcha control belongs to the base class and
   * starts disabled; Angular leaves a disabled control out of the group's validity, so it blocks
   * nothing until the server demands a puzzle.
   */
  protected readonly registrationForm = this.builder.group({
    email: emailControl([Validators.required]),
    password: ['', Validators.required],
    flags: this.builder.group({
      ageCheck: [true, checkboxRequiredValidator],
      terms: [true, checkboxRequiredValidator],
      mailing: true,
      phoneAgreement: true,
    }),
    captchaV2: this.captchaV2,
  });

  protected checkAddress(): boolean {
    const { email } = this.registrationForm.controls;
    // An empty address ends here with false, without a call of checkEmail.
    return !!email.value && checkEmail(email);
  }

  protected override validate(): boolean {
    // The address goes first: if it fails, the base check isn't reached.
    return this.checkAddress() && super.validate();
  }

  protected send(captchaToken: CaptchaToken | undefined): Promise<unknown> {
    const { email, password } = this.registrationForm.getRawValue();
    return this.service.register(email, password, captchaToken);
  }
}
