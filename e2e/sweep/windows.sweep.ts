/*
 * Lets a client log in, log out, switch accounts and change the language in two windows while the
 * broker cuts, lags or restarts, and checks that the first window ends up as a new start would
 * show it. Each address has its own test. A round runs twelve random acts, brings the page to rest
 * and takes its state, then loads the address and takes the state again. `deeds` act on one
 * window, `world` on the broker or on the windows as such.
 */
import { setTimeout as pause } from 'node:timers/promises';
import type { Page } from '@playwright/test';
import { SMS_CODE, START_OVER_CODE } from '../../broker/users/people';
import { cards } from '../accounts/screens';
import { button, expect, show, visit } from '../support/fixtures';
import { flawsOf } from '../support/flaws';
import { watchLine } from '../support/line';
import { picker, type Scene, SECOND } from './acts';
import { test } from './still-world';

const ROUNDS = 6;
const ACTS = 12;

/** One who is not remembered would be a guest at the new start. */
const traders = ['trader', 'investor', 'fresh', 'sms'];
const members = ['funds', 'member', 'member-sms'];
const addresses = ['/home', '/more', '/accounts', '/portfolio/positions', '/chart/view/EURUSD', '/login'];

/** Toasts, and what the login screen says of the last attempt. */
const PASSING = 'kx-toast-stack, ion-toast, kx-login [role=alert]';

/** Kept for each page that starts, whoever logs in. */
const isOfDevice = /device_id|cookie/;

/**
 * A deed whose button or field isn't on the screen gives up after this time, and the loop below
 * swallows its error.
 */
const patience = { timeout: 2 * SECOND };

/** What a client does in any of his windows. Each may load itself anew under his hand. */
const deeds: Readonly<Record<string, (window: Page, pick: Scene['pick']) => Promise<unknown>>> = {
  // The last pause decides whether the next act comes right upon the login or leaves it some time.
  async entersMail(window, pick) {
    await window.goto('/login');
    await window.locator('#email input').fill(`${pick([...traders, ...members])}@orvexa.test`, patience);
    await window.locator('#password input').fill('orvexa', patience);
    await window.keyboard.press('Enter');
    await pause(pick([0, 100, SECOND]));
  },
  async entersCode(window, pick) {
    const field = window.locator('kx-verification-frame input');
    // The right code stands twice so that it comes up more often than the one that starts over.
    await field.fill(pick([SMS_CODE, SMS_CODE, START_OVER_CODE]), { timeout: SECOND });
    await window.keyboard.press('Enter');
  },
  staysGuest: (window) => window.locator('kx-login main > ion-button').click(patience),
  async logsOut(window) {
    await visit(window, '/member-area');
    await button(window, /^(Log out|Abmelden)$/).click(patience);
  },
  // With fewer cards than the number drawn, the click runs out of time and the round goes on.
  async movesToAccount(window, pick) {
    await visit(window, '/accounts');
    await cards(window)
      .nth(pick([0, 1, 2]))
      .click(patience);
  },
  async speaks(window, pick) {
    await visit(window, '/more');
    await button(window, /^(Language|Sprache)$/)
      .first()
      .click(patience);
    await button(window, pick(['Deutsch', 'English'])).click(patience);
  },
  goesBack: (window) => window.evaluate(() => history.back()),
  // Returns as soon as the new document begins, so the next act can meet a page that is still
  // starting.
  reloads: (window) => window.reload({ waitUntil: 'commit' }),
};

/**
 * Compares the stored entries as well as the screen, since something left behind by an earlier
 * login might not be visible. They are sorted because their order in the storage says nothing.
 */
async function stateOf(page: Page) {
  await page.addStyleTag({ content: `${PASSING} { display: none }` });
  const text = await page.locator('body').innerText();
  const stored = await page.evaluate(() => Object.entries(localStorage));
  return {
    path: new URL(page.url()).pathname,
    lines: text.split('\n').filter((line) => line.trim()),
    stored: stored.filter(([key]) => !isOfDevice.test(key)).sort(),
  };
}

for (const address of addresses) {
  test(`${address} is that of a new start, whoever came and went in two windows`, async ({
    page,
    context,
    broker,
  }) => {
    const line = watchLine(page);
    // Rests twice, because something may still begin during the pause.
    const atRest = async () => {
      await line.rests();
      await expect.poll(() => flawsOf(page)).toEqual([]);
      await pause(SECOND);
      await line.rests();
    };
    // Gives the second window, opened when first needed or after 'closes' has shut it. It belongs
    // to the same browser context, so it shares the login and the storage with the first.
    const beside = async () => {
      const other = context.pages()[1] ?? (await context.newPage());
      if (other.url() === 'about:blank') await other.goto('/home');
      return other;
    };
    await page.goto(address);
    for (let round = 0; round < ROUNDS; round++) {
      const pick = picker(address, round);
      const world: Readonly<Record<string, () => unknown>> = {
        cuts: () => broker.controls.cut(),
        lags: () => broker.controls.answerLate(pick([0, 200, 900])),
        ends: () => broker.controls.endSession(`${pick([...traders, ...members])}@orvexa.test`),
        leads: () => broker.controls.setPersonalArea(pick([true, false])),
        // A restart puts new controls behind `broker.controls`. Therefore they are read anew at
        // each use here; a copy kept from before would belong to the stopped broker.
        restarts: () => broker.stop().then(broker.start),
        closes: async () => (await beside()).close(),
        pauses: () => show(page, false).then(() => show(page, true)),
      };
      const happened: string[] = [];
      for (let act = 0; act < ACTS; act++) {
        // Logging in stands here three times and the code twice, counting their places among the
        // deeds, as many other acts need someone logged in.
        const name = pick([
          ...Object.keys(deeds),
          'entersMail',
          'entersMail',
          'entersCode',
          ...Object.keys(world),
        ]);
        // Drawn for each act, but without effect on those of `world`, which the story therefore
        // notes without "beside".
        const isBeside = pick([true, false]);
        happened.push(isBeside && deeds[name] ? `${name} beside` : name);
        // Acts of `world` may return something other than a promise, which is why the result is
        // wrapped before its failure is caught.
        const deed = deeds[name]?.(isBeside ? await beside() : page, pick) ?? world[name]!();
        // what isn't there can't be tapped
        await Promise.resolve(deed).catch(() => undefined);
      }
      broker.controls.answerLate(0);
      await show(page, false);
      await show(page, true);
      await pause(2 * SECOND);
      await page.waitForLoadState();
      await page.keyboard.press('Escape');
      // Goes by way of another screen, so that the address is entered once more after the last
      // act.
      await visit(page, '/home');
      await atRest();
      await visit(page, address);
      await atRest();
      const after = await stateOf(page);
      await page.goto(address);
      await atRest();
      // The second window may still be open; the comparison is of the first one alone, before and
      // after its new start.
      expect.soft(after, `${round}: ${happened.join(', ')}`).toEqual(await stateOf(page));
    }
  });
}
