import type { Page } from '@playwright/test';
import { expect } from '../support/fixtures';

export const REFUSED = 2;

export const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();

export const noDialog = (page: Page) => expect(page.locator('ion-modal')).toHaveCount(0);

/** From a list of instruments; ends on the new one, which is empty. */
export async function makeWatchlist(page: Page, name: string) {
  await press(page, 'Lists');
  await press(page, 'New list');
  await page.getByLabel('Name').fill(name);
  await press(page, 'Create list');
  await expect(page.locator('kx-wl-selection-item:visible').last()).toHaveText(name);
  await press(page, 'Watchlist');
  await noDialog(page);
}

/** From any screen with the tab bar; ends on the hub. */
export async function switchAccount(page: Page, name: string) {
  await press(page, 'More');
  await press(page, 'Manage accounts');
  const card = page.locator('kx-account-card', { hasText: name });
  const number = /\d{5}/.exec(await card.innerText())![0];
  await card.click();
  await page.goBack();
  await expect(page.locator('kx-account-profile-header')).toContainText(number);
}

/** The addresses that the page opens beside itself; none is fetched. */
export async function watchOpened(page: Page) {
  const opened: string[] = [];
  await page.exposeFunction('open', (url: string) => void opened.push(url));
  return opened;
}
