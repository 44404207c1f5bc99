import { execFileSync } from 'node:child_process';

let folder: string | undefined;

/** The folder of the app as it goes to its clients, but for the local broker. Built once for all benches. */
export function builtApp(): string {
  if (!folder) {
    execFileSync('tsx', ['chart/build.ts']);
    execFileSync('ng', ['build', '--configuration', 'local-optimized'], { stdio: 'ignore' });
    folder = 'dist/local';
  }
  return folder;
}
