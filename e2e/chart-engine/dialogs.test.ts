/*
 * Opens the chart's settings dialog with a right click on a series and checks that what is changed
 * there reaches the chart, with a mouse and with a finger. The chart is a canvas, so a test first
 * finds a series by its pixels with seriesAt, then opens the dialog at that point. Effects are
 * read in two ways: by comparing pictures of the canvas, or by asking the chart for an indicator's
 * stored properties. Points are page pixels and go stale once a series is drawn elsewhere, so they
 * are looked up again after such a change.
 */
import type { Page } from '@playwright/test';
import type { IChart } from '../../chart/api';
import { desktop } from '../support/desktop';
import { centreOf, control, openDialog, rightClick, seriesAt } from './dialogs';
import { expect, test, type Point } from './hand';

/**
 * Exists only in the page, so it can be used inside evaluate callbacks but not in the test's own
 * process.
 */
declare const chart: IChart;

const SCRIPT = '**/dialogs.js*';
const picture = (page: Page) =>
  page.locator('canvas').evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL());
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
/**
 * The key is passed as an argument because the callback runs in the page and cannot see the test's
 * variables.
 */
const stored = (page: Page, key: string) => page.evaluate((key) => chart.getIndicatorProperties(key), key);
/**
 * The table moves up as it scrolls, so its negative offset is turned into a positive distance.
 * This relies on one table being visible at a time.
 */
const scrolled = (page: Page) =>
  page.locator('table:visible').evaluate((table: HTMLElement) => -table.offsetTop);

async function drag(page: Page, from: Point, to: Point): Promise<void> {
  await page.mouse.move(...from);
  await page.mouse.down();
  // Two steps give a move halfway before the one that reaches the target, so the drag is not a
  // single jump.
  await page.mouse.move(...to, { steps: 2 });
  await page.mouse.up();
}

/** The moving average lies over a line chart somewhere; this finds a place where it lies alone. */
async function openControls(page: Page): Promise<void> {
  // Tries column 100, then 113, 126 and so on. The loop has no end of its own: it returns at a
  // match, or seriesAt throws when nothing is drawn near the column.
  for (let column = 100; ; column += 13) {
    const point = await seriesAt(page, column);
    await openDialog(page, point);
    if (await tab(page, 'Controls').count()) return;
    // The wrong series was hit, so its dialog is closed before the next right click.
    await page.keyboard.press('Escape');
  }
}

test.describe('with a mouse', () => {
  test.use(desktop);

  test('the chart follows its dialog, which stays', async ({ page, open }) => {
    await open('mobile=0&type=2');
    const dialog = await openDialog(page, await seriesAt(page, 150));
    await expect(tab(page, 'Volume')).toHaveAttribute('aria-selected', 'true');
    // The picture is taken before the change and polled afterwards, because the redraw may come
    // later. A change that leaves the canvas identical fails here.
    const follows = async (change: () => Promise<void>) => {
      const before = await picture(page);
      await change();
      await expect.poll(async () => (await picture(page)) !== before).toBe(true);
      await expect(dialog).toBeVisible();
    };
    for (const each of await page.getByRole('tab').all()) {
      await each.click();
      await expect(page.locator('table:visible')).toHaveCount(1);
    }

    await tab(page, 'Line').click();
    await control(page, 'Colour').click();
    await follows(() => page.locator('.omx-widgets-colorPickerGradientOverlay').click());
    await follows(() =>
      page.locator('.omx-widgets-colorPickerGradientHue').click({ position: { x: 9, y: 9 } }),
    );
    await page.getByRole('textbox').clear();
    await follows(() => page.keyboard.type('0f0'));
    await page.getByText('{Ter.ColorPicker.Palette}').click();
    // The class carries the colour as a decimal number: 0xf66c59 gives .color_16149593.
    await follows(() => page.locator(`.color_${0xf66c59}`).click());
    await tab(page, 'Line').click();
    for (const list of ['Width', 'Dash', 'Price']) {
      await control(page, list).click();
      // The third option has to differ from the current one, or the picture would stay the same.
      await follows(() => page.getByRole('option').nth(2).click());
    }

    await tab(page, 'General').click();
    const [x, y] = await centreOf(page.getByText('Ruler', { exact: true }));
    // With the mouse, pulling down by 20 scrolls forward by 20. A finger works the other way
    // round, as the touch test below shows.
    await drag(page, [x, y], [x, y + 20]);
    expect(await scrolled(page)).toBe(20);
    await page.mouse.wheel(0, 120);
    await expect.poll(() => scrolled(page)).toBeGreaterThan(70);
    await follows(() => control(page, 'Legend').click());

    const header = page.getByText('{mob.chart.settings}');
    await drag(page, await centreOf(header), [1, 1]);
    // The dialog stops 5 pixels short of the page's edge, though the pointer goes on to 1. The far
    // corner keeps the same margin: 1275 and 795.
    expect(await dialog.boundingBox()).toMatchObject({ x: 5, y: 5 });
    await drag(page, await centreOf(header), [1279, 799]);
    const { x: left, y: top, width, height } = (await dialog.boundingBox())!;
    expect([left + width, top + height]).toEqual([1275, 795]);
  });

  test("an indicator's values are typed, stepped and found again", async ({ page, open }) => {
    await open('mobile=0&type=2&controls=1');
    await openControls(page);
    await control(page, 'Colour').click();
    await page.getByText('{Ter.ColorPicker.Palette}').click();
    for (const cell of [8, 9, 10, 11, 0]) await page.locator('[class*=color_]').nth(cell).click();
    await page.getByText('Controls', { exact: true }).click();
    // Black is the last cell clicked, and the slider shows it with opacity 0.7, the same colour
    // that is read back as c0 below.
    await expect(page.locator('.omx-widgets-sliderBar')).toHaveCSS(
      'background-image',
      /rgba\(0, 0, 0, 0\.7\) 0%/,
    );

    // the Tab key brings what it reaches into view
    await page.locator('textarea').focus();
    await page.keyboard.press('Tab');
    await expect(control(page, 'Opacity')).toBeInViewport({ ratio: 1 });
    const [x, y] = await centreOf(control(page, 'Opacity'));
    // Goes far past the slider's end and off its line, so the value must stop at 1, which is
    // stored as c11.
    await drag(page, [x, y], [x + 600, y - 30]);
    await drag(page, await centreOf(page.getByText('{mob.chart.settings}')), [600, 799]);
    await control(page, 'Font').press('Enter');
    const list = (await page.locator('.omx1-dropdown').boundingBox())!;
    // The dialog now sits at the bottom edge, so the list must still end inside the page, at 790.
    expect(list.y + list.height).toBe(790);

    await tab(page, 'SMA').click();
    const period = control(page, 'Period');
    await period.selectText();
    // The value goes from 8 to 9 with the spinner, to 10 with the arrow key, and back to 9 with
    // the wheel turned down.
    await page.keyboard.type('8');
    await page.locator('.omx-spinner-up:visible').click();
    await page.keyboard.press('ArrowUp');
    await expect(period).toHaveValue('10');
    await page.mouse.wheel(0, 120);
    await expect(period).toHaveValue('9');
    await page.keyboard.press('Escape');
    expect(await stored(page, 'sma0')).toMatchObject({
      sma: { a2: { y: 9 } },
      controls: { c0: { y: 'rgba(0,0,0,0.7)' }, c11: { y: 1 } },
    });
    // Another period draws the average elsewhere, so its place is searched for again.
    await openControls(page);
    await tab(page, 'SMA').click();
    await expect(period).toHaveValue('9');
  });

  test('however it is closed, nothing of it stays on the page', async ({ page, open }) => {
    await open('mobile=0&indicator=atr');
    // The search starts at 560 pixels from the top, below the main series, to meet the indicator.
    const point = await seriesAt(page, 150, 560);
    const count = () => page.locator('*').count();
    const before = await count();
    const indicators = () => page.evaluate(() => chart.getIndicators().length);
    await page.mouse.click(60, 740);
    for (const close of [
      () => page.getByRole('button', { name: 'Close' }).click(),
      () => page.keyboard.press('Escape'),
      () => page.mouse.click(60, 740),
      () => page.evaluate(() => void dispatchEvent(new Event('resize'))),
      () => page.evaluate(() => chart.removeIndicator('atr0', true)),
    ]) {
      await openDialog(page, point);
      await control(page, 'Width').click();
      // With the list open, Delete must neither remove the indicator nor close the list.
      await page.keyboard.press('Delete');
      expect(await indicators()).toBe(1);
      await expect(page.getByRole('listbox')).toBeVisible();
      await close();
      // The count was taken before any dialog was opened, so an element left behind by any round
      // shows up here.
      await expect.poll(count).toBe(before);
    }
  });

  test('the script is asked for at the first opening, and again when it was none', async ({ page, open }) => {
    const asked: string[] = [];
    let serve = () => {};
    // The first answer is an error, the second a successful one that holds no script, and later
    // ones wait until the test calls serve.
    await page.route(SCRIPT, async (route) => {
      const count = asked.push(route.request().url());
      if (count === 1) return route.fulfill({ status: 404 });
      if (count === 2) return route.fulfill({ contentType: 'text/html', body: '<!doctype html>' });
      await new Promise<void>((resolve) => (serve = resolve));
      return route.fallback();
    });
    await open();
    await rightClick(page, await seriesAt(page, 150));
    await open('mobile=0');
    const point = await seriesAt(page, 150);
    expect(asked).toEqual([]);
    // Clicks again until the third request, since each failure must allow another attempt. The
    // third is held back, and clicks during that wait must not ask again.
    await expect.poll(() => rightClick(page, point).then(() => asked.length), { intervals: [20] }).toBe(3);
    // Every attempt needs an address of its own, so a failed answer cannot be reused from a cache.
    expect(new Set(asked).size).toBe(3);
    await rightClick(page, point);
    serve();
    await expect(page.getByRole('dialog')).toHaveCount(1);

    await open('mobile=0');
    await rightClick(page, await seriesAt(page, 150));
    await expect.poll(() => asked.length).toBe(4);
    // The chart is rebuilt while the script is on its way, so the dialog requested before must no
    // longer open.
    await page.evaluate(() => chart.build());
    // Waiting starts before the answer is released; otherwise the event could pass unnoticed.
    const served = page.waitForEvent('requestfinished');
    serve();
    await served;
    // Makes another round trip through the page first, because a count of zero would pass at once,
    // even if a dialog were about to open.
    await seriesAt(page, 150);
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await openDialog(page, await seriesAt(page, 150));
    expect(asked).toHaveLength(4);
  });
});

test('a finger reaches every control, and what it typed outlasts the close button', async ({
  page,
  open,
}) => {
  const hand = await open('mobile=0&type=2&controls=1');
  await openControls(page);
  await hand.tap(await centreOf(page.locator('.omx-spinner-up').first()));
  await expect(control(page, 'Period')).toHaveValue('15');
  // A tap on the spinner must not focus the field.
  await expect(control(page, 'Period')).not.toBeFocused();
  // a finger may set out from a button
  const [column, row] = await centreOf(page.locator('.omx-spinner-up').first());
  await hand.drag([column, row], [column, row - 60]);
  await hand.lift();
  await expect.poll(() => scrolled(page)).toBeGreaterThan(30);
  // The finger set out from the spinner but scrolled, so the value must not step to 16.
  await expect(control(page, 'Period')).toHaveValue('15');
  await control(page, 'Dash').tap();
  await page.getByRole('option').first().tap();

  const dialog = page.getByRole('dialog');
  const [x, y] = await centreOf(page.getByText('{mob.chart.settings}'));
  await hand.drag([x, y], [x, 1]);
  await hand.lift();
  await expect.poll(() => dialog.boundingBox()).toMatchObject({ x: 5, y: 5, width: 380 });

  await hand.drag([100, 450], [100, 60]);
  await hand.lift();
  await expect(control(page, 'Font')).toBeInViewport({ ratio: 1 });
  const end = await scrolled(page);
  const [left, top] = await centreOf(control(page, 'Opacity'));
  // The finger also moves 40 pixels down, yet the slider keeps the gesture: the table does not
  // scroll, and the opacity ends at 0.
  await hand.drag([left, top], [10, top + 40]);
  await hand.lift();
  expect(await scrolled(page)).toBe(end);

  await control(page, 'Text').first().focus();
  await page.keyboard.type('€ <b>');
  // Close is tapped while the text field still has the focus, so the typed text must be stored
  // without leaving the field first.
  await hand.tap(await centreOf(page.getByRole('button', { name: 'Close' })));
  await expect(dialog).toHaveCount(0);
  // The euro sign is stored by its decimal character number, 8364, while the angle brackets of <b>
  // stay as typed.
  expect(await stored(page, 'sma0')).toMatchObject({
    controls: { c1: { y: 15 }, c3: { y: 0 }, c7: { y: '<[U8364]> <b>' }, c11: { y: 0 } },
  });
});
