/*
 * Turns gestures into touch events of the browser's DevTools protocol and reads back what the
 * chart shows, wrote or told its page. The `open` fixture sets up the keeping of texts before it
 * loads a page, then hands out a `Hand` bound to that page. A gesture starts with a press and has
 * to end with a lift or a cancel, or the finger stays down for the next one.
 */
import type { Page } from '@playwright/test';
import type { IChart } from '../../chart/api';
import { test as base } from './page';
import { keepWritten, newestText } from '../support/written';

export { expect } from '@playwright/test';

/**
 * These two live in the browser, so they can be used only inside functions given to `evaluate`.
 */
declare const chart: IChart;
declare const heard: unknown[][];
export type Point = readonly [x: number, y: number];

/** Fingers on a page whose `chart` is the handle of a chart, and what they find there. */
export class Hand {
  constructor(
    readonly page: Page,
    private readonly send: (
      type: 'Start' | 'Move' | 'End' | 'Cancel',
      ...fingers: Point[]
    ) => Promise<unknown>,
  ) {}

  press = (...fingers: Point[]) => this.send('Start', ...fingers);
  /**
   * No points are passed, so all fingers leave at once; the same goes for a cancel.
   */
  lift = () => this.send('End');
  cancel = () => this.send('Cancel');

  /** In the time of some frames, as real fingers do. */
  async move(from: Point[], to: Point[], frames = 8): Promise<void> {
    // Starts at 1 because the press already stands at the first point, and ends exactly on the
    // last. From 60 to 160 in 8 frames, the first step lands on 72.5.
    for (let i = 1; i <= frames; i++) {
      const between = (a: number, b: number) => a + ((b - a) * i) / frames;
      await this.send(
        'Move',
        ...from.map(([x, y], f): Point => [between(x, to[f]![0]), between(y, to[f]![1])]),
      );
      await this.page.waitForTimeout(10);
    }
  }

  /**
   * Leaves the finger down, so a test can look at the chart before it lifts or cancels.
   */
  async drag(from: Point, to: Point): Promise<void> {
    await this.press(from);
    await this.move([from], [to]);
  }

  /** A drag whose finger still moves when it lifts. */
  async throw(from: Point, to: Point): Promise<void> {
    await this.drag(from, to);
    const [x, y] = to;
    // Goes as far again beyond the end: from 60 to 160, the extra move is to 260. The lift is sent
    // without waiting for that move, so no pause takes the speed away.
    await Promise.all([this.send('Move', [2 * x - from[0], 2 * y - from[1]]), this.lift()]);
  }

  async tap(point: Point): Promise<void> {
    await this.press(point);
    await this.lift();
  }

  firstBar = () => this.page.evaluate(() => chart.getVisibleLeftBar());
  barCount = () => this.page.evaluate(() => chart.getVisibleLength());
  /**
   * Inside the callback `heard` is the page's list, not this method. Whole entries come back, with
   * the name of the event first.
   */
  heard = (name: string) => this.page.evaluate((name) => heard.filter(([event]) => event === name), name);

  text = (like: RegExp) => newestText(this.page, like);
}

export async function handOn(page: Page): Promise<Hand> {
  const session = await page.context().newCDPSession(page);
  // A finger's id is its place in the list, so its order must stay the same from press to move.
  return new Hand(page, (type, ...fingers) =>
    session.send('Input.dispatchTouchEvent', {
      type: `touch${type}`,
      touchPoints: fingers.map(([x, y], id) => ({ x, y, id })),
    }),
  );
}

/** The bare page, opened with a query, under a hand. */
export const test = base.extend<{ open: (query?: string) => Promise<Hand> }>({
  open: async ({ page }, use) => {
    await keepWritten(page);
    const hand = await handOn(page);
    await use(async (query = '') => {
      await page.goto(`http://chart/?bars=2000&visible=60&${query}`);
      await page.waitForFunction('window.tick');
      return hand;
    });
  },
});
