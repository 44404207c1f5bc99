import { Injectable, InjectionToken, inject } from '@angular/core';
import { registerPlugin } from '@capacitor/core';
import type { SecureStoragePluginPlugin } from 'capacitor-secure-storage-plugin';
import { firstValueFrom } from 'rxjs';
import { PHONE } from '../phone';
import { StorageService } from './storage.service';

export enum OtpStorageKey {
  OTP_SECRET = 'app_otp_secret',
}

const PLUGIN = 'SecureStoragePlugin';
const key = OtpStorageKey.OTP_SECRET;

/** The phone's keychain or keystore. The package's own entry would fall back to a browser's local storage. */
export const PROTECTED_STORE = new InjectionToken<Pick<
  SecureStoragePluginPlugin,
  'get' | 'set' | 'remove' | 'keys'
> | null>(PLUGIN, {
  factory: () => {
    const phone = inject(PHONE);
    return phone.isNative && phone.hasPlugin(PLUGIN) ? registerPlugin(PLUGIN) : null;
  },
});

/** The secret from which the app makes authenticator codes. A call rejects when the protected store fails. */
@Injectable({ providedIn: 'root' })
export class OtpSecretService {
  private readonly store = inject(PROTECTED_STORE);
  private readonly plain = inject(StorageService);
  private changes = 0;

  /** False in a browser, which has no safe place for it. */
  readonly canKeep = !!this.store;

  /** Grows whenever the secret is written or removed. */
  get revision(): number {
    return this.changes;
  }

  async has(): Promise<boolean> {
    return !!(await this.movePlainCopy()) || this.isProtected();
  }

  async read(): Promise<string | null> {
    const plain = await this.movePlainCopy();
    if (plain) return plain;
    return this.store && (await this.isProtected()) ? (await this.store.get({ key })).value : null;
  }

  async write(secret: string): Promise<void> {
    await this.protect(secret);
    this.changes++;
  }

  async remove(): Promise<void> {
    await firstValueFrom(this.plain.removeItem(key));
    if (await this.isProtected()) await this.store?.remove({ key });
    this.changes++;
  }

  private async isProtected(): Promise<boolean> {
    return !!this.store && (await this.store.keys()).value.includes(key);
  }

  private async protect(value: string): Promise<void> {
    const written = await this.store?.set({ key, value });
    if (!written?.value) throw new Error('The secret could not be stored');
    await firstValueFrom(this.plain.removeItem(key));
  }

  /** Earlier versions kept the secret in the clear. Gives such a one, also when it could not be moved yet. */
  private async movePlainCopy(): Promise<string | null> {
    const secret = this.store && (await firstValueFrom(this.plain.getText(key)));
    if (!secret) return null;
    if (await this.isProtected()) return firstValueFrom(this.plain.removeItem(key)).then(() => null);
    await this.protect(secret).catch(() => {});
    return secret;
  }
}
