/*
 * Drives the order screen in a browser and compares what it shows and sends with the state of a
 * broker that the tests steer. The broker's controls shift its time, its prices and the delay of
 * its answers, while the ticket works the page and records the requests that leave it. A second
 * device trades or looks up account ids over a connection of its own. Delays are set after the
 * login and just before the step they concern, which leaves time to look at the page while an
 * answer is still due.
 */
import { AccountsService } from '@sdk/accounts/accounts-service';
import { TradingService } from '@sdk/trading/trading-service';
import { schedules } from '../../broker/market/schedule';
import { expect, test } from '../support/fixtures';
import { logIn } from '../support/session';
import { store } from '../support/storage';
import { expectWritten, keepWritten, newestText } from '../support/written';
import { CALCULATION, otherDevice, ticketOn } from './order-ticket';

const HOUR = 3_600_000;

test('keeps the levels over closing hours, and counts expirations from the present day', async ({
  page,
  broker,
}) => {
  const { controls } = broker;
  const now = Date.now();
  // Taking the first period that begins after now makes the test independent of the hour at which
  // it runs.
  const opening = schedules.exchange.periods(now, 2).find(({ from }) => from > now)!;
  // Puts the broker one hour into that period: with an opening five hours away, it advances by
  // six.
  controls.advance(opening.from - now + HOUR);
  const ticket = ticketOn(page);
  await page.clock.install();
  await logIn(page);
  await ticket.open('SAP.de');
  await ticket.toggle('Take profit').click();
  await ticket.toggle('Stop loss').click();
  await ticket.level('Stop loss').fill('12.34');
  // The broker stands an hour after the opening, so adding the length of the period brings it to
  // an hour after the closing.
  controls.advance(opening.to - opening.from);
  await expect(ticket.notice).toContainText('The market is closed');
  await expect(ticket.level('Stop loss')).toBeHidden();
  // Counted from an hour after the closing, this ends an hour past the next change of the
  // schedule, clear of the boundary itself.
  controls.advance(schedules.exchange.nextChange(opening.to + HOUR) - opening.to);
  await expect(ticket.notice).toBeHidden();
  await expect(ticket.level('Stop loss')).toHaveValue('12.34');
  await expect(ticket.level('Take profit')).toBeVisible();

  await ticket.button('Limit').click();
  await ticket.toggle('Expiration').click();
  const tomorrow = new Date(opening.to + 48 * HOUR);
  // Setting the system time changes the date without firing timers. The page was loaded on an
  // earlier day, so an expiration counted from then would differ from the one expected below.
  await page.clock.setSystemTime(tomorrow);
  // the app takes the leap for a sleep, and connects anew
  const reconnected = page.waitForEvent('websocket');
  // Running the clock fires the timers that are due, which lets the app notice the leap. The wait
  // for the websocket starts beforehand, because an event that came first would be missed.
  await page.clock.runFor(20_000);
  await reconnected;
  await ticket.confirm('Order placed');
  // setHours changes the date in place and returns its milliseconds, here the last one of that day
  // in the time zone of the test process.
  expect(ticket.sent()[0]?.expirationTime).toBe(tomorrow.setHours(23, 59, 59, 999));
});

test("draws the past at the client's prices too", async ({ page, broker }) => {
  // With this markup the client's EURUSD prices begin with 0 and those without it with 1, so the
  // first digit tells which of them were drawn.
  broker.controls.setMarkup(1, '/Forex/', -50_000, -50_000);
  await keepWritten(page);
  await logIn(page);
  await ticketOn(page).open('EURUSD');
  // Waits for a shifted price to be drawn. Without it, the check that no text begins with 1 would
  // also pass on an empty chart.
  await expectWritten(page, /^0\.\d{5}$/);
  // the prices beside the line span its lowest and its highest
  expect(await newestText(page, /^1\.\d{5}$/)).toEqual(['', NaN, NaN]);
});

test('takes nothing before the first price, and never another instrument than the one that is named', async ({
  page,
  broker,
}) => {
  const ticket = ticketOn(page);
  await logIn(page);
  await page.goto('/orders/order?symbol=Gold');
  await expect(page.getByRole('alert')).toContainText('could not be loaded');
  await expect(ticket.place).toBeHidden();

  // Holds the answers back for 700 ms, so that the volume is typed before the first price is
  // there. The 2 must survive the arrival of that price.
  broker.controls.answerLate(700);
  await page.goto('/orders/order?symbol=AAPL.nq');
  await ticket.field('Volume').fill('2');
  broker.controls.answerLate(0);
  await expect(ticket.place).toBeEnabled();
  await expect(ticket.field('Volume')).toHaveValue('2');
  const before = await ticket.funds.innerText();
  await ticket.confirm('Order filled');
  await ticket.dismiss();
  await expect(ticket.funds).not.toHaveText(before);
});

test('knows at once what is left for an order when something is traded on another device', async ({
  page,
  appPort,
}) => {
  const ticket = ticketOn(page);
  const device = await otherDevice(appPort);
  await logIn(page);
  await ticket.open('EURUSD');
  const before = await ticket.funds.innerText();
  // Counted before the other device trades, so the difference at the end is what that one deal
  // caused: a single new calculation, not a series.
  const calculations = ticket.countOf(CALCULATION);
  await device.placeMarket('BTCUSD', 0.1);
  await expect(ticket.funds).not.toHaveText(before);
  expect(ticket.countOf(CALCULATION)).toBe(calculations + 1);
});

test("moves a price that the client hasn't chosen himself along once the market has passed it", async ({
  page,
  broker,
}) => {
  const ticket = ticketOn(page);
  await logIn(page);
  await ticket.open('EURUSD');
  await ticket.button('Limit').click();
  await expect(ticket.place).toBeEnabled();
  broker.controls.movePrice('EURUSD', 0.9);
  await expect(ticket.field('Order price')).toHaveValue(/^0\.[89]/);
  await expect(ticket.place).toBeEnabled();
  // Typing makes the price the client's own. The next move takes the buy price below 0.85, and the
  // field must then keep its value and show the error instead of following.
  await ticket.field('Order price').fill('0.85');
  broker.controls.movePrice('EURUSD', 0.8);
  await expect(page.getByText("A limit buy can't be above the buy price.")).toBeVisible();
  await expect(ticket.field('Order price')).toHaveValue('0.85');
});

test('lets a client who is fully invested sell what he owns, and takes the commission off what he gets', async ({
  page,
  appPort,
}) => {
  const ticket = ticketOn(page);
  const device = await otherDevice(appPort);
  await logIn(page);
  // The account is stored before the ticket is opened, since opening loads the page anew and the
  // page then starts with this account.
  await store(page, { app_current_account: String(device.idOf('Shares')) });
  await ticket.open('MSFT.nq');
  const free = await ticket.funds.innerText();
  // Spends 99.5% of the available money, leaving a little for costs. Stripping all but digits and
  // dots turns "10 000.00 USD" into 10000.00, which gives an amount of 9950.00.
  await ticket.field('Amount').fill((0.995 * Number(free.replace(/[^\d.]/g, ''))).toFixed(2));
  await ticket.confirm('Order filled');
  await ticket.dismiss();

  await ticket.search('KO.ny');
  await ticket.side('Sell').click();
  // Tries both sides of the limit: 41 would need money that has just been spent, while 40 can be
  // sold without it.
  await ticket.field('Volume').fill('41');
  await expect(page.getByText("There isn't enough money")).toBeVisible();
  await ticket.field('Volume').fill('40');
  await expect(ticket.place).toBeEnabled();
  const amount = Number(await ticket.field('Amount').inputValue());
  const total = Number((await ticket.total.innerText()).replace(/[^\d.]/g, ''));
  expect(total).toBeGreaterThan(0);
  expect(total).toBeLessThan(amount);
  await ticket.confirm('Order filled');
});

test('names no unit beside the volume where a contract holds many, and no ticket without an account', async ({
  page,
}) => {
  const ticket = ticketOn(page);
  await logIn(page);
  await ticket.open('WTI');
  await expect(ticket.place).toBeEnabled();
  await expect(page.locator('kx-number-field', { hasText: 'Volume' })).not.toContainText('barrel');
  await ticket.place.click();
  // The pattern allows nothing but white space between the number and the next label, so a unit
  // after the volume would fail it.
  await expect(ticket.dialog).toContainText(/Volume\s*[\d.]+\s*Commission/);

  // Both stores are emptied so that the second login starts without the session and the chosen
  // account of the first client.
  await page.context().clearCookies();
  await page.evaluate(() => localStorage.clear());
  await logIn(page, 'fresh@orvexa.test');
  await page.goto('/orders/order?symbol=TSLA.nq');
  await ticket.expectInstrument('TSLA.nq');
  await expect(ticket.notice).toContainText('Open a demo account');
  await ticket.button('Open a new account').click();
  await expect(page).toHaveURL(/accounts/);
});

test("shows no account's figures in the currency of another", async ({ page, broker, appPort }) => {
  const ticket = ticketOn(page);
  const device = await otherDevice(appPort);
  await logIn(page);
  await store(page, { app_current_account: String(device.idOf('Shares')) });
  await ticket.open('EURUSD');
  const figure = (await ticket.funds.innerText()).match(/\d[\d\s]*\.\d+/)![0];
  const amount = await ticket.field('Amount').inputValue();
  // Delays the calculation alone. The account itself switches promptly, and there are three
  // seconds in which figures of the old one could still be on show.
  broker.controls.answerLate(3000, CALCULATION);
  await ticket.switchAccount('Euro account');
  await expect(page.locator('kx-number-field', { hasText: 'Margin' })).toContainText('EUR');
  // A timeout of 1 ms asks for the state at this moment. With the usual retries the check could
  // pass later, when the new figures have replaced the old.
  await expect(ticket.field('Margin')).not.toHaveValue(amount, { timeout: 1 });
  await expect(page.getByText(figure), 'the free margin of the other account').toBeHidden({ timeout: 1 });
  await expect(page.getByText('Enter a number')).toBeHidden({ timeout: 1 });
  await expect(ticket.place).toBeEnabled();
});

test('names the chosen side alone until its costs are known', async ({ page, broker }) => {
  const ticket = ticketOn(page);
  await logIn(page);
  await ticket.open('EURUSD');
  await expect(ticket.total).toContainText('USD');
  broker.controls.answerLate(3000, CALCULATION);
  for (const side of ['Sell', 'Buy'] as const) {
    await ticket.side(side).click();
    // The text must equal the side exactly, and within one second, well before the delayed costs
    // can arrive.
    await expect(ticket.total).toHaveText(side, { timeout: 1000 });
  }
  await expect(ticket.total).toContainText('USD');
});

test('waits for a rule that is slow to come before it calls an instrument unavailable', async ({
  page,
  broker,
}) => {
  const ticket = ticketOn(page);
  await logIn(page);
  broker.controls.answerLate(3000, AccountsService.commands.accountGetInstrumentRule.id);
  await ticket.open('EURUSD');
  // Waits for whichever comes first, the notice or an enabled button. A button that is there but
  // disabled doesn't count, as it settles nothing yet.
  await ticket.notice.or(ticket.place.and(page.locator(':enabled'))).waitFor();
  await expect(ticket.notice).toBeHidden({ timeout: 1 });
});

test('sends nothing to an account that the client is leaving', async ({ page, broker, appPort }) => {
  const ticket = ticketOn(page);
  const device = await otherDevice(appPort);
  await logIn(page);
  await store(page, { app_current_account: String(device.idOf('Shares')) });
  await ticket.open('EURUSD');
  broker.controls.answerLate(8000, TradingService.commands.tradingGetAccountsStats.id);
  await ticket.switchAccount('Euro account');
  await ticket.search('AAPL.nq');
  // While the statistics are held back, the ticket still shows the old account's currency, and the
  // order button has to stay disabled until the new one takes over.
  await expect(ticket.total).toContainText('USD');
  await expect(ticket.place).toBeDisabled();
  await expect(ticket.total).toContainText('EUR');
  await ticket.confirm('Order filled');
  // Matching against an array also checks its length, so a second order to either account would
  // fail here.
  expect(ticket.sent()).toMatchObject([{ accountId: device.idOf('Euro account') }]);
});
