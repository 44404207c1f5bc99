/*
 * Stands in for attribution without calling any plugin: both setup methods resolve at once, and
 * the uid is a fixed text.
 */
import { Injectable } from '@angular/core';
import type { AttributionService } from '@core/tokens';

/** Outside production no installation is counted. */
@Injectable({ providedIn: 'root' })
export class AppsFlyerStub implements AttributionService {
  async setupAppsFlyer(): Promise<void> {}

  async getAppsFlyerUID(): Promise<{ uid: string }> {
    return { uid: 'banana' };
  }

  async setupCustomerUserIdAndLogEvent(): Promise<void> {}
}
