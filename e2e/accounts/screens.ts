/*
 * Locators for the account cards and the profile header, and a helper that picks a value from a
 * list dialog.
 */
import { type Page, expect } from '@playwright/test';
import { button } from '../support/fixtures';

export const cards = (page: Page) => page.locator('kx-account-card');
export const card = (page: Page, text: string) => cards(page).filter({ hasText: text });
export const currentCard = (page: Page) => card(page, 'Current');
export const header = (page: Page) => page.locator('kx-account-profile-header');

export async function pick(page: Page, field: string, value: string) {
  await page.getByLabel(field).click();
  await button(page, value).click();
  // Waits until the list is gone, so that it can't cover the next click.
  await expect(page.locator('kx-modal-simple-list')).toHaveCount(0);
}
