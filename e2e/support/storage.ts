import type { Page } from '@playwright/test';

/** Puts values into the app's storage before each load of the page. An account counts in a new window only. */
export const store = (page: Page, values: Record<string, string>) =>
  page.addInitScript((pairs) => {
    if ('app_current_account' in pairs) sessionStorage.clear();
    for (const [key, value] of Object.entries(pairs)) localStorage.setItem(`CapacitorStorage.${key}`, value);
  }, values);

/** The same at once, as another window would do it. */
export const storeNow = (page: Page, key: string, value: string | number) =>
  page.evaluate(([name, text]) => localStorage.setItem(`CapacitorStorage.${name}`, text!), [key, `${value}`]);

export const stored = (page: Page, key: string) =>
  page.evaluate((name) => localStorage.getItem(`CapacitorStorage.${name}`), key);

/** A script for the start of each page: the cookie notice then stays away, wherever a test puts the clock. */
export const cookieNoticeSeen = `if (location.hostname === '127.0.0.1')
  localStorage.setItem('CapacitorStorage.app_cookie_time', '${Date.UTC(2200) / 1000}');`;
