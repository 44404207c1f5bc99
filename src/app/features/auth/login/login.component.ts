import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, switchMap, take } from 'rxjs';
import { COMMON_ICONS } from '@core/tokens';
import { AuthService } from '@shell/session/auth.service';
import { HeaderComponent } from '@ui/header/header.component';
import { loginFailure } from './login-failure';

@Component({
  selector: 'kx-login',
  imports: [HeaderComponent, IonButton, IonInput, IonSpinner, ReactiveFormsModule, TranslatePipe],
  templateUrl: './login.component.html',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginComponent {
  /** The address that a guest asked for and may not see. */
  readonly redirectURL = input<string>();
  private readonly auth = inject(AuthService);

  protected readonly form = inject(NonNullableFormBuilder).group({
    login: ['', Validators.required],
    password: ['', Validators.required],
  });
  protected readonly isBusy = signal(false);
  private readonly failure = signal<unknown>(undefined);
  protected readonly failureText = computed(() => loginFailure(this.failure()));
  protected readonly back = {
    path: inject(COMMON_ICONS).back,
    color: 'medium',
    action: () => void this.auth.navigateToStartScreen(),
  };

  protected async submit(): Promise<void> {
    this.form.markAllAsTouched();
    if (this.form.invalid || this.isBusy()) return;
    this.isBusy.set(true);
    this.failure.set(undefined);
    const { login, password } = this.form.getRawValue();
    const { result, error } = await firstValueFrom(
      this.auth.isReady$.pipe(
        take(1),
        switchMap(() => this.auth.getCaptchaTokenObject('LoginComponent')),
        switchMap((captchaToken) => this.auth.login({ login: login.trim(), password, captchaToken })),
      ),
    );
    this.isBusy.set(false);
    this.failure.set(error);
    if (result) await this.auth.navigateByUrl(this.redirectURL() ?? '/');
  }
}
