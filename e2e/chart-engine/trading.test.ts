/*
 * Taps and drags the labels of orders, deals and stops, and checks which calls reach the page,
 * with which ids and prices. `placeOf` finds a label by its text and gives the point to press. The
 * first tests use the page's own sample deals and events; those in a terminal add another script,
 * one order and one deal, and then play the host, whose `answer` accepts or refuses a change.
 */
import type { IChart } from '../../chart/api';
import type { Hand, Point } from './hand';
import { expect, test } from './hand';

declare const chart: IChart;
declare const answer: (isTaken: boolean) => void;

const RATIO = 3;
test.use({ viewport: { width: 390, height: 600 }, deviceScaleFactor: RATIO });

/** A little into the text. */
async function placeOf(hand: Hand, text: RegExp): Promise<Point> {
  // Waits until the chart has written the text, since its place can't be worked out before.
  await expect.poll(async () => (await hand.text(text))[0]).not.toBe('');
  const [, row, column] = await hand.text(text);
  // Device pixels become CSS pixels, then 4 to the right and 3 up. A text at column 300 and row
  // 600 is pressed at 104, 197.
  return [column / RATIO + 4, row / RATIO - 3];
}

test('a tapped order, deal or stop is opened by its own id', async ({ open }) => {
  const hand = await open('deals=1');
  await hand.tap(await placeOf(hand, /^LIMIT$/));
  await hand.tap(await placeOf(hand, /USD$/));
  await hand.tap(await placeOf(hand, /^TP$/));
  // This id is 2^53 + 1, which a number can't hold: it would turn into 9007199254740992. It must
  // stay a string all the way.
  expect(await hand.heard('onOrderEdit')).toEqual([['onOrderEdit', '9007199254740993']]);
  // The label of the deal and that of its take profit both open the same deal, hence two equal
  // entries.
  expect(await hand.heard('onDealEdit')).toEqual(Array(2).fill(['onDealEdit', '9007199254740997']));
});

test('a page that fails on a tap leaves the mouse working', async ({ open, page }) => {
  const hand = await open('deals=1');
  await page.evaluate(() =>
    chart.setEditTradingObjectHandler({
      onOrderEdit() {
        throw new Error('No such order');
      },
      onDealEdit() {},
    }),
  );
  // Waiting begins before the tap, or the error could be thrown before anyone listens.
  const failed = page.waitForEvent('pageerror');
  await hand.tap(await placeOf(hand, /^LIMIT$/));
  await failed;
  // the mouse pauses for a moment after a touch
  await page.waitForTimeout(600);
  const count = await hand.barCount();
  await page.mouse.move(200, 300);
  await page.mouse.wheel(0, 120);
  // A gesture left half done by the error would keep the wheel from zooming.
  await expect.poll(hand.barCount).toBeGreaterThan(count);
});

test('a tapped dividend is told once', async ({ open, page }) => {
  const hand = await open('period=1440&events=1');
  await hand.tap(await placeOf(hand, /^D$/));
  // A tap that was kept instead of used up would be told again on this redraw, and the list below
  // would have two entries.
  await page.evaluate(() => chart.redrawChart());
  await page.waitForTimeout(100);
  expect(await hand.heard('onEventShow')).toEqual([
    ['onEventShow', { id: '010000000000000000000000', type: 'dividends' }],
  ]);
});

test.describe('in a terminal', () => {
  let hand: Hand;

  test.beforeEach(async ({ open, page }) => {
    hand = await open();
    await page.addScriptTag({ url: 'http://chart/terminal.js' });
    await page.evaluate(() => {
      chart.updateOrder('9007199254740993', true, true, '1.08', 1);
      chart.updateDeal('5', true, '1.086', '7', '1', null, '1.082', '', '-40', 'USD');
    });
  });

  // In device pixels, which is why the distances below are multiplied by the ratio.
  const limitRow = async () => (await hand.text(/^LIMIT$/))[1];

  for (const isTaken of [true, false]) {
    test(`a dragged order ${isTaken ? 'stays' : 'goes back'} as the host wants it`, async ({ page }) => {
      const [x, y] = await placeOf(hand, /^LIMIT$/);
      const row = await limitRow();
      await hand.drag([x, y], [x, y - 60]);
      await hand.lift();
      // The label stays where it was dropped while the host has not answered: 60 CSS pixels up,
      // 180 in device pixels.
      await expect.poll(limitRow).toBeCloseTo(row - 60 * RATIO, -1);
      const [[, id, price]] = (await hand.heard('modifyOrder')) as [[string, string, number]];
      // Comparing the price with its own rounding proves that it was sent with five decimals at
      // most.
      expect([id, price]).toEqual(['9007199254740993', Number(price.toFixed(5))]);
      expect(price).toBeGreaterThan(1.08);

      // A yes keeps the label at its new row, and a no takes it back to the old one.
      await page.evaluate((isTaken) => answer(isTaken), isTaken);
      await expect.poll(limitRow).toBeCloseTo(isTaken ? row - 60 * RATIO : row, -1);
    });
  }

  test('a held label goes back when the system takes the finger, and nothing is asked', async () => {
    const [x, y] = await placeOf(hand, /^LIMIT$/);
    const row = await limitRow();
    await hand.drag([x, y], [x, y - 60]);
    // Waits until the label has visibly left its row, or the return below would prove nothing.
    await expect.poll(limitRow).toBeLessThan(row - 100);
    await hand.cancel();
    await expect.poll(limitRow).toBe(row);
    expect(await hand.heard('modifyOrder')).toEqual([]);
    // the next finger moves the chart again
    const firstBar = await hand.firstBar();
    // If the label were still held, this finger would pull it and the bars would stay.
    await hand.drag([60, 300], [200, 300]);
    expect(await hand.firstBar()).toBeLessThan(firstBar);
    await hand.lift();
  });

  test('the label of a deal pulls out its take profit, and the cross of a stop removes it', async ({
    page,
  }) => {
    const [x, y] = await placeOf(hand, /^7$/);
    await hand.drag([x, y], [x, y - 40]);
    await hand.lift();
    // Within 0.005 of 1.087, as the exact price depends on the pixel where the finger lifts.
    const takeProfit = expect.closeTo(1.087, 2);
    // Both stops travel in one call, so the untouched stop loss has to be sent along with its old
    // value.
    expect(await hand.heard('modifyDealStops')).toEqual([
      ['modifyDealStops', '5', { takeProfit, stopLoss: 1.082 }],
    ]);
    await page.evaluate(() => answer(true));

    const [priceX, priceY] = await placeOf(hand, /^1\.08200$/);
    // The cross is to the left of the price, 15 pixels from the point that `placeOf` gives.
    await hand.tap([priceX - 15, priceY]);
    // A removed stop is sent as 0, and the take profit accepted before is kept.
    expect((await hand.heard('modifyDealStops')).at(-1)).toEqual([
      'modifyDealStops',
      '5',
      { takeProfit, stopLoss: 0 },
    ]);
  });
});
