/*
 * Reads the import statements of source files, without running them, to hold two rules: rings of
 * files stay small, and effects files are listed. Both tests get their paths from importsOf,
 * relative to the project's root.
 */
import { globSync, readFileSync } from 'node:fs';
import { posix } from 'node:path';
import ts from 'typescript';

const LARGEST_RING = 5;

const filesLike = (pattern: string) => globSync(pattern).map((file) => file.replaceAll('\\', '/'));

/** What a file imports at once, types included: not what it loads later. */
function importsOf(file: string): string[] {
  const { statements } = ts.createSourceFile(file, readFileSync(file, 'utf8'), ts.ScriptTarget.Latest);
  // Each name gives two guesses: './edits' in tools/phone/projects.ts gives tools/phone/edits.ts
  // and tools/phone/edits/index.ts. A guess that matches no file has no entry in the map below and
  // leads nowhere.
  return statements
    .filter((statement) => ts.isImportDeclaration(statement) || ts.isExportDeclaration(statement))
    .flatMap(({ moduleSpecifier: name }) => (name && ts.isStringLiteral(name) ? [name.text] : []))
    .map((name) => (name.startsWith('.') ? posix.join(file, '..', name) : name.replace('@', 'src/app/')))
    .flatMap((path) => [`${path}.ts`, `${path}/index.ts`]);
}

it.each([
  ['src', 'src/main.ts', 'src/app/core/codec/record.ts'],
  ['chart', 'chart/host/start/main.ts', 'chart/ground/draw/paint.ts'],
  ['broker', 'broker/broker.ts', 'broker/frames.ts'],
])(`no more than ${LARGEST_RING} files of %s import one another in a ring`, (folder, top, bottom) => {
  const files = filesLike(`${folder}/**/*.ts`);
  const imports = new Map(files.map((file) => [file, importsOf(file)]));
  // A loop over a Set also visits what is added meanwhile, and nothing is added twice, so this
  // ends even in a ring.
  const reachedFrom = (file: string) => {
    const reached = new Set(imports.get(file));
    for (const other of reached) for (const next of imports.get(other) ?? []) reached.add(next);
    return reached;
  };
  const reach = new Map(files.map((file) => [file, reachedFrom(file)]));
  // If paths no longer resolved, no ring would be found and the test would pass for nothing.
  expect(reach.get(top)).toContain(bottom);
  // Files that reach each other share a ring; a file in one also reaches itself and is counted.
  const rings = [...reach].map(([file, reached]) =>
    [...reached].filter((other) => reach.get(other)?.has(file)),
  );
  expect(rings.find((ring) => ring.length > LARGEST_RING)).toBeUndefined();
});

// the others never run, and nothing else says so
it('one of the two lists names every file of effects', () => {
  const listed = ['src/app/effects.ts', 'src/app/store/effects-list.ts'].flatMap(importsOf);
  const files = filesLike('src/app/{store,shell,features}/*/**/*effects.ts');
  // An empty list of files would pass the next check.
  expect(files).toContain('src/app/store/orders/effects.ts');
  expect(files.filter((file) => !listed.includes(file))).toEqual([]);
});
