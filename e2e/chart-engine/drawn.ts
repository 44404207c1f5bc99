import type { Page } from 'playwright-core';

/** Until the page's seeded drawings show. From then on its `ellipses` counts those drawn, which only a tool does. */
export async function waitForDrawings(page: Page): Promise<void> {
  await page.evaluate(`{
    const { ellipse } = CanvasRenderingContext2D.prototype;
    window.ellipses = 0;
    CanvasRenderingContext2D.prototype.ellipse = function (...given) { ellipses++; ellipse.apply(this, given); };
  }`);
  await page.waitForFunction('(chart.fill(), ellipses)');
}
