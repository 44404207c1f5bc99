import type { Page } from '@playwright/test';
import type { IChart } from '../chart/api';
import { test as base } from './chart-page';

export { expect } from '@playwright/test';

declare const chart: IChart;
declare const heard: unknown[][];
/** Each text that the chart wrote, with the row and the column where it stands, the newest last. */
declare const written: Map<string, [row: number, column: number]>;

export type Point = readonly [x: number, y: number];

/** Fingers on the bare page, and what they find there. */
export class Hand {
  constructor(
    readonly page: Page,
    private readonly send: (
      type: 'Start' | 'Move' | 'End' | 'Cancel',
      ...fingers: Point[]
    ) => Promise<unknown>,
  ) {}

  press = (...fingers: Point[]) => this.send('Start', ...fingers);
  lift = () => this.send('End');
  cancel = () => this.send('Cancel');

  /** In the time of some frames, as real fingers do. */
  async move(from: Point[], to: Point[], frames = 8): Promise<void> {
    for (let i = 1; i <= frames; i++) {
      const between = (a: number, b: number) => a + ((b - a) * i) / frames;
      await this.send(
        'Move',
        ...from.map(([x, y], f): Point => [between(x, to[f]![0]), between(y, to[f]![1])]),
      );
      await this.page.waitForTimeout(10);
    }
  }

  async drag(from: Point, to: Point): Promise<void> {
    await this.press(from);
    await this.move([from], [to]);
  }

  /** A drag whose finger still moves when it lifts. */
  async throw(from: Point, to: Point): Promise<void> {
    await this.drag(from, to);
    const [x, y] = to;
    await Promise.all([this.send('Move', [2 * x - from[0], 2 * y - from[1]]), this.lift()]);
  }

  async tap(point: Point): Promise<void> {
    await this.press(point);
    await this.lift();
  }

  firstBar = () => this.page.evaluate(() => chart.getVisibleLeftBar());
  barCount = () => this.page.evaluate(() => chart.getVisibleLength());
  heard = (name: string) => this.page.evaluate((name) => heard.filter(([event]) => event === name), name);

  /** The newest text like this one, and its row and column in device pixels. */
  text = (like: RegExp): Promise<[text: string, row: number, column: number]> =>
    this.page.evaluate((like) => {
      const [text, place] = [...written].findLast(([text]) => like.test(text)) ?? ['', [NaN, NaN]];
      return [text, ...place];
    }, like);
}

/** The bare page, opened with a query, under a hand. */
export const test = base.extend<{ open: (query?: string) => Promise<Hand> }>({
  open: async ({ page }, use) => {
    await page.addInitScript(() => {
      const texts = new Map<string, [number, number]>();
      Object.assign(window, { written: texts });
      const { fillText } = CanvasRenderingContext2D.prototype;
      CanvasRenderingContext2D.prototype.fillText = function (text, x, y, width) {
        texts.delete(text);
        texts.set(text, [y, x]);
        if (width === undefined) fillText.call(this, text, x, y);
        else fillText.call(this, text, x, y, width);
      };
    });
    const session = await page.context().newCDPSession(page);
    await use(async (query = '') => {
      await page.goto(`http://chart/?bars=2000&visible=60&${query}`);
      await page.waitForFunction('window.tick');
      return new Hand(page, (type, ...fingers) =>
        session.send('Input.dispatchTouchEvent', {
          type: `touch${type}`,
          touchPoints: fingers.map(([x, y], id) => ({ x, y, id })),
        }),
      );
    });
  },
});
