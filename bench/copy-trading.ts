/*
 * Times the Top page from the first long message after the click to the first filled path on a
 * canvas, then swipes through its rows and gathers the long tasks. `setMarks` wraps the page's
 * `WebSocket` and canvas `fill` to note both moments in `marks`, which `timeOfTop` resets and
 * reads.
 */
import type { Page } from 'playwright-core';
import { submitLogin } from '../e2e/support/session';
import type { BenchOptions } from './measure';
import { listed, withPhone } from './phone';

/**
 * In milliseconds.
 */
const LIMIT = 500;
/** Bytes. Nothing else that comes meanwhile is nearly as long as the sections with their curves. */
const LONG_FRAME = 5000;

declare const marks: { answered: number; drawn: number };

/** From the server's answer to the Top page with the sparklines in sight, and then to all forty by finger. */
export const run = ({ smoke }: BenchOptions) =>
  withPhone(async ({ page, slowDown, longTasksDuring, swipe }) => {
    await page.addInitScript(setMarks, LONG_FRAME);
    await page.goto('/copy/overview/subscriptions');
    await submitLogin(page);
    await page.locator('kx-copy-widget-rating').waitFor();
    // the rest of the start
    await page.waitForTimeout(smoke ? 0 : 3000);
    if (!smoke) await slowDown();

    const time = await timeOfTop(page);
    console.log(`  from the answer to the Top page: ${time.toFixed(0)} ms, of ${LIMIT} allowed`);

    const rows = page.locator('kx-copy-widget-rating', { has: page.locator('canvas') });
    const lanes = await rows.evaluateAll((all) =>
      all.map((row) => ({ y: row.getBoundingClientRect().y + row.clientHeight / 2, width: row.scrollWidth })),
    );
    const long = await longTasksDuring(async () => {
      for (const { y, width } of lanes) {
        // A swipe goes 300 pixels to the left, so a row 1,000 wide takes four, at 0, 300, 600 and
        // 900.
        for (let way = 0; way < (smoke ? 1 : width); way += 300) await swipe([345, y], [45, y]);
      }
      await swipe([195, 720], [195, 220]);
    });
    const drawn = await page.locator('canvas[width]').count();
    console.log(`  ${drawn} sparklines; tasks over 50 ms while they scroll: ${listed(long)}`);
    if (!smoke && (time > LIMIT || long.length > 0)) throw new Error('The Top page keeps the client waiting');
  });

async function timeOfTop(page: Page): Promise<number> {
  // Both marks keep the first value they get, so figures from the start of the app would stay if
  // they were not cleared.
  await page.evaluate(() => Object.assign(marks, { answered: 0, drawn: 0 }));
  await page.locator('#top').click();
  await page.waitForFunction(() => marks.drawn);
  const { answered, drawn } = await page.evaluate(() => marks);
  if (!answered) throw new Error('The answer was not seen');
  return drawn - answered;
}

function setMarks(longFrame: number): void {
  Object.assign(window, { marks: { answered: 0, drawn: 0 } });
  // In place before the app runs, so the sockets it opens are of this class. Text messages have no
  // `byteLength`, and their comparison with the limit is false.
  window.WebSocket = class extends WebSocket {
    constructor(address: string | URL, protocols?: string | string[]) {
      super(address, protocols);
      this.addEventListener('message', ({ data, timeStamp }: MessageEvent<ArrayBuffer>) => {
        if (data.byteLength > longFrame) marks.answered ||= timeStamp;
      });
    }
  };
  // The time is taken in a task of its own after the drawing code. Later fills change nothing,
  // since `||=` writes only over 0.
  const { fill } = CanvasRenderingContext2D.prototype;
  CanvasRenderingContext2D.prototype.fill = function (...given: unknown[]) {
    // once this frame is done
    setTimeout(() => (marks.drawn ||= performance.now()));
    Reflect.apply(fill, this, given);
  };
}
