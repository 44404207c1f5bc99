import type { Page } from '@playwright/test';
import { type Texts, textsOf } from '../../tools/texts/translations';
import { expect, test } from '../support/fixtures';
import { logIn } from '../support/session';
import { store } from '../support/storage';

const english = textsOf('en');
/** Made up, so that no text is the same as in English. */
const german = Object.fromEntries(Object.entries(english).map(([key, text]) => [key, `Ü ${text}`]));

const serve = (page: Page, language: string, json: Texts) =>
  page.route(`**/i18n/${language}.json*`, (route) => route.fulfill({ json }));

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click();

/** The app's English texts among what the page shows or tells a screen reader. */
async function englishOn(page: Page) {
  const shown = await page.evaluate(() =>
    [...document.querySelectorAll('body *')].flatMap((element) => [
      element.getAttribute('aria-label'),
      element.textContent.trim(),
    ]),
  );
  return Object.values(english).filter((text) => /[a-z]/.test(text) && shown.includes(text));
}

test('every text follows the language, which is there from the first screen of the next start', async ({
  page,
}) => {
  await serve(page, 'de', german);
  await logIn(page);
  await press(page, 'More');
  await press(page, 'Language');
  await press(page, 'Deutsch');
  await expect(page.locator('html')).toHaveAttribute('lang', 'de');
  await expect.poll(() => englishOn(page)).toEqual([]);

  const files: string[] = [];
  page.on('request', (request) => files.push(...(/(?<=i18n\/)\w+/.exec(request.url()) ?? [])));
  // without a server no login restores the language
  await page.routeWebSocket(/./, () => undefined);
  await page.addInitScript(() =>
    new MutationObserver((_, observer) => {
      if (!document.querySelector('ion-app')) return;
      sessionStorage.setItem('first language', document.documentElement.lang);
      observer.disconnect();
    }).observe(document, { childList: true, subtree: true }),
  );
  await page.reload();
  await expect(page.getByRole('img', { name: 'Ü Loading' })).toBeVisible();
  expect(await page.evaluate(() => sessionStorage.getItem('first language'))).toBe('de');
  expect(await englishOn(page)).toEqual([]);
  expect(files.sort()).toEqual(['de', 'en']);
});

test.describe('a browser in Norwegian', () => {
  test.use({ locale: 'nb-NO' });

  test('starts in English when its own texts do not come', async ({ page }) => {
    await page.route('**/i18n/no.json*', (route) => route.abort());
    await Promise.all([page.waitForRequest('**/i18n/no.json*'), page.goto('/login')]);
    await expect(page.getByRole('heading', { name: 'Log in to Orvexa' })).toBeVisible();
  });
});

test('an Arabic sentence reads from the right, a price in it from the left', async ({ page }) => {
  await serve(page, 'ar', { 'components.login.Title': 'EURUSD ربح −1.5 USD.' });
  await store(page, { app_locale: 'ar' });
  await page.goto('/login');
  const fromLeft = await page.getByRole('heading', { name: 'EURUSD' }).evaluate((heading) => {
    const text = heading.firstChild!;
    const range = new Range();
    return [...text.textContent!]
      .map((letter, place) => {
        range.setStart(text, place);
        range.setEnd(text, place + 1);
        return { letter, x: range.getBoundingClientRect().x };
      })
      .filter(({ letter }) => !/[\s\p{Cf}]/u.test(letter))
      .sort((one, other) => one.x - other.x)
      .map(({ letter }) => letter);
  });
  expect(fromLeft).toEqual([...'.−1.5USD', ...[...'ربح'].reverse(), ...'EURUSD']);
  await expect(page.locator('body')).toHaveCSS('direction', 'ltr');
});
