import { seriesAt } from '../e2e/chart-engine/dialogs';
import { metric, withChartPage } from './chart-page';
import type { BenchOptions } from './measure';

/** What the dialogs may leave. A timer that ran on would keep its dialog's elements. */
const LIMITS = { JSHeapUsedSize: 100_000, Nodes: 0, JSEventListeners: 0 };

/** Opens the chart's dialog, a colour picker and a list in it, and closes them; so many times. */
const openAndClose = ([clientX, clientY]: readonly number[], count: number) => `(async () => {
  for (let i = 0; i < ${count}; i++) {
    for (const type of ['mousemove', 'mousedown', 'mouseup']) {
      const event = new MouseEvent(type, { clientX: ${clientX}, clientY: ${clientY}, button: 2 });
      document.querySelector('canvas').dispatchEvent(event);
    }
    while (!document.querySelector('[role=dialog]')) await new Promise(requestAnimationFrame);
    for (const label of ['Colour', 'Width', 'Close']) document.querySelector('[aria-label=' + label + ']').click();
  }
  await new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn)));
})()`;

export async function run({ smoke }: BenchOptions): Promise<void> {
  await withChartPage(async (open) => {
    const page = await open('mobile=0');
    const point = await seriesAt(page, 150);
    const session = await page.context().newCDPSession(page);
    const count = smoke ? 2 : 100;
    const names = Object.keys(LIMITS) as (keyof typeof LIMITS)[];
    const afterRound = async () => {
      await page.evaluate(openAndClose(point, count));
      await session.send('HeapProfiler.collectGarbage');
      await session.send('HeapProfiler.collectGarbage');
      return Promise.all(names.map((name) => metric(session, name)));
    };
    // the first round fetches the script and has it compiled
    const [before, after] = [await afterRound(), await afterRound()];
    const left = names.map((name, i) => [name, after[i]! - before[i]!] as const);
    console.log(`  ${count} dialogs leave ${left.map((figure) => figure.join(' ')).join(', ')}`);
    if (!smoke && left.some(([name, growth]) => growth > LIMITS[name]))
      throw new Error('Dialogs leave something behind');
  });
}
