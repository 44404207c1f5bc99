/*
 * Covers how the app gets going when something it counts on is missing, be it scripts, texts, the
 * local database, the network or the broker, and how the introduction and the back button work on
 * a phone. Faults are put in place by routes, by scripts that run ahead of the app, or later by
 * the broker's controls. Tests of a newer server version go through outdate, which lets the page
 * load all it asks for and from then on answers for other scripts as such a server would.
 */
import type { Page, Request } from '@playwright/test';
import { dialog } from '../auth/hands';
import { expect, test } from '../support/fixtures';
import { atHome, logIn, submitLogin } from '../support/session';
import { onPhone } from '../support/phone';
import { store, stored } from '../support/storage';

const USER_GET = 83;

const read = (page: Page, ...keys: string[]) => Promise.all(keys.map((key) => stored(page, key)));

test('the first screen is whole with the first load', async ({ page }) => {
  // nothing else ever comes
  await page.route(/\/chunk-|\.svg$/, () => undefined);
  await page.goto('/home');
  await expect(page.locator('kx-menu-toolbar ion-icon svg')).toHaveCount(3);
  await expect(page.locator('kx-account-profile-header ion-icon svg')).toHaveCount(2);
  // ion-button comes with a later script, so this shows that the icons did not wait for one.
  expect(await page.evaluate(() => !!customElements.get('ion-button'))).toBe(false);
});

test('drops the settings of an older version, but not the login', async ({ page }) => {
  await store(page, {
    app_storage_v: 'v.6',
    app_current_account: '5',
    app_volumes: '{"TSLA.nq":1e99}',
    app_avatar: 'x',
    app_auth_device_id: 'mine',
  });
  await page.goto('/home');
  await atHome(page);
  // The new version is waited for, but the old settings are then read once, so they have to be
  // gone by that time.
  await expect.poll(() => read(page, 'app_storage_v')).toEqual(['v.7']);
  expect(await read(page, 'app_current_account', 'app_volumes', 'app_avatar')).toEqual([null, null, null]);
  expect(await read(page, 'app_auth_device_id')).not.toEqual([null]);
});

test('starts without a local database', async ({ page }) => {
  await page.addInitScript(() => {
    // Throws at the call itself, not through the request's error event, so a handler on the
    // request would not catch it.
    IDBFactory.prototype.open = () => {
      throw new DOMException('The operation is insecure', 'SecurityError');
    };
  });
  await page.goto('/home');
  await atHome(page);
});

test('starts when the local database never answers', async ({ page }) => {
  await page.addInitScript(() => {
    // The object fires no event, so whoever waits for success or error waits for ever; the start
    // must not hang on it.
    IDBFactory.prototype.open = () => ({}) as IDBOpenDBRequest;
  });
  await page.goto('/home');
  await atHome(page);
});

// Each file is answered with a page of HTML and status 200, so only the content tells that the
// load has failed.
for (const [file, pattern] of Object.entries({ texts: /\/en\.json/, script: /\/main\b.*\.js/ })) {
  test(`says so when its ${file} can't be loaded, and starts at the next attempt`, async ({ page }) => {
    // what a server answers that has a newer version
    await page.route(pattern, (route) =>
      route.fulfill({ contentType: 'text/html', body: '<!doctype html>' }),
    );
    await page.goto('/home');
    await expect(page.getByRole('alert')).toContainText('Orvexa could not be loaded');
    await page.unroute(pattern);
    await page.getByRole('button', { name: 'Try again' }).click();
    await atHome(page);
    await expect(page.getByRole('alert')).toHaveCount(0);
  });
}

/** What the page has not loaded by now belongs to an older version than the server's. */
async function outdate(page: Page, open: () => Promise<void>) {
  const known = new Set<string>();
  const note = (request: Request) => known.add(new URL(request.url()).pathname);
  page.on('request', note);
  await open();
  await page.waitForLoadState('networkidle');
  // a script may ask for others once it runs, and on a busy machine that is after the network has come to rest
  let count: number;
  do {
    // Importing a loaded script runs nothing twice, but brings in what it still asks for. Say 12
    // paths are known and this round adds one: 13 differs from 12, so another round follows, and
    // the loop ends if that still finds 13.
    count = known.size;
    const scripts = [...known].filter((path) => path.startsWith('/chunk-'));
    await page.evaluate(async (scripts) => {
      await Promise.all(scripts.map((script) => import(script)));
      await new Promise((done) => requestIdleCallback(done));
    }, scripts);
  } while (count !== known.size);
  // Has to stop before the route is set. The route reads the same set, and a path noted at its
  // request would pass as known.
  page.off('request', note);
  await page.route(
    ({ pathname }) => pathname.endsWith('.js') && !known.has(pathname),
    (route) => route.fulfill({ contentType: 'text/html', body: '<!doctype html>' }),
  );
  // The count begins after the first load, and the caller gets a function because it goes on
  // changing.
  let loads = 0;
  page.on('domcontentloaded', () => loads++);
  return () => loads;
}

test('a screen that a newer version has replaced comes with the new page, or with a word', async ({
  page,
}) => {
  const loads = await outdate(page, async () => {
    await page.goto('/home');
    await atHome(page);
  });
  const more = page.getByRole('button', { name: 'More', exact: true });
  await more.click();
  // The missing script makes the page load itself anew once. The second tap finds it missing again
  // and has to end in a message, or the page would reload without end.
  await expect.poll(loads).toBe(1);
  await atHome(page);
  await more.click();
  await expect(page.locator('kx-toast', { hasText: 'Something went wrong' }).first()).toBeVisible();
  expect(loads()).toBe(1);
});

test('an address whose screen is missing is opened once that can be loaded', async ({ page }) => {
  const tryAgain = page.getByRole('button', { name: 'Try again' });
  await outdate(page, async () => {
    await page.goto('/home');
    await atHome(page);
  });
  await page.goto('/forgot/check');
  await expect(tryAgain).toBeVisible();
  await page.unrouteAll();
  await tryAgain.click();
  await expect(page.getByText('Check your e-mail')).toBeVisible();
});

test("a login finds what it needs, whatever became of the server's files meanwhile", async ({ page }) => {
  // Gives back a function, so that outdate listens before the visit begins and misses no script.
  const atLogin = (address: string) => async () => {
    await page.goto(address);
    await expect(page.getByLabel('E-mail')).toBeVisible();
  };
  const loads = await outdate(page, atLogin('/login'));
  for (const client of ['sms', 'device', 'code', 'region']) {
    await submitLogin(page, `${client}@orvexa.test`);
    await expect(dialog(page)).toBeVisible();
    await dialog(page).locator('kx-back-button').click();
    await expect(dialog(page)).toHaveCount(0);
  }
  // No reload, so the dialogs of all four logins needed no script that the login page hadn't
  // loaded.
  expect(loads()).toBe(0);

  // The route set before knows only the scripts of the first login page and would withhold others
  // from this one.
  await page.unrouteAll();
  await outdate(page, atLogin('/login?lkMode=lk2'));
  await submitLogin(page, 'member@orvexa.test');
  // the start screen's script is missing, so the page loads itself anew
  await expect.poll(() => stored(page, 'app_token').catch(() => null)).not.toBeNull();
});

test('waits for the network, and then starts by itself', async ({ page }) => {
  await page.addInitScript(() => {
    // Runs at each load. Until the mark is set, navigator.onLine says false; a load after that
    // sees the browser's own value.
    if (!sessionStorage.getItem('online')) {
      Object.defineProperty(navigator, 'onLine', { configurable: true, value: false });
    }
  });
  await page.clock.install();
  await page.goto('/home');
  await expect(page.getByRole('heading', { name: 'You are offline' })).toBeVisible();
  await page.evaluate(() => {
    sessionStorage.setItem('online', 'yes');
    dispatchEvent(new Event('online'));
  });
  await page.clock.runFor(3000);
  await atHome(page);
});

test('says why nothing moves, and takes nothing from whoever is typing', async ({ page, broker }) => {
  await page.clock.install();
  await page.goto('/login');
  await page.getByLabel('E-mail').fill('trader@or');
  await page.clock.runFor('00:13');
  await broker.stop();
  const banner = page.locator('kx-connection-notify');
  await expect(banner).toHaveText('Connecting to the trading server…');
  // Goes to whatever has the focus, which is the e-mail field since the fill. Had the banner taken
  // it, the address would stay trader@or.
  await page.keyboard.type('vexa.test');
  await page.evaluate(() => dispatchEvent(new Event('offline')));
  await expect(banner).toHaveText('No internet connection');
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await broker.start();
  await page.clock.runFor('00:05');
  await expect(banner).toBeEmpty();
  await expect(page.getByLabel('E-mail')).toHaveValue('trader@orvexa.test');
});

/** A finger that goes most of the way to the left, and rests before it lifts. */
async function swipeCalmly(page: Page) {
  const session = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...xs: number[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: xs.map((x) => ({ x, y: 300 })) });
  await touch('touchStart', 360);
  for (let x = 350; x >= 60; x -= 10) await touch('touchMove', x);
  // The rest takes the speed out of the swipe, so that the distance alone, from 360 to 60, has to
  // turn the page.
  await page.waitForTimeout(200);
  await touch('touchEnd');
}

test.describe('on a phone', () => {
  test('introduces the app once', async ({ page }) => {
    await onPhone(page);
    await page.goto('/home');
    const introduction = page.locator('kx-onboarding');
    const start = introduction.getByRole('button', { name: 'Get started' });
    await expect(introduction.getByRole('heading', { name: 'Markets at a glance' })).toBeInViewport();
    await expect(start).toHaveCount(0);
    // Three swipes pass the four headings, and the button to start comes only with the last.
    for (const header of ['Charts up close', 'Trade when you are ready', 'Stay informed']) {
      await swipeCalmly(page);
      await expect(introduction.getByRole('heading', { name: header })).toBeInViewport({ ratio: 1 });
    }
    await expect(introduction.locator('[tabindex="0"]')).toHaveCSS('overflow-x', 'hidden');
    await start.click();
    await atHome(page);
    await page.reload();
    // Home is waited for first, so that the introduction isn't found absent just because nothing
    // is there yet.
    await atHome(page);
    await expect(introduction).toHaveCount(0);
  });

  test('the back button goes where the screen says, and leaves the app from its start', async ({ page }) => {
    const phone = await onPhone(page);
    // Marks the introduction as seen, so that the back button meets the app's own screens.
    await store(page, { app_onboarding_flag: 'Y' });
    await page.goto('/login');
    await expect(page.getByLabel('E-mail')).toBeVisible();
    await phone.pressBack();
    await expect(page).toHaveURL(/\/home$/);
    await page.locator('kx-large-instrument-widget-with-chart').first().click();
    await expect(page).toHaveURL(/\/chart\/view/);
    await phone.pressBack();
    await expect(page).toHaveURL(/\/home$/);
    // The two presses before led to the home screen; only the one made there may end the app.
    expect(phone.callsOf('App.exitApp')).toHaveLength(0);
    await phone.pressBack();
    await expect.poll(() => phone.callsOf('App.exitApp')).toHaveLength(1);
  });

  test('the back button closes a menu and the full chart of a ticket first', async ({ page }) => {
    const phone = await onPhone(page);
    await store(page, { app_onboarding_flag: 'Y' });
    await logIn(page);
    await page.goto('/accounts');
    await page.getByRole('button', { name: 'Options' }).first().click();
    const menu = page.getByRole('button', { name: 'Rename' });
    await expect(menu).toBeVisible();
    await phone.pressBack();
    await expect(menu).toBeHidden();
    await expect(page).toHaveURL(/\/accounts$/);

    await page.goto('/orders/order?symbol=EURUSD');
    const volume = page.getByLabel('Volume').first();
    await volume.fill('7');
    await page.getByRole('button', { name: 'Show the full chart' }).click();
    await expect(volume).toBeHidden();
    await phone.pressBack();
    await expect(volume).toHaveValue('7');
  });
});

test('a failed load takes the app away only until the client tries again', async ({ page, broker }) => {
  await page.clock.install();
  await page.goto('/login');
  await page.getByLabel('E-mail').fill('trader@orvexa.test');
  await page.clock.runFor('00:05');
  // Set before the cut, so that the load after the new connection meets the failures.
  broker.controls.failNext(USER_GET, 2);
  broker.controls.cut();
  // in small steps: the new line needs real time, and would seem dead
  await expect(async () => {
    await page.clock.runFor('00:01');
    await expect(page.getByText('Something went wrong')).toBeVisible({ timeout: 100 });
  }).toPass({ intervals: [0] });
  await expect(page.getByLabel('E-mail')).toBeHidden();
  await page.getByRole('button', { name: 'Try again' }).click();
  // The address that was typed is still there, so the page did not load anew.
  await expect(page.getByLabel('E-mail')).toHaveValue('trader@orvexa.test');
  await expect(page.getByText('Something went wrong')).toHaveCount(0);
});
