/** What an installation fills in: its hosts (without scheme) and its keys at outside services. */
export interface Deployment {
  production: boolean;
  /** False only where the servers listen on loopback: their addresses then start with ws:// and http://. */
  encrypted: boolean;
  guestServer: string;
  tradingServer: string;
  memberServer: string;
  /** The host of a web build that offers neither registration nor the cookie notice, and is closed to one country. */
  restrictedOrigin?: string;
  analytics: {
    apiKey: string;
    authDomain: string;
    projectId: string;
    storageBucket: string;
    messagingSenderId: string;
    appId: string;
    measurementId: string;
    utmContentToken: string;
  };
  attribution: { appID: string; devKey: string };
  tagManager: string;
  captcha: { v3: string; v2: string; script: string };
  chatWidget: string;
  /** A script that stands in for the web SDK of the identity service. */
  identityScript?: string;
}

/** The app's one configuration record, fixed at build time. */
export type AppEnvironment = ReturnType<typeof appEnvironment>;

export function appEnvironment(deployment: Deployment) {
  return {
    production: deployment.production,
    encrypted: deployment.encrypted,
    restrictedOrigin: deployment.restrictedOrigin ?? null,
    lkMode: 'fromServer',
    wsConn: {
      guestServer: deployment.guestServer,
      defaultTradingServer: deployment.tradingServer,
      reconnectInterval: 2000,
      reconnectAttempts: -1,
      pingTimeout: 2000,
      pongTimeout: 60000,
    },
    openApi: {
      url: deployment.memberServer,
      reconnectInterval: 2000,
      reconnectAttempts: -1,
      pongTimeout: 65000,
    },
    fbOptions: deployment.analytics,
    fbRemoteConfigSettings: {
      fetchTimeoutMillis: 30000,
      minimumFetchIntervalMillis: 900000,
      configVersion: 'v1',
    },
    appsFlyerInit: {
      appID: deployment.attribution.appID,
      devKey: deployment.attribution.devKey,
      isDebug: true,
      waitForATTUserAuthorization: 10,
      minTimeBetweenSessions: 6,
      registerOnDeepLink: true,
      registerConversionListener: true,
      registerOnAppOpenAttribution: false,
      deepLinkTimeout: 4000,
      useReceiptValidationSandbox: true,
      useUninstallSandbox: false,
    },
    gtmAnalytics: { token: deployment.tagManager },
    reCaptchaV3SiteKey: deployment.captcha.v3,
    reCaptchaV2SiteKey: deployment.captcha.v2,
    reCaptchaScript: deployment.captcha.script,
    identityScript: deployment.identityScript ?? null,
    splashDuration: 3000,
    permissionsRequired: false,
    buildNumber: 1196,
    logsCount: 100,
    appName: 'mobile-pwa',
    appVersion: '4.8.3',
    appStorageVersion: 'v.7',
    respondIoScriptDomain: deployment.chatWidget,
  };
}

export const noOutsideServices = {
  analytics: {
    apiKey: '',
    authDomain: '',
    projectId: '',
    storageBucket: '',
    messagingSenderId: '',
    appId: '',
    measurementId: '',
    utmContentToken: '',
  },
  attribution: { appID: '', devKey: '' },
  tagManager: '',
  captcha: { v3: '', v2: '', script: 'https://www.google.com/recaptcha/api.js' },
  chatWidget: '',
};
