/*
 * Takes each screen of each kind of client through the same life: opened at the start, enlarged on
 * a small phone, interrupted twice and left. After an interruption it has to show its content
 * without flaws and move its prices as at the start, and hold at least as many quotes. The screens
 * of one client are split over several tests; each test logs in once and gathers errors over all
 * its screens.
 */
import type { Page } from '@playwright/test';
import { expectNoBarrier } from '../support/barriers';
import { expect, show, test, visit } from '../support/fixtures';
import { crampedOf, flawsOf } from '../support/flaws';
import { briskly, watchLine } from '../support/line';
import {
  type Client,
  type Screen,
  clients,
  contentOf,
  idsAt,
  screens,
  startAt,
  tradedAt,
} from '../support/screens';

/** Few enough for the workers to share the table, and enough to be worth a login. */
const SCREENS_A_TEST = 7;
/** Open to everybody, and without a price. */
const QUIET_SCREEN = screens.guest['forgot-check']!;
/** The browser itself complains of these, though the app does without: pictures, and the chart's plug-ins. */
const MAY_BE_MISSING = /\/logos\/|\/traders\/lost\.svg|\/chartapi\/plugins\//;
/** A chart whose letters grow while it is open, as they do only here. */
const GROWN = /ResizeObserver loop/;

async function expectSound(page: Page, screen: Screen) {
  await expect(contentOf(page, screen)).toBeVisible();
  await expect.poll(() => flawsOf(page), briskly).toEqual([]);
  if (!screen.moves) return;
  const figures = () => page.locator(screen.moves!).innerText();
  // The value to compare with is read once, before polling begins, so a single change is enough.
  await expect.poll(figures, { ...briskly, message: 'the prices move' }).not.toBe(await figures());
}

for (const client of Object.keys(screens) as Client[]) {
  const all = Object.entries(screens[client]);
  // With 16 screens the tests would get 7, 7 and 2.
  for (let at = 0; at < all.length; at += SCREENS_A_TEST) {
    const some = all.slice(at, at + SCREENS_A_TEST);
    const names = some.map(([name]) => name).join(', ');

    test(`at the start, after a cut line and after a pause: ${names}`, async ({ page, broker }) => {
      test.slow();
      const line = watchLine(page);
      // Filled during the whole test and looked at whenever a screen is left, so an error fails
      // the step of the screen where it came up.
      const errors: string[] = [];
      page.on('pageerror', (error) => errors.push(error.message));
      page.on('console', (message) => {
        const { url } = message.location();
        if (message.type() !== 'error' || MAY_BE_MISSING.test(url) || GROWN.test(message.text())) return;
        errors.push(`${message.text()} ${url}`);
      });
      await page.clock.install();
      const ids = await idsAt(broker.controls);
      const traded = await tradedAt(broker.controls, client === 'planHolder' ? 'Euro' : 'Main');
      // For a client the symbols he trades are left out, as they may stay held whatever screen is
      // open; for a guest each symbol counts.
      const heldByScreen = () =>
        line.heldQuotes().filter((symbol) => client === 'guest' || !traded.has(symbol));
      await clients[client](page);

      const interruptions = {
        'a cut line': () => broker.controls.cut(),
        'a pause': () => show(page, false).then(() => show(page, true)),
      };
      /** The app's rest before it connects again is skipped. */
      const connections = () => page.clock.fastForward(1000).then(line.connections);

      for (const [name, screen] of some) {
        let held: string[] = [];
        await test.step(`${name} at the start`, async () => {
          await startAt(page, screen, ids);
          await line.rests();
          await expectSound(page, screen);
          await expectNoBarrier(page, name);
          held = heldByScreen();
        });
        await test.step(`${name} with large letters on a small phone`, async () => {
          const usual = page.viewportSize()!;
          await page.setViewportSize({ width: 360, height: 640 });
          const letters = await page.addStyleTag({ content: ':root { font-size: 150% }' });
          await expect.poll(() => crampedOf(page), briskly).toEqual([]);
          // The style goes and the size comes back, so that the interruptions meet the screen as
          // it was at the start.
          await letters.evaluate((style) => (style as Element).remove());
          await page.setViewportSize(usual);
        });
        for (const [what, interrupt] of Object.entries(interruptions)) {
          await test.step(`${name} after ${what}`, async () => {
            // Taken before the interruption, or a quick new connection would already be in it and
            // the poll would wait for one more.
            const before = line.connections();
            await interrupt();
            // Each try moves the page's clock on by another second before it counts.
            await expect.poll(connections, briskly).toBeGreaterThan(before);
            await line.rests();
            await expectSound(page, screen);
            // a list of the day's winners may have others by now
            await expect.poll(() => heldByScreen().length, briskly).toBeGreaterThanOrEqual(held.length);
          });
        }
        await test.step(`${name} is left`, async () => {
          // The screen it goes to needs no price, so a quote that is still held was not given back
          // by the one just left.
          await visit(page, QUIET_SCREEN.address);
          await expect(contentOf(page, QUIET_SCREEN)).toBeVisible();
          await expect.poll(heldByScreen, briskly).toEqual([]);
          expect(errors).toEqual([]);
        });
      }
    });
  }
}
