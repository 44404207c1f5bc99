import { readFileSync, readdirSync } from 'node:fs';
import type { Page, Request } from '@playwright/test';
import { ResultCode } from '@core/errors/result-code';
import { expect, test } from '../support/fixtures';
import { flawsOf } from '../support/flaws';
import { watchLine } from '../support/line';
import {
  type Client,
  type Screen,
  addressOf,
  clients,
  contentOf,
  idsAt,
  screens,
  startAt,
} from '../support/screens';
import { logIn } from '../support/session';

const FRESH = 'fresh@orvexa.test';
const APP = 'dist/local';

/** The scripts that are fetched when they are needed. What each of them imports fails with it. */
const lateScripts = new Set(
  readdirSync(APP)
    .filter((file) => file.endsWith('.js'))
    .flatMap((file) => [...readFileSync(`${APP}/${file}`, 'utf8').matchAll(/import\(`\.(\/.+?)`\)/g)])
    .map(([, path]) => path!),
);

const wordsIn = (text: string) => text.match(/\p{L}{3,}/gu) ?? [];
/** Names of instruments and people come and go with the prices; these stay. */
const appWords = new Set(wordsIn(readFileSync(`${APP}/assets/i18n/en.json`, 'utf8')));
const wordsOn = async (page: Page) => new Set(wordsIn(await page.locator('body').innerText()));

/** What the page fetches and could be refused: late scripts, and requests to the personal area. */
function watchFetches(page: Page) {
  const paths = new Set<string>();
  page.on('request', (request: Request) => {
    const { pathname } = new URL(request.url());
    if (lateScripts.has(pathname) || /^\/v\d+\//.test(pathname)) paths.add(pathname);
  });
  return paths;
}

/** Goes to a screen and taps "Try again" wherever that is offered, until everything is there. */
async function expectToCome(page: Page, screen: Screen, address: string, words: string[], refused: string) {
  const tryAgain = page.getByRole('button', { name: 'Try again' }).first();
  let taps: string[] = [];
  const begin = () => void (taps = [...(screen.taps ?? [])]);
  page.on('domcontentloaded', begin);
  // the last page may be about to load itself anew
  await page.goto(address).catch(() => page.goto(address));
  const lacks = async () => {
    const next = taps[0] && page.locator(taps[0]).first();
    if (await tryAgain.isVisible()) await tryAgain.click({ timeout: 2000 }).catch(() => {});
    else if (next && (await next.isVisible())) await next.click().then(() => taps.shift());
    const shown = await wordsOn(page);
    const isThere = await contentOf(page, screen).isVisible();
    return [
      ...(isThere ? [] : ['its content']),
      ...words.filter((word) => !shown.has(word)),
      ...(await flawsOf(page)),
    ];
  };
  const message = `without ${refused}`;
  await expect
    .configure({ soft: true })
    .poll(() => lacks().catch(() => ['its page']), { message, intervals: [100, 300] })
    .toEqual([]);
  page.off('domcontentloaded', begin);
}

for (const client of Object.keys(screens) as Client[]) {
  for (const [name, screen] of Object.entries(screens[client])) {
    test(`${name} comes although a request or a script is refused`, async ({ page, broker }) => {
      const ids = await idsAt(broker.controls);
      const address = addressOf(screen, ids);
      await clients[client](page);
      const line = watchLine(page);
      const paths = watchFetches(page);
      await startAt(page, screen, ids);
      await line.rests();
      await expect.poll(() => flawsOf(page)).toEqual([]);
      const words = [...(await wordsOn(page))].filter((word) => appWords.has(word));

      for (const id of [...line.commands()]) {
        broker.controls.failNext(id, ResultCode.ERR_ERROR);
        await expectToCome(page, screen, address, words, `command ${id}`);
      }
      for (const path of [...paths]) {
        // the app loads anew after a lost script, but not twice in a row
        await page.evaluate(() => sessionStorage.clear());
        await page.route(`**${path}`, (route) => route.fulfill({ status: 500 }), { times: 1 });
        await expectToCome(page, screen, address, words, path);
      }
    });

    test(`${name} doesn't keep a client without an account waiting`, async ({ page, broker }) => {
      const line = watchLine(page);
      await logIn(page, FRESH);
      await page.goto(addressOf(screen, await idsAt(broker.controls)));
      await line.rests();
      await expect.poll(() => flawsOf(page)).toEqual([]);
    });
  }
}
