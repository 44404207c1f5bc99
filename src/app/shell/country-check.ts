import { Injectable, inject } from '@angular/core';
import { Observable, of, switchMap, take, catchError, map } from 'rxjs';
import { PHONE } from '@core/phone';
import { injectIsRestrictedOrigin } from '@core/restricted-origin';
import { CoreStoreService } from '@core/state/core-store.service';
import { injectCommands } from '@sdk/inject-commands';
import { UsersService } from '@sdk/users/users-service';

const BLOCKED = 'cy';

/** One of the web addresses is not open to every country. */
@Injectable({ providedIn: 'root' })
export class CountryCheck {
  private readonly isReady$ = inject(CoreStoreService).isReady$;
  private readonly users = injectCommands(UsersService);
  private readonly isRestricted = injectIsRestrictedOrigin();
  private readonly isNative = inject(PHONE).isNative;

  /** Asks the server on the first connection; its first answer decides. */
  isBlocked(): Observable<boolean> {
    if (this.isNative || !this.isRestricted) return of(false);
    return this.isReady$.pipe(
      switchMap(() => this.users.userLkGetLocation()),
      take(1),
      map(({ country }) => country === BLOCKED),
      catchError(() => of(false)),
    );
  }
}
