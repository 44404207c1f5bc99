import { execFileSync } from 'node:child_process';
import { startBroker } from '../broker/broker';
import { onFreePort, serveApp } from '../e2e/app-server';
import { startBareBrowser } from './bare-browser';
import type { BenchOptions } from './measure';

/** About the difference between a developer's machine and a phone of the middle class. */
const SLOWER = 4;
/** What the app may take of the time of an empty shell of the same frameworks. */
const LIMIT = 1.5;

const shell = {
  build: 'empty-shell',
  folder: 'dist/empty-shell',
  screen: 'kx-empty-page ion-button.hydrated',
};
const app = { build: 'local-optimized', folder: 'dist/local', screen: 'kx-home-screen ion-button.hydrated' };

/**
 * From the navigation to the first screen, which for a guest comes after the login. The two take turns, so that a
 * busy moment of the machine slows both; the fastest of many starts is the one that nothing else has slowed.
 */
export async function run({ smoke }: BenchOptions): Promise<void> {
  for (const { build } of [shell, app]) {
    execFileSync('ng', ['build', '--configuration', build], { stdio: 'ignore' });
  }
  const served = await onFreePort((port) => serveApp(app.folder, port));
  const servedShell = await onFreePort((port) => serveApp(shell.folder, port));
  const broker = await startBroker({ port: served.port + 1 });
  const browser = await startBareBrowser();
  const start = async (address: number, screen: string) =>
    Number(
      await browser.run(`http://127.0.0.1:${address}/`, { slower: smoke ? 1 : SLOWER, script: seen(screen) }),
    );
  try {
    const times = { shell: Infinity, app: Infinity };
    for (let i = 0; i < (smoke ? 1 : 25); i++) {
      times.shell = Math.min(times.shell, await start(servedShell.port, shell.screen));
      times.app = Math.min(times.app, await start(served.port, app.screen));
    }
    const ratio = times.app / times.shell;
    console.log(`  empty shell ${times.shell.toFixed(0)} ms, app ${times.app.toFixed(0)} ms`);
    console.log(`  ${ratio.toFixed(2)} times the shell, of ${LIMIT} allowed`);
    if (!smoke && ratio > LIMIT) throw new Error('The first screen comes too late');
  } finally {
    await browser.close();
    await broker.close();
    served.server.close();
    servedShell.server.close();
  }
}

/** Comes to the moment at which the screen has been drawn. */
const seen = (screen: string) => `new Promise((done) => {
  const look = () =>
    document.querySelector('${screen}')
      ? requestAnimationFrame(() => setTimeout(() => done(performance.now())))
      : setTimeout(look, 3);
  look();
})`;
