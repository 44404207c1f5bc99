import { type Page, expect } from '@playwright/test';

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
export const cards = (page: Page) => page.locator('kx-account-card');
export const card = (page: Page, text: string) => cards(page).filter({ hasText: text });
export const currentCard = (page: Page) => card(page, 'Current');
export const header = (page: Page) => page.locator('kx-account-profile-header');

/** Goes to an address as the browser's own arrows would, without loading the app anew. */
export const visit = (page: Page, address: string) =>
  page.evaluate((address) => {
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, address);

export async function pick(page: Page, field: string, value: string) {
  await page.getByLabel(field).click();
  await button(page, value).click();
  await expect(page.locator('kx-modal-simple-list')).toHaveCount(0);
}

/** The fields of each request of a command that the page sends from now on. */
export function requestsOf(page: Page, commandId: number): Record<string, unknown>[] {
  const requests: Record<string, unknown>[] = [];
  page.on('websocket', (socket) =>
    socket.on('framesent', ({ payload }) => {
      const request = String(payload).startsWith('{') && JSON.parse(String(payload)).p;
      if (request?.m === commandId) requests.push(request.f);
    }),
  );
  return requests;
}
