import type { Page } from '@playwright/test';

interface Phone {
  pressBack(): void;
  exits: number;
}
declare const phone: Phone;

/** The page believes that it runs in an Android app. Only its back button is real, all else answers as in a browser. */
export async function onPhone(page: Page) {
  await page.addInitScript(() => {
    const listeners: Record<string, () => void> = {};
    const bridge = {
      PluginHeaders: [
        {
          name: 'App',
          methods: [
            { name: 'addListener', rtype: 'callback' },
            { name: 'removeListener', rtype: 'callback' },
            { name: 'exitApp', rtype: 'promise' },
          ],
        },
      ],
      nativeCallback: async (_: string, method: string, options: { eventName: string }, call: () => void) => {
        if (method === 'addListener') listeners[options.eventName] = call;
      },
      nativePromise: async () => void phone.exits++,
    };
    Object.assign(window, {
      CapacitorCustomPlatform: { name: 'android', plugins: {} },
      Capacitor: bridge,
      phone: { exits: 0, pressBack: () => listeners['backButton']?.() },
    });
  });
  return {
    pressBack: () => page.evaluate(() => phone.pressBack()),
    exits: () => page.evaluate(() => phone.exits),
  };
}
