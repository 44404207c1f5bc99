import { execFileSync } from 'node:child_process';
import { environment } from '@environments/environment';
import { StorageKeys } from '@core/storage/storage-keys';
import { startBroker } from '../broker/broker';
import { tokenOf } from '../broker/users/people';
import { cookieNoticeSeen } from '../e2e/support/storage';
import { onFreePort, serveApp } from '../tools/app-server';
import { builtApp } from './app-build';
import { startBareBrowser } from './bare-browser';
import type { BenchOptions } from './measure';

/** About the difference between a developer's machine and a phone of the middle class. */
const SLOWER = 4;
/** What the app may take of the time of an empty shell of the same frameworks. */
const LIMIT = 1.5;

/** Milliseconds since the navigation, by what happened then. */
type Moments = Record<string, number> & { screen: number };

/**
 * From the navigation to the first screen, which for a guest comes after the login. All take turns, so that a busy
 * moment of the machine slows each; the fastest of many starts is the one that nothing else has slowed.
 */
export async function run({ smoke }: BenchOptions): Promise<void> {
  execFileSync('ng', ['build', '--configuration', 'empty-shell'], { stdio: 'ignore' });
  const folder = builtApp();
  const app = await onFreePort((port) => serveApp(folder, port));
  const broker = await startBroker({ port: app.port + 1 });
  const shell = await onFreePort((port) => serveApp('dist/empty-shell', port));
  const browser = await startBareBrowser();
  const starts = [
    { name: 'empty shell', port: shell.port, script: shellMoments },
    {
      name: 'a guest',
      port: app.port,
      script: appMoments('kx-account-profile-header button'),
      before: cookieNoticeSeen,
    },
    // sees the screen before the login, and so before its buttons
    {
      name: 'a remembered client',
      port: app.port,
      script: appMoments('ion-icon'),
      before: cookieNoticeSeen + remember(app.port + 1),
    },
    {
      name: 'a remembered client who reads German',
      port: app.port,
      script: appMoments('ion-icon'),
      before: cookieNoticeSeen + remember(app.port + 1, { [StorageKeys.APP_LOCALE]: 'de' }),
    },
  ].map((start) => ({ ...start, runs: [] as Moments[] }));
  try {
    for (let i = 0; i < (smoke ? 1 : 25); i++) {
      for (const { port, script, before, runs } of starts) {
        const options = { slower: smoke ? 1 : SLOWER, script, before };
        runs.push((await browser.run(`http://127.0.0.1:${port}/`, options)) as Moments);
      }
    }
    for (const { runs } of starts) runs.sort((a, b) => a.screen - b.screen);
    const ratio = (runs: Moments[], rank: number) => runs[rank]!.screen / starts[0]!.runs[rank]!.screen;
    for (const { name, runs } of starts) {
      const moments = Object.entries(runs[0]!).map(([moment, time]) => `${moment} ${time.toFixed(0)} ms`);
      const [fastest, median] = [0, runs.length >> 1].map((rank) => ratio(runs, rank).toFixed(2));
      console.log(`  ${name}: ${moments.join(', ')}`);
      if (runs === starts[0]!.runs) continue;
      console.log(`    ${fastest} times the shell (${median} by the medians), of ${LIMIT} allowed`);
    }
    if (!smoke && starts.some(({ runs }) => ratio(runs, 0) > LIMIT)) {
      throw new Error('The first screen comes too late');
    }
  } finally {
    await browser.close();
    await broker.close();
    app.server.close();
    shell.server.close();
  }
}

/** Comes to the moment at which an element has been drawn. */
const seen = (element: string, text = /^/) => `await new Promise((done) => {
  const look = () => {
    const found = document.querySelector('${element}');
    if (found && ${text}.test(found.textContent)) requestAnimationFrame(() => setTimeout(() => done(performance.now())));
    else setTimeout(look, 3);
  };
  look();
})`;

const shellMoments = `(async () => ({ screen: ${seen('kx-empty-page ion-button.hydrated')} }))()`;
const appMoments = (last: string) => `(async () => ({
  screen: ${seen(`kx-home-screen ${last}`)},
  sections: ${seen('kx-change-figure', /\d/)},
  ready: performance.getEntriesByName('ready')[0].startTime,
}))()`;

/** What a login with remember-me has left in the page's storage. */
const remember = (brokerPort: number, settings = {}) =>
  Object.entries({
    [StorageKeys.AUTHORIZATION_TOKEN]: tokenOf('trading', { login: 'trvx-10021' }),
    [StorageKeys.AUTH_SERVER]: `localhost:${brokerPort}`,
    [StorageKeys.APP_STORAGE_VERSION]: environment.appStorageVersion,
    ...settings,
  })
    .map(([key, value]) => `localStorage.setItem('CapacitorStorage.${key}', '${value}');`)
    .join('');
