/*
 * Tests with two windows of one browser, which share their storage, while clients log in and out
 * in either of them. A window left in the background has to turn into that of the client who has
 * logged in beside it, and a client who came by a link must not displace the one who is
 * remembered. The names in the page body tell whose window it is, and the stored keys tell whose
 * login is kept. Hiding and showing a window again is the usual moment at which it has to notice
 * the change.
 */
import type { BrowserContext, Page } from '@playwright/test';
import { tokenOf } from '../../broker/users/people';
import { switchAccount } from '../market/market-client';
import { button, expect, show, test, visit } from '../support/fixtures';
import { watchLine } from '../support/line';
import { atHome, logIn, logInMember, logOut, submitLogin } from '../support/session';
import { stored } from '../support/storage';

/** How each gets in, and what the screens call him. */
const clients = {
  guest: { name: /Log in/, enter: (page: Page) => page.goto('/home') },
  trader: { name: /Alexandra|70002/, enter: (page: Page) => logIn(page) },
  investor: { name: /Ines/, enter: (page: Page) => logIn(page, 'investor@orvexa.test') },
  member: { name: /Mei/, enter: (page: Page) => logInMember(page) },
  funds: { name: /Frida|70035/, enter: (page: Page) => logInMember(page, 'funds@orvexa.test') },
};
type Client = keyof typeof clients;
const nameOf = (client: Client) => clients[client].name;

/**
 * Ends only when the start screen is up, so callers can hide the window, leave it or read its
 * storage right away.
 */
async function enter(page: Page, client: Client) {
  await clients[client].enter(page);
  await atHome(page);
}

/** In another window of the same browser the next client takes the place of the first. */
async function changeOver(context: BrowserContext, from: Client, to: Client) {
  const other = await context.newPage();
  await other.goto('/home');
  await atHome(other);
  // A guest has no login to end, so there would be no button to press.
  if (from !== 'guest') await logOut(other);
  await enter(other, to);
  return other;
}

for (const [from, to] of [
  ['trader', 'investor'],
  ['trader', 'funds'],
  ['member', 'funds'],
  ['member', 'trader'],
  ['guest', 'funds'],
  ['guest', 'trader'],
  ['trader', 'guest'],
  ['funds', 'guest'],
] as [Client, Client][]) {
  test(`a window of the ${from} becomes that of the ${to} who has logged in beside it`, async ({
    page,
    context,
  }) => {
    await enter(page, from);
    // The window is hidden during the whole change, so it has to find out about it when it is
    // shown again.
    await show(page, false);
    const other = await changeOver(context, from, to);
    // The wait begins before the window is shown, since the window reloads by itself and the event
    // could otherwise be missed.
    const loaded = page.waitForEvent('load');
    await show(page, true);
    await loaded;
    // The second look comes after another hiding and showing, so a name that returns from
    // something kept in the page would be found.
    for (let look = 0; look < 2; look++) {
      for (const address of [
        '/home',
        '/more',
        '/accounts',
        ...(to === 'funds' ? ['/accounts/transactions'] : []),
      ]) {
        await visit(page, address);
        await expect(page.locator('body')).toContainText(nameOf(to));
        // A guest is known only by the words "Log in", which is no name that could be left over,
        // so their absence isn't demanded.
        if (from !== 'guest') await expect(page.locator('body')).not.toContainText(nameOf(from));
      }
      await show(page, false);
      await show(page, true);
    }
    // A fresh start of the other window shows that the first one, in changing over, has not harmed
    // the stored login.
    await other.reload();
    await expect(other.locator('body')).toContainText(nameOf(to));
  });
}

test('who logs in beside another client takes his place whole', async ({ page, context }) => {
  await page.goto('/login');
  const other = await context.newPage();
  await enter(other, 'funds');
  // This login form was opened before the other client got in, so it is sent on top of a login
  // that the page didn't start with.
  await submitLogin(page);
  await atHome(page);
  for (const window of [page, other]) {
    await show(window, false);
    await show(window, true);
    await expect(window.locator('body')).toContainText(nameOf('trader'));
    await expect(window.locator('body')).not.toContainText(nameOf('funds'));
  }
  // The client before got in as a member and this one did not, so a token left here would belong
  // to the wrong person.
  expect(await stored(page, 'app_lk2_bearer_token')).toBeNull();
});

test('the client of a link stays beside the one who is remembered', async ({ page, broker }) => {
  const line = watchLine(page);
  await enter(page, 'trader');
  await switchAccount(page, 'Practice');
  // Read anew at each call: once before the link is opened, and once after its session has ended.
  const kept = () => Promise.all([stored(page, 'app_token'), stored(page, 'app_current_account')]);
  const his = await kept();
  await page.goto(`/home?token=${tokenOf('trading', { login: 'trvx-10033' })}`);
  await expect(page.locator('body')).toContainText(nameOf('investor'));
  for (let look = 0; look < 2; look++) {
    await show(page, false);
    await show(page, true);
    await visit(page, look ? '/more' : '/home');
    await expect(page.locator('body')).toContainText(nameOf('investor'));
  }
  // Changing the account would overwrite the remembered client's choice if both clients used the
  // same stored key; the comparison at the end would show it.
  await switchAccount(page, 'Euros');
  // only who listens hears of the end
  await line.rests();
  const loaded = page.waitForEvent('load');
  broker.controls.endSession('investor@orvexa.test');
  await loaded;
  await expect(page.locator('body')).toContainText(nameOf('trader'));
  expect(await kept()).toEqual(his);
});

test('a window that logs out late takes nothing from the client who has followed', async ({
  page,
  context,
}) => {
  await enter(page, 'trader');
  // The first window is never hidden or shown here, so it still has the trader's screen when its
  // own logout is pressed.
  const other = await changeOver(context, 'trader', 'investor');
  await switchAccount(other, 'Euros');
  // The investor's choice is what a late logout could wipe out, so it is noted now and compared at
  // the end.
  const his = await stored(other, 'app_current_account');
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await page.locator('kx-hub-main kx-user-profile-card').click();
  const loaded = page.waitForEvent('load');
  await button(page, 'Log out').click();
  await loaded;
  await expect(page.locator('body')).toContainText(nameOf('investor'));
  expect(await stored(page, 'app_current_account')).toBe(his);
});
