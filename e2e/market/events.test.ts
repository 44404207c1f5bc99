/*
 * Drives the corporate events screen in the browser and checks two sides at once: what the rows
 * and chips show, and what the client asked of the broker. The requests are gathered by requestsOf
 * and decoded with CorporateEventsFilter, so paging and filters are judged by the fields that were
 * sent. The first test goes through the three kinds of event, the chart and a refused load. The
 * second builds up filters, closes the dialogs in different ways and takes the filters away again.
 * The steps of a test build on one another and can't be reordered freely.
 */
import type { Page } from '@playwright/test';
import { CorporateEventsFilter } from '@sdk/events/corporate-events';
import { CorporateEventsService } from '@sdk/events/corporate-events-service';
import { expectNoBarrier } from '../support/barriers';
import { expect, test } from '../support/fixtures';
import { onPhone } from '../support/phone';
import { requestsOf } from '../support/requests';
import { store } from '../support/storage';
import { noDialog, press, REFUSED } from './market-client';

const { findDividends } = CorporateEventsService.commands;

const rows = (page: Page) => page.locator('kx-corporate-events-list').getByRole('listitem');
const chips = (page: Page) => page.locator('kx-corporate-events kx-chips-filter .label');
const showKind = (page: Page, name: string) => page.locator('ion-segment-button', { hasText: name }).click();

/**
 * Turns the first dd.mm.yyyy in a row into yyyymmdd, so that comparing the strings compares the
 * dates: 05.03.2024 becomes 20240305. A row without a date fails here, as exec then gives null.
 */
async function firstDays(page: Page) {
  const dates = (await rows(page).allInnerTexts()).map((row) => /(\d\d)\.(\d\d)\.(\d{4})/.exec(row)!);
  return dates.map(([, day, month, year]) => `${year}${month}${day}`);
}

test('lists three kinds, page by page and in both directions, and opens a chart', async ({
  page,
  broker,
}) => {
  const requests = requestsOf(page, findDividends.id);
  // Decodes anew at each call, because requests keeps growing while the page works. A request
  // without a skip counts as 0.
  const skips = () => requests.map((fields) => new CorporateEventsFilter(fields).skip ?? 0);
  await page.goto('/events');
  await expect(page).toHaveURL(/\/events\/list\/dividends$/);
  await expect(rows(page).first()).toContainText(/\d\.\d+ [A-Z]{3}/);
  await expectNoBarrier(page, 'calendar');
  const rising = await firstDays(page);
  // toSorted gives a copy. An in-place sort would compare the array with itself and pass in any
  // order.
  expect(rising).toEqual(rising.toSorted());

  // The wheel scrolls what is under the pointer, so the pointer has to be over the list first.
  await rows(page).first().hover();
  // Wheels again at each look until row 35 is drawn. Indices start at 0 and the second request
  // skips 30, so row 35 can't come from the first page.
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 900);
      return page.locator('[data-index="35"]').count();
    })
    .toBe(1);
  expect(skips().slice(0, 2)).toEqual([0, 30]);
  await press(page, 'Show the latest first');
  // The first day has to be later than the last day read in rising order, which a mere reversal of
  // the rows already loaded would not give.
  await expect.poll(async () => (await firstDays(page))[0]! > rising.at(-1)!).toBe(true);
  await expect(page.locator('[data-index="0"]')).toBeInViewport();

  await showKind(page, 'Stock split');
  await expect(rows(page).first()).toContainText(/\d:\d/);
  await showKind(page, 'Earnings report');
  await expect(page).toHaveURL(/earnings$/);
  // Read before the click, to be compared with the chart and, after going back, with the first row
  // again.
  const symbol = await rows(page).locator('.symbol').first().innerText();
  await rows(page).first().click();
  const chart = page.locator('kx-chart-modal-wrapper');
  await expect(chart.locator('kx-instrument-info')).toContainText(symbol);
  await expect(chart).toBeVisible();
  await page.goBack();
  await noDialog(page);
  await expect(rows(page).first()).toContainText(symbol);

  // The refusal must be set before the switch, since the switch sends the request. After the alert
  // nothing is pressed: cutting the line is enough for the rows to return.
  broker.controls.failNext(findDividends.id, REFUSED);
  await showKind(page, 'Dividend');
  await expect(page.getByRole('alert')).toContainText('Something went wrong');
  broker.controls.cut();
  await expect(rows(page).first()).toContainText(/\d\.\d+ [A-Z]{3}/);
});

test('filters by period, country and instrument, however the dialog is closed', async ({ page }) => {
  const requests = requestsOf(page, findDividends.id);
  const phone = await onPhone(page);
  await store(page, { app_onboarding_flag: 'Y' });
  await page.goto('/events');
  await press(page, 'Filters');
  await press(page, 'Choose instruments');
  await page.getByPlaceholder('Search').fill('enbridge');
  await page.locator('kx-instrument-search').getByText('ENB.to').first().click();
  await press(page, 'Back');
  await expect(page.locator('ion-modal')).toHaveCount(1);
  await phone.pressBack();
  await expect(rows(page).first()).toContainText(/ENB\.to.*Canada/);
  await expect(rows(page).locator('img')).toHaveCount(0);

  await press(page, 'Filters');
  await press(page, 'Choose countries');
  // The second press on France takes the choice back, so Germany alone is left for the chips and
  // the request below.
  for (const country of ['Germany', 'France', 'France']) await press(page, country);
  await phone.pressBack();
  // One press of the phone's back button closes the countries and leaves the filters open. A count
  // of 0 would mean that it had closed both.
  await expect(page.locator('ion-modal')).toHaveCount(1);
  await press(page, 'Choose dates');
  await press(page, 'Set');
  await expect(page.locator('ion-modal .label').first()).toHaveText(/^From \d\d\.\d\d\.\d{4}/);
  // Takes the place of the dates that were just set: the chips below name the week and no date.
  await press(page, 'This week');
  await press(page, 'Events');
  await expect(chips(page)).toHaveText(['This week', 'ENB.to', 'Germany']);
  await expect(page.getByText('No event fits the filters')).toBeVisible();
  // The last request holds the filters as they were applied. In UTC, day 1 is Monday and day 0 is
  // Sunday, so the week has to run from Monday to Sunday whatever the time zone of the machine.
  const { fromDate, toDate, symbols, countries } = new CorporateEventsFilter(requests.at(-1));
  expect([new Date(fromDate!).getUTCDay(), new Date(toDate!).getUTCDay(), symbols, countries]).toEqual([
    1,
    0,
    ['ENB.to'],
    ['Germany'],
  ]);

  await expect(page.getByText('Clear all')).toBeVisible();
  await press(page, 'Clear This week');
  // With three chips the button for all of them is there, with the two that remain it is gone.
  await expect(page.getByText('Clear all')).toHaveCount(0);
  await press(page, 'Clear ENB.to');
  // Germany is the one filter left. The rows now carry a flag, which they did not while the list
  // was narrowed to an instrument.
  await expect(rows(page).first().locator('img')).toHaveAttribute('src', /de\.svg/);

  await press(page, 'Filters');
  await press(page, 'This week');
  await press(page, 'Choose countries');
  await press(page, 'France');
  await phone.pressBack();
  await expect(page.locator('ion-modal')).toHaveCount(1);
  await press(page, 'Events');
  await noDialog(page);
  await press(page, 'Clear all');
  await expect(chips(page)).toHaveCount(0);
  // Polled, as the chips may vanish before the request is out. A missing list of countries and an
  // empty one mean the same here.
  await expect.poll(() => new CorporateEventsFilter(requests.at(-1)).countries ?? []).toEqual([]);
  // With no dialog open, the same button leaves the screen.
  await phone.pressBack();
  await expect(page).toHaveURL(/\/home$/);
});
