/*
 * Drives the page of a single position: setting its levels, closing it, and what the client is
 * told when an answer is refused, late or lost. `level`, `type` and `dialog` reach the parts of
 * the form, while `books` reads or changes deals beside the page. `broker.controls` decides how
 * requests are answered and has to be set before the click that sends them. `sent` counts those
 * requests, which is how the tests prove that a trade went out once or not at all.
 */
import type { Locator, Page } from '@playwright/test';
import { firstValueFrom as one } from 'rxjs';
import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { ResultCode } from '@core/errors/result-code';
import { NTF_DEAL } from '@core/network/message-ids';
import { decimalText } from '@core/text/number-text';
import { Deal } from '@sdk/trading/deal';
import { UpdateType } from '@sdk/trading/enums';
import { TradingError, TradingResultCode } from '@sdk/trading/trading-error';
import { TradingService } from '@sdk/trading/trading-service';
import { encodeFrame } from '../../broker/frames';
import { expectNoBarrier } from '../support/barriers';
import { beforeLogin, button, cutLine, visit } from '../support/fixtures';
import { onPhone } from '../support/phone';
import { requestIn } from '../support/requests';
import { logIn } from '../support/session';
import { store } from '../support/storage';
import {
  enter,
  expect,
  expectToMove,
  figure,
  numberOf,
  openSegment,
  test,
  valueOf,
} from './portfolio-client';

const { tradingDealEdit, tradingDealGet, tradingDealGetList, tradingOrder } = TradingService.commands;

/**
 * Builds the raw body of a deal whose `error` holds the trading code. It is used with result code
 * 0, so the refusal is told by the body and not by the result code.
 */
const refused = (errorCode: TradingResultCode) =>
  fill(Deal, { error: fill(TradingError, { errorCode }) }).backingObject!;

/**
 * The exact name keeps one block from matching another whose name merely contains it. The locators
 * are looked up at each use, so they still work after the page was loaded again. `amount` is found
 * by the label USD and thus needs an account in that currency.
 */
function level(page: Page, name: string) {
  const block = page.getByRole('group', { name, exact: true });
  return {
    block,
    toggle: block.getByRole('switch'),
    price: block.getByLabel('Price'),
    amount: block.getByLabel('USD'),
  };
}

/**
 * The first key replaces the selected text, and the rest follow one by one. Each key thus passes
 * through the field's own handling, which `fill` would skip by setting the value at once.
 */
async function type(field: Locator, text: string) {
  await field.selectText();
  await field.pressSequentially(text);
}

const dialog = (page: Page) => page.locator('ion-modal');

test('sets levels by amount and by price, and keeps what was typed', async ({
  page,
  books,
  broker,
  sent,
}) => {
  const deal = await books.open('USDJPY', 'sell', 20_000);
  const address = `/positions/deal/${deal.id}`;
  await enter(page, address);
  const [profit, loss, trail] = [
    level(page, 'Take profit'),
    level(page, 'Stop loss'),
    level(page, 'Trailing stop'),
  ];
  await expect(button(page, 'Close position')).toBeEnabled();
  await expect(button(page, 'Update')).toBeHidden();

  await profit.toggle.click();
  // A sell gains when the price falls, so its take profit lies below the price. An amount of -500
  // would need a price above the opening, and the form must refuse it.
  await type(profit.amount, '-500');
  await expect(profit.block).toContainText('The price has to be below');
  await expect(button(page, 'Update')).toBeDisabled();
  // The letter is dropped and the comma is taken as the decimal point, which leaves 900.5. The
  // value is checked after a price move, since a tick must not rewrite what was typed.
  await type(profit.amount, '9x00,5');
  await expectToMove(figure(page, 'Closing price'));
  await expect(profit.amount).toHaveValue('900.5');
  // A sell earns opening price minus level, times size, times conversion rate. At a rate of
  // 0.0067, a level 6.72 below the opening gives 6.72 * 20,000 * 0.0067 = 900.48. The tolerance of
  // 10 leaves room for the rounded price and for a rate that has moved since the deal was read.
  const gain = (deal.openPrice!.value - Number(await profit.price.inputValue())) * 20_000 * deal.profitCR!;
  expect(Math.abs(gain - 900.5)).toBeLessThan(10);

  // The stop of a sell lies above its opening price. Two digits too many are typed: 159.123
  // becomes 159.12377, and the field must still read 159.123 later, not the rounded 159.124.
  const stop = (deal.openPrice!.value + 9).toFixed(3);
  await loss.toggle.click();
  await type(loss.price, `${stop}77`);
  await expect(loss.amount).toHaveValue(/^-\d+\.\d\d$/);
  await trail.toggle.click();
  // one percent of the price: a single tick would close the position at once
  await expect(trail.price).toHaveValue(/^1\.\d{3}$/);
  await type(trail.price, '12');
  await expectNoBarrier(page, 'position');

  await test.step('a refusal and a lost answer change nothing of the form', async () => {
    broker.controls.failNext(tradingDealEdit.id, 0, refused(TradingResultCode.kWrongPrice));
    await button(page, 'Update').click();
    await expect(dialog(page)).toContainText('steps of 0.001');
    await button(dialog(page), 'Close').click();

    broker.controls.answerLate(600_000);
    // The second click falls while the first request waits and must send nothing. The count of two
    // is the refused change and this one.
    await button(page, 'Update').dblclick();
    await expect.poll(() => sent(tradingDealEdit).length).toBe(2);
    await books.cut();
    await expect(dialog(page)).toContainText("don't know whether this went through");
    await button(dialog(page), 'Close').click();
    await expect(dialog(page)).toHaveCount(0);
    // the new line tells that it was done
    await expect(button(page, 'Update')).toBeHidden();
    // The amount now has two decimals, as the levels come back from the saved position.
    await expect(profit.amount).toHaveValue('900.50');
    await expect(loss.price).toHaveValue(stop);
    expect(sent(tradingDealEdit)).toHaveLength(2);
  });

  await type(trail.price, '12.5');
  // Clicked before the line is logged in, the change must still arrive: the trailing stop reads
  // 12.500 after the page is loaded again.
  await beforeLogin(page, broker, () => button(page, 'Update').click());
  await expect(page).toHaveURL('/portfolio/positions');
  await page.goto(address);
  await expect(profit.toggle).toBeChecked();
  await expect(loss.price).toHaveValue(stop);
  await expect(trail.price).toHaveValue('12.500');

  await profit.toggle.click();
  await button(page, 'Update').click();
  await expect(page).toHaveURL('/portfolio/positions');
  // Compares the whole set of keys in the last change, so one too many fails as well as one too
  // few. Sorting makes their order irrelevant.
  expect(Object.keys(sent(tradingDealEdit).at(-1)!).sort()).toEqual(['s13', 's42', 'u1', 'u4']);
});

test('keeps a stop loss that is set on another device', async ({ page, books }) => {
  const deal = await books.open('USDJPY', 'buy', 10_000);
  const price = deal.openPrice!.value;
  // Rounds to two decimals: half of 150.377 is 75.1885, which becomes 75.19. The field shows
  // three, hence the zero appended in the checks below.
  const stopAt = (part: number) => createFromNumber(Math.round(price * part * 100) / 100, 2);
  // Changes the deal through `books` and not through the page, which learns of it as it would of a
  // change on another device.
  const setElsewhere = (values: { stopLoss?: Decimal; takeProfit?: Decimal }) =>
    one(books.trading.tradingDealEdit({ id: deal.id!, accountId: deal.accountId!, ...values }));
  await enter(page, `/positions/deal/${deal.id}`);
  const [profit, loss] = [level(page, 'Take profit'), level(page, 'Stop loss')];
  await expect(button(page, 'Close position')).toBeEnabled();

  await setElsewhere({ stopLoss: stopAt(0.5) });
  await expect(loss.price).toHaveValue(`${decimalText(stopAt(0.5))}0`);
  await expect(button(page, 'Update')).toBeHidden();
  await profit.toggle.click();
  await type(profit.price, '300');
  // The take profit has been typed but not saved. The untouched stop loss must still follow the
  // news, while the typed 300 stays.
  await setElsewhere({ stopLoss: stopAt(0.6) });
  await expect(loss.price).toHaveValue(`${decimalText(stopAt(0.6))}0`);
  await button(page, 'Update').click();
  await expect(page).toHaveURL('/portfolio/positions');
  const { takeProfit, stopLoss } = (await books.deals()).find(({ id }) => id === deal.id)!;
  // Saving the take profit must not put the earlier stop at half the price back in place of the
  // newer one at 0.6.
  expect([takeProfit!.value, stopLoss!.value]).toEqual([300, Number(decimalText(stopAt(0.6)))]);
});

test('tells what a stop loss costs when the currency has moved since the shares were paid for', async ({
  page,
  books,
  broker,
}) => {
  const order = { accountId: books.account('Shares').id!, type: 'market', direction: 'buy' } as const;
  await one(books.trading.tradingOrder({ ...order, instrument: 'RY.to', contracts: 10 }));
  const held = () => books.deal('RY.to', 'Shares');
  // Waits until the deal is listed, because its id is needed for the address.
  await expect.poll(held).toBeTruthy();
  // At 2 Canadian dollars to the US dollar, the present rate is about 0.5, far from the one at
  // which the shares were paid for.
  broker.controls.movePrice('USDCAD', 2);
  await enter(page, `/positions/deal/${(await held())!.id}`);
  const stop = level(page, 'Stop loss');
  await stop.toggle.click();
  await type(stop.price, '200');
  // The deal and the field are read one after the other while prices move, so the whole block is
  // repeated until both fit together.
  await expect(async () => {
    const { openPrice, oPCR, profitCR } = (await held())!;
    const paid = openPrice!.value * oPCR!;
    // Makes sure the new rate has reached the deal. With equal rates, a wrong calculation would
    // give the same amount.
    expect(200 * profitCR!).toBeLessThan(paid * 0.8);
    // The cost uses the opening rate and the proceeds the present one. Opened at 180 with a rate
    // of 0.7, a share cost 126; at 0.5 a stop of 200 brings 100, so ten shares lose 260. The
    // present rate alone would show a gain of 100.
    expect(Math.abs(Number(await stop.amount.inputValue()) - 10 * (200 * profitCR! - paid))).toBeLessThan(5);
  }).toPass();
});

for (const [kind, path, symbol] of [
  ['a position', 'positions/deal', 'EURUSD'],
  ['a copied position', 'copy/position', 'XAUUSD'],
] as const) {
  test(`${kind} stays with what was typed when a look-up fails`, async ({ page, books, broker }) => {
    await enter(page, `/${path}/${(await books.deal(symbol))!.id}`);
    const stop = level(page, 'Stop loss');
    // one that follows a trader is released first
    if (symbol === 'XAUUSD') await page.getByRole('switch').first().click();
    await stop.toggle.click();
    await type(stop.price, '90');
    // Armed before the line is cut, so that it meets the look-up which follows on the new line.
    broker.controls.failNext(tradingDealGet.id, ResultCode.ERR_ERROR);
    await cutLine(page, broker);
    const notice = page.locator('kx-notification');
    await expect(notice).toBeVisible();
    // The pattern leaves open which decimals the field adds, as the two instruments differ in
    // them.
    await expect(stop.price).toHaveValue(/^90/);
    await expect(button(page, 'Close position')).toBeEnabled();
    await button(notice, 'Try again').click();
    await expect(notice).toHaveCount(0);
    await expect(stop.price).toHaveValue(/^90/);
  });
}

test('can be changed in a turned phone with the keyboard up', async ({ page, books }) => {
  const phone = await onPhone(page);
  await store(page, { app_onboarding_flag: 'Y' });
  await enter(page, `/positions/deal/${(await books.deal('USDJPY'))!.id}`);
  const stop = level(page, 'Stop loss');
  await page.setViewportSize({ width: 800, height: 336 });
  await stop.price.tap();
  // Height shrinks from 336 to 140 as the keyboard would make it, and only then is the keyboard
  // reported. The field was tapped before, so it has the focus when the room gets small.
  await page.setViewportSize({ width: 800, height: 140 });
  await phone.emit('Keyboard', 'keyboardDidShow', {});
  await expect(stop.price).toBeInViewport({ ratio: 1 });
  // A field within the viewport can still lie beneath a bar. The topmost element at its centre has
  // to be the field itself.
  const isUncovered = () =>
    stop.price.evaluate((field) => {
      const { x, y, width, height } = field.getBoundingClientRect();
      return document.elementFromPoint(x + width / 2, y + height / 2) === field;
    });
  await expect.poll(isUncovered).toBe(true);
});

test('closes a position once, and books it', async ({ page, books, sent }) => {
  const { balance } = await books.stats();
  await enter(page, '/portfolio');
  await page.locator('kx-deal-item', { hasText: 'USDJPY' }).click();
  await button(page, 'Close position').click();
  await expect(dialog(page)).toContainText(/Conversion rate \(JPY\/USD\)\s*0\.00\d+/);
  await expect(button(dialog(page), 'Confirm')).toBeVisible();
  // Going back must close just the dialog, as the button on the page below is pressed again right
  // after.
  await page.goBack();
  await expect(dialog(page)).toHaveCount(0);
  await button(page, 'Close position').click();
  // The double click tries to confirm twice. One toast and one order are expected further down.
  await button(dialog(page), 'Confirm').dblclick();

  await expect(page.getByText(/Position closed at/).first()).toBeAttached();
  expect(await page.locator('kx-toast').count()).toBe(1);
  await expect(page).toHaveURL('/portfolio/positions');
  expect(sent(tradingOrder)).toHaveLength(1);
  const closed = page.locator('kx-deal-item').last();
  await expect(closed).toContainText('USDJPY');
  const booked = (await books.stats()).balance!;
  await expect(figure(page, 'Balance')).toHaveText(decimalText(booked));
  const net = await valueOf(closed.locator('.font-semibold').last());
  // The balance may change by the net result shown in the closed row and by nothing else, to
  // within half a cent.
  expect(booked.value - balance!.value).toBeCloseTo(net, 2);
  await expect(async () => {
    // Skips the balance and the open profit, keeps the equity and gathers the results of the rows.
    // The last row is the closed one, already part of the balance, so it is left out. With 1000
    // booked, open results of 20 and -5 and a closed 12, the equity is 1015 and not 1027.
    const [, equity = 0, , ...open] = (
      await page.locator('kx-figures dd, kx-deal-item .text-right .font-semibold').allInnerTexts()
    ).map(numberOf);
    expect(Math.abs(equity - open.slice(0, -1).reduce((sum, one) => sum + one, booked.value))).toBeLessThan(
      20,
    );
  }).toPass();

  await openSegment(page, 'History');
  await page.locator('kx-history-item', { hasText: 'USDJPY' }).first().click();
  await expect.poll(() => valueOf(figure(page, 'Net profit'))).toBe(net);
});

test('tells of a closing whose answer comes after its notification', async ({ page, books, broker }) => {
  await enter(page, `/positions/deal/${(await books.deal('USDJPY'))!.id}`);
  await button(page, 'Close position').click();
  // Delays only the answer to the order. The notification arrives before it, so the page hears of
  // the closing before its own request has ended.
  broker.controls.answerLate(2000, tradingOrder.id);
  await button(dialog(page), 'Confirm').click();
  await expect(page.locator('kx-toast')).toContainText('Position closed at');
  await expect(page).toHaveURL('/portfolio/positions');
});

test('tells once of a closing that is notified step by step before its answer', async ({
  page,
  books,
  broker,
}) => {
  const { backingObject } = (await books.deal('USDJPY'))!;
  // Works on a copy, so the status set below does not alter the object that `books` returned.
  const deal = new Deal({ ...backingObject });
  Object.assign(deal, { status: 'closing', updateType: UpdateType.UPD_UPDATE });
  await page.routeWebSocket(/./, (line) => {
    const server = line.connectToServer();
    line.onMessage(async (message) => {
      if (requestIn(message)?.m === tradingOrder.id) {
        // The page hears that the deal is closing before its order has even reached the server.
        // The order goes on only when the form has disappeared, so both the final notification and
        // the answer find it gone.
        line.send(Buffer.from(encodeFrame({ messageId: NTF_DEAL, data: deal.backingObject! })));
        await expect(page.locator('kx-deal-form')).toHaveCount(0);
      }
      server.send(message);
    });
  });
  await enter(page, `/positions/deal/${deal.id}`);
  await button(page, 'Close position').click();
  broker.controls.holdAnswers();
  await button(dialog(page), 'Confirm').click();
  const toasts = page.locator('kx-toast');
  await expect(toasts).toContainText('Position closed at');
  broker.controls.releaseAnswers();
  await expect(page).toHaveURL('/portfolio/positions');
  // Fewer than two and not exactly one, because the first toast may have vanished by now.
  expect(await toasts.count()).toBeLessThan(2);
});

test('shows no failure over a position that has come after all', async ({ page, books, broker }) => {
  // beside the equity, which needs the positions
  const account = page.getByText(`#${books.account().id}, USD`);
  await logIn(page);
  await expect(account).toBeVisible();
  broker.controls.failNext(tradingDealGetList.id, ResultCode.ERR_BUSY);
  await books.cut();
  // The text has to disappear before it is awaited again. Otherwise the second check could pass on
  // what was shown before the cut.
  await expect(account).toBeHidden();
  await expect(account).toBeVisible();
  await visit(page, `/positions/deal/${(await books.deal('USDJPY'))!.id}`);
  await expectToMove(figure(page, 'Closing price'));
  await expect(page.locator('kx-notification')).toBeHidden();
});

test('tells why a position stays open, and when nobody knows', async ({ page, books, broker, sent }) => {
  const addressOf = async (symbol: string, account?: string) =>
    `/positions/deal/${(await books.deal(symbol, account))!.id}`;
  const copied = await addressOf('XAUUSD');
  await enter(page, await addressOf('LUNAUSD', 'Practice'));
  await expect(button(page, 'Close position')).toBeDisabled();
  await level(page, 'Stop loss').toggle.click();
  await expect(button(page, 'Update')).toBeDisabled();

  await page.goto(await addressOf('AUCT.at', 'Practice'));
  await button(page, 'Close position').click();
  // Only the click happens before the login, so the order still goes out afterwards and is refused
  // by the closed market.
  await beforeLogin(page, broker, () => button(dialog(page), 'Confirm').click());
  await expect(dialog(page)).toContainText(/Buy 50 AUCT.at.*The market is closed\. Try again/);
  await button(dialog(page), 'Close').click();
  await expect(button(page, 'Close position')).toBeEnabled();

  // a copied position is not protected here, also after a reconnection
  await page.goto(copied);
  await expect(button(page, 'Close position')).toBeEnabled();
  await cutLine(page, broker);
  await expectToMove(figure(page, 'Closing price'));
  await button(page, 'Close position').click();
  await expect(dialog(page)).toContainText(/\(USD\/USD\)\s*1\s*Costs/);
  // The attempt on AUCT.at has already sent an order, so the count is taken relative to it.
  const before = sent(tradingOrder).length;
  broker.controls.answerLate(600_000);
  await button(dialog(page), 'Confirm').click();
  await expect.poll(() => sent(tradingOrder).length).toBe(before + 1);
  await books.cut();
  await expect(dialog(page)).toContainText("don't know whether this went through");
  await button(dialog(page), 'Close').click();
  // The order was carried out although its answer was lost, and the page finds that out on the new
  // line. The count below shows that it was not sent a second time.
  await expect(page.getByText('Closed', { exact: true })).toBeVisible();
  expect(sent(tradingOrder)).toHaveLength(before + 1);
});

test('sends nothing later than it was confirmed, and tells a client who has left what became of it', async ({
  page,
  books,
  broker,
  sent,
}) => {
  const addressOf = async (symbol: string, account?: string) =>
    `/positions/deal/${(await books.deal(symbol, account))!.id}`;
  const toasts = page.locator('kx-toast');
  const afterHours = await addressOf('AUCT.at', 'Practice');
  // The clock is installed before the page loads, so that its time can be moved later on.
  await page.clock.install();
  await enter(page, await addressOf('USDJPY'));

  await test.step('without a line', async () => {
    await button(page, 'Close position').click();
    await beforeLogin(page, broker, async () => {
      // The message is awaited inside the callback, so the dialog has given up before the login
      // goes on. The count of zero, taken after prices move again, shows that the order does not
      // follow later.
      await button(dialog(page), 'Confirm').click();
      await expect(dialog(page)).toContainText('nothing was sent');
    });
    await expectToMove(figure(page, 'Closing price'));
    expect(sent(tradingOrder)).toHaveLength(0);
  });

  await test.step('at a figure of the day before', async () => {
    await beforeLogin(page, broker, async () => {
      // Moves the page's date eight hours ahead without running its timers. The dialog is still
      // open from the step before, so its figure is now old when it is confirmed.
      await page.clock.setSystemTime(Date.now() + 8 * 3_600_000);
      await button(dialog(page), 'Confirm').click();
    });
    await expectToMove(figure(page, 'Closing price'));
    await expect(dialog(page)).toContainText('nothing was sent');
    expect(sent(tradingOrder)).toHaveLength(0);
  });

  await test.step('a closing whose dialog was left', async () => {
    await page.goto(afterHours);
    await button(page, 'Close position').click();
    broker.controls.holdAnswers();
    await button(dialog(page), 'Confirm').click();
    // The steps before sent nothing, so this is the first order. It has to be out before the
    // dialog is closed, or there would be no answer to tell of.
    await expect.poll(() => sent(tradingOrder).length).toBe(1);
    await button(dialog(page), 'Close').click();
    await expect(dialog(page)).toHaveCount(0);
    broker.controls.releaseAnswers();
    await expect(toasts).toContainText(/was not closed.*Buy 50 AUCT\.at.*The market is closed/);
    await toasts.click();
  });

  await test.step('a change whose screen was left', async () => {
    // Switching the stop on gives the form a change to send. The answer is held until the screen
    // has been left, so the result can only be told by a toast.
    await level(page, 'Stop loss').toggle.click();
    broker.controls.holdAnswers();
    await button(page, 'Update').click();
    await expect.poll(() => sent(tradingDealEdit).length).toBe(1);
    await button(page, 'Positions').click();
    await expect(page).toHaveURL('/portfolio/positions');
    broker.controls.releaseAnswers();
    await expect(toasts).toContainText(/Position changed.*AUCT\.at/);
  });
});

test('turns into a closed one at its stop loss, and always has a way back', async ({
  page,
  books,
  broker,
}) => {
  const deal = await books.open('SHIBUSD', 'buy', 100);
  await enter(page, `/positions/deal/${deal.id}`);
  const loss = level(page, 'Stop loss');
  const stop = (deal.openPrice!.value * 0.8).toFixed(7);
  await loss.toggle.click();
  await expect(loss.price).toHaveValue(/^0\.\d{7}$/);
  await type(loss.price, stop);
  await button(page, 'Update').click();
  // Opens the position again from the list, so the stop that is read next was saved and not merely
  // left in the field.
  await page.locator('kx-deal-item', { hasText: 'SHIBUSD' }).click();
  await expect(loss.price).toHaveValue(stop);

  // The price drops to 0.7 of the opening, below the stop at 0.8. An opening at 0.0000100 gives a
  // stop of 0.0000080 and a price of 0.0000070.
  broker.controls.movePrice('SHIBUSD', deal.openPrice!.value * 0.7);
  await expect(page.locator('kx-deal-info-list')).toContainText(
    new RegExp(`Status\\s*Closed.*Stop loss\\s*${stop}`),
  );
  await expect(page.locator('kx-deal-form')).toHaveCount(0);
  await expect(button(page, 'Chart')).toBeHidden();

  // The query decides where the button leads when the position cannot be shown. Without one it is
  // the list of positions; both `redirectUrl` and `from` name another page. The text passed in
  // `fromText` is not used as the label, which stays "Back".
  for (const [query, label, target] of [
    ['', 'Positions', '/portfolio/positions'],
    ['?redirectUrl=portfolio/orders', 'Back', '/portfolio/orders'],
    ['?from=portfolio/history&fromText=Call%20us', 'Back', '/portfolio/history'],
  ] as const) {
    await page.goto(`/positions/deal/7${query}`);
    await expect(page.locator('kx-error')).toBeVisible();
    await button(page, label).click();
    await expect(page).toHaveURL(target);
    await expect(page.getByRole('listitem').first()).toBeVisible();
  }
});
