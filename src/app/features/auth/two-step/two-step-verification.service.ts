import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, defer, filter, of, switchMap, take, tap } from 'rxjs';
import { ProfileApi } from '@core/rest/apis';
import { ConnectionStatus } from '@core/state/connection-status';
import { CoreStoreService } from '@core/state/core-store.service';
import { OtpSecretService } from '@core/storage/otp-secret.service';
import { injectCommands } from '@sdk/inject-commands';
import { AuthResult, type AuthorizeResponse } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';
import { injectAttempt } from '@shell/platform/attempt';
import type { TotpGenerator } from '@shell/session/second-factors';
import { TotpGeneratorService } from './totp-generator.service';

type DeviceId = string | null;
type Proof = Partial<Record<'code' | 'phone' | 'birthday' | 'totp', string>>;

/**
 * Takes what proves a second factor to the servers. The client has often just been in another app to read a code, so
 * a command waits for the new connection. One that is lost ends without a value, and is not sent again.
 */
@Injectable({ providedIn: 'root' })
export class TwoStepVerificationService implements TotpGenerator {
  private readonly users = injectCommands(UsersService);
  private readonly profile = inject(ProfileApi);
  private readonly generator = inject(TotpGeneratorService);
  private readonly secrets = inject(OtpSecretService);
  private readonly core = inject(CoreStoreService);
  private readonly attempt = injectAttempt();
  private readonly ready$ = this.core.onceReady$;
  /** The login and the secrets whose code did not work: there the client is asked, or he would never get in. */
  private failed?: string;

  verifySMS = (deviceId: DeviceId, code: string) => this.check(deviceId, { code });
  verifyTOTP = (deviceId: DeviceId, totp: string) => this.check(deviceId, { totp });
  /** `birthday` is written DD.MM.YYYY. */
  verifyEquipment = (deviceId: DeviceId, phone: string, birthday: string) =>
    this.check(deviceId, { phone, birthday });
  regenerateSMS = (deviceId: DeviceId) =>
    this.ready$.pipe(switchMap(() => this.users.userLkResendCode({ deviceId: deviceId ?? '' })));

  verifyEmail = (code: string) => this.profile.verifyEmail({ verificationRequestBody: { code } });
  regenerateEmailCode = () => this.profile.resendCode();

  canGenerateTOTP(login: string | null): Observable<boolean> {
    return defer(() =>
      this.failed === this.attemptOf(login) ? of(false) : this.generator.canGenerateToken(login),
    ).pipe(catchError(() => of(false)));
  }

  generateAndVerifyTOTP(deviceId: DeviceId, login: string | null): Observable<AuthorizeResponse> {
    const giveUp = () => (this.failed = this.attemptOf(login));
    return this.core.connectionStatus$.pipe(
      take(1),
      // then it is the connection's first login that asks, and the line gets ready only by its answer
      filter((status) => status !== ConnectionStatus.Connected),
      // a code made before the wait could be over when it is sent
      switchMap(() => this.ready$),
      switchMap(() => this.generator.generateToken(login)),
      switchMap(([totp]) => this.verifyTOTP(deviceId, totp)),
      tap({
        next: (answer) => {
          if (answer.authResult !== AuthResult.Authorized) giveUp();
          else void this.attempt('Authenticator:', () => this.secrets.adopt(answer.login ?? login));
        },
        error: giveUp,
      }),
    );
  }

  private attemptOf(login: string | null): string {
    return `${login} ${this.secrets.revision}`;
  }

  private check(deviceId: DeviceId, proof: Proof): Observable<AuthorizeResponse> {
    return this.ready$.pipe(
      switchMap(() => this.users.userLkCheckEquipment({ deviceId: deviceId ?? '', ...proof })),
    );
  }
}
