/*
 * Tests the instrument search that opens over the home screen, from typing a word to opening a
 * chart and coming back to the results. The guest tests share a beforeEach that opens the search,
 * while the last two tests open it themselves because they need a fake clock or a login first.
 * Several tests put the broker in a bad state before an action and then check that the client
 * repeats the request. The locators are nested in the search dialog, so that like elements on the
 * screen below do not match.
 */
import type { Page } from '@playwright/test';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { expectNoBarrier } from '../support/barriers';
import { expect, show, test } from '../support/fixtures';
import { atHome, logIn } from '../support/session';
import { REFUSED } from './market-client';

const SEARCH_COMMAND = InstrumentService.commands.instrumentSearchShort.id;

const dialog = (page: Page) => page.locator('kx-instrument-search');
const field = (page: Page) => dialog(page).getByLabel('Search');
const rows = (page: Page) => dialog(page).locator('kx-instrument-search-row');
const chart = (page: Page) => page.locator('kx-chart-modal-wrapper');

/**
 * Needs the home screen. It waits for the focus, so a caller goes on only when the field is ready
 * for typing.
 */
async function openSearch(page: Page) {
  await page.locator('kx-home-screen').getByLabel('Search').click();
  await expect(field(page)).toBeFocused();
}

test.describe('as a guest', () => {
  test.beforeEach(async ({ page }) => {
    await page.goto('/home');
    await openSearch(page);
  });

  for (const [typed, symbol, name] of [
    ['brk', 'BRK.B', 'Berkshire Hathaway'],
    ['a&b', 'A&B', 'Alexander & Baldwin'],
  ] as const) {
    // The double click stands for a hurried finger and must open one chart, not two. The last line
    // checks that the results are still there once the chart is closed.
    test(`finds ${symbol}, opens its chart once and comes back to the results`, async ({ page }) => {
      await field(page).fill(typed);
      await expect(rows(page).first()).toContainText(symbol);
      await rows(page).first().getByText(name).dblclick();
      await expect(chart(page)).toHaveCount(1);
      await expect(chart(page).locator('kx-instrument-info')).toContainText(symbol);
      await expect(chart(page).locator('canvas').first()).toBeVisible();
      await chart(page).getByText('Results').click();
      await expect(chart(page)).toHaveCount(0);
      await expect(rows(page).first()).toContainText(symbol);
    });
  }

  test('opens a result that is tapped while the line comes back', async ({ page, broker }) => {
    await field(page).fill('brk');
    await expect(rows(page).first()).toContainText('BRK.B');
    await show(page, false);
    // From here answers take 1.5 seconds. The new login is therefore sent but not yet answered
    // when the result is tapped.
    broker.controls.answerLate(1500);
    // Begun before the page is shown again and awaited afterwards. Playwright does not replay past
    // events, so a later start could miss the new socket or its first frame.
    const login = page.waitForEvent('websocket').then((socket) => socket.waitForEvent('framesent'));
    await show(page, true);
    await login;
    // A dispatched click skips the waiting for a visible and steady element, so the tap falls
    // within the 1.5 seconds.
    await rows(page).first().getByText('Berkshire Hathaway').dispatchEvent('click');
    broker.controls.answerLate(0);
    await expect(chart(page).locator('kx-instrument-info')).toContainText('BRK.B');
    await expect(chart(page).locator('canvas').first()).toBeVisible();
  });

  test('narrows the search by category and country until the text is cleared', async ({ page }) => {
    await dialog(page).getByRole('button', { name: 'Filters' }).click();
    const filters = page.locator('kx-instrument-search-filter-modal');
    await filters.getByRole('button', { name: 'Stocks' }).click();
    await filters.getByRole('button', { name: 'Choose countries' }).click();
    const countries = page.locator('kx-instrument-search-countries');
    await countries.getByRole('button', { name: 'France' }).click();
    await countries.getByRole('button', { name: 'Germany' }).click();
    await page.keyboard.press('Escape');
    // Escape closes the countries and leaves the filters, which the next step goes on using.
    await expect(countries).toHaveCount(0);
    await filters.getByRole('button', { name: 'Clear France' }).click();
    await expectNoBarrier(page, 'filters');
    await filters.getByRole('button', { name: 'Search' }).click();
    // There must be a row before the next check, as an empty list also has no row without a German
    // flag.
    await expect(rows(page).filter({ hasText: 'SAP SE' }).first()).toBeVisible();
    await expect(rows(page).filter({ hasNot: page.locator('img[src*="de.svg"]') })).toHaveCount(0);

    // The filters for German stocks still hold, so gold finds nothing. After the text is cleared,
    // the same word finds XAUUSD, so the filters went with the text.
    await field(page).fill('gold');
    await expect(dialog(page).getByText('Nothing found')).toBeVisible();
    await field(page).fill('');
    await expect(dialog(page).getByText('Most popular')).toBeVisible();
    await field(page).fill('gold');
    await expect(rows(page).filter({ hasText: 'XAUUSD' })).not.toHaveCount(0);
  });

  test('goes on to the last of many results, and begins the next list at its top', async ({ page }) => {
    await field(page).fill('a');
    const list = dialog(page).locator('kx-instrument-search-list .kx-scroll');
    const last = rows(page).filter({ hasText: 'West Texas Intermediate' }).first();
    // Each scroll to the end may bring more results and make the list longer, so scroll and look
    // are repeated together. The 200 ms limit keeps one look from using up the time for the next
    // scroll.
    await expect(async () => {
      await list.evaluate((box) => box.scrollTo(0, box.scrollHeight));
      await expect(last).toBeInViewport({ timeout: 200 });
    }).toPass();
    await expect(dialog(page).getByLabel('Loading')).toHaveCount(0);
    await expectNoBarrier(page, 'results');
    await field(page).fill('ap');
    // The list was at its very end when the text changed. A kept scroll position would leave the
    // first results out of view.
    await expect(rows(page).filter({ hasText: 'Apple Inc.' }).first()).toBeInViewport();
  });
});

test('repeats what a broken line took along or the server refused', async ({ page, broker }) => {
  // Installed before the page loads, so that the page's own timers run on the fake clock and waits
  // of a minute take no real time.
  await page.clock.install();
  await page.goto('/home');
  await openSearch(page);
  // Held and cut before typing, so that the search is asked for while the line is down and has to
  // be repeated once it is back.
  broker.controls.holdAnswers();
  broker.controls.cut();
  await field(page).fill('gold');
  await expect(dialog(page).getByLabel('Loading')).toBeVisible();
  broker.controls.releaseAnswers();
  // Runs the page's timers for a minute and ten seconds, which gives the client time to connect
  // again.
  await page.clock.runFor('01:10');
  const gold = rows(page).filter({ hasText: 'XAUUSD' }).first();
  await expect(gold).toBeVisible();

  broker.controls.holdAnswers();
  broker.controls.cut();
  // The same break, this time for the opening of a chart: it has to show that it is loading and
  // then fill by itself.
  await gold.click();
  await expect(chart(page).getByLabel('Loading')).toBeVisible();
  broker.controls.releaseAnswers();
  await page.clock.runFor('01:10');
  await expect(chart(page).locator('kx-instrument-info')).toContainText('XAUUSD');
  await chart(page).getByText('Results').click();
  await expect(chart(page)).toHaveCount(0);

  broker.controls.failNext(SEARCH_COMMAND, REFUSED);
  await field(page).fill('enbridge');
  await dialog(page).getByRole('alert').getByRole('button', { name: 'Try again' }).click();
  // Refuses another command than the search itself. The chart stays in its loading state and
  // succeeds within five seconds of page time, without a button to press.
  broker.controls.failNext(InstrumentService.commands.instrumentSearch.id, REFUSED);
  await rows(page).getByText('ENB.to').first().click();
  await expect(chart(page).getByLabel('Loading')).toBeVisible();
  await page.clock.runFor('00:05');
  await expect(chart(page).locator('kx-instrument-info')).toContainText('ENB.to');
});

test('shows a client what he has seen last, until he clears it', async ({ page }) => {
  await logIn(page);
  // so that there is a page to go back to
  for (const name of ['More', 'Home']) await page.getByRole('button', { name, exact: true }).click();
  const seen = page
    .locator('kx-common-section', { hasText: 'Recently viewed' })
    .locator('kx-instrument-info-column');
  await openSearch(page);
  for (const name of ['Bitcoin', 'Tesla', 'Gold']) {
    await dialog(page).getByRole('button', { name }).first().click();
    await chart(page).getByText('Results').click();
    await expect(chart(page)).toHaveCount(0);
  }
  // The newest comes first. The section on the home screen is checked below for the full order,
  // the reverse of the order of viewing.
  await expect(rows(page).first()).toContainText('XAUUSD');
  // back closes the search, not the screen under it
  await page.goBack();
  await expect(dialog(page)).toHaveCount(0);
  await expect(page).toHaveURL(/\/home$/);

  await expect(seen).toHaveText([/XAUUSD/, /TSLA\.nq/, /BTCUSD/]);

  await openSearch(page);
  await dialog(page).getByRole('button', { name: 'Clear' }).click();
  await expect(rows(page)).toHaveCount(0);
  await page.reload();
  // Waits for the home screen first, as a count of 0 is also true of a page that has not been
  // drawn yet.
  await atHome(page);
  await expect(seen).toHaveCount(0);
});
