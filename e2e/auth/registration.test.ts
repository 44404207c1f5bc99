/*
 * Tests registration in its two forms, the older one through the broker's command and the newer
 * one of the personal area under lkMode=lk2, then the verification steps and the reset of a
 * password. Many cases break a request at a chosen point, because one that was refused, one that
 * was never sent and one whose answer was lost have to be told apart. The tests of the reset begin
 * with askForLink, which gets them a link, and differ in who is logged in and where the reset is
 * disturbed.
 */
import type { Locator, Page } from '@playwright/test';
import { fill } from '@core/codec/record';
import { LkRegisterResult } from '@sdk/users/registration';
import { expectNoBarrier } from '../support/barriers';
import { button, cutLine, expect, show, test } from '../support/fixtures';
import { watchLine } from '../support/line';
import { remoteSettings } from '../support/outside';
import { requestsOf } from '../support/requests';
import { TRADER, expectHomeAddress, logIn, logInMember, submitLogin } from '../support/session';
import { stored } from '../support/storage';
import { codeField, confirmCode, dialog, solveCaptcha, tapWithoutNetwork } from './hands';

const REGISTER = 1214;
const PASSWORD = 'Abcdefg1!';
const field = (page: Page, label: string) => page.getByLabel(label, { exact: true });
/**
 * Matches a direct child of the form, so buttons nested deeper in its fields are left out.
 */
const submit = (page: Page) => page.locator('form > ion-button').click();

/** As a password manager does it: without any input. */
const autofill = (input: Locator, text: string) =>
  input.evaluate((element: HTMLInputElement, value) => {
    // Setting the value fires no event of its own. The form hears of it by the change event alone,
    // and has to pick the value up from there.
    element.value = value;
    element.dispatchEvent(new Event('change', { bubbles: true }));
  }, text);

/**
 * Leaves the country as it is. The first switch is enough for the form to be sent, as the tests
 * show that submit right afterwards.
 */
async function fillIn(page: Page, email: string) {
  await field(page, 'E-mail').fill(email);
  await field(page, 'First name').fill('Jean-Luc');
  await field(page, 'Last name').fill('Berg');
  await field(page, 'Phone').fill('1234567');
  await page.getByRole('switch').first().click();
}

test('the older form keeps its entries through refusals and a cut, and logs in', async ({ page, broker }) => {
  const registrations = requestsOf(page, REGISTER);
  await page.goto('/register');
  await button(page, 'Germany +49').click();
  await page.getByText('Austria +43').click();
  await page.getByText('Seychelles', { exact: true }).click();
  await fillIn(page, 'trader@orvexa.test');
  await page.getByRole('switch').last().click();
  // The ö brings up the hint about Latin letters, and the next entry puts it right.
  await field(page, 'Last name').fill('Jöran');
  await expect(page.getByText(/Latin/)).toBeVisible();
  await field(page, 'Last name').fill('Berg');
  await submit(page);
  await expect(page.getByText('This e-mail address is registered')).toBeVisible();

  await expectNoBarrier(page, 'older form');

  broker.controls.setCaptcha(true);
  await cutLine(page, broker);
  // the keyboard has completed the word
  await field(page, 'E-mail').fill('new@orvexa.test ');
  await submit(page);
  await solveCaptcha(page);
  // The chosen country is still there after the refusal, the cut and the captcha, so the form has
  // kept its entries.
  await expect(button(page, 'Austria +43')).toBeVisible();
  // Counted from here, since the refused tries above are in the list as well. The double click and
  // Enter make three tries while the answer is held, and one may be sent: before + 1.
  const before = registrations.length;
  broker.controls.holdAnswers();
  await page.locator('form > ion-button').dblclick();
  await field(page, 'Phone').press('Enter');
  broker.controls.releaseAnswers();
  await expectHomeAddress(page);
  expect(registrations).toHaveLength(before + 1);
  // The name after a reload shows that the client is still logged in, without another login by
  // hand.
  await page.reload();
  await expect(page.getByText('Jean-Luc').first()).toBeVisible();
});

test('a registration that waits for the line ends with its form', async ({ page }) => {
  const registrations = requestsOf(page, REGISTER);
  await page.goto('/register');
  await fillIn(page, 'new@orvexa.test');
  await show(page, false);
  await submit(page);
  // Leaving the form has to drop the registration that waits. Otherwise it would go out as soon as
  // the page is shown again, and the list at the end would not be empty.
  await button(page, 'Login').click();
  await show(page, true);
  await expect(page.locator('kx-login')).toBeVisible();
  await submitLogin(page);
  await expectHomeAddress(page);
  expect(registrations).toEqual([]);
});

test('a refused automatic login hands over the password, which stays while logins fail', async ({
  page,
  broker,
}) => {
  await page.goto('/register');
  await fillIn(page, 'new@orvexa.test');
  // a release that is gone by now
  await page.route('**/*.js', (route) => route.abort());
  // The registration itself goes through; it is the login after it that is refused.
  broker.controls.refuseLogin();
  await submit(page);
  const credentials = page.locator('kx-credentials dd');
  // This form asks for no password, so the ten characters are one made for the client, who has to
  // be able to read it here.
  await expect(credentials).toHaveText(['new@orvexa.test', /^\w{10}$/]);
  await page.unroute('**/*.js');
  // the guest's second login: the button does not wait for the line
  await page.waitForFunction(() => performance.getEntriesByName('ready').length > 1);
  // Refused a second time, to show that the address and password stay on the screen. If they went
  // with the first failure, the client would have nothing to log in with.
  broker.controls.refuseLogin();
  await button(page, 'Log in').click();
  await expect(page.getByRole('alert')).toContainText('Something went wrong');
  await expect(credentials).toHaveText(['new@orvexa.test', /^\w{10}$/]);
  await button(page, 'Log in').click();
  await expectHomeAddress(page);
});

test('so does a server that never answers', async ({ page, broker }) => {
  // Installed before the page loads, so that the page's timers run on this clock and the 30
  // seconds below pass at once.
  await page.clock.install();
  await page.goto('/register');
  await fillIn(page, 'new@orvexa.test');
  // A successful registration that names another server for the login that follows, one that
  // doesn't answer.
  const result = { login: TRADER, password: 'orvexa', token: 'token', serverAddress: '127.0.0.1:9' };
  broker.controls.failNext(REGISTER, 0, fill(LkRegisterResult, result).backingObject ?? {});
  // Listens before the form is sent. The clock may move on only after the new line has been
  // opened, or the wait that should run out might not have begun.
  const moved = page.waitForEvent('websocket');
  await submit(page);
  await moved;
  await page.clock.fastForward('00:30');
  await expect(page.locator('kx-credentials dd')).toHaveText([TRADER, 'orvexa']);
});

test('a jurisdiction with a welcome greets its new client', async ({ page }) => {
  const settings = await remoteSettings(page, { flags: { registration: { welcome: { bz: true } } } });
  await page.goto('/register');
  // The flag has to be in place before the client registers, since it decides whether the welcome
  // is shown.
  await settings.arrived();
  await fillIn(page, 'new@orvexa.test');
  await submit(page);
  await expect(page.getByText('Welcome to Orvexa')).toBeVisible();
  await button(page, 'Get started').click();
  await expectHomeAddress(page);
});

test('a newcomer of the personal area proves address, identity and phone', async ({ page }) => {
  await page.goto('/register?lkMode=lk2');
  await autofill(field(page, 'E-mail'), 'new@orvexa.test');
  await autofill(field(page, 'Password'), PASSWORD);
  await expect(page.getByText('Strength: strong')).toBeVisible();
  await expectNoBarrier(page, 'newer form');
  await field(page, 'Password').press('Enter');
  await confirmCode(page, '1111');
  await expect(page.getByText('The code is not right')).toBeVisible();
  // A wrong code leaves the dialog open, so the right one can follow without a new registration.
  await confirmCode(page, '1234');
  await expect(button(page, 'Start verification')).toBeVisible();
  let isTapped = false;
  // Reads isTapped anew at each request: until it is set the verifications can't be loaded,
  // afterwards they can. The screen has to recover from that without another reload.
  await page.route('**/get_verifications', (route) => (isTapped ? route.continue() : route.abort()));
  await page.reload();
  await button(page, 'Start verification').click();
  isTapped = true;
  await expect(page.getByText('Identities')).toBeVisible();
  await button(page, 'Start verification').click();
  await button(page, 'Submit').click();
  await expect(page.getByText('Identities: verified')).toBeVisible();

  // The second step goes the same way as the first. With both passed, the client is led home and
  // the toolbar no longer mentions the verification.
  await button(page, 'Start verification').click();
  await button(page, 'Submit').click();
  await expectHomeAddress(page);
  await expect(page.locator('kx-ss-pwa-wrapper')).toHaveCount(0);
  await expect(page.locator('kx-menu-toolbar')).not.toContainText('Verification');
});

test('whoever could only be registered in the personal area is led to the login', async ({ page }) => {
  const register = async (email: string) => {
    await page.goto('/register?lkMode=lk2');
    await field(page, 'E-mail').fill(email);
    await field(page, 'Password').fill(PASSWORD);
    await submit(page);
  };
  await register('member@orvexa.test');
  await expect(page.getByRole('alert')).toContainText('This e-mail address is registered');

  // The registration holds and the login after it breaks, once. So the client is told that he is
  // registered, and the same password then lets him in.
  await page.route('**/authorize_external', (route) => route.abort(), { times: 1 });
  await register('new@orvexa.test');
  await expect(page.locator('kx-login')).toContainText('You are registered');
  await expect(field(page, 'E-mail')).toHaveValue('new@orvexa.test');
  await field(page, 'Password').fill(PASSWORD);
  await field(page, 'Password').press('Enter');
  await expectHomeAddress(page);
});

test('a registration whose answer is lost may hold', async ({ page, broker, context }) => {
  const notice = page.getByRole('alert');
  await page.goto('/register');
  await fillIn(page, 'new@orvexa.test');
  // With the line cut at this command, the page can't know whether the registration was carried
  // out, and has to say so.
  broker.controls.cutAt(REGISTER);
  await submit(page);
  await expect(notice).toContainText("we don't know whether");

  await page.goto('/register?lkMode=lk2');
  await field(page, 'E-mail').fill('newer@orvexa.test');
  await field(page, 'Password').fill(PASSWORD);
  await page.route('**/profile/register', async (route) => {
    // Lets the server carry out the registration before the answer is kept from the page. An abort
    // alone would stop the request on its way, which is another case.
    await route.fetch();
    await route.abort();
  });
  await submit(page);
  await expect(notice).toContainText("we don't know whether");
  // never sent
  await context.setOffline(true);
  await submit(page);
  // Without a network the request never left, so there is no doubt about its outcome, and the
  // notice names the connection instead.
  await expect(notice).toContainText('Check your connection');
});

test('a failed step can be done again, and locks the other one while under review', async ({
  page,
  broker,
}) => {
  const line = watchLine(page);
  const row = (title: string) => page.locator('section', { hasText: title });
  // Waits until the wrapper is gone, so that the rows behind it can be read and clicked.
  const leaveDialog = async () => {
    await page.locator('kx-ss-pwa-wrapper kx-back-button').click();
    await expect(page.locator('kx-ss-pwa-wrapper')).toHaveCount(0);
  };
  await logInMember(page);
  await page.locator('kx-menu-toolbar').getByText('Verification').click();
  await button(page, 'Verify').click();
  await button(page, 'Fail').click();
  await leaveDialog();
  await expect(row('Identity')).toContainText('Not passed');

  // Ordered before the form is submitted, so that the identity stays under review until
  // releaseReviews. Meanwhile the row of the phone number offers no button.
  broker.controls.holdReviews();
  await button(page, 'Verify').click();
  await button(page, 'Submit').click();
  await leaveDialog();
  await expect(row('Identity')).toContainText('Under review');
  await expect(row('Phone number').locator('ion-button')).toHaveCount(0);
  // the end of the review is told over the next line
  await cutLine(page, broker);
  // Waits for the new line to settle, so that the end of the review is told over it and isn't lost
  // with the old one.
  await line.rests();
  broker.controls.releaseReviews();
  // The button of the other step is back as soon as the review has ended, without a reload.
  await expect(button(page, 'Confirm')).toBeVisible();

  await button(page, 'Enter code').click();
  await confirmCode(page, '1234');
  await expect(page).toHaveURL(/verification-steps/);
});

/**
 * Builds a reset link without reading an e-mail: the token comes from the server's answer to the
 * request, the code is the fixed 1234. The route has to be in place before Confirm is clicked, or
 * the token would never arrive and the last line would wait for it in vain.
 */
async function askForLink(page: Page, email: string): Promise<string> {
  await page.goto('/forgot?lkMode=lk2');
  await field(page, 'E-mail').fill(email);
  // read on its way: the browser forgets an answer as soon as the page has moved on
  const token = new Promise<string>((read) => {
    void page.route('**/reset_password/init', async (route) => {
      // The request goes to the server as usual, and the same response is handed on to the page
      // once the token has been read.
      const response = await route.fetch();
      const { data } = await response.json();
      read(data.reset_token);
      await route.fulfill({ response });
    });
  });
  await button(page, 'Confirm').click();
  await expect(page.getByText('Check your e-mail')).toBeVisible();
  return `/reset?token=${await token}&code=1234`;
}

test('a good reset link leaves a client logged in', async ({ page }) => {
  const link = await askForLink(page, 'member@orvexa.test');
  // Logs in after the link was made, so that the link is opened while a session exists.
  await logInMember(page);
  await page.goto(link);
  await expect(field(page, 'Repeat the password')).toBeVisible();
  await button(page, 'Login').click();
  await page.locator('kx-menu-toolbar').getByText('Verification').click();
  // its token is fetched with the client's own bearer
  await button(page, 'Verify').click();
  await expect(button(page, 'Submit')).toBeVisible();
});

test('a reset link that runs out costs the client beside it nothing', async ({ page }) => {
  const link = await askForLink(page, 'member-sms@orvexa.test');
  await logIn(page);
  const token = await stored(page, 'app_token');
  await page.goto(link);
  await field(page, 'Password').fill(PASSWORD);
  await field(page, 'Repeat the password').fill(PASSWORD);
  await submit(page);
  // This 401 belongs to the reset of another client. Taken for the end of the session, it would
  // cost the logged-in client the token, which is why the stored value is compared with the one
  // from before.
  await page.route('**/factor/sms', (route) => route.fulfill({ status: 401 }));
  await button(page, 'Send a new code').click();
  await expect(dialog(page).getByRole('alert')).toBeVisible();
  expect(await stored(page, 'app_token')).toBe(token);
});

test('a new password whose answer is lost may hold', async ({ page }) => {
  const link = await askForLink(page, 'member@orvexa.test');
  await page.goto(link);
  await field(page, 'Password').fill(PASSWORD);
  await field(page, 'Repeat the password').fill(PASSWORD);
  // As with the lost registration, the server sets the password before its answer is dropped. The
  // login with the new password at the end shows that it held.
  await page.route('**/reset_password/confirm', async (route) => {
    await route.fetch();
    await route.abort();
  });
  await submit(page);
  await expect(page.getByText("we don't know whether")).toBeVisible();
  await page.getByRole('link', { name: 'Back' }).click();
  await submitLogin(page, 'member@orvexa.test', PASSWORD);
  await expectHomeAddress(page);
});

// Both clients go the same way, except that member-sms has to give a code twice: for the reset and
// again for the login.
for (const client of ['member', 'member-sms']) {
  test(`a reset link sets the password of ${client}, once`, async ({ page }) => {
    const email = `${client}@orvexa.test`;
    const link = await askForLink(page, email);
    await page.goto(link);
    await field(page, 'Password').fill(PASSWORD);
    await field(page, 'Repeat the password').fill('other');
    await submit(page);
    await expect(page.getByText('The passwords are not the same')).toBeVisible();
    await field(page, 'Repeat the password').fill(PASSWORD);
    // Up to here nothing has used the link: first the passwords differed, now the network is off.
    // So the submit that follows is its first real use.
    await tapWithoutNetwork(page, button(page, 'Confirm'));
    await submit(page);
    if (client === 'member-sms') {
      // the link is as good as before
      await dialog(page).getByRole('button', { name: 'Back' }).first().click();
      await expect(dialog(page)).toHaveCount(0);
      await submit(page);
      await codeField(page).fill('1234');
      // Looked for inside the dialog, because the form behind it has a Confirm button too.
      await dialog(page).getByRole('button', { name: 'Confirm' }).click();
    }
    await page.getByText('Go to login').click();
    await expect(page).toHaveURL(/\/login/);
    await page.reload();
    await submitLogin(page, email, PASSWORD);
    if (client === 'member-sms') await confirmCode(page, '1234');
    await expectHomeAddress(page);

    // Opened a second time, the link changes nothing. The session from the login above goes on, so
    // the Login button leads straight home.
    await page.goto(link);
    await expect(page.getByText('The password was not changed')).toBeVisible();
    await page.getByRole('button', { name: 'Login', exact: true }).click();
    await expectHomeAddress(page);
  });
}
