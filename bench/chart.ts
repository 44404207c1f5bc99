import { execFileSync } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Browser, type CDPSession, type Page } from 'playwright-core';
import { serveApp } from '../e2e/app-server';
import { chromium as program } from '../e2e/chromium';
import type { BenchOptions } from './measure';

/** What the chart's page does before each frame; `i` counts the frames. */
const changes = {
  still: '',
  panned: 'chart.scrollToBar(100 + (i % 60))',
  zoomed: 'i % 2 ? chart.zoomIn() : chart.zoomOut()',
  tick: 'tick()',
};

/** A phone's chart of 100 candles with volume may take 2 ms of a frame, however many bars are loaded. */
export async function run(options: BenchOptions): Promise<void> {
  const folder = await mkdtemp(join(tmpdir(), 'chart-'));
  execFileSync('tsx', ['chart/page/build.ts', folder]);
  const port = 30_000 + Math.floor(Math.random() * 2000);
  const server = await serveApp(folder, port);
  // frames follow one another as fast as they can
  const args = ['--no-sandbox', '--disable-frame-rate-limit', '--disable-gpu-vsync'];
  const browser = await chromium.launch({ executablePath: program(), args });
  const open = (bars: number) =>
    openChart(browser, `http://127.0.0.1:${port}/?visible=100&volume=1&bars=${bars}`);
  try {
    const slow = await frames(open, options);
    const left = await memory(open, options);
    if (!options.smoke && slow.length > 0) throw new Error(`Over 2 ms a frame: ${slow.join(', ')}`);
    if (!options.smoke && left.length > 0) throw new Error(`Memory is left ${left.join(' and ')}`);
  } finally {
    await browser.close();
    server.close();
    await rm(folder, { recursive: true });
  }
}

async function openChart(browser: Browser, url: string): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 390, height: 600 }, deviceScaleFactor: 3 });
  await page.goto(url);
  await page.waitForFunction('window.tick');
  return page;
}

type Open = (bars: number) => Promise<Page>;

async function frames(open: Open, { smoke }: BenchOptions): Promise<string[]> {
  const names = Object.keys(changes) as (keyof typeof changes)[];
  const slow: string[] = [];
  console.log(['  ms a frame'.padEnd(14), ...names.map((name) => name.padStart(8))].join(''));
  for (const bars of smoke ? [1000] : [1000, 10_000, 100_000]) {
    const figures: string[] = [];
    for (const name of names) {
      const page = await open(bars);
      const session = await page.context().newCDPSession(page);
      const count = smoke ? 10 : 240;
      await play(page, changes[name], count);
      const before = await metric(session, 'TaskDuration');
      await play(page, changes[name], count);
      const time = (((await metric(session, 'TaskDuration')) - before) / count) * 1000;
      if (time > 2) slow.push(`${name} with ${bars} bars`);
      figures.push(time.toFixed(2).padStart(8));
      await page.close();
    }
    console.log([`  ${bars} bars`.padEnd(14), ...figures].join(''));
  }
  return slow;
}

async function memory(open: Open, { smoke }: BenchOptions): Promise<string[]> {
  const page = await open(1000);
  const session = await page.context().newCDPSession(page);
  const used = async () => {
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
    await exercise(count / 10);
    const before = await used();
    await exercise(count);
    const growth = (await used()) - before;
    if (growth > 100) left.push(`after ${count} ${what}`);
    console.log(`  ${count} ${what} leave ${growth.toFixed(0)} kB`);
  }
  return left;
}

async function play(page: Page, change: string, count: number): Promise<void> {
  await page.evaluate(`new Promise((done) => {
    let i = 0;
    const frame = () => {
      if (i++ === ${count}) return done();
      ${change};
      requestAnimationFrame(frame);
    };
    requestAnimationFrame(frame);
  })`);
}

async function metric(session: CDPSession, wanted: string): Promise<number> {
  await session.send('Performance.enable');
  const { metrics } = await session.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === wanted)!.value;
}
