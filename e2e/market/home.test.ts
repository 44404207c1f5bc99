/*
 * Checks the sections of the home screen for a guest, a client, a demo account and a client with
 * unfinished verification. Most steps press something on the home screen, look at the address or
 * the section titles, and come back. The broker's controls refuse, hold or cut off answers at
 * chosen moments, and the count of section loads shows when the client asked again. A control has
 * to be set before the press or navigation whose request it is meant for.
 */
import type { Page } from '@playwright/test';
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { expectNoBarrier } from '../support/barriers';
import { expect, test } from '../support/fixtures';
import { requestsOf } from '../support/requests';
import { atHome, logIn, logInMember } from '../support/session';
import { makeWatchlist, noDialog, press, REFUSED, switchAccount, watchOpened } from './market-client';

const { arrangementHomeSections, arrangementUserWatchlistSetFavourite: chooseList } =
  ArrangementService.commands;

const titles = (page: Page) => page.locator('kx-home-sections h2');
const section = (page: Page, name: string) =>
  page.locator('kx-common-section', { has: page.getByRole('heading', { name }) });

/**
 * Call it straight after the press that leaves the home screen. It goes one step back in the
 * history and waits for home, so that the next press finds its button.
 */
async function expectLeadsTo(page: Page, address: RegExp) {
  await expect(page).toHaveURL(address);
  await page.goBack();
  await atHome(page);
}

test('a guest gets the sections after a failed load, and each leads on', async ({ page, broker }) => {
  // Set before the page is opened, because opening it sends the request. One refusal is used up by
  // the first load, so the second try succeeds.
  broker.controls.failNext(arrangementHomeSections.id, REFUSED);
  await page.goto('/');
  await expect(page.getByRole('alert')).toContainText('Something went wrong');
  await press(page, 'Try again');
  await expect(titles(page)).toHaveText(['US Top Gainers', 'Indices', 'Dividends', 'Major Pairs']);
  await expect(page.locator('kx-line-chart canvas').first()).not.toHaveAttribute('width', '1');
  await expectNoBarrier(page, 'home');

  await press(page, /Register now/);
  await expectLeadsTo(page, /\/register.*\?from=home/);
  await press(page, 'Get started');
  await expectLeadsTo(page, /\/register.*\?from=home/);
  await section(page, 'Dividends').getByText('View all').click();
  await expectLeadsTo(page, /\/events\/list\/dividends$/);
  await page.getByText('Euro vs US Dollar').click();
  await expect(page.locator('kx-chart-instrument-info')).toContainText('EURUSD');
  await expectLeadsTo(page, /\/chart\/view\?from=home$/);

  // leaving the watchlists clears the store while the sections are on their way
  await section(page, 'Indices').getByText('View all').click();
  // Waits until the list is really open. Otherwise Home could be pressed before the home screen
  // had been left.
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Indices');
  await press(page, 'Home');
  await expect(titles(page)).toHaveCount(4);
});

test('a client chooses his favourite list, and clears what he has viewed', async ({ page, broker }) => {
  const loads = requestsOf(page, arrangementHomeSections.id);
  await logIn(page);
  await section(page, 'Favourites').getByText('View all').click();
  await makeWatchlist(page, 'Later');
  await press(page, 'Home');
  await press(page, 'Choose the list to show here');
  // Refuses one choice. The toast and the unchanged first title show that the old list stays, and
  // the same two presses then succeed.
  broker.controls.failNext(chooseList.id, REFUSED);
  await press(page, 'Later');
  await expect(page.locator('kx-toast', { hasText: 'The list was not changed' })).toBeVisible();
  await expect(titles(page).first()).toHaveText('Favourites');
  await press(page, 'Choose the list to show here');
  await press(page, 'Later');
  await expect(titles(page).first()).toHaveText('Later');
  await expect(section(page, 'Later')).toContainText('This list is empty');

  // a search in which nothing was viewed loads nothing
  const before = loads.length;
  await page.locator('kx-home-screen').getByLabel('Search').click();
  await press(page, 'Back');
  await noDialog(page);
  await page.locator('kx-home-screen').getByLabel('Search').click();
  await page.locator('kx-instrument-search').getByText('Gold').first().click();
  await press(page, 'Results');
  // The chart has closed and the search under it is still open, so one more Back is needed.
  await expect(page.locator('ion-modal')).toHaveCount(1);
  await press(page, 'Back');
  await expect(section(page, 'Recently viewed')).toContainText('XAUUSD');
  // Two searches were opened and closed, but a single load was added: the one after Gold was
  // viewed. The count is read once the new section is there, so that load has already been asked
  // for.
  expect(loads).toHaveLength(before + 1);

  await press(page, 'Clear');
  const rest = ['Later', 'US Top Gainers', 'Indices', 'Dividends', 'Major Pairs'];
  await expect(titles(page)).toHaveText(rest);
  broker.controls.cut();
  // Waits for a further load before the titles are compared again, so that a cleared section
  // brought back by the server would be noticed.
  await expect.poll(() => loads.length).toBeGreaterThan(before + 1);
  await expect(titles(page)).toHaveText(rest);

  // home again before the change of account is answered
  await press(page, 'More');
  await press(page, 'Manage accounts');
  // Held before the card is pressed, so the change of account is still unanswered while the test
  // goes back and opens home.
  broker.controls.holdAnswers();
  await page.locator('kx-account-card', { hasText: 'Shares' }).click();
  await page.goBack();
  await press(page, 'Home');
  await expect(page.locator('kx-home-screen')).toBeVisible();
  broker.controls.releaseAnswers();
  // ETFs and Europe stand where Indices and Major Pairs were, which shows that the sections follow
  // the new account although home was opened before the answer.
  await expect(titles(page)).toHaveText(['Later', 'US Top Gainers', 'ETFs', 'Dividends', 'Europe']);
});

test('a demo account gets every kind of section, and each banner leads where it should', async ({ page }) => {
  test.slow();
  // The array fills while the page calls open. Those calls cross from the browser to the test,
  // hence the poll further down.
  const opened = await watchOpened(page);
  await logIn(page);
  await switchAccount(page, 'Practice');
  await press(page, 'Home');
  await expect(page.locator('kx-home-banner-section')).toHaveCount(13);
  // The second widget of the section has a period without a figure. It has to show a dash and take
  // neither colour, so three figures go with two coloured ones.
  const newcomer = section(page, 'Crypto').locator('kx-instrument-widget-with-periods').nth(1);
  await expect(newcomer.locator('kx-change-figure')).toHaveText([/^\s*- %$/, /\d %$/, /\d %$/]);
  await expect(newcomer.locator('.positiveColor, .negativeColor')).toHaveCount(2);

  await press(page, /Chat on LINE/);
  await press(page, /Chat on WhatsApp/);
  await expect.poll(() => opened).toEqual(['https://line.orvexa.example', 'https://whatsapp.orvexa.example']);
  for (const [button, address] of [
    [/Open a real account/, /\/accounts\/real\?from=home&accountTypeDisabled=true$/],
    [/Trade now/, /\/orders\/order\?from=home$/],
    [/Start learning/, /\/tutorials.*\?from=home$/],
    [/Join online/, /\/seminar.*\?from=home$/],
    [/Book a seat/, /\/seminar.*\?from=home$/],
    [/Join in Bangkok/, /\/seminar.*\?from=home$/],
    [/Take the course/, /\/tutorials.*\?from=home$/],
    [/Start trading/, /\/orders\/order\?from=home$/],
  ] as const) {
    // Each banner is pressed on the home screen, and expectLeadsTo returns there before the next
    // turn of the loop.
    await press(page, button);
    await expectLeadsTo(page, address);
  }
  // Answers the navigation itself with an empty page, so that no deposit page is needed. Other
  // requests with the word in their address, such as scripts, go on as usual. This comes last
  // because the test does not return home from it.
  await page.route(/deposit/, (route) =>
    route.request().isNavigationRequest() ? route.fulfill({ body: '' }) : route.continue(),
  );
  await press(page, /Deposit in baht/);
  await expect(page).toHaveURL(/deposit/);
});

test('a client whose verification is not finished is led to it', async ({ page }) => {
  await logInMember(page);
  await page.getByRole('link', { name: /Steps done: \d of \d/ }).click();
  await expect(page).toHaveURL(/\/verification-steps/);
});
