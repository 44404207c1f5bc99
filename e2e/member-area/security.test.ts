/*
 * Plays through what a client can do about the protection of his login: the authenticator kept on
 * the phone, the codes by SMS, and the change of password. Each test is one long session whose
 * steps build on the state before them, such as what the keychain holds, which password is in
 * force and how many requests have gone out. Failures are made on purpose by aborted or delayed
 * routes, a stopped broker or a store that doesn't answer. After each of them the test checks what
 * the page shows, and often logs in again to learn what the server holds.
 */
import type { Page } from '@playwright/test';
import { TOTP_SECRET } from '../../broker/users/people';
import { totp } from '../../broker/users/totp';
import { beginLogin, codeField, confirmCode, dialog, tapWithoutNetwork } from '../auth/hands';
import { usedPhone } from '../platform/used-phone';
import { expectNoBarrier } from '../support/barriers';
import { holdUp } from '../support/camera';
import { button, expect, test } from '../support/fixtures';
import { expectHomeAddress, logIn, logInMember, submitLogin } from '../support/session';
import { back, expectSettled, openGeneral, openProfile, row, toggle } from './screens';

const AUTHENTICATOR = 'Authenticator';
const SMS = 'Codes by text message';

/**
 * Stands in for the phone's protected store with a Map that lives in the test, so its items
 * outlast a log-out and a change of client. A key that isn't there gives an undefined value
 * instead of a rejection.
 */
function keychain() {
  const items = new Map<string, string>();
  type Item = { key: string; value: string };
  return {
    keys: () => ({ value: [...items.keys()] }),
    get: ({ key }: Item) => ({ value: items.get(key) }),
    // Map.set returns the map itself, so the double negation makes this answer true.
    set: ({ key, value }: Item) => ({ value: !!items.set(key, value) }),
    remove: ({ key }: Item) => ({ value: items.delete(key) }),
  };
}

const leaveDialog = (page: Page) => page.locator('ion-modal kx-back-button').click();

/**
 * The dialog wants its own switch turned before "Switch off" is pressed. Since the helper ends on
 * a settled switch, the next step can click it again at once.
 */
async function switchAuthenticatorOff(page: Page) {
  await toggle(page, AUTHENTICATOR).click();
  await dialog(page).getByRole('switch').click();
  await button(page, 'Switch off').click();
  await expectSettled(page, AUTHENTICATOR, false);
}

test('the authenticator makes the codes from its enrolment to its end', async ({ page, broker }) => {
  const phone = await usedPhone(page, { SecureStoragePlugin: keychain() });
  // Has to come before the page loads, so that the timers of the page run on the clock that is
  // moved by hand further down.
  await page.clock.install();
  await page.goto('/login');
  await beginLogin(page, 'code');
  await confirmCode(page, totp(TOTP_SECRET, Date.now()));
  await openProfile(page);
  await toggle(page, AUTHENTICATOR).click();
  await leaveDialog(page);
  await expectSettled(page, AUTHENTICATOR, false);

  await toggle(page, AUTHENTICATOR).click();
  await button(page, 'Start').click();
  // What can't be read as a secret is still saved, and the authenticator then counts as switched
  // on. That is why it is switched off before the next enrolment.
  await dialog(page).locator(codeField(page)).fill('not a secret!');
  await button(page, 'Save').click();
  await expect(page.getByRole('alert')).toContainText('No code can be made');
  await back(page).click();
  await switchAuthenticatorOff(page);

  // This time the secret comes from the code before the camera, so nothing is typed between
  // "Start" and "Save".
  await holdUp(page, `otpauth://totp/Orvexa?secret=${TOTP_SECRET}&issuer=Orvexa`);
  await toggle(page, AUTHENTICATOR).click();
  await button(page, 'Start').click();
  await button(page, 'Save').click();
  const ring = page.getByRole('timer');
  // Compares with the time of the page, not of the test, because the two drift apart once the
  // clock is moved. The text and the time are read one after the other and a new step may begin in
  // between, so callers poll.
  const isCurrent = async () =>
    (await ring.innerText()) === totp(TOTP_SECRET, await page.evaluate(() => Date.now()));
  await expect.poll(isCurrent).toBe(true);
  await back(page).click();
  await back(page).getByText('Member area').click();
  await row(page, 'Log out').click();

  // the next client has nothing to do with it
  await submitLogin(page, 'investor@orvexa.test');
  await openProfile(page);
  await expectSettled(page, AUTHENTICATOR, false);
  await back(page).click();
  await row(page, 'Log out').click();
  await submitLogin(page, 'code@orvexa.test');
  await openGeneral(page);

  await row(page, AUTHENTICATOR).click();
  await expect.poll(isCurrent).toBe(true);
  await expectNoBarrier(page, 'code');
  const code = await ring.innerText();
  // A code lasts 30 seconds, so this crosses exactly one change of code, wherever in the step it
  // starts.
  await page.clock.runFor(30_000);
  await expect(ring).not.toHaveText(code);
  await expect.poll(isCurrent).toBe(true);

  // the phone's clock is all that it takes
  await broker.stop();
  await phone.setActive(false);
  // 3613 seconds are 120 whole steps and 13 seconds. fastForward fires a due timer at most once,
  // so a display that counted ticks would be far behind; the code has to be worked out anew from
  // the clock.
  await page.clock.fastForward('01:00:13');
  await phone.setActive(true);
  await expect.poll(isCurrent).toBe(true);
  // Needed again from here on: switching off and logging in go through the server.
  await broker.start();

  await back(page).click();
  await row(page, 'Profile and security').click();
  await toggle(page, AUTHENTICATOR).click();
  await leaveDialog(page);
  await expectSettled(page, AUTHENTICATOR, true);
  await switchAuthenticatorOff(page);
  await back(page).click();
  // The row of the authenticator is gone from the menu along with the enrolment.
  await expect(page.locator('kx-general-settings kx-menu-row')).toHaveCount(5);
  await row(page, 'Log out').click();
  await beginLogin(page, 'code');
});

test('a phone whose protected store falls silent leaves no switch waiting', async ({ page }) => {
  const keys = keychain();
  // The promise never settles, so neither success nor failure is ever reported. The other methods
  // go on working.
  await usedPhone(page, { SecureStoragePlugin: { ...keys, set: () => new Promise(() => {}) } });
  await logIn(page);
  await openProfile(page);
  await toggle(page, AUTHENTICATOR).click();
  await button(page, 'Start').click();
  await dialog(page).locator(codeField(page)).fill(TOTP_SECRET);
  await button(page, 'Save').click();
  await expect(page.locator('kx-toast-stack')).toContainText('may not have changed');
  await expectSettled(page, AUTHENTICATOR, false);
});

test('the SMS factor goes on through the verification of the phone, or back', async ({ page }) => {
  let requests = 0;
  // Only POSTs are counted. The first is aborted before it reaches the server, and the later ones
  // pass.
  await page.route('**/factor/sms', (route) => {
    if (route.request().method() !== 'POST') return route.continue();
    return ++requests === 1 ? route.abort() : route.continue();
  });
  await logInMember(page);
  await openGeneral(page);
  await expect(row(page, 'Verification')).toContainText('1/4');
  await expect(button(page, 'Member area')).toHaveCount(0);
  await row(page, 'Verification').click();
  await button(page, 'Personal area').click();
  await row(page, 'Profile and security').click();
  await expect(page.locator('ion-toggle')).toHaveCount(1);

  // the answer was lost: what is in force?
  const asked = page.waitForRequest(/profile\/info$/);
  await toggle(page, SMS).click();
  await asked;
  await expectSettled(page, SMS, false);
  await toggle(page, SMS).click();
  await leaveDialog(page);
  await expectSettled(page, SMS, false);
  // The aborted request and the one whose dialog was left. Each click on the switch has sent one
  // POST so far.
  expect(requests).toBe(2);

  await toggle(page, SMS).click();
  await button(page, 'Submit').click();
  // The third goes out with the click and the fourth after "Submit", once the phone has been
  // verified.
  await expect.poll(() => requests, { timeout: 30_000 }).toBe(4);
  await expectSettled(page, SMS, true);
  await toggle(page, SMS).click();
  await leaveDialog(page);
  await expectSettled(page, SMS, true);

  await back(page).click();
  await row(page, 'Log out').click();
  await beginLogin(page, 'member');
});

test('a new password holds only once its code has come', async ({ page }) => {
  // Without exact, "Password" would also match "Current password" and "Repeat the password", since
  // labels are otherwise found by part of their text and regardless of case.
  const field = (label: string) => page.getByLabel(label, { exact: true });
  const form = page.locator('kx-change-password form');
  await page.goto('/login?lkMode=lk2');
  await beginLogin(page, 'member-sms');
  await confirmCode(page, '1234');
  await openProfile(page);
  await row(page, 'Change password').click();
  await expect(back(page)).toHaveText('Profile and security');
  await expect(button(page, 'Confirm')).toBeDisabled();
  await expectNoBarrier(page, 'change password');

  await field('Current password').fill('wrong');
  await field('Repeat the password').fill('Never1234');
  await field('Password').fill('Never123');
  // The focus is still in "Password", one character short of its repetition. The "4" typed next
  // completes it to Never1234, so the following attempt gets as far as the old password.
  await page.keyboard.press('Enter');
  await expect(form).toContainText('The passwords are not the same');
  await page.keyboard.type('4');
  await field('Password').press('Enter');
  await expect(form).toContainText('The old password is not right');
  await field('Current password').focus();
  await expect(form).not.toContainText('The old password is not right');

  await field('Current password').fill('orvexa');
  await field('Current password').press('Enter');
  await leaveDialog(page);
  await expect(page.getByRole('alert')).toContainText('2fa failed');
  await expect(button(page, 'Confirm')).toBeDisabled();

  // the old password still holds
  await field('Password').fill('Second123');
  await field('Repeat the password').fill('Second123');
  await tapWithoutNetwork(page, button(page, 'Confirm'));
  await field('Repeat the password').press('Enter');
  await page.route('**/profile/logout', (route) => route.fulfill({ status: 401 }));
  const revoked = page.waitForResponse('**/profile/logout');
  await codeField(page).fill('1234');
  // Looked up inside the dialog, because the form behind it has a "Confirm" of its own.
  await tapWithoutNetwork(page, dialog(page).locator(button(page, 'Confirm')));
  await dialog(page).locator(button(page, 'Confirm')).click();
  await expect(page.getByText('Your password has been changed')).toBeVisible();
  // and stands, though the server has ended the session already
  await revoked;
  await expect(page.getByText('Your password has been changed')).toBeVisible();
  await page.getByRole('link', { name: 'Log in again' }).click();
  await submitLogin(page, 'member-sms@orvexa.test', 'Second123');
  await confirmCode(page, '1234');
  await expectHomeAddress(page);
});

test('whoever leaves while his new password is on its way is logged out, and reads why', async ({ page }) => {
  const field = (label: string) => page.getByLabel(label, { exact: true });
  const change = async (from: string, to: string) => {
    await openProfile(page);
    await row(page, 'Change password').click();
    await field('Current password').fill(from);
    await field('Password').fill(to);
    await field('Repeat the password').fill(to);
    await button(page, 'Confirm').click();
  };
  await logInMember(page);
  const request = '**/profile/change_password';
  // fetch lets the change reach the server, and abort then hides the answer. The page can't tell
  // what happened, yet Second123 is in force from here on, which the second change relies on.
  await page.route(request, async (route) => {
    if (route.request().method() === 'POST') await route.fetch();
    await route.abort();
  });
  await change('orvexa', 'Second123');
  await expect(page.getByRole('alert')).toContainText("we don't know whether");
  await page.unroute(request);

  // Becomes the release of the held POST once the route has caught it. Called any earlier it does
  // nothing, and the request would hang.
  let answer = () => {};
  await page.route(request, async (route) => {
    if (route.request().method() === 'POST') await new Promise<void>((resolve) => (answer = resolve));
    await route.continue();
  });
  await page.goto('/home?lkMode=lk2');
  const sent = page.waitForRequest(
    (one) => one.url().endsWith('/change_password') && one.method() === 'POST',
  );
  await change('Second123', 'Third1234');
  await sent;
  // The order is the point of the test: the form is left while the request is held, and only then
  // may the answer come.
  await back(page).click();
  answer();
  await expect(page.locator('kx-toast-stack')).toContainText('You can log in with your new password now');
  await expect(page).toHaveURL(/\/login/);
  await submitLogin(page, 'member@orvexa.test', 'Third1234');
  // The login leads back to the settings, with a query behind the path.
  await expect(page).toHaveURL(/\/member-area\/settings\?/);
});
