/*
 * Takes a member's picture through both of its sources, the file chooser of a browser and the
 * Camera plugin of a simulated phone. The page itself draws a blank PNG, which is handed over as a
 * file or as the plugin's answer. The first test is one chain: the address read after the first
 * upload is the yardstick for the failed save, the reload and the later login, so its steps can't
 * change places.
 */
import { createHash } from 'node:crypto';
import { writeFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { usedPhone } from '../platform/used-phone';
import { button, expect, test } from '../support/fixtures';
import { logIn, logInMember, submitLogin } from '../support/session';
import { stored } from '../support/storage';
import { openGeneral, openProfile, pictures, row } from './screens';

const LIMIT = 2_097_152;

const draw = (page: Page, width: number, height: number) =>
  page.evaluate((size) => Object.assign(document.createElement('canvas'), size).toDataURL().split(',')[1]!, {
    width,
    height,
  });

/** What follows the end of a picture in its file does it no harm. */
async function choose(page: Page, base64: string, bytes = 1000, name = 'me.png') {
  const file = test.info().outputPath(name);
  // The second argument is the length of the whole file, not of the padding: Buffer.concat fills
  // up to it with zeros, or cuts off what goes beyond.
  await writeFile(file, Buffer.concat([Buffer.from(base64, 'base64')], bytes));
  // Listening starts before the click, or the event could pass unheard.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Change picture').click();
  await (await chooser).setFiles(file);
}

async function expectWarning(page: Page, text: string) {
  await expect(page.locator('kx-modal-information')).toContainText(text);
  await button(page, 'Close').click();
  await expect(page.locator('kx-modal-information')).toHaveCount(0);
}

/**
 * Without an entry the list is empty. Otherwise the keys keep the order in which they were added,
 * and toEqual compares that order too.
 */
const storedKeys = async (page: Page) => Object.keys(JSON.parse((await stored(page, 'app_avatar')) ?? '{}'));

test("a file becomes the picture of its client, and nobody else's", async ({ page }) => {
  await logInMember(page);
  await openGeneral(page);
  const photo = await draw(page, 2000, 1000);
  await choose(page, photo, LIMIT);
  // 2000 × 1000 becomes 512 × 256: the longer side comes down to 512 and the ratio of 2 to 1
  // stays.
  await expect(pictures(page)).toHaveJSProperty('naturalWidth', 512);
  await expect(pictures(page)).toHaveJSProperty('naturalHeight', 256);
  const picture = (await pictures(page).getAttribute('src'))!;
  const digest = createHash('sha256')
    .update((await stored(page, 'app_token'))!)
    .digest('hex');
  expect(await storedKeys(page)).toEqual([expect.stringMatching(/^[0-9a-f]{24}$/), digest]);

  // A file of exactly LIMIT bytes was accepted above, so this is the smallest one to be refused.
  await choose(page, photo, LIMIT + 1);
  await expectWarning(page, 'too large');
  await choose(page, photo, 1000, 'me.gif');
  await expectWarning(page, 'JPEG or PNG');
  // The name ends in .png by default, so here it is the contents that are refused.
  await choose(page, 'bm90aGluZw==');
  await expectWarning(page, 'JPEG or PNG');
  // Holds for this document only: the reload below brings the real setItem back.
  await page.evaluate(() => {
    Storage.prototype.setItem = () => {
      throw new DOMException('', 'QuotaExceededError');
    };
  });
  await choose(page, await draw(page, 10, 10));
  await expectWarning(page, 'could not be saved');
  await expect(pictures(page)).toHaveAttribute('src', picture);

  await page.reload();
  await expect(pictures(page)).toHaveAttribute('src', picture);
  await row(page, 'Log out').click();
  await expect.poll(() => storedKeys(page)).toHaveLength(1);
  await submitLogin(page, 'funds@orvexa.test');
  await openGeneral(page);
  await expect(page.locator('kx-general-settings kx-user-profile-card')).toContainText('Frida');
  await expect(pictures(page)).toHaveAttribute('src', /^blob:/);
  await row(page, 'Log out').click();
  await submitLogin(page, 'member@orvexa.test');
  await expect(page.locator('kx-account-profile-header img')).toHaveAttribute('src', picture);
});

test('on a phone the picture comes from what is allowed, through a pause', async ({ page }) => {
  // The plugin's answers read this variable when they are called, so a later assignment changes
  // what the phone allows.
  let permissions = { camera: 'denied', photos: 'denied' };
  const base64String = await draw(page, 12, 12);
  const phone = await usedPhone(page, {
    Camera: {
      checkPermissions: () => permissions,
      requestPermissions: () => permissions,
      getPhoto: async () => {
        await phone.pauseAndResume();
        return { format: 'png', base64String };
      },
    },
  });
  await logIn(page);
  await openProfile(page);
  await button(page, 'Change picture').click();
  await button(page, 'Open settings').click();
  await expect.poll(() => phone.callsOf('NativeSettings.open')).toHaveLength(1);

  permissions = { camera: 'denied', photos: 'granted' };
  await button(page, 'Change picture').click();
  await expect(pictures(page)).toHaveAttribute('src', `data:image/png;base64,${base64String}`);
  // One call in all: no photo was asked for while both permissions were denied.
  expect(phone.callsOf('Camera.getPhoto')).toMatchObject([{ source: 'PHOTOS' }]);
  await page.reload();
  await expect(pictures(page)).toHaveJSProperty('naturalWidth', 12);
});
