import type { AnalyticsParameters } from '@core/tokens';

/** Where events go: the plugin on a phone, the web library in a browser. No call ever rejects. */
export interface AnalyticsLibrary {
  /** Whether the event was handed over. */
  logEvent(name: string, parameters: AnalyticsParameters): Promise<boolean>;
  setUserId(id: string): Promise<void>;
}
