/*
 * Passes installation data and events to the AppsFlyer plugin. Each plugin call runs through the
 * shared attempt helper with its own log label. The customer id reaches the plugin by two ways, as
 * the device id right after the start and later as the client's id taken from an event's
 * parameters.
 */
import { Injectable, inject } from '@angular/core';
import { AppsFlyer } from 'appsflyer-capacitor-plugin';
import { AppService } from '@core/app.service';
import { APP_ENVIRONMENT, type AnalyticsParameters, type AttributionService, LOGGER } from '@core/tokens';
import { injectAttempt } from '../platform/attempt';

const customerUserId = 'af_customer_user_id';
const trvxPrefix = 'trvx-';

/** On a phone only. */
@Injectable({ providedIn: 'root' })
export class AppsFlyerService implements AttributionService {
  private readonly config = inject(APP_ENVIRONMENT).appsFlyerInit;
  private readonly app = inject(AppService);
  private readonly logger = inject(LOGGER);
  private readonly attempt = injectAttempt();

  setupAppsFlyer(): Promise<void> {
    // The id is set inside the same attempt, after the awaited start, so a start that fails sets
    // none.
    return this.attempt('AppsFlyer init err ~~>', async () => {
      await AppsFlyer.initSDK(this.config);
      this.setupCustomerUserId(this.app.getDeviceUUID());
    });
  }

  async getAppsFlyerUID(): Promise<{ uid: string }> {
    // An attempt that yields nothing becomes an empty uid, so callers can read the property
    // without a check.
    return (await this.attempt('getAppsFlyerUID err ~~>', () => AppsFlyer.getAppsFlyerUID())) ?? { uid: '' };
  }

  async setupCustomerUserIdAndLogEvent(eventName: string, parameters: AnalyticsParameters): Promise<void> {
    // Drops the prefix: 'trvx-10021' becomes '10021'. A missing parameter becomes an empty text,
    // and then neither the id is set nor the event logged.
    const id = String(parameters[customerUserId] ?? '').replace(trvxPrefix, '');
    if (!id) return;
    this.setupCustomerUserId(id);
    await this.attempt('logEvent err ~~>', async () => {
      // The bare id is written after the spread and so replaces the prefixed one; the event and
      // the plugin's customer id then agree.
      const { res } = await AppsFlyer.logEvent({
        eventName,
        eventValue: { ...parameters, [customerUserId]: id },
      });
      this.logger.info(`logEvent ~~> ${res}`);
    });
  }

  /** The plugin takes the id, but answers only a failure: nobody may wait for it. */
  private setupCustomerUserId(cuid: string): void {
    void this.attempt('setCustomerUserId err ~~>', () => AppsFlyer.setCustomerUserId({ cuid }));
  }
}
