/*
 * Measures what chart indicators cost in a real chart page: a rebuild with each one in turn, then
 * a live price and a panned frame with ten at once. `run` goes through three measurements, which
 * print their figures and return the names of whatever went over its limit; outside a smoke run
 * those names end up in one error. Rebuilds and live prices are timed by code sent into the page
 * as text, so the clock runs there and leaves out the way to the page and back.
 */
import type { Page } from 'playwright-core';
import type { OpenChart } from './chart-page';
import { frameTime, withChartPage } from './chart-page';
import type { BenchOptions } from './measure';

/** The dearest ones, five over the prices and five in panes of their own. */
const TEN = ['ichi', 'al', 'bb', 'zz', 'vwap', 'macd', 'dmi', 'stoh', 'rsi', 'vol'];

/** A rebuild with any indicator may take 20 ms, a live price 1 ms, and a frame twice the plain chart's. */
export async function run(options: BenchOptions): Promise<void> {
  await withChartPage(async (open) => {
    const broken = [
      ...(await rebuilds(await open('visible=100&bars=10000'), options)),
      ...(await livePrices(open, options)),
      ...(await frames(open, options)),
    ];
    if (!options.smoke && broken.length > 0) throw new Error(`Too slow: ${broken.join(', ')}`);
  });
}

/** The middle one of `rounds` times, in milliseconds. */
const timing = (call: string, rounds: number) => `(() => {
  const times = Array.from({ length: ${rounds} }, () => {
    const start = performance.now();
    ${call};
    return performance.now() - start;
  });
  return times.sort((a, b) => a - b)[${rounds >> 1}];
})()`;

async function rebuilds(page: Page, { smoke }: BenchOptions): Promise<string[]> {
  const ids = await page.evaluate<string[]>('chart.getAllIndicators().flatMap((all) => all.indicators)');
  const times: [id: string, time: number][] = [];
  for (const id of ids) {
    await page.evaluate(`chart.addIndicator('${id}', true)`);
    // Every indicator is timed alone, because the chart is cleared again before the next one is
    // added.
    times.push([id, await page.evaluate<number>(timing('chart.redrawChart()', smoke ? 1 : 15))]);
    await page.evaluate('chart.removeAllIndicators()');
  }
  // Sorts in place, dearest first, so the names returned below come in that order too. With no
  // indicators at all this line would throw, as there is no first pair to take apart.
  const [[slowest, most]] = times.sort(([, a], [, b]) => b - a) as [[string, number]];
  const sum = times.reduce((total, [, time]) => total + time, 0);
  console.log(
    `  rebuild with 10000 bars: ${(sum / ids.length).toFixed(1)} ms, with ${slowest} ${most.toFixed(1)} ms`,
  );
  return times.filter(([, time]) => time > 20).map(([id]) => `rebuild with ${id}`);
}

const withTen = (query: string) => [query, ...TEN.map((id) => `indicator=${id}`)].join('&');

async function livePrices(open: OpenChart, { smoke }: BenchOptions): Promise<string[]> {
  const page = await open(withTen('visible=100&bars=10000'));
  const ticks = smoke ? 1 : 200;
  // A round is a whole batch of ticks, and dividing by `ticks` gives the time of one: a median of
  // 150 ms for 200 ticks is 0.75 ms, within the limit.
  const time = await page.evaluate<number>(timing(`for (let i = 0; i < ${ticks}; i++) tick()`, 15));
  console.log(`  live price with ten indicators: ${(time / ticks).toFixed(3)} ms`);
  return time / ticks > 1 ? ['live price'] : [];
}

async function frames(open: OpenChart, { smoke }: BenchOptions): Promise<string[]> {
  const query = 'visible=100&volume=1&bars=1000';
  const count = smoke ? 10 : 240;
  const pan = 'chart.scrollToBar(100 + (i % 60))';
  const plain = await frameTime(await open(query), pan, count);
  const full = await frameTime(await open(withTen(query)), pan, count);
  console.log(`  panned frame: ${plain.toFixed(2)} ms, with ten indicators ${full.toFixed(2)} ms`);
  return full > 2 * plain ? ['frame with ten indicators'] : [];
}
