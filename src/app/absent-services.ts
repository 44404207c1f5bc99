import { of } from 'rxjs';
import type { Provider } from '@angular/core';
import {
  ANALYTICS,
  ATTRIBUTION,
  CHAT_WIDGET,
  PROFILE_PICTURES,
  PUSH_NOTIFICATIONS,
  REMOTE_CONFIG,
  type AnalyticsService,
  type AttributionService,
  type ChatWidget,
  type ProfilePictures,
  type PushNotifications,
  type RemoteConfig,
} from '@core/tokens';

const nothing = () => {};
const done = () => Promise.resolve();
const failed = () => Promise.resolve(false);

const analytics: AnalyticsService = {
  logEvent: failed,
  logScreenView: failed,
  logClick: failed,
  setUserId: done,
};
const attribution: AttributionService = {
  setupAppsFlyer: done,
  getAppsFlyerUID: () => Promise.resolve({ uid: '' }),
  setupCustomerUserIdAndLogEvent: done,
};
const fallback = <T>(_: string, value?: T) => Promise.resolve(value);
const remoteConfig: RemoteConfig = {
  activate: done,
  forceActivate: done,
  getBoolean: fallback,
  getNumber: fallback,
  getString: fallback,
  getValue: fallback,
};
const chat: ChatWidget = { hide: nothing, show: nothing, setLogin: nothing, setJurisdiction: nothing };
const push: PushNotifications = {
  isNotificationEnabledAndVisible: () => of(false),
  registerOnPushNotificationProvider: done,
};
const pictures: ProfilePictures = { getAvatar: nothing };

/** What this build lacks: each answers as if it were switched off, so that whoever asks goes on. */
export const absentServices: Provider[] = [
  { provide: ANALYTICS, useValue: analytics },
  { provide: ATTRIBUTION, useValue: attribution },
  { provide: REMOTE_CONFIG, useValue: remoteConfig },
  { provide: CHAT_WIDGET, useValue: chat },
  { provide: PUSH_NOTIFICATIONS, useValue: push },
  { provide: PROFILE_PICTURES, useValue: pictures },
];
