import type { Page } from '@playwright/test';

/** What the methods of native plugins answer, by plugin and method. They run in the test; a throw rejects. */
export type FakePlugins = Record<string, Record<string, (options: never) => unknown>>;

type Listener = (event: unknown) => void;
declare const askPhone: (plugin: string, method: string, options: unknown) => Promise<unknown>;
declare const phoneListeners: Map<string, { of: string; listener: Listener }>;

const done = () => {};
const allowed = () => ({ receive: 'granted', display: 'granted' });

/** A phone whose owner has allowed notifications, and on which nothing goes wrong. */
const usual: FakePlugins = {
  App: { exitApp: done },
  AppUpdate: { openAppStore: done },
  AppsFlyerPlugin: {
    initSDK: done,
    setCustomerUserId: done,
    getAppsFlyerUID: () => ({ uid: 'installation' }),
    logEvent: () => ({ res: 'ok' }),
  },
  FirebaseAnalytics: {
    logEvent: done,
    setUserId: done,
    getAppInstanceId: () => ({ appInstanceId: 'instance' }),
  },
  FirebaseCrashlytics: { log: done },
  Keyboard: { setScroll: done, setAccessoryBarVisible: done },
  LocalNotifications: { checkPermissions: allowed, schedule: done },
  NativeSettings: { open: done },
  PushNotifications: {
    checkPermissions: allowed,
    requestPermissions: allowed,
    register: done,
    createChannel: done,
  },
};

/**
 * The page believes that it runs in a phone app. The usual plugins and the given ones are native, all others
 * answer as in a browser.
 */
export async function onPhone(page: Page, given: FakePlugins = {}, platform: 'android' | 'ios' = 'android') {
  const plugins: FakePlugins = Object.fromEntries(
    Object.keys({ ...usual, ...given }).map((name) => [name, { ...usual[name], ...given[name] }]),
  );
  const calls: { of: string; options: unknown }[] = [];
  await page.exposeFunction('askPhone', (plugin: string, method: string, options: never) => {
    calls.push({ of: `${plugin}.${method}`, options });
    return plugins[plugin]?.[method]?.(options);
  });

  const headers = Object.entries(plugins).map(([name, methods]) => ({
    name,
    methods: [
      ...['addListener', 'removeListener'].map((name) => ({ name, rtype: 'callback' })),
      ...Object.keys(methods).map((name) => ({ name, rtype: 'promise' })),
    ],
  }));
  await page.addInitScript(installBridge, { headers, platform });

  /** Tells the app of a plugin's event, as soon as it listens. */
  async function emit(plugin: string, event: string, data?: unknown) {
    const of = `${plugin}.${event}`;
    await page.waitForFunction((of) => [...phoneListeners.values()].some((entry) => entry.of === of), of);
    await page.evaluate(
      ({ of, data }) =>
        [...phoneListeners.values()].forEach((entry) => entry.of === of && entry.listener(data)),
      { of, data },
    );
  }

  return {
    emit,
    pressBack: () => emit('App', 'backButton'),
    /** Sends the app to the background, or brings it back. */
    setActive: (isActive: boolean) => emit('App', 'appStateChange', { isActive }),
    /** The options of each call so far, of a method such as "App.exitApp". */
    callsOf: (of: string) => calls.filter((call) => call.of === of).map(({ options }) => options),
  };
}

function installBridge({ headers, platform }: { headers: unknown; platform: string }) {
  let count = 0;
  Object.assign(window, {
    phoneListeners: new Map(),
    CapacitorCustomPlatform: { name: platform, plugins: {} },
    Capacitor: {
      PluginHeaders: headers,
      nativePromise: (plugin: string, method: string, options: unknown) => askPhone(plugin, method, options),
      async nativeCallback(
        plugin: string,
        method: string,
        { eventName, callbackId = String(++count) }: { eventName: string; callbackId?: string },
        listener: Listener,
      ) {
        if (method === 'addListener')
          phoneListeners.set(callbackId, { of: `${plugin}.${eventName}`, listener });
        else phoneListeners.delete(callbackId);
        return callbackId;
      },
    },
  });
}
