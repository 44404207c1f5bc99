/*
 * Tests of how the app behaves when the server refuses, the line drops, scripts fail to load or
 * the network is gone. The broker is stopped, restarted or told to refuse, while routes and the
 * offline switch disturb the loading of scripts. Where the app waits on timers, the page's clock
 * is installed and driven by hand, so that long waits pass quickly. The checks look at the
 * connection notice, the error alert and whether the client's name or typed text is still there.
 */
import { readdirSync, readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { fill } from '@core/codec/record';
import { ResultCode } from '@core/errors/result-code';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { AuthResult, AuthorizeResponse } from '@sdk/users/login';
import { AUTHORIZE, dialog } from '../auth/hands';
import { button, cutLine, expect, test } from '../support/fixtures';
import { TRADER, atHome, logIn } from '../support/session';
import { store, stored } from '../support/storage';

/**
 * Read from disk by fetchesOf, so the app has to be built into this folder before the tests are
 * loaded.
 */
const APP = 'dist/local';
const name = (page: Page) => page.getByText('Alexandra Bergström').first();
const notice = (page: Page) => page.locator('kx-connection-notify');
const somethingWrong = (page: Page) => page.getByRole('alert').getByText('Something went wrong');

/** In small steps: a new line needs real time, and would seem dead. */
const letPass = async (page: Page, seconds: number) => {
  // Each round moves the page's clock by one second and waits 20 real milliseconds: 8 seconds for
  // the page cost about 160 ms here. The clock must have been installed before.
  for (let second = 0; second < seconds; second++) {
    await page.clock.runFor(1000);
    await page.waitForTimeout(20);
  }
};

/**
 * Each entry brings the page into some state and returns a check that this state still stands,
 * which can be repeated at will. Only the new password makes use of refuse, right before its form
 * is sent; the other two leave it alone.
 */
const places: Record<string, (page: Page, refuse: () => void) => Promise<() => Promise<void>>> = {
  'a remembered client': async (page) => {
    await logIn(page);
    return () => expect(name(page)).toBeVisible();
  },
  'a half-filled registration': async (page) => {
    await page.goto('/register');
    await page.getByLabel('First name').fill('Jean-Luc');
    return () => expect(page.getByLabel('First name')).toHaveValue('Jean-Luc');
  },
  'a new password': async (page, refuse) => {
    await page.goto('/register');
    for (const [label, text] of [
      ['E-mail', 'new@orvexa.test'],
      ['First name', 'Jean-Luc'],
      ['Last name', 'Berg'],
      ['Phone', '1234567'],
    ] as const)
      await page.getByLabel(label, { exact: true }).fill(text);
    await page.getByRole('switch').first().click();
    refuse();
    await page.locator('form > ion-button').click();
    // The password is shown as exactly ten word characters, and it must survive the trouble that
    // follows.
    return () => expect(page.locator('kx-credentials dd').last()).toHaveText(/^\w{10}$/);
  },
};

for (const [place, open] of Object.entries(places)) {
  test(`a server that isn't ready leaves ${place} alone`, async ({ page, broker }) => {
    await page.clock.install();
    const stands = await open(page, () => broker.controls.refuseLogin());
    await stands();
    await letPass(page, 8);
    // The refusals have to be in place before the line is cut, since they are meant for the logins
    // that come after it.
    for (const code of [ResultCode.ERR_NOT_READY, ResultCode.ERR_BUSY, ResultCode.ERR_TIMEOUT])
      broker.controls.refuseLogin(code);
    await cutLine(page, broker);
    await expect(notice(page)).toHaveText('Connecting to the trading server…');
    // Checked here while the notice is up, and once more after it has emptied, so neither the loss
    // nor the recovery may disturb the screen.
    await stands();
    await letPass(page, 16);
    await expect(notice(page)).toBeEmpty();
    await stands();
  });
}

test('a client whose own server stays away can log in anew, once there is a server', async ({
  page,
  broker,
}) => {
  await page.clock.install();
  // The token is a valid one of the broker, but the address stored with it leads elsewhere, so
  // this login finds no server.
  await store(page, { app_token: broker.controls.tokenOf(TRADER), app_auth_url: '127.0.0.1:9' });
  await page.goto('/chart/view');
  await letPass(page, 35);
  await expect(notice(page)).toHaveText('Connecting to the trading server…');
  await broker.stop();
  await letPass(page, 15);
  // With the broker stopped as well, a new login could not succeed, so the button must not be
  // offered until a server answers again.
  await expect(button(page, 'Log in again')).toHaveCount(0);
  await broker.start();
  await letPass(page, 12);
  await button(page, 'Log in again').click();
  await expect(page.getByLabel('E-mail')).toBeVisible();
  // Choosing to log in again also has to remove the stored token, or the next start would use it
  // once more.
  await expect.poll(() => stored(page, 'app_token')).toBeNull();
});

test('a code is asked for without a word about the server that waits for it', async ({ page, broker }) => {
  await logIn(page);
  await expect(name(page)).toBeVisible();
  // Installed only after the login, which therefore runs on real time; the reload is what meets
  // the demand for a code.
  await page.clock.install();
  const demand = fill(AuthorizeResponse, { authResult: AuthResult.WaitForCode });
  broker.controls.failNext(AUTHORIZE, 0, demand.backingObject ?? {});
  await page.reload();
  await expect(dialog(page)).toBeVisible();
  await letPass(page, 8);
  await expect(notice(page).getByText('Connecting')).toBeHidden();
  // The check for hidden also passes when nothing is there at all. The count shows that the text
  // does exist and is only kept out of sight.
  await expect(notice(page).getByText('Connecting')).toHaveCount(1);
});

test('a logout without a network shows nothing of the client while it waits', async ({ page, broker }) => {
  await logIn(page);
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await page.locator('kx-hub-main kx-user-profile-card').click();
  await button(page, 'Profile and security').click();
  await expect(page.locator('kx-profile-settings')).toBeVisible();
  // Leaves the settings screen ahead in the history, so that the first step forward below has
  // somewhere to go.
  await page.goBack();
  await expect(button(page, 'Log out')).toBeVisible();
  await broker.stop();
  await button(page, 'Log out').click();
  await expect(name(page)).toBeHidden();
  // Even presses go forward and odd ones back, so the seven presses begin and end with a step
  // forward. None of these screens may bring the name back while the logout waits.
  for (let press = 0; press < 7; press++) await (press % 2 ? page.goBack() : page.goForward());
  await expect(page.locator('kx-loader').first()).toBeVisible();
  await expect(name(page)).toBeHidden();
  await broker.start();
  await expect(page.getByLabel('E-mail')).toBeVisible();
});

test('a client who is not remembered tries again without a new login', async ({ page, broker }) => {
  // The login itself goes through and the request for the accounts after it fails, so trying again
  // must work without asking for the password a second time.
  broker.controls.failNext(AccountsService.commands.accountGetAllUser.id, ResultCode.ERR_ERROR);
  await page.goto('/login');
  await page.getByLabel('E-mail').fill('once@orvexa.test');
  await page.getByLabel('Password', { exact: true }).fill('orvexa');
  await button(page, 'Log in').click();
  await expect(somethingWrong(page)).toBeVisible();
  await button(page, 'Try again').click();
  await expect(page.locator('kx-account-profile-header')).toContainText(/Olivia Hart.*#\d{5}/);
});

/** The fetches of the script that has these words in it. */
const fetchesOf = (words: string) => {
  // Scripts are found by their content, so their file names needn't be known. The words must stand
  // in the built code unchanged: if no script has them, the returned test matches no address and
  // no fetch is disturbed.
  const scripts = readdirSync(APP).filter(
    (file) => file.endsWith('.js') && readFileSync(`${APP}/${file}`, 'utf8').includes(words),
  );
  // The path "/a.js" becomes "a.js" to match the names from the folder, so only scripts at its top
  // level can match.
  return ({ pathname }: URL) => scripts.includes(pathname.slice(1));
};

for (const [what, words] of Object.entries({
  'later scripts': 'The login is no longer valid',
  sections: 'kx-home-sections',
})) {
  test(`a start whose ${what} fail twice says so, and begins anew`, async ({ page }) => {
    const isLate = fetchesOf(words);
    await page.route(isLate, (route) => route.abort());
    await page.goto('/home');
    await expect(somethingWrong(page)).toBeVisible();
    // Has to come before the button is pressed, or the new attempt would be aborted too. It needs
    // the same function that was given to route.
    await page.unroute(isLate);
    await button(page, 'Try again').click();
    await atHome(page);
  });
}

test('the start screen comes by itself after a moment without a network', async ({ page, context }) => {
  const isLate = fetchesOf('kx-home-sections');
  await page.route(isLate, async (route) => {
    // The network goes away before the request is aborted, so the page is already offline when it
    // learns of the failure.
    await context.setOffline(true);
    await route.abort();
  });
  // Set up before the navigation, so that a failure during the loading isn't missed.
  const isLost = page.waitForEvent('requestfailed', (request) => isLate(new URL(request.url())));
  await page.goto('/home');
  await isLost;
  // The route goes before the network returns; otherwise the next fetch would be aborted and set
  // the page offline again.
  await page.unroute(isLate);
  await page.waitForTimeout(500);
  await context.setOffline(false);
  await atHome(page);
});

test('a screen that a tap could not load comes with the next one', async ({ page, context }) => {
  await page.goto('/login');
  await page.getByLabel('E-mail').fill('me@orvexa.test');
  // Lets the login screen finish its own loading, so that only the screen behind the button is
  // missing once the network is gone.
  await page.waitForLoadState('networkidle');
  await context.setOffline(true);
  await button(page, 'Open an account').click();
  await expect(page.locator('kx-toast', { hasText: 'Something went wrong' }).first()).toBeVisible();
  await context.setOffline(false);
  await page.waitForTimeout(500);
  // The typed address is still there, so the failed tap has neither left nor reloaded the screen.
  await expect(page.getByLabel('E-mail')).toHaveValue('me@orvexa.test');
  await button(page, 'Open an account').click();
  await expect(page.getByLabel('First name')).toBeVisible();
});
