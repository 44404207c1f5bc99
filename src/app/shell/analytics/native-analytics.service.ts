/*
 * Sends events and the user id to the Firebase plugin of the phone. Events are repeated on failure
 * and report whether they got through; the user id is tried once.
 */
import { Injectable, inject } from '@angular/core';
import { defer, firstValueFrom, map, retry } from 'rxjs';
import { FIREBASE_ANALYTICS } from '@core/phone';
import type { AnalyticsParameters } from '@core/tokens';
import { injectAttempt } from '../platform/attempt';
import type { AnalyticsLibrary } from './analytics-library';

/**
 * Repeats after the first try, so a failing event is sent at most four times.
 */
const RETRIES = 3;

@Injectable({ providedIn: 'root' })
export class NativeAnalyticsService implements AnalyticsLibrary {
  private readonly plugin = inject(FIREBASE_ANALYTICS);
  private readonly attempt = injectAttempt();

  async logEvent(name: string, params: AnalyticsParameters): Promise<boolean> {
    // The defer makes each retry call the plugin anew; a promise created once would only repeat
    // its first failure. The answer is true after the first success, and false once the attempt
    // yields nothing.
    const delivery = defer(() => this.plugin.logEvent({ name, params })).pipe(
      retry(RETRIES),
      map(() => true),
    );
    return (await this.attempt('Analytics:', () => firstValueFrom(delivery))) ?? false;
  }

  setUserId(userId: string): Promise<void> {
    return this.attempt('Analytics:', () => this.plugin.setUserId({ userId }));
  }
}
