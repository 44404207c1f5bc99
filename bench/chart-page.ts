import { execFileSync } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type CDPSession, type Page } from 'playwright-core';
import { onFreePort, serveApp } from '../tools/app-server';
import { chromium as program, chromiumArgs } from '../e2e/support/chromium';

/** Opens the chart's page on a phone; `query` says what it shows. */
export type OpenChart = (query: string) => Promise<Page>;

/** Builds the chart's page and lends a browser in which frames follow one another as fast as they can. */
export async function withChartPage(use: (open: OpenChart) => Promise<void>): Promise<void> {
  const folder = await mkdtemp(join(tmpdir(), 'chart-'));
  execFileSync('tsx', ['chart/page/build.ts', folder]);
  const { server, port } = await onFreePort((port) => serveApp(folder, port));
  const args = [...chromiumArgs, '--disable-frame-rate-limit', '--disable-gpu-vsync'];
  const browser = await chromium.launch({ executablePath: program(), args });
  try {
    await use(async (query) => {
      const page = await browser.newPage({ viewport: { width: 390, height: 600 }, deviceScaleFactor: 3 });
      await page.goto(`http://127.0.0.1:${port}/?${query}`);
      await page.waitForFunction('window.tick');
      return page;
    });
  } finally {
    await browser.close();
    server.close();
    await rm(folder, { recursive: true });
  }
}

/** Fingers in these columns of the chart; they come with the first frame and move with the others. */
export const touch = `globalThis.touch = (i, ...columns) => {
  const target = document.querySelector('canvas');
  const touches = columns.map(
    (clientX, identifier) => new Touch({ target, identifier, clientX, clientY: 200 + (i % 50) }),
  );
  const lists = { touches, targetTouches: touches, changedTouches: touches };
  target.dispatchEvent(
    new TouchEvent(i === 1 ? 'touchstart' : 'touchmove', { ...lists, bubbles: true, cancelable: true }),
  );
}`;

/** Runs `change` before each of `count` frames; in it, `i` counts them. */
export async function play(page: Page, change: string, count: number): Promise<void> {
  await page.evaluate(`new Promise((done) => {
    let i = 0;
    const frame = () => {
      if (i++ === ${count}) return done();
      ${change};
      requestAnimationFrame(frame);
    };
    requestAnimationFrame(frame);
  })`);
}

/** Milliseconds of the page's thread that a frame takes. */
export async function frameTime(page: Page, change: string, count: number): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await play(page, change, count);
  const before = await metric(session, 'TaskDuration');
  await play(page, change, count);
  return (((await metric(session, 'TaskDuration')) - before) / count) * 1000;
}

/** One of the browser's own figures. Times are the thread's own, whatever else the machine is busy with. */
export async function metric(session: CDPSession, wanted: string): Promise<number> {
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const { metrics } = await session.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === wanted)!.value;
}
