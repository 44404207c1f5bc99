/*
 * Reads the imports of the TypeScript files below this directory and fails when too many of them
 * depend on one another in a circle. The import map is followed to everything that a file reaches,
 * and files that reach each other form a ring.
 */
import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import ts from 'typescript';

const LARGEST_RING = 5;

/** What each file of the engine imports, types included. */
const imports = new Map(
  globSync('**/*.ts', { cwd: import.meta.dirname }).map((file) => {
    const { importedFiles } = ts.preProcessFile(readFileSync(join(import.meta.dirname, file), 'utf8'));
    return [file, importedFiles.map(({ fileName }) => join(dirname(file), `${fileName}.ts`))];
  }),
);

function reachedFrom(file: string): Set<string> {
  const reached = new Set(imports.get(file));
  // A set's loop also visits what is added while it runs, so this follows imports to the end; a
  // circle ends it too, as no entry is added twice. Packages have no entry in the map and lead
  // nowhere.
  for (const other of reached) for (const next of imports.get(other) ?? []) reached.add(next);
  return reached;
}

it(`no more than ${LARGEST_RING} files import one another in a ring`, () => {
  const reach = new Map([...imports.keys()].map((file) => [file, reachedFrom(file)]));
  // Shows that paths resolve to keys of the map; if they did not, no ring would ever be found and
  // the test would pass regardless.
  expect(reach.get(join('host', 'start', 'main.ts'))).toContain(join('ground', 'draw', 'paint.ts'));
  // A file in a ring reaches itself, so it is counted in its own ring.
  const rings = [...reach].map(([file, reached]) =>
    [...reached].filter((other) => reach.get(other)?.has(file)),
  );
  expect(rings.find((ring) => ring.length > LARGEST_RING)).toBeUndefined();
});
