import { Injectable, inject } from '@angular/core';
import { forkJoin, type Observable } from 'rxjs';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

const { AUTHORIZATION_TOKEN, AUTH_SERVER, LK2_BEARER_TOKEN } = StorageKeys;

interface AuthSettings {
  [AUTHORIZATION_TOKEN]?: string | null | undefined;
  [AUTH_SERVER]?: string | null | undefined;
}

/** The login that this run holds, and what of it is kept for the next one. */
@Injectable({ providedIn: 'root' })
export class StoredLogin {
  private readonly storage = inject(StorageService);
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
    return forkJoin(this.storage.removeItems(AUTHORIZATION_TOKEN, AUTH_SERVER, LK2_BEARER_TOKEN));
  }

  clear(): Observable<unknown> {
    this.settings = {};
    return this.remove();
  }
}
