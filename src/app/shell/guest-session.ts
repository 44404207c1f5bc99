/*
 * Sends an authorize request each time the store's isConnected$ emits, and turns the answer into a
 * fixed series of store actions. A newer emission drops a login still under way, so a late answer
 * for a former connection never reaches the store. A failed login is absorbed in login() and shows
 * only as a connection status. The subscription is made in the constructor, so the work begins as
 * soon as something injects the service.
 */
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, switchMap } from 'rxjs';
import {
  appUpdateCheckOnLogin,
  clientReady,
  sessionIdentityUpdate,
  sessionUpdate,
  updateConnectionState,
} from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { CoreStoreService } from '@core/state/core-store.service';
import { APP_ENVIRONMENT } from '@core/tokens';
import { AuthProvider, type AuthorizeResponse } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';

/** Logs every new connection in as a guest. */
@Injectable({ providedIn: 'root' })
export class GuestSession {
  private readonly store = inject(CoreStoreService);
  private readonly environment = inject(APP_ENVIRONMENT);
  private readonly users = inject(UsersService);
  private readonly hostname = inject(DOCUMENT).location.hostname;

  constructor() {
    this.store.isConnected$
      .pipe(
        switchMap(() => this.login()),
        takeUntilDestroyed(),
      )
      .subscribe((answer) => this.ready(answer));
  }

  private login() {
    const { appVersion, buildNumber } = this.environment;
    return this.users
      .userAuthorize({
        authProvider: AuthProvider.LK,
        connectionName: 'web',
        language: 'en',
        appVersion: `${appVersion} (${buildNumber})`,
      })
      .pipe(
        catchError(() => {
          // Caught on the inner stream: an error that got as far as the outer pipe would end the
          // subscription, and no later connection would be logged in.
          this.store.dispatch(updateConnectionState({ status: ConnectionStatus.TemporaryDisconnected }));
          return EMPTY;
        }),
      );
  }

  /** Whoever waits for the last action finds the status, the answer and the identity in place. */
  private ready(answer: AuthorizeResponse): void {
    const login = answer.login ?? '';
    const isGuest = !!answer.isGuest;
    const identityInfo = { login, isGuest, shouldShowGuest: !!answer.shouldShowGuest, isLK2: !!answer.isLK2 };
    // An answer without a protocol version is passed on as 0.
    this.store.dispatch(appUpdateCheckOnLogin({ protocolId: answer.pwaProtocolVersion ?? 0 }));
    this.store.dispatch(updateConnectionState({ status: ConnectionStatus.Ready }));
    this.store.dispatch(sessionUpdate({ authResponse: answer }));
    this.store.dispatch(sessionIdentityUpdate({ identityInfo }));
    this.store.dispatch(clientReady({ isGuest, login, hostname: this.hostname }));
  }
}
