/*
 * Runs the login form from the typed credentials to the first screen after it. Button, keyboard, a
 * solved captcha and the retry of the error block all end in `login`, which lets one attempt run
 * at a time. Its outcome either leads on to the wanted address or the start screen, or is sorted
 * into a captcha demand, a banner or the error block. Address and hint may be filled in beforehand
 * from the query or from a registration just completed.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { map, switchMap, take } from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { CaptchaNeededError } from '@core/errors/login-errors';
import { authErrorTexts } from '@core/forms/auth-error-texts';
import { emailFailure } from '@core/forms/email';
import { FIELD_REQUIRED } from '@core/forms/form-check';
import { answerOf } from '@core/network/answer-of';
import { ANALYTICS, COMMON_ICONS, LOGGER } from '@core/tokens';
import { BrowserService } from '@shell/browser.service';
import { MemberAreaUrlBuilderService } from '@shell/member-area/member-area-url-builder.service';
import { REGISTRATION_CREDENTIALS } from '@shell/routes/handover.guards';
import { AuthService } from '@shell/session/auth.service';
import type { LoginResult } from '@shell/session/login-outcome';
import { isMissingPart } from '@store/errors/app-error-handler';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { EnterDirective } from '@ui/forms/enter.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { PasswordFieldComponent } from '@ui/forms/password-field.component';
import { ErrorComponent, type ErrorModel } from '@ui/status/error.component';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';
import { injectRefusalText } from '@ui/status/refusal-text';
import { CaptchaComponent } from '../captcha/captcha.component';
import { RegistrationByOriginDirective } from '../registration-by-origin.directive';
import { TextFieldComponent, emailControl } from '../text-field.component';
import { loginAttempts, loginFailure } from './login-failure';
import { fetchLoginParts } from './login-parts';

/** Second factors are asked for inside the session's login: this screen only waits for the outcome. */
@Component({
  selector: 'kx-login',
  imports: [
    BusyLabelComponent,
    CaptchaComponent,
    EnterDirective,
    ErrorComponent,
    FieldErrorComponent,
    IonButton,
    IonIcon,
    NotificationComponent,
    PasswordFieldComponent,
    ReactiveFormsModule,
    RegistrationByOriginDirective,
    TextFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './login.component.html',
  host: { class: 'block size-full overflow-x-hidden overflow-y-auto bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginComponent {
  /** The address that a guest asked for and may not see. */
  readonly redirectURL = input<string>();

  private readonly auth = inject(AuthService);
  private readonly memberArea = inject(MemberAreaUrlBuilderService);
  private readonly browser = inject(BrowserService);
  private readonly analytics = inject(ANALYTICS);
  private readonly logger = inject(LOGGER);
  private readonly refusalText = injectRefusalText();
  /**
   * The host element itself scrolls, so the scrolling to the top and the search for the focused
   * field both start from it.
   */
  private readonly screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly life = inject(DestroyRef);
  /**
   * Undefined while the template shows no captcha.
   */
  private readonly captcha = viewChild(CaptchaComponent);

  protected readonly logo = inject(COMMON_ICONS).logo;
  protected readonly guestSessionAllowed = toSignal(this.auth.guestSessionAllowed$);
  /**
   * The errors that the screen shows are set by `validate`, not by a validator on the password.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({ email: emailControl(), password: '' });
  /**
   * Undefined until the form changes for the first time, which reads as not filled.
   */
  protected readonly isFilled = toSignal(
    this.form.valueChanges.pipe(map(({ email, password }) => !!email && !!password)),
  );
  protected readonly isRunning = signal(false);
  protected readonly loginErrorNotification = signal<NotificationModel | undefined>(undefined);
  /** What helps with the next attempt. */
  protected readonly hint = signal<NotificationModel | undefined>(undefined);
  protected readonly globalErrorState = signal<ErrorModel | undefined>(undefined);
  /** The latest one, while it is open. */
  protected readonly captchaDemands = signal<readonly CaptchaNeededError[]>([]);
  /** The form gives way only to a puzzle that is there. */
  protected readonly showCaptcha = computed(() => !!this.captcha()?.isDrawn());

  constructor() {
    void this.analytics.logScreenView('Login');
    // A login in the address, as the landing page sends it, is filled in only if it passes as an
    // email; anything else is ignored and the field stays as it is.
    inject(ActivatedRoute)
      .queryParamMap.pipe(takeUntilDestroyed())
      .subscribe((query) => {
        const email = query.get('login');
        if (email && !emailFailure(email)) this.form.patchValue({ email });
      });
    // Comes after the query, so the address of a new registration wins over one in the query.
    const registered = inject(REGISTRATION_CREDENTIALS);
    const email = registered.value?.login;
    if (email) {
      this.form.patchValue({ email });
      this.hint.set({ severity: 'success', text: 'components.login.Registered' });
      // Used up here: on a later visit the form must not announce the registration again.
      registered.next(undefined);
    }
    // After the first render, so that these downloads don't hold up the form.
    afterNextRender(() => void fetchLoginParts());
    // on a small screen the button lies far below the banners
    effect(() => this.loginErrorNotification() && this.screen.scrollTo({ top: 0 }));
  }

  protected onLogin(): void {
    void this.analytics.logClick('login_button');
    this.validateAndLogin();
  }

  /**
   * Same path as the button, but not counted as a click.
   */
  protected onKeyUp(): void {
    this.validateAndLogin();
  }

  /**
   * The fields are checked again before the token is spent on a request.
   */
  protected captchaResolved(token: string): void {
    if (this.validate()) void this.login(token);
  }

  protected reset(): void {
    void this.analytics.logClick('reset_button');
    // Only the current value counts: without `take(1)` a later change would navigate once more.
    // One kind of client resets the password inside the app, the other in the browser.
    this.auth.isLk2$.pipe(take(1)).subscribe((isLk2) => {
      if (isLk2) return void this.auth.navigateToResetPassword();
      // Called outside an injection context, so `takeUntilDestroyed` has to be given the
      // `DestroyRef`.
      void this.browser.openAnswer(this.memberArea.generateRemindMeUrl().pipe(takeUntilDestroyed(this.life)));
    });
  }

  protected register(): void {
    void this.analytics.logClick('reg_button');
    void this.auth.navigateToRegister();
  }

  protected continueAsGuest(): void {
    void this.analytics.logClick('guest_continue_button');
    this.auth.loginAsGuest();
  }

  private validateAndLogin(): void {
    // Stops here as well as in `login`, so that a second press during an attempt neither takes the
    // focus away nor clears the hint.
    if (this.isRunning()) return;
    // the keyboard closes, and hands over the word that it was composing
    this.screen.querySelector<HTMLElement>('input:focus')?.blur();
    // The hint below is cleared only after this, so it stays while the fields are still wrong.
    if (!this.validate()) return;
    this.hint.set(undefined);
    void this.login();
  }

  /**
   * Sets the errors by hand and reports whether both fields pass. With a good email and an empty
   * password, `password` gets `FIELD_REQUIRED` and the result is false. Null removes an error left
   * by an earlier check, without which the form would stay invalid.
   */
  private validate(): boolean {
    const { email, password } = this.form.controls;
    const wrongEmail = emailFailure(email.value);
    email.setErrors(wrongEmail ? { incorrect: wrongEmail } : null);
    password.setErrors(password.value ? null : { incorrect: FIELD_REQUIRED });
    this.form.markAllAsTouched();
    return this.form.valid;
  }

  /** One at a time: each attempt that fails brings a block nearer. */
  private async login(solved?: string): Promise<void> {
    if (this.isRunning()) return;
    // Set before the first `await`, so a second call in the meantime finds it true and returns.
    this.isRunning.set(true);
    try {
      // Undefined means that the client has left, and nothing more happens. A refusal comes back
      // as an outcome with an error; what is thrown instead goes to the `catch` and shows the
      // error block.
      const outcome = await this.attempt(solved);
      if (outcome?.result) await this.proceed();
      else if (outcome) this.handleLoginError(outcome.error);
    } catch (error) {
      this.logger.error(failureText(error));
      this.showErrorBlock();
    } finally {
      // Also after a failure, or no further attempt could be made.
      this.isRunning.set(false);
    }
  }

  /** Nothing when the client has left the screen: he stays a guest. */
  private attempt(solved?: string): Promise<LoginResult | undefined> {
    // Read when the attempt starts: what is typed while it runs doesn't reach the request.
    const { email, password } = this.form.getRawValue();
    // Strictly in turn: the session gets ready, then a captcha token is fetched, with the solved
    // puzzle if there is one, and only then is the login sent. `takeUntilDestroyed` stands last,
    // so leaving the screen ends the chain at whichever step it is.
    return answerOf(
      this.auth.onceReady$.pipe(
        switchMap(() => this.auth.getCaptchaTokenObject('LoginComponent', solved)),
        switchMap((captchaToken) => this.auth.login({ login: email, password, captchaToken })),
        takeUntilDestroyed(this.life),
      ),
    );
  }

  /**
   * Tries the address that the guest had asked for, then falls back on the start screen. If the
   * first navigation leaves this screen, the component is destroyed and the fallback is skipped.
   */
  private async proceed(): Promise<void> {
    const target = this.redirectURL();
    try {
      // the way back is not to lead here again
      if (target) await this.auth.navigateByUrl(target, { replaceUrl: true });
    } catch (error) {
      // only what could not be loaded may come with the next try
      if (isMissingPart(error)) throw error;
      // Any other failure is only logged: the client is logged in by now, and the start screen
      // below still takes him on.
      this.logger.error(failureText(error));
    }
    // the address may be none for this client
    if (!this.life.destroyed) await this.auth.navigateToStartScreen();
  }

  private handleLoginError(error: unknown): void {
    // behind the error block the client could neither read this answer nor act on it
    this.globalErrorState.set(undefined);
    const isCaptchaNeeded = error instanceof CaptchaNeededError;
    // Any other outcome empties the list, so a puzzle from an earlier attempt doesn't stay open.
    this.captchaDemands.set(isCaptchaNeeded ? [error] : []);
    // A demand for a captcha is a further step, not a failure: it gets no banner, and the hint
    // stays.
    if (!error || isCaptchaNeeded) return;

    // No notice means a refusal that `loginFailure` has no words for; the error block steps in.
    const notice = loginFailure(error, this.refusalText);
    if (notice) this.loginErrorNotification.set(notice);
    else this.showErrorBlock();
    // Replaced only if the failure tells of attempts: with 2 left and the warning on, the count
    // and the way to a new password appear. Otherwise the hint stays as it was.
    this.hint.update((shown) => loginAttempts(error, () => this.reset()) ?? shown);
  }

  private showErrorBlock(): void {
    this.globalErrorState.set({
      primaryText: authErrorTexts.unexpectedErrorMain,
      secondaryText: authErrorTexts.unexpectedErrorSecondary,
      // Starts over with what the form holds then and without a solved captcha, since that token
      // has been spent.
      action: () => this.login(),
    });
  }
}
