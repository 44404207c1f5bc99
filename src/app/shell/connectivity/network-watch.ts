import { Injectable, inject } from '@angular/core';
import type { ConnectionStatus as NetworkStatus } from '@capacitor/network';
import { Store } from '@ngrx/store';
import {
  BehaviorSubject,
  type Subscription,
  combineLatest,
  delay,
  distinctUntilChanged,
  switchMap,
} from 'rxjs';
import { Network } from '@core/phone';
import { updateConnectivityHealthState } from '@core/state/actions';
import { ConnectionStatus, ConnectivityIssue } from '@core/state/connection-status';
import { selectConnectionStatus } from '@core/state/selectors';
import { APP_ENVIRONMENT, LOGGER } from '@core/tokens';

/** Tells a phone without network from a server that does not answer, while the app is in the foreground. */
@Injectable({ providedIn: 'root' })
export class NetworkWatch {
  private readonly store = inject(Store);
  private readonly logger = inject(LOGGER);
  private readonly patience = 2 * inject(APP_ENVIRONMENT).splashDuration;

  /** Nothing before the first reading. */
  readonly networkStatus$ = new BehaviorSubject<NetworkStatus | undefined>(undefined);
  private readonly appInitialized = new BehaviorSubject(false);
  private listener: ReturnType<typeof Network.addListener> | undefined;
  private health: Subscription | undefined;

  start(): void {
    this.logger.warn('Restore Network Listeners - RESUME');
    this.listener = Network.addListener('networkStatusChange', (status) => this.networkStatus$.next(status));
    void Network.getStatus().then((status) => this.networkStatus$.next(status));
    this.health = this.watchHealth();
  }

  stop(): void {
    this.logger.warn('Teardown Network Listeners - PAUSE');
    void this.listener?.then((listener) => listener.remove());
    this.health?.unsubscribe();
    this.store.dispatch(updateConnectivityHealthState({ state: ConnectivityIssue.NONE }));
  }

  /** A start and a resume have some seconds to connect before anybody hears of it. */
  private watchHealth(): Subscription {
    return this.appInitialized
      .pipe(
        distinctUntilChanged(),
        delay(this.patience),
        switchMap(() => combineLatest([this.store.select(selectConnectionStatus), this.networkStatus$])),
      )
      .subscribe(([connection, network]) => {
        this.store.dispatch(updateConnectivityHealthState({ state: issue(connection, network) }));
        this.appInitialized.next(true);
      });
  }
}

function issue(connection: ConnectionStatus, network: NetworkStatus | undefined): ConnectivityIssue {
  if (!network?.connected) return ConnectivityIssue.NETWORK;
  // a server that lets nobody in is no better than none
  return connection === ConnectionStatus.Ready ? ConnectivityIssue.NONE : ConnectivityIssue.SERVER;
}
