import { Injectable, inject } from '@angular/core';
import { type MonoTypeOperatorFunction, Observable, switchMap } from 'rxjs';
import type { Backing } from '../codec/backing';
import { NetworkManager } from './network-manager';

@Injectable({ providedIn: 'root' })
export class SubscriptionService {
  private readonly network = inject(NetworkManager);

  /** Asks the server, on each subscription, to push these notifications over the current connection. */
  subscribeTo(...notificationIds: number[]): Observable<Backing> {
    return new Observable((subscriber) => this.network.subscriptionRequest(notificationIds, subscriber));
  }

  /**
   * Asks for these notifications on this connection and on each later one, ahead of every request. `askAgain`
   * has until the next connection to mend a refusal.
   */
  keepSubscribed(notificationIds: readonly number[], askAgain: MonoTypeOperatorFunction<Backing>): void {
    this.network.firstAtReady$
      .pipe(switchMap(() => this.subscribeTo(...notificationIds).pipe(askAgain)))
      .subscribe();
  }
}
