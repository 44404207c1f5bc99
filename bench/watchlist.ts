import { type CDPSession, chromium } from 'playwright-core';
import { WatchlistVisibility } from '@sdk/instruments/watchlist';
import { startBroker } from '../broker/broker';
import { instanceId } from '../broker/ids';
import { chromium as program } from '../e2e/support/chromium';
import { cookieNoticeSeen } from '../e2e/support/storage';
import { onFreePort, serveApp } from '../tools/app-server';
import { builtApp } from './app-build';
import type { BenchOptions } from './measure';

/** A phone's processor against the one that measures. */
const SLOWER = 4;
/** Pixels. */
const SWIPE = 500;
const STEP = 25;
const LONGEST = instanceId('watchlist', 'All Instruments', WatchlistVisibility.All).toHexString();

/** Tasks of more than 50 ms. */
declare const longTasks: number[];

/** Scrolls the longest list to its end and back, by finger, while prices stream. */
export async function run({ smoke }: BenchOptions): Promise<void> {
  const folder = builtApp();
  const { server, port } = await onFreePort((port) => serveApp(folder, port));
  const broker = await startBroker({ port: port + 1, pace: 100 });
  const browser = await chromium.launch({ executablePath: program(), args: ['--no-sandbox'] });
  try {
    const page = await browser.newPage({
      viewport: { width: 390, height: 844 },
      hasTouch: true,
      isMobile: true,
    });
    await page.addInitScript(cookieNoticeSeen);
    await page.goto(`http://127.0.0.1:${port}/watchlists/${LONGEST}`);
    await page.locator('[data-figure=price]').first().waitFor();
    // the rest of the start
    await page.waitForTimeout(smoke ? 0 : 5000);
    const height = await page.locator('kx-virtual-rows').evaluate((rows) => rows.clientHeight);
    await page.evaluate(() => {
      Object.assign(window, { longTasks: [] });
      new PerformanceObserver((list) => {
        longTasks.push(...list.getEntries().map(({ duration }) => duration));
      }).observe({ type: 'longtask' });
    });

    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: smoke ? 1 : SLOWER });
    const swipes = smoke ? 4 : Math.ceil(height / SWIPE);
    for (const direction of [-1, 1]) {
      for (let i = 0; i < swipes; i++) await swipe(session, direction);
      // the first row is not built while it is far away
      await page.locator('[data-index="0"]').waitFor({ state: direction < 0 ? 'detached' : 'attached' });
    }
    const long = await page.evaluate(() => longTasks);
    console.log(
      `  ${Math.round(height / 72)} rows; tasks over 50 ms while they scroll: ${long.join(', ') || 'none'}`,
    );
    if (!smoke && long.length > 0) throw new Error('The watchlist stutters');
  } finally {
    await browser.close();
    await broker.close();
    server.close();
    server.closeAllConnections();
  }
}

/** A finger moves up (-1) or down (1), a step a frame. */
async function swipe(session: CDPSession, direction: number): Promise<void> {
  const at = (way: number) => [{ x: 195, y: 470 + direction * (way - SWIPE / 2) }];
  await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) });
  for (let way = STEP; way <= SWIPE; way += STEP) {
    await session.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(way) });
  }
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}
