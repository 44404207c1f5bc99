import { type Locator, type Page, expect } from '@playwright/test';
import { header } from '../accounts/screens';
import { button } from '../support/fixtures';
import { submitLogin } from '../support/session';

/** Taps these buttons one after the other; of two with one name, that of the dialog on top. */
export async function tap(place: Page | Locator, ...names: (string | RegExp)[]) {
  for (const name of names) await button(place, name).last().tap();
}

/** From a guest's start screen to the client's. */
export async function enterAs(page: Page, email: string) {
  await page.getByText('Log in').tap();
  await submitLogin(page, email);
  await expect(header(page)).toContainText(/#\d{5}/);
}

/** The number of the account that has just been opened. */
export async function openedAccount(page: Page) {
  const row = page.locator('kx-detail', { hasText: 'account number' });
  await expect(row).toContainText(/\d{5}/);
  return /\d{5}/.exec(await row.innerText())![0];
}

/** Sends the ticket's market order; ends on the positions. */
export async function buy(page: Page) {
  await tap(page.locator('kx-trade-button'), /^Buy/);
  await tap(page, 'Confirm', 'Go to positions');
  await expect(page.locator('kx-deal-item')).toHaveCount(1);
}

/** From the position's screen; ends on the positions. */
export async function closePosition(page: Page) {
  await tap(page, 'Close position', 'Confirm');
  await expect(page).toHaveURL(/\/portfolio\/positions/);
}
