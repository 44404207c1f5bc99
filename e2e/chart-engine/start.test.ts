/*
 * Loads the built client into a plain host page, as an outside site would, and checks that charts
 * asked for early still arrive and that wrong calls end in an error or null. The host page notes
 * what happens in its `charts` list, which the tests read from outside. One build per worker is
 * served for them from a temporary folder.
 */
import { expect, test as base } from '@playwright/test';
import { execFileSync } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** A stranger's page that includes the loader and asks for two charts as soon as it can. */
const page = `<!doctype html><div id="a"></div><div id="b"></div>
  <script>
    const charts = [];
    (function ask() {
      if (!window.ombrixAPI) return setTimeout(ask);
      ombrixAPI.onload = () => charts.push('ready');
      for (const id of ['a', 'b']) {
        const answer = ombrixAPI.createChart(id);
        answer.onload = (chart) => charts.push([id, answer.loaded, chart.loaded, chart.getDataLength()]);
      }
    })();
  </script>
  <script src="/chart/OmbrixClient.js"></script>`;

const test = base.extend<object, { engine: string }>({
  engine: [
    async ({}, use) => {
      const folder = await mkdtemp(join(tmpdir(), 'chart-'));
      execFileSync('tsx', ['chart/build.ts', folder]);
      await use(folder);
      await rm(folder, { recursive: true });
    },
    { scope: 'worker' },
  ],
});

// The fixture is renamed because `page` is the HTML text here.
test.beforeEach(async ({ page: tab, engine }) => {
  await tab.route('http://host/**', (route) => {
    const { pathname } = new URL(route.request().url());
    if (pathname === '/') return route.fulfill({ contentType: 'text/html', body: page });
    // The folder has no chart directory of its own, so /chart/OmbrixClient.js is looked up as
    // OmbrixClient.js.
    return route
      .fulfill({ path: join(engine, pathname.replace('/chart/', '')) })
      .catch(() => route.fulfill({ status: 404 }));
  });
});

// A number that comes half a second late, a 404, and an HTML page sent with success, as some
// servers do for unknown paths.
for (const [name, answer, delay] of [
  ['a slow', { body: '17' }, 500],
  ['a missing', { status: 404 }, 0],
  ['no real', { contentType: 'text/html', body: '<!doctype html>' }, 0],
] as const) {
  test(`charts asked for too early come with ${name} version file`, async ({ page: tab }) => {
    // A route added later is tried first, so this one wins over the general one for the host.
    await tab.route('**/version?*', async (route) => {
      await new Promise((resolve) => setTimeout(resolve, delay));
      await route.fulfill(answer);
    });
    // The wait starts before the page loads, or the request could pass unseen.
    const script = tab.waitForRequest('**/safari.js*');
    await tab.goto('http://host/');
    // The order counts: both charts come before the loader's own `ready`. Each was still unloaded
    // when `createChart` returned, and is loaded but without data when its `onload` runs.
    await expect
      .poll(() => tab.evaluate('charts'))
      .toEqual([['a', false, true, 0], ['b', false, true, 0], 'ready']);
    // The number ends up in the script's address only if the version file really held one; the
    // other two answers must not stop the load.
    expect((await script).url().includes('v=17')).toBe(name === 'a slow');
  });
}

test('a failing call reaches the page as an error of its own', async ({ page: tab }) => {
  await tab.goto('http://host/');
  await expect.poll(() => tab.evaluate('charts.length')).toBe(3);
  // The check runs inside the page, because an error made by another frame's `Error` would fail
  // `instanceof` there.
  const told = await tab.evaluate(`(() => {
    const chart = ombrixAPI.createChart(document.getElementById('a'));
    try { chart.clearDeals(); } catch (error) { return [error instanceof Error, error.errorMessage]; }
  })()`);
  expect(told).toEqual([true, 'financeChart is null']);
  // An unknown id and a value of the wrong type give null instead of throwing.
  expect(await tab.evaluate(`[ombrixAPI.createChart('nowhere'), ombrixAPI.createChart(3)]`)).toEqual([
    null,
    null,
  ]);
});
