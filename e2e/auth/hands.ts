import type { Locator, Page } from '@playwright/test';
import { button, expect } from '../support/fixtures';
import { submitLogin } from '../support/session';

export const AUTHORIZE = 96;
export const CHECK = 1212;
export const RESEND = 1215;

export const dialog = (page: Page) => page.locator('kx-verification-frame');
export const codeField = (page: Page) => page.getByRole('textbox', { name: 'Code', exact: true });
export const solveCaptcha = (page: Page) => page.getByLabel('I am not a robot').click();

/** Sends the password of a test client, up to the dialog that asks for more. */
export async function beginLogin(page: Page, client: string) {
  await submitLogin(page, `${client}@orvexa.test`);
  await expect(dialog(page)).toBeVisible();
}

export async function confirmCode(page: Page, code: string) {
  await codeField(page).click();
  await codeField(page).fill(code);
  await button(page, 'Confirm').click();
}

/** Sends nothing, and says so. */
export async function tapWithoutNetwork(page: Page, target: Locator) {
  await page.context().setOffline(true);
  await target.click();
  await expect(page.getByRole('alert').filter({ hasText: 'nothing was sent' })).toBeVisible();
  await page.context().setOffline(false);
}

/** The dialog has gone, and the login screen says why nobody is logged in. */
export async function expectFailure(page: Page, text: string) {
  await expect(dialog(page)).toHaveCount(0);
  // as a list, since the former banner may still be fading
  await expect(page.locator('kx-login').getByRole('alert')).toContainText([text]);
}
