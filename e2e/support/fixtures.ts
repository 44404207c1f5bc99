import { type Locator, type Page, test as base } from '@playwright/test';
import { type Broker, startBroker } from '../../broker/broker';
import { onFreePort, serveApp } from '../../tools/app-server';
import { tapUnhurriedly } from './finger';
import { cookieNoticeSeen } from './storage';

export { expect } from '@playwright/test';

interface LocalBroker {
  /** Throws while the broker is stopped. */
  readonly controls: Broker;
  stop(): Promise<void>;
  start(): Promise<void>;
}

/** Each worker has an app of its own, and each test a fresh broker one port above it. */
export const test = base.extend<{ broker: LocalBroker; isFirstVisit: boolean }, { appPort: number }>({
  appPort: [
    async ({}, use) => {
      const { server, port } = await onFreePort((port) => serveApp('dist/local', port));
      await use(port);
      server.close();
      server.closeAllConnections();
    },
    { scope: 'worker' },
  ],
  baseURL: async ({ appPort }, use) => use(`http://127.0.0.1:${appPort}`),
  isFirstVisit: [false, { option: true }],
  context: async ({ context, isFirstVisit }, use) => {
    if (!isFirstVisit) await context.addInitScript(cookieNoticeSeen);
    await use(context);
  },
  page: async ({ page }, use) => {
    tapUnhurriedly(page);
    await use(page);
  },
  broker: [
    async ({ appPort }, use) => {
      let running: Broker | undefined;
      const start = async () => void (running = await startBroker({ port: appPort + 1 }));
      const stop = async () => {
        await running?.close();
        running = undefined;
      };
      await start();
      await use({
        start,
        stop,
        get controls() {
          if (!running) throw new Error('The broker is stopped');
          return running;
        },
      });
      await stop();
    },
    { auto: true },
  ],
});

/** By the whole of its name. */
export const button = (place: Page | Locator, name: string | RegExp) =>
  place.getByRole('button', { name, exact: true });

/** Goes to an address as the browser's own arrows would, without loading the app anew. */
export const visit = (page: Page, address: string) =>
  page.evaluate((address) => {
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, address);

/** Sends the app to the background, or brings it back. */
export async function show(page: Page, visible: boolean) {
  await page.evaluate((hidden) => {
    Object.defineProperty(document, 'hidden', { value: hidden, configurable: true });
    document.dispatchEvent(new Event('visibilitychange'));
  }, !visible);
}

/** Breaks the connection off, and waits until the app knows: what it sent before that would be lost. */
export async function cutLine(page: Page, broker: LocalBroker) {
  const reconnected = page.waitForEvent('websocket');
  broker.controls.cut();
  await reconnected;
}

/** Does something while a new line is there, but its login is not answered yet. */
export async function beforeLogin(page: Page, broker: LocalBroker, act: () => Promise<void>) {
  broker.controls.holdAnswers();
  await cutLine(page, broker);
  await act();
  broker.controls.releaseAnswers();
}
