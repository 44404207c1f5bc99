/*
 * Tests the form of an existing order while a second device places and changes orders on the same
 * server. The form is filled and sent on the page, and the messages it sent are compared with the
 * state the order should have. The second device supplies orders to edit, changes them behind the
 * client's back and reads the result. Failures are armed before the reload, navigation or click
 * they are meant to hit.
 */
import { Decimal } from '@core/codec/decimals';
import { ResultCode } from '@core/errors/result-code';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { TradingService } from '@sdk/trading/trading-service';
import { expectNoBarrier } from '../support/barriers';
import { beforeLogin, expect, test } from '../support/fixtures';
import { logIn } from '../support/session';
import { store } from '../support/storage';
import { CALCULATION, ORDER, otherDevice, ticketOn } from './order-ticket';

test('changes each field of a waiting order alone, and its size stays', async ({ page, appPort }) => {
  const ticket = ticketOn(page);
  const device = await otherDevice(appPort);
  const { orderId } = await device.placeLimit('WTI', 2, 20);
  const update = ticket.button('Update');
  // The order as it should stand after the last update. It grows with each step, so a later update
  // that loses an earlier change fails.
  let expected: object = {
    orderId,
    status: 'active',
    feedId: null,
    contracts: 2,
    price: '20.00',
    takeProfit: '0',
    stopLoss: '0',
    expirationTime: 0,
  };
  // Counts first, then double-clicks: the slice must hold exactly one message, so a second click
  // may send nothing. Going back then loads the form again, and Update has to be hidden because
  // nothing differs from the saved order. A filled Margin shows that the form is ready before that
  // is checked.
  const expectUpdate = async (change: object) => {
    const count = ticket.countOf(ORDER);
    await update.dblclick();
    await expect(page).toHaveURL(/portfolio\/orders/);
    expect(ticket.sent().slice(count)).toMatchObject([(expected = { ...expected, ...change })]);
    await page.goBack();
    await expect(ticket.field('Margin')).not.toHaveValue('');
    await expect(update).toBeHidden();
  };
  await logIn(page);
  await page.goto(`/orders/order/${orderId}`);
  await ticket.expectInstrument('WTI');
  await ticket.field('Order price').fill('21');
  await expect(update).toBeEnabled();
  await expectNoBarrier(page, 'waiting order');
  // 20.0 is the same price as 20.00, so the form must compare values and not the typed text.
  await ticket.field('Order price').fill('20.0');
  await expect(update).toBeHidden();

  await ticket.field('Order price').fill('21.5');
  await expectUpdate({ price: '21.50' });
  await ticket.field('Volume').fill('3');
  await expectUpdate({ contracts: 3 });
  await ticket.toggle('Take profit').click();
  // Switching the level on proposes one: 21.60, which is 0.10 above the order price of 21.50.
  await expectUpdate({ takeProfit: '21.60' });
  await ticket.toggle('Stop loss').click();
  await ticket.level('Stop loss').fill('19');
  await expectUpdate({ stopLoss: '19.00' });
  await ticket.toggle('Expiration').click();
  // Switching on the expiration proposes the last millisecond of today in local time.
  await expectUpdate({ expirationTime: new Date().setHours(23, 59, 59, 999) });
  await expect(ticket.button('End of day')).toBeVisible();
  await ticket.toggle('Take profit').click();
  // A level that is switched off is sent as '0' and not left out.
  await expectUpdate({ takeProfit: '0' });
  // Volume counts hundredths of a contract, so 3 contracts are 300.
  expect(await device.waiting()).toContainEqual(expect.objectContaining({ orderId, volume: 300 }));

  const margin = Number(await ticket.field('Margin').inputValue());
  // The margin shown is for 3 contracts. Twice that pays for 6, and the extra 1 covers rounding
  // without reaching the next step.
  await ticket.field('Margin').fill(String(2 * margin + 1));
  // The word boundary accepts 6 or 6.0 but not 60.
  await expect(ticket.field('Volume')).toHaveValue(/^6\b/);
  await expectUpdate({ contracts: 6 });
});

test('follows what another device changes, where the client has changed nothing himself', async ({
  page,
  broker,
  appPort,
}) => {
  const ticket = ticketOn(page);
  const device = await otherDevice(appPort);
  let order = await device.placeLimit('WTI', 2, 20);
  await logIn(page);
  await page.goto(`/orders/order/${order.orderId}`);
  await expect(ticket.field('Volume')).toHaveValue('2');
  // Armed before the reload, since the rule is requested while the form loads. Cancelling must
  // stay possible although that request failed.
  broker.controls.failNext(AccountsService.commands.accountGetInstrumentRule.id, ResultCode.ERR_BUSY);
  await page.reload();
  await expect(page.locator('kx-notification')).toContainText('could not be loaded');
  await expect(ticket.button('Cancel order')).toBeVisible();
  await ticket.button('Try again').click();
  await expect(page.locator('kx-notification')).toHaveCount(0);

  // The client's own change, which what the other device does must leave alone.
  await ticket.toggle('Take profit').click();
  await ticket.level('Take profit').fill('30');
  // Focus alone, without typing, has to hold back a new value for this field until it is left.
  await ticket.field('Volume').focus();
  const margin = await ticket.field('Margin').inputValue();
  order = await device.change(order, { stopLoss: new Decimal(15, 2), contracts: 4 });
  await expect(ticket.level('Stop loss')).toHaveValue('15.00');
  // The new stop loss is already on screen, so the other device's change has arrived and the 2 is
  // being held, not merely late.
  await expect(ticket.field('Volume')).toHaveValue('2');
  await ticket.field('Volume').blur();
  await expect(ticket.field('Volume')).toHaveValue('4');
  await expect(ticket.field('Margin')).not.toHaveValue(margin);
  await device.change(order, { price: new Decimal(21, 2) });
  await expect(ticket.field('Order price')).toHaveValue('21.00');
  await ticket.button('Update').click();
  await expect(page).toHaveURL(/portfolio\/orders/);
  // Take profit comes from the client, the other three values from the other device: the update
  // has to carry both.
  expect(ticket.sent()).toMatchObject([
    { contracts: 4, price: '21.00', takeProfit: '30.00', stopLoss: '15.00', expirationTime: 0 },
  ]);
});

test('keeps a refused change, and cancels whatever the form holds', async ({ page, broker, appPort }) => {
  const ticket = ticketOn(page);
  const { orderId } = await (await otherDevice(appPort)).placeLimit('WTI', 2, 20);
  await logIn(page);
  broker.controls.failNext(CALCULATION, 13);
  await page.goto(`/orders/order/${orderId}`);
  await expect(ticket.notice).toContainText('Something went wrong');
  await ticket.button('Try again').click();
  await expect(ticket.notice).toBeHidden();
  await ticket.field('Volume').fill('1');
  await ticket.toggle('Stop loss').click();
  // A stop loss of 25 lies above the buy price of 20, so the server refuses it; what was typed has
  // to stay in the form.
  await ticket.level('Stop loss').fill('25');
  await ticket.button('Update').click();
  await expect(ticket.dialog).toContainText(/Limit order not changed.*Buy WTI.*steps of 0.01/);
  await ticket.dismiss();
  await expect(ticket.level('Stop loss')).toHaveValue('25.00');

  // A minute is long enough that the line is cut before the answer can come. The delay is lifted
  // before the cut so that requests after the reconnect are answered at once.
  broker.controls.answerLate(60_000);
  await ticket.button('Update').click();
  // Waits until the update has gone out; cutting earlier would test an unsent order instead.
  await expect.poll(() => ticket.countOf(ORDER)).toBe(2);
  broker.controls.answerLate(0);
  broker.controls.cut();
  await expect(ticket.dialog).toContainText('No answer came');
  await ticket.dismiss();

  // An empty volume blocks Update, yet cancelling doesn't depend on the fields.
  await ticket.field('Volume').clear();
  await expect(ticket.button('Update')).toBeDisabled();
  await ticket.button('Cancel order').click();
  await beforeLogin(page, broker, () => ticket.button('Confirm').dblclick());
  await expect(page).toHaveURL(/portfolio\/orders/);
  // The first two messages were updates. The cancellation carries the saved order, 2 contracts at
  // 20.00 without a stop loss, and not the emptied volume or the 25 in the form. One entry also
  // shows that the double click sent it once.
  expect(ticket.sent().slice(2)).toMatchObject([
    { orderId, status: 'canceled', contracts: 2, price: '20.00', stopLoss: '0' },
  ]);
  await page.goBack();
  await expect(page.locator('kx-order-info')).toContainText(/Status\s*Cancelled/);
});

test('follows an order to its fill, finds it wherever it is, and has a way back from an unknown one', async ({
  page,
  broker,
  appPort,
}) => {
  await logIn(page);
  // Neither the order nor the place named in `from` is known, and still there must be a Back
  // button.
  await page.goto('/orders/order/1?from=nowhere');
  await expect(page.locator('kx-error')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Back' })).toBeVisible();

  const device = await otherDevice(appPort);
  const [old] = await device.past(60);
  await page.goto(`/orders/order/${old!.orderId}`);
  await expect(page.locator('kx-order-info')).toContainText('Status');

  const waiting = await device.placeLimit('WTI', 1, 20);
  const { commands } = TradingService;
  // The failing history request must not hide an order that still waits.
  broker.controls.failNext(commands.tradingOrderGetHistory.id, ResultCode.ERR_BUSY);
  await page.goto(`/orders/order/${waiting.orderId}`);
  await expect(ticketOn(page).button('Cancel order')).toBeVisible();
  // The order belongs to the other account, and the list request fails as well; the order is still
  // found, as a view with its status.
  await store(page, { app_current_account: String(device.idOf('Euro account')) });
  broker.controls.failNext(commands.tradingOrderGetList.id, ResultCode.ERR_BUSY);
  await page.goto(`/orders/order/${waiting.orderId}`);
  await expect(page.locator('kx-order-info')).toContainText(/Status\s*Active/);
  // Set back, because the market order below is looked up with the main account current.
  await store(page, { app_current_account: String(device.idOf('Main account')) });

  const { orderId } = await device.placeMarket('BRENT', 1);
  await page.goto(`/orders/order/${orderId}`);
  const view = page.locator('kx-order-info');
  await expect(view).toContainText(/Brent Crude Oil.*Status/);
  // A BRENT market order isn't filled at once. The view is open before the broker's time moves, so
  // the status has to change without a reload.
  broker.controls.advance(10_000);
  await expect(view).toContainText(/Status\s*Filled/);
  await expectNoBarrier(page, 'order view');
});
