import { type CDPSession, type Page, chromium } from 'playwright-core';
import { type Broker, startBroker } from '../broker/broker';
import { chromium as program, chromiumArgs } from '../e2e/support/chromium';
import { cookieNoticeSeen } from '../e2e/support/storage';
import { onFreePort, serveApp } from '../tools/app-server';
import { builtApp } from './app-build';

/** A phone's processor against the one that measures. */
const SLOWER = 4;
/** Pixels. */
const STEP = 25;

declare const longTasks: number[];

export interface Phone {
  page: Page;
  session: CDPSession;
  broker: Broker;
  /** From now on the processor is as slow as a phone's. */
  slowDown(): Promise<unknown>;
  /** How long each task of more than 50 ms took that ran meanwhile. */
  longTasksDuring(work: () => Promise<unknown>): Promise<number[]>;
  /** A finger goes from one point to another, a step a frame. */
  swipe(from: Point, to: Point): Promise<void>;
}

type Point = readonly [x: number, y: number];

/** Lends an empty page of a phone's size, with the built app behind its addresses and a broker whose prices race. */
export async function withPhone(use: (phone: Phone) => Promise<void>): Promise<void> {
  const folder = builtApp();
  const { server, port } = await onFreePort((port) => serveApp(folder, port));
  const broker = await startBroker({ port: port + 1, pace: 100 });
  const browser = await chromium.launch({ executablePath: program(), args: chromiumArgs });
  try {
    const page = await browser.newPage({
      baseURL: `http://127.0.0.1:${port}`,
      viewport: { width: 390, height: 844 },
      hasTouch: true,
      isMobile: true,
    });
    await page.addInitScript(cookieNoticeSeen);
    await page.addInitScript(watchTasks);
    const session = await page.context().newCDPSession(page);
    await use({
      page,
      session,
      broker,
      slowDown: () => session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER }),
      async longTasksDuring(work) {
        await page.evaluate(() => longTasks.splice(0));
        await work();
        return page.evaluate(() => longTasks);
      },
      swipe: (from, to) => swipe(session, from, to),
    });
  } finally {
    await browser.close();
    await broker.close();
    server.close();
    server.closeAllConnections();
  }
}

export const listed = (tasks: readonly number[]) => tasks.join(', ') || 'none';

function watchTasks(): void {
  Object.assign(window, { longTasks: [] });
  new PerformanceObserver((list) => {
    longTasks.push(...list.getEntries().map(({ duration }) => duration));
  }).observe({ type: 'longtask' });
  // what is written there goes to whoever measures, and costs more than all the rest
  console.debug = () => {};
}

async function swipe(session: CDPSession, [x, y]: Point, [toX, toY]: Point): Promise<void> {
  const steps = Math.ceil(Math.hypot(toX - x, toY - y) / STEP);
  for (let step = 0; step <= steps; step++) {
    await session.send('Input.dispatchTouchEvent', {
      type: step ? 'touchMove' : 'touchStart',
      touchPoints: [{ x: x + ((toX - x) * step) / steps, y: y + ((toY - y) * step) / steps }],
    });
  }
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}
