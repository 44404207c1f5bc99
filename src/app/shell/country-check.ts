import { Injectable, inject } from '@angular/core';
import { Observable, of, switchMap, take, catchError, map } from 'rxjs';
import { PHONE } from '@core/phone';
import { CoreStoreService } from '@core/state/core-store.service';
import { RESTRICTED_ORIGIN } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { injectCommands } from '@sdk/inject-commands';
import { UsersService } from '@sdk/users/users-service';

const BLOCKED = 'cy';

/** One of the web addresses is not open to every country. */
@Injectable({ providedIn: 'root' })
export class CountryCheck {
  private readonly isReady$ = inject(CoreStoreService).isReady$;
  private readonly users = injectCommands(UsersService);
  private readonly restrictedOrigin = inject(RESTRICTED_ORIGIN);
  private readonly origin = inject(WindowRef).NativeWindow.location.origin;
  private readonly isNative = inject(PHONE).isNative;

  /** Asks the server on the first connection; its first answer decides. */
  isBlocked(): Observable<boolean> {
    if (this.isNative || !this.restrictedOrigin || !this.origin.includes(this.restrictedOrigin))
      return of(false);
    return this.isReady$.pipe(
      switchMap(() => this.users.userLkGetLocation()),
      take(1),
      map(({ country }) => country === BLOCKED),
      catchError(() => of(false)),
    );
  }
}
