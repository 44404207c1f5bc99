import { type Page, expect } from '@playwright/test';

/** Each text that a canvas of the page has got, with the row and the column where it stands, the newest last. */
declare const written: Map<string, [row: number, column: number]>;

/** To be called before the page is opened. */
export const keepWritten = (page: Page) =>
  page.addInitScript(() => {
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

/** The newest text like this one, and its row and column in device pixels. */
export const newestText = (page: Page, like: RegExp): Promise<[text: string, row: number, column: number]> =>
  page.evaluate((like) => {
    const [text, place] = [...written].findLast(([text]) => like.test(text)) ?? ['', [NaN, NaN]];
    return [text, ...place];
  }, like);

/** Waits until the chart has written such a text. */
export const expectWritten = (page: Page, like: RegExp) =>
  expect.poll(async () => (await newestText(page, like))[0]).toMatch(like);

/** Nothing that was written before counts any more. */
export const forgetWritten = (page: Page) => page.evaluate(() => written.clear());
