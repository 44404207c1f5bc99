import { InjectionToken } from '@angular/core';
import { Capacitor, registerPlugin } from '@capacitor/core';

/** What the app runs on. */
export interface Phone {
  readonly platform: string;
  /** False in a browser. */
  readonly isNative: boolean;
  hasPlugin(name: string): boolean;
}
export const PHONE = new InjectionToken<Phone>('phone', {
  factory: () => ({
    platform: Capacitor.getPlatform(),
    isNative: Capacitor.isNativePlatform(),
    hasPlugin: (name) => Capacitor.isPluginAvailable(name),
  }),
});

// Plugins that the phone's build brings. Nobody may call them in a browser.

export const FIREBASE_ANALYTICS = new InjectionToken('FirebaseAnalytics', {
  factory: () =>
    registerPlugin<{ getAppInstanceId(): Promise<{ instanceId?: string }> }>('FirebaseAnalytics'),
});
export const FIREBASE_CRASHLYTICS = new InjectionToken('FirebaseCrashlytics', {
  factory: () =>
    registerPlugin<{ addLogMessage(line: { message: string }): Promise<void> }>('FirebaseCrashlytics'),
});
