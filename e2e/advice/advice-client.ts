/*
 * Gives the advice tests their locators and the steps they share: reaching the hub, entering the
 * advice, beginning the questions, answering them and closing a plan. The steps build on one
 * another: atHub comes before enter, and begin needs the screen with the checkbox.
 */
import { type Page, expect } from '@playwright/test';
import { switchAccount } from '../market/market-client';
import { button } from '../support/fixtures';
import { atHome, logIn } from '../support/session';

export const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
export const toast = (page: Page, text: string) => page.locator('.ui-toast-message', { hasText: text });
export const terms = (page: Page) => page.getByRole('checkbox');
export const legend = (page: Page) => page.locator('kx-portfolio-wrapper-chart li');
export const option = (page: Page, place: number) => page.locator('kx-qaselection button').nth(place);

/** Logs in and ends on the hub. */
export async function atHub(page: Page, account?: string) {
  await logIn(page);
  await atHome(page);
  if (account) await switchAccount(page, account);
  else await button(page, 'More').click();
}

export const enter = (page: Page) => page.getByRole('button', { name: 'Automated advice' }).last().click();

export async function begin(page: Page) {
  await terms(page).click();
  await button(page, 'Start').click();
}

export async function closePlan(page: Page) {
  await button(page, 'Close the plan').click();
  // The button that opens the dialog has the same name as the one inside it, so the second click
  // is limited to the modal.
  await page.locator('ion-modal').getByRole('button', { name: 'Close the plan' }).click();
}

/** Takes the option at each of these places, from the question `first` on. */
export async function answer(page: Page, places: readonly number[], first = 1) {
  for (const [index, place] of places.entries()) {
    // Waits for the right question, or the click could land on the one before. With first = 4, the
    // second place belongs to Question 5.
    await expect(heading(page, `Question ${first + index}`)).toBeVisible();
    await option(page, place).click();
    await button(page, 'Continue').click();
  }
}
