import { Injectable, inject } from '@angular/core';
import { catchError, forkJoin, type Observable, of } from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService, type StoredPair } from '@core/storage/storage.service';
import { LOGGER } from '@core/tokens';

const { AUTHORIZATION_TOKEN, AUTH_SERVER, LK2_BEARER_TOKEN } = StorageKeys;

interface AuthSettings {
  [AUTHORIZATION_TOKEN]?: string | null | undefined;
  [AUTH_SERVER]?: string | null | undefined;
}

/** The login that this run holds, and what of it is kept for the next one. */
@Injectable({ providedIn: 'root' })
export class StoredLogin {
  private readonly storage = inject(StorageService);
  private readonly logger = inject(LOGGER);
  private settings: AuthSettings = {};

  hold(token: string | null | undefined, server: string | null): void {
    this.settings = { [AUTHORIZATION_TOKEN]: token, [AUTH_SERVER]: server };
  }

  /** Keeps the login that this run holds. */
  restore(): void {
    Object.entries(this.settings).forEach(([key, value]) => this.storage.setItem(key, value));
  }

  /** The removals start at once; the stream tells when all are done. */
  remove(): Observable<unknown> {
    return this.settled(this.storage.removeItems(AUTHORIZATION_TOKEN, AUTH_SERVER, LK2_BEARER_TOKEN));
  }

  /** The same for writing. */
  write(...pairs: StoredPair[]): Observable<unknown> {
    return this.settled(pairs.map(({ key, value }) => this.storage.setItem(key, value)));
  }

  clear(): Observable<unknown> {
    this.settings = {};
    return this.remove();
  }

  /** A storage that is full or blocked must not keep anybody from logging in. */
  private settled(work: Observable<void>[]): Observable<unknown> {
    const logged = catchError((error: unknown) => of(this.logger.error(`Login: ${failureText(error)}`)));
    return forkJoin(work.map((one) => one.pipe(logged)));
  }
}
