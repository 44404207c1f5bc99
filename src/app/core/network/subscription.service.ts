import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';
import type { Backing } from '../codec/backing';
import { toLog } from '../errors/end-on-failure';
import { LOGGER } from '../tokens';
import { NetworkManager } from './network-manager';

@Injectable({ providedIn: 'root' })
export class SubscriptionService {
  private readonly network = inject(NetworkManager);
  private readonly logger = inject(LOGGER);

  /** Asks the server, on each subscription, to push these notifications over the current connection. */
  subscribeTo(...notificationIds: number[]): Observable<Backing> {
    return new Observable((subscriber) => this.network.subscriptionRequest(notificationIds, subscriber));
  }

  /** Asks for these notifications on this connection and on each later one, ahead of every request. */
  keepSubscribed(...notificationIds: number[]): void {
    this.network.firstAtReady$.subscribe(() =>
      this.subscribeTo(...notificationIds).subscribe({ error: toLog(this.logger) }),
    );
  }
}
