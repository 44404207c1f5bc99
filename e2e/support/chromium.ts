import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** The machine's own browser: the one that CHROMIUM names, or the first on the path. */
export function chromium(): string {
  const places = (process.env['PATH'] ?? '').split(delimiter);
  const found = [
    process.env['CHROMIUM'],
    ...names.flatMap((name) => places.map((place) => join(place, name))),
  ].find((file) => file && isProgram(file));
  if (found) return found;
  throw new Error(
    'The browser tests need Chromium. Install it (on Debian and Ubuntu: sudo apt-get install chromium), ' +
      'or name the program: CHROMIUM=/path/to/chrome npm test',
  );
}

function isProgram(file: string): boolean {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
