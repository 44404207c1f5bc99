import { build, type BuildOptions } from 'esbuild';
import { createHash } from 'node:crypto';
import { cp, mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { lateScriptOptions } from './late-build';
import { defaultSettings } from './model/settings/default-settings';

/** Every browser gets the same script; the names are what the loader and other pages ask for. */
const variants = ['safari', 'gecko1_8', 'ie10'];

/** The scripts that the engine fetches when it first needs them, and the module that each is made of. */
const lateScripts = {
  'dialogs.js': 'view/settings/main.ts',
  'drawings.js': 'view/drawings/main.ts',
};

/**
 * Builds the loader and the engine into a folder that a page can use as it stands. `readable` is for whoever
 * works on the engine: a browser then shows its sources, and its console what the engine logs.
 */
export async function buildEngine(folder: string, readable = false): Promise<void> {
  const shared: BuildOptions = {
    bundle: true,
    format: 'iife',
    legalComments: 'none',
    tsconfig: source('../tsconfig.chart.json'),
    ...(readable ? { sourcemap: 'inline' } : { minify: true }),
  };
  const [loader, engine, ...late] = await Promise.all([
    // has to run wherever it may have to say that the browser is too old
    script({ ...shared, entryPoints: [source('host/loader/main.ts')], target: 'es2015' }),
    script({
      ...shared,
      entryPoints: [source('host/start/main.ts')],
      target: 'es2022',
      inject: [source('ground/page.ts')],
      define: { 'globalThis.engineKeepsConsole': String(readable) },
    }),
    ...Object.values(lateScripts).map(async (entry) =>
      script({ ...shared, ...(await lateScriptOptions(source(entry))) }),
    ),
  ]);
  const settings = JSON.stringify(defaultSettings);
  const style = await readFile(source('view/style.css'), 'utf8');

  const inner = join(folder, 'OmbrixClient');
  await rm(folder, { recursive: true, force: true });
  await mkdir(join(inner, 'data'), { recursive: true });
  await Promise.all([
    writeFile(join(folder, 'OmbrixClient.js'), loader),
    writeFile(join(folder, 'version'), versionOf(engine, settings, style, ...late)),
    writeFile(join(inner, 'data/chart_def_settings.json'), settings),
    writeFile(join(inner, 'OmbrixClient.css'), style),
    cp(source('host/loader/images'), join(inner, 'images'), { recursive: true }),
    ...variants.map((variant) => writeFile(join(inner, `${variant}.js`), engine)),
    ...Object.keys(lateScripts).map((name, index) => writeFile(join(inner, name), late[index]!)),
  ]);
}

async function script(options: BuildOptions): Promise<string> {
  const { outputFiles } = await build({ ...options, write: false });
  return outputFiles[0]!.text;
}

/** A whole number that changes with the content, so that browsers fetch again what is new and nothing else. */
function versionOf(...contents: string[]): string {
  const hash = createHash('sha256').update(contents.join('\0')).digest();
  return String(hash.readUInt32BE());
}

function source(path: string): string {
  return join(import.meta.dirname, path);
}

if (process.argv[1] === import.meta.filename) {
  await buildEngine(process.argv[2] ?? source('../public/assets/chartapi'));
}
