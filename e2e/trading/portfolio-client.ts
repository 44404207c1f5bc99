import type { Locator, Page } from '@playwright/test';
import type { Backing } from '@core/codec/backing';
import { button, expect, test as base } from '../support/fixtures';
import { type SentRequest, hearRequests } from '../support/requests';
import { submitLogin, TRADER } from '../support/session';
import { storeNow } from '../support/storage';
import { openBooks } from '../support/books';

export { expect };

export const test = base.extend<{
  books: Awaited<ReturnType<typeof openBooks>>;
  /** The fields of the requests of one command that the page has sent. */
  sent: (command: { id: number }) => Backing[];
}>({
  books: async ({ broker }, use) => {
    const books = await openBooks(broker.controls);
    await use(books);
    books.close();
  },
  sent: async ({ page }, use) => {
    const requests: SentRequest[] = [];
    hearRequests(page, (request) => void requests.push(request));
    await use(({ id }) => requests.filter(({ m }) => m === id).map(({ f }) => f));
  },
});

/** Comes to the address by way of the login. */
export async function enter(page: Page, address: string, email = TRADER) {
  await page.goto(address);
  await submitLogin(page, email);
  await expect(page).toHaveURL((url) => url.pathname.startsWith(address.replace(/\?.*/, '')));
}

/** The page begins anew like another window, with this account. */
export async function reloadWith(page: Page, { id }: { id: number | null }) {
  await storeNow(page, 'app_current_account', id!);
  await page.evaluate(() => sessionStorage.clear());
  await page.reload();
}

/** The value over that label. */
export const figure = (page: Page, label: string) =>
  page.locator('kx-figures dt', { hasText: new RegExp(`^\\s*${label}(, \\w+)?\\s*$`) }).locator('+ dd');

export const numberOf = (text: string) => Number(text.replace(/[^\d.-]/g, ''));
export const valueOf = async (place: Locator) => numberOf(await place.innerText());

export async function expectToMove(place: Locator) {
  await expect(place).not.toHaveText(await place.innerText());
}

/** Picks from the menu that a button opens. */
export async function choose(page: Page, menu: string | RegExp, option: string) {
  await button(page, menu).click();
  await button(page.locator('ion-modal'), option).click();
  await expect(page.locator('kx-modal-simple-list')).toHaveCount(0);
}

/** Scrolls a list that comes in pages from its top to its end, and gives the lines of each row. */
export async function readToEnd(page: Page): Promise<string[][]> {
  await expect(page.getByRole('listitem').first()).toBeVisible();
  return page.locator('kx-paged-rows > div').evaluate(async (box) => {
    const rows: string[][] = [];
    const scrollTo = async (top: number) => {
      box.scrollTo(0, top);
      for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
    };
    await scrollTo(0);
    for (let wasAtEnd = false; ;) {
      for (const row of box.querySelectorAll<HTMLElement>('[data-index]')) {
        rows[Number(row.dataset['index'])] = row.innerText.trim().split(/\s*\n\s*/);
      }
      const isAtEnd =
        !box.querySelector('kx-loader') && box.scrollTop + box.clientHeight >= box.scrollHeight - 1;
      if (isAtEnd && wasAtEnd) return rows;
      wasAtEnd = isAtEnd;
      await scrollTo(box.scrollTop + box.clientHeight);
    }
  });
}

export async function openSegment(page: Page, name: string) {
  await page.locator('ion-segment-button', { hasText: name }).click();
  await expect(page).toHaveURL(new RegExp(`/portfolio/${name.toLowerCase()}`));
}
