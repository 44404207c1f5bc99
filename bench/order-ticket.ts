import { chromium } from 'playwright-core';
import { startBroker } from '../broker/broker';
import { chromium as program } from '../e2e/support/chromium';
import { submitLogin } from '../e2e/support/session';
import { onFreePort, serveApp } from '../tools/app-server';
import { builtApp } from './app-build';
import type { BenchOptions } from './measure';

/** A phone's processor against the one that measures. */
const SLOWER = 4;

/** Tasks of more than 50 ms. */
declare const longTasks: number[];

/** How long the page is busy while prices stream into an order with both levels, and what it asks the server meanwhile. */
export async function run({ smoke }: BenchOptions): Promise<void> {
  const folder = builtApp();
  const { server, port } = await onFreePort((port) => serveApp(folder, port));
  const broker = await startBroker({ port: port + 1, pace: 100 });
  const browser = await chromium.launch({ executablePath: program(), args: ['--no-sandbox'] });
  try {
    const page = await browser.newPage({
      baseURL: `http://127.0.0.1:${port}`,
      viewport: { width: 390, height: 844 },
      hasTouch: true,
      isMobile: true,
    });
    let requests = 0;
    page.on('websocket', (socket) =>
      socket.on('framesent', ({ payload }) => (requests += Number(payload.includes('"Request"')))),
    );
    await page.goto('/login');
    await submitLogin(page);
    await page.waitForURL(/home/);
    await page.goto('/orders/order?symbol=BTCUSD');
    await page.getByRole('button', { name: 'Cost' }).waitFor();
    for (const name of ['Take profit', 'Stop loss']) await page.getByRole('switch', { name }).click();
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
    await page.waitForTimeout(2000);

    requests = 0;
    await page.evaluate(() => {
      Object.assign(window, { longTasks: [] });
      new PerformanceObserver((list) => {
        longTasks.push(...list.getEntries().map(({ duration }) => duration));
      }).observe({ type: 'longtask' });
    });
    await page.waitForTimeout(smoke ? 500 : 10_000);
    const long = await page.evaluate(() => longTasks);
    console.log(`  tasks over 50 ms while prices stream: ${long.length ? long.join(', ') : 'none'}`);
    console.log(`  requests meanwhile: ${requests}`);
    if (!smoke && (long.length > 0 || requests > 0)) throw new Error('Prices keep the order ticket busy');
  } finally {
    await browser.close();
    await broker.close();
    server.close();
    server.closeAllConnections();
  }
}
