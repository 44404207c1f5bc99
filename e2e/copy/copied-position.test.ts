import { enter, expect, expectToMove, test } from '../trading/portfolio-client';

test('a copied position names its trader, and is closed only once its protection is lifted', async ({
  page,
  books,
  broker,
}) => {
  const { id } = (await books.deal('XAUUSD'))!;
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
  await expectToMove(page.locator('kx-deal-info-table'));
  await expect(protection).not.toBeChecked();
  await expect(close).toBeEnabled();

  await page.reload();
  await expect(protection).toBeChecked();
  broker.controls.closeDeal(90_017, 'XAUUSD');
  await expect(protection).toHaveCount(0);
  await expect(close).toHaveCount(0);
});
