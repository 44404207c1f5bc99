/*
 * Tests the watchlists: live prices, choosing and editing lists, and keeping up with changes made
 * elsewhere. Prices are checked from both ends, by moving them at the broker and watching the
 * rows, and by reading which symbols the client last subscribed to. For races, the tests hold or
 * delay answers, act in the gap, then let the answers through and look at the rows. Favourites are
 * changed from outside through openBooks or a second window, and a reload shows what was really
 * saved. The order of control, action and release is what makes these tests meaningful.
 */
import type { Page } from '@playwright/test';
import { BackingFields } from '@core/codec/backing';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { QuoteSubscriptionItem } from '@sdk/aggregator/quotes';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { WatchlistVisibility } from '@sdk/instruments/watchlist';
import { instanceId } from '../../broker/ids';
import { handOn } from '../chart-engine/hand';
import { expectNoBarrier } from '../support/barriers';
import { boxAtRest } from '../support/finger';
import { beforeLogin, expect, test } from '../support/fixtures';
import { onPhone } from '../support/phone';
import { requestsOf } from '../support/requests';
import { logIn } from '../support/session';
import { store, stored } from '../support/storage';
import { openBooks } from '../support/books';
import { makeWatchlist, noDialog, press, REFUSED, switchAccount } from './market-client';

const { instrumentUserWatchlistUpdate } = InstrumentService.commands;

const title = (page: Page) => page.locator('kx-watchlist h1');
const symbols = (page: Page) => page.locator('kx-watchlist-item .symbol');
/**
 * Works out the id of a list from its name and audience, so a test can open it by address. The
 * audience counts: US Top Gainers has one id for margin accounts and another for cash accounts.
 */
const idOf = (name: string, seenBy = WatchlistVisibility.Margin) =>
  instanceId('watchlist', name, seenBy).toHexString();

/**
 * Takes the path through the groups down to the list, as in Markets, Crypto. Pressing a group that
 * is already open would fold it, so a caller then gives the name of the list alone.
 */
async function choose(page: Page, ...way: string[]) {
  await press(page, 'Lists');
  for (const name of way) await press(page, name);
  await noDialog(page);
}

/** The symbols whose prices the broker was last asked for. */
function watchQuotes(page: Page) {
  // Gathers requests from this call on, so it has to come before the page asks for prices. The
  // function it returns decodes the latest request at each call, and gives an empty list if there
  // was none.
  const requests = requestsOf(page, AggregatorService.commands.subscribeQuotes.id);
  return () =>
    (BackingFields.getArray(requests.at(-1) ?? {}, 1) ?? []).map(
      (item) => new QuoteSubscriptionItem(item).instrumentName,
    );
}

/**
 * Proves that the rows are live. It reads each row as a symbol and a price, raises every price by
 * one per cent at the broker, and waits until no row reads as it did before. It can be called
 * again on the same list, since each call starts from the prices then shown.
 */
async function expectRowsMove(page: Page, movePrice: (symbol: string, price: number) => void) {
  const prices = () =>
    page
      .locator('kx-watchlist-item')
      .evaluateAll((rows) =>
        rows.map((row) =>
          ['.symbol', '[data-figure=price]'].map((part) => row.querySelector(part)?.textContent).join(' '),
        ),
      );
  let before: string[] = [];
  // read once: the rows of the next list may come between two looks
  await expect(async () => {
    const rows = await prices();
    // A row that does not end in a digit has no price yet, and its text could not be used as a
    // number below.
    expect(rows.filter((row) => !/\d$/.test(row))).toEqual([]);
    // the broker's two oddities stand still by design
    before = rows.filter((row) => !/^(HALT|NEWCO)/.test(row));
    // Without this an empty list would pass, as there would be nothing to move and nothing left
    // unchanged.
    expect(before.length).toBeGreaterThan(3);
  }).toPass();
  // For example, EURUSD 1.0850 is split at the space and sent on as about 1.09585. The price has
  // to be plain digits with a point for Number to read it.
  for (const [symbol, price] of before.map((row) => row.split(' '))) movePrice(symbol!, Number(price) * 1.01);
  await expect.poll(async () => (await prices()).filter((row) => before.includes(row))).toEqual([]);
}

test('the rows of a guest move through every change, and their prices end with the page', async ({
  page,
  broker,
}) => {
  // Set up before the first navigation, so that the first subscription is recorded too.
  const asked = watchQuotes(page);
  const move = () => expectRowsMove(page, broker.controls.movePrice);
  await page.goto(`/watchlists/${idOf('Major Pairs')}`);
  await expect(title(page)).toHaveText('Major Pairs');
  await move();
  await expectNoBarrier(page, 'watchlist');

  await press(page, 'Lists');
  await expect(page.getByRole('button', { name: /New list|Edit my lists/ })).toHaveCount(0);
  for (const name of ['Stocks', 'United States', 'US Top Losers']) await press(page, name);
  await noDialog(page);
  await press(page, 'Timeframe 1D');
  await expect(page.locator('kx-modal-list-row span')).toHaveText([
    'Day',
    '2 hours',
    '30 minutes',
    '5 minutes',
  ]);
  await press(page, '2 hours');
  // The title carries the chosen timeframe, and the names in the dialog do as well, which is why
  // the next choice is made with 2 h in it.
  await expect(title(page)).toHaveText('US Top Losers 2 h');
  await move();
  // Looks at the latest subscription, where a symbol of the list that was left must no longer
  // appear.
  expect(asked()).not.toContain('EURUSD');

  // the groups are still open
  await choose(page, 'US Top Gainers 2 h');
  await choose(page, 'Markets', 'Crypto');
  // The line breaks while the list is open. The rows can move again only if the client connects
  // and subscribes anew.
  broker.controls.cut();
  await move();
  await expect(title(page)).toHaveText('Crypto');

  await symbols(page).getByText('ETHUSD').click();
  await expect(page).toHaveURL(/\/chart\/view\?from=watchlists$/);
  // The chart needs one price, so the whole list has to be gone from the subscription. Coming back
  // must bring the list's prices again.
  await expect.poll(asked).toEqual(['ETHUSD']);
  await press(page, 'Watchlists');
  await expect(title(page)).toHaveText('Crypto');
  await move();
  await press(page, 'More');
  // Earlier requests named symbols, so an empty list here means that the client gave up its last
  // prices, not that it asked for nothing.
  await expect.poll(asked).toEqual([]);
});

test('an open position keeps its price when the list is left, and a cash account has lists of its own', async ({
  page,
  broker,
}) => {
  const asked = watchQuotes(page);
  await logIn(page);
  await page.getByText('View all').first().click();
  await expect(title(page)).toHaveText('Favourites');
  await symbols(page).getByText('TSLA.nq').click();
  await expect(page).toHaveURL(/\/orders\/order\?from=watchlists$/);
  await page.goBack();
  await expectRowsMove(page, broker.controls.movePrice);
  await press(page, 'More');
  // SHIBUSD was wanted by the list alone and goes with it. TSLA.nq and EURUSD have open positions
  // and must stay. Other symbols may be there too, which arrayContaining allows.
  await expect.poll(asked).not.toContain('SHIBUSD');
  await expect.poll(asked).toEqual(expect.arrayContaining(['TSLA.nq', 'EURUSD']));

  await switchAccount(page, 'Shares');
  await page.goto(`/watchlists/${idOf('US Top Gainers', WatchlistVisibility.Cash)}`);
  await expect(title(page)).toHaveText('US Top Gainers');
  // The id in the storage is polled, as it may be written after the title is drawn.
  await expect
    .poll(() => stored(page, 'app_watchlist'))
    .toBe(idOf('US Top Gainers', WatchlistVisibility.Cash));
  await press(page, 'Lists');
  await expect(page.locator('kx-expansion [header]:visible')).toHaveText([
    'My lists',
    'Stocks',
    'Funds',
    'Markets',
  ]);
});

test('a list that stays open over midnight counts its changes from the new day', async ({ page, broker }) => {
  /** What the change of each row is measured from. */
  const closes = () =>
    page.locator('kx-watchlist-item').evaluateAll((rows) =>
      rows.map((row) => {
        // The selector takes the price and the element right after it. They come in document
        // order, so the first number is the price and the second the change in per cent.
        const [price, change] = [...row.querySelectorAll('[data-figure=price], [data-figure=price] + *')].map(
          ({ textContent }) => parseFloat(textContent),
        );
        // Undoes the percentage: a price of 110 with a change of 10 was measured from 100.
        return price! / (1 + change! / 100);
      }),
    );
  // Gives the relative difference for each row, 0 meaning the same close. Rows are paired by
  // position, so the list must not be reordered in between.
  const differences = async (from: number[]) =>
    (await closes()).map((close, i) => Math.abs(close / from[i]! - 1));
  await page.clock.install();
  await page.goto(`/watchlists/${idOf('Crypto')}`);
  await expectRowsMove(page, broker.controls.movePrice);
  const before = await closes();
  const now = Date.now();
  // Hour 24 rolls over to the next day, so this is the time until a minute past midnight in UTC.
  // At 22:00 it comes to two hours and one minute, or 7,260,000 ms.
  broker.controls.advance(new Date(now).setUTCHours(24, 1) - now);
  // The broker's day and the page's clock are moved separately. This minute lets the timers of the
  // page run.
  await page.clock.runFor('01:00');
  // One row whose base has moved by more than 0.1 per cent is enough. The prices were raised by
  // one per cent above, so there is a clear gap to find.
  await expect.poll(async () => Math.max(...(await differences(before)))).toBeGreaterThan(0.001);
  const after = await closes();
  await page.reload();
  // Here the largest difference counts, so all rows must agree with a fresh load. The closes are
  // worked out from displayed text, hence the small allowance of 0.03 per cent instead of
  // equality.
  await expect.poll(async () => Math.max(...(await differences(after)))).toBeLessThan(0.0003);
});

test('first quotes that come late take no price back', async ({ page, broker }) => {
  const prices = page.locator('kx-watchlist-item [data-figure=price]');
  const { subscribeQuotes } = AggregatorService.commands;
  // Delays this one command by three seconds. The instruments still come at once, so the rows are
  // drawn before their first quotes.
  broker.controls.answerLate(3000, subscribeQuotes.id);
  const asked = watchQuotes(page);
  await page.goto(`/watchlists/${idOf('Crypto')}`);
  await expect.poll(asked).toContain('BTCUSD');
  // Sent after the subscription was asked for and before its answer. This newer price must win
  // over the older one in the late answer.
  broker.controls.movePrice('BTCUSD', 50_000);
  await expect(prices.first()).not.toBeEmpty();
  // Accepts 49,000 up to just below 51,000, which leaves room for small moves around 50,000. The
  // short limit keeps the check close to the moment when a price first appears.
  await expect(prices.first()).toHaveText(/^(49|50)\d{3}\./, { timeout: 1000 });
});

test('a list whose instruments come late begins at its top', async ({ page, broker }) => {
  await page.clock.install();
  await page.goto(`/watchlists/${idOf('Crypto')}`);
  await expect(symbols(page).first()).toBeVisible();
  // Held once the first list is drawn, so that the next list opens without its instruments.
  broker.controls.holdAnswers();
  await choose(page, 'Stocks', 'United States', 'US Top Losers');
  await page.clock.runFor('00:06');
  // Six seconds of page time have passed and no row may show yet. This makes sure that the rows
  // below really came late.
  await expect(page.locator('kx-watchlist-item').first()).toBeHidden();
  broker.controls.releaseAnswers();
  await expect(symbols(page).first()).toBeVisible();
  // The ratio of 1 asks for the whole first row. A list that kept some scroll offset would cut it
  // off or push it out.
  await expect(page.locator('kx-virtual-rows > [data-index="0"]')).toBeInViewport({ ratio: 1 });
});

test('no row lies over another when a list is reordered while an instrument is slow to come', async ({
  page,
  broker,
}) => {
  const books = await openBooks(broker.controls);
  await logIn(page);
  await page.getByText('View all').first().click();
  await expect(symbols(page).first()).toHaveText('TSLA.nq');
  // Set after the first rows are there, so it slows down the instruments that are new to the list.
  broker.controls.answerLate(7000, InstrumentService.commands.instrumentSearch.id);
  await books.fillFavourites('TSLA.nq', 'AAPL.nq', 'EURUSD', 'BTCUSD');
  const rows = page.locator('kx-watchlist-item');
  // no source of its prices has been found by then
  await expect(rows.nth(1)).toBeHidden();
  // The new order arrives while the hidden row is still waiting, which makes the list place rows
  // again with one of them not yet drawn.
  await books.fillFavourites('BTCUSD', 'EURUSD', 'TSLA.nq', 'AAPL.nq');
  await expect(symbols(page)).toHaveText(['BTCUSD', 'EURUSD', 'TSLA.nq', 'AAPL.nq']);
  const places = () => rows.evaluateAll((all) => all.map((row) => row.getBoundingClientRect().top));
  await expect
    .poll(async () => (await places()).map((top, at, all) => Math.round(top - (all[at - 1] ?? top))))
    .toEqual([0, 72, 72, 72]);
});

test('a list has what was changed on another device while it loaded, or while the client saw another list', async ({
  page,
  broker,
}) => {
  const books = await openBooks(broker.controls);
  const loads = requestsOf(page, InstrumentService.commands.instrumentGetUserWatchlists.id);
  await logIn(page);
  await page.getByText('View all').first().click();
  await expect(symbols(page).first()).toHaveText('TSLA.nq');
  broker.controls.answerLate(1500, InstrumentService.commands.instrumentGetUserWatchlists.id);
  // Emptied in place, because requestsOf goes on filling this same array. The count then starts
  // with the reload.
  loads.length = 0;
  await page.reload();
  await expect.poll(() => loads.length).toBe(1);
  // The load has been sent and its answer is 1.5 seconds away. The change falls into that gap and
  // must not be lost to the older answer.
  await books.fillFavourites('GBPUSD', 'EURUSD');
  await expect(symbols(page)).toHaveText(['GBPUSD', 'EURUSD']);
  broker.controls.answerLate(0);

  await choose(page, 'Markets', 'Crypto');
  await expect(title(page)).toHaveText('Crypto');
  // Favourites is not on the screen now, so the change shows only when the list is chosen again.
  await books.fillFavourites('BTCUSD', 'EURUSD');
  await choose(page, 'Favourites');
  await expect(symbols(page)).toHaveText(['BTCUSD', 'EURUSD']);
});

test('an instrument stays on a list that was being loaded when it was added, on each of its feeds', async ({
  page,
  broker,
}) => {
  await logIn(page);
  await page.locator('kx-home-screen').getByLabel('Search').click();
  await page.locator('kx-instrument-search').getByLabel('Search').fill('gbpusd');
  await page.locator('kx-instrument-search-row').getByText('GBPUSD').first().click();
  // Closes the chart but not the search, so Back is still needed. GBPUSD has now been viewed
  // before the answers are held.
  await press(page, 'Results');
  await press(page, 'Back');
  await noDialog(page);

  broker.controls.holdAnswers();
  await page.getByText('View all').first().click();
  // Nothing is typed in this search, yet GBPUSD is offered twice although the broker's answers are
  // held.
  await press(page, 'Search');
  const add = page.getByRole('button', { name: 'Add GBPUSD' });
  await expect(add).toHaveCount(2);
  // An added instrument loses its Add button, so first() points to the other one on the second
  // turn. The count goes from 2 to 1 to 0.
  for (const left of [1, 0]) {
    await add.first().click();
    await expect(add).toHaveCount(left);
  }
  broker.controls.releaseAnswers();
  await press(page, 'Back');
  await noDialog(page);
  const added = ['GBPUSD', 'GBPUSD', 'TSLA.nq'];
  // The released answer was asked for before the two were added, and must not push them out. Both
  // stand above TSLA.nq, and the reload checks that they were saved too.
  await expect.poll(async () => (await symbols(page).allTextContents()).slice(0, 3)).toEqual(added);
  await page.reload();
  await expect.poll(async () => (await symbols(page).allTextContents()).slice(0, 3)).toEqual(added);

  await press(page, 'Search');
  await expect(page.getByRole('button', { name: 'Remove GBPUSD' })).toHaveCount(2);
  broker.controls.failNext(instrumentUserWatchlistUpdate.id, REFUSED);
  await press(page, 'Remove GBPUSD');
  await expect(page.locator('kx-toast', { hasText: 'Make the change again' })).toHaveCount(1);
  // The refused removal is taken back, so both feeds count as being on the list again.
  await expect(page.getByRole('button', { name: 'Remove GBPUSD' })).toHaveCount(2);
});

test('a list that is removed in another window takes no more changes here, and says so', async ({
  page,
  context,
}) => {
  await logIn(page);
  const other = await context.newPage();
  // Removes a list in the second window, which shares the login through the context. It waits
  // until the list has vanished there, so the first window acts on a list that is really gone.
  const remove = async (name: string) => {
    await other.bringToFront();
    await other.goto('/watchlists');
    await press(other, 'Lists');
    await press(other, 'Edit my lists');
    await press(other, `Remove ${name}`);
    await expect(other.locator('kx-wl-selection-item', { hasText: name })).toHaveCount(0);
    await page.bringToFront();
  };
  const gone = page.locator('kx-toast', { hasText: 'This list is gone' });
  await page.getByText('View all').first().click();
  await expect(title(page)).toHaveText('Favourites');
  await press(page, 'Search');
  await page.getByPlaceholder('Search').fill('usd');
  const add = (symbol: string) => page.getByRole('button', { name: `Add ${symbol}` }).first();
  await expect(add('GBPUSD')).toBeVisible();
  await remove('Favourites');
  for (const symbol of ['GBPUSD', 'AUDUSD']) {
    await add(symbol).click();
    await expect(gone).toHaveCount(1);
    await expect(page.getByRole('button', { name: /^Remove / })).toHaveCount(0);
    // The toast must be gone before the next symbol. Otherwise the old one would satisfy the count
    // of 1 in the second turn.
    await expect(gone).toHaveCount(0);
  }
  await press(page, 'Back');
  // With Favourites gone, closing the search leads to another list instead of an empty screen.
  await expect(title(page)).toHaveText('US Top Gainers');

  await noDialog(page);
  await makeWatchlist(page, 'Later');
  await press(page, 'Search');
  await page.getByPlaceholder('Search').fill('usd');
  await add('GBPUSD').click();
  await press(page, 'Back');
  await noDialog(page);
  await press(page, 'Options');
  await press(page, 'Edit list');
  await expect(page.getByRole('button', { name: 'Remove GBPUSD' })).toBeVisible();
  await remove('Later');
  // This time the list disappears while it is being edited. One message has to come, the dialog
  // has to close and another list has to open.
  await press(page, 'Remove GBPUSD');
  await expect(gone).toHaveCount(1);
  await noDialog(page);
  await expect(title(page)).toHaveText('US Top Gainers');
});

test('every way back leads to the row that was left', async ({ page }) => {
  const phone = await onPhone(page);
  await store(page, { app_onboarding_flag: 'Y' });
  await logIn(page);
  await page.goto(`/watchlists/${idOf('All Instruments', WatchlistVisibility.All)}`);
  await expect(symbols(page).first()).toBeVisible();
  await symbols(page).first().hover();
  await page.mouse.wheel(0, 4000);
  // Names the symbol of the row under a fixed point of the screen. It gives undefined while no row
  // is there, so callers poll it.
  const rowInTheMiddle = () =>
    page.evaluate(
      () =>
        document.elementFromPoint(195, 500)?.closest('kx-watchlist-item')?.querySelector('.symbol')
          ?.textContent,
    );
  const top = async () => (await page.locator('kx-virtual-rows').boundingBox())!.y;
  // Two readings in a row have to agree, which tells that the scrolling has come to rest. The row
  // in the middle would otherwise be read while it was still moving.
  await expect.poll(async () => (await top()) < -3500 && (await top()) === (await top())).toBe(true);
  const row = await rowInTheMiddle();

  // Three ways back are tried one after another from the same row: the phone's button, the tab and
  // the browser history. Each turn relies on the one before having restored the position, as the
  // row is pressed again.
  for (const goBack of [phone.pressBack, () => press(page, 'Watchlists'), () => page.goBack()]) {
    // Matched exactly, since one symbol can be part of another.
    await symbols(page).getByText(row!, { exact: true }).click();
    await expect(page).toHaveURL(/\/orders\/order\?from=watchlists$/);
    await goBack();
    await expect.poll(rowInTheMiddle).toBe(row);
  }
});

test('a client makes a list, fills, orders, empties and removes it', async ({ page, broker }) => {
  test.slow();
  // The slash and the tag have to appear as plain text. If the tag were taken as markup, the title
  // would no longer equal this name.
  const name = 'EUR/USD <b>';
  await logIn(page);
  await page.goto('/watchlists');
  await press(page, 'Lists');
  await press(page, 'New list');
  // Two spaces count as an empty name, and 65 letters are one more than allowed. Both leave the
  // form open for the next try.
  for (const [typed, message] of [
    ['  ', 'Fill in this field'],
    ['W'.repeat(65), 'At most 64 characters'],
  ] as const) {
    await page.getByLabel('Name').fill(typed);
    await press(page, 'Create list');
    await expect(page.locator('kx-field-error')).toContainText(message);
  }
  await page.getByLabel('Name').fill(` ${name} `);
  await beforeLogin(page, broker, () => page.keyboard.press('Enter'));
  await expect(page.locator('kx-wl-selection-item:visible')).toHaveText(['Favourites', name]);
  await press(page, 'Watchlist');
  await expect(title(page)).toHaveText(name);
  await expect(page.getByText('Tap the magnifier above')).toBeVisible();

  await noDialog(page);
  await press(page, 'Search');
  await page.getByPlaceholder('Search').fill('usd');
  for (const symbol of ['EURUSD', 'GBPUSD', 'XAUUSD', 'AUDUSD']) {
    await page
      .getByRole('button', { name: `Add ${symbol}` })
      .first()
      .click();
  }
  await press(page, 'Remove AUDUSD');
  await press(page, 'Back');
  // New instruments go to the top, so the order is the reverse of adding, without the one that was
  // removed.
  await expect(symbols(page)).toHaveText(['XAUUSD', 'GBPUSD', 'EURUSD']);

  await noDialog(page);
  await press(page, 'Options');
  await press(page, 'Edit list');
  const handle = page.getByRole('button', { name: 'Move XAUUSD', exact: true });
  const { x, y } = await boxAtRest(handle);
  const hand = await handOn(page);
  // Moves down by 154 px from within the handle, which carries the row from the first place to the
  // third. The order is checked after the hand is lifted.
  await hand.drag([x + 20, y + 36], [x + 20, y + 190]);
  await hand.lift();
  await expect(symbols(page)).toHaveText(['GBPUSD', 'EURUSD', 'XAUUSD']);
  // The keyboard does the same by one place. The focus has to stay on the handle, so that the key
  // can be pressed again.
  await handle.press('ArrowUp');
  await expect(symbols(page)).toHaveText(['GBPUSD', 'XAUUSD', 'EURUSD']);
  await expect(handle).toBeFocused();

  broker.controls.failNext(instrumentUserWatchlistUpdate.id, REFUSED);
  await press(page, 'Remove GBPUSD');
  await expect(page.locator('kx-toast', { hasText: 'Your list was not saved' })).toHaveCount(1);
  // The reload shows what the broker has: GBPUSD is still there after the refused removal, and the
  // order made by hand and key was saved.
  await page.reload();
  await expect(symbols(page)).toHaveText(['GBPUSD', 'XAUUSD', 'EURUSD']);

  await press(page, 'Options');
  await press(page, 'Sort by name');
  await expect(symbols(page)).toHaveText(['EURUSD', 'GBPUSD', 'XAUUSD']);
  await noDialog(page);
  await press(page, 'Options');
  await press(page, 'Edit list');
  for (const symbol of ['EURUSD', 'GBPUSD', 'XAUUSD']) await press(page, `Remove ${symbol}`);
  await press(page, 'Back');
  await noDialog(page);
  await page.reload();
  // Read after a reload, so the removals have reached the broker and the list itself still exists
  // without instruments.
  await expect(page.getByText('This list is empty')).toBeVisible();

  await press(page, 'Lists');
  await press(page, 'Edit my lists');
  await press(page, `Remove ${name}`);
  await expect(title(page)).toHaveText('Favourites');

  // the line takes the answer along: the next load shows what became of it
  broker.controls.fallSilent();
  // The request goes out to a broker that does not answer, and then the line is cut. The client
  // can't know the outcome and reports a failure, yet the next load shows that Favourites was
  // removed, so another list opens.
  await press(page, 'Remove Favourites');
  broker.controls.cut();
  await expect(page.locator('kx-toast', { hasText: 'Your list was not saved' })).toHaveCount(1);
  await expect(title(page)).toHaveText('US Top Gainers');
});
