/*
 * Wraps the Capacitor plugin that reads and requests the permission for tracking, and translates
 * its status words into the server's values. The plugin comes through an injection token, so a
 * test can provide another. The service does not check the platform itself; callers do that first,
 * with the plugin name it exposes.
 */
import { Injectable, InjectionToken, inject } from '@angular/core';
import { registerPlugin } from '@capacitor/core';
import type {
  AppTrackingStatusResponse as Answer,
  AppTrackingTransparencyPlugin,
} from 'capacitor-plugin-app-tracking-transparency';
import { defer, type Observable } from 'rxjs';
import { TrackingAuthorization } from '@sdk/users/user';

export const AppTrackingStatus = {
  Authorized: 'authorized',
  Denied: 'denied',
  NotDetermined: 'notDetermined',
  Restricted: 'restricted',
} as const;
/**
 * Shares its name with the constant above but comes from the plugin's own answer type.
 */
export type AppTrackingStatus = Answer['status'];

const PLUGIN_NAME = 'AppTrackingTransparency';

export const APP_TRACKING_PLUGIN = new InjectionToken(PLUGIN_NAME, {
  // The plugin is registered when the token is first injected, not when this module loads.
  factory: () => registerPlugin<AppTrackingTransparencyPlugin>(PLUGIN_NAME),
});

const serverValues = {
  [AppTrackingStatus.Authorized]: TrackingAuthorization.Authorized,
  [AppTrackingStatus.Denied]: TrackingAuthorization.Denied,
  [AppTrackingStatus.Restricted]: TrackingAuthorization.Restricted,
  [AppTrackingStatus.NotDetermined]: TrackingAuthorization.Unrequested,
};
export const mapIOSAppTrackingStatusToServer = (status: AppTrackingStatus) => serverValues[status];

/** Whether the client lets the app follow him to other companies' apps; only iOS asks. */
@Injectable({ providedIn: 'root' })
export class AppTrackingService {
  static readonly IOSAppTrackingPluginName = PLUGIN_NAME;
  private readonly plugin = inject(APP_TRACKING_PLUGIN);

  getTrackingStatus(): Observable<Answer> {
    // defer calls the plugin on subscription and again for each further one, so an observable that
    // is kept still reads the current status.
    return defer(() => this.plugin.getStatus());
  }

  /** Asks the client, once. */
  requestPermission(): Observable<Answer> {
    return defer(() => this.plugin.requestPermission());
  }
}
