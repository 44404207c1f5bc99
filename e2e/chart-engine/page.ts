/*
 * Serves the chart page from a temporary folder under a made-up host, with no web server. The
 * folder is filled once per worker and removed when the worker ends, while the route is set for
 * each page.
 */
import { test as base } from '@playwright/test';
import { execFileSync } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { extname, join } from 'node:path';

export { expect } from '@playwright/test';

/** The engine's bare page at `http://chart/`, built once. */
export const test = base.extend<object, { folder: string }>({
  folder: [
    async ({}, use) => {
      const folder = await mkdtemp(join(tmpdir(), 'chart-'));
      execFileSync('tsx', ['chart/page/build.ts', folder]);
      await use(folder);
      await rm(folder, { recursive: true });
    },
    { scope: 'worker' },
  ],
  page: async ({ page, folder }, use) => {
    await page.route('http://chart/**', (route) => {
      const { pathname } = new URL(route.request().url());
      // A path without an extension, such as `/`, gets index.html; a file that can't be served
      // becomes a 404.
      return route
        .fulfill({ path: join(folder, extname(pathname) ? pathname : 'index.html') })
        .catch(() => route.fulfill({ status: 404 }));
    });
    await use(page);
  },
});
