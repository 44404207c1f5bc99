/*
 * Takes one strategy through its life in the browser: it is published, a fee of 20% is planned for
 * it, and the plan is withdrawn. Impatient double taps are mixed in, and the number of offers sent
 * shows that they had no effect of their own.
 */
import { TradingService } from '@sdk/trading/trading-service';
import { tapTwice } from '../support/finger';
import { button } from '../support/fixtures';
import { expect, test } from '../trading/portfolio-client';
import { enterAsInvestor, expectDialogs, topDialog } from './investor';

test('a client publishes a strategy, plans another fee and takes it back', async ({ page, broker, sent }) => {
  const dialog = topDialog(page);
  await enterAsInvestor(page, '/copy/overview/mystrategy');
  await button(page, 'Publish a strategy').click();
  await dialog.getByLabel('Strategy name').click();
  await dialog.getByLabel('Strategy name').fill('Mine');
  await dialog.getByLabel('Description').fill('All my own work');
  // The second tap must not skip a step: the commission choice has to be there afterwards.
  await tapTwice(button(dialog, 'Next'));
  await expect(dialog.getByRole('button', { name: /No commission/ })).toBeVisible();
  await tapTwice(button(dialog, 'Next'));
  await dialog.getByRole('switch').click();
  await dialog.getByLabel(/Minimum equity/).fill('150');
  // With the answer held, the second click of the pair comes while the first command is still
  // open. One offer in all is the proof that it was not sent twice.
  broker.controls.holdAnswers();
  await button(dialog, 'Confirm').dblclick();
  broker.controls.releaseAnswers();
  await expect(page.locator('kx-trader-card')).toContainText('All my own work');
  await expectDialogs(page, 0);
  expect(sent(TradingService.commands.tradingSetCopyTradeOffer)).toHaveLength(1);

  await button(page, 'Change commission').click();
  await dialog.getByRole('button', { name: /No commission/ }).click();
  await button(dialog, 'Performance fee').click();
  await expectDialogs(page, 1);
  await expect(dialog.getByText('20%')).toBeVisible();
  await button(dialog, 'Confirm').click();
  const planned = page.getByText(/^\s*From .*: a fee of 20%/);
  await expect(planned).toBeVisible();
  await expectDialogs(page, 0);

  await button(page, 'Change commission').click();
  // Taken after the fee was planned, so that the double tap below is measured against the offers
  // already sent.
  const offers = sent(TradingService.commands.tradingSetCopyTradeOffer).length;
  // "Confirm" slides into its place, and would take the plan back
  await tapTwice(button(dialog, 'Back to the current conditions'));
  await expect(dialog.getByText('No commission')).toBeVisible();
  expect(sent(TradingService.commands.tradingSetCopyTradeOffer)).toHaveLength(offers);
  await button(dialog, 'Confirm').click();
  await expectDialogs(page, 0);
  await expect(page.locator('kx-trader-card')).toContainText(/None\s*Commission/);
  await expect(planned).toHaveCount(0);
});
