import { InjectionToken } from '@angular/core';
import type { FirebaseAnalyticsPlugin } from '@capacitor-firebase/analytics';
import type { FirebaseCrashlyticsPlugin } from '@capacitor-firebase/crashlytics';
import type { AppPlugin } from '@capacitor/app';
import { AppWeb } from '@capacitor/app/dist/esm/web';
import { Capacitor, registerPlugin } from '@capacitor/core';
import type { NetworkPlugin } from '@capacitor/network';
import { NetworkWeb } from '@capacitor/network/dist/esm/web';
import type { PreferencesPlugin } from '@capacitor/preferences';
import { PreferencesWeb } from '@capacitor/preferences/dist/esm/web';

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
  factory: () => registerPlugin<FirebaseAnalyticsPlugin>('FirebaseAnalytics'),
});
export const FIREBASE_CRASHLYTICS = new InjectionToken('FirebaseCrashlytics', {
  factory: () => registerPlugin<FirebaseCrashlyticsPlugin>('FirebaseCrashlytics'),
});

// What these plugins do in a browser is a few lines each. As part of the app they hold up no start; the packages'
// own entries would fetch them one by one.

export const App = registerPlugin<AppPlugin>('App', { web: () => new AppWeb() });
export const Network = registerPlugin<NetworkPlugin>('Network', { web: () => new NetworkWeb() });
export const Preferences = registerPlugin<PreferencesPlugin>('Preferences', {
  web: () => new PreferencesWeb(),
});
