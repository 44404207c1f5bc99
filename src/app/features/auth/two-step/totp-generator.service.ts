import { Injectable, inject } from '@angular/core';
import { type Observable, defer } from 'rxjs';
import { OtpSecretService } from '@core/storage/otp-secret.service';

/** Digits of a code, and the seconds for which it holds. */
export const totpTokenSettings = { totpLength: 6, totpPeriod: 30 } as const;

/** Makes the codes of an authenticator from the secret that this phone keeps. */
@Injectable({ providedIn: 'root' })
export class TotpGeneratorService {
  private readonly secrets = inject(OtpSecretService);

  /** Of whoever is logged in, unless somebody else is to be. */
  generateToken(login?: string | null): Observable<[code: string, secret: string]> {
    return defer(async (): Promise<[string, string]> => {
      const [secret, { TOTP }] = await Promise.all([this.secrets.read(login), import('otpauth')]);
      const base32 = base32Of(secret ?? '');
      if (!secret || !base32) throw new Error('No secret of an authenticator is stored');
      const { totpLength: digits, totpPeriod: period } = totpTokenSettings;
      return [new TOTP({ secret: base32, digits, period }).generate(), secret];
    });
  }

  canGenerateToken(login?: string | null): Observable<boolean> {
    return defer(() => this.secrets.has(login));
  }
}

/** A typed secret comes in groups, a scanned one with the parameters that followed it in its address. */
const base32Of = (secret: string) => secret.replace(/&.*|\s/gs, '').toUpperCase();
