import { chromium, type BrowserContext, type CDPSession, type Page } from 'playwright-core';
import { decodeFrame } from '@core/network/frame-decoder';
import { ChartService } from '@sdk/charts/chart-service';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { startBroker } from '../broker/broker';
import { cookieNoticeSeen } from '../e2e/support/storage';
import { onFreePort, serveApp } from '../tools/app-server';
import { chromium as program } from '../e2e/support/chromium';
import { builtApp } from './app-build';
import type { BenchOptions } from './measure';

/** A phone's processor against the one that measures. */
const SLOWER = 4;
const LIMIT = 300;
const picks = 'AAPL.nq MSFT.nq NVDA.nq AMZN.nq META.nq AVGO.nq COST.nq NFLX.nq AMD.nq'.split(' ');
/** What the chart waits for, one after the other. */
const awaited = [InstrumentService.commands.instrumentSearch.id, ChartService.commands.chartHistory.id];

interface Marks {
  /** Begins the text by which a chart names its instrument. */
  symbol: string;
  pressed: number;
  drawn: number;
  /** Tasks of more than 50 ms. */
  long: number[];
}
declare const marks: Marks;

/** From the tap on a found instrument to its chart, and then how long the page is busy while prices stream. */
export async function run({ smoke }: BenchOptions): Promise<void> {
  const folder = builtApp();
  const { server, port } = await onFreePort((port) => serveApp(folder, port));
  const broker = await startBroker({ port: port + 1, pace: 100 });
  const browser = await chromium.launch({ executablePath: program(), args: ['--no-sandbox'] });
  try {
    const context = await browser.newContext({
      viewport: { width: 390, height: 844 },
      hasTouch: true,
      isMobile: true,
    });
    await context.addInitScript(cookieNoticeSeen);
    const { page, session } = await openChart(context, `http://127.0.0.1:${port}/chart/view`);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });

    const times: number[] = [];
    for (const symbol of smoke ? picks.slice(0, 1) : picks)
      times.push(await timeOfPick(page, session, symbol));
    const time = times.sort((a, b) => a - b)[times.length >> 1]!;
    console.log(
      `  from the tap to the chart: ${time.toFixed(0)} ms beyond the broker's, of ${LIMIT} allowed`,
    );

    await page.evaluate(() => marks.long.splice(0));
    await page.waitForTimeout(smoke ? 500 : 10_000);
    const long = await page.evaluate(() => marks.long);
    console.log(`  tasks over 50 ms while prices stream: ${long.length ? long.join(', ') : 'none'}`);
    if (!smoke && (time > LIMIT || long.length > 0)) throw new Error('The chart keeps the client waiting');
  } finally {
    await browser.close();
    await broker.close();
    server.close();
    server.closeAllConnections();
  }
}

async function openChart(context: BrowserContext, url: string) {
  const page = await context.newPage();
  await page.addInitScript(() => {
    const marks: Marks = { symbol: '', pressed: 0, drawn: 0, long: [] };
    Object.assign(window, { marks });
    addEventListener('click', ({ timeStamp }) => (marks.pressed = timeStamp), true);
    new PerformanceObserver((list) => {
      marks.long.push(...list.getEntries().map(({ duration }) => duration));
    }).observe({ type: 'longtask' });
    const { fillText } = CanvasRenderingContext2D.prototype;
    CanvasRenderingContext2D.prototype.fillText = function (...text) {
      if (marks.symbol && text[0].startsWith(marks.symbol)) {
        marks.symbol = '';
        // once this frame is done
        setTimeout(() => (marks.drawn = performance.now()));
      }
      fillText.apply(this, text);
    };
    // what is written there goes to whoever measures, and costs more than all the rest
    console.debug = () => {};
  });
  const session = await context.newCDPSession(page);
  await session.send('Network.enable');
  await page.goto(url);
  await page.locator('#fin-chart canvas').waitFor();
  return { page, session };
}

async function timeOfPick(page: Page, session: CDPSession, symbol: string): Promise<number> {
  await page.getByRole('button', { name: 'Search' }).click();
  await page.getByPlaceholder('Search').fill(symbol);
  const row = page.locator('kx-instrument-search-row').first();
  await row.getByText(symbol).waitFor();
  await page.waitForTimeout(1000);
  const waiting = brokerTime(session);
  await page.evaluate((symbol) => Object.assign(marks, { symbol, drawn: 0 }), symbol);
  await row.click();
  await page.waitForFunction(() => marks.drawn);
  const passed = await page.evaluate(() => marks.drawn - marks.pressed);
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  return passed - waiting();
}

/** Adds up how long the chart's questions are under way, in milliseconds. */
function brokerTime(session: CDPSession): () => number {
  const sent = new Map<number, number>();
  let time = 0;
  session.on('Network.webSocketFrameSent', ({ timestamp, response: { payloadData } }) => {
    if (!payloadData.startsWith('{')) return;
    const { p } = JSON.parse(payloadData) as { p?: { m: number; r: number } };
    // older bars come behind the chart's back
    if (p && awaited.includes(p.m) && sent.size < awaited.length) sent.set(p.r, timestamp);
  });
  session.on('Network.webSocketFrameReceived', ({ timestamp, response: { opcode, payloadData } }) => {
    if (opcode !== 2) return;
    decodeFrame(Buffer.from(payloadData, 'base64'), ({ requestId }) => {
      const start = sent.get(requestId ?? 0);
      if (start) time += (timestamp - start) * 1000;
    });
  });
  return () => time;
}
