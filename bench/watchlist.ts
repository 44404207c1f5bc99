/*
 * Opens one long watchlist on a phone page, swipes to its far end and back and records the tasks
 * that hold up the page meanwhile. The number of swipes follows from the height of the list, so a
 * longer list makes a longer run.
 */
import { WatchlistVisibility } from '@sdk/instruments/watchlist';
import { instanceId } from '../broker/ids';
import type { BenchOptions } from './measure';
import { listed, withPhone } from './phone';

const TOP = [195, 220] as const;
const BOTTOM = [195, 720] as const;
const LONGEST = instanceId('watchlist', 'All Instruments', WatchlistVisibility.All).toHexString();

/** Scrolls the longest list to its end and back, by finger, while prices stream. */
export const run = ({ smoke }: BenchOptions) =>
  withPhone(async ({ page, slowDown, longTasksDuring, swipe }) => {
    await page.goto(`/watchlists/${LONGEST}`);
    await page.locator('[data-figure=price]').first().waitFor();
    // the rest of the start
    await page.waitForTimeout(smoke ? 0 : 5000);
    const height = await page.locator('kx-virtual-rows').evaluate((rows) => rows.clientHeight);
    if (!smoke) await slowDown();

    // A swipe covers 500 pixels, and rounding up makes sure of the end: 7200 pixels take 15
    // swipes.
    const swipes = smoke ? 4 : Math.ceil(height / (BOTTOM[1] - TOP[1]));
    // is not built while it is far away
    const firstRow = page.locator('[data-index="0"]');
    // Waiting for the first row to go and to come back proves that the list really moved; swipes
    // without effect would time out instead of passing as smooth.
    const long = await longTasksDuring(async () => {
      for (let i = 0; i < swipes; i++) await swipe(BOTTOM, TOP);
      await firstRow.waitFor({ state: 'detached' });
      for (let i = 0; i < swipes; i++) await swipe(TOP, BOTTOM);
      await firstRow.waitFor({ state: 'attached' });
    });
    console.log(`  ${Math.round(height / 72)} rows; tasks over 50 ms while they scroll: ${listed(long)}`);
    if (!smoke && long.length > 0) throw new Error('The watchlist stutters');
  });
