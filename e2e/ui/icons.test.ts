import { existsSync } from 'node:fs';
import { commonIcons } from '../../src/app/core/common-icons';
import { expect, test } from '../support/fixtures';

test('every common picture has its file', () => {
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
    const icons = paths.map(() => Object.assign(document.createElement('ion-icon'), { className: 'tried' }));
    icons.forEach((icon, i) => icon.setAttribute('src', paths[i]!));
    document.body.append(...icons);
  }, shown);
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
