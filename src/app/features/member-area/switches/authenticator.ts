import { DestroyRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom, timer } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { OtpSecretService } from '@core/storage/otp-secret.service';
import { VerificationModalService } from '@features/auth';
import { injectAttempt } from '@shell/platform/attempt';
import { type SettingSwitch, settingSwitch } from './setting-switch';

/** The client sees the switch stand before the first code comes up. */
const CODE_SCREEN_DELAY = 1000;

/** Whether this phone keeps the secret of an authenticator. */
export function injectAuthenticator(): SettingSwitch {
  const secrets = inject(OtpSecretService);
  const dialogs = inject(VerificationModalService);
  const router = inject(Router);
  const life = inject(DestroyRef);
  const attempt = injectAttempt();
  const isOTPEnabled = signal<boolean | undefined>(undefined);
  const look = async () => isOTPEnabled.set(!!(await attempt('Authenticator:', () => secrets.has())));

  async function enrol(): Promise<void> {
    const secret = await firstValueFrom(dialogs.showTotpRegistration());
    if (secret) await secrets.write(secret);
  }

  async function remove(): Promise<void> {
    if (await firstValueFrom(dialogs.showTotpDeactivation())) await secrets.remove();
  }

  async function changeOTPPersistance(isOn: boolean): Promise<void> {
    await (isOn ? enrol() : remove()).finally(look);
    if (!isOn || !isOTPEnabled()) return;
    await firstValueFrom(timer(CODE_SCREEN_DELAY));
    if (!life.destroyed) await router.navigate([AppRoutes.MEMBER_AREA, AppRoutes.OTP]);
  }

  void look();
  return settingSwitch(isOTPEnabled, changeOTPPersistance);
}
