import { EMPTY, of } from 'rxjs';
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
import { SMS_FACTOR } from '@shell/http/second-factor.interceptor';
import {
  TOTP_GENERATOR,
  type TotpGenerator,
  VERIFICATION_DIALOGS,
  type VerificationDialogs,
} from '@shell/session/second-factors';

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
const dialogs: VerificationDialogs = {
  showSMS: () => EMPTY,
  showEquipment: () => EMPTY,
  showTOTP: () => EMPTY,
  showJurisdictions: () => EMPTY,
};
const totp: TotpGenerator = { canGenerateTOTP: () => of(false), generateAndVerifyTOTP: () => EMPTY };

/** What this build lacks: each answers as if it were switched off, so that whoever asks goes on. */
export const absentServices: Provider[] = [
  { provide: ANALYTICS, useValue: analytics },
  { provide: ATTRIBUTION, useValue: attribution },
  { provide: REMOTE_CONFIG, useValue: remoteConfig },
  { provide: CHAT_WIDGET, useValue: chat },
  { provide: PUSH_NOTIFICATIONS, useValue: push },
  { provide: PROFILE_PICTURES, useValue: pictures },
  { provide: VERIFICATION_DIALOGS, useValue: dialogs },
  { provide: TOTP_GENERATOR, useValue: totp },
  { provide: SMS_FACTOR, useValue: () => EMPTY },
];
