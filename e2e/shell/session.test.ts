/*
 * Follows who the app logs in as, by which token and at which server, from the first guest to
 * logouts and refused tokens. Three sources are set against each other: what the screen says,
 * which tokens are stored, and in some tests the logins heard on the line. Tokens are put into
 * storage or into the address to begin in a given state without filling in the form. A watcher has
 * to be in place before the step it is to hear, as it notes only what is sent afterwards.
 */
import { decodeUtf16 } from '@core/codec/backing';
import type { Page } from '@playwright/test';
import { tokenOf } from '../../broker/users/people';
import { expect, show, test } from '../support/fixtures';
import { hearRequests } from '../support/requests';
import { TRADER, logOut, submitLogin } from '../support/session';
import { store, stored } from '../support/storage';

const state = (page: Page) => page.getByRole('main');

/** The logins that the app sends from now on: to which server, and by which token. */
function watchLogins(page: Page) {
  const logins: { host: string; token?: string }[] = [];
  hearRequests(page, ({ m, f }, line) => {
    if (m !== 96) return;
    const token = decodeUtf16(f['s1']);
    logins.push({ host: new URL(line.url()).hostname, ...(token && { token }) });
  });
  // The caller gets the list itself, which goes on growing.
  return logins;
}

async function logIn(page: Page, email = TRADER) {
  await submitLogin(page, email);
  await expect(page).toHaveURL(/\/home(\?|$)/);
}

test('begins as a guest, moves to the server of the client, and knows him again', async ({ page }) => {
  const logins = watchLogins(page);
  await page.goto('/status');
  await expect(state(page)).toHaveText(/Connected as guest-\d/);
  await page.goto('/login');
  await logIn(page);
  // Two page loads as a guest, the password and the move to the client's own server make four.
  // Without this wait the next page load could cut the last of them short; that load then adds the
  // fifth.
  await expect.poll(() => logins.length).toBe(4);
  await page.goto('/status');
  await expect(state(page)).toHaveText('Connected as trvx-10021');
  const token = await stored(page, 'app_token');
  expect(logins).toEqual([
    { host: '127.0.0.1' },
    { host: '127.0.0.1' },
    // by password, which is no token
    { host: '127.0.0.1' },
    { host: 'localhost', token },
    { host: 'localhost', token },
  ]);
});

test('forgets a client who is not remembered', async ({ page }) => {
  await page.goto('/login');
  await logIn(page, 'once@orvexa.test');
  await expect(page.getByText('Olivia Hart')).toBeVisible();
  await page.goto('/status');
  await expect(state(page)).toHaveText(/Connected as guest-\d/);
});

test.describe('a client who is remembered', () => {
  test.beforeEach(async ({ page }) => {
    await page.clock.install();
    await page.goto('/login');
    await logIn(page);
    await page.goto('/status');
    await expect(state(page)).toHaveText('Connected as trvx-10021');
  });

  for (const [event, happen] of Object.entries<Happening>({
    'a pause': async ({ page }) => {
      await show(page, false);
      await page.clock.runFor('05:00');
      await show(page, true);
    },
    'a broken line': ({ broker }) => broker.controls.cut(),
    'a restart of the server': async ({ page, broker }) => {
      await broker.stop();
      await page.clock.runFor('00:30');
      await broker.start();
    },
    "an hour's sleep": ({ page }) => page.clock.fastForward('01:00:00'),
  })) {
    test(`is logged in again after ${event}, with one login`, async ({ page, broker }) => {
      // The login of the set-up is past by now, so the list holds just those that follow the
      // event.
      const logins = watchLogins(page);
      await happen({ page, broker });
      await expect.poll(() => logins.length).toBe(1);
      await expect(state(page)).toHaveText('Connected as trvx-10021');
      // Gives a second login a minute of timers to turn up before the list is compared as a whole.
      await page.clock.runFor('01:00');
      expect(logins).toEqual([{ host: 'localhost', token: await stored(page, 'app_token') }]);
    });
  }
});

type Happening = (hands: Hands) => Promise<unknown> | unknown;
type Hands = {
  page: Page;
  broker: { controls: { cut(): void }; stop(): Promise<void>; start(): Promise<void> };
};

test.describe('a once-off code', () => {
  // Both tokens are made directly, and the login name on the status screen tells which one was
  // used.
  const own = tokenOf('trading', { login: 'trvx-10021' });
  const other = tokenOf('trading', { login: 'trvx-10026' });

  test('goes before the stored login and leaves the address; a refused one changes nothing', async ({
    page,
  }) => {
    await store(page, { app_token: own });
    await page.goto(`/status?token=${other}&from=mail`);
    await expect(state(page)).toHaveText('Connected as trvx-10026');
    await expect(page).toHaveURL(/\/status\?from=mail$/);
    await page.goto('/status?token=junk');
    // Falls back on the stored token, which the other client's code has not replaced.
    await expect(state(page)).toHaveText('Connected as trvx-10021');
    expect(await stored(page, 'app_token')).toBe(own);
  });

  test('is not taken from an address that the app comes to later', async ({ page, broker }) => {
    const logins = watchLogins(page);
    // The code is encoded inside the return address, so the app comes to it by itself after the
    // login, not at its start.
    await page.goto(`/login?redirectURL=${encodeURIComponent(`/status?token=${other}`)}`);
    await submitLogin(page);
    await expect(state(page)).toHaveText('Connected as trvx-10021');
    // Counts off the logins up to here; the one after the cut shows which token the app has really
    // kept.
    const before = logins.length;
    broker.controls.cut();
    await expect.poll(() => logins.slice(before)).toEqual([{ host: 'localhost', token: own }]);
  });
});

test('a client of the personal area gets to the screen that asked for his login', async ({ page }) => {
  await page.goto('/accounts/transactions?lkMode=lk2');
  await submitLogin(page, 'member@orvexa.test');
  await expect(page).toHaveURL(/\/accounts\/transactions/);
});

test('an address for members means nothing to a client of the older kind', async ({ page }) => {
  await page.goto('/login');
  await logIn(page);
  // Compared at the end, to show that neither address cost the client his login.
  const token = await stored(page, 'app_token');
  for (const address of ['/verification-steps', '/verify?lkMode=lk2']) {
    await page.goto(address);
    await expect(page).toHaveURL(/\/home/);
    // of the personal area it would say so
    await expect(page.locator('kx-account-profile-header')).toContainText(/Alexandra.*Member area/);
  }
  expect(await stored(page, 'app_token')).toBe(token);
});

test('a refused token ends on the login screen, as a guest', async ({ page }) => {
  await store(page, { app_token: 'worthless' });
  await page.goto('/chart/view');
  await expect(page).toHaveURL(/\/login$/);
  await expect(page.getByLabel('E-mail')).toBeVisible();
  expect(await stored(page, 'app_token')).toBeNull();
});

test('a logout ends on the login screen, and the server forgets the token', async ({ page }) => {
  await page.goto('/login');
  await logIn(page);
  const token = await stored(page, 'app_token');
  await logOut(page);
  await expect(page).toHaveURL(/\/login$/);
  await expect(page.getByLabel('E-mail')).toBeVisible();
  expect(await stored(page, 'app_token')).toBeNull();
  // Puts the token back as if the page had kept it. That this ends on the login again, as a
  // refused token does, shows that the server no longer takes it.
  await store(page, { app_token: token! });
  await page.goto('/home');
  await expect(page).toHaveURL(/\/login$/);
});

test('a client whom the personal area no longer knows ends on the login screen', async ({ page }) => {
  await page.goto('/login?lkMode=lk2');
  await logIn(page, 'member@orvexa.test');
  await expect(page.getByText('Mei Tanaka')).toBeVisible();
  // Only one of the two tokens is spoilt, yet both have to be gone at the end.
  await store(page, { app_lk2_bearer_token: 'expired' });
  await page.reload();
  await expect(page).toHaveURL(/\/login\?(lkMode=lk2&)?code=401/);
  await expect(page.getByLabel('E-mail')).toBeVisible();
  expect([await stored(page, 'app_token'), await stored(page, 'app_lk2_bearer_token')]).toEqual([null, null]);
});
