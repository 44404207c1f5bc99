import { Injectable, inject } from '@angular/core';
import { type Analytics, getAnalytics, isSupported, logEvent, setUserId } from 'firebase/analytics';
import type { AnalyticsParameters } from '@core/tokens';
import { injectAttempt } from '../platform/attempt';
import { FIREBASE_APP } from '../platform/firebase-app';
import type { AnalyticsLibrary } from './analytics-library';

@Injectable({ providedIn: 'root' })
export class WebAnalyticsService implements AnalyticsLibrary {
  private readonly app = inject(FIREBASE_APP);
  private readonly attempt = injectAttempt();
  /** None in a browser without cookies or a database. */
  private readonly instance = this.attempt('Analytics:', async () =>
    (await isSupported()) ? getAnalytics(this.app) : undefined,
  );

  logEvent(name: string, parameters: AnalyticsParameters): Promise<boolean> {
    return this.tell((analytics) => logEvent(analytics, name, parameters));
  }

  async setUserId(id: string): Promise<void> {
    await this.tell((analytics) => setUserId(analytics, id));
  }

  private async tell(call: (analytics: Analytics) => void): Promise<boolean> {
    const isTold = await this.attempt('Analytics:', async () => {
      const analytics = await this.instance;
      if (analytics) call(analytics);
      return !!analytics;
    });
    return isTold ?? false;
  }
}
