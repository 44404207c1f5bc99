import { type Provider, inject } from '@angular/core';
import { defer, map, of, switchMap } from 'rxjs';
import { PHONE } from '@core/phone';
import {
  ANALYTICS,
  APP_ENVIRONMENT,
  ATTRIBUTION,
  type AnalyticsService,
  type AttributionService,
  CHAT_WIDGET,
  type ChatWidget,
  PHOTO_LIBRARY,
  PROFILE_PICTURES,
  PUSH_NOTIFICATIONS,
  type PhotoLibrary,
  type ProfilePictures,
  type PushNotifications,
  REMOTE_CONFIG,
  type RemoteConfig,
} from '@core/tokens';
import type { AnalyticsLibrary } from '../analytics/analytics-library';
import { lateService } from './late-service';

/** The phone's and the outside services. The first load holds only these fronts, which answer until they are there. */
export const providePlatform = (): Provider[] => [
  { provide: ANALYTICS, useFactory: analytics },
  { provide: ATTRIBUTION, useFactory: attribution },
  { provide: REMOTE_CONFIG, useFactory: remoteConfig },
  { provide: CHAT_WIDGET, useFactory: chat },
  { provide: PUSH_NOTIFICATIONS, useFactory: push },
  { provide: PHOTO_LIBRARY, useFactory: camera },
  { provide: PROFILE_PICTURES, useFactory: pictures },
];

function analytics(): AnalyticsService {
  const { apiKey, measurementId, utmContentToken } = inject(APP_ENVIRONMENT).fbOptions;
  const { isNative } = inject(PHONE);
  const mandatoryParams = { utm_content_first: utmContentToken };
  const library = lateService<AnalyticsLibrary>(
    async () =>
      isNative
        ? (await import('../analytics/native-analytics.service')).NativeAnalyticsService
        : (await import('../analytics/web-analytics.service')).WebAnalyticsService,
    !!apiKey && (isNative || !!measurementId),
  );
  const logEvent: AnalyticsService['logEvent'] = async (name, parameters) => {
    const delivery = library.use((service) => service.logEvent(name, { ...mandatoryParams, ...parameters }));
    return !!library.now() && !!(await delivery);
  };
  return {
    logEvent,
    logScreenView: (name, parameters) => logEvent('screen_view', { screen_name: name, ...parameters }),
    logClick: (name, parameters) => logEvent('Click', { event_name: name, ...(!isNative && parameters) }),
    setUserId: async (id) => void library.use((service) => service.setUserId(id)),
  };
}

function attribution(): AttributionService {
  const { production, appsFlyerInit } = inject(APP_ENVIRONMENT);
  const appsFlyer = lateService<AttributionService>(
    async () =>
      production
        ? (await import('../analytics/apps-flyer.service')).AppsFlyerService
        : (await import('../analytics/apps-flyer-stub')).AppsFlyerStub,
    inject(PHONE).isNative && (!production || !!appsFlyerInit.devKey),
  );
  return {
    setupAppsFlyer: () => appsFlyer.use((service) => service.setupAppsFlyer()),
    getAppsFlyerUID: async () => (await appsFlyer.use((service) => service.getAppsFlyerUID())) ?? { uid: '' },
    setupCustomerUserIdAndLogEvent: (name, parameters) =>
      appsFlyer.use((service) => service.setupCustomerUserIdAndLogEvent(name, parameters)),
  };
}

function remoteConfig(): RemoteConfig {
  const config = lateService<RemoteConfig>(
    async () => (await import('../remote-config/remote-config.service')).RemoteConfigService,
    !!inject(APP_ENVIRONMENT).fbOptions.apiKey,
  );
  return {
    activate: () => config.use((service) => service.activate()),
    forceActivate: () => config.use((service) => service.forceActivate()),
    getBoolean: async (key, fallback) => config.now()?.getBoolean(key, fallback) ?? fallback,
    getNumber: async (key, fallback) => config.now()?.getNumber(key, fallback) ?? fallback,
    getString: async (key, fallback) => config.now()?.getString(key, fallback) ?? fallback,
    getValue: async (key, fallback) => config.now()?.getValue(key, fallback) ?? fallback,
  };
}

function chat(): ChatWidget {
  const widget = lateService(
    async () => (await import('../chat/chat-widget.service')).ChatWidgetService,
    !!inject(APP_ENVIRONMENT).respondIoScriptDomain,
  );
  void widget.use((service) => service.loadChatWidget());
  return {
    hide: () => void widget.use((service) => service.hide()),
    show: () => void widget.use((service) => service.show()),
    setLogin: (login) => void widget.use((service) => service.setLogin(login)),
    setJurisdiction: (code) => void widget.use((service) => service.setJurisdiction(code)),
  };
}

function push(): PushNotifications {
  const { isNative } = inject(PHONE);
  const pushes = lateService(
    async () => (await import('../push/push-notification.service')).PushNotificationService,
    isNative,
  );
  return {
    isNotificationEnabledAndVisible: () =>
      isNative ? defer(() => pushes.use((service) => service.isPermitted())).pipe(map(Boolean)) : of(false),
    registerOnPushNotificationProvider: () =>
      pushes.use((service) => service.registerOnPushNotificationProvider()),
    proceedToEnablePushAgain: () => pushes.use((service) => service.proceedToEnablePushAgain()),
  };
}

function camera(): PhotoLibrary {
  const library = lateService(async () => (await import('../phone/camera.service')).CameraService);
  const ask = async <Answer>(question: (service: PhotoLibrary) => Promise<Answer>) =>
    (await library.use(question)) ?? Promise.reject(new Error('The camera is not available'));
  return {
    takePhoto: (source) => ask((service) => service.takePhoto(source)),
    checkPermissions: () => ask((service) => service.checkPermissions()),
    requestPermissions: (permissions) => ask((service) => service.requestPermissions(permissions)),
  };
}

function pictures(): ProfilePictures {
  const kept = lateService(
    async () => (await import('@ui/profile-picture/profile-picture.service')).ProfilePictureService,
  );
  const later$ = defer(() => kept.use(({ avatar$ }) => avatar$)).pipe(switchMap((avatar$) => avatar$ ?? []));
  return {
    avatar$: defer(() => kept.now()?.avatar$ ?? later$),
    getAvatar: (userId) => kept.use((service) => service.getAvatar(userId)),
  };
}
