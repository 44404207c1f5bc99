import { execFileSync } from 'node:child_process';
import { globSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { BenchOptions } from './measure';

/** In kB, of the scripts that somebody waits for after a click. */
const LIMITS: Readonly<Record<string, number>> = { 'dialogs.js': 20, 'drawings.js': 20 };
/** The same script as safari.js. */
const COPIES = ['gecko1_8.js', 'ie10.js'];

/** The engine's files as they go over the wire. */
export function run({ smoke }: BenchOptions): void {
  const folder = mkdtempSync(join(tmpdir(), 'chart-'));
  const large: string[] = [];
  try {
    execFileSync('tsx', ['chart/build.ts', folder]);
    for (const file of globSync('**/*.{js,css,json}', { cwd: folder }).sort()) {
      const name = basename(file);
      if (COPIES.includes(name)) continue;
      const size = gzipSync(readFileSync(join(folder, file))).length / 1000;
      console.log(`  ${name.padEnd(26)}${size.toFixed(2).padStart(6)} kB`);
      if (size >= (LIMITS[name] ?? Infinity)) large.push(name);
    }
  } finally {
    rmSync(folder, { recursive: true });
  }
  if (!smoke && large.length > 0) throw new Error(`Too large: ${large.join(', ')}`);
}
