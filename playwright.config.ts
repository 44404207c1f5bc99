import { defineConfig } from '@playwright/test';
import { chromium, chromiumArgs } from './e2e/support/chromium';

export default defineConfig({
  testDir: 'e2e',
  testMatch: '**/*.test.ts',
  outputDir: 'e2e/results',
  snapshotPathTemplate: '{testDir}/{testFileDir}/pictures/{arg}{ext}',
  fullyParallel: true,
  forbidOnly: !!process.env['CI'],
  // a test that needs its second try is named at the end of the run, to be mended; `npm test` gives none
  retries: process.env['CI'] ? 1 : 0,
  reporter: [['list']],
  // limits against hanging, not measures: machines differ, and so does their load
  timeout: 180_000,
  expect: { timeout: 20_000 },
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    deviceScaleFactor: 2,
    locale: 'en-GB',
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: chromium(), args: chromiumArgs },
  },
});
