/*
 * Takes a client through copying a trader and then through an advice plan, in one session. The
 * broker is made to trade for the strategy during the test, and the copy is looked up in the books
 * and on the screen. That copied position is still there when the plan's own positions are checked
 * at the end.
 */
import { decimalText } from '@core/text/number-text';
import { heading, legend, option, terms } from '../advice/advice-client';
import { card } from '../copy/investor';
import { button } from '../support/fixtures';
import { TRADER } from '../support/session';
import { expect, figure, test } from '../trading/portfolio-client';
import { enterAs, tap } from './client';

const BLUE_CHIPS = 90_015;
/** Neither he nor the client trades it of their own accord. */
const SYMBOL = 'AUDUSD';

test('a client follows a trader and starts a plan', async ({ page, broker, books }) => {
  await page.goto('/');
  await enterAs(page, TRADER);

  await test.step('follows a trader', async () => {
    await tap(page, 'Copy');
    await page.locator('#rating').tap();
    await card(page, 'Blue Chips').tap();
    await tap(page, 'Subscribe', 'Confirm');
    await expect(button(page, 'Pause')).toBeVisible();
    await tap(page, 'Rating');
    await page.locator('#subscriptions').tap();
    await expect(page.getByText('Your result')).toBeVisible();
    await expect(card(page, 'Blue Chips')).toBeVisible();
  });

  await test.step('gets a copy of his next position', async () => {
    // Comes after the subscription, so that there is a follower to copy the deal to.
    broker.controls.openDeal(BLUE_CHIPS, SYMBOL, 'buy', 20_000);
    await tap(page, 'Portfolio');
    await page.locator('kx-deal-item', { hasText: SYMBOL }).tap();
    await expect(page.getByText('Copied from the strategy Blue Chips')).toBeVisible();
    const copy = (await books.deal(SYMBOL))!;
    expect(copy.signalTraderId).toBe(BLUE_CHIPS);
    await expect(figure(page, 'Opening price')).toHaveText(decimalText(copy.openPrice));
    await tap(page, 'Positions');
  });

  await test.step('answers the questions and starts a plan', async () => {
    await tap(page, 'More', 'Automated advice');
    await terms(page).tap();
    await tap(page, 'Start');
    // Each number is the place of the answer to tap, counted from 0: the fourth question, at index
    // 3, gets place 3. These five answers lead to the plan "Balanced".
    for (const [index, place] of [0, 0, 1, 3, 2].entries()) {
      // Waits for the new question, or the tap could land on an answer of the one before.
      await expect(heading(page, `Question ${index + 1}`)).toBeVisible();
      await option(page, place).tap();
      await tap(page, 'Continue');
    }
    await expect(heading(page, 'Balanced')).toBeVisible();
    await tap(page, 'Select', 'Start');
    await expect(page.locator('kx-watchlist-item .symbol')).toHaveText([
      'GER40',
      'SPY.ar',
      'TLT.ar',
      'XAUUSD',
    ]);
  });

  await test.step('finds the plan again, with the positions that belong to it', async () => {
    await tap(page, 'More', 'Automated advice');
    await expect(legend(page)).toHaveCount(4);
    // The copied AUDUSD position must be absent here, since it doesn't belong to the plan.
    await expect(page.locator('kx-deal-item')).toHaveText([/XAUUSD/, /GER40/]);
  });
});
