import { type Page, expect } from '@playwright/test';
import { show, visit } from '../support/fixtures';
import { type Act, SECOND } from './acts';

const HOUR = 3600 * SECOND;

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function choose(page: Page, list: 'Timeframe' | 'Chart type', name: string) {
  await page.locator('kx-chart-options').getByRole('button', { name: list }).click();
  await page.locator('ion-modal').getByRole('button', { name, exact: true }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
}

/**
 * What a client does on the chart's screen, beside all that happens anyway. What is traded while the answers for bars and
 * quotes are late may be missing from the newest bar's volume, and from that alone.
 */
export const chartActs: Readonly<Record<string, Act>> = {
  // no shorter ones: the volume of the broker's last step before a new bar counts for that bar
  times: ({ page, pick }) => choose(page, 'Timeframe', pick(['1 hour', '4 hours', '1 day', '1 week'])),
  types: ({ page, pick }) => choose(page, 'Chart type', pick(['Candles', 'Bars', 'Line'])),
  async indicates({ page, pick }) {
    await press(page, 'Indicators');
    const name = pick(['Relative Strength Index', 'Simple Moving Average', 'On-Balance Volume']);
    await page.getByPlaceholder('Search').fill(name);
    await page.getByRole('button', { name }).first().click();
    await press(page, 'Back');
    await expect(page.locator('ion-modal')).toHaveCount(0);
  },
  async sleeps({ page, broker, pick }) {
    await show(page, false);
    broker.advance(pick([1, 8, 60]) * HOUR);
    await show(page, true);
  },
  // and back: the bars keep their width
  async turns({ page }) {
    const { width, height } = page.viewportSize()!;
    await page.setViewportSize({ width: height, height: width });
    await page.setViewportSize({ width, height });
  },
  async looksElsewhere({ page, address, pick }) {
    await visit(page, `/chart/view/${pick(['TSLA.nq', 'EURUSD', 'BTCUSD'])}`);
    await visit(page, address);
  },
};
