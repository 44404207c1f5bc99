/*
 * Takes clients through following a trader: subscribing, pausing, resuming and leaving, from a
 * real account and from a demo one. The broker's controls hold back, refuse or cut off answers at
 * chosen moments, and `sent` counts the commands that went out, which shows whether a click was
 * lost or sent twice. The steps of a test build on each other, since a later one needs the
 * subscription made before.
 */
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { TradingService } from '@sdk/trading/trading-service';
import { QUIET } from '../../broker/copy/roster';
import { button, visit } from '../support/fixtures';
import { enter, expect, reloadWith, test } from '../trading/portfolio-client';
import { accounts, card, enterAsInvestor, expectDialogs, reconnect, refuseNext, topDialog } from './investor';

const { tradingSetCopyTradeSubscription: subscribe } = TradingService.commands;
const { arrangementCopyTradeProviderCard: loadCard } = ArrangementService.commands;

test('a client subscribes, gets a copy, pauses, resumes and unsubscribes', async ({ page, broker, sent }) => {
  const { controls } = broker;
  const dialog = topDialog(page);
  const trader = card(page, 'Patient Capital');
  await enterAsInvestor(page, '/copy/overview/rating');
  await trader.click();
  await button(page, 'Subscribe').click();
  await expect(button(dialog, 'Confirm')).toBeDisabled();
  await dialog.getByRole('switch').click();
  await dialog.getByRole('radio', { name: 'Classic' }).click();
  await dialog.getByLabel('Factor').fill('0.5');
  // The answer is held so that the second click of the pair meets a request still under way; one
  // command in all may go out.
  controls.holdAnswers();
  await button(dialog, 'Confirm').dblclick();
  controls.releaseAnswers();
  await expect(button(page, 'Pause')).toBeVisible();
  expect(sent(subscribe)).toHaveLength(1);

  await button(page, 'Rating').click();
  await page.locator('#subscriptions').click();
  const result = trader.locator('kx-rating-figure');
  // `\s` also matches the no-break space that may stand before the currency sign. A result of zero
  // is coloured like a gain.
  await expect(result).toHaveText(/^0\s\$/);
  await expect(result).toHaveClass(/text-success/);
  controls.openDeal(QUIET, 'EURUSD', 'buy', 4000);
  controls.movePrice('EURUSD', 0.5);
  // Closing 2000 of 4000 splits the copy into a closed and an open part, which is why EURUSD is
  // listed twice further down.
  controls.closeDeal(QUIET, 'EURUSD', 2000);
  await expect(result).toHaveText(/^-/);
  await expect(result).toHaveClass(/text-danger/);

  await trader.click();
  await button(page, 'Pause').click();
  // leaves before the answer, which counts all the same
  controls.holdAnswers();
  await button(dialog, 'Pause').click();
  // The command must be on its way before going back, or leaving would simply drop the pause.
  await expect.poll(() => sent(subscribe)).toHaveLength(2);
  await page.goBack();
  await expectDialogs(page, 0);
  controls.releaseAnswers();
  await expect(button(page, 'Resume')).toBeVisible();
  // Opened during the pause, so it must be absent from the copied positions below.
  controls.openDeal(QUIET, 'GBPUSD', 'buy', 4000);
  await page.locator('#copy-positions').click();
  await expect(page.locator('kx-deal-item')).toHaveText([/EURUSD/, /EURUSD/]);

  // A refused resume leaves the button in place, so the same click can be tried again.
  refuseNext(controls, subscribe, 'Not now');
  await button(page, 'Resume').click();
  await expect(page.getByText('Not now')).toBeVisible();

  // the answer finds the client with another trader, whose card stays
  controls.holdAnswers();
  await button(page, 'Resume').click();
  await visit(page, '/copy/trader/90001');
  await expect(button(page, 'Top')).toBeVisible();
  // The answer about the first trader arrives while another one is open. It must not replace the
  // card on screen, and neither may the favourite that follows.
  controls.releaseAnswers();
  await expect(page.getByText('Run by Marta Ionescu')).toBeVisible();
  await button(page, 'Favourite').click();
  await expect(button(page, 'Favourite')).toHaveAttribute('aria-pressed', 'true');
  await expect(page.getByText('Run by Marta Ionescu')).toBeVisible();

  await page.goBack();
  // Back with the first trader, the late answer turns out to have counted: copying can be paused
  // again.
  await expect(button(page, 'Pause')).toBeVisible();
  await button(page, 'Unsubscribe').click();
  await button(dialog, 'Unsubscribe').click();
  await expect(page.getByText("You don't follow anyone yet")).toBeVisible();
});

test('the dialogs on the way from a demo account outlive a refusal and a cut line', async ({
  page,
  broker,
  sent,
}) => {
  const { controls } = broker;
  const dialog = topDialog(page);
  await enterAsInvestor(page, `/copy/trader/${QUIET}`, accounts.demo);
  await button(page, 'Switch account').click();
  await dialog.getByRole('button', { name: /Euros/ }).click();
  // The connection breaks while the choice of account is open; the dialog has to stay and its
  // button still work afterwards.
  await reconnect(controls, () => sent(loadCard));
  await dialog.locator('footer ion-button').first().click();
  await expectDialogs(page, 0);
  await expect(page.getByText('About the strategy')).toBeVisible();
  await expect(button(page, 'Switch account')).toHaveCount(0);

  await button(page, 'Subscribe').click();
  await dialog.getByRole('switch').click();
  await dialog.getByLabel('Rate').fill('1.5');
  // The tags have to be shown as plain text and not turned into bold type.
  refuseNext(controls, subscribe, 'Not <b>today</b>');
  await button(dialog, 'Confirm').click();
  await expect(dialog.getByText('Not <b>today</b>')).toBeVisible();

  controls.holdAnswers();
  await button(dialog, 'Confirm').click();
  // The refused attempt was the first command, and this one is the second.
  await expect.poll(() => sent(subscribe)).toHaveLength(2);
  await reconnect(controls, () => sent(loadCard));
  await expect(dialog.getByText(/connection broke/)).toBeVisible();
  await expect(dialog.getByLabel('Rate')).toHaveValue('1.5');
  // After a cut nobody knows whether the command arrived, so it isn't sent again by itself. The
  // dialog tells the client and keeps the rate, and trying again is left to them.
  expect(sent(subscribe)).toHaveLength(2);
});

test('an account that follows already keeps its settings when it is chosen from the demo account', async ({
  page,
}) => {
  await enter(page, `/copy/trader/${QUIET}`);
  await reloadWith(page, { id: 70_002 });
  await button(page, 'Subscribe').click();
  await topDialog(page)
    .getByRole('button', { name: /Main account/ })
    .click();
  await topDialog(page).locator('footer ion-button').first().click();
  // Pause can be offered only for a subscription that exists, and with no dialog open the client
  // is not asked for settings again.
  await expect(button(page, 'Pause')).toBeVisible();
  await expectDialogs(page, 0);
});
