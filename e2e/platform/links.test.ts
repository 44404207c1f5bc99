/*
 * Hands links to the app through a faked phone shell and checks which screen they end on. Most
 * tests take a phone that has already seen the introduction, load a page, and then emit the event
 * with which the system delivers a link. They differ in what stands in the way at that moment: a
 * page still loading, a missing network, the introduction, or the offer of an update. One test is
 * about the iPhone's keyboard instead.
 */
import { expect, test } from '../support/fixtures';
import { deployWith, firebaseKeys, remoteSettings } from '../support/outside';
import { onPhone } from '../support/phone';
import { logIn } from '../support/session';
import { store } from '../support/storage';
import { logOf, usedPhone } from './used-phone';

const SITE = 'https://app.orvexa.example';

test('a link opens its screen, reports its campaign, and ends at home when it is nonsense', async ({
  page,
}) => {
  await remoteSettings(page, {});
  await deployWith(page, { analytics: firebaseKeys });
  const phone = await usedPhone(page);
  const log = logOf(page);
  // Waiting for the commit alone returns before the page has loaded, so the link comes in while
  // the app is still starting.
  await page.goto('/', { waitUntil: 'commit' });
  await phone.openLink(
    `${SITE}/deep/chart/view?utm_source=mail&utm_medium=letter&utm_campaign=spring&other=1`,
  );
  await expect(page).toHaveURL(/\/chart\/view\?utm_source/);
  // a query may be the secret of a link from an e-mail
  expect(log.filter((line) => line.includes('Deep Link'))).toEqual([
    `INFO: Deep Link as Routed Navigation: ${SITE}/deep/chart/view`,
  ]);
  // The link carries no utm_content and the parameter other=1 besides. The event must still have
  // utm_content_first, and must not have other, since the whole object is compared.
  const params = {
    utm_content_first: 'content',
    utm_source: 'mail',
    utm_medium: 'letter',
    utm_campaign: 'spring',
  };
  await expect
    .poll(() => phone.callsOf('FirebaseAnalytics.logEvent'))
    .toContainEqual({ name: 'marketing', params });

  for (const nonsense of [
    `${SITE}/deep/no/such/screen`,
    'https://elsewhere.example/login',
    'javascript:alert(1)',
  ]) {
    // Each round goes to the login first. Without that, the second and third nonsense would find
    // the page at /home already and pass without doing anything.
    await phone.openLink(`${SITE}/deep/more/deep/login`);
    await expect(page).toHaveURL(/\/login$/);
    await phone.openLink(nonsense);
    await expect(page).toHaveURL(/\/home$/);
  }
});

test('a link that starts the app without a network outlasts that', async ({ page }) => {
  let connected = false;
  const status = () => ({ connected, connectionType: 'wifi' });
  const phone = await usedPhone(page, { Network: { getStatus: status } });
  await page.goto('/');
  await expect(page.locator('kx-connection-down')).toBeVisible();
  await phone.openLink(`${SITE}/deep/login`);
  // Set before the event is emitted, because status() reads the variable at the moment of the
  // call, for the event's payload as well as for getStatus.
  connected = true;
  await phone.emit('Network', 'networkStatusChange', status());
  await expect(page.getByLabel('E-mail')).toBeVisible({ timeout: 15_000 });
});

test('a field that is typed into stays above an iPhone’s keyboard, which comes before the page shrinks', async ({
  page,
}) => {
  const phone = await usedPhone(page, {}, 'ios');
  await page.goto('/login?lkMode=lk2');
  const password = page.getByLabel('Password', { exact: true });
  await password.click();
  await phone.emit('Keyboard', 'keyboardDidShow', { keyboardHeight: 300 });
  // Keeps the order of an iPhone: the keyboard reports its 300 pixels first, and the page gets
  // smaller only afterwards. The field must then lie wholly within the remaining 200.
  await page.waitForTimeout(200);
  await page.setViewportSize({ width: 375, height: 200 });
  await expect(password).toBeInViewport({ ratio: 1 });
});

test('a link that starts a new installation waits for the introduction', async ({ page }) => {
  // Not usedPhone, which would store the flag that the introduction has been seen. Its openLink is
  // missing here too, so the event is emitted by hand.
  const phone = await onPhone(page, {}, 'ios');
  await page.goto('/');
  const introduction = page.locator('kx-onboarding');
  await expect(introduction).toBeVisible();
  await phone.emit('App', 'appUrlOpen', { url: `${SITE}/deep/login` });
  await introduction.locator('section').last().scrollIntoViewIfNeeded();
  await introduction.getByRole('button', { name: 'Get started' }).click();
  await expect(page.getByLabel('E-mail')).toBeVisible();
  await expect.poll(() => phone.callsOf('Keyboard.setScroll')).toEqual([{ isDisabled: true }]);
  await expect.poll(() => phone.callsOf('Keyboard.setAccessoryBarVisible')).toEqual([{ isVisible: false }]);
});

test('a link opens its screen whenever the offer of an update comes between', async ({ page, broker }) => {
  const phone = await usedPhone(page);
  await logIn(page);
  await store(page, { app_update_ntf_time: '0' });
  broker.controls.setVersions({ 'test-info': { currentVersion: '4.9.9', availableVersion: '4.10.0' } });
  // Three moments of the start, so that the link meets the update's offer at different stages.
  for (const delay of [400, 500, 600]) {
    await page.goto('/', { waitUntil: 'commit' });
    await page.waitForTimeout(delay);
    await phone.openLink(`${SITE}/deep/portfolio/orders`);
    await expect(page).toHaveURL(/\/portfolio\/orders$/);
  }
});
