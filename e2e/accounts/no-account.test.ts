/*
 * Walks through the app as a client who has no account: addresses that need one must lead to the
 * accounts page, while those that don't must stay usable. It ends with addresses from another
 * client.
 */
import { expect, test } from '../support/fixtures';
import { idsAt } from '../support/screens';
import { logIn } from '../support/session';

const FRESH = 'fresh@orvexa.test';

test('a client without an account finds the ways to one, and no screen that waits for it', async ({
  page,
  broker,
}) => {
  await logIn(page, FRESH);
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await expect(page.getByRole('button', { name: 'New account' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Language' })).toBeVisible();

  await page.getByRole('button', { name: 'Deposit' }).first().click();
  await expect(page).toHaveURL(/\/accounts$/);
  await expect(page.getByText('You have no account yet')).toBeVisible();

  for (const address of ['/copy/overview/top', '/copy/trader/90001', '/vexoadvising']) {
    await page.goto(address);
    // The address is passed as the message, so a failure names the round.
    await expect(page, address).toHaveURL(/\/accounts$/);
  }
  await page.goto('/copy/rating-contest');
  await expect(page.locator('kx-copy-widget-rating').first()).toBeVisible();

  // another client's
  const ids = await idsAt(broker.controls);
  for (const address of [`/orders/order/${ids['order']}`, `/positions/deal/${ids['position']}`]) {
    await page.goto(address);
    await expect(page.getByRole('alert')).toContainText('None of your accounts has this');
    await expect(page.getByRole('button', { name: 'Try again' })).toHaveCount(0);
  }
});
