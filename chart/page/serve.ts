/*
 * Builds the chart's page, serves its folder on the port given on the command line or else 4260,
 * and rebuilds after changes in the chart's sources.
 */
import { watch } from 'node:fs';
import { join } from 'node:path';
import { serveApp } from '../../tools/app-server';
import { buildPage } from './build';

const folder = join(import.meta.dirname, '../../dist/chart');
const port = Number(process.argv[2] ?? 4260);

await buildPage(folder, true);
await serveApp(folder, port);
console.log(`The chart's page: http://127.0.0.1:${port}/?bars=300`);

// a save is several events
let pending: NodeJS.Timeout | undefined;
watch(join(import.meta.dirname, '..'), { recursive: true }, () => {
  // Restarting the 50 ms wait at each event turns a burst into one build.
  clearTimeout(pending);
  pending = setTimeout(() => void buildPage(folder, true).catch(console.error), 50);
});
