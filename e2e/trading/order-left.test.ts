/*
 * Tests what a client is told when he leaves an order, a change, a cancellation or a closing
 * before its result is known. The tests first make the answer late, held, refused or lost, then
 * confirm, wait until the broker has the request and leave the dialog or page. The result has to
 * reach him as a toast, and counts of sent orders show that none goes out twice. Leaving before
 * the request is counted would test an order that was never sent.
 */
import { fill } from '@core/codec/record';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { Order } from '@sdk/trading/order';
import { TradingError, TradingResultCode } from '@sdk/trading/trading-error';
import { expect, test, visit } from '../support/fixtures';
import { onPhone } from '../support/phone';
import { atHome, logIn } from '../support/session';
import { store } from '../support/storage';
import { ORDER, otherDevice, ticketOn } from './order-ticket';

// Applies to the whole file. The taps at 195, 20 rely on this width: they hit the middle of the
// top edge, beside the dialog.
test.use({ viewport: { width: 390, height: 763 }, hasTouch: true });

test('tells a client on a phone what became of an order whose confirmation he has left', async ({
  page,
  broker,
}) => {
  const { controls } = broker;
  const phone = await onPhone(page);
  const ticket = ticketOn(page);
  const toasts = page.locator('kx-toast');
  // Holds the expectation without running it; the check happens where a matcher is called on it.
  const closed = expect(page.locator('ion-modal'));
  await store(page, { app_onboarding_flag: 'Y' });
  await logIn(page);
  await ticket.open('BRENT');

  // Delays the order's answer alone, so the rest of the page keeps working. The spinner proves the
  // order is under way before the client leaves. Afterwards the page itself has to warn that it
  // may still be filled, and a new order stays blocked meanwhile.
  const leaveAfterConfirming = async (leave: () => Promise<unknown>) => {
    controls.answerLate(3000, ORDER);
    await ticket.place.click();
    await ticket.button('Confirm').click();
    await expect(ticket.dialog.locator('ion-spinner')).toBeVisible();
    await leave();
    await closed.toHaveCount(0);
    await expect(page.getByRole('status').getByText('may still be filled')).toBeVisible();
    await expect(ticket.place).toBeDisabled();
  };
  // Several toasts may hold the text; one is tapped, and afterwards none may be left.
  const tapToast = async (text: string) => {
    await toasts.getByText(text).first().click();
    await expect(toasts.getByText(text)).toHaveCount(0);
  };

  await leaveAfterConfirming(() => ticket.dialog.getByRole('button', { name: 'Close' }).click());
  await expect(toasts).toContainText(/Buy 0\.1 BRENT.*Order placed/);
  await expect(ticket.place).toBeEnabled();
  // The order is accepted first and filled only when the broker's time moves, so two separate
  // messages are due.
  controls.advance(10_000);
  await expect(toasts.getByText('Position opened')).toBeVisible();

  const error = fill(TradingError, { errorCode: TradingResultCode.kNotEnoughFunds });
  // With 0 and a body the request itself succeeds, but the order inside carries an error. That is
  // a refusal, unlike a failed request.
  controls.failNext(ORDER, 0, fill(Order, { instrument: 'BRENT', error }).backingObject!);
  await leaveAfterConfirming(() => page.touchscreen.tap(195, 20));
  await tapToast("There isn't enough money");

  await leaveAfterConfirming(() => phone.pressBack());
  // The line goes while the answer is still delayed, so the result stays unknown and the text has
  // to ask for a check.
  controls.cut();
  await tapToast('Check before you try again');
  // One order for each of the three ways to leave: the reconnect must not send the last one again.
  expect(ticket.countOf(ORDER)).toBe(3);
});

test('tells a client on a phone of a slow fill, whether he waits for it or leaves', async ({
  page,
  broker,
}) => {
  await onPhone(page);
  const ticket = ticketOn(page);
  const opened = page.locator('kx-toast', { hasText: /Position opened.*BRENT/ });
  await store(page, { app_onboarding_flag: 'Y' });
  await logIn(page);
  await ticket.open('BRENT');
  await ticket.confirm('No result yet');
  broker.controls.advance(10_000);
  await expect(opened).toBeVisible();
  await ticket.dismiss();
  // Dismissing the dialog takes the message with it, as the client has already seen the result.
  await expect(opened).toHaveCount(0);

  await ticket.place.click();
  await ticket.button('Confirm').click();
  // The order has to be out before the dialog closes, or there would be nothing to fill.
  await expect.poll(() => ticket.countOf(ORDER)).toBe(2);
  await ticket.dialog.getByRole('button', { name: 'Close' }).click();
  // the dialog is still sliding out
  broker.controls.advance(10_000);
  await expect(opened).toBeVisible();
  // Nobody taps this toast; it has to go by itself.
  await expect(opened).toHaveCount(0);

  // the answer has nothing to add to it
  broker.controls.answerLate(2000, ORDER);
  await ticket.place.click();
  await ticket.button('Confirm').click();
  await expect.poll(() => ticket.countOf(ORDER)).toBe(3);
  await ticket.dialog.getByRole('button', { name: 'Close' }).click();
  broker.controls.advance(10_000);
  await expect(opened).toBeVisible();
  // Waits for the button to be usable again, so the check for a late 'Order placed' doesn't run
  // while the order still blocks it.
  await expect(ticket.place).toBeEnabled();
  await expect(page.getByText('Order placed')).toHaveCount(0);
});

test('tells a client on a phone who reads that his order waits when it is filled', async ({
  page,
  broker,
}) => {
  await onPhone(page);
  const ticket = ticketOn(page);
  await store(page, { app_onboarding_flag: 'Y' });
  await logIn(page);
  await ticket.open('EURUSD');
  await ticket.button('Limit').click();
  await ticket.confirm('Order placed');
  // The price falls to the limit while the confirmation is still open, so the dialog itself has to
  // change from placed to filled.
  broker.controls.movePrice('EURUSD', 0.9);
  await expect(ticket.dialog.getByRole('heading', { name: 'Order filled' })).toBeVisible();
  await ticket.button('Go to positions').click();
  await expect(page).toHaveURL(/portfolio\/positions/);
});

test('tells what became of a cancellation and of a closing, however the client has left them', async ({
  page,
  broker,
  appPort,
}) => {
  const { controls } = broker;
  const phone = await onPhone(page);
  const ticket = ticketOn(page);
  const device = await otherDevice(appPort);
  const { orderId } = await device.placeLimit('WTI', 2, 20);
  // The test needs an open USDJPY position in the account; without one it stops at the next use of
  // `deal`.
  const deal = (await device.deals()).find(({ instrument }) => instrument === 'USDJPY')!;
  await store(page, { app_onboarding_flag: 'Y' });
  await logIn(page);

  const order = [`/orders/order/${orderId}`, 'Cancel order'] as const;
  const position = [`/positions/deal/${deal.id}`, 'Close position'] as const;
  const error = fill(TradingError, { errorCode: TradingResultCode.kNotEnoughFunds });
  const refused = fill(Order, { error }).backingObject!;
  const close = () => ticket.dialog.getByRole('button', { name: 'Close' }).click();
  const tapBeside = () => page.touchscreen.tap(195, 20);
  // Each case holds what to open, the answer, the way to leave and the expected text. An order
  // with an error is a refusal, {} is an answer without an order, and undefined lets the server do
  // its work. The two successes come last, because they use up the position and the order that the
  // cases before need.
  const cases = [
    [order, refused, tapBeside, /order not changed.*enough money/],
    [order, {}, close, /No answer came/],
    [position, refused, () => page.goBack(), /was not closed.*enough money/],
    [position, {}, tapBeside, /No answer came/],
    [position, undefined, () => phone.pressBack(), /Position closed at/],
    [order, undefined, close, /order cancelled/],
  ] as const;
  for (const [index, [[address, opener], answer, leave, told]] of cases.entries()) {
    await visit(page, address);
    await ticket.button(opener).click();
    await ticket.button('Confirm').waitFor();
    // {} is truthy, so only the undefined cases go to the server unaltered.
    if (answer) controls.failNext(ORDER, 0, answer);
    // Held only once Confirm is there, since the dialog may need answers to open.
    controls.holdAnswers();
    await ticket.button('Confirm').click();
    // Each case sends one order, so the count is the index plus one.
    await expect.poll(() => ticket.countOf(ORDER)).toBe(index + 1);
    await leave();
    await expect(page.locator('ion-modal')).toHaveCount(0);
    // Released after the dialog has gone, which leaves the toast as the place for the result.
    controls.releaseAnswers();
    const toast = page.locator('kx-toast', { hasText: told });
    await expect(toast).toBeVisible();
    // a success goes by itself
    if (answer) await toast.click();
    await expect(toast).toHaveCount(0);
  }
});

test('tells of a change that is refused after the client has gone back to the list', async ({
  page,
  broker,
  appPort,
}) => {
  const ticket = ticketOn(page);
  const { orderId } = await (await otherDevice(appPort)).placeLimit('WTI', 2, 20);
  await logIn(page);
  await page.goto(`/orders/order/${orderId}`);
  await ticket.toggle('Stop loss').click();
  // Above the buy price of 20, so the server will refuse the change after the client has left.
  await ticket.level('Stop loss').fill('25');
  broker.controls.answerLate(2000, ORDER);
  await ticket.button('Update').click();
  await ticket.button('Orders').click();
  await expect(page).toHaveURL(/portfolio\/orders/);
  await expect(page.locator('kx-toast')).toContainText(/Limit order not changed.*steps of 0.01/);
});

test('tells of a change that is made while the client writes another order on his phone', async ({
  page,
  appPort,
}) => {
  let delay = 0;
  // Set up before the page connects. Only messages from the server pass through the timer; those
  // from the page are still forwarded by Playwright itself. The delay is read for each message, so
  // raising it affects later ones and keeps their order.
  await page.routeWebSocket(/./, (line) => {
    const server = line.connectToServer();
    server.onMessage((message) => void setTimeout(() => line.send(message), delay));
  });
  await onPhone(page);
  const ticket = ticketOn(page);
  const { orderId } = await (await otherDevice(appPort)).placeLimit('WTI', 2, 20);
  await store(page, { app_onboarding_flag: 'Y' });
  await logIn(page);
  await visit(page, `/orders/order/${orderId}`);
  await ticket.field('Volume').fill('3');
  await expect(ticket.button('Update')).toBeEnabled();
  // Raised once the form is ready, so only the answer to the update and what follows it are slow.
  delay = 3000;
  await ticket.button('Update').click();
  await ticket.button('Orders').click();
  await visit(page, '/orders/order');
  await expect(page.locator('kx-order-new')).toBeVisible();
  await expect(page.locator('kx-toast')).toContainText('Limit order changed');
});

test('tells of each order that is refused on another device, whatever is still loading for one before it', async ({
  page,
  broker,
  appPort,
}) => {
  await logIn(page);
  await atHome(page);
  const device = await otherDevice(appPort);
  const toasts = page.locator('kx-toast');
  // The search stays open for two seconds while both refusals arrive, so a message that waits for
  // it must not swallow or hold up the other.
  broker.controls.answerLate(2000, InstrumentService.commands.instrumentSearch.id);
  await device.placeLimit('SAP.de', 1, 9999);
  await device.placeLimit('SAP.de', 0, 9999);
  await expect(toasts.first()).toContainText("can't be traded in this volume");
  await expect(toasts.getByText('in steps of 0.01')).toBeVisible();
});

test('can be used in a turned phone with the keyboard up, and is confirmed below the last figure', async ({
  page,
}) => {
  const phone = await onPhone(page);
  const ticket = ticketOn(page);
  await store(page, { app_onboarding_flag: 'Y' });
  await logIn(page);
  await ticket.open('TSLA.nq');
  await expect(ticket.place).toBeEnabled();
  // A turned phone first, then the smaller height that a keyboard leaves. The browser has no such
  // keyboard, so its event is sent by hand.
  await page.setViewportSize({ width: 800, height: 336 });
  await ticket.field('Volume').tap();
  await page.setViewportSize({ width: 800, height: 140 });
  await phone.emit('Keyboard', 'keyboardDidShow', {});
  // A ratio of 1 asks for the whole field to be visible, not just an edge of it.
  await expect(ticket.field('Volume')).toBeInViewport({ ratio: 1 });
  await ticket.field('Volume').fill('3');
  await page.setViewportSize({ width: 800, height: 336 });
  await ticket.place.tap();
  const confirm = ticket.button('Confirm');
  await expect(ticket.dialog).toContainText('Commission');
  // Confirm starts out of full view below the figures; the tap has to scroll to it, and so past
  // them.
  await expect(confirm).not.toBeInViewport({ ratio: 1 });
  await confirm.tap();
  await expect(ticket.dialog).toContainText(/Order filled.*3 TSLA/);
});
