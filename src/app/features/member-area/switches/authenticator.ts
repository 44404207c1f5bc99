/*
 * Builds the switch that stores or removes an authenticator's secret on this phone. Its position
 * is a signal filled from the secret storage, once at creation and again after a change, so it
 * follows what is stored and not what a dialog answered. Until the first look ends the signal is
 * undefined, which keeps the switch locked. Call it where inject works.
 */
import { DestroyRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, timer } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { OtpSecretService } from '@core/storage/otp-secret.service';
import { VerificationModalService } from '@features/auth';
import { injectAttempt } from '@shell/platform/attempt';
import { ToastService } from '@ui/toast/toast.service';
import { type SettingSwitch, settingSwitch } from './setting-switch';

/** The client sees the switch stand before the first code comes up. */
const CODE_SCREEN_DELAY = 1000;

/** Whether this phone keeps the secret of an authenticator. */
export function injectAuthenticator(): SettingSwitch {
  const secrets = inject(OtpSecretService);
  const dialogs = inject(VerificationModalService);
  const router = inject(Router);
  const texts = inject(TranslateService);
  const toasts = inject(ToastService);
  const life = inject(DestroyRef);
  const attempt = injectAttempt();
  const isOTPEnabled = signal<boolean | undefined>(undefined);
  const look = async () => isOTPEnabled.set(!!(await attempt('Authenticator:', () => secrets.has())));

  /** A client who isn't told would count on codes that this phone doesn't make. */
  const tellFailure = (failure: unknown) => {
    const [summary, detail] = ['header', 'text'].map((name) => texts.instant(`more.otp.unsaved.${name}`));
    toasts.showMessage({ payload: { severity: 'error', summary, detail } });
    // Thrown again so that the change still counts as failed: changeOTPPersistance stops before it
    // opens the code screen, and settingSwitch gets the failure to log.
    throw failure;
  };

  async function enrol(): Promise<void> {
    const secret = await firstValueFrom(dialogs.showTotpRegistration());
    if (secret) await secrets.write(secret).catch(tellFailure);
  }

  async function remove(): Promise<void> {
    const isMeant = await firstValueFrom(dialogs.showTotpDeactivation());
    if (isMeant) await secrets.remove().catch(tellFailure);
  }

  async function changeOTPPersistance(isOn: boolean): Promise<void> {
    // The look runs after success and failure alike and is awaited, so the next line reads fresh
    // storage. A registration closed without a secret writes nothing, reads as off and ends there.
    await (isOn ? enrol() : remove()).finally(look);
    if (!isOn || !isOTPEnabled()) return;
    await firstValueFrom(timer(CODE_SCREEN_DELAY));
    // The client may have left the screen during the delay, and must not be pulled to the codes
    // from elsewhere.
    if (!life.destroyed) await router.navigate([AppRoutes.MEMBER_AREA, AppRoutes.OTP]);
  }

  void look();
  return settingSwitch(isOTPEnabled, changeOTPPersistance);
}
