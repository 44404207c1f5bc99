/*
 * Sends events and the user id to Firebase's web library. The library is started once, when the
 * service is created, and both public methods go through tell, which waits for that start. Calls
 * made early are thus held back, not lost, and where the browser is unsupported they end quietly
 * with false.
 */
import { Injectable, inject } from '@angular/core';
import { type Analytics, initializeAnalytics, isSupported, logEvent, setUserId } from 'firebase/analytics';
import type { AnalyticsParameters } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { injectAttempt } from '../platform/attempt';
import { FIREBASE_APP } from '../platform/firebase-app';
import type { AnalyticsLibrary } from './analytics-library';

@Injectable({ providedIn: 'root' })
export class WebAnalyticsService implements AnalyticsLibrary {
  private readonly app = inject(FIREBASE_APP);
  private readonly page = inject(WindowRef).NativeWindow;
  /**
   * Must stay above the instance field, whose initialiser calls it while the service is being
   * constructed.
   */
  private readonly attempt = injectAttempt();
  /** None in a browser without cookies or a database. */
  private readonly instance = this.attempt('Analytics:', async () =>
    (await isSupported()) ? initializeAnalytics(this.app, { config: this.address() }) : undefined,
  );

  logEvent(name: string, parameters: AnalyticsParameters): Promise<boolean> {
    return this.tell((analytics) => logEvent(analytics, name, parameters));
  }

  async setUserId(id: string): Promise<void> {
    await this.tell((analytics) => setUserId(analytics, id));
  }

  /** The library tells by itself where it was started, and the link of an e-mail holds a secret. */
  private address(): { page_location?: string } {
    // A query such as '?lang=en&code=7' makes the reported address origin plus path, without query
    // or fragment. With '?lang=en' the result is an empty object, and the library uses the address
    // it finds itself.
    const { origin, pathname, search } = this.page.location;
    return /[?&](token|code)=/.test(search) ? { page_location: origin + pathname } : {};
  }

  /**
   * True means that the library took the call, not that anything arrived at a server: call returns
   * nothing to wait for. Without an instance, or after a failed attempt, the answer is false.
   */
  private async tell(call: (analytics: Analytics) => void): Promise<boolean> {
    const isTold = await this.attempt('Analytics:', async () => {
      const analytics = await this.instance;
      if (analytics) call(analytics);
      return !!analytics;
    });
    return isTold ?? false;
  }
}
