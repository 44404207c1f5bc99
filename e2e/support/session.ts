import { type Page, expect } from '@playwright/test';

export const TRADER = 'trader@orvexa.test';

/** Fills in the login form that the page shows, and sends it. */
export async function submitLogin(page: Page, email = TRADER, password = 'orvexa') {
  await page.getByLabel('E-mail').fill(email);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Log in' }).click();
}

/** Opens the login screen and ends on the start screen. For clients without a second factor. */
export async function logIn(page: Page, email = TRADER, address = '/login') {
  await page.goto(address);
  await submitLogin(page, email);
  await expectHomeAddress(page);
}

/** The same for a client of the personal area. On a phone the broker needs `setPersonalArea` first. */
export const logInMember = (page: Page, email = 'member@orvexa.test') =>
  logIn(page, email, '/login?lkMode=lk2');

/** The app has gone to the start screen, which may still be empty. */
export const expectHomeAddress = (page: Page) => expect(page).toHaveURL(/\/home(\?|$)/);

/** The start screen stands, with the sections that the server has sent. */
export const atHome = (page: Page) => expect(page.locator('kx-home-sections')).toBeVisible();

/** From any screen with the tab bar; ends on the login screen. */
export async function logOut(page: Page) {
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await page.locator('kx-hub-main kx-user-profile-card').click();
  await page.getByRole('button', { name: 'Log out' }).click();
  await expect(page).toHaveURL(/\/login(\?|$)/);
}
