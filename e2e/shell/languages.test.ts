/*
 * Checks how the app looks and reads in languages other than English. A language comes from the
 * menu, from the stored app_locale or from the browser's locale, and each of these ways has a
 * test. Many expected words are taken from the translation tables through textsOf. The rest is
 * measured on the page: widths for names that might be cut, and the left edge of each letter for
 * the reading direction.
 */
import type { Locator, Page } from '@playwright/test';
import { textsOf } from '../../tools/texts/translations';
import { expect, test } from '../support/fixtures';
import { logIn, logInMember } from '../support/session';
import { store } from '../support/storage';

const english = textsOf('en');
const german = textsOf('de');
const germanTexts = new Set(Object.values(german));

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click();

/** The app's English texts among what the page shows or tells a screen reader, unless German has them too. */
async function englishOn(page: Page) {
  // Compares whole texts, so an English word counts only when it fills an element or a label by
  // itself.
  const shown = await page.evaluate(() =>
    [...document.querySelectorAll('body *')].flatMap((element) => [
      element.getAttribute('aria-label'),
      element.textContent.trim(),
    ]),
  );
  return Object.values(english).filter((text) => !germanTexts.has(text) && shown.includes(text));
}

test('every text follows the language, which is there from the first screen of the next start', async ({
  page,
}) => {
  await logIn(page);
  await press(page, 'More');
  await press(page, 'Language');
  await press(page, 'Deutsch');
  await expect(page.locator('html')).toHaveAttribute('lang', 'de');
  await expect.poll(() => englishOn(page)).toEqual([]);

  const files: string[] = [];
  // Keeps the word after i18n/, such as de of i18n/de.json. Listening starts after German was
  // chosen, so only the requests of the next start are noted.
  page.on('request', (request) => files.push(...(/(?<=i18n\/)\w+/.exec(request.url()) ?? [])));
  // without a server no login restores the language
  await page.routeWebSocket(/./, () => undefined);
  await page.addInitScript(() =>
    new MutationObserver((_, observer) => {
      // The script runs before the document has any content, so it waits for ion-app and keeps the
      // language of that moment. Once disconnected, it can't overwrite it with a later one.
      if (!document.querySelector('ion-app')) return;
      sessionStorage.setItem('first language', document.documentElement.lang);
      observer.disconnect();
    }).observe(document, { childList: true, subtree: true }),
  );
  await page.reload();
  await expect(page.getByText(german['utils.establishing.connection']!)).toBeVisible();
  expect(await page.evaluate(() => sessionStorage.getItem('first language'))).toBe('de');
  expect(await englishOn(page)).toEqual([]);
  // The files may be asked for in either order, but each only once.
  expect(files.sort()).toEqual(['de', 'en']);
});

test('five tabs keep their names whole in Russian and in large letters', async ({ page }) => {
  await logInMember(page);
  await store(page, { app_locale: 'ru' });
  await page.setViewportSize({ width: 360, height: 640 });
  await page.goto('/verification-steps');
  const tabs = page.locator('kx-menu-toolbar span');
  // Waits for the Russian names, so that the widths below aren't taken from other texts.
  await expect(tabs).toContainText(['Главная', 'Портфель', 'Копитрейд', 'Верификация', 'Ещё']);
  await page.addStyleTag({ content: ':root { font-size: 150% }' });
  const cut = await tabs.evaluateAll((names) =>
    names.filter(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth).map((name) => name.textContent),
  );
  expect(cut).toEqual([]);
});

test.describe('a browser in Norwegian', () => {
  test.use({ locale: 'nb-NO' });

  test('starts in English when its own texts do not come, until they do', async ({ page }) => {
    await page.clock.install();
    await page.route('**/i18n/no.json*', (route) => route.abort());
    // The wait is set up together with the visit, as the request may go out before goto is done.
    await Promise.all([page.waitForRequest('**/i18n/no.json*'), page.goto('/login')]);
    await expect(page.getByRole('heading', { name: 'Log in to Orvexa' })).toBeVisible();
    await page.unroute('**/i18n/no.json*');
    // Twenty seconds on the page's clock bring the next attempt, which now gets through.
    await page.clock.runFor('00:20');
    await expect(page.getByRole('heading', { name: textsOf('no')['components.login.Title']! })).toBeVisible();
  });
});

/** What an element shows, without blanks, letter by letter from the left edge. */
const fromLeft = (element: Locator) =>
  element.evaluate((place) => {
    const texts = document.createTreeWalker(place, NodeFilter.SHOW_TEXT);
    const letters: { letter: string; x: number }[] = [];
    const range = new Range();
    for (let text = texts.nextNode(); text; text = texts.nextNode()) {
      // One range is moved over the letters in turn. Blanks and format characters, such as
      // direction marks, are left out because nobody sees them as letters.
      [...text.textContent!].forEach((letter, at) => {
        range.setStart(text, at);
        range.setEnd(text, at + 1);
        if (!/[\s\p{Cf}]/u.test(letter)) letters.push({ letter, x: range.getBoundingClientRect().x });
      });
    }
    return letters.sort((one, other) => one.x - other.x).map(({ letter }) => letter);
  });

test('an Arabic sentence reads from the right, a figure in it from the left', async ({ page }) => {
  await logIn(page);
  await store(page, { app_locale: 'ar' });
  await page.goto('/orders/order?symbol=EURUSD');
  const volume = page.getByRole('textbox').first();
  await expect(volume).toHaveValue('1000');
  await volume.fill('10');
  await volume.blur();

  // The entered 10 is below the least volume, 1000. Read from the right, the sentence ends at the
  // left edge, so from the left come the full stop, then 1000 in its own order, then the words
  // backwards.
  const words = textsOf('ar')['orders.validations.volumemin']!.split('{{0}}')[0]!;
  expect(await fromLeft(page.getByText(words))).toEqual([
    ...'.1000',
    ...[...words.replaceAll(' ', '')].reverse(),
  ]);
  await expect(page.locator('body')).toHaveCSS('direction', 'ltr');

  await page.goto('/portfolio');
  const account = page.getByRole('heading', { name: 'USD' });
  expect((await fromLeft(account)).join('')).toMatch(/^#\d{5},USD/);
});
