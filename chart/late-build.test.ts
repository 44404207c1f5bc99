// @vitest-environment node
import { build } from 'esbuild';
import { expect, it } from 'vitest';
import { LateScript } from './ground/late-script';
import { lateScriptOptions } from './late-build';

it("gives a late script the running engine's page and logger, not copies", async () => {
  const lent = { 'ground/page': { document: { title: 'the host' } }, 'ground/log/logger': { Logger: {} } };
  const { outputFiles } = await build({
    ...lateScriptOptions,
    stdin: {
      contents: `export { Logger } from './ground/log/logger'; export const title = document.title;`,
      resolveDir: import.meta.dirname,
    },
    minify: true,
    write: false,
  });
  const script = new LateScript<{ Logger: object; title: string }>(
    'part.js',
    (_, answer) => answer(200, outputFiles[0]!.text),
    lent,
  );
  const part = await script.load();
  expect(part?.title).toBe('the host');
  expect(part?.Logger).toBe(lent['ground/log/logger'].Logger);
});
