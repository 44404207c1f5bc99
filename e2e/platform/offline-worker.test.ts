/*
 * Runs a copy of the built app on its own server and broker, and checks how the service worker
 * replaces files and what it shows without a network. Publishing rewrites the copy, and a change
 * of the broker's protocol version then makes the page reload with the new title. The steps build
 * on each other: the page load counter and the accepted version go on from one to the next, and
 * the server is cut off only at the end.
 */
import { createHash } from 'node:crypto';
import { cp, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { startBroker } from '../../broker/broker';
import { onFreePort, serveApp } from '../../tools/app-server';
import { expect, test } from '../support/fixtures';
import { deployWith } from '../support/outside';
import { stored } from '../support/storage';
import { logOf } from './used-phone';

/** A new version of the app in this folder, which differs in its page's title. */
async function publish(folder: string, title: string): Promise<void> {
  const [index, list] = [join(folder, 'index.html'), join(folder, 'ngsw.json')];
  const page = (await readFile(index, 'utf8')).replace(/<title>.*</, `<title>${title}<`);
  const manifest = JSON.parse(await readFile(list, 'utf8')) as { hashTable: Record<string, string> };
  // The worker compares a fetched file with its hash in the manifest, so a new title without a new
  // hash would be refused. The changed manifest is also what makes this a new version to the
  // worker.
  manifest.hashTable['/index.html'] = createHash('sha1').update(page).digest('hex');
  // The page goes first: a worker that looks in between still finds the old manifest and no
  // update, rather than a hash that its file doesn't match.
  await writeFile(index, page);
  await writeFile(list, JSON.stringify(manifest));
}

/** The last of the files that the worker fetches ahead is in its cache. */
const hasFetchedAhead = (page: Page) =>
  page.evaluate(async () => {
    // The parameter ngsw-bypass takes the request past the worker, so the list comes from the
    // server.
    const manifest = (await (await fetch('ngsw.json?ngsw-bypass')).json()) as {
      assetGroups: { urls: string[] }[];
    };
    return (
      !!navigator.serviceWorker.controller && !!(await caches.match(manifest.assetGroups[0]!.urls.at(-1)!))
    );
  });

test('the worker brings new files when the protocol changes, and the offline page without a network', async ({
  page,
  context,
}, info) => {
  const folder = info.outputPath('app');
  await cp('dist/local', folder, { recursive: true });
  const { server, port } = await onFreePort((port) => serveApp(folder, port));
  const broker = await startBroker({ port: port + 1 });
  const unplug = () => server.close().closeAllConnections();
  // Reading the storage can fail while the page reloads. The word returned then equals no version.
  const accepted = () => stored(page, 'app_rt_lcau').catch(() => 'reloading');
  const log = logOf(page);
  const announced = (version: number) =>
    log.filter((line) => line.endsWith(`actual protocolId ${version}`)).length;
  let loads = 0;
  page.on('domcontentloaded', () => loads++);
  try {
    await deployWith(page, { production: true });
    await page.goto(`http://127.0.0.1:${port}/home`);
    await expect.poll(() => hasFetchedAhead(page), { timeout: 60_000 }).toBe(true);
    expect(await accepted()).toBe('1');

    await test.step('the same version reloads nothing, another one does so once', async () => {
      await publish(folder, 'Second');
      broker.setProtocolVersion(1);
      // Waits for the second announcement of version 1, so that the missing update check is judged
      // after the app has heard it.
      await expect.poll(() => announced(1)).toBe(2);
      expect(log.join()).not.toContain('_SW check for update');
      broker.setProtocolVersion(2);
      await expect(page).toHaveTitle('Second');
      await expect.poll(() => announced(2)).toBe(2);
      // Two loads are the first visit and a single reload. Another reload would make it 3.
      expect([await accepted(), loads]).toEqual(['2', 2]);
    });

    await test.step('also when the worker has fetched an earlier one before', async () => {
      await publish(folder, 'Third');
      await page.evaluate(
        () =>
          new Promise<void>((ready) => {
            const workers = navigator.serviceWorker;
            // The listener is in place before the message is posted, so the answer can't be
            // missed. The page still shows Second while the worker holds Third, and has to end up
            // at Fourth with one reload.
            workers.addEventListener('message', ({ data }) => data.type === 'VERSION_READY' && ready());
            workers.controller!.postMessage({ action: 'CHECK_FOR_UPDATES', nonce: 1 });
          }),
      );
      await publish(folder, 'Fourth');
      broker.setProtocolVersion(3);
      await expect(page).toHaveTitle('Fourth');
      await expect.poll(() => announced(3)).toBe(2);
      expect([await accepted(), loads]).toEqual(['3', 3]);
    });

    unplug();
    await context.setOffline(true);
    for (const address of ['/home', '/chart/view/TSLA.nq']) {
      await page.goto(`http://127.0.0.1:${port}${address}`);
      const offline = page.locator('kx-connection-down');
      await expect(offline.getByRole('heading')).toHaveText('You are offline');
      await expect(offline.locator('svg')).toHaveCount(2);
    }
  } finally {
    // Also reached when a step fails before the first unplug. Closing the server twice does no
    // harm.
    unplug();
    await broker.close();
  }
});
