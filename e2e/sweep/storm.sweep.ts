/*
 * Puts a screen through rounds of random acts and checks that it then shows what a fresh load of
 * the same address shows. `storms` pairs a client and login with the acts that may befall them and
 * the screens to try, and each screen without taps becomes a test. A round draws its acts, runs
 * them, lets the page come to rest and reads its lines, then loads the address and reads them
 * again. Both readings go through `linesAtRest`, so whatever is done to settle or sort one is done
 * to the other.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { type Page, expect } from '@playwright/test';
import { show } from '../support/fixtures';
import { flawsOf } from '../support/flaws';
import { heldByChart, keepChart } from '../support/held';
import { watchLine } from '../support/line';
import { addressOf, clients, idsAt, screens, startAt } from '../support/screens';
import { openCashier } from '../accounts/cashier';
import { openBooks } from '../support/books';
import { acts, investorActs, marketActs, memberActs, picker, SECOND, tradingActs } from './acts';
import { chartActs } from './chart-acts';
import { test } from './still-world';

const ROUNDS = 6;
const ACTS = 10;

/**
 * Toasts tell what has happened, a position that was closed stays in its list until that is loaded anew, and the hours
 * of a market are counted by the device's own clock.
 */
const PASSING = 'kx-toast-stack, ion-toast, button:has(> kx-deal-item.bg-pressed), kx-market-status';

/** What has come in elsewhere stands at the end of its list until that is loaded anew. */
const inAnyOrder = ['transactions', 'copy-subscriptions'];

/** Their prices are those of the last load, which each return to them begins. */
const loadedOnReturn = ['home', 'guest-home'];

/**
 * Flattens the page to lines that can be compared: visible text, fields, the ends of drawn curves
 * and what the chart holds. The style that hides passing things must be in place before the text
 * is read, and it lasts until the next page load.
 */
async function linesOn(page: Page): Promise<string[]> {
  await page.addStyleTag({ content: `${PASSING} { display: none }` });
  const text = await page.locator('body').innerText();
  // `innerText` leaves out what stands in inputs, so they are read apart. A disabled one gives
  // "true" in place of its value, so its figure isn't compared, merely that it is disabled.
  const fields = await page
    .locator('input')
    .evaluateAll((inputs: HTMLInputElement[]) =>
      inputs
        .filter((input) => input.checkVisibility())
        .map((input) => `field: ${input.matches(':disabled') || input.value} ${input.checked}`),
    );
  // The end of the PNG data takes in the checksum of the picture, so another drawing gives another
  // ending, and a failure stays short enough to read.
  const curves = await page
    .locator('kx-sections canvas, kx-trader canvas, kx-portfolio-chart canvas')
    .evaluateAll((drawn: HTMLCanvasElement[]) => drawn.map((canvas) => canvas.toDataURL().slice(-60)));
  return [
    ...text.split('\n').filter((line) => line.trim()),
    ...fields,
    ...curves,
    ...(await heldByChart(page)),
  ];
}

/** The order ticket works out its figures whenever something is typed, and not with each price. */
async function retypeVolume(page: Page) {
  for (const volume of await page.locator('kx-order-fields').getByLabel('Volume', { exact: true }).all()) {
    if (!(await volume.isEnabled())) continue;
    // The same figure is put back, so the order is unchanged and the figures that hang on it are
    // worked out from the present price.
    const typed = await volume.inputValue();
    await volume.clear();
    await volume.fill(typed);
    await volume.blur();
  }
}

const investor = { login: 'trader@orvexa.test', acts: { ...acts, ...tradingActs, ...investorActs } };
const { watchlist, dividends, splits, earnings } = screens.guest;
/**
 * The keys under `screens` become test titles, which Playwright wants unique within a file, and
 * they also go to `picker`. That is why a screen used for a second client gets a name of its own,
 * such as 'guest-watchlist' beside 'watchlist'.
 */
const storms = [
  { ...investor, client: 'trader', screens: screens.trader },
  {
    ...investor,
    client: 'trader',
    acts: { ...investor.acts, ...chartActs },
    screens: {
      chart: screens.guest['chart']!,
      'chart-trades': { ...screens.guest['chart']!, address: '/chart/view/TSLA.nq' },
    },
  },
  {
    ...investor,
    client: 'trader',
    acts: { ...acts, ...marketActs },
    screens: { watchlist: watchlist!, 'own-list': { ...watchlist!, address: '/watchlists/:favourites' } },
  },
  {
    ...investor,
    client: 'guest',
    // he has no account to switch to
    acts: { ...acts, ...marketActs, switches: marketActs['searches']! } as typeof acts,
    screens: {
      'guest-home': screens.guest['guest-home']!,
      'guest-watchlist': watchlist!,
      dividends: dividends!,
      splits: splits!,
      earnings: earnings!,
    },
  },
  { ...investor, client: 'planHolder', screens: screens.planHolder },
  {
    client: 'member',
    login: 'funds@orvexa.test',
    acts: { ...acts, ...memberActs },
    screens: {
      ...screens.member,
      'member-hub': screens.trader['hub']!,
      'member-accounts': screens.trader['accounts']!,
    },
  },
] as const;

for (const { client, login, acts, screens } of storms) {
  for (const [name, screen] of Object.entries(screens)) {
    // The new start opens the bare address, which doesn't lead to a screen that needs taps.
    if (screen.taps) continue;
    test(`${name} shows after a storm what it shows at a new start`, async ({ page, broker }) => {
      const ids = await idsAt(broker.controls);
      const address = addressOf(screen, ids);
      await keepChart(page);
      await clients[client](page);
      const line = watchLine(page);
      const books = await openBooks(broker.controls, login);
      const cashier = client === 'member' ? await openCashier(broker.controls, login) : undefined;
      const linesAtRest = async () => {
        await line.rests();
        await expect(page.locator('ion-app')).toHaveText(/./);
        await retypeVolume(page);
        await expect.poll(() => flawsOf(page)).toEqual([]);
        await pause(SECOND);
        const lines = await linesOn(page);
        return inAnyOrder.includes(name) ? lines.sort() : lines;
      };
      await startAt(page, screen, ids);
      for (let round = 0; round < ROUNDS; round++) {
        const pick = picker(name, round);
        // The ten names are drawn before the first act runs, and the acts then go on drawing from
        // the same `pick` for their own choices.
        const happened = Array.from({ length: ACTS }, () => pick(Object.keys(acts)));
        for (const act of happened)
          await acts[act]!({ page, broker: broker.controls, books, cashier, address, pick });
        // Late answers end first, then the broker's clock is moved on by hand. It isn't moved
        // again before the second reading, so both readings belong to the same moment.
        broker.controls.answerLate(0);
        await pause(SECOND);
        broker.controls.advance(SECOND);
        if (loadedOnReturn.includes(name)) for (const visible of [false, true]) await show(page, visible);
        const after = await linesAtRest();
        await page.goto(address);
        // `after` was read before the load, the other side is read now. A soft failure lets the
        // remaining rounds run.
        expect.soft(after, `${round}: ${happened.join(', ')}`).toEqual(await linesAtRest());
      }
      books.close();
    });
  }
}
