/*
 * Follows one copied position on its own page, where a protection switch blocks closing and
 * editing until the client turns it off. The same position then goes through a lost connection, a
 * reload, a change from a second client and its closing by the trader, in an order where each step
 * relies on the state left by the one before.
 */
import { createFromNumber } from '@core/codec/decimals';
import { ResultCode } from '@core/errors/result-code';
import { TradingService } from '@sdk/trading/trading-service';
import { QUIET } from '../../broker/copy/roster';
import { openBooks } from '../support/books';
import { enter, expect, expectToMove, test } from '../trading/portfolio-client';

test('a copied position names its trader, and is closed only once its protection is lifted', async ({
  page,
  books,
  broker,
}) => {
  const { id } = (await books.deal('XAUUSD'))!;
  // Set before the page opens, so that the name of the strategy has to appear although a request
  // for it fails.
  broker.controls.failNext(TradingService.commands.tradingCopyTradeGetClient.id, ResultCode.ERR_ERROR);
  await enter(page, `/copy/position/${id}?from=positions`);
  const protection = page.getByRole('switch', { name: 'Protect from changes' });
  const close = page.locator('kx-deal-form').getByRole('button', { name: 'Close' });
  await expect(page.getByText('Copied from the strategy Patient Capital')).toBeVisible();
  await expect(protection).toBeChecked();
  await expect(close).toBeDisabled();
  await expect(page.getByRole('switch', { name: 'Stop loss' })).toBeDisabled();

  await protection.click();
  await expect(close).toBeEnabled();
  const reconnected = page.waitForEvent('websocket');
  broker.controls.cut();
  await reconnected;
  // Moving figures show that prices arrive over the new connection, so the switch is not judged on
  // an old picture.
  await expectToMove(page.locator('kx-deal-info-table'));
  await expect(protection).not.toBeChecked();
  await expect(close).toBeEnabled();

  await page.reload();
  // Lifting the protection outlives a reconnection but not a reload.
  await expect(protection).toBeChecked();
  // a level that another device sets ends the protection, which could not be lifted here any more
  const elsewhere = await openBooks(broker.controls);
  const deal = (await elsewhere.deal('XAUUSD'))!;
  // Half the opening price as a whole number: 2001 gives 1001.
  const stopLoss = createFromNumber(Math.round(deal.openPrice!.value / 2), 0);
  elsewhere.trading.tradingDealEdit({ id: deal.id!, accountId: deal.accountId!, stopLoss }).subscribe();
  await expect(protection).not.toBeChecked();
  await expect(close).toBeEnabled();
  elsewhere.close();
  // The trader closes the original, and the copy goes with it, taking both controls off the page.
  broker.controls.closeDeal(QUIET, 'XAUUSD');
  await expect(protection).toHaveCount(0);
  await expect(close).toHaveCount(0);
});
