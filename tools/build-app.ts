import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { buildEngine } from '../chart/build';

/** By the configuration of angular.json: for the real servers, and the same for the local broker. */
const folders = { production: 'dist/app', 'local-optimized': 'dist/local' };
type Configuration = keyof typeof folders;

/** Builds the chart engine and the app around it, and gives the folder. */
export async function buildApp(configuration: Configuration, stdio: 'inherit' | 'ignore'): Promise<string> {
  await buildEngine('public/assets/chartapi');
  execFileSync('ng', ['build', '--configuration', configuration], { stdio });
  await compileAhead(folders[configuration]);
  return folders[configuration];
}

/**
 * Most of the first script runs at every start. Told so in its first line, Chromium compiles all of it on another
 * thread while it arrives, in place of function by function before the first screen. Other browsers see a comment.
 */
async function compileAhead(folder: string): Promise<void> {
  const page = await readFile(join(folder, 'index.html'), 'utf8');
  const name = /src="(main[\w-]*\.js)"/.exec(page)![1]!;
  const script = `//# allFunctionsCalledOnLoad\n${await readFile(join(folder, name), 'utf8')}`;
  await writeFile(join(folder, name), script);

  // the service worker refuses a file that doesn't match its list
  const listFile = join(folder, 'ngsw.json');
  const list = JSON.parse(await readFile(listFile, 'utf8')) as { hashTable: Record<string, string> };
  list.hashTable[`/${name}`] = createHash('sha1').update(script).digest('hex');
  await writeFile(listFile, JSON.stringify(list, null, 2));
}

if (process.argv[1] === import.meta.filename) await buildApp(process.argv[2] as Configuration, 'inherit');
