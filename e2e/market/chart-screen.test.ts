/*
 * Exercises the chart screen with its engine running in the page, for guests and for clients. The
 * chart paints on a canvas, where locators find nothing, so the tests read the texts it has
 * written and ask the `chart` handle for its bars and indicators. Both have to be set up before a
 * page is opened, which is done ahead of each test. The broker's controls move prices, shift the
 * time and fail or delay the history, and a second client can place orders from outside.
 */
import type { Page } from '@playwright/test';
import { firstValueFrom as one } from 'rxjs';
import type { IChart } from '../../chart/api';
import { createFromNumber } from '@core/codec/decimals';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { CorporateEventsService } from '@sdk/events/corporate-events-service';
import { TradingService } from '@sdk/trading/trading-service';
import { TestClient } from '../../broker/test-client';
import { handOn } from '../chart-engine/hand';
import { expectNoBarrier } from '../support/barriers';
import { desktop } from '../support/desktop';
import { expect, show, test, visit } from '../support/fixtures';
import { keepChart } from '../support/held';
import { atHome, logIn } from '../support/session';
import { expectWritten, forgetWritten, keepWritten, newestText } from '../support/written';

/** The handle that the app got last; null before the engine is there. */
declare const chart: IChart | null;
/** What the chart tells of a bar. */
declare const box: Record<string, string>;

/**
 * The id under which the tests fail or delay the request for a chart's bars.
 */
const HISTORY_COMMAND = 250;

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
/**
 * The name has to match exactly, because a choice such as "Line" could otherwise also match longer
 * names that contain it.
 */
const choose = async (page: Page, list: 'Timeframe' | 'Chart type', name: string) => {
  await page.locator('kx-chart-options').getByRole('button', { name: list }).click();
  await page.locator('ion-modal').getByRole('button', { name, exact: true }).click();
};

/** Presses where the chart has written such a text. */
async function tapText(page: Page, like: RegExp) {
  await expectWritten(page, like);
  const [, row, column] = await newestText(page, like);
  const box = (await page.locator('#fin-chart').boundingBox())!;
  // The texts are recorded in canvas pixels, the mouse moves in CSS pixels. With a ratio of 2, a
  // text at column 300 and row 200 is pressed 154 to the right of and 97 below the chart's corner.
  // The small offsets lead from the text's starting point into its letters.
  const ratio = await page.evaluate(() => devicePixelRatio);
  await page.mouse.click(box.x + column / ratio + 4, box.y + row / ratio - 3);
}

/** A client's trades from another device. */
async function trader(port: number) {
  // A connection of its own beside the page's, for the first account of the logged-in user.
  // Whoever calls this has to close it.
  const network = await TestClient.loggedIn(port);
  const [account] = await one(new AccountsService(network).accountGetAllUser({}));
  const trading = new TradingService(network);
  const common = { accountId: account!.id!, instrument: 'TSLA.nq', feedId: 1, contracts: 7 } as const;
  return {
    placeLimit: (price: number) =>
      one(
        trading.tradingOrder({
          ...common,
          direction: 'buy',
          type: 'limit',
          price: createFromNumber(price, 2),
        }),
      ),
    close: () => network.close(),
  };
}

// Runs before a test opens its page, so that texts and handle are kept from the first drawing on.
// A second window has to be prepared separately.
test.beforeEach(async ({ page }) => {
  await keepWritten(page);
  await keepChart(page);
});

// The same tests run twice: the empty options leave the project's default screen, the others
// replace it.
for (const [name, screen] of Object.entries({ 'a phone': {}, 'a wide screen': desktop })) {
  test.describe(`on ${name}`, () => {
    test.use(screen);

    test('a guest sets up the chart of what he has found, and finds it so again', async ({
      page,
      broker,
    }) => {
      const scripts: string[] = [];
      // Listens before the first address is opened, or the early scripts would be missed. Only the
      // matched part of an address is kept, so a query after ".js" makes no difference, and the
      // set below ignores repeats.
      page.on('request', (request) => scripts.push(...(/OmbrixClient\/\w+\.js\b/.exec(request.url()) ?? [])));
      await page.goto('/chart/view?from=home');
      await press(page, 'Search');
      await page.getByPlaceholder('Search').fill('alphab');
      await page.locator('kx-instrument-search').getByText('Alphabet').first().click();
      await expect(page.locator('kx-chart-instrument-info')).toContainText('GOOG.nq');
      await expectWritten(page, /^GOOG\.nq, D1$/);

      await choose(page, 'Timeframe', '1 hour');
      await choose(page, 'Chart type', 'Line');
      await press(page, 'Indicators');
      await page.getByPlaceholder('Search').fill('relative');
      await page.getByRole('button', { name: 'Relative Strength Index' }).click();
      await expectNoBarrier(page, 'indicators');
      await press(page, 'Settings');
      await page.getByRole('spinbutton', { name: 'Period' }).fill('21');
      await expectNoBarrier(page, 'settings');
      await press(page, 'OK');
      await expect(page.locator('kx-chart-settings-info')).toHaveCount(0);
      await press(page, 'Back');

      // Used before and after the reload, so that both times the same three choices are checked:
      // timeframe, indicator with its period, and chart type.
      const expectAsSetUp = async () => {
        await expectWritten(page, /^GOOG\.nq, h1$/);
        await expectWritten(page, /^RSI\(21\)/);
        // a line has one price for each bar
        expect((await newestText(page, /^Open$/))[0]).toBe('');
      };
      // Texts from before the price move must not satisfy the next expectations. The pattern takes
      // 333.20 to 333.49, which leaves room for a shown price slightly off the 333.37 that was
      // sent.
      await forgetWritten(page);
      broker.controls.movePrice('GOOG.nq', 333.37);
      await expectWritten(page, /^333\.[2-4]\d$/);
      await expectAsSetUp();
      await page.reload();
      await expectAsSetUp();
      await expectNoBarrier(page, 'chart');
      // neither the engine's dialogs nor its drawing tools
      expect(new Set(scripts)).toEqual(new Set(['OmbrixClient/safari.js']));
    });

    test('scrolling back reaches the oldest bar, though one request fails', async ({
      page,
      broker,
      hasTouch,
    }) => {
      await page.goto('/chart/view/TSLA.nq');
      await choose(page, 'Timeframe', '1 week');
      await expectWritten(page, /^TSLA\.nq, W1$/);
      // Bar 0 is the oldest one loaded so far, not the oldest there is. That is why the length has
      // to have grown as well.
      const left = () => page.evaluate(() => chart?.getVisibleLeftBar());
      const length = await page.evaluate(() => chart?.getDataLength());
      broker.controls.failNext(HISTORY_COMMAND, 28);
      // late, so that the chart has come to the end of its bars
      broker.controls.answerLate(1000, HISTORY_COMMAND);
      const { x, y, width } = (await page.locator('#fin-chart').boundingBox())!;
      const hand = await handOn(page);
      // Each round drags once more and then checks both conditions, so the failed request costs
      // further rounds but does not end the test.
      await expect(async () => {
        if (hasTouch) {
          await hand.throw([x + 20, y + 200], [x + 160, y + 200]);
        } else {
          await page.mouse.move(x + 20, y + 200);
          await page.mouse.down();
          await page.mouse.move(x + width - 90, y + 200, { steps: 5 });
          await page.mouse.up();
        }
        // the first of the loaded bars may be reached before the older ones have come
        expect(await page.evaluate(() => chart?.getDataLength())).toBeGreaterThan(length!);
        expect(await left()).toBe(0);
      }).toPass({ intervals: [100] });
    });
  });
}

test("a client's order and position move on after a broken line", async ({ page, broker }) => {
  // Strips the unit and all white space, since `Number` accepts no gaps between digits: "1 234.50
  // USD" becomes 1234.5.
  const profit = async () => Number((await newestText(page, / USD$/))[0]?.replace(/ USD|\s/g, ''));
  // The clock has to be replaced before the app starts its timers, or `runFor` could not move them
  // later.
  await page.clock.install();
  await logIn(page);
  await page.goto('/chart/view/TSLA.nq');
  await expect.poll(profit).not.toBeNaN();
  broker.controls.movePrice('TSLA.nq', 400);
  const client = await trader(broker.controls.port);
  // A limit to buy at 385 stays open at prices of 400 and 410, so its line remains on the chart
  // for the rest of the test.
  await client.placeLimit(385);
  client.close();
  await expectWritten(page, /^LIMIT$/);
  const before = await profit();

  broker.controls.cut();
  // Sixty-five seconds pass at once for the page, so timers for a new connection fire without a
  // real wait. What was written is forgotten afterwards, so the order's line has to be drawn anew.
  await page.clock.runFor('01:05');
  await forgetWritten(page);
  // From 400 to 410, twenty shares gain 200. Half of that is asked for below, which is more than
  // small differences in price explain.
  broker.controls.movePrice('TSLA.nq', 410);
  await expectWritten(page, /^LIMIT$/);
  // of twenty shares
  await expect.poll(profit).toBeGreaterThan(before + 100);

  const order = /\/orders\/order\/\d+$/;
  // The address is checked before each tap: if an earlier tap did open the order, another would
  // look for the line on a screen that has none.
  await expect(async () => {
    // the next price may move the line from under the finger
    if (!order.test(page.url())) await tapText(page, /^LIMIT$/);
    await expect(page).toHaveURL(order, { timeout: 5000 });
  }).toPass();
  await page.goBack();
  await expectWritten(page, /^LIMIT$/);
});

test('a client who comes back finds the instrument that he picked, with the bars of the time between', async ({
  page,
  broker,
}) => {
  const length = () => page.evaluate(() => chart?.getDataLength() ?? 0);
  // to the middle of a block of minutes: one that has just begun may come with the one before it
  const block = 480;
  const minute = Math.floor(Date.now() / 60_000) % block;
  // Moves forward to minute 240 of a block of 480. At minute 100 that is (720 - 100) % 480 = 140
  // minutes, at minute 300 it is 420, which ends in the middle of the next block. The result is
  // never negative, as the minute is at most 479.
  broker.controls.advance(((1.5 * block - minute) % block) * 60_000);
  await page.goto('/chart/view/TSLA.nq');
  await expectWritten(page, /^TSLA\.nq, D1$/);
  await press(page, 'Search');
  await page.getByPlaceholder('Search').fill('alphab');
  await page.locator('kx-instrument-search').getByText('Alphabet').first().click();
  await expectWritten(page, /^GOOG\.nq, D1$/);
  await choose(page, 'Timeframe', '1 minute');
  await expectWritten(page, /^GOOG\.nq, 1$/);
  await expect(page.locator('ion-modal')).toHaveCount(0);

  // the newest bar is in the margin now, and its price moves on
  const hand = await handOn(page);
  await hand.drag([100, 400], [117, 400]);
  await hand.cancel();
  broker.controls.movePrice('GOOG.nq', 333.37);
  await expectWritten(page, /^333\.[2-4]\d$/);

  const before = await length();
  await show(page, false);
  broker.controls.advance(30 * 60_000);
  await show(page, true);
  // Thirty minutes away must bring at least thirty bars. There may be more, as a new minute can
  // begin meanwhile.
  await expect.poll(length).toBeGreaterThanOrEqual(before + 30);
  await expect(page.locator('kx-chart-instrument-info')).toContainText('GOOG.nq');

  // a minute may begin in between
  const returned = await length();
  // Loads all bars afresh for comparison. Nearly the same number shows that the bars added on
  // return left no gap and were not doubled.
  await page.goto('/chart/view/GOOG.nq');
  await expectWritten(page, /^GOOG\.nq, 1$/);
  expect([0, 1]).toContain((await length()) - returned);
});

test('indicators of two windows are both there after the next start', async ({ page, context }) => {
  // Pages of one context share their storage, so the two windows work on the same saved
  // indicators.
  const other = await context.newPage();
  await keepWritten(other);
  await keepChart(other);
  // Both charts are open before either gets an indicator, so neither window has read the other's
  // choice at its start.
  for (const window of [page, other]) {
    await window.goto('/chart/view/TSLA.nq');
    await expectWritten(window, /^TSLA\.nq, D1$/);
  }
  const add = async (window: Page, name: string) => {
    await window.bringToFront();
    await press(window, 'Indicators');
    await window.getByPlaceholder('Search').fill(name);
    await window.getByRole('button', { name }).click();
    await press(window, 'Back');
  };
  await add(page, 'Relative Strength Index');
  await expectWritten(page, /^RSI/);
  for (const name of ['Average True Range', 'Relative Strength Index']) await add(other, name);
  await expectWritten(other, /^ATR/);
  await other.reload();
  await expectWritten(other, /^ATR/);
  const names = () => other.evaluate(() => chart?.getIndicators().map((one) => one.getName()));
  // The first RSI comes from the first window, the other two from the second, in the order they
  // were added. Two of the same name have to stay two.
  await expect.poll(names).toEqual(['RSI(14)', 'ATR(14)', 'RSI(14)']);
});

for (const file of ['safari.js', 'chart_def_settings.json']) {
  test(`without ${file} the chart says so, and comes with the next try or connection`, async ({ page }) => {
    await page.route(`**/${file}*`, (route) => route.fulfill({ status: 503 }));
    await page.goto('/chart/view/TSLA.nq');
    const line = page.getByText('The chart could not be loaded');
    await expect(line).toBeVisible();
    await page.unrouteAll();
    // Two ways back: the missing engine is asked for with the button, the missing settings when
    // the page returns to view.
    if (file === 'safari.js') {
      await press(page, 'Try again');
    } else {
      await show(page, false);
      await show(page, true);
    }
    await expectWritten(page, /^TSLA\.nq, D1$/);
    await expect(line).toHaveCount(0);
  });
}

test('the indicators that were asked for on a screen that is gone stay closed', async ({ page }) => {
  let letEngineCome = () => {};
  // A promise runs its function at once, so `letEngineCome` is already the real release when it is
  // called below. Until then the engine's script waits.
  const engine = new Promise<void>((resolve) => (letEngineCome = resolve));
  await page.route('**/safari.js*', (route) => engine.then(() => route.continue()));
  await page.goto('/chart/view/TSLA.nq?from=home');
  await press(page, 'Indicators');
  await page.locator('kx-chart-navigate-back').getByRole('button').click();
  await expect(page.locator('kx-chart')).toHaveCount(0);
  // The engine arrives after the chart that asked for it has gone. The wish to see the indicators
  // must not pass to the chart opened next.
  letEngineCome();
  await page.locator('kx-home-screen').getByText('Euro vs US Dollar').click();
  await expectWritten(page, /^EURUSD, D1$/);
  await choose(page, 'Timeframe', '1 hour');
  await expectWritten(page, /^EURUSD, h1$/);
  // Asked after a second timeframe has been drawn, which gives a late panel time to show itself.
  await expect(page.locator('kx-chart-indicators')).toHaveCount(0);
});

test('an address may name a ticker alone, or in other capitals', async ({ page }) => {
  await page.goto('/home');
  for (const name of ['TSLA', 'tsla.nq']) {
    await atHome(page);
    await visit(page, `/chart/view/${name}?from=home`);
    await expect(page.locator('kx-chart-instrument-info')).toContainText('TSLA.nq');
    await expect(page).toHaveURL(/\/chart\/view\/TSLA\.nq\?from=home$/);
    // One step back has to lead home, which the next round checks. So the completed address must
    // take the place of the typed one and not add an entry to the history.
    await page.goBack();
  }
  // Part of a ticker is not enough: "TSL" must not open TSLA.nq.
  await visit(page, '/chart/view/TSL');
  await expect(page.getByRole('alert')).toContainText('this instrument could not be loaded');
});

test('an instrument without history has an empty chart, which live prices fill', async ({ page, broker }) => {
  await page.goto('/chart/view/NEWCO.nq');
  await expect(page.locator('kx-chart-instrument-info')).toContainText('NEWCO.nq');
  await expect(page.getByText('No price history to show')).toBeVisible();
  // The empty chart still holds one bar, so its length is 1 and not 0. The live price then has
  // something to fill.
  await expect.poll(() => page.evaluate(() => chart?.getDataLength())).toBe(1);
  broker.controls.movePrice('NEWCO.nq', 60.37);
  await expectWritten(page, /^60\.[2-4]\d$/);
  await choose(page, 'Timeframe', '1 hour');
  await expect(page.getByText('No price history to show')).toBeVisible();
});

test('bars that could not be fetched come with the next try', async ({ page, broker }) => {
  broker.controls.failNext(HISTORY_COMMAND, 28);
  await page.goto('/chart');
  await expect(page.getByText('The chart could not be loaded')).toBeVisible();
  await press(page, 'Try again');
  await expectWritten(page, /^TSLA\.nq, D1$/);
  // More than 50, because a chart without history has a bar too, and a length above zero would
  // prove nothing.
  await expect.poll(() => page.evaluate(() => chart?.getDataLength())).toBeGreaterThan(50);
  await expect(page.getByText('The chart could not be loaded')).toHaveCount(0);
});

test("a currency pair's bars are the client's prices, also those that come before the bars or the engine", async ({
  page,
  broker,
}) => {
  // the box writes each price right after its name
  await page.addInitScript(() => {
    const box: Record<string, string> = {};
    let name = '';
    const { fillText } = CanvasRenderingContext2D.prototype;
    CanvasRenderingContext2D.prototype.fillText = function (text, x, y) {
      // `name` is the text written just before. After "High", the next text, say "1.37", is stored
      // as the high and then becomes `name` itself, so nothing more is stored until the next
      // label.
      if (/^(High|Low)$/.test(name)) box[name] = text;
      name = text;
      fillText.call(this, text, x, y);
    };
    // Put on the window, where later evaluations in the page can read it. The script runs again on
    // a reload, so the box starts empty there.
    Object.assign(window, { box });
  });
  const hand = await handOn(page);
  const newestBar = async () => {
    await expectWritten(page, /^EURUSD, D1$/);
    await hand.tap([325, 400]);
    await expectWritten(page, /^High$/);
    return page.evaluate(() => ({ high: Number(box['High']), low: Number(box['Low']) }));
  };
  // This markup lowers the client's prices by 0.03: 1.4 has to appear as 1.37, and 1.05 as 1.02.
  broker.controls.setMarkup(1, '/Forex/', -3000, 1);
  broker.controls.answerLate(3000, HISTORY_COMMAND);
  let letEngineCome = () => {};
  const engine = new Promise<void>((resolve) => (letEngineCome = resolve));
  await page.route('**/safari.js*', (route) => engine.then(() => route.continue()));
  await page.goto('/chart/view/EURUSD');
  await expect(page.locator('kx-instrument-info')).toContainText('EURUSD');
  // The prices start once the chart is seen waiting, so that the first of them falls into the time
  // before the bars.
  await expect.poll(() => page.evaluate('document.querySelector("kx-chart kx-loader") !== null')).toBe(true);
  // the high comes and goes before the bars, the low after them
  for (const [price, rest] of [
    [1.4, 500],
    [1.2, 3000],
    [1.05, 500],
    [1.2, 500],
  ] as const) {
    // The first two prices take 3.5 seconds together, longer than the 3 seconds by which the bars
    // are late, so 1.05 follows them. The engine is still held back during all four.
    broker.controls.movePrice('EURUSD', price);
    await page.waitForTimeout(rest);
  }
  letEngineCome();
  await expect.poll(newestBar).toEqual({ high: expect.closeTo(1.37, 2), low: expect.closeTo(1.02, 2) });
  const { high, low } = await newestBar();
  await page.reload();
  // Closer than before, within 0.0005 instead of 0.005: the bar from a fresh load must agree with
  // the one that was built from live prices.
  await expect.poll(newestBar).toEqual({ high: expect.closeTo(high, 3), low: expect.closeTo(low, 3) });
});

test('a swipe over a chart that still waits for its bars leads nowhere', async ({ page, broker }) => {
  await page.goto('/home');
  // Coming from the home screen leaves an entry in the history, so a swipe to the right would have
  // somewhere to go back to.
  await page.locator('kx-home-screen').getByText('Euro vs US Dollar').click();
  await expectWritten(page, /^EURUSD, D1$/);
  broker.controls.holdAnswers();
  await choose(page, 'Timeframe', '1 hour');
  await expect(page.locator('ion-modal')).toHaveCount(0);
  const hand = await handOn(page);
  // The answers are held, so the finger moves while the hour bars are still missing. The address
  // is checked after they have come.
  await hand.throw([20, 400], [300, 400]);
  broker.controls.releaseAnswers();
  await expectWritten(page, /^EURUSD, h1$/);
  await expect(page).toHaveURL(/\/chart\/view/);
});

test('a tapped event tells what it was, and going back closes its card first', async ({ page, broker }) => {
  await page.goto('/home');
  await page.locator('kx-home-screen').getByText('Euro vs US Dollar').click();
  await press(page, 'Search');
  await page.locator('kx-instrument-search').getByPlaceholder('Search').fill('apple');
  // The first request for events is refused, yet a marker has to appear on the chart for the tap
  // below.
  broker.controls.failNext(CorporateEventsService.commands.findChartEvents.id, 28);
  await page.locator('kx-instrument-search').getByText('Apple Inc.').first().click();
  await expectWritten(page, /^AAPL\.nq, D1$/);
  await tapText(page, /^[DES]$/);
  const card = page.locator('kx-event-card');
  await expect(card).toContainText(/Dividend|Earnings report|Stock split/);
  await expect(card).toContainText(/\d\d \w{3} 20\d\d/);
  await expect(card).toBeInViewport();
  // The first step back may close the card only, so the address has to remain that of the chart.
  await page.goBack();
  await expect(card).toHaveCount(0);
  await expect(page).toHaveURL(/\/chart\/view/);
});

test('going back while a dialog is still opening leaves it over no other screen', async ({ page }) => {
  await page.goto('/home');
  await page.locator('kx-home-screen').getByText('Euro vs US Dollar').click();
  await expectWritten(page, /^EURUSD, D1$/);
  // Not awaited here: the script has to be watching before "Search" is pressed, and waiting for it
  // now would block that press for good.
  const wentBack = page.evaluate(async () => {
    await new Promise<void>((made) =>
      new MutationObserver(() => document.querySelector('ion-modal') && made()).observe(document.body, {
        childList: true,
        subtree: true,
      }),
    );
    // as on a slow phone, where the dialog takes a while to show
    document.querySelector('ion-modal')!.addEventListener('ionModalWillPresent', ({ target }) => {
      // Keeps the dialog hidden and goes back just before it would show, so that leaving and
      // opening overlap each time and not by chance.
      (target as Element).classList.add('overlay-hidden');
      history.back();
    });
    await new Promise((done) => addEventListener('popstate', done));
  });
  await press(page, 'Search');
  // Resolves once the page has had its `popstate`, so the expectations below look at the state
  // after the step back.
  await wentBack;
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(page).toHaveURL(/\/chart\/view/);
});
