/*
 * Places, edits and removes drawings on the chart with a mouse and with a finger, and checks when
 * the script behind the tools is fetched. A tool is chosen from the page's list and its points are
 * then clicked or tapped on the canvas. Since the canvas has no elements to query, results come
 * from the texts the chart writes while drawing and from the chart's own list of drawings. Texts
 * written earlier can linger, so shown clears them and forces a redraw before it reads.
 */
import type { Page, Route } from '@playwright/test';
import type { IChart } from '../../chart/api';
import { desktop } from '../support/desktop';
import { forgetWritten } from '../support/written';
import { control, openDialog } from './dialogs';
import { expect, test, type Hand, type Point } from './hand';

declare const chart: IChart;

const SCRIPT = '**/drawings.js*';
/** Bars, points and angle of a line that is selected or under the mouse. */
const MEASUREMENT = /^\d+ \/ .* \/ -?\d+°$/;

/**
 * Only the names are returned, because the drawings' methods would not survive the way out of the
 * page.
 */
const names = (page: Page) => page.evaluate(() => chart.getTAs().map((drawing) => drawing.getName()));
const choose = (page: Page, mode: string) =>
  page.getByLabel('Drawing tool').selectOption(`CHART_DRAW_${mode}`);

/**
 * May be given fewer points than the tool needs; the drawing is then left unfinished, as the
 * loading test does with a single point of a line.
 */
async function draw(page: Page, mode: string, ...points: Point[]): Promise<void> {
  await choose(page, mode);
  for (const point of points) await page.mouse.click(...point);
}

/** Text, row and column of something that the chart writes when it is drawn anew. */
async function shown({ page, text }: Hand, like: RegExp) {
  // Forgetting comes before the redraw, so a match can only come from texts written since.
  await forgetWritten(page);
  await page.evaluate(() => chart.fill());
  return text(like);
}

test.describe('with a mouse', () => {
  test.use(desktop);

  test('a text is typed, and an anchor is moved in the dialog', async ({ page, open }) => {
    const hand = await open('tools');
    const dialog = page.getByRole('dialog');
    await draw(page, 'TEXT', [100, 100], [260, 160]);
    await dialog.locator('textarea').fill('€ <b>\nbelow');
    await control(page, 'Size').selectText();
    await control(page, 'Size').pressSequentially('12');
    await page.keyboard.press('Escape');
    await expect(dialog).toBeHidden();
    await page.evaluate(() => chart.changeChartType(2));
    const [, row, column] = await shown(hand, /^€ <b>$/);
    // The second line starts in the same column and 12 pixels lower, which is the size typed
    // above.
    expect(await hand.text(/^below$/)).toEqual(['below', row + 12, column]);
    // A point just left of the letters and below the second line, which must still count as part
    // of the text drawing.
    const side: Point = [column - 2, row + 28];
    await page.mouse.click(...side);
    await openDialog(page, side);
    await expect(dialog.locator('textarea')).toHaveValue('€ <b>\nbelow');
    await page.keyboard.press('Escape');

    await draw(page, 'LINE', [400, 600], [820, 600]);
    const [before] = await shown(hand, MEASUREMENT);
    await openDialog(page, [600, 600]);
    await dialog.getByText('{anchors}').click();
    const time = control(page, '{anchorTime}').last();
    await time.press('ArrowUp');
    await page.keyboard.press('Escape');
    await page.evaluate(() => chart.redrawChart());
    await page.mouse.move(610, 600);
    // parseInt stops at the first slash, so only the count of bars is compared: moving the last
    // anchor by one step adds exactly one.
    expect(parseInt((await shown(hand, MEASUREMENT))[0])).toBe(parseInt(before) + 1);

    await page.mouse.click(610, 600);
    await page.keyboard.press('Delete');
    expect(await names(page)).toEqual(['{ta_text}']);
  });

  test('the tools come when they are needed, late or at the second attempt', async ({ page, open }) => {
    const requests: Route[] = [];
    // Requests are kept unanswered, so the test decides when and with what each one ends.
    await page.route(SCRIPT, (route) => void requests.push(route));
    const hand = await open('tools');
    await page.mouse.click(400, 300);
    expect(requests).toEqual([]);

    await choose(page, 'LINE');
    await expect.poll(() => requests.length).toBe(1);
    // A successful answer that holds no script counts as a failed load, after which the chart must
    // respond to the mouse again.
    await requests[0]!.fulfill({ contentType: 'text/html', body: '<!doctype html>' });
    // the mouse moves the chart again
    const first = await hand.firstBar();
    // The page may need a moment to take in the failure, so the drag is repeated until the first
    // visible bar is an older one.
    await expect(async () => {
      await page.mouse.move(300, 300);
      await page.mouse.down();
      await page.mouse.move(500, 300, { steps: 2 });
      await page.mouse.up();
      expect(await hand.firstBar()).toBeLessThan(first);
    }).toPass();

    // The line's first point is clicked and the mouse moved on before the script arrives; neither
    // may be lost.
    await draw(page, 'LINE', [400, 300]);
    await page.mouse.move(600, 300);
    await expect.poll(() => requests.length).toBe(2);
    await requests[1]!.fallback();
    // From 400 to 600 pixels the line spans 9 or 10 bars. Both ends are at the same height, so the
    // change and the angle are zero.
    await expect.poll(async () => (await hand.text(MEASUREMENT))[0]).toMatch(/^(9|10) \/ 0.0 \/ 0°$/);
    await page.mouse.click(600, 300);
    expect(await names(page)).toEqual(['{ta_line}']);
  });
});

test.describe('with a finger', () => {
  test.use({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 2, hasTouch: true, isMobile: true });

  test('a drawing is placed and dragged, and has buttons inside the chart', async ({ page, open }) => {
    const hand = await open('tools');
    const buttons = page.locator('.ta-touch-controls');
    await choose(page, 'PRICE_LABEL');
    // So close to the top edge there is little room above the drawing, yet the buttons must be
    // wholly in view.
    await hand.tap([150, 12]);
    await expect(buttons).toBeInViewport({ ratio: 1 });
    await hand.drag([150, 12], [150, 300]);
    await hand.lift();
    await page.getByRole('button', { name: 'Edit' }).tap();
    await expect(page.getByRole('dialog')).toBeVisible();

    // older bars take the dialog away, and leave the drawing where it is
    await page.evaluate(() => chart.loadMoreData());
    await expect(page.getByRole('dialog')).toBeHidden();
    await hand.tap([150, 300]);
    await hand.tap([150, 300]);
    await page.getByRole('button', { name: 'Remove' }).tap();
    await expect(buttons).toBeHidden();
    expect(await names(page)).toEqual([]);
  });

  // A narrow upright screen and a low wide one, each of which leaves the field different room.
  for (const [width, height] of [
    [360, 640],
    [740, 360],
  ] as const) {
    test(`the time of an anchor is read whole on ${width} by ${height} pixels`, async ({ page, open }) => {
      await page.setViewportSize({ width, height });
      const hand = await open('tools');
      await choose(page, 'PRICE_LABEL');
      await hand.tap([150, 100]);
      await page.getByRole('button', { name: 'Edit' }).tap();
      await page.getByText('{anchors}').tap();
      const field = control(page, '{anchorTime}');
      await expect(field).toHaveValue(/:00$/);
      // The scroll width exceeds the client width as soon as part of the value is cut off, so zero
      // means it fits.
      expect(await field.evaluate((input) => input.scrollWidth - input.clientWidth)).toBe(0);
    });
  }
});
