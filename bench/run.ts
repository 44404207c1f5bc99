import { readdirSync } from 'node:fs';
import type { BenchOptions } from './measure';

// Every file beside this one that exports `run` is a bench: it prints its figures, and throws when one of them
// breaks a limit. `--smoke` only shows that they still run.

const options: BenchOptions = { smoke: process.argv.includes('--smoke') };

for (const file of readdirSync(import.meta.dirname).sort()) {
  if (!file.endsWith('.ts') || file === 'run.ts') continue;
  const bench = (await import(`./${file}`)) as { run?: (options: BenchOptions) => Promise<void> | void };
  if (!bench.run) continue;
  console.log(`\n${file.replace('.ts', '')}`);
  try {
    await bench.run(options);
  } catch (error) {
    process.exitCode = 1;
    console.error(error);
  }
}
