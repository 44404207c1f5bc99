/*
 * Logs in through a real browser against a broker that asks for a second factor: a text message, a
 * new device's details, an authenticator code or a jurisdiction. A test brings the demand up with
 * beginLogin or submitLogin, answers or leaves the dialog, and then checks the address, the
 * messages and sometimes what is stored. The broker's controls delay, cut or fail answers, and
 * requestsOf collects requests for counting. Order matters: console listeners, the clock, stored
 * values and phone plugins are in place before the page opens, and a broker control is set before
 * the step it should affect.
 */
import type { Page } from '@playwright/test';
import { fill } from '@core/codec/record';
import { AuthResult, AuthorizeResponse } from '@sdk/users/login';
import { TOTP_SECRET } from '../../broker/users/people';
import { totp } from '../../broker/users/totp';
import { expectNoBarrier } from '../support/barriers';
import { button, cutLine, expect, show, test } from '../support/fixtures';
import { onPhone } from '../support/phone';
import { requestsOf } from '../support/requests';
import { expectHomeAddress, logIn, submitLogin } from '../support/session';
import { store, stored } from '../support/storage';
import {
  AUTHORIZE,
  CHECK,
  RESEND,
  beginLogin,
  codeField,
  confirmCode,
  dialog,
  expectFailure,
  solveCaptcha,
} from './hands';

/**
 * Looks inside the dialog only, so an alert of the login form behind it is not mistaken for the
 * dialog's own.
 */
const notice = (page: Page) => dialog(page).getByRole('alert');

test('a text message: the ways out, a wrong code, a new one, and the right one', async ({ page }) => {
  const codes = requestsOf(page, RESEND);
  // Installed before the page opens, so that the page's timers run on this clock and runFor can
  // carry them forward later.
  await page.clock.install();
  await page.goto('/accounts');
  await beginLogin(page, 'sms');
  await confirmCode(page, '0000');
  // The code 0000 ends this attempt silently: the dialog goes, the form is usable and no alert
  // shows anywhere. The code 9999 further down keeps the dialog open with a notice instead.
  await expect(dialog(page)).toHaveCount(0);
  await expect(button(page, 'Log in')).toBeEnabled();
  await expect(page.getByRole('alert')).toHaveCount(0);

  await beginLogin(page, 'sms');
  await button(page, 'Back').click();
  await expectFailure(page, 'The code from the text message was not confirmed.');

  await beginLogin(page, 'sms');
  await expect(codeField(page)).toBeFocused();
  // The letter is dropped and the fifth digit is cut off, so 9a9999 leaves 9999 in the field.
  await page.keyboard.type('9a9999');
  await expect(codeField(page)).toHaveValue('9999');
  await page.keyboard.press('Enter');
  await expect(notice(page)).toContainText('The code is not right');
  await expect(button(page, 'Confirm')).toBeDisabled();
  await expectNoBarrier(page, 'text message');

  await button(page, 'Send a new code').click();
  // The installed clock keeps running, so the label may show any value from 20 to 29 seconds.
  await expect(button(page, /new code in 2\d s/)).toBeDisabled();
  await expect(notice(page)).toHaveCount(0);
  await expect(codeField(page)).toHaveValue('');
  // The label showed at most 29 seconds, so moving the clock by 29 uses up the countdown without a
  // real wait.
  await page.clock.runFor('00:29');
  await expect(button(page, 'Send a new code')).toBeEnabled();
  // Three dialogs were opened but the button was pressed once, so opening a dialog must not ask
  // for a new code.
  expect(codes).toHaveLength(1);
  await confirmCode(page, '1234');
  // The first address was /accounts, so a successful login has to return there and not to the home
  // address.
  await expect(page).toHaveURL(/\/accounts$/);
});

test('a check waits for the line, and is sent once', async ({ page, broker }) => {
  const checks = requestsOf(page, CHECK);
  await page.goto('/login');
  await beginLogin(page, 'sms');
  // Holds back the answer, so the first check is still pending during the double click and both
  // Enter presses. With a quick answer, the repeated presses would prove nothing.
  broker.controls.answerLate(60_000);
  await codeField(page).fill('1234');
  await button(page, 'Confirm').dblclick();
  await codeField(page).press('Enter');
  await codeField(page).press('Enter');
  // Polling stops at the first match, so a late duplicate could slip past here. The total of two
  // at the end of the test would still catch it.
  await expect.poll(() => checks).toHaveLength(1);
  broker.controls.answerLate(0);
  broker.controls.cut();
  await expect(notice(page)).toContainText('Something went wrong');

  // Half of the code is entered before the page is hidden. The rest is typed without another
  // click, so both the digits and the focus must survive the return.
  await codeField(page).fill('12');
  await show(page, false);
  broker.controls.answerLate(700);
  await show(page, true);
  await page.keyboard.type('34');
  await page.keyboard.press('Enter');
  await expectHomeAddress(page);
  expect(checks).toHaveLength(2);
});

test('a new device: each field says what is wrong with it', async ({ page }) => {
  const [phone, birthday] = [page.getByLabel('Last 4 digits'), page.getByLabel('Date of birth')];
  await page.goto('/login');
  // Going home once as a guest leaves an entry ahead in the history, which the goForward below
  // needs.
  await button(page, 'Continue as a guest').click();
  await expectHomeAddress(page);
  await page.goBack();
  await beginLogin(page, 'device');
  // a step in the browser's history only closes the dialog
  await page.goForward();
  await expectFailure(page, 'This device was not confirmed.');

  await beginLogin(page, 'device');
  await phone.fill('1111');
  await birthday.click();
  // Leaving the calendar without a date keeps Confirm disabled, although the phone field is
  // already filled.
  await button(page, 'Cancel').click();
  await expect(button(page, 'Confirm')).toBeDisabled();
  await birthday.click();
  const calendar = page.locator('kx-calendar');
  await calendar.locator('kx-calendar-header button').first().click();
  await calendar.locator('kx-calendar-header kx-icon-button button').first().click();
  // Cells are picked as year, month and day. The day needs a whole match, because a plain '1'
  // would also find 10 or 21. The field then reads day first: 01.02.1990.
  for (const cell of ['1990', 'Feb', /^\s*1\s*$/]) {
    await calendar.locator('.mat-calendar-body-cell-content').getByText(cell).click();
  }
  await button(page, 'Set').click();
  await expect(birthday).toHaveValue('01.02.1990');
  await button(page, 'Confirm').click();
  // A list of one text demands exactly one non-empty live region, so the accepted birthday must
  // not carry an error too.
  await expect(dialog(page).locator('[aria-live]:not(:empty)')).toHaveText(['The phone is not right']);
  await expectNoBarrier(page, 'device');

  await phone.click();
  await page.keyboard.type('4567');
  await page.keyboard.press('Enter');
  await expectHomeAddress(page);
});

test("an authenticator's code, which a browser never makes itself", async ({ page }) => {
  // Even with the secret in the browser's storage, the code has to be asked for. Only the phone
  // tests below answer from a stored secret.
  await store(page, { app_otp_secret: TOTP_SECRET });
  await page.goto('/login');
  await beginLogin(page, 'code');
  await confirmCode(page, '000001');
  await expect(notice(page)).toContainText('The code is not right');
  await codeField(page).click();
  await expect(notice(page)).toHaveCount(0);

  // The code depends on the time, so it is computed just before it is typed.
  const code = totp(TOTP_SECRET, Date.now());
  await page.keyboard.type(code.slice(0, 3));
  // a look at the other app
  for (const type of ['focusout', 'focusin']) await codeField(page).dispatchEvent(type);
  // Three digits were typed before the focus events. Were the field emptied on refocus, only the
  // last three and the 9 would remain; as it should be, six digits stay and the seventh is
  // dropped.
  await page.keyboard.type(`${code.slice(3)}9`);
  await expect(codeField(page)).toHaveValue(code);
  await page.keyboard.press('Enter');
  await expectHomeAddress(page);
});

test('a jurisdiction, behind one captcha', async ({ page, broker }) => {
  await page.goto('/login');
  await beginLogin(page, 'region');
  // Searched for inside the dialog, because the login page has a button of the same name.
  await dialog(page).getByRole('button', { name: 'Continue as a guest' }).click();
  await expectHomeAddress(page);
  await expect(dialog(page)).toHaveCount(0);

  broker.controls.setCaptcha(true);
  await page.goBack();
  await submitLogin(page, 'region@orvexa.test');
  await solveCaptcha(page);
  await expect(page.getByRole('radio', { name: 'Belize' })).toBeChecked();
  await page.getByRole('radio', { name: 'Seychelles' }).click();
  // The connection breaks after the captcha is solved. Confirm must still get home, with no second
  // captcha to solve.
  await cutLine(page, broker);
  await button(page, 'Confirm').click();
  await expectHomeAddress(page);
});

test('a text message of the personal area', async ({ page }) => {
  const log: string[] = [];
  // Collects every console line from before the page opens; at the end, neither the typed codes
  // 1234 and 9876 nor the stored token may be among them.
  page.on('console', (line) => log.push(line.text()));
  await page.goto('/login?lkMode=lk2');
  await beginLogin(page, 'member-sms');
  await button(page, 'Back').first().click();
  await expectFailure(page, '2fa failed');

  await beginLogin(page, 'member-sms');
  await confirmCode(page, '0000');
  await expect(notice(page)).toContainText('The code has expired.');
  await confirmCode(page, '9876');
  await expect(notice(page)).toContainText('The code is wrong.');
  await button(page, 'Send a new code').click();
  await show(page, false);
  await show(page, true);
  await confirmCode(page, '1234');
  await expectHomeAddress(page);
  expect(log.join('\n')).not.toMatch(
    new RegExp(`\\b(1234|9876)\\b|${await stored(page, 'app_lk2_bearer_token')}`),
  );
});

test('a stored login that is asked for a factor leads back to the password', async ({ page, broker }) => {
  await logIn(page);
  // the login on the client's own server is through, and won't take the demand
  await expect(page.locator('kx-account-profile-header')).toContainText('#70001');
  const demand = fill(AuthorizeResponse, { authResult: AuthResult.WaitForCode });
  // Set before the reload, because it is the reload that sends the stored login again and meets
  // the demand.
  broker.controls.failNext(AUTHORIZE, 0, demand.backingObject ?? {});
  await page.reload();
  await dialog(page).getByRole('button', { name: 'Back' }).first().click();
  await expect(page).toHaveURL(/\/login/);
  await expect.poll(() => stored(page, 'app_token')).toBeFalsy();
  await submitLogin(page);
  await expectHomeAddress(page);
});

test.describe('on a phone', () => {
  test.beforeEach(({ page }) => store(page, { app_onboarding_flag: 'Y' }));

  // The pretended plugin lists one key and gives the same value for whatever key is read. Call it
  // before the page opens; the returned phone can press the back button.
  const withSecret = (page: Page, value: string) =>
    onPhone(page, {
      SecureStoragePlugin: { keys: () => ({ value: ['app_otp_secret'] }), get: () => ({ value }) },
    });

  test('a stored secret answers without a dialog', async ({ page }) => {
    // Lower case and a trailing parameter must not spoil the secret: the right code still has to
    // come out of it.
    await withSecret(page, `${TOTP_SECRET.toLowerCase()}&issuer=Orvexa`);
    await page.goto('/login');
    await submitLogin(page, 'code@orvexa.test');
    await expectHomeAddress(page);
  });

  test('a wrong secret fails once, and then the client is asked', async ({ page }) => {
    const phone = await withSecret(page, 'AAAABBBBCCCCDDDD');
    await page.goto('/login');
    await submitLogin(page, 'code@orvexa.test');
    await expectFailure(page, 'authenticator app was not confirmed');
    // The second attempt on the same page must open the dialog instead of trying the wrong secret
    // again.
    await beginLogin(page, 'code');
    await phone.pressBack();
    await expect(dialog(page)).toHaveCount(0);
    await expect(page).toHaveURL(/\/login$/);
  });

  test('a stored login that is asked for a code leads back to the password', async ({ page, broker }) => {
    await withSecret(page, TOTP_SECRET);
    await logIn(page);
    await expect(page.locator('kx-account-profile-header')).toContainText('#70001');
    const demand = fill(AuthorizeResponse, { authResult: AuthResult.WaitForTotpCode });
    broker.controls.failNext(AUTHORIZE, 0, demand.backingObject ?? {});
    await page.reload();
    // The reload has to end at the login form even though the secret is at hand; the secret
    // answers only after the password is given.
    await submitLogin(page, 'code@orvexa.test');
    await expectHomeAddress(page);
  });

  test('Android reads the code out of the message', async ({ page }) => {
    const checks = requestsOf(page, CHECK);
    await onPhone(page);
    await page.addInitScript(() => {
      const messages = ['<#> 123456 is too long', '<#> 1234 is your code FA+9qCX9VSu'];
      // Each call hands over the next message at once. The six digits of the first must not be
      // shortened to a four-digit code, so asking for a new code has to start watching again,
      // which brings 1234. The single check proves that the first message sent nothing.
      const startWatching = (read: (sms: object) => void) => read({ Message: messages.shift() });
      Object.assign(window, { cordova: { plugins: { smsRetriever: { startWatching } } } });
    });
    await page.goto('/login');
    await beginLogin(page, 'sms');
    await button(page, 'Send a new code').click();
    await expectHomeAddress(page);
    expect(checks).toHaveLength(1);
  });

  test("iOS shows the keyboard's bar for as long as it asks", async ({ page }) => {
    const phone = await onPhone(page, { Keyboard: { setAccessoryBarVisible: () => {} } }, 'ios');
    // Takes the latest call only, and is undefined until the first one, which is why it is polled.
    const bar = () => phone.callsOf('Keyboard.setAccessoryBarVisible').at(-1);
    await page.goto('/login');
    await beginLogin(page, 'sms');
    await expect.poll(bar).toEqual({ isVisible: true });
    await button(page, 'Login').click();
    await expect.poll(bar).toEqual({ isVisible: false });
  });
});
