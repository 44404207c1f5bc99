import type { Page } from '@playwright/test';

/** Puts values into the app's storage before each load of the page. */
export const store = (page: Page, values: Record<string, string>) =>
  page.addInitScript((pairs) => {
    for (const [key, value] of Object.entries(pairs)) localStorage.setItem(`CapacitorStorage.${key}`, value);
  }, values);

export const stored = (page: Page, key: string) =>
  page.evaluate((name) => localStorage.getItem(`CapacitorStorage.${name}`), key);
