import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

const withoutFeatures = [
  // the address bar's lists are pages of their own, and cost each new window more than the app does
  'WebUIOmniboxPopup,WebUIOmniboxAimPopup,WebUIOmniboxFullPopup',
  // this list replaces the test driver's: what keeps the browser at home, and pages in step with the driver
  'AimEnabled,LensOverlay,MediaRouter,NetworkTimeServiceQuerying,OptimizationHints,PreconnectToSearch',
  'AvoidCorsURLLoaderRestartOnRedirect,AvoidUnnecessaryBeforeUnloadCheckSync,DestroyProfileOnBrowserClose',
  'HttpsFirstBalancedModeAutoEnable,HttpsUpgrades,PaintHolding,ThirdPartyStoragePartitioning',
];

export const chromiumArgs = ['--no-sandbox', `--disable-features=${withoutFeatures.join()}`];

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
