import { build, transform, type BuildOptions, type Plugin } from 'esbuild';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { EXPORTS_NAME, LENT_MODULES, LENT_NAME } from './ground/late-script';

/** In place of a module that the running engine lends, a script gets one that hands on the engine's exports. */
const borrow: Plugin = {
  name: 'borrow',
  setup(bundler) {
    bundler.onLoad({ filter: /\.ts$/ }, async ({ path }) => {
      const module = LENT_MODULES.find((module) => fileOf(module) === path);
      if (!module) return null;
      // a pure call each, so that the names that nobody uses are left out
      const take = (name: string) =>
        `export const ${name} = /* @__PURE__ */ (() => ${LENT_NAME}['${module}'].${name})();`;
      return { contents: (await exportsOf(path)).map(take).join('\n') };
    });
  },
};

/** A script brings its styles along: an imported stylesheet is its text. */
export const stylesAsText: Plugin = {
  name: 'styles-as-text',
  setup(bundler) {
    bundler.onLoad({ filter: /\.css$/ }, async ({ path }) => {
      const { code } = await transform(await readFile(path), {
        loader: 'css',
        minify: true,
        supported: { nesting: false },
      });
      return { contents: code, loader: 'text' };
    });
  },
};

/** How a module is bundled into a script that `LateScript` will run. */
export async function lateScriptOptions(file: string): Promise<BuildOptions> {
  const names = (await exportsOf(file)).join();
  return {
    // a plain object of the exports is smaller than the bundler's imitation of a module
    stdin: {
      contents: `import { ${names} } from ${JSON.stringify(file)}; ${EXPORTS_NAME} = { ${names} };`,
      resolveDir: import.meta.dirname,
    },
    footer: { js: `var ${EXPORTS_NAME};` },
    bundle: true,
    format: 'iife',
    target: 'es2022',
    inject: [fileOf('ground/page')],
    plugins: [borrow, stylesAsText],
  };
}

async function exportsOf(file: string): Promise<string[]> {
  const { metafile } = await build({ entryPoints: [file], format: 'esm', metafile: true, write: false });
  return Object.values(metafile.outputs).flatMap((output) => output.exports);
}

function fileOf(module: string): string {
  return join(import.meta.dirname, `${module}.ts`);
}
