/*
 * Offers the core state as ready-made streams, together with a way to dispatch. The streams select
 * from the one store; the status and session streams then narrow that by filtering or mapping.
 * Those built on the session stay silent while their value is null, so they tell of a login but
 * not of its end.
 */
import { Injectable, InjectionToken, inject } from '@angular/core';
import { type Action, Store } from '@ngrx/store';
import { filter, map, type Observable, take } from 'rxjs';
import { ConnectionStatus } from './connection-status';
import {
  selectApplicationState,
  selectConnectionConfig,
  selectConnectionStatus,
  selectConnectivityHealthState,
  selectCurrentLocale,
  selectIdentity,
  selectLoginResponse,
} from './selectors';

/** How the connection and the command network read and change the core state. */
@Injectable({ providedIn: 'root' })
export class CoreStoreService {
  /**
   * Has to stay first: the fields below use it while they are initialised.
   */
  private readonly store = inject(Store);

  /**
   * An arrow function keeps `this` when it is passed on as a callback.
   */
  readonly dispatch = (action: Action): void => this.store.dispatch(action);

  readonly connectionConfig$ = this.store.select(selectConnectionConfig);
  readonly connectionStatus$ = this.store.select(selectConnectionStatus);
  readonly connectivityIssueStatus$ = this.store.select(selectConnectivityHealthState);
  /**
   * Emits the status itself, not a boolean, and says nothing when the connection is lost.
   */
  readonly isConnected$ = this.connectionStatus$.pipe(filter((s) => s === ConnectionStatus.Connected));
  readonly isReady$ = this.connectionStatus$.pipe(filter((s) => s === ConnectionStatus.Ready));
  /** For a request that is sent once. Before Ready it would be dropped. */
  readonly onceReady$ = this.isReady$.pipe(take(1));
  readonly sessionConnectionInfo$ = this.store.select(selectLoginResponse).pipe(filter(isSet));
  readonly sessionIdentityInfo$ = this.store.select(selectIdentity).pipe(filter(isSet));
  readonly isGuest$ = this.sessionIdentityInfo$.pipe(map(({ isGuest }) => isGuest));
  readonly isAuthenticated$ = this.isGuest$.pipe(map((isGuest) => !isGuest));
  readonly guestSessionSupported$ = this.sessionIdentityInfo$.pipe(
    map((identity) => identity.shouldShowGuest),
  );
  readonly currentLocale$ = this.store.select(selectCurrentLocale);
  readonly applicationState$ = this.store.select(selectApplicationState);
}

/** Whether whoever is logged in belongs to the second-generation personal area; silent while nobody is. */
export const IS_LK2_SESSION = new InjectionToken<Observable<boolean>>('IS_LK2_SESSION', {
  factory: () => inject(CoreStoreService).sessionIdentityInfo$.pipe(map(({ isLK2 }) => isLK2)),
});

/**
 * Lets 0, false and empty text through. It may stand below the class because the fields call on it
 * only when the service is constructed, after the module has run.
 */
const isSet = <T>(value: T | null | undefined): value is T => value !== null && value !== undefined;
