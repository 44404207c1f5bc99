/*
 * Checks the general and the profile screen against a broker whose answers can be refused, held
 * back or cut off. requestsOf gives a list that keeps growing while the page runs; the tests empty
 * it before a step and then count what that step has sent. The switches are judged by where they
 * come to rest, after a refusal, a lost answer, a change made on another device or a return from
 * the phone's settings. The order matters throughout, because a prepared failure hits the next
 * request of its kind.
 */
import { firstValueFrom as one } from 'rxjs';
import { fill } from '@core/codec/record';
import { ResultCode } from '@core/errors/result-code';
import { User } from '@sdk/users/user';
import { usedPhone } from '../platform/used-phone';
import { expectNoBarrier } from '../support/barriers';
import { button, expect, test } from '../support/fixtures';
import { requestsOf } from '../support/requests';
import { logIn } from '../support/session';
import { stored } from '../support/storage';
import { openBooks } from '../support/books';
import { GENERAL, PROFILE, back, expectSettled, openGeneral, openProfile, row, toggle } from './screens';

const STATISTICS = 2007;
const USER_UPDATE = 1011;
const MEMBER_LINK = 1211;

test('the general screen, its figures and where its menu leads', async ({ page, broker }) => {
  const statistics = requestsOf(page, STATISTICS);
  await logIn(page);
  // This client has no authenticator, so the address of its codes ends at the general screen.
  await page.goto(`${GENERAL}/otp`);
  await expect(page).toHaveURL(GENERAL);
  await expect(page.locator('kx-user-profile-card')).toHaveText(/Alexandra Bergström\s*Orvexa Belize/);
  await expect(page.locator('kx-account-card')).toContainText('Main account');
  // A list compares number and order as well, so a sixth row would fail here too.
  await expect(page.locator('kx-menu-row')).toHaveText([
    'Manage accounts',
    'Profile and security',
    'Verification',
    'Information',
    'Log out',
  ]);
  await expectNoBarrier(page, 'general settings');

  for (const item of ['Manage accounts', 'Profile and security']) {
    await row(page, item).click();
    await expect(page).toHaveURL(/from=member-area/);
    await back(page).getByText('Member area').click();
  }
  // Refused for the opening of the screen only: all five links are there nevertheless, and the
  // click on "Member area" further down gets its address.
  broker.controls.failNext(MEMBER_LINK, ResultCode.ERR_ACCESS_DENIED);
  await row(page, 'Information').click();
  const links = ['Member area', 'Website', 'Company news', 'About us', 'Client agreement'];
  await expect(page.locator('kx-info-settings kx-menu-row')).toHaveText(links);
  const memberArea = page.waitForRequest(/member\?sid/);
  // the page stays where it is
  await page.route(/member\?sid/, (route) => route.fulfill({ status: 204 }), { times: 1 });
  await page.locator('kx-menu-row', { hasText: 'Member area' }).click();
  await memberArea;

  // the toast follows the answer to a later request: a second one for the figures would have gone out by then
  statistics.length = 0;
  await back(page).click();
  await expect.poll(() => statistics).toHaveLength(1);
  broker.controls.failNext(MEMBER_LINK, ResultCode.ERR_ACCESS_DENIED);
  await row(page, 'Verification').click();
  await expect(page.locator('kx-toast')).toContainText('The member area could not be opened');
  expect(statistics).toHaveLength(1);
  // splice empties the list as it takes the request out. What the poll finds after the cut is
  // therefore a new request with the same contents.
  const [own] = statistics.splice(0);
  broker.controls.cut();
  await expect.poll(() => statistics).toContainEqual(own);

  await page.setViewportSize({ width: 320, height: 480 });
  const smallCard = page.locator('kx-header kx-profile-picture');
  // The small card appears beyond 110 pixels: at 111 the expected count is 1, at 110 it is 0. The
  // low window set above gives the page something to scroll.
  for (const top of [111, 110]) {
    await page.locator('main').evaluate((main, top) => main.scrollTo({ top }), top);
    await expect(smallCard).toHaveCount(top - 110);
  }
  await back(page).getByText('Home').click();
  await openProfile(page);
  await expect(page.locator('ion-toggle')).toHaveCount(1);
  await expectNoBarrier(page, 'profile');
  await button(page, 'Change phone number').click();
  await expect(page.getByText('Here would stand the page /profile/security')).toBeVisible();
});

test('remember me: refused, lost, off and on, here and on another device', async ({ page, broker }) => {
  const updates = requestsOf(page, USER_UPDATE);
  const name = 'Remember me';
  await logIn(page);
  await openProfile(page);
  await expectSettled(page, name, true);
  const token = await stored(page, 'app_token');

  updates.length = 0;
  broker.controls.failNext(USER_UPDATE, ResultCode.ERR_ACCESS_DENIED);
  // With the answer held back, the switch can be seen in its new position before the refusal turns
  // it back.
  broker.controls.holdAnswers();
  await toggle(page, name).click();
  await expect(toggle(page, name)).not.toBeChecked();
  // A dispatched event skips Playwright's wait for an enabled element, so it hits the switch while
  // it is still waiting. It must not send a second update.
  await toggle(page, name).dispatchEvent('click');
  await expect.poll(() => updates).toHaveLength(1);
  broker.controls.releaseAnswers();
  await expectSettled(page, name, true);
  // The count is taken after the answer, so a late second update would show, and the refusal has
  // left the token as it was.
  expect([updates.length, await stored(page, 'app_token')]).toEqual([1, token]);

  // the server takes this one, and its answer is lost
  broker.controls.cutAt(USER_UPDATE);
  await toggle(page, name).click();
  await expect.poll(() => updates).toHaveLength(2);
  // Off is right although no answer came, for the server has taken the change. The stored token
  // has to go as well.
  await expectSettled(page, name, false);
  await expect.poll(() => stored(page, 'app_token')).toBeNull();

  await toggle(page, name).click();
  await expectSettled(page, name, true);
  await page.reload();
  await expectSettled(page, name, true);

  const elsewhere = await openBooks(broker.controls);
  const { id } = await one(elsewhere.users.userGet({ login: elsewhere.account().login }));
  // The update carries nothing but the id and the one setting. No reload comes before the check,
  // so the open page must learn of the change by itself.
  const switchElsewhere = async (rememberMe: boolean) => {
    await one(elsewhere.users.userUpdate(fill(User, { id, rememberMe })));
    await expectSettled(page, name, rememberMe);
  };
  await switchElsewhere(false);
  // Switched off elsewhere, the setting doesn't end the session here: the reload still finds the
  // client logged in.
  await page.reload();
  await expectSettled(page, name, false);
  await switchElsewhere(true);

  await toggle(page, name).click();
  await expectSettled(page, name, false);
  await expect.poll(() => stored(page, 'app_token')).toBeNull();
  // Turns the switch on here, but brings no token back to this device. The reload at the end
  // therefore leads to the login although the switch stands on.
  await switchElsewhere(true);
  elsewhere.close();
  // Drops the updates of the steps before, so that the poll below waits for this click alone.
  updates.length = 0;
  broker.controls.failNext(USER_UPDATE, ResultCode.ERR_ACCESS_DENIED);
  await toggle(page, name).click();
  await expect.poll(() => updates).toHaveLength(1);
  await expectSettled(page, name, true);
  await page.reload();
  await expect(page).toHaveURL(/\/login\?redirectURL=%2Fmember-area%2Fsettings/);
});

test('on a phone: the push row, the back button, and a session that ends', async ({ page, broker }) => {
  // Read anew at each call of checkPermissions, so assigning to it is like changing the permission
  // in the phone's settings.
  let display = 'denied';
  const phone = await usedPhone(page, { LocalNotifications: { checkPermissions: () => ({ display }) } });
  const name = 'Push notifications';
  await logIn(page);
  await openProfile(page);
  await expectSettled(page, name, false);
  await toggle(page, name).click();
  await expect.poll(() => phone.callsOf('NativeSettings.open')).toHaveLength(1);
  // Coming back without having allowed anything leaves the switch off.
  await phone.pauseAndResume();
  await expectSettled(page, name, false);
  display = 'granted';
  // The new permission is noticed on the return to the app. The switch is then on and locked.
  await phone.pauseAndResume();
  await expect(toggle(page, name)).toBeChecked();
  await expect(toggle(page, name)).toBeDisabled();

  await button(page, 'Change name').click();
  // The page opens in the phone's browser, once, while the app stays on the profile.
  await expect.poll(() => phone.callsOf('Browser.open')).toEqual([{ url: expect.stringMatching(/verif/) }]);
  await expect(page).toHaveURL(new RegExp(PROFILE));
  await phone.pressBack();
  await expect(page).toHaveURL('/more');

  await openGeneral(page);
  await expect(row(page, 'Log out')).toBeVisible();
  // Nothing is clicked after this: the end of the session alone has to lead to the login.
  broker.controls.endSession('trader@orvexa.test');
  await expect(page).toHaveURL(/\/login/);
});
