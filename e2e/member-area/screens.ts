import { type Page, expect } from '@playwright/test';

export const GENERAL = '/member-area';
export const PROFILE = '/member-area/settings';

/** By the beginning of what it says: an explanation or a count may follow. */
export const row = (page: Page, label: string) => page.getByRole('button', { name: new RegExp(`^${label}`) });
export const toggle = (page: Page, label: string) => page.locator('ion-toggle', { hasText: label });
export const back = (page: Page) => page.locator('kx-location-back');
export const pictures = (page: Page) => page.locator('kx-profile-picture img');

export const openGeneral = (page: Page) => page.locator('kx-account-profile-header a').click();

/** From the start screen. */
export async function openProfile(page: Page) {
  await openGeneral(page);
  await row(page, 'Profile and security').click();
  await expect(page.locator('kx-profile-settings')).toBeVisible();
}

/** The switch stands so, and waits for nothing. */
export async function expectSettled(page: Page, label: string, checked: boolean) {
  await expect(toggle(page, label)).toBeEnabled();
  await expect(toggle(page, label)).toBeChecked({ checked });
}
