/*
 * Shows the new client's login and password and offers to log in with them. An attempt first gets
 * a captcha token and then logs in. Success leads to the start screen, and failure either brings
 * up a captcha, whose solution starts the next attempt, or shows a notice with a way on as a guest
 * where that is allowed. The credentials come from a shared service and are cleared there when the
 * page is destroyed.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, switchMap } from 'rxjs';
import { CommandError } from '@core/errors/command-error';
import { CaptchaNeededError } from '@core/errors/login-errors';
import { ANALYTICS } from '@core/tokens';
import { AuthService } from '@shell/session/auth.service';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { PageComponent } from '@ui/page/page.component';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';
import { CaptchaComponent } from '../captcha/captcha.component';
import { Lk1RegistrationService } from './lk1-registration.service';

/** Shows the password that the server has made, where the new client could not be logged in. */
@Component({
  selector: 'kx-credentials',
  imports: [
    BusyLabelComponent,
    CaptchaComponent,
    IonButton,
    NotificationComponent,
    PageComponent,
    TranslatePipe,
  ],
  template: `
    <kx-page plain heading="components.register.success.main">
      @if (failure(); as notice) {
        <kx-notification role="alert" [notification]="notice" />
      }
      <dl>
        <dt class="text-sm text-medium">{{ 'components.login.Email' | translate }}</dt>
        <dd class="text-lg break-all select-all">{{ credentials?.login }}</dd>
        <dt class="mt-4 text-sm text-medium">{{ 'components.login.Password' | translate }}</dt>
        <dd class="font-mono text-lg break-all select-all">{{ credentials?.password }}</dd>
      </dl>
      @for (demand of captchaDemands(); track demand) {
        <kx-captcha (resolved)="processLogin($event)" />
      } @empty {
        <ion-button (click)="login()"
          ><kx-busy-label label="components.login.Login" [isBusy]="isRunning()"
        /></ion-button>
      }
      @if (failure() && guestSessionAllowed()) {
        <ion-button fill="clear" (click)="continueAsGuest()">{{
          'components.login.ContinueAsGuest' | translate
        }}</ion-button>
      }
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CredentialsComponent {
  private readonly auth = inject(AuthService);
  private readonly analytics = inject(ANALYTICS);
  private readonly service = inject(Lk1RegistrationService);
  private readonly life = inject(DestroyRef);
  /**
   * Read once, so clearing the service does not blank the page. It may be undefined, which is why
   * the template and the login allow for that.
   */
  protected readonly credentials = this.service.registrationCredentials$.value;
  protected readonly guestSessionAllowed = toSignal(this.auth.guestSessionAllowed$);
  protected readonly failure = signal<NotificationModel | undefined>(undefined);
  /**
   * Holds one symbol while a captcha is demanded and none otherwise; the empty list shows the
   * login button. The template tracks the symbols by identity, so a new one replaces the captcha
   * component with a fresh one.
   */
  protected readonly captchaDemands = signal<symbol[]>([]);
  protected readonly isRunning = signal(false);

  constructor() {
    // The service outlives the page, so without this the password would stay in memory and remain
    // readable by a later screen.
    this.life.onDestroy(() => this.service.clearCredentials());
  }

  protected login(): void {
    void this.analytics.logClick('login_button');
    void this.processLogin();
  }

  /**
   * Called without an argument by the button and with the solution by the captcha.
   */
  protected async processLogin(solved?: string): Promise<void> {
    if (this.isRunning()) return;
    this.isRunning.set(true);
    const { login = '', password = '' } = this.credentials ?? {};
    // A refused login is expected as a value with an `error`. The `catch` covers what is thrown,
    // and also a stream that ends empty because the page was destroyed. Both become a failure
    // without an error, which leads to the general text.
    const { result, error } = await firstValueFrom(
      this.auth.getCaptchaTokenObject('CredentialsComponent', solved).pipe(
        switchMap((captchaToken) => this.auth.login({ login, password, captchaToken })),
        takeUntilDestroyed(this.life),
      ),
    ).catch(() => ({ result: false, error: undefined }));
    // The navigation is awaited, so a second tap is still ignored while the start screen opens.
    if (result) await this.auth.navigateToStartScreen();
    else this.showFailure(error);
    this.isRunning.set(false);
  }

  protected continueAsGuest(): void {
    void this.analytics.logClick('login_error_guest_continue_button');
    this.auth.loginAsGuest();
  }

  private showFailure(error: unknown): void {
    // The demand for a captcha is not shown as an error: it only changes what stands below the
    // credentials.
    const isCaptchaNeeded = error instanceof CaptchaNeededError;
    // a solved puzzle is good for one request
    this.captchaDemands.set(isCaptchaNeeded ? [Symbol()] : []);
    // Removes the notice of an earlier attempt, and with it the guest button, which depends on the
    // same signal.
    if (isCaptchaNeeded) return this.failure.set(undefined);
    // The message of a plain `Error` is shown as it is. For a `CommandError`, or something that is
    // no `Error`, this is false, and an empty message is falsy as well, so the general text is
    // used below. `new Error('abc')` shows "abc".
    const message = error instanceof Error && !(error instanceof CommandError) && error.message;
    this.failure.set({
      severity: 'error',
      header: 'components.login.UnexpectedErrorHeader',
      text: message || 'components.login.UnexpectedErrorBody',
    });
  }
}
