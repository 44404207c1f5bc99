/*
 * Checks when the app offers or demands an update, with versions given by the broker or by a faked
 * store plugin. A mandatory dialog must outlast navigation and return on resuming, while an
 * optional one stays away for some days after it was declined. Time is moved by fixing the page's
 * clock, and a pause and resume then makes the app check again. The number of checks is counted in
 * the log, to know that one has happened before a dialog's absence is asserted.
 */
import { expect, test } from '../support/fixtures';
import { deployWith } from '../support/outside';
import { stored } from '../support/storage';
import { logOf, usedPhone } from './used-phone';

const DAY = 86_400_000;
const checks = (log: string[]) => log.filter((line) => line.includes('App Update Check, ')).length;

test('a mandatory update survives the back button, a push and a link, and comes again', async ({
  page,
  broker,
}) => {
  broker.controls.setVersions({ 'min-version': { ios: '4.10.0', android: '1.0.0' } });
  let isStoreThere = false;
  // Reads the flag at each call, so the first press of the button fails and the one after the flag
  // is set succeeds.
  const openAppStore = () => (isStoreThere ? undefined : Promise.reject(new Error('no store')));
  await deployWith(page, { attribution: { appID: '123', devKey: '' } });
  const phone = await usedPhone(page, { AppUpdate: { openAppStore } }, 'ios');
  await page.goto('/home');
  const dialog = page.locator('#mandatory-upgrade-modal');
  await expect(dialog.getByRole('heading', { name: 'Update to go on' })).toBeVisible();
  await expect(dialog.getByRole('button')).toHaveAccessibleName('Update');

  await phone.pressBack();
  await page.keyboard.press('Escape');
  // The screens change underneath, and the dialog is still there for the click further down.
  await phone.tapPush({ type: 'dividends' });
  await expect(page).toHaveURL(/dividends/);
  await phone.openLink('https://app.orvexa.example/deep/login');
  await expect(page).toHaveURL(/login/);
  await phone.pauseAndResume();

  await dialog.getByRole('button').click();
  await expect(dialog.getByRole('alert')).toContainText('could not be opened');
  isStoreThere = true;
  await dialog.getByRole('button').click();
  await expect(dialog).toHaveCount(0);
  // The failed attempt is recorded too, hence two equal calls, with the id from the deployed
  // attribution settings.
  expect(phone.callsOf('AppUpdate.openAppStore')).toEqual([{ appId: '123' }, { appId: '123' }]);
  await phone.pauseAndResume();
  await expect(dialog).toBeVisible();
});

test('an optional update comes once in three days', async ({ page, broker }) => {
  // The parts have to be compared as numbers: as text, 4.10.0 would sort before 4.9.9 and no
  // update would be offered.
  broker.controls.setVersions({ 'test-info': { currentVersion: '4.9.9', availableVersion: '4.10.0' } });
  const phone = await usedPhone(page, {}, 'ios');
  const log = logOf(page);
  await page.goto('/home');
  const dialog = page.locator('#optional-upgrade-modal');
  await dialog.getByRole('button', { name: 'Not now' }).click();
  await expect(dialog).toHaveCount(0);
  const checkedAt = await stored(page, 'app_update_ntf_time');

  // Two days are within the three, so a check happens but no dialog, and the stored time stays.
  // The 4 days below count from the real time again, not from this one.
  await page.clock.setFixedTime(Date.now() + 2 * DAY);
  await phone.pauseAndResume();
  // the two of the start, and now only that against the cut-off
  await expect.poll(() => checks(log)).toBe(3);
  expect(await stored(page, 'app_update_ntf_time')).toBe(checkedAt);
  await expect(dialog).toHaveCount(0);

  await page.clock.setFixedTime(Date.now() + 4 * DAY);
  await phone.pauseAndResume();
  await expect(dialog).toBeVisible();
});

test('a store that can’t be read locks nobody out, and Android’s needs to name no version', async ({
  page,
  broker,
}) => {
  broker.controls.setVersions({ 'min-version': { android: '4.0.0' } });
  await deployWith(page, { production: true });
  let answer = (): unknown => Promise.reject(new Error('no store'));
  const phone = await usedPhone(page, {
    AppUpdate: { getAppUpdateInfo: () => answer() },
    Device: {
      // The country DE that the store is asked for below is the region of the tag en-DE.
      getId: () => ({ identifier: 'phone' }),
      getInfo: () => ({ osVersion: '15' }),
      getLanguageCode: () => ({ value: 'en' }),
      getLanguageTag: () => ({ value: 'en-DE' }),
    },
  });
  const log = logOf(page);
  await page.goto('/home');
  await expect.poll(() => checks(log)).toBe(2);

  // a mandatory dialog would keep this one away
  answer = () => ({ currentVersionName: '4.8.3', updateAvailability: 2 });
  // Four days on, an optional offer is due again. The store now answers with 4.8.3, which is above
  // the minimum of 4.0.0.
  await page.clock.setFixedTime(Date.now() + 4 * DAY);
  await phone.pauseAndResume();
  await expect(page.locator('#optional-upgrade-modal')).toBeVisible();
  await expect(page.locator('#mandatory-upgrade-modal')).toHaveCount(0);
  expect(phone.callsOf('AppUpdate.getAppUpdateInfo')).toContainEqual({ country: 'DE' });
  // Even with production set, the phone registers no service worker.
  expect(await page.evaluate(() => navigator.serviceWorker.getRegistrations())).toEqual([]);
});
