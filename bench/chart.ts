/*
 * Measures how much thread time a frame takes under several kinds of change and numbers of bars,
 * and how much heap remains after many frames and many rebuilt charts. `frames` opens a new page
 * for each combination, whereas `memory` stays on one page, since growth shows only there. Both
 * return what went over its limit, and `run` throws only once both have printed their figures.
 */
import type { OpenChart } from './chart-page';
import { frameTime, metric, play, touch, withChartPage } from './chart-page';
import type { BenchOptions } from './measure';

/** What happens before each frame; `i` counts them from 1. */
const changes = {
  still: '',
  panned: 'touch(i, 200 + 150 * Math.sin(i / 20))',
  pinched: 'touch(i, 100, 250 + 100 * Math.sin(i / 10))',
  crosshair: 'touch(i, 100 + (i % 200))',
  tick: 'tick()',
};

/** 100 candles with volume, on a phone. */
const query = (bars: number, change?: string) =>
  `visible=100&volume=1&bars=${bars}&mode=${change === 'crosshair' ? 'POINTER' : 'NORMAL'}`;

/** The chart may take 2 ms of a frame, however many bars are loaded. */
export async function run(options: BenchOptions): Promise<void> {
  await withChartPage(async (open) => {
    const slow = await frames(open, options);
    const left = await memory(open, options);
    if (!options.smoke && slow.length > 0) throw new Error(`Over 2 ms a frame: ${slow.join(', ')}`);
    if (!options.smoke && left.length > 0) throw new Error(`Memory is left ${left.join(' and ')}`);
  });
}

async function frames(open: OpenChart, { smoke }: BenchOptions): Promise<string[]> {
  const names = Object.keys(changes) as (keyof typeof changes)[];
  const slow: string[] = [];
  console.log(['  ms a frame'.padEnd(14), ...names.map((name) => name.padStart(10))].join(''));
  for (const bars of smoke ? [1000] : [1000, 10_000, 100_000]) {
    const figures: string[] = [];
    for (const name of names) {
      const page = await open(query(bars, name));
      // Defines the page's `touch` function, which most of the changes call in each frame.
      await page.evaluate(touch);
      const time = await frameTime(page, changes[name], smoke ? 10 : 240);
      if (time > 2) slow.push(`${name} with ${bars} bars`);
      figures.push(time.toFixed(2).padStart(10));
      await page.close();
    }
    console.log([`  ${bars} bars`.padEnd(14), ...figures].join(''));
  }
  return slow;
}

async function memory(open: OpenChart, { smoke }: BenchOptions): Promise<string[]> {
  const page = await open(query(1000));
  await page.evaluate(touch);
  const session = await page.context().newCDPSession(page);
  const used = async () => {
    // Without a collection first, garbage not yet cleared would count as growth.
    await session.send('HeapProfiler.collectGarbage');
    return (await metric(session, 'JSHeapUsedSize')) / 1000;
  };
  const exercises = [
    ['frames', smoke ? 10 : 10_000, (n: number) => play(page, `${changes.panned}; ${changes.tick}`, n)],
    [
      'charts',
      smoke ? 2 : 100,
      (n: number) => page.evaluate(`for (let i = 0; i < ${n}; i++) { chart.destroy(); chart.build(); }`),
    ],
  ] as const;
  const left: string[] = [];
  for (const [what, count, exercise] of exercises) {
    // A tenth of the work goes ahead, so that what the first use leaves for good is already in
    // `before`. The count of frames must divide by ten, because `play` stops only when its counter
    // equals the count exactly. The loop for charts copes with a fraction: 2 / 10 still gives one
    // pass.
    await exercise(count / 10);
    const before = await used();
    await exercise(count);
    const growth = (await used()) - before;
    // In kB, like `used`, and for the whole exercise rather than for each frame or chart.
    if (growth > 100) left.push(`after ${count} ${what}`);
    console.log(`  ${count} ${what} leave ${growth.toFixed(0)} kB`);
  }
  return left;
}
