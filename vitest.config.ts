import { defineConfig } from 'vitest/config';

// The programs beside the app, and whatever of the app needs no framework. `ng test` runs all of src.
export default defineConfig({
  resolve: { tsconfigPaths: true },
  test: { globals: true, include: ['{broker,chart,bench}/**/*.test.ts'] },
});
