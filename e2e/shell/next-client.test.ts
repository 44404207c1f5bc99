/*
 * Checks that what one client saw doesn't reach whoever uses the page after him, whether he logs
 * out, his session is ended elsewhere or he isn't remembered. The long test fills the app by
 * opening the client's screens, logs out, and from then on records each private text while a guest
 * and then the next client move about. The log is held to the same rule: it may name a guest's
 * login and the reason for the change, but no other login.
 */
import type { Page } from '@playwright/test';
import { cards, enterAsInvestor } from '../copy/investor';
import { makeWatchlist, noDialog, press } from '../market/market-client';
import { cutLine, expect, test, visit } from '../support/fixtures';
import { watchLine } from '../support/line';
import { type Client, addressOf, clients, contentOf, idsAt, screens } from '../support/screens';
import { TRADER, atHome, logIn, logInMember, logOut, submitLogin } from '../support/session';
import { stored } from '../support/storage';

/**
 * The set belongs to one page load. A reload between watchFor and the final check would make that
 * check throw, so the way between them has to stay within the app.
 */
declare const traces: Set<string>;

/** Who leaves, what only he may see, and who comes after him. */
const changes: [client: Client, own: RegExp, next: string][] = [
  ['trader', /Alexandra|Bergström|trader@|\b7000[1-6]\b|Main account|Secret picks/, 'investor@orvexa.test'],
  ['member', /Frida|Lorenz|funds@|\b70035\b|Taubenstrasse|statement of your bank/, 'member@orvexa.test'],
];

/** Notes each such text that gets into the page from now on, be it for one frame. */
const watchFor = (page: Page, own: RegExp) =>
  page.evaluate((own) => {
    Object.assign(window, { traces: new Set() });
    const look = () => {
      // What is typed into an input is no part of textContent, so the values are read apart.
      const typed = [...document.querySelectorAll('input')].map(({ value }) => value);
      // The patterns have no g flag, so exec keeps no position and each look searches from the
      // beginning.
      const [found] = own.exec([document.body.textContent, ...typed].join(' ')) ?? [];
      if (found) traces.add(`${found} at ${location.pathname}`);
    };
    new MutationObserver(look).observe(document.body, {
      subtree: true,
      childList: true,
      characterData: true,
    });
    // The observer reports only changes, so what is there already is looked at once.
    look();
  }, own);

/** On the hub. */
async function expectLogWithoutClient(page: Page, reason: string) {
  const log = page.locator('kx-log-list');
  for (let tap = 0; tap < 13; tap++) await page.getByRole('button', { name: 'More', exact: true }).tap();
  await expect(log).toContainText(/Login: guest/);
  await expect(log).toContainText(reason);
  // The lookahead finds a login line of anyone but a guest. It is checked last, when the guest's
  // login is known to be in the log.
  await expect(log).not.toContainText(/Login: (?!guest)/);
  await page.locator('ion-modal kx-header').getByRole('button').first().click();
  await noDialog(page);
}

for (const [client, own, next] of changes) {
  test(`after a logout nothing of the ${client} shows to a guest or to the next client`, async ({
    page,
    broker,
  }) => {
    test.slow();
    const line = watchLine(page);
    const ids = await idsAt(broker.controls);
    // of those that are reached from one address, the last passes the others
    const hisScreens = [...new Map(Object.values(screens[client]).map((one) => [one.address, one])).values()];
    const open = async (address: string) => {
      if (page.url().endsWith(address)) return;
      await visit(page, address);
      // the router counts the entry once it has got there
      await page.waitForFunction(() => history.state);
      await line.rests();
    };

    await clients[client](page);
    for (const screen of hisScreens) {
      await open(addressOf(screen, ids));
      for (const selector of screen.taps ?? []) await page.locator(selector).first().click();
      await expect(contentOf(page, screen), screen.address).toBeVisible();
    }
    if (client === 'trader') {
      await open('/watchlists');
      await makeWatchlist(page, 'Secret picks');
    }
    await open('/home');
    // Proves that the pattern does find this client's texts; otherwise an empty result at the end
    // would mean nothing.
    await expect(page.locator('body')).toContainText(own);
    await logOut(page);

    // Starts only after the logout, so the texts that were on the page until then don't count.
    await watchFor(page, own);
    for (const address of ['/home', '/watchlists', '/chart/view', '/register', '/seminar', '/more'])
      await open(address);
    await expectLogWithoutClient(page, 'Logout');
    expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))).not.toMatch(own);

    await open(client === 'member' ? '/login?lkMode=lk2' : '/login');
    await submitLogin(page, next);
    await atHome(page);
    for (const screen of hisScreens) await open(addressOf(screen, ids));
    expect(await page.evaluate(() => [...traces])).toEqual([]);
  });
}

test('a session that is ended elsewhere takes its screen and its dialog along', async ({ page, broker }) => {
  await logIn(page);
  await visit(page, '/orders/order?symbol=EURUSD');
  await press(page, 'Search');
  await expect(page.getByPlaceholder('Search')).toBeVisible();
  broker.controls.endSession(TRADER);
  await expect(page).toHaveURL(/\/login\?/);
  await noDialog(page);
  await visit(page, '/more');
  await expectLogWithoutClient(page, 'The login is no longer valid');
  // Leads from the menu back to the login, whose address still holds the order screen to return
  // to.
  await page.goBack();
  await submitLogin(page);
  await expect(page).toHaveURL('/orders/order?symbol=EURUSD');
});

test('whoever taps while his session ends is led to the login, and then on', async ({ page, broker }) => {
  await enterAsInvestor(page, '/copy/overview');
  await expect(cards(page).first()).toBeVisible();
  broker.controls.holdAnswers();
  // Listened for before the session ends, since the new socket may open at once. With the answers
  // held, the tap falls in the time when the app has a new line but hasn't heard that the session
  // is gone.
  const reconnected = page.waitForEvent('websocket');
  broker.controls.endSession('investor@orvexa.test');
  await reconnected;
  await cards(page).first().click();
  broker.controls.releaseAnswers();
  await expect(page).toHaveURL(/\/login\?/);
  await submitLogin(page, 'investor@orvexa.test');
  await expect(page).toHaveURL(/\/copy\/trader\/\d+/);
});

test('the log forgets a client who is not remembered', async ({ page, broker }) => {
  await logIn(page, 'once@orvexa.test');
  await expect(page.locator('body')).toContainText('Olivia Hart');
  await cutLine(page, broker);
  await expect(page.locator('body')).not.toContainText('Olivia Hart');
  await visit(page, '/more');
  await expectLogWithoutClient(page, 'The client is not remembered');
});

test('a session of the personal area that is ended elsewhere leaves nothing to the next start', async ({
  page,
  broker,
}) => {
  await logInMember(page);
  await atHome(page);
  broker.controls.endSession('member@orvexa.test');
  await expect.poll(() => stored(page, 'app_lk2_bearer_token')).toBeNull();
  // Read without waiting: by the time the first token is gone, this one has to be gone too.
  expect(await stored(page, 'app_token')).toBeNull();
});
