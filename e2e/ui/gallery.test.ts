/*
 * Tries the fields, dialogs, calendar, toasts and charts of the gallery page in a browser. The
 * page is loaded afresh before each test, so no test depends on what another left behind. Tests of
 * dialogs go through open, which returns only when the dialog has come in; they then work inside
 * ion-modal and can read from the output element what the dialog answered.
 */
import type { Page } from '@playwright/test';
import { expectNoBarrier } from '../support/barriers';
import { boxAtRest, tapTwice } from '../support/finger';
import { expect, test, visit } from '../support/fixtures';

test.beforeEach(async ({ page }) => {
  await page.goto('/gallery');
  await expect(page.getByRole('heading', { name: 'Gallery' })).toBeVisible();
});

const dialog = (page: Page) => page.locator('ion-modal');
const answer = (page: Page) => page.locator('kx-gallery-modals output');

async function open(page: Page, name: string) {
  // Names match by substring unless exact is set, so "Day" would also find "Days" and "Days and
  // times".
  await page.locator('kx-gallery-modals').getByRole('button', { name, exact: true }).click();
  // it takes the focus once it has come in
  await expect(dialog(page)).toHaveClass(/show-modal/);
}

for (const width of [390, 1280]) {
  // The width is part of the title because two tests in one file may not have the same title.
  test(`has nothing that keeps somebody out at ${width} px`, async ({ page }) => {
    await page.setViewportSize({ width, height: 800 });
    await expectNoBarrier(page, 'the page');
    for (const name of ['Simple list', 'Long list', 'Days and times', 'Information', 'Cost', 'Full screen']) {
      await open(page, name);
      await expectNoBarrier(page, name);
      await page.keyboard.press('Escape');
      // The old dialog has to be out of the page first, or the next open could take its show-modal
      // class for that of the new one.
      await expect(dialog(page)).toHaveCount(0);
    }
  });
}

test('whatever a finger presses is 44 px high', async ({ page }) => {
  const tooLow = await page.evaluate(() =>
    [...document.querySelectorAll('main :is(button, ion-button, ion-radio, [role=button])')]
      .filter((control) => {
        // elementFromPoint finds nothing outside the viewport, so each control is brought to the
        // middle before it is probed.
        control.scrollIntoView({ block: 'center' });
        const { left, top, width, height } = control.getBoundingClientRect();
        // Probes the point y px below the middle of the control. A button 30 px high with its
        // middle at 400 reaches from 385 to 415, so the points 379 and 421 miss it unless its
        // touch area is larger than its box. At 44 px it reaches 22 px either way, and the probes
        // at 21 lie just inside.
        const hits = (y: number) =>
          control.contains(document.elementFromPoint(left + width / 2, top + height / 2 + y));
        // The middle has to be hit too, so a control that is hidden or covered is left out instead
        // of being reported as too low.
        return hits(0) && !(hits(-21) && hits(21));
      })
      .map((control) => control.outerHTML.slice(0, 200)),
  );
  expect(tooLow).toEqual([]);
});

test('a number field takes numbers only, by key, paste and drop', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  const price = page.getByLabel('Price');
  await price.click();
  // What remains is 12.34: the leading point and the letter are gone, the comma has become the
  // decimal point, and nothing is kept after the second decimal.
  await page.keyboard.type('.1a2,3456');
  await expect(price).toHaveValue('12.34');
  await page.keyboard.press('ControlOrMeta+z');
  await expect(price).not.toHaveValue('12.34');

  // Pastes into whatever has the focus, so the field must be clicked first.
  const paste = async (text: string) => {
    await page.evaluate((copied) => navigator.clipboard.writeText(copied), text);
    await page.keyboard.press('ControlOrMeta+v');
  };
  const difference = page.getByLabel('Difference');
  await difference.click();
  // The sign stays, the space between the thousands and the currency go, and the comma becomes a
  // point.
  await paste('-1 234,5 USD');
  await expect(difference).toHaveValue('-1234.5');

  const code = page.getByLabel('Code');
  await code.click();
  // Puts the caret behind what the field already holds, wherever the click had set it. The paste
  // is then cut off at six digits.
  await page.keyboard.press('End');
  await paste('56789');
  await expect(code).toHaveValue('123456');

  await price.fill('');
  // A DataTransfer exists only in the page. evaluateHandle leaves it there and returns a reference
  // that dispatchEvent can hand to the drop event.
  const dropped = await page.evaluateHandle(() => {
    const data = new DataTransfer();
    data.setData('text', 'about 7.5');
    return data;
  });
  await price.dispatchEvent('drop', { dataTransfer: dropped });
  await expect(price).toHaveValue('7.5');
});

test('a number field takes the digits of any script, however they are typed', async ({ page, context }) => {
  // A DevTools session, which only Chromium offers, can send composed text as an input method
  // does; page.keyboard has no call for that.
  const hand = await context.newCDPSession(page);
  const price = page.getByLabel('Price');
  await price.fill('');
  await price.click();
  // These are the Arabic digits 1 and 2, the Arabic decimal separator, then 3, 4 and 5. The third
  // decimal is dropped, which leaves 12.34.
  for (const key of '١٢٫٣٤٥') {
    await hand.send('Input.dispatchKeyEvent', { type: 'keyDown', key, text: key });
    await hand.send('Input.dispatchKeyEvent', { type: 'keyUp', key });
  }
  await expect(price).toHaveValue('12.34');

  const code = page.getByLabel('Code');
  await code.fill('');
  await code.click();
  // Each call replaces the whole text under composition, so the second one carries both Thai
  // digits, 1 and 2. insertText then commits them, and they must count once only.
  for (const text of ['๑', '๑๒']) {
    await hand.send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    });
  }
  await hand.send('Input.insertText', { text: '๑๒' });
  await expect(code).toHaveValue('12');
});

test('a search tells what was typed once it rests, and when it was cleared', async ({ page }) => {
  const told = page.locator('#searched');
  await page.getByRole('textbox', { name: 'Search' }).fill('ts');
  await expect(told).toHaveText('ts');
  await page.getByRole('button', { name: 'Clear' }).first().tap();
  await expect(told).toHaveText('cleared');
  await expect(page.getByRole('textbox', { name: 'Search' })).toHaveValue('');
});

test('clearing a chip does not pick it', async ({ page }) => {
  const chips = page.locator('kx-chips-filter').nth(1);
  // Exact, because the name "Clear USA" contains "USA" as well.
  await chips.getByRole('button', { name: 'USA', exact: true }).click();
  await expect(page.locator('#chip')).toHaveText('picked usa');
  await chips.getByRole('button', { name: 'Clear USA' }).click();
  await expect(page.locator('#chip')).toHaveText('cleared usa');
});

test('a dialog closes by its button, by escape, by going back and by pulling it down', async ({ page }) => {
  await open(page, 'Simple list');
  await dialog(page).getByRole('button', { name: 'Bars' }).click();
  await expect(answer(page)).toHaveText(/"value":"Bars"/);

  await open(page, 'Information');
  await page.keyboard.press('Escape');
  // Escape closes the dialog without a value, which the page shows as "Nothing".
  await expect(answer(page)).toHaveText('Nothing');
  await expect(dialog(page)).toHaveCount(0);

  await goWithinTheApp(page, '/gallery');
  await open(page, 'Long list');
  await page.goBack();
  await expect(dialog(page)).toHaveCount(0);
  // Going back must use up the dialog only: the gallery is still there, not the status page
  // visited before it.
  await expect(page.getByRole('heading', { name: 'Gallery' })).toBeVisible();

  await open(page, 'Simple list');
  // The mouse moves by fixed coordinates, so the handle's box must be read when the sheet no
  // longer moves.
  const handle = await boxAtRest(dialog(page).locator('kx-sheet-handle'));
  await page.mouse.move(handle.x + handle.width / 2, handle.y + 10);
  await page.mouse.down();
  // Pulls 240 px down in 8 moves of 30 px, so that the sheet sees a drag and not a single jump.
  await page.mouse.move(handle.x + handle.width / 2, handle.y + 250, { steps: 8 });
  await page.mouse.up();
  await expect(dialog(page)).toHaveCount(0);
});

test('a tap beside a dialog closes it, unless it is the second of two quick ones', async ({ page }) => {
  await tapTwice(page.getByRole('button', { name: 'Simple list' }), () =>
    dialog(page).getByText('Bars').waitFor(),
  );
  // This button can be pressed only if the second tap has left the dialog open.
  await dialog(page).getByRole('button', { name: 'Bars' }).click();
  await expect(answer(page)).toHaveText(/"value":"Bars"/);

  await open(page, 'Simple list');
  // A tap soon after the opening may be ignored, so it is repeated until the dialog is gone. The
  // 500 ms keep a failed try from using up the general limit of 20 s.
  await expect(async () => {
    await page.touchscreen.tap(5, 5);
    await expect(dialog(page)).toHaveCount(0, { timeout: 500 });
  }).toPass();
});

/** From another page of the app, so that there is one to go back to. */
async function goWithinTheApp(page: Page, address: string) {
  await page.goto('/status');
  await expect(page.getByRole('heading', { name: 'Orvexa' })).toBeVisible();
  await visit(page, address);
}

test('the calendar gives the first and the last day of what was picked', async ({ page }) => {
  // beforeEach has already loaded the page with the real date, so it is loaded again to start on
  // 10 March 2027. setFixedTime holds the date still but lets timers run.
  await page.clock.setFixedTime('2027-03-10T12:00:00');
  await page.reload();
  await open(page, 'Days');
  const calendar = dialog(page);
  await calendar.getByRole('button', { name: 'Next month' }).click();
  await calendar.getByRole('button', { name: '5 April 2027', exact: true }).click();
  await calendar.getByRole('button', { name: /^To/ }).click();
  // The start has just been set to 5 April, so an earlier day can't be picked as the end.
  await expect(calendar.getByRole('button', { name: '4 April 2027', exact: true })).toBeDisabled();
  await calendar.getByRole('button', { name: '9 April 2027', exact: true }).click();
  // Between 5 and 9 April lie the 6th, 7th and 8th; the two ends are not counted here.
  await expect(calendar.locator('.range-date')).toHaveCount(3);
  await calendar.getByRole('button', { name: 'Set' }).click();
  // Worked out in the page, so that the browser's time zone applies and not that of the test
  // process. The last day counts up to its last millisecond.
  const [from, to] = await page.evaluate(() =>
    ['2027-04-05T00:00:00', '2027-04-09T23:59:59.999'].map((day) => new Date(day).toISOString()),
  );
  await expect(answer(page)).toHaveText(`Answer: {"from":"${from}","to":"${to}"}`);

  // The calendar locator is looked up at each use, so it finds this second dialog too. No day is
  // picked this time, and the end falls on today, 10 March.
  await open(page, 'Days');
  await calendar.getByRole('button', { name: /^To/ }).click();
  await calendar.getByRole('button', { name: 'Set' }).click();
  const midnight = await page.evaluate(() => new Date('2027-03-10T23:59:59.999').toISOString());
  await expect(answer(page)).toContainText(`"to":"${midnight}"`);
});

test.describe('in Thai', () => {
  // Dates in this locale follow the Buddhist calendar by default, where 2027 is 2570. Finding 2027
  // and 2028 shows that the calendar keeps to the other count.
  test.use({ locale: 'th-TH' });

  test('the calendar counts the years as the rest of the app does', async ({ page }) => {
    await page.clock.setFixedTime('2027-03-10T12:00:00');
    await page.reload();
    await open(page, 'Day');
    await dialog(page).getByRole('button', { name: /2027/ }).first().click();
    await expect(dialog(page).getByRole('gridcell', { name: '2028' })).toBeVisible();
  });
});

test('a swipe turns the calendar to the next month', async ({ page }) => {
  await page.clock.setFixedTime('2027-03-10T12:00:00');
  await page.reload();
  await open(page, 'Day');
  const grid = await boxAtRest(dialog(page).locator('.mat-calendar-content'));
  const y = grid.y + grid.height / 2;
  await page.mouse.move(grid.x + 300, y);
  await page.mouse.down();
  // From x 300 to x 40 is a pull of 260 px to the left, which brings April in after March.
  await page.mouse.move(grid.x + 40, y, { steps: 6 });
  await page.mouse.up();
  await expect(dialog(page).getByText('April 2027')).toBeVisible();
});

test('the tab bar leaves while the client reads on, and is back at the end', async ({ page }) => {
  const bar = page.locator('kx-menu-toolbar nav');
  const list = page.locator('kx-deal-list .overflow-auto');
  await list.evaluate((element) => element.scrollBy(0, 400));
  await expect(bar).toHaveClass(/translate-y-full/);
  // This is further than the list can go; the browser stops at the end, whatever its length.
  await list.evaluate((element) => element.scrollBy(0, element.scrollHeight));
  await expect(bar).not.toHaveClass(/translate-y-full/);
});

test('a toast that would stay goes when it is tapped', async ({ page }) => {
  await page.getByRole('button', { name: 'Toast: warn' }).click();
  const toast = page.locator('kx-toast');
  await toast.click();
  await expect(toast).toHaveCount(0);
});

test('a toast lies on none of the buttons of a small dialog', async ({ page }) => {
  // Shown once, before the loop, so this one toast has to outlast the dialogs that follow.
  await page.getByRole('button', { name: 'Toast: warn' }).click();
  for (const name of ['Information', 'Simple list', 'Day', 'Long information']) {
    await page.getByRole('button', { name, exact: true }).click();
    // A trial click does all the checks of a click, also that nothing covers the button, but
    // doesn't press it. The dialog therefore stays open for Escape.
    await dialog(page).getByRole('button').last().click({ trial: true });
    await page.keyboard.press('Escape');
    await expect(dialog(page)).toHaveCount(0);
  }
});

test('a destroyed chart gives its memory back', async ({ page }) => {
  const canvas = page.locator('kx-gallery-small-charts canvas').first();
  // Reads the width of the canvas's bitmap, not its size on the screen. The bitmap is what takes
  // the memory, so a width of 1 shows that it was let go.
  const width = () => canvas.evaluate((element: HTMLCanvasElement) => element.width);
  expect(await width()).toBeGreaterThan(100);
  await page.getByRole('button', { name: 'Destroy the charts' }).click();
  expect(await width()).toBe(1);
});
