/*
 * Puts the link to the trading server through a cut, a stop, a silence, a freeze, a refused login
 * and a pause, and checks how the app comes back. The tests share one starting point: the fake
 * clock is in place and the screen reads as connected before the first step. Where the status
 * can't tell a new link from the old one, the log is opened to count the logins and to find the
 * reason.
 */
import type { Page } from '@playwright/test';
import { expect, show, test } from '../support/fixtures';
import { atHome } from '../support/session';

const status = (page: Page) => page.getByRole('main');
const connected = (page: Page) => expect(status(page)).toHaveText(/Connected as guest-\d/);
const connecting = (page: Page) => expect(status(page)).toHaveText('Connecting to the trading server…');

test.beforeEach(async ({ page }) => {
  // Comes before the page loads, so that the app's own timers are set on the fake clock and can be
  // run ahead.
  await page.clock.install();
  await page.goto('/status');
  await connected(page);
});

test('hands the frames to a thread of their own once that has started', async ({ page, broker }) => {
  await expect.poll(() => page.workers().length).toBe(1);
  const worker = page.workers()[0]!;
  // The promise sits in an object because a bare one would be awaited here, before the line is
  // cut.
  const frame = await worker.evaluateHandle(() => ({
    arrival: new Promise<void>((arrived) => addEventListener('message', () => arrived())),
  }));
  broker.controls.cut();
  await frame.evaluate(({ arrival }) => arrival);
  await connected(page);
});

test('logs in again once a stopped broker is back', async ({ page, broker }) => {
  await broker.stop();
  await connecting(page);
  await broker.start();
  await page.clock.runFor('00:03');
  await connected(page);
});

test('replaces a link that fell silent', async ({ page, broker }) => {
  broker.controls.fallSilent();
  await page.clock.runFor('01:03');
  await expectSecondLogin(page, 'Disconnect (pong timeout)');
});

test('opens a new link after the page was frozen', async ({ page }) => {
  // A jump fires each due timer at most once, as after a sleep; runFor would fire them all in
  // turn, as on a page that stays awake.
  await page.clock.fastForward('02:00');
  await expectSecondLogin(page, 'connection closed (completed)');
});

test('asks for a login when one was refused, and goes on as a guest', async ({ page, broker }) => {
  broker.controls.refuseLogin();
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Log in' })).toBeVisible();
  await page.getByRole('button', { name: 'Continue as a guest' }).tap();
  await atHome(page);
});

test('closes the line on pause and logs in again on resume', async ({ page }) => {
  await show(page, false);
  await connecting(page);
  await page.clock.runFor('02:00');
  await connecting(page);
  await show(page, true);
  await expectSecondLogin(page, 'App From Background - RESUME');
});

test('shows the log after thirteen taps on the header, also without a network', async ({ page, context }) => {
  // What the page is still fetching has to arrive first, for nothing can be loaded once it is
  // offline.
  await page.waitForLoadState('networkidle');
  await context.setOffline(true);
  await page.clock.runFor('00:07');
  await expect(page.locator('kx-connection-notify')).toHaveText('No internet connection');
  const header = page.getByRole('heading', { name: 'Orvexa' });
  for (let tap = 0; tap < 12; tap++) await header.tap();
  await expect(page.locator('kx-log-list')).toHaveCount(0);
  await header.tap();
  await expect(logLines(page).last()).toHaveText(/\[info\] +\d\d:\d\d:\d\d\.\d{3} +connection opening\.\.\./);
  await page.getByRole('button', { name: 'Back' }).tap();
  await expect(page.locator('kx-log-list')).toHaveCount(0);
});

const logLines = (page: Page) => page.locator('kx-log-list').getByRole('listitem');

/** The log tells how the connection came back. */
async function expectSecondLogin(page: Page, reason: string) {
  for (let tap = 0; tap < 13; tap++) await page.getByRole('heading', { name: 'Orvexa' }).tap();
  // One login is from before the test's first step and one from the return, so a third would fail
  // as well as a missing one.
  await expect(logLines(page).filter({ hasText: '(status Connected)' })).toHaveCount(2);
  await expect(logLines(page).filter({ hasText: reason })).toHaveCount(1);
  await page.getByRole('button', { name: 'Back' }).tap();
  await connected(page);
}
