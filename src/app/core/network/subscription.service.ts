import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';
import type { Backing } from '../codec/backing';
import { NetworkManager } from './network-manager';

@Injectable({ providedIn: 'root' })
export class SubscriptionService {
  private readonly network = inject(NetworkManager);

  /** Asks the server, on each subscription, to push these notifications over the current connection. */
  subscribeTo(...notificationIds: number[]): Observable<Backing> {
    return new Observable((subscriber) => this.network.subscriptionRequest(notificationIds, subscriber));
  }
}
