import { setTimeout as pause } from 'node:timers/promises';
import { type Page, expect } from '@playwright/test';
import { seeded } from '../../broker/market/random';
import { flawsOf } from '../support/flaws';
import { watchLine } from '../support/line';
import { addressOf, clients, idsAt, screens, startAt } from '../support/screens';
import { openBooks } from '../trading/portfolio-books';
import { acts, type Scene, SECOND } from './acts';
import { test } from './still-world';

const ROUNDS = 6;
const ACTS = 10;
const SEED = process.env['SEED'] ?? 'storm';

/** Toasts tell what has happened, and a position that was closed stays in its list until that is loaded anew. */
const PASSING = 'kx-toast-stack, ion-toast, button:has(> kx-deal-item.bg-pressed)';

async function linesOn(page: Page): Promise<string[]> {
  await page.addStyleTag({ content: `${PASSING} { display: none }` });
  const text = await page.locator('body').innerText();
  return text.split('\n').filter((line) => line.trim());
}

for (const [name, screen] of Object.entries(screens.trader)) {
  if (screen.taps) continue;
  test(`${name} shows after a storm what it shows at a new start`, async ({ page, broker }) => {
    const ids = await idsAt(broker.controls);
    const address = addressOf(screen, ids);
    await clients.trader(page);
    const line = watchLine(page);
    const books = await openBooks(broker.controls);
    const linesAtRest = async () => {
      await line.rests();
      await expect.poll(() => flawsOf(page)).toEqual([]);
      await pause(SECOND);
      return linesOn(page);
    };
    await startAt(page, screen, ids);
    for (let round = 0; round < ROUNDS; round++) {
      const random = seeded(SEED, name, round);
      const pick: Scene['pick'] = (list) => list[Math.floor(random() * list.length)]!;
      const happened = Array.from({ length: ACTS }, () => pick(Object.keys(acts)));
      for (const act of happened) await acts[act]!({ page, broker: broker.controls, books, address, pick });
      broker.controls.answerLate(0);
      await pause(SECOND);
      broker.controls.advance(SECOND);
      const after = await linesAtRest();
      await page.goto(address);
      expect.soft(after, `${round}: ${happened.join(', ')}`).toEqual(await linesAtRest());
    }
    books.close();
  });
}
