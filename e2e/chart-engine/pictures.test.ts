/*
 * Compares the chart's canvas with stored pictures, one for each query below at pixel ratios 1 and
 * 3. Text drawing and the clock are replaced before the page loads, so that fonts and timers don't
 * change the result.
 */
import { waitForDrawings } from './drawn';
import { expect, test } from './page';

test.beforeEach(async ({ page }) => {
  // letters look different on every machine, so the pictures go without
  await page.addInitScript(() => {
    CanvasRenderingContext2D.prototype.fillText = () => undefined;
    // The chart may still lay things out by the width of a text, so that is fixed too: 12 per
    // character, 36 for three.
    CanvasRenderingContext2D.prototype.measureText = (text) => ({ width: 12 * text.length }) as TextMetrics;
  });
});

const pictures = {
  candles: 'type=0&volume=1',
  bars: 'type=1',
  line: 'type=2',
  area: 'type=3',
  'heikin-ashi': 'type=4',
  narrow: 'type=0&visible=400&bars=600&volume=1',
  bands: 'indicator=bb&indicator=ichi&indicator=env&indicator=macd&indicator=fi',
  marks: 'indicator=psar&indicator=fract&indicator=zz&indicator=ao&indicator=rsi',
  drawings: 'drawings=26&visible=75&type=2',
};

for (const ratio of [1, 3]) {
  test.describe(`at a pixel ratio of ${ratio}`, () => {
    test.use({ deviceScaleFactor: ratio, viewport: { width: 320, height: 400 } });

    for (const [name, query] of Object.entries(pictures)) {
      test(name, async ({ page }) => {
        // all tools need more room
        if (name === 'drawings') await page.setViewportSize({ width: 640, height: 480 });
        // Has to come before the page loads, so that its timers run on this clock and two seconds
        // can pass at once.
        await page.clock.install();
        await page.goto(`http://chart/?${query}`);
        await page.waitForFunction('window.tick');
        if (name === 'drawings') await waitForDrawings(page);
        // the scroll bar goes after a second
        await page.clock.runFor(2000);
        // The ratio is part of the name, as in candles-3.png, which keeps the two sets apart.
        expect(await page.locator('canvas').screenshot()).toMatchSnapshot(`${name}-${ratio}.png`, {
          maxDiffPixels: 20,
        });
      });
    }
  });
}
