/*
 * Tests the desk directly, without sockets or a server: orders go in through `take`, edits through
 * `edit`, and the results are read from the account book and from the notifications caught in a
 * list. `trader` builds a fresh market, book and desk for each test. `pass` moves the clock and
 * then steps the desk, so a typical test places an order, lets some time pass and then looks at
 * what became of it.
 */
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { Account, AccountType } from '@sdk/accounts/account';
import { Deal } from '@sdk/trading/deal';
import { MarginMethod } from '@sdk/trading/enums';
import { Order } from '@sdk/trading/order';
import { TradingResultCode as Code } from '@sdk/trading/trading-error';
import { AccountBook } from '../accounts/account-book';
import { cents } from '../accounts/money';
import { Numbers } from '../ids';
import { startingFeeds } from '../market/feeds';
import { Market } from '../market/market';
import { HOUR, MINUTE } from '../market/schedule';
import { Desk } from './desk';
import { standingOf } from './valuation';

const noon = Date.UTC(2026, 11, 22, 12);
const price = (value: number, digits = 2) => createFromNumber(value, digits);

/**
 * An account in USD with 10,000 on it, whose fields a test may override, such as `nettingMode`.
 * The key of the book in the desk's map is the account's id.
 */
function trader(account: Partial<Account> = {}) {
  const market = new Market('seed', noon);
  const heard: [number, Order & Deal][] = [];
  const book = new AccountBook(
    'me',
    Object.assign(
      fill(Account, { id: 1, currency: 'USD', status: 1, type: AccountType.AT_REAL_CFD }),
      account,
    ),
  );
  book.balance = 10_000;
  const desk = new Desk(
    {
      market,
      feeds: new Map(startingFeeds().map((feed) => [feed.id!, feed])),
      numbers: new Numbers(),
      // Keeps the record that the desk hands over; `news` reads its status when it is called, not
      // when it was told.
      tell: (_, { id }, news: unknown) => heard.push([id, news as Order & Deal]),
    },
    new Map([[1, book]]),
  );
  // The market's clock goes first, so that the step works with the new time and prices.
  const pass = (time: number) => {
    market.advance(market.time + time);
    desk.step();
  };
  /** "2050 filled": what was told since the last time, statistics aside. */
  const news = () =>
    heard
      .splice(0)
      .filter(([id]) => id !== 2052)
      .map(([id, record]) => `${id} ${record.status}`);
  const order = (values: Parameters<typeof fill<typeof Order.fields>>[1]) =>
    desk.take(book, fill(Order, { type: 'market', direction: 'buy', contracts: 10, ...values }));
  const put = (symbol: string, to: number) => market.move(market.find(symbol)!, to, market.time + HOUR);
  return { market, book, desk, pass, news, order, put };
}

describe('Desk', () => {
  it('opens a deal at the side that is shown and closes it into the balance', () => {
    const { market, book, order, pass, news } = trader();
    const tesla = market.find('TSLA.nq')!;
    const placed = order({ instrument: 'TSLA.nq' });
    expect([placed.status, placed.error.errorCode]).toEqual(['active', null]);
    pass(300);
    expect(news()).toEqual(['2050 in execution', '2050 filled', '2051 open']);
    const [deal] = book.deals.values();
    const filled = book.pastOrders[0]!.filledPrice!.value;
    // The fill is in whole units, the quote in hundredths, and a purchase pays the ask.
    expect(filled * 100).toBeCloseTo(market.quote(tesla, 2).ask);
    expect(deal!.openPrice!.value).toBe(filled);
    // A fifth of the value is held: 10 contracts at 250 need 10 * 250 / 5 = 500.
    expect(standingOf(book).margin).toBe(cents((filled * 10) / 5));

    // The first order starts to close the deal; until it is filled, a second one for the same deal
    // is refused.
    order({ dealId: deal!.id, direction: 'sell' });
    expect(order({ dealId: deal!.id, direction: 'sell' }).error.errorCode).toBe(Code.kDealBeingClosed);
    pass(600);
    expect(news().slice(-2)).toEqual(['2050 filled', '2051 closed']);
    const trade = book.trades[0]!;
    expect(trade.closePrice!.value * 100).toBeCloseTo(market.quote(tesla, 2).bid);
    expect(book.balance).toBe(cents(10_000 + trade.netProfit!.value));
    expect(standingOf(book)).toEqual({ profit: 0, margin: 0, free: book.balance });
  });

  // The values of a row are laid over a market purchase of 10 contracts. The expiration in the
  // last row equals the clock's time, which already counts as past.
  it.each<[string, Parameters<typeof fill<typeof Order.fields>>[1], Code]>([
    ['more than the funds allow', { instrument: 'TSLA.nq', contracts: 5000 }, Code.kNotEnoughFunds],
    ['a part of a share', { instrument: 'TSLA.nq', contracts: 1.5 }, Code.kStepContractsViolation],
    ['a closed market', { instrument: 'AUCT.at' }, Code.kIntrumentOutsideTradingHours],
    ['what is only closed', { instrument: 'GME.ny' }, Code.kInstrumentTradingModeOnlyForClose],
    ['an unknown instrument', { instrument: 'NONE' }, Code.kUnsupportedInstrumentForTrading],
    [
      'a limit above the market',
      { instrument: 'TSLA.nq', type: 'limit', price: price(9999) },
      Code.kWrongPrice,
    ],
    ['a stop loss above a purchase', { instrument: 'TSLA.nq', stopLoss: price(9999) }, Code.kWrongPrice],
    [
      'a take profit off the tick',
      { instrument: 'TSLA.nq', takeProfit: price(9999.005, 3) },
      Code.kWrongPrice,
    ],
    [
      'a limit off the tick',
      { instrument: 'GER40', type: 'limit', price: price(100.1, 1) },
      Code.kWrongPrice,
    ],
    [
      'an expiration in the past',
      { instrument: 'TSLA.nq', expirationTime: noon },
      Code.kInconsistentOrderState,
    ],
  ])('refuses %s', (_, values, code) => {
    const { book, order, news } = trader();
    const refused = order(values);
    expect([refused.status, refused.error.errorCode]).toEqual(['rejected', code]);
    expect(news()).toEqual(['2050 rejected']);
    // A refused order does not wait: it goes straight to the past orders.
    expect([book.orders.size, book.pastOrders.length]).toEqual([0, 1]);
  });

  it('gives the reason when the provider refuses', () => {
    const { book, order, pass } = trader();
    order({ instrument: 'EXTL.nq' });
    pass(300);
    // Any text that is not empty will do as the reason.
    expect(book.pastOrders[0]).toMatchObject({ status: 'rejected', comment: expect.stringMatching(/./) });
    expect(book.pastOrders[0]!.error.errorCode).toBe(Code.kExternalError);
  });

  it('fills what waits when its price comes, and lets the rest expire', () => {
    const { market, book, order, pass, news, put } = trader();
    const now = market.shownAt(market.find('TSLA.nq')!, noon);
    // With the price at 250, the limits wait at 245 and 200 and the stop at 300, so none is
    // reached at once.
    order({ instrument: 'TSLA.nq', type: 'limit', price: price(now - 5) });
    const stop = order({ instrument: 'TSLA.nq', type: 'stop', price: price(now + 50) });
    const late = order({
      instrument: 'TSLA.nq',
      type: 'limit',
      price: price(now - 50),
      expirationTime: noon + MINUTE,
    });
    pass(100);
    expect(news()).toEqual(['2050 active', '2050 active', '2050 active']);
    // One below the first limit, 244 in the example: the second limit and the stop keep waiting.
    put('TSLA.nq', now - 6);
    pass(100);
    expect(news()).toEqual(['2050 filled', '2051 open']);
    expect(book.pastOrders[0]!.filledPrice!.value).toBeLessThanOrEqual(now - 5);

    // An order that carries the id of a waiting one changes it; with the status `canceled` it
    // takes it back.
    order({
      orderId: stop.orderId,
      status: 'active',
      type: 'stop',
      instrument: 'TSLA.nq',
      price: price(now + 60),
    });
    expect(book.orders.get(stop.orderId!)!.price!.value).toBeCloseTo(now + 60);
    order({ orderId: stop.orderId, status: 'canceled' });
    // 200 ms have passed already, so another minute goes beyond the expiration. Past orders stand
    // newest first, hence the expired one before the one canceled by hand.
    pass(MINUTE);
    expect(book.pastOrders.slice(0, 2).map((past) => [past.orderId, past.status])).toEqual([
      [late.orderId, 'canceled'],
      [stop.orderId, 'canceled'],
    ]);
  });

  // The columns after the name are the level as a distance from the price, the move of the price
  // that goes one beyond it, and the type under which the deal is closed.
  it.each([
    ['a take profit', { takeProfit: 10 }, 11, 'limit'],
    ['a stop loss', { stopLoss: -10 }, -11, 'stop'],
    ['a trailing stop', { trail: 10 }, -11, 'stop'],
  ])('closes a deal at %s', (_, level, way, type) => {
    const { market, book, desk, order, pass, put } = trader();
    order({ instrument: 'TSLA.nq' });
    pass(300);
    const [deal] = book.deals.values();
    const now = market.shownAt(market.find('TSLA.nq')!, market.time);
    // A trailing stop is a distance and stays 10; the others become prices, at 250 a take profit
    // of 260 or a stop loss of 240.
    const levels = Object.entries(level).map(([name, away]) => [
      name,
      price(name === 'trail' ? away : now + away),
    ]);
    const edited = desk.edit(book, fill(Deal, { id: deal!.id, ...Object.fromEntries(levels) }));
    expect(edited.error.errorCode).toBeNull();
    pass(100);
    expect(book.deals.size).toBe(1);
    put('TSLA.nq', now + way);
    pass(100);
    expect([book.deals.size, book.trades[0]!.closingOrderType]).toEqual([0, type]);
  });

  it('takes the price of a market order as it comes', () => {
    const { order } = trader();
    // 1.005 is off the tick, which would refuse a waiting order; for a market order the price is
    // not checked.
    expect(order({ instrument: 'TSLA.nq', price: price(1.005, 3) }).status).toBe('active');
  });

  it.each([
    ['with the deal', false],
    ['by an opposite order', true],
  ])('closes nothing that is disabled, %s', (_, nettingMode) => {
    const { book, order } = trader({ nettingMode });
    const held = { id: '7', instrument: 'LUNAUSD', direction: 'buy', contracts: 10, status: 'open' } as const;
    // Put into the book by hand, because an order could not buy a disabled instrument.
    book.deals.set('7', fill(Deal, held));
    const closing = {
      direction: 'sell',
      instrument: 'LUNAUSD',
      ...(!nettingMode && { dealId: '7' }),
    } as const;
    // An order that merely closes passes the other restrictions, but not this one.
    expect(order(closing).error.errorCode).toBe(Code.kInstrumentTradingModeDisabled);
  });

  it('removes the levels that an edit leaves out and refuses those on the wrong side or off the tick', () => {
    const { book, desk, order, pass } = trader();
    order({ instrument: 'TSLA.nq', takeProfit: price(9999) });
    pass(300);
    const [deal] = book.deals.values();
    expect(deal!.takeProfit!.value).toBe(9999);
    // The first price lies above the purchase, the second between two ticks.
    for (const stopLoss of [price(9999), price(1.005, 3)]) {
      const refused = desk.edit(book, fill(Deal, { id: deal!.id, stopLoss }));
      expect(refused.error.errorCode).toBe(Code.kWrongPrice);
    }
    // A refused edit changes nothing, while an accepted one without levels clears them.
    expect(deal!.takeProfit!.value).toBe(9999);
    desk.edit(book, fill(Deal, { id: deal!.id }));
    expect(deal!.takeProfit).toBeNull();
  });

  it('nets what is bought against what is sold', () => {
    const { book, order, pass } = trader({ nettingMode: true, marginMethod: MarginMethod.AMM_SUM });
    order({ instrument: 'TSLA.nq' });
    pass(300);
    order({ instrument: 'TSLA.nq', contracts: 20 });
    pass(300);
    expect([...book.deals.values()].map((deal) => deal.contracts)).toEqual([30]);
    // 30 are held, so 35 sold close all of them as one trade, and the remaining 5 open a sale.
    order({ instrument: 'TSLA.nq', direction: 'sell', contracts: 35 });
    pass(300);
    expect([...book.deals.values()].map((deal) => [deal.direction, deal.contracts])).toEqual([['sell', 5]]);
    expect(book.trades.map((trade) => trade.contracts)).toEqual([30]);
  });

  it('leaves nothing of a position that was built from fractions', () => {
    const { book, order, pass } = trader({ nettingMode: true });
    // In floating point 0.1 + 0.2 is 0.30000000000000004, so without rounding a sale of 0.3 would
    // leave a crumb open.
    for (const contracts of [0.1, 0.2]) order({ instrument: 'GER40', contracts });
    order({ instrument: 'GER40', direction: 'sell', contracts: 0.3 });
    pass(300);
    expect([book.deals.size, book.trades[0]!.contracts]).toEqual([0, 0.3]);
  });

  it('charges a position for the nights that it is held, and what is added to it from then on', () => {
    const { book, order, pass, news } = trader({ nettingMode: true });
    order({ instrument: 'XAUUSD' });
    pass(300);
    const [deal] = book.deals.values();
    news();
    // From just after noon this goes past midnight UTC, so the position has been held for a night.
    pass(12 * HOUR);
    const night = deal!.swap!.value;
    expect([night < 0, news()]).toEqual([true, ['2051 open']]);
    // The 10 added contracts were not held that night, so the swap stays as it was.
    order({ instrument: 'XAUUSD' });
    pass(300);
    expect([deal!.contracts, deal!.swap!.value]).toEqual([20, night]);
    order({ instrument: 'XAUUSD', direction: 'sell', contracts: 5 });
    pass(300);
    // The charge is divided between the closed part and the rest; nothing of it may be lost or
    // counted twice.
    expect(book.trades[0]!.swap!.value + deal!.swap!.value).toBeCloseTo(night, 10);
  });

  it('takes the commission of a purchase out of what a cash account has left to invest', () => {
    const { book, order, pass } = trader({ marginMethod: MarginMethod.AMM_CASH });
    order({ instrument: 'TSLA.nq' });
    pass(300);
    const [deal] = book.deals.values();
    expect(deal!.commission!.value).toBeLessThan(0);
    // The commission is negative, so adding it lowers what is free: a margin of 2500 and a
    // commission of -2 leave 7498.
    expect(standingOf(book).free).toBe(cents(10_000 - deal!.margin! + deal!.commission!.value));
  });

  it('charges no nights to an account without swaps', () => {
    const { book, order, pass } = trader({ fullSwapFree: true });
    order({ instrument: 'XAUUSD' });
    pass(300);
    pass(12 * HOUR);
    expect([...book.deals.values()].map((deal) => deal.swap!.value)).toEqual([0]);
  });

  it('closes a part of a deal', () => {
    const { book, order, pass } = trader();
    order({ instrument: 'TSLA.nq' });
    pass(300);
    const [deal] = book.deals.values();
    const before = standingOf(book);
    order({ dealId: deal!.id, direction: 'sell', contracts: 4 });
    pass(600);
    expect([deal!.contracts, deal!.status, book.trades[0]!.contracts]).toEqual([6, 'open', 4]);
    // 6 of 10 contracts are left, and with them 0.6 of the margin.
    expect(standingOf(book).margin).toBeCloseTo(before.margin * 0.6, 1);
    expect(book.balance).toBe(cents(10_000 + book.trades[0]!.netProfit!.value));
  });

  it('values a deal in another currency at the rate of its side', () => {
    const { market, book, order, pass } = trader();
    order({ instrument: 'GER40', direction: 'sell', contracts: 1 });
    order({ instrument: 'USDJPY', direction: 'sell', contracts: 10_000 });
    pass(300);
    const yen = [...book.deals.values()].find((deal) => deal.instrument === 'USDJPY')!;
    const { bid } = market.quote(market.find('USDJPY')!, 1);
    // The bid is in thousandths: at 150000, or 150 yen, one yen is worth 1000 / 150000 = 0.00667
    // dollars.
    expect(yen.profitCR).toBeCloseTo(1000 / bid, 10);
    expect(yen.netProfit!.value).toBeLessThan(0);
    expect(Math.abs(yen.netProfit!.value)).toBeLessThan(5);
  });
});
