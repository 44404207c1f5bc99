/*
 * Bundles the page script with esbuild in memory and injects it into the app's own page, whose own
 * scripts are blocked. One build serves all calls in the process, and control returns to the test
 * only once the global `app` exists.
 */
import { build } from 'esbuild';
import type { Page } from '@playwright/test';
import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import tsconfig from '../../tsconfig.json' with { type: 'json' };

/**
 * Keeps the promise and not the text, so a call that comes while the build still runs shares it.
 */
let script: Promise<string> | undefined;

async function bundle(): Promise<string> {
  const { outputFiles } = await build({
    entryPoints: ['e2e/store/page.ts'],
    bundle: true,
    format: 'esm',
    write: false,
    tsconfigRaw: {
      compilerOptions: { experimentalDecorators: true, paths: tsconfig.compilerOptions.paths },
    },
    plugins: [
      {
        name: 'as the local build',
        setup({ onResolve, onLoad }) {
          onResolve({ filter: /^(@environments|\.)\/environment$/ }, () => ({
            path: resolve('src/environments/environment.local.ts'),
          }));
          onLoad({ filter: /\.svg$/ }, async ({ path }) => ({
            contents: await readFile(path, 'utf8'),
            loader: 'text',
          }));
        },
      },
    ],
  });
  return outputFiles[0]!.text;
}

/** Opens a page that holds the app's store alone, as `app`. */
export async function openStorePage(page: Page): Promise<void> {
  // the app's own page, since one made up here may not reach the broker
  await page.route('**/*.js', (route) => route.abort());
  await page.goto('/');
  await page.addScriptTag({ type: 'module', content: await (script ??= bundle()) });
  // The module awaits its start-up at top level, so an added tag doesn't mean that `app` is there
  // yet.
  await page.waitForFunction(() => 'app' in globalThis);
}
