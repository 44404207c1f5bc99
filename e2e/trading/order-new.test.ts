/*
 * Tests the form for a new order from typing to the server. Most tests fill the ticket, confirm it
 * and compare the messages it sent with what the screen showed; a second device reads the deals
 * and waiting orders that came of them. Broker controls move prices and make requests fail or cut
 * the line at a chosen message, and they are set before the step that triggers it. Many steps
 * build on the one before: switches, expiration and volume carry over within a test, and the index
 * into the sent messages follows the order of confirmations.
 */
import { fill } from '@core/codec/record';
import { ResultCode } from '@core/errors/result-code';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { Order } from '@sdk/trading/order';
import { TradingError, TradingResultCode } from '@sdk/trading/trading-error';
import { TradingService } from '@sdk/trading/trading-service';
import { expectNoBarrier } from '../support/barriers';
import { beforeLogin, expect, show, test } from '../support/fixtures';
import { logIn } from '../support/session';
import { store } from '../support/storage';
import { CALCULATION, ORDER, otherDevice, ticketOn } from './order-ticket';

test('sends what the screen shows: each type, with levels and expirations, by volume and by amount', async ({
  page,
  broker,
  appPort,
}) => {
  const ticket = ticketOn(page);
  const device = await otherDevice(appPort);
  await logIn(page);
  await ticket.open('WTI');
  // The comma is read as a decimal point, and 0.25 doesn't fit the volume step of 0.1, so the
  // order is blocked.
  await ticket.field('Volume').fill('0,25');
  await ticket.field('Volume').blur();
  await expect(page.getByText('The volume goes in steps of 0.1.')).toBeVisible();
  await expect(ticket.place).toBeDisabled();
  await ticket.field('Volume').fill('0.2');
  await ticket.toggle('Take profit').click();
  await ticket.level('Take profit').fill('500');
  await ticket.toggle('Stop loss').click();
  await ticket.level('Stop loss').fill('5.5');
  await expectNoBarrier(page, 'new order');
  await ticket.place.click();
  // A double click must still send one order; the array compared below has a single entry.
  await ticket.button('Confirm').dblclick();
  await expect(ticket.dialog).toContainText(/Order filled.*0\.2 WTI/);
  // Prices go out as text with the instrument's decimals, so 5.5 becomes '5.50', while the volume
  // stays a number.
  const market = { type: 'market', direction: 'buy', contracts: 0.2, takeProfit: '500.00', stopLoss: '5.50' };
  expect(ticket.sent()).toMatchObject([
    { ...market, accountId: device.idOf('Main account'), expirationTime: null },
  ]);
  // Volume is in hundredths of a contract: 0.2 gives 20.
  expect((await device.deals()).filter(({ instrument }) => instrument === 'WTI')).toMatchObject([
    { volume: 20 },
  ]);
  await ticket.dismiss();

  // a level starts anew in another instrument, and follows the order's price
  broker.controls.movePrice('SHIBUSD', 0.0005);
  await ticket.search('SHIBUSD');
  // The 5.5 typed for WTI would be absurd here; the level has to be proposed again near the price,
  // with seven decimals.
  await expect(ticket.level('Stop loss')).toHaveValue(/^0\.000\d{4}$/);
  await ticket.button('Limit').click();
  // The price was moved to 0.0005, so a limit of 1 is far above it.
  await ticket.field('Order price').fill('1');
  await expect(page.getByText("A limit buy can't be above the buy price.")).toBeVisible();
  await ticket.field('Order price').clear();
  // Without an order price there is nothing to derive the level from, and that must not show up as
  // a number error.
  await expect(ticket.level('Stop loss')).not.toHaveValue('NaN');
  // The letter is dropped, which leaves 0.00021599. The field stops at seven decimals and cuts
  // rather than rounds, so 0.0002159 remains and not 0.0002160.
  await ticket.field('Order price').pressSequentially('0.00021x599');
  await expect(ticket.field('Order price')).toHaveValue('0.0002159');
  await ticket.field('Volume').fill('100');
  // Take profit is still on from the WTI order, so this click switches it off. Stop loss stays on
  // and goes into the next two orders.
  await ticket.toggle('Take profit').click();
  await ticket.toggle('Expiration').click();
  await ticket.choose('End of day', /End of week/);
  await ticket.confirm('Order placed');
  // The stop loss follows the typed price: 0.0002159 less 0.0000010 is 0.0002149.
  expect(ticket.sent()[1]).toMatchObject({
    type: 'limit',
    contracts: 100,
    price: '0.0002159',
    stopLoss: '0.0002149',
  });
  // The order ends in the last millisecond of Friday, so one more gives Saturday at midnight.
  expect(new Date(Number(ticket.sent()[1]?.expirationTime) + 1).toString()).toMatch(/^Sat .* 00:00:00/);
  await ticket.dismiss();

  await ticket.search('US30');
  await ticket.button('Stop').click();
  await ticket.side('Sell').click();
  await ticket.field('Order price').fill('20000');
  // An amount is entered instead of a volume. At 400 a contract, 1500 pays for 3.7; the next step,
  // 3.8, would need 1520.
  await ticket.field('Margin').fill('1500');
  await ticket.choose(/End of week/, /End of month/);
  // For a sell the stop loss lies above the price, here by 10.
  await expect(ticket.level('Stop loss')).toHaveValue('20010');
  await ticket.confirm('Order placed');
  // 3.7 contracts take 1480 of the 1500, and a commission of 7.40
  await expect(ticket.dialog).toContainText(/1\s487\.40 USD/);
  // The start of next month less one millisecond. In December the month becomes 12, which Date
  // turns into January of the next year.
  const monthsEnd = new Date(new Date().getFullYear(), new Date().getMonth() + 1, 1).getTime() - 1;
  // Read from the screen, so that the order is compared with what the client saw; the same number
  // is looked for on the other device at the end.
  const contracts = Number(await page.getByLabel('Volume', { exact: true }).inputValue());
  expect(contracts).toBeGreaterThan(1);
  expect(ticket.sent()[2]).toMatchObject({
    type: 'stop',
    direction: 'sell',
    contracts,
    price: '20000.00',
    takeProfit: '0',
    stopLoss: '20010.00',
    expirationTime: monthsEnd,
  });
  await ticket.dismiss();

  // The date picker proposes the next full hour. The remainder turns 24 into 0 late in the
  // evening.
  const nextHour = (new Date().getHours() + 1) % 24;
  await ticket.choose(/End of month/, 'Choose date and time');
  // In the next month the 15th is ahead whatever today's date is.
  await ticket.button('Next month').click();
  await ticket.dialog.getByText('15', { exact: true }).click();
  await ticket.button('Set').click();
  await expect(ticket.button(/^15\.\d\d\.\d{4} - /)).toBeVisible();
  await ticket.confirm('Order placed');
  const chosen = new Date(Number(ticket.sent()[3]?.expirationTime));
  expect([chosen.getDate(), chosen.getHours(), chosen.getMinutes()]).toEqual([15, nextHour, 0]);
  await ticket.button('Go to orders').click();
  await expect(page).toHaveURL(/portfolio\/orders/);
  expect(await device.waiting()).toContainEqual(expect.objectContaining({ instrument: 'US30', contracts }));
});

test('tells of an order that is refused, slow or without an answer, and sends none twice', async ({
  page,
  broker,
  appPort,
}) => {
  const ticket = ticketOn(page);
  await logIn(page);
  await ticket.open('EXTL.nq');
  const error = fill(TradingError, { errorCode: TradingResultCode.kWrongPrice });
  // The first answer is a refusal made up by the test. The dialog stays open with the reason, and
  // the second Confirm reaches the server, which rejects the order for its own reason. Both count
  // as sent.
  broker.controls.failNext(ORDER, 0, fill(Order, { instrument: 'EXTL.nq', error }).backingObject!);
  await ticket.place.click();
  await ticket.button('Confirm').click();
  await expect(ticket.dialog.getByRole('alert')).toContainText('steps of 0.01');
  await ticket.button('Confirm').click();
  await expect(ticket.dialog).toContainText(/Order rejected.*The provider has no liquidity/);
  await ticket.dialog.getByRole('button', { name: 'Back' }).click();

  await ticket.search('BRENT');
  await ticket.confirm('No result yet');
  await ticket.dismiss();
  // an answer without an order says nothing of it
  broker.controls.failNext(ORDER, 0, {});
  await ticket.search('NVDA.nq');
  await ticket.confirm('No result yet');
  await ticket.dismiss();

  await ticket.search('MSFT.nq');
  // Failing costs leave a dash in their place instead of blocking the dialog.
  broker.controls.failNext(TradingService.commands.tradingGetNewOrderCostInfo.id, 13);
  await ticket.button('Costs').click();
  await expect(ticket.dialog).toContainText('- pips');
  await ticket.dismiss();
  await ticket.choose('Common volumes', '5');
  await ticket.place.click();
  // The cut is armed only after the confirmation is open, so it hits the order and nothing on the
  // way to it.
  await ticket.button('Confirm').waitFor();
  broker.controls.cutAt(ORDER);
  await ticket.button('Confirm').click();
  // The orders so far: two for EXTL.nq, one each for BRENT, NVDA.nq and MSFT.nq.
  await expect.poll(() => ticket.countOf(ORDER)).toBe(5);
  const device = await otherDevice(appPort);
  // The deal exists although its answer was lost, so the client must be told to look for it and
  // not to send it again.
  await expect
    .poll(device.deals)
    .toContainEqual(expect.objectContaining({ instrument: 'MSFT.nq', contracts: 5 }));
  await expect(ticket.dialog).toContainText('Look for it in your orders');
  await ticket.dismiss();

  // a tap whose answer is lost counts, and so does one during a login, unless the client goes on typing
  broker.controls.cutAt(CALCULATION);
  await ticket.place.click();
  // The line has to come back and the calculation be repeated before the dialog opens, hence the
  // longer wait.
  await ticket.button('Confirm').waitFor({ timeout: 15_000 });
  await ticket.dismiss();
  await beforeLogin(page, broker, () => ticket.place.click());
  await ticket.button('Confirm').waitFor();
  await ticket.dismiss();
  // The margin for 5 contracts. 50 contracts need about ten times as much, so passing five times
  // proves the new volume was calculated, with room for moving prices.
  const margin = Number(await ticket.field('Margin').inputValue());
  await beforeLogin(page, broker, async () => {
    await ticket.place.click();
    await ticket.field('Volume').fill('50');
  });
  await expect
    .poll(async () => Number(await ticket.field('Margin').inputValue()))
    .toBeGreaterThan(5 * margin);
  // Checked after the new margin has come: by then a tap that still counted could have opened the
  // dialog, but typing has withdrawn it.
  await expect(page.locator('ion-modal')).toHaveCount(0);

  // a confirmation is for the moment at which it opened
  await ticket.place.click();
  await ticket.button('Confirm').waitFor();
  // Hiding the page closes the confirmation, since its prices would be old on return.
  await show(page, false);
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // Counted while the page is hidden, so a higher number means that it calculated anew on return.
  // The volume has to survive that.
  const calculations = ticket.countOf(CALCULATION);
  await show(page, true);
  await expect.poll(() => ticket.countOf(CALCULATION)).toBeGreaterThan(calculations);
  await expect(ticket.field('Volume')).toHaveValue('50');
  await ticket.place.click();
  await ticket.button('Confirm').waitFor();
  // Offline at the moment of confirming, the order must be neither sent nor kept for later, so the
  // count below is still 5.
  await page.context().setOffline(true);
  await ticket.button('Confirm').click();
  await expect(ticket.dialog.getByRole('alert')).toContainText('nothing was sent');
  await page.context().setOffline(false);
  await ticket.dismiss();
  expect(ticket.countOf(ORDER)).toBe(5);
});

test('keeps all that was typed through a pause, a cut line and the full chart', async ({ page, broker }) => {
  const ticket = ticketOn(page);
  await logIn(page);
  await ticket.open('TSLA.nq');
  // The page was opened for TSLA.nq and then changed. Coming back from the full chart must bring
  // the instrument last chosen, which the order at the end confirms.
  await ticket.search('NVDA.nq');
  await ticket.field('Volume').fill('3');
  await ticket.toggle('Stop loss').click();
  await ticket.level('Stop loss').fill('12.34');
  await ticket.button('Show the full chart').click();
  await expect(page.locator('#fin-chart canvas').first()).toBeVisible();
  await ticket.button('New order').click();
  await show(page, false);
  // After a pause the button stays blocked until the page is shown again and has fresh data.
  await expect(ticket.place).toBeDisabled();
  await show(page, true);
  await expect(ticket.place).toBeEnabled();
  // a look at the margin is no entry: the volume stays when the price moves
  await ticket.field('Margin').click();
  // The line is cut before the price moves, so the new price can only show if the page reconnects
  // and asks for prices again.
  broker.controls.cut();
  broker.controls.movePrice('NVDA.nq', 777);
  await expect(ticket.side('Buy')).toContainText(/7\d\d\./);

  broker.controls.failNext(CALCULATION, 13);
  await ticket.side('Sell').click();
  await expect(ticket.notice).toContainText('Something went wrong');
  await ticket.button('Try again').click();
  await expect(ticket.notice).toBeHidden();
  // A second way out of the same failure: changing the volume calculates again and clears the
  // notice without a retry.
  broker.controls.failNext(CALCULATION, 13);
  await ticket.field('Volume').fill('4');
  await expect(ticket.notice).toContainText('Something went wrong');
  await ticket.field('Volume').fill('3');
  await expect(ticket.notice).toBeHidden();
  await ticket.side('Buy').click();
  await ticket.confirm('Order filled');
  // Exactly one order, with the volume and stop loss typed at the start.
  expect(ticket.sent()).toMatchObject([{ instrument: 'NVDA.nq', contracts: 3, stopLoss: '12.34' }]);
  await ticket.button('Go to positions').click();
  await expect(page).toHaveURL(/portfolio\/positions/);
});

test('says why an order is blocked, and sends it to the account that the client changes to', async ({
  page,
  appPort,
}) => {
  const ticket = ticketOn(page);
  const device = await otherDevice(appPort);
  await logIn(page);
  // The account is stored before the ticket opens, because the form checks the instrument against
  // the current account.
  await store(page, { app_current_account: String(device.idOf('Shares')) });
  await ticket.open('EURUSD');
  await expect(ticket.notice).toContainText("can't be traded on this account");
  await expect(ticket.field('Amount')).toBeDisabled();
  await ticket.switchAccount('Euro account');
  await expect(page.locator('kx-order-new kx-trade-button')).toContainText('EUR');
  await expect(ticket.field('Margin')).toBeEnabled();
  // a price is in the second currency of a pair
  await ticket.button('Limit').click();
  await expect(page.locator('kx-number-field', { hasText: 'Order price' })).toContainText('USD');
  await ticket.button('Market').click();
  await ticket.confirm('Order filled');
  // The order must go to the account changed to, not the one the form was opened with.
  expect(ticket.sent()).toMatchObject([{ accountId: device.idOf('Euro account') }]);

  await store(page, { app_current_account: String(device.idOf('Netting account')) });
  await ticket.open('GME.ny');
  await expect(ticket.notice).toContainText('can only be closed');
  // Selling is allowed here as a way to close, and up to the 30 held: 31 is refused and 30 passes.
  await ticket.side('Sell').click();
  await ticket.field('Volume').fill('31');
  await ticket.field('Volume').blur();
  await expect(page.getByText('30 at most')).toBeVisible();
  await expect(ticket.place).toBeDisabled();
  await ticket.field('Volume').fill('30');
  await ticket.toggle('Stop loss').click();
  await ticket.level('Stop loss').fill('999');
  // Hiding the page must keep volume and stop loss; the order below still carries 30 and 999.00.
  await show(page, false);
  await expect(ticket.place).toBeDisabled();
  await show(page, true);
  await ticket.confirm('Order filled');
  expect(ticket.sent()[1]).toMatchObject({ direction: 'sell', contracts: 30, stopLoss: '999.00' });
  await ticket.dismiss();
  await expect(ticket.notice).toContainText('can only be closed');
  // After the order the form starts afresh, without the stop loss of the one before.
  await expect(ticket.level('Stop loss')).toBeHidden();

  // Opened on the netting account set above. AUCT.at has to stay last, because the step after the
  // loop goes on with it.
  for (const [symbol, reason] of [
    ['INTC.nq', 'On this account you can only sell'],
    ['PYPL.nq', 'On this account you can only close'],
    ['SNAP.ny', 'can only be sold'],
    ['LUNAUSD', 'is suspended'],
    ['HALT.nq', "isn't available"],
    ['AUCT.at', 'The market is closed'],
  ] as const) {
    await ticket.open(symbol);
    await expect(ticket.notice).toContainText(reason);
  }
  // A closed market blocks a market order, but a limit order can wait for it to open.
  await ticket.button('Limit').click();
  await expect(ticket.place).toBeEnabled();
  for (const [account, symbol, reason] of [
    ['Main account', 'LCID.nq', 'can only be bought'],
    ['Shares', 'NVDA.nq', 'you can only buy'],
  ] as const) {
    await store(page, { app_current_account: String(device.idOf(account)) });
    await ticket.open(symbol);
    // Buying is possible in both cases, so the notice that follows comes from the change to Sell.
    await expect(ticket.place).toBeEnabled();
    await ticket.side('Sell').click();
    await expect(ticket.notice).toContainText(reason);
  }
  await page.goto('/orders/order?symbol=RULE.nq');
  await expect(page.getByRole('alert')).toContainText('could not be loaded');
});

test('shows details and news, and opens only web addresses', async ({ page, broker }) => {
  const ticket = ticketOn(page);
  // Installed before the first page loads. In place of opening a window it notes the address in
  // sessionStorage, where the test can read it, and returns null as a blocked window would.
  await page.addInitScript(
    () => (window.open = (address) => (void sessionStorage.setItem('opened', String(address)), null)),
  );
  const opened = () => page.evaluate(() => sessionStorage.getItem('opened'));
  await logIn(page, 'empty@orvexa.test');
  // The address carries a script as `link`. The page has to drop that parameter and open nothing
  // by itself.
  await page.goto('/orders/order?symbol=AAPL.nq&tab=news&from=home&link=javascript:alert(1)');
  await expect(page).not.toHaveURL(/link=/);
  await expect(page.locator('kx-instrument-news').first()).toContainText('Apple');
  expect(await opened()).toBeNull();
  await page.locator('kx-instrument-news').first().click();
  // Polled, since the click may take a moment to lead to the call.
  await expect.poll(opened).toContain('/news/AAPL.nq/');
  await ticket.search('NEWCO.nq');
  await expect(page.getByText('There is no news')).toBeVisible();
  // Aborts a single news request, so the retry gets through.
  await page.route('**/v1/news/**', (route) => route.abort(), { times: 1 });
  await ticket.search('EURUSD');
  await page.locator('kx-error').getByRole('button', { name: 'Try again' }).click();
  await expect(page.locator('kx-instrument-news').first()).toContainText('Euro');

  // Trading hours fail, and the other details must still appear.
  broker.controls.failNext(AggregatorService.commands.aggregatorNextTradingHours.id, ResultCode.ERR_ERROR);
  await page.locator('ion-segment-button', { hasText: 'Details' }).click();
  await ticket.button('Show more').last().click();
  await expect(page.locator('kx-instrument-tech-specs')).toContainText(
    /Leverage\s*1:100.*Tick size\s*0.00001.*Conversion fee.*Server time/,
  );
  await expectNoBarrier(page, 'details');

  await page.locator('ion-segment-button', { hasText: 'Order' }).click();
  // This login has no money, so the ticket offers a deposit instead of an order.
  await expect(ticket.notice).toContainText('There is no money');
  // The deposit page is answered by the test itself, so only the way there is checked.
  await page.route(/deposit/, (route) => route.fulfill({ body: 'The cashier' }));
  await ticket.button('Deposit').click();
  await expect(page).toHaveURL(/deposit/);
});
