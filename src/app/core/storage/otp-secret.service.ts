import { Injectable, InjectionToken, inject } from '@angular/core';
import { registerPlugin } from '@capacitor/core';
import { Store } from '@ngrx/store';
import type { SecureStoragePluginPlugin } from 'capacitor-secure-storage-plugin';
import { BehaviorSubject, defer, filter, firstValueFrom, of, timeout } from 'rxjs';
import { PHONE } from '../phone';
import { selectIdentity } from '../state/selectors';
import { StorageService } from './storage.service';

export enum OtpStorageKey {
  OTP_SECRET = 'app_otp_secret',
}

const PLUGIN = 'SecureStoragePlugin';
const key = OtpStorageKey.OTP_SECRET;
const keyOf = (login: string) => `${key}.${login}`;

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

/** Milliseconds. Some phones' store never answers, and a login or a menu waits for it. */
const PATIENCE = 3000;

/** Null where the server has not named the client who is logging in. */
type Owner = string | null | Promise<string>;

/**
 * The secrets from which the app makes authenticator codes, each for the client who has put it there. Without an owner
 * a call is about whoever is logged in. It rejects when the protected store fails.
 */
@Injectable({ providedIn: 'root' })
export class OtpSecretService {
  private readonly store = inject(PROTECTED_STORE);
  private readonly plain = inject(StorageService);
  private readonly client = new BehaviorSubject<string | null>(null);
  private changes = 0;

  constructor() {
    inject(Store)
      .select(selectIdentity)
      // absent during a pause, when the client is still the same
      .pipe(filter((identity) => identity !== undefined))
      .subscribe((identity) => this.client.next(identity?.login ?? null));
  }

  /** Grows whenever a secret is written or removed. */
  get revision(): number {
    return this.changes;
  }

  async has(owner: Owner = this.whoever()): Promise<boolean> {
    const login = await owner;
    return inTime(
      async () => !!(await this.movePlainCopy()) || !!(await this.keyFor(login)),
      () => false,
    );
  }

  async read(owner: Owner = this.whoever()): Promise<string | null> {
    const login = await owner;
    return inTime(
      async () => {
        const plain = await this.movePlainCopy();
        const own = await this.keyFor(login);
        return own && this.store ? (await this.store.get({ key: own })).value : plain;
      },
      () => null,
    );
  }

  async write(secret: string): Promise<void> {
    const own = keyOf(await this.whoever());
    await inTime(async () => {
      await this.protect(own, secret);
      this.changes++;
    });
  }

  async remove(): Promise<void> {
    const login = await this.whoever();
    await inTime(async () => {
      const own = await this.keyFor(login);
      if (own) await this.store?.remove({ key: own });
      if (own !== keyOf(login)) await firstValueFrom(this.plain.removeItem(key));
      this.changes++;
    });
  }

  /** A secret of nobody's has let this client in, and is his from now on. */
  async adopt(owner: string | null): Promise<void> {
    if (!this.store || owner === null || (await this.keyFor(owner)) !== key) return;
    await this.protect(keyOf(owner), (await this.store.get({ key })).value);
    await this.store.remove({ key });
  }

  private whoever(): Promise<string> {
    return firstValueFrom(this.client.pipe(filter((login) => login !== null)));
  }

  /** Of his own secret, or of one of an earlier version, which noted no owner. */
  private async keyFor(owner: Owner): Promise<string | undefined> {
    const [login, kept] = [await owner, await this.keys()];
    const wanted = login === null ? [key, ...kept] : [keyOf(login), key];
    return wanted.find((one) => kept.includes(one));
  }

  private async keys(): Promise<string[]> {
    return (await this.store?.keys())?.value.filter((one) => one.startsWith(key)) ?? [];
  }

  private async protect(to: string, value: string): Promise<void> {
    const written = await this.store?.set({ key: to, value });
    if (!written?.value) throw new Error('The secret could not be stored');
  }

  /** The first versions kept the secret unprotected. It is moved, or given as it is while that fails. */
  private async movePlainCopy(): Promise<string | null> {
    const secret = this.store && (await firstValueFrom(this.plain.getText(key)));
    if (!secret) return null;
    const isProtected = (await this.keys()).includes(key);
    if (!isProtected) {
      const moved = this.protect(key, secret).then(
        () => true,
        () => false,
      );
      if (!(await moved)) return secret;
    }
    await firstValueFrom(this.plain.removeItem(key));
    return null;
  }
}

/**
 * A store that stays silent fails the work, unless there is something to say `instead`. The work goes on by itself: a
 * late answer must not be taken for an empty store.
 */
const inTime = <Result>(work: () => Promise<Result>, instead?: () => Result): Promise<Result> =>
  firstValueFrom(
    defer(work).pipe(timeout({ first: PATIENCE, ...(instead && { with: () => of(instead()) }) })),
  );
