import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { AppService } from '@core/app.service';
import { ProfileApi } from '@core/rest/apis';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { LOGGER } from '@core/tokens';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { PasswordFieldComponent } from '@ui/forms/password-field.component';
import { PageComponent } from '@ui/page/page.component';
import { ErrorComponent } from '@ui/status/error.component';
import { backToLogin } from '../back-to-login';
import { PasswordStrengthComponent } from './password-strength.component';

/** Where the link of the e-mail leads. */
@Component({
  selector: 'kx-password-create',
  imports: [
    BusyLabelComponent,
    EnterDirective,
    ErrorComponent,
    FieldErrorComponent,
    IonButton,
    NavigateBackComponent,
    PageComponent,
    PasswordFieldComponent,
    PasswordStrengthComponent,
    ReactiveFormsModule,
    RouterLink,
    TranslatePipe,
  ],
  template: `
    <kx-page
      plain
      heading="lk2.password.reset.title"
      [description]="hasFailed() ? undefined : 'lk2.password.new.desc'"
    >
      <kx-navigate-back back [data]="back" />
      @if (hasFailed()) {
        <kx-error [model]="failure" />
        <ion-button routerLink="/login">{{ 'utils.back' | translate }}</ion-button>
      } @else {
        <form class="flex flex-col gap-4" [formGroup]="form" (kxEnter)="changePassword()">
          @let again = form.controls.password2;
          <kx-password-strength formControlName="password" label="lk2.password.new.password" />
          <div>
            <kx-password-field
              id="password2"
              autocomplete="new-password"
              label="lk2.password.new.confirm"
              [control]="again"
            />
            <kx-field-error [control]="again" [errors]="again.errors" />
          </div>
          <ion-button [disabled]="form.invalid" (click)="changePassword()">
            <kx-busy-label label="utils.confirm" [isBusy]="isRunning()" />
          </ion-button>
        </form>
      }
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordCreateComponent {
  private readonly profile = inject(ProfileApi);
  private readonly router = inject(Router);
  private readonly logger = inject(LOGGER);
  private token = '';

  protected readonly back = { ...backToLogin, text: 'components.app.page_login' };
  protected readonly failure = {
    primaryText: 'lk2.password.reset.error.header',
    secondaryText: 'lk2.password.reset.error.desc',
  };
  protected readonly form = inject(NonNullableFormBuilder).group({
    password: ['', Validators.required],
    password2: ['', Validators.required],
  });
  protected readonly hasFailed = signal(false);
  protected readonly isRunning = signal(false);

  constructor() {
    const app = inject(AppService);
    const route = inject(ActivatedRoute);
    const tokens = new Set<string | undefined>();
    // on a phone a newer link opens in the screen that the old one has left
    route.queryParamMap.pipe(takeUntilDestroyed()).subscribe((query) => {
      this.token = query.get('token') ?? '';
      tokens.add(this.token);
      this.hasFailed.set(!!route.snapshot.data['error']);
    });
    // a client who is logged in keeps his own bearer
    inject(DestroyRef).onDestroy(() => tokens.has(app.getOpenAPIToken()) && app.setOpenAPIToken(''));
    // the mismatch may be mended in either field
    const { password, password2 } = this.form.controls;
    password.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => password2.updateValueAndValidity());
  }

  protected async changePassword(): Promise<void> {
    if (this.isRunning() || this.form.invalid) return;
    const { password, password2 } = this.form.controls;
    if (password.value !== password2.value)
      return password2.setErrors({ incorrect: 'lk2.password.new.notequal' });
    this.isRunning.set(true);
    try {
      const resetPasswordConfirmRequestBody = { reset_token: this.token, new_password: password.value };
      await firstValueFrom(
        this.profile.resetPasswordConfirm({ resetPasswordConfirmRequestBody }).pipe(unwrapRestResponse()),
      );
      await this.router.navigate([AppRoutes.FORGOT_PASSWORD, AppRoutes.FORGOT_PASSWORD_SUCCESS], {
        replaceUrl: true,
      });
    } catch (failure) {
      this.logger.info(JSON.stringify(failure));
      this.hasFailed.set(true);
    } finally {
      this.isRunning.set(false);
    }
  }
}
