/*
 * Checks which tiles the hub offers to a guest, to a client of the personal area and to trading
 * accounts, and which of them it remembers as recently used. Tiles are found through the heading
 * of their section, so a name that occurs in two sections does not get mixed up. The recent items
 * are built up by pressing tiles, then looked at after a reload, another login and a change of
 * account.
 */
import type { Page } from '@playwright/test';
import { expectNoBarrier } from '../support/barriers';
import { expect, test } from '../support/fixtures';
import { logIn, logInMember, logOut, submitLogin } from '../support/session';
import { noDialog, press, switchAccount, watchOpened } from './market-client';

const tiles = (page: Page, title: string) =>
  page
    .locator('kx-hub-section-base', { has: page.getByRole('heading', { name: title }) })
    .getByRole('button');
const recent = (page: Page) => tiles(page, 'Recently used');

test('shows a guest and a client of the personal area what is theirs', async ({ page }) => {
  await page.goto('/more');
  await expect(page.locator('kx-hub-main h2')).toHaveText(['Services', 'Accounts', 'Settings']);
  // a hurried finger opens one list
  await tiles(page, 'Settings').dblclick();
  // Choosing a language closes one list. Had the double click opened two, the second would still
  // be there and noDialog would fail.
  await press(page, 'English');
  await noDialog(page);
  await expect(recent(page)).toHaveText(['Language']);
  await press(page, 'New account');
  await expect(page).toHaveURL(/\/login\?/);

  await logInMember(page);
  await press(page, 'More');
  await expect(tiles(page, 'Money')).toHaveText(['Deposit', 'Withdraw', 'History']);
  await expect(tiles(page, 'Profile')).toHaveText(['Verification', 'Profile and security']);
  await expect(page.getByLabel('Not finished')).toBeVisible();
  await expectNoBarrier(page, 'hub');
});

test('follows the account, and keeps the recent items for whoever may see them', async ({ page }) => {
  const opened = await watchOpened(page);
  await logIn(page, 'thailand@orvexa.test');
  await press(page, 'More');
  await expect(tiles(page, 'Support')).toHaveText(['LINE chat', 'Information']);
  await press(page, 'Corporate events');
  await expect(page).toHaveURL(/\/events/);
  await press(page, 'More');
  await press(page, 'Verification');
  // The link opens beside the page, so the address is looked for in the recorded calls and the hub
  // stays where it is for the next press.
  await expect.poll(() => opened).toEqual([expect.stringMatching(/verif/)]);
  await press(page, 'LINE chat');
  await expect.poll(() => opened[1]).toBe('https://line.orvexa.example');
  // Waits for the third item before reloading, so that the order after the reload, newest first,
  // is read from what was kept.
  await expect(recent(page)).toHaveCount(3);
  await page.reload();
  await expect(recent(page)).toHaveText(['LINE chat', 'Verification', 'Corporate events']);

  await logOut(page);
  await submitLogin(page);
  await press(page, 'More');
  // The second client is not offered the LINE chat, so it is left out. The other two items outlast
  // the logout.
  await expect(recent(page)).toHaveText(['Verification', 'Corporate events']);
  await expect(tiles(page, 'Money')).toHaveText(['Deposit', 'Withdraw', 'Transfer']);
  await switchAccount(page, 'Practice');
  // The same tiles are read again on the demo account, where withdrawing and transferring are no
  // longer offered.
  await expect(tiles(page, 'Money')).toHaveText(['Deposit']);
});
