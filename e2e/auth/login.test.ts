/*
 * Tests the login by the broker and by the personal area: refusals, the count of attempts, the
 * captcha, going on as a guest, and the address a client reaches afterwards. The broker's controls
 * hold or refuse its answers, while page.route breaks single web requests. What is left of a
 * client is read from the browser's storage, and the requests sent are counted from before the
 * login.
 */
import { fill } from '@core/codec/record';
import { ResultCode } from '@core/errors/result-code';
import { AuthResult, AuthorizeResponse } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';
import { expectNoBarrier } from '../support/barriers';
import { button, cutLine, expect, test } from '../support/fixtures';
import { requestsOf } from '../support/requests';
import { idsAt } from '../support/screens';
import { TRADER, expectHomeAddress, logIn, logOut, submitLogin } from '../support/session';
import { stored } from '../support/storage';
import { AUTHORIZE, dialog, expectFailure, solveCaptcha } from './hands';

test('wastes no attempt, counts those that are left, and lets the right password in', async ({
  page,
  broker,
}) => {
  const logins = requestsOf(page, AUTHORIZE);
  const [email, password] = [page.getByLabel('E-mail'), page.getByLabel('Password', { exact: true })];
  // The login given here is no e-mail address and is not filled in. The redirectURL stays in force
  // through all the refusals below and is reached at the end, as /status?from=login.
  await page.goto('/login?login=nobody&redirectURL=%2Fstatus%3Ffrom%3Dlogin');
  await expect(email).toHaveValue('');
  await email.fill('trader@');
  await expect(button(page, 'Log in')).toBeDisabled();
  await email.press('Enter');
  await expect(page.locator('kx-field-error')).toHaveText([/e-mail address/, 'Fill in this field']);
  await expectNoBarrier(page, 'login');

  await email.fill(TRADER);
  await password.fill('wrong');
  // Typing takes back both messages; their elements stay, with empty text.
  await expect(page.locator('kx-field-error')).toHaveText(['', '']);
  // Enter on this button may show the password but not send the form. The single login counted
  // below is the guest's own.
  await button(page, 'Show password').press('Enter');
  await expect(password).toHaveAttribute('type', 'text');
  await expect.poll(() => logins).toHaveLength(1);
  broker.controls.holdAnswers();
  await password.press('Enter');
  // The second Enter comes while the first login is still unanswered and must not cost another
  // attempt: four are left, not three.
  await password.press('Enter');
  broker.controls.releaseAnswers();
  await expectFailure(page, 'The e-mail address or the password is wrong.');
  await expect(page.getByText('Attempts left')).toHaveText(/:\s4$/);
  // the guest's login, and one by password
  expect(logins).toHaveLength(2);

  await button(page, 'Log in').click();
  await expect(page.getByText('Attempts left')).toHaveText(/:\s3$/);

  // Breaks the first load of the captcha and no later one. The click that meets it costs no
  // attempt, so the count goes from 3 to 2 with the next click and a solved captcha.
  await page.route('**/captcha.js*', (route) => route.abort(), { times: 1 });
  await button(page, 'Log in').click();
  await expect(page.getByText('It could not be loaded.')).toBeVisible();
  await button(page, 'Log in').click();
  await expect(email).toHaveCount(0);
  await solveCaptcha(page);
  await expect(page.getByText('Attempts left')).toHaveText(/:\s2$/);

  // The space after the address must not make the login fail.
  await submitLogin(page, `${TRADER} `);
  await solveCaptcha(page);
  await expect(page).toHaveURL(/\/status\?from=login$/);
});

test('says why a client is refused, and tries again after what nobody expects', async ({ page, broker }) => {
  // nobody knows then whether a captcha is wanted
  broker.controls.failNext(UsersService.commands.userGetCaptchaMode.id, ResultCode.ERR_TIMEOUT);
  await page.goto('/login');
  await submitLogin(page, 'blocked@orvexa.test');
  await expect(page.getByText('No attempts are left')).toBeVisible();
  await submitLogin(page, 'member-sms@orvexa.test');
  await expectFailure(page, '/login?lkMode=lk2');

  // Holds for one login. Try again sends the same entries once more, and this time the answer is
  // about the password.
  broker.controls.refuseLogin(ResultCode.ERR_TIMEOUT);
  await submitLogin(page, TRADER, 'wrong');
  await button(page, 'Try again').click();
  await expectFailure(page, 'the password is wrong');

  // The reminder lies on another site, so the route answers in its place.
  await page.route('**/remind', (route) => route.fulfill({ body: 'Reminder' }));
  await page.getByRole('status').getByRole('button', { name: 'Forgot your password?' }).click();
  await expect(page).toHaveURL('https://www.orvexa.example/remind');
});

test('a login leads on, also from an address that is none for this client', async ({ page, broker }) => {
  const { position } = await idsAt(broker.controls);
  // The denial is no error code: it travels as authResult inside a regular response, which
  // failNext gets below together with the code 0.
  const denied = fill(AuthorizeResponse, { authResult: AuthResult.AccessDenied });
  // The second address would lead back to the login itself. After each of the three, a client has
  // to end on the home address.
  for (const address of [
    '/accounts/transactions',
    '/login?redirectURL=%2Flogin',
    '/login?redirectURL=(x:y)',
  ]) {
    await page.goto(address);
    await expect(button(page, 'Log in')).toBeVisible();
    broker.controls.failNext(AUTHORIZE, 0, denied.backingObject ?? {});
    await submitLogin(page);
    await expectFailure(page, "This account can't log in here.");
    await submitLogin(page);
    await expectHomeAddress(page);
    await logOut(page);
  }
  // the login is no place to go back to
  await page.goto(`/positions/deal/${position}`);
  await submitLogin(page);
  // The deal was opened directly by its address, so the way back has to lead to the list it
  // belongs to.
  await page.locator('kx-back-button', { hasText: 'Positions' }).click();
  await expect(page).toHaveURL(/\/portfolio\/positions/);
});

test('who goes on as a guest is one, whatever becomes of the login under way', async ({ page, broker }) => {
  await page.goto('/login');
  // One login would go through, the other would ask for a code. Neither may take effect after the
  // guest has gone on, hence the checks for a token and for a dialog.
  for (const email of [TRADER, 'sms@orvexa.test']) {
    await expect(button(page, 'Continue as a guest')).toBeVisible();
    // A new list for each client, so that the logins of the round before don't count.
    const logins = requestsOf(page, AUTHORIZE);
    broker.controls.holdAnswers();
    await submitLogin(page, email);
    await button(page, 'Continue as a guest').click();
    await expectHomeAddress(page);
    broker.controls.releaseAnswers();
    await cutLine(page, broker);
    await expect.poll(() => logins).toHaveLength(1);
    expect(await stored(page, 'app_token')).toBeNull();
    await expect(dialog(page)).toHaveCount(0);
    await page.goBack();
  }
});

test('tells a client of the personal area until when he is blocked', async ({ page }) => {
  await page.goto('/login?lkMode=lk2');
  // Attempts 1 and 2 need no captcha, 3 to 5 do. The fifth brings the time until which the client
  // is blocked, in place of the words about a wrong password.
  for (let attempt = 1; attempt <= 5; attempt++) {
    // the banner of the attempt before has the same words
    const answer = page.waitForResponse('**/profile/authorize');
    // The wait for the answer is set up before this, since one begun later could miss it.
    await submitLogin(page, 'member@orvexa.test', 'wrong');
    await answer;
    if (attempt > 2) await solveCaptcha(page);
    await expect(button(page, 'Log in')).toBeEnabled();
    await expect(page.getByRole('alert')).toContainText([
      attempt < 5 ? 'Wrong e-mail address or password' : /after \d\d:\d\d:\d{4} - \d\d:\d\d/,
    ]);
  }
  await button(page, 'Forgot your password?').click();
  await expect(page).toHaveURL(/\/forgot/);
});

test('a login that the personal area breaks off leaves nothing of the client', async ({ page }) => {
  await page.goto('/login?lkMode=lk2');
  // Aborted once, so the first login fails on its second leg and the next one goes through.
  await page.route('**/authorize_external', (route) => route.abort(), { times: 1 });
  await submitLogin(page, 'member@orvexa.test');
  await expect(button(page, 'Log in')).toBeEnabled();
  await expect(page.getByRole('alert').first()).toBeVisible();
  // The token may be there for a moment before it is cleared, hence the poll.
  await expect.poll(() => stored(page, 'app_lk2_bearer_token')).toBeNull();
  await submitLogin(page, 'member@orvexa.test');
  await expectHomeAddress(page);
});

test('takes a client back from the member area', async ({ page }) => {
  const land = (query: string) => page.goto(`/lk-redirect?${query}`);
  const account = () => stored(page, 'app_current_account');
  // An account that is no number doesn't keep anybody from the home address.
  await land('account=abc');
  await expectHomeAddress(page);
  await logIn(page, TRADER, `/lk-redirect?login=${TRADER}&account=70002`);
  await expect.poll(account).toBe('70002');

  await land(`login=${TRADER}&account=70003`);
  await expectHomeAddress(page);
  await expect.poll(account).toBe('70003');
  // Upper and lower case make no difference to whose address it is, so the client stays logged in.
  // Account 7 is not taken, and 70003 remains.
  await land(`login=${TRADER.toUpperCase()}&account=7`);
  await expectHomeAddress(page);
  await expect.poll(account).toBe('70003');

  // The address of another client ends the session: the token goes, and the login opens with that
  // address filled in.
  await land('login=sms@orvexa.test');
  await expect(page.getByLabel('E-mail')).toHaveValue('sms@orvexa.test');
  await expect.poll(() => stored(page, 'app_token')).toBeNull();
  await button(page, 'Continue as a guest').click();
  await expectHomeAddress(page);
});
