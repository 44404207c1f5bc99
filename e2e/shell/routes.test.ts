/*
 * Walks a table of addresses and checks where each one leaves a guest and a client, once by moving
 * from another screen and once by loading the page there. Each pair of way and visitor is one test
 * over the entire table, so the visitor is set up once for all rows. A last test covers going back
 * when the app has opened no earlier screen.
 */
import type { Page } from '@playwright/test';
import { expect, test, visit } from '../support/fixtures';
import { onPhone } from '../support/phone';
import { atHome, logIn } from '../support/session';
import { store } from '../support/storage';

/**
 * For /verify this gives /login?redirectURL=%2Fverify. The result is compared with the page's
 * address as it stands, still encoded.
 */
const toLogin = (path: string) => `/login?redirectURL=${encodeURIComponent(path)}`;

/** Where an address leads a guest and a client; nothing when both stay. */
const addresses: [path: string, guest?: string, client?: string][] = [
  ['/', '/home', '/home'],
  ['/no/such/page', '/home', '/home'],
  ['/home'],
  ['/chart/view'],
  ['/chart/view/TSLA.nq'],
  ['/watchlists'],
  ['/watchlists/0123456789abcdef01234567'],
  ['/more'],
  ['/events/list/dividends'],
  ['/seminar'],
  ['/seminar/success'],
  ['/tutorials'],
  ['/lk-redirect'],
  ['/welcome'],
  ['/kyc-middle'],
  ['/forgot'],
  ['/forgot/check'],
  ['/forgot/success'],
  ['/check'],
  ['/reset'],
  ['/credentials', '/home', '/home'],
  ['/login', '/login', '/home?redirectURL=%2Flogin'],
  ['/register', '/register', '/home?redirectURL=%2Fregister'],
  ['/verification-steps', toLogin('/verification-steps'), '/verification-steps'],
  ['/verify', toLogin('/verify'), '/verify'],
  ['/accounts', toLogin('/accounts'), '/accounts'],
  ['/accounts/real', toLogin('/accounts/real'), '/accounts/real'],
  ['/accounts/details', toLogin('/accounts/details'), '/accounts'],
  ['/portfolio/positions', toLogin('/portfolio/positions'), '/portfolio/positions'],
  ['/positions/deal/7', toLogin('/positions/deal/7'), '/positions/deal/7'],
  ['/orders/order', toLogin('/orders/order'), '/orders/order'],
  ['/history/rec/7', toLogin('/history/rec/7'), '/history/rec/7'],
  ['/member-area/settings', toLogin('/member-area/settings'), '/member-area/settings'],
  ['/copy/overview/top', toLogin('/copy/overview/top'), '/copy/overview/top'],
  ['/vexoadvising', toLogin('/vexoadvising/intro'), '/vexoadvising/intro'],
  // not for clients of the older personal area: the screen before stays
  ['/accounts/transactions', toLogin('/accounts/transactions'), '/home'],
  ['/accounts/real-open', toLogin('/accounts/real-open'), '/home'],
];

const place = (page: Page) => {
  const { pathname, search } = new URL(page.url());
  return pathname + search;
};

/** The ways to an address. A page that begins with it has no screen and no data yet when its guards are asked. */
const ways: Record<string, (page: Page, path: string) => Promise<unknown>> = {
  'from another screen': async (page, path) => {
    // Puts each row at the same starting point, wherever the row before ended. The rows whose
    // screen is refused count on it, as they expect to be left on /home.
    await visit(page, '/home');
    await expect(page.locator('kx-home-screen')).toBeVisible();
    await visit(page, path);
  },
  'at the start': (page, path) => page.goto(path),
};

for (const [way, go] of Object.entries(ways)) {
  const visitAll = async (page: Page, expected: (row: (typeof addresses)[number]) => string) => {
    test.slow();
    for (const row of addresses) {
      const [path] = row;
      await go(page, path);
      // A redirect may take several steps, so the address is asked for until it fits. The message
      // names the row that failed, one of many in the same test.
      await expect.poll(() => place(page), { message: path, intervals: [10, 20, 50] }).toBe(expected(row));
      // The address can be right before its screen is there. The screen is the element that
      // follows the router outlet, unless that is still the loader.
      await expect(page.locator('kx-main router-outlet + :not(kx-loader)').first(), path).toBeAttached();
    }
  };

  test(`each address opens or leads on ${way}, for a guest`, async ({ page }) => {
    await page.goto('/home');
    // A row without a target stands for itself, so /home has to stay /home.
    await visitAll(page, ([path, guest = path]) => guest);
  });

  test(`each address opens or leads on ${way}, for a client`, async ({ page }) => {
    await logIn(page);
    await atHome(page);
    await visitAll(page, ([path, , client = path]) => client);
  });
}

test('a way back leads on within the app when no page lies behind', async ({ page }) => {
  const phone = await onPhone(page);
  await store(page, { app_onboarding_flag: 'Y' });
  await page.goto('/tutorials?from=more');
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await expect(page).toHaveURL('/more');

  // Loaded anew rather than visited, so the app itself has opened no screen before this one.
  await page.goto('/seminar');
  await expect(page.locator('kx-seminar')).toBeVisible();
  await phone.pressBack();
  await expect(page).toHaveURL('/home');
});
