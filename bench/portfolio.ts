import { chromium } from 'playwright-core';
import { startBroker } from '../broker/broker';
import { chromium as program } from '../e2e/support/chromium';
import { submitLogin } from '../e2e/support/session';
import { openBooks } from '../e2e/trading/portfolio-books';
import { onFreePort, serveApp } from '../tools/app-server';
import { builtApp } from './app-build';
import type { BenchOptions } from './measure';

/** A phone's processor against the one that measures. */
const SLOWER = 4;
const POSITIONS = 200;
/** Instruments, with the least that can be bought of each. */
const holdings = [
  ...'AAPL MSFT NVDA AMZN META AVGO COST NFLX AMD TSLA'.split(' ').map((name) => [`${name}.nq`, 1] as const),
  ...'EURUSD USDJPY GBPUSD'.split(' ').map((symbol) => [symbol, 1000] as const),
  ['BTCUSD', 0.01],
] as const;

/** Tasks of more than 50 ms. */
declare const long: number[];

/** How long the page is busy while the prices of many open positions stream. */
export async function run({ smoke }: BenchOptions): Promise<void> {
  const folder = builtApp();
  const { server, port } = await onFreePort((port) => serveApp(folder, port));
  const broker = await startBroker({ port: port + 1, pace: 100 });
  const browser = await chromium.launch({ executablePath: program(), args: ['--no-sandbox'] });
  try {
    const books = await openBooks(broker);
    const missing = POSITIONS - (await books.deals()).length;
    await Promise.all(
      Array.from({ length: missing }, (_, i) => {
        const [symbol, contracts] = holdings[i % holdings.length]!;
        return books.open(symbol, 'buy', contracts);
      }),
    );

    const page = await browser.newPage({
      viewport: { width: 390, height: 844 },
      hasTouch: true,
      isMobile: true,
    });
    await page.addInitScript(() => {
      const long: number[] = [];
      Object.assign(window, { long });
      new PerformanceObserver((list) =>
        long.push(...list.getEntries().map(({ duration }) => duration)),
      ).observe({ type: 'longtask' });
      // what is written there goes to whoever measures, and costs more than all the rest
      console.debug = () => {};
    });
    await page.goto(`http://127.0.0.1:${port}/portfolio`);
    await submitLogin(page);
    await page.locator('kx-live-stats').waitFor();
    await page.waitForTimeout(smoke ? 0 : 3000);
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });

    await page.evaluate(() => long.splice(0));
    await page.waitForTimeout(smoke ? 500 : 10_000);
    const tasks = await page.evaluate(() => long);
    console.log(
      `  tasks over 50 ms with ${POSITIONS} positions: ${tasks.length ? tasks.join(', ') : 'none'}`,
    );
    if (!smoke && tasks.length > 0) throw new Error('The portfolio keeps the client waiting');
  } finally {
    await browser.close();
    await broker.close();
    server.close();
    server.closeAllConnections();
  }
}
