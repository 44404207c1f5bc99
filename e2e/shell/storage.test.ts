/*
 * Browser tests that the chart still comes up when the browser's storage is full, refuses access
 * or holds values of the wrong shape. The damage is done by a script that runs ahead of the page's
 * own code, or by writing entries and loading the page afterwards. The proof is the newest text
 * that matches the TSLA line, so keepWritten is set up before a test opens its first address.
 */
import type { Page } from '@playwright/test';
import { StorageKeys } from '@core/storage/storage-keys';
import { tokenOf } from '../../broker/users/people';
import { switchAccount } from '../market/market-client';
import { expect, test } from '../support/fixtures';
import { expectHomeAddress, submitLogin } from '../support/session';
import { store } from '../support/storage';
import { keepWritten, newestText } from '../support/written';

const expectChart = (page: Page) =>
  expect.poll(async () => (await newestText(page, /^TSLA\.nq, /))[0]).toBe('TSLA.nq, D1');

test.beforeEach(({ page }) => keepWritten(page));

for (const [state, spoil] of Object.entries({
  full: () => {
    // Starts at 4194304 characters and halves the size at each refusal, down to 1. A refusal there
    // gives 0.5 and ends the loop, so not even a one-character value fits any more.
    for (let size = 2 ** 22, count = 0; size >= 1; count++) {
      try {
        localStorage.setItem(`${count}`, 'x'.repeat(size));
      } catch {
        size /= 2;
      }
    }
  },
  blocked: () => {
    const get = () => {
      throw new DOMException('Access is denied for this document', 'SecurityError');
    };
    // The getters throw as soon as the property is read, before any method is called, while
    // indexedDB merely reads as undefined.
    Object.defineProperties(window, {
      localStorage: { get },
      sessionStorage: { get },
      indexedDB: { value: undefined },
    });
  },
})) {
  test(`shows a chart, and lets a client in and choose his account, when the storage is ${state}`, async ({
    page,
  }) => {
    // The function travels to the browser as text, so it can use nothing from outside its own
    // body. It runs again at each navigation, the one to the login included.
    await page.addInitScript(spoil);
    await page.goto('/chart/view');
    await expectChart(page);
    await page.goto('/login');
    // nothing tells the page that the notice has been closed before, and a step back would close that alone
    if (state === 'blocked') await page.locator('#cookie-modal').getByRole('button').last().click();
    await submitLogin(page);
    await expectHomeAddress(page);
    await switchAccount(page, 'Practice');
  });
}

test('shows a chart whatever lies under the keys', async ({ page }) => {
  const { AUTHORIZATION_TOKEN, LK2_BEARER_TOKEN, APP_STORAGE_VERSION } = StorageKeys;
  const logins: string[] = [AUTHORIZATION_TOKEN, LK2_BEARER_TOKEN];
  const keys = Object.values(StorageKeys).filter((key) => !logins.includes(key));
  for (const garbage of ['no such: [thing', '[null]', '{"TSLA.nq":{"timeframeMinutes":"x","zoom":null}}']) {
    // The version key is also among the spoiled ones, so its proper value has to come after the
    // spread to win.
    await store(page, {
      ...Object.fromEntries(keys.map((key) => [key, garbage])),
      [AUTHORIZATION_TOKEN]: tokenOf('trading', { login: 'trvx-10021' }),
      [APP_STORAGE_VERSION]: 'v.7',
    });
    await page.goto('/chart/view');
    await expectChart(page);
  }
});

test('shows a chart whatever stands for its indicators', async ({ page }) => {
  await page.goto('/chart/view');
  await expectChart(page);
  for (const chartIndicators of [
    7,
    [null, { key: 'sma0' }, { key: 'rsi0', settings: { w1: 'none', y1: 0 } }],
  ]) {
    await page.evaluate(
      (document) =>
        new Promise((written) => {
          const opening = indexedDB.open('LUMORA_APP');
          opening.onsuccess = () => {
            const writing = opening.result.transaction('kx_config', 'readwrite');
            writing.objectStore('kx_config').put(document, 'default');
            // Waits for the whole transaction, not just for the put, so that the reload finds the
            // document written.
            writing.oncomplete = written;
          };
        }),
      { chartIndicators },
    );
    await page.reload();
    await expectChart(page);
  }
});
