import { defineConfig } from 'vitest/config';

// The programs beside the app. `ng test` runs the tests of src.
export default defineConfig({
  resolve: { tsconfigPaths: true },
  test: {
    globals: true,
    // a limit against hanging, not a measure: CI machines differ, and so does their load
    testTimeout: 120_000,
    hookTimeout: 120_000,
    include: ['{broker,chart,bench,tools}/**/*.test.ts'],
  },
});
