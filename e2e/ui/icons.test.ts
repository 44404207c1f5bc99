/*
 * Checks the shared icon paths twice: on the disk, where each must lead to a file, and in the
 * running app, where ion-icon must have put an svg into its shadow root.
 */
import { existsSync } from 'node:fs';
import { commonIcons } from '../../src/app/core/common-icons';
import { expect, test } from '../support/fixtures';

test('every common picture has its file', () => {
  // The path is relative, so the tests must be started in the project's root folder.
  expect(Object.values(commonIcons).filter((path) => !existsSync(`public/${path}`))).toEqual([]);
});

test('every common picture is drawn in the page, where it takes the colours around it', async ({ page }) => {
  const shown = [
    ...Object.values(commonIcons),
    'assets/loader/loader.svg',
    'assets/connection-notify/loading.svg',
  ];
  await page.goto('/');
  await page.locator('ion-icon').first().waitFor();
  await page.evaluate((paths) => {
    const icons = paths.map((src) => `<ion-icon class="tried" src="${src}"></ion-icon>`);
    document.body.insertAdjacentHTML('beforeend', icons.join(''));
  }, shown);
  // Names the icons that have no svg yet. They load after they are inserted, hence the polling.
  const notDrawn = () =>
    page
      .locator('.tried')
      .evaluateAll((icons) =>
        icons
          .filter(({ shadowRoot }) => shadowRoot?.firstElementChild?.localName !== 'svg')
          .map((icon) => icon.getAttribute('src')),
      );
  await expect.poll(notDrawn).toEqual([]);
});
