// @vitest-environment node
import { build } from 'esbuild';
import { join } from 'node:path';
import { LateScript } from './ground/late-script';
import { lateScriptOptions } from './late-build';
import type * as Scope from './view/kit/scope';

it("gives a late script the running engine's page and logger, not copies", async () => {
  const options = await lateScriptOptions(join(import.meta.dirname, 'view/kit/scope.ts'));
  // The bundle stays in memory, and its text is handed to `LateScript` below with code 200, as if
  // it had been fetched.
  const { outputFiles } = await build({ ...options, minify: true, write: false });
  const error = vi.fn();
  const script = new LateScript<typeof Scope>('scope.js', (_, answer) => answer(200, outputFiles[0].text), {
    'ground/page': { setTimeout: (action: () => void) => action() },
    'ground/log/logger': { Logger: { get: () => ({ error }) } },
  });
  const registrations = new (await script.load())!.CompositeHandlerRegistration();
  registrations.removeHandler();
  // a late one is removed by a timer, and its failure logged
  registrations.add(() => expect.unreachable());
  // The lent `setTimeout` runs its action at once, so the failure has been logged by now. If the
  // bundle carried its own page or logger, this `error` would not have been called.
  expect(error).toHaveBeenCalledOnce();
});
