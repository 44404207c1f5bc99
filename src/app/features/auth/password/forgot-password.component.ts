/*
 * Takes an e-mail address and asks the server to start a password reset for it. The button and the
 * Enter event of the page lead to the same method, and a busy flag keeps its runs from
 * overlapping. An answer moves the client on to the next screen of the reset, while a failure is
 * logged and leaves the form as it was.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { filter, firstValueFrom } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { ProfileApi } from '@core/rest/apis';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { LOGGER } from '@core/tokens';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { PageComponent } from '@ui/page/page.component';
import { backToLogin } from '../back-to-login';
import { TextFieldComponent, checkEmail, emailControl } from '../text-field.component';

@Component({
  selector: 'kx-forgot-password',
  imports: [
    BusyLabelComponent,
    EnterDirective,
    IonButton,
    NavigateBackComponent,
    PageComponent,
    TextFieldComponent,
  ],
  template: `
    <kx-page
      plain
      description="lk2.password.reset.desc"
      heading="lk2.password.reset.title"
      (kxEnter)="passwordResetRequest()"
    >
      <kx-navigate-back back [data]="back" />
      <kx-text-field
        id="email"
        autocomplete="email"
        label="components.register.email"
        [control]="email"
        [incorrect]="email.getError('incorrect')"
      />
      <ion-button [disabled]="!email.value" (click)="passwordResetRequest()">
        <kx-busy-label label="utils.confirm" [isBusy]="isRunning()" />
      </ion-button>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ForgotPasswordComponent {
  private readonly profile = inject(ProfileApi);
  private readonly router = inject(Router);
  private readonly logger = inject(LOGGER);
  private readonly life = inject(DestroyRef);
  protected readonly back = backToLogin;
  protected readonly email = emailControl();
  protected readonly isRunning = signal(false);

  protected async passwordResetRequest(): Promise<void> {
    // The button is disabled for an empty field but not during a request, so the busy test here is
    // what drops a second tap or Enter. It stands first, so the address is not checked again while
    // a request runs.
    if (this.isRunning() || !checkEmail(this.email)) return;
    this.isRunning.set(true);
    try {
      const request = this.profile.resetPasswordInit({
        resetPasswordInitRequestBody: { email: this.email.value },
      });
      // A falsy answer does not count as success. If the stream ends without a truthy one, also
      // because the screen was destroyed, `firstValueFrom` rejects, so the `catch` is reached and
      // nobody is sent to another screen after leaving this one.
      await firstValueFrom(
        request.pipe(unwrapRestResponse(), filter(Boolean), takeUntilDestroyed(this.life)),
      );
      this.logger.info('Password reset request sent');
      // Awaited inside the `try`, so the button stays busy until the navigation is over.
      await this.router.navigate([AppRoutes.FORGOT_PASSWORD, AppRoutes.FORGOT_PASSWORD_CONTINUE]);
    } catch {
      this.logger.info('password reset error');
    } finally {
      // Runs after success too, so the form can be sent again if this same instance is shown once
      // more.
      this.isRunning.set(false);
    }
  }
}
