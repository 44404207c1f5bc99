/*
 * Plays touch, wheel and mouse gestures on a chart page and judges them by what the chart then
 * reports: its first visible bar, its number of visible bars, the texts it wrote and the events
 * the page heard. A test calls `open` with a query that sets up the chart, and gets a hand that
 * sends fingers and reads the results. Fingers are placed in CSS pixels, but texts are found in
 * device pixels, three to one at the scale set below. Results that come with an animation or a
 * redraw are polled for.
 */
import type { IChart } from '../../chart/api';
import { expect, type Point, test } from './hand';

declare const chart: IChart;

test.use({ viewport: { width: 390, height: 600 }, deviceScaleFactor: 3 });

test('a thrown chart glides on and slows down, until a tap stops it', async ({ open, page }) => {
  const hand = await open('mode=POINTER');
  await hand.throw([60, 300], [160, 300]);
  // Read once the finger is up, so a further fall of more than five bars can come only from the
  // glide.
  const released = await hand.firstBar();
  await expect.poll(hand.firstBar).toBeLessThan(released - 5);

  await hand.tap([200, 300]);
  const stopped = await hand.firstBar();
  await page.waitForTimeout(200);
  // it still goes to where a whole bar begins
  expect(Math.abs((await hand.firstBar()) - stopped)).toBeLessThanOrEqual(1);
});

test('a finger that rests before it lifts throws nothing', async ({ open, page }) => {
  const hand = await open();
  await hand.drag([60, 300], [260, 300]);
  const moved = await hand.firstBar();
  // The rest between the last move and the lift is the whole difference from a throw. The second
  // wait gives a glide, if there were one, time to show.
  await page.waitForTimeout(150);
  await hand.lift();
  await page.waitForTimeout(200);
  expect(await hand.firstBar()).toBe(moved);
});

test('two fingers zoom, and nothing is tapped when they lift', async ({ open }) => {
  const hand = await open('deals=1');
  const count = await hand.barCount();
  await hand.press([180, 300], [200, 300]);
  // Both pairs have their middle at x = 190, and the gap grows from 20 to 80 pixels, so this is a
  // pure zoom in that leaves fewer bars in view.
  await hand.move(
    [
      [180, 300],
      [200, 300],
    ],
    [
      [150, 300],
      [230, 300],
    ],
  );
  await hand.lift();
  const closer = await hand.barCount();
  expect(closer).toBeLessThan(count);
  // The last zoom event has to carry the very count that the chart itself reports.
  expect((await hand.heard('onZoom')).at(-1)).toEqual(['onZoom', closer]);
  expect(await hand.heard('onDealEdit')).toEqual([]);
});

test('a pinched chart tells the value of the bar that is under its crosshair now', async ({ open, page }) => {
  const hand = await open('mode=POINTER&indicator=rsi');
  const value = async () => {
    // The inner callback runs one frame after the outer one, so a redraw due in the first frame
    // has been made by the time the text is read.
    await page.evaluate(
      () => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))),
    );
    return (await hand.text(/^\d\d\.\d\d$/))[0];
  };
  await hand.tap([120, 200]);
  await expect.poll(value).not.toBe('');
  const fingers: Point[] = [
    [100, 200],
    [140, 200],
  ];
  await hand.press(...fingers);
  // The fingers spread from 40 to 160 pixels around x = 120, the column tapped before. The bars
  // under the crosshair change, and a second tap there must find the value already shown; a stale
  // one would differ.
  await hand.move(fingers, [
    [40, 200],
    [200, 200],
  ]);
  await hand.lift();
  const pinched = await value();
  await hand.tap([120, 200]);
  expect(await value()).toBe(pinched);
});

test('the wheel zooms by a step a notch', async ({ open, page }) => {
  const hand = await open();
  const count = await hand.barCount();
  await page.mouse.move(200, 300);
  await page.mouse.wheel(0, 120);
  // A notch down brings more bars into view, and a notch up has to undo it exactly, back to the
  // first count.
  await expect.poll(hand.barCount).toBeGreaterThan(count);
  await page.mouse.wheel(0, -120);
  await expect.poll(hand.barCount).toBe(count);
});

test('a finger moves the bars and pushes the crosshair along, whose prices the box tells', async ({
  open,
}) => {
  const hand = await open('mode=POINTER');
  // The third item of a found text is its column, which here serves as the place of the crosshair.
  const crosshair = async () => (await hand.text(/^\d\d\.\d\d\.\d{4} /))[2];
  const time = async () => Date.parse((await hand.text(/^\d\d \w{3} \d{4}, /))[0]);
  await expect.poll(crosshair).toBeGreaterThan(0);
  const [firstBar, column, first] = [await hand.firstBar(), await crosshair(), await time()];
  await hand.drag([20, 300], [80, 300]);
  // The finger went 60 CSS pixels to the right, which is 180 device pixels at a scale of 3.
  await expect.poll(crosshair).toBe(column + 60 * 3);
  expect(await hand.firstBar()).toBeLessThan(firstBar);
  await hand.cancel();

  // A tap near the left edge brings the crosshair to an older bar, so the box has to tell an
  // earlier time.
  await hand.tap([30, 300]);
  await expect.poll(time).toBeLessThan(first);
});

test('the ruler tells bars, points and angle', async ({ open }) => {
  const hand = await open('mode=RULER');
  // As many pixels up as to the right, 100 each, give the 45° at the end of the text.
  await hand.drag([60, 300], [160, 200]);
  await expect.poll(async () => (await hand.text(/°$/))[0]).toMatch(/^\d+ \/ [\d,]+\.\d \/ 45°$/);
  await hand.lift();
});

test('a boundary between panes follows a finger that took hold of its handle', async ({ open }) => {
  const hand = await open('indicator=rsi');
  const [, row] = await hand.text(/^RSI/);
  // The row is turned into CSS pixels first; the boundary is then pressed 12 pixels above the
  // title of the pane.
  const boundary = row / 3 - 12;
  await hand.tap([30, boundary]);
  await hand.drag([160, boundary], [160, boundary - 100]);
  await hand.lift();
  // 100 CSS pixels up are 300 device pixels. A precision of -1 lets the row be off by less than 5.
  await expect.poll(async () => (await hand.text(/^RSI/))[1]).toBeCloseTo(row - 300, -1);
});

test('a drag that the system took away leaves nothing behind', async ({ open }) => {
  const hand = await open();
  await hand.drag([100, 300], [200, 300]);
  await hand.cancel();
  const firstBar = await hand.firstBar();
  await hand.press([300, 300]);
  // Three pixels must not shift the bars. A start left over from the cancelled drag would add the
  // way from there and move them.
  await hand.move([[300, 300]], [[303, 300]]);
  expect(await hand.firstBar()).toBe(firstBar);
  await hand.lift();
});

test('what lies over the chart keeps its clicks and its keys', async ({ open, page }) => {
  const hand = await open('mobile=0&indicator=rsi');
  await page.evaluate(() => {
    const style = 'position: fixed; left: 40px; height: 40px; top:';
    document.body.insertAdjacentHTML(
      'beforeend',
      `<button style="${style} 100px" onclick="heard.push(['button'])">Close</button>
       <input style="${style} 150px" value="12" />`,
    );
  });
  // The drag begins on the chart and ends over the button. Letting go there is no click on the
  // button, so the one entry counted below comes from the real click after it.
  await page.mouse.move(200, 120);
  await page.mouse.down();
  await page.mouse.move(60, 120, { steps: 5 });
  await page.mouse.up();
  await page.mouse.click(60, 120);
  expect(await hand.heard('button')).toHaveLength(1);

  const panes = () => page.evaluate(() => chart.getIndicators().length);
  await page.mouse.click(200, 500);
  // With the focus in the field, Delete belongs to the text there and the indicator stays. After a
  // click back on its pane the same key removes it.
  await page.locator('input').click();
  await page.keyboard.press('Delete');
  expect(await panes()).toBe(1);
  await page.mouse.click(200, 500);
  await page.keyboard.press('Delete');
  expect(await panes()).toBe(0);
});

test('a chart that was built unseen has bars as wide as any other', async ({ open, page }) => {
  const hand = await open();
  const count = await hand.barCount();
  await page.evaluate(async () => {
    const place = document.getElementById('place')!;
    place.style.display = 'none';
    // A hidden element has no width, so the chart is built here without a size to work from. Once
    // shown and filled, it must still fit the same number of bars.
    chart.build();
    await new Promise((resolve) => setTimeout(resolve, 50));
    place.style.display = '';
    chart.fill();
  });
  expect(await hand.barCount()).toBe(count);
});
