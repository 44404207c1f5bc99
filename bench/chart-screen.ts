/*
 * Picks instruments in the chart's search on a slowed page and times each from the click to the
 * first text that names it on a canvas, less the time that the awaited requests were under way.
 * `setMarks` runs in the page and keeps the times in `marks`, which `timeOfPick` arms before each
 * click, while `brokerTime` follows the socket from outside. Afterwards the page is left alone and
 * its long tasks are gathered.
 */
import type { CDPSession, Page } from 'playwright-core';
import { decodeFrame } from '@core/network/frame-decoder';
import { ChartService } from '@sdk/charts/chart-service';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { requestIn } from '../e2e/support/requests';
import type { BenchOptions } from './measure';
import { listed, withPhone } from './phone';

/**
 * In milliseconds, for the median pick.
 */
const LIMIT = 300;
const picks = 'AAPL.nq MSFT.nq NVDA.nq AMZN.nq META.nq AVGO.nq COST.nq NFLX.nq AMD.nq'.split(' ');
/** What the chart waits for, one after the other. */
const awaited = [InstrumentService.commands.instrumentSearch.id, ChartService.commands.chartHistory.id];

interface Marks {
  /** Begins the text by which a chart names its instrument. */
  symbol: string;
  pressed: number;
  drawn: number;
}
declare const marks: Marks;

/** From the tap on a found instrument to its chart, and then how long the page is busy while prices stream. */
export const run = ({ smoke }: BenchOptions) =>
  withPhone(async ({ page, session, slowDown, longTasksDuring }) => {
    // Before `goto`, so that `fillText` is already wrapped when the page's own scripts first draw.
    await page.addInitScript(setMarks);
    await session.send('Network.enable');
    await page.goto('/chart/view');
    await page.locator('#fin-chart canvas').waitFor();
    await slowDown();

    const times: number[] = [];
    for (const symbol of smoke ? picks.slice(0, 1) : picks)
      times.push(await timeOfPick(page, session, symbol));
    // The median: of nine sorted times, 9 >> 1 gives index 4, the fifth. A single time is its own
    // median.
    const time = times.sort((a, b) => a - b)[times.length >> 1]!;
    console.log(
      `  from the tap to the chart: ${time.toFixed(0)} ms beyond the broker's, of ${LIMIT} allowed`,
    );

    const long = await longTasksDuring(() => page.waitForTimeout(smoke ? 500 : 10_000));
    console.log(`  tasks over 50 ms while prices stream: ${listed(long)}`);
    if (!smoke && (time > LIMIT || long.length > 0)) throw new Error('The chart keeps the client waiting');
  });

function setMarks(): void {
  const marks: Marks = { symbol: '', pressed: 0, drawn: 0 };
  Object.assign(window, { marks });
  // Listens in the capture phase, so a handler further down that stops the event cannot hide it.
  // Its time stamp counts from the same origin as `performance.now()`, which lets the two be
  // subtracted.
  addEventListener('click', ({ timeStamp }) => (marks.pressed = timeStamp), true);
  const { fillText } = CanvasRenderingContext2D.prototype;
  CanvasRenderingContext2D.prototype.fillText = function (...text) {
    if (marks.symbol && text[0].startsWith(marks.symbol)) {
      // Only the first matching text counts; later frames draw the name again and would move the
      // mark.
      marks.symbol = '';
      // once this frame is done
      setTimeout(() => (marks.drawn = performance.now()));
    }
    fillText.apply(this, text);
  };
}

async function timeOfPick(page: Page, session: CDPSession, symbol: string): Promise<number> {
  await page.getByRole('button', { name: 'Search' }).click();
  await page.getByPlaceholder('Search').fill(symbol);
  const row = page.locator('kx-instrument-search-row').first();
  await row.getByText(symbol).waitFor();
  // What the typing sends before this second is over stays out of `brokerTime`, which would count
  // an instrument search too.
  await page.waitForTimeout(1000);
  const waiting = brokerTime(session);
  // `drawn` has to be back at 0, or the wait below would end at once with the time of the previous
  // pick.
  await page.evaluate((symbol) => Object.assign(marks, { symbol, drawn: 0 }), symbol);
  await row.click();
  await page.waitForFunction(() => marks.drawn);
  const passed = await page.evaluate(() => marks.drawn - marks.pressed);
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  return passed - waiting();
}

/** Adds up how long the chart's questions are under way, in milliseconds. */
function brokerTime(session: CDPSession): () => number {
  // When each request went out, by its id. Only the first two awaited ones get in.
  const sent = new Map<number, number>();
  let time = 0;
  session.on('Network.webSocketFrameSent', ({ timestamp, response: { payloadData } }) => {
    const request = requestIn(payloadData);
    // older bars come behind the chart's back
    if (request && awaited.includes(request.m) && sent.size < awaited.length) sent.set(request.r, timestamp);
  });
  // Opcode 2 marks a binary frame, whose payload the protocol hands over as base64.
  session.on('Network.webSocketFrameReceived', ({ timestamp, response: { opcode, payloadData } }) => {
    if (opcode !== 2) return;
    decodeFrame(Buffer.from(payloadData, 'base64'), ({ requestId }) => {
      const start = sent.get(requestId ?? 0);
      // These time stamps are in seconds: sent at 12.50 and answered at 12.54 adds 40 ms.
      if (start) time += (timestamp - start) * 1000;
    });
  });
  return () => time;
}
