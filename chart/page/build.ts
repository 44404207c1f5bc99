/*
 * Builds the page's scripts, its HTML and the engine into one folder, either from the command line
 * or for a caller of `buildPage`.
 */
import { build } from 'esbuild';
import { cp, mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { buildEngine } from '../build';
import { stylesAsText } from '../late-build';

/** Builds the bare page with the engine beside it into a folder of its own. */
export async function buildPage(folder: string, readable = false): Promise<void> {
  // Has to finish before the steps below, which run side by side and write into this folder.
  await mkdir(folder, { recursive: true });
  await Promise.all([
    buildEngine(join(folder, 'chartapi'), readable),
    cp(join(import.meta.dirname, 'index.html'), join(folder, 'index.html')),
    build({
      entryPoints: ['page.ts', 'terminal.ts'].map((file) => join(import.meta.dirname, file)),
      outdir: folder,
      bundle: true,
      plugins: [stylesAsText],
      sourcemap: readable && 'inline',
      tsconfig: join(import.meta.dirname, '../../tsconfig.chart.json'),
    }),
  ]);
}

// Builds only when run directly, so an import starts nothing.
if (process.argv[1] === import.meta.filename) await buildPage(process.argv[2] ?? 'dist/chart');
