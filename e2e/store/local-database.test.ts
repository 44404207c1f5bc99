/*
 * Runs the app's IndexedDB service in a real browser and checks its reading, writing, removal by
 * prefix, overlapping changes and handling of database versions. The service is bundled once into
 * a script that puts it on the window, together with a helper that gathers a stream into an array.
 * Before each test this script is added to a blank page, and the test bodies then run inside that
 * page through evaluate. Their results come back as plain values, with one array for each stream.
 */
import { buildSync } from 'esbuild';
import type { Observable } from 'rxjs';
import type { IndexedDbStorageService, IndexedDbStoreName } from '@core/storage/indexed-db-storage.service';
import { expect, test } from '../support/fixtures';

/**
 * Both names exist only in the page, where the bundled script sets them; here they just give types
 * to the functions passed to evaluate.
 */
declare const database: IndexedDbStorageService;
declare function values<T>(stream: Observable<T>): Promise<T[]>;

// unit tests have no indexed database: the service runs here in a page of its own
const script = buildSync({
  stdin: {
    contents: `
      import '@angular/compiler';
      import { Injector } from '@angular/core';
      import { lastValueFrom, toArray } from 'rxjs';
      import { IndexedDbStorageService } from './src/app/core/storage/indexed-db-storage.service';
      import { WindowRef } from './src/app/core/window-ref';
      window.database = Injector.create({
        providers: [
          { provide: WindowRef, useValue: { NativeWindow: window } },
          { provide: IndexedDbStorageService },
        ],
      }).get(IndexedDbStorageService);
      window.values = (stream) => lastValueFrom(stream.pipe(toArray()));`,
    resolveDir: '.',
  },
  tsconfigRaw: { compilerOptions: { experimentalDecorators: true } },
  bundle: true,
  write: false,
}).outputFiles[0]!.text;

/**
 * The enum is imported as a type only and has no values at run time, so the names are written out
 * and cast.
 */
const CONFIG = 'kx_config' as IndexedDbStoreName.CONFIG;
const CHART = 'chart_history' as IndexedDbStoreName.CHART;

test.beforeEach(async ({ page }) => {
  // IndexedDB needs a page with a real origin, which about:blank doesn't have, so an empty
  // document is served under the app's address.
  await page.route('**/empty', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  await page.goto('/empty');
  await page.addScriptTag({ content: script });
});

test('keeps values until something that counts as false is written', async ({ page }) => {
  const read = await page.evaluate(async (name) => {
    const store = database.getStorage(name);
    // The awaits run from top to bottom, each step building on the one before. A missing key reads
    // as undefined and a write emits null. The Map comes back as a Map, since get('a') gives 1.
    // Writing 0 removes the entry, so the last read gives undefined again.
    const outcomes = [
      await values(store.getItem('default')),
      await values(store.setItem('default', new Map([['a', 1]]))),
      await values(store.getItem<Map<string, number>>('default')).then(([map]) => map?.get('a')),
      await values(store.setItem('default', 0)),
      await values(store.getItem('default')),
    ];
    return outcomes;
  }, CONFIG);
  expect(read).toEqual([[undefined], [null], 1, [null], [undefined]]);
});

test('takes away all entries whose keys begin alike, and no other', async ({ page }) => {
  const left = await page.evaluate(async (name) => {
    const store = database.getStorage(name);
    // The last key begins with "ch_A" but not with "ch_A_", so it must stay: the underscore marks
    // where the name ends.
    const keys = ['ch_A_1_60_5', 'ch_A_1_60_12', 'ch_AB_1_60_5'];
    for (const key of keys) await values(store.setItem(key, key));
    await values(store.removeItems('ch_A_'));
    return Promise.all(keys.map((key) => values(store.getItem(key))));
  }, CHART);
  expect(left).toEqual([[undefined], [undefined], ['ch_AB_1_60_5']]);
});

test('loses none of the changes that overlap', async ({ page }) => {
  const document = await page.evaluate(async (name) => {
    const store = database.getStorage(name);
    const keys = ['volumes', 'watchlist', 'chart'];
    // The three changes start together on one document. If reading and writing back were not one
    // unit, each could begin from the empty state and the last would win, leaving only { chart: 1
    // }, for example.
    await Promise.all(
      keys.map((key) => values(store.changeItem<object>('default', (old) => ({ ...old, [key]: 1 })))),
    );
    return values(store.getItem('default'));
  }, CONFIG);
  expect(document).toEqual([{ volumes: 1, watchlist: 1, chart: 1 }]);
});

test('adds what an older database lacks and keeps its data', async ({ page }) => {
  await page.evaluate(
    () =>
      new Promise((done) => {
        // Makes the older database before the service is first asked for a storage, so the service
        // meets it and has to upgrade it.
        const request = indexedDB.open('LUMORA_APP', 1);
        request.onupgradeneeded = () => request.result.createObjectStore('kx_config').put('kept', 'default');
        // An open connection to the old version would block the upgrade, so it is closed before
        // the promise resolves.
        request.onsuccess = () => done(request.result.close());
      }),
  );
  const read = await page.evaluate(
    async ([config, chart]) => {
      // The older database lacks this store, so the write succeeds only if the upgrade has added
      // it. The read after it shows that the old entry is still there.
      await values(database.getStorage(chart).setItem('ch_EURUSD_1_60_5', '[]'));
      return values(database.getStorage(config).getItem('default'));
    },
    [CONFIG, CHART] as const,
  );
  expect(read).toEqual(['kept']);
});

test('makes way for a newer version of the database, and works on with it', async ({ page }) => {
  const read = await page.evaluate(async (name) => {
    const store = database.getStorage(name);
    await values(store.setItem('default', 'kept'));
    await new Promise((done) => {
      // This opening succeeds only once no connection of the older version is left. The write
      // above has made the service open one, so the service must give it up when asked, or the
      // test would hang here.
      const request = indexedDB.open('LUMORA_APP', 3);
      request.onupgradeneeded = () => request.result.createObjectStore('of_tomorrow');
      request.onsuccess = done;
    });
    // The database is now at version 3, and asking for a lower one would fail, so the service has
    // to accept the version it finds.
    return values(store.getItem('default'));
  }, CONFIG);
  expect(read).toEqual(['kept']);
});

test('opens the database again after the platform closed it', async ({ page }) => {
  const read = await page.evaluate(async (name) => {
    const opened: IDBDatabase[] = [];
    const open = IDBFactory.prototype.open;
    // Replaced before the service opens anything, so that its connections are collected in the
    // order in which they open.
    IDBFactory.prototype.open = function (...parameters) {
      const request = open.apply(this, parameters);
      request.addEventListener('success', () => opened.push(request.result));
      return request;
    };
    const store = database.getStorage(name);
    await values(store.setItem('default', 'kept'));
    opened[0]!.close();
    // Calling close() from a script fires no close event; only the browser's own closing does. The
    // event is therefore sent by hand to look like that case.
    opened[0]!.dispatchEvent(new Event('close'));
    return [await values(store.getItem('default')), opened.length];
  }, CONFIG);
  // Two connections in all: the write opened the first, and the read after the closing had to open
  // the second.
  expect(read).toEqual([['kept'], 2]);
});
