import { InjectionToken, inject } from '@angular/core';
import { environment } from '@environments/environment';
import type { AppEnvironment } from '@environments/app-environment';
import { staticUrls } from '@environments/static-urls';
import type { Observable } from 'rxjs';
import { type CommonIcons, commonIcons } from './common-icons';
import { type AppLanguage, appLanguages } from './locale/app-languages';
import { type Logger, LoggerService } from './log/logger.service';
import type { StaticUrls } from './static-urls';

// What the core offers under a name, and what it wants of the floors above, which the root fills in.

export const LOGGER = new InjectionToken<Logger>('logger-token', { factory: () => inject(LoggerService) });

export const APP_ENVIRONMENT = new InjectionToken<AppEnvironment>('Application environment', {
  factory: () => environment,
});

/** How many entries one page of a paged list has. A shorter page is the last one. */
export const PAGE_SIZES = new InjectionToken('entity_paging_token', {
  factory: () => ({ events: 30, history: 10, orders: 20, positions: 20 }),
});

/** The host of a web build on which registration and the cookie notice are not offered; null when there is none. */
export const RESTRICTED_ORIGIN = new InjectionToken<string | null>('restricted-origin', {
  factory: () => inject(APP_ENVIRONMENT).restrictedOrigin,
});

export const STATIC_URLS = new InjectionToken<StaticUrls>('app-static-url_token', {
  factory: () => staticUrls,
});

export const COMMON_ICONS = new InjectionToken<CommonIcons>('app-icons-common_token', {
  factory: () => commonIcons,
});

/** By `localeId`, in the order of the language picker. */
export const APP_LANGUAGES = new InjectionToken<ReadonlyMap<string, AppLanguage>>('languages_token', {
  factory: () => appLanguages,
});

export type AnalyticsParameters = Readonly<Record<string, unknown>>;

/** Each answer tells whether the event was handed over; none ever rejects. */
export interface AnalyticsService {
  logEvent(name: string, parameters?: AnalyticsParameters): Promise<boolean>;
  logScreenView(name: string, parameters?: AnalyticsParameters): Promise<boolean>;
  logClick(name: string, parameters?: AnalyticsParameters): Promise<boolean>;
  setUserId(id: string): Promise<void>;
}
export const ANALYTICS = new InjectionToken<AnalyticsService>('analytics-service-token');

/** Reads keep the type that the configuration has; a path that ends early gives nothing. */
export interface RemoteConfig {
  activate(): Promise<void>;
  /** Fetches now, however young the last configuration is. */
  forceActivate(): Promise<void>;
  getBoolean(key: string, fallback?: boolean): Promise<boolean | undefined>;
  getNumber(key: string, fallback?: number): Promise<number | undefined>;
  getString(key: string, fallback?: string): Promise<string | undefined>;
  getValue(key: string, fallback?: unknown): Promise<unknown>;
}
export const REMOTE_CONFIG = new InjectionToken<RemoteConfig>('remote-config-provider-token');

export type PhotoPermission = 'camera' | 'photos';
export type PhotoPermissions = Readonly<Record<PhotoPermission, string>>;

export interface PhotoLibrary {
  /** The picture as a data address; rejects when the client refuses or cancels. */
  takePhoto(source: 'camera' | 'photos' | 'prompt'): Promise<string>;
  checkPermissions(): Promise<PhotoPermissions>;
  requestPermissions(permissions: PhotoPermission[]): Promise<PhotoPermissions>;
}
export const PHOTO_LIBRARY = new InjectionToken<PhotoLibrary>('photo_library.service');

/** Tells an outside service which advertisement an installation came from. No call ever rejects. */
export interface AttributionService {
  setupAppsFlyer(): Promise<void>;
  getAppsFlyerUID(): Promise<{ uid: string }>;
  setupCustomerUserIdAndLogEvent(name: string, parameters: AnalyticsParameters): Promise<void>;
}
export const ATTRIBUTION = new InjectionToken<AttributionService>('apps-flyer-analytics-service-token');

/** The support chat: who the client is to it, and whether its button is there. */
export interface ChatWidget {
  hide(): void;
  show(): void;
  setLogin(login: string): void;
  setJurisdiction(jurisdiction: string): void;
}
export const CHAT_WIDGET = new InjectionToken<ChatWidget>('chat-widget-token');

export interface PushNotifications {
  /** Whether the phone lets the app show notifications; false in a browser. */
  isNotificationEnabledAndVisible(): Observable<boolean>;
  /** The phone's token arrives later, in the state. */
  registerOnPushNotificationProvider(): Promise<void>;
  /** Asks again where the phone allows that, and else opens its settings. Nothing in a browser. */
  proceedToEnablePushAgain(): Promise<void>;
}
export const PUSH_NOTIFICATIONS = new InjectionToken<PushNotifications>('push-notifications-token');

export interface ProfilePictures {
  /** The picture of whoever is logged in, as a data address. */
  readonly avatar$: Observable<string | undefined>;
  /** Publishes the picture that this phone keeps for the client. */
  getAvatar(userId: string): Promise<void>;
}
export const PROFILE_PICTURES = new InjectionToken<ProfilePictures>('profile_pic.service');

/**
 * Loads the hosts of the personal area by jurisdiction, and the one of all others under DEFAULT. Nobody
 * provides it yet: the app asks the server for whole addresses.
 */
export const MEMBER_AREA_DOMAINS = new InjectionToken<() => Observable<Readonly<Record<string, string>>>>(
  'member_area_url_builder-token',
);
