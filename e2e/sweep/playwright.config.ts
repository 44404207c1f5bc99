/*
 * Runs the sweeps on the main settings, with an hour per test.
 */
import { defineConfig } from '@playwright/test';
import tests from '../../playwright.config';

export default defineConfig(tests, {
  testDir: '.',
  testMatch: '**/*.sweep.ts',
  outputDir: '../results',
  timeout: 3_600_000,
});
