import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';

// What a phone has to fetch before the first screen: the scripts and styles that the page names, and whatever
// those scripts import without waiting to be asked.
const folder = 'dist/app';
const budget = 300;

const sizes = new Map<string, number>();

function add(file: string): void {
  if (sizes.has(file)) return;
  const content = readFileSync(join(folder, file), 'utf8');
  sizes.set(file, gzipSync(content).length / 1000);
  for (const [, imported] of content.matchAll(/\b(?:from|import)\s*["']\.\/([^"']+\.js)["']/g))
    add(imported!);
}

const page = readFileSync(join(folder, 'index.html'), 'utf8');
for (const [, file] of page.matchAll(/(?:src|href)="([^"]+\.(?:js|css))"/g)) add(file!);

const total = [...sizes.values()].reduce((sum, size) => sum + size, 0);
for (const [file, size] of sizes) console.log(`${size.toFixed(1).padStart(8)} kB  ${file}`);
console.log(`${total.toFixed(1).padStart(8)} kB  first load on the wire, of ${budget} kB allowed`);
if (sizes.size === 0 || total > budget) process.exit(1);
