/*
 * Checks the calculations behind the order form: default prices and volumes, typed numbers, take
 * profit and stop loss levels, the button's total, expirations and the requests. Most cases are
 * table rows that patch a fresh form and pass its raw value to the function under test. No
 * component is rendered and no server is asked; quotes and answers are built in place.
 */
import { Decimal } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { dayjs } from '@core/text/dates';
import { Order } from '@sdk/trading/order';
import { OrderForm } from '@sdk/trading/order-form';
import { normalizeTyped } from '../../common/typed-numbers';
import { OrderExpiration, TpSlLockKind } from '../order-enums';
import { expirationTimes, getExpiration } from './expiration';
import { buttonDetails, calculateNewOrderPrice, getInitialVolume, lockedLevel, volumePresets } from './model';
import { createOrderForm, type OrderPatch } from './order-form';
import { calculationRequest, getCancelOrderReq, getNewOrderReq } from './requests';

/**
 * Lays the patch over the form's defaults, so a case names just the fields it is about. Without a
 * patch the draft is a market buy.
 */
function draft(patch: OrderPatch) {
  const form = createOrderForm();
  form.patchValue(patch);
  return form.getRawValue();
}

describe('the default price', () => {
  // Asks are in units of the last digit. For the limit buy at 123456 the grid is 10 units: the
  // floor gives 12345, one step less is 12344, and the price 1.23440. The stop buy rounds up to
  // 12346 and adds a step, which gives 1.23470. In the last row 15 rounds down to step 1 and then
  // to 0, which is no price, so the current 0.15 is kept.
  it.each([
    ['market', 'buy', 0.00001, 123456, 5, '1.23456'],
    ['market', 'sell', 0.00001, 123456, 5, '1.23452'],
    ['limit', 'buy', 0.00001, 123456, 5, '1.23440'],
    ['stop', 'buy', 0.00001, 123456, 5, '1.23470'],
    ['limit', 'sell', 0.00001, 123456, 5, '1.23470'],
    ['stop', 'sell', 0.00001, 123456, 5, '1.23440'],
    // on the grid, where a division of doubles ends just below a whole number
    ['limit', 'buy', 0.01, 70, 2, '0.60'],
    ['stop', 'buy', 0.01, 20, 2, '0.30'],
    ['limit', 'buy', 0.25, 601025, 2, '6007.50'],
    ['stop', 'buy', 1, 48131, 0, '48150'],
    ['limit', 'buy', 0.0000001, 732, 7, '0.0000720'],
    ['limit', 'buy', 0.01, 15, 2, '0.15'],
  ] as const)('of a %s %s with a tick of %d at an ask of %i', (type, direction, tick, ask, digits, price) => {
    // The bid lies 4 units under the ask, so sales start from 123452 in the first rows.
    expect(calculateNewOrderPrice(type, direction, tick, { ask, bid: ask - 4, digits })).toBe(price);
  });
});

describe('volumes', () => {
  // The columns are the number of presets, the largest one and the initial volume. Indices have
  // presets but no initial volume, crypto has the reverse, and a path outside the known classes
  // has neither.
  it.each([
    ['CFD/Stocks US/Large', 8, 100, 100],
    ['CFD/Forex/Majors', 18, 1_000_000, 10_000],
    ['CFD/Indices/Europe', 8, 100, undefined],
    ['CFD/Metals/Spot', 8, 100, 1],
    ['CFD/Crypto/Coins', 0, undefined, 1],
    ['CFD/Oil', 0, undefined, undefined],
  ])('of %s', (path, count, largest, initial) => {
    const presets = volumePresets({ path });
    expect([presets.length, presets.at(-1)]).toEqual([count, largest]);
    // A minimum of 0 counts as none and falls back to the class; 0.5 on the next line wins over
    // it.
    expect(getInitialVolume({ path }, { minContracts: 0 })).toBe(initial);
    expect(getInitialVolume({ path }, { minContracts: 0.5 })).toBe(0.5);
  });
});

describe('a typed number', () => {
  // The first separator becomes the decimal point and a later one is dropped. Extra digits are
  // cut, not rounded: 0,129 becomes 0.12.
  it.each([
    ['1,234.5', undefined, '1.2345'],
    ['1,234.5', 2, '1.23'],
    ['0,129', 2, '0.12'],
    ['12', 2, '12'],
  ])('%s with %s digits is %s', (text, digits, normal) => expect(normalizeTyped(text, digits)).toBe(normal));
});

describe('the locks', () => {
  // The spread of 0.04 shows which side a level is measured from. A take profit of a buy starts at
  // the ask: 100.04 plus 10 pips of 0.01 is 100.14.
  const quote = { decimalBid: 100, decimalAsk: 100.04, digits: 2 };
  const on = { checkbox: true };
  // VALUE makes the typed price lead, and the pips follow from it: 100.54 - 100.04 is 50 pips.
  const typed = (price: string) => ({ ...on, price, lastVisited: TpSlLockKind.VALUE });
  const limit = (val: string) => ({ type: 'limit', price: { val } }) as const;

  // A last price moves the base of a stop loss only away from the spread: for a sale 100.2 beats
  // the ask, 99.5 doesn't. A typed 0 is no take profit and falls back to 10 pips, but as a stop
  // loss it stands, 10000 pips below 100. A waiting order measures from its own price, so 90 less
  // 25 pips is 89.75, and an empty price gives no level.
  it.each<['takeProfit' | 'stopLoss', OrderPatch, number | undefined, string[] | undefined]>([
    ['takeProfit', { takeProfit: on }, 99.5, ['100.14', '10']],
    // it must not lie within the spread, where the position would close at once
    ['stopLoss', { direction: 'sell', stopLoss: on }, 99.5, ['100.14', '10']],
    ['stopLoss', { direction: 'sell', stopLoss: on }, 100.2, ['100.30', '10']],
    ['stopLoss', { stopLoss: on }, 99.5, ['99.40', '10']],
    ['takeProfit', { takeProfit: typed('100,54') }, undefined, ['100.54', '50']],
    ['takeProfit', { takeProfit: typed('0') }, undefined, ['100.14', '10']],
    ['stopLoss', { stopLoss: typed('0') }, undefined, ['0.00', '10000']],
    ['stopLoss', { stopLoss: typed('') }, undefined, ['99.90', '10']],
    ['stopLoss', { ...limit('90'), stopLoss: { ...on, pips: '25' } }, 99.5, ['89.75', '25']],
    ['stopLoss', { ...limit(''), stopLoss: on }, undefined, undefined],
    ['stopLoss', {}, undefined, undefined],
  ])('put the %s of %j, with a last price of %s, at %j', (level, patch, lastPrice, place) => {
    const locked = lockedLevel(level, draft(patch), { quote, lastPrice, tickSize: 0.01 });
    expect(locked && [locked.price, locked.pips]).toEqual(place);
  });
});

it.each([
  ['buy', false, '1 010.50 USD'],
  ['sell', false, '1 010.50 USD'],
  ['buy', true, '1 010.50 USD'],
  ['sell', true, '989.50 USD'],
] as const)('a %s, on a cash account %s, moves %s', (direction, isCash, total) => {
  // The commission is added to the margin, 1000 + 10.5, except for a sale on a cash account, which
  // brings in 1000 - 10.5.
  const answer = fill(OrderForm, { orderMargin: new Decimal(1000, 2), commission: new Decimal(10.5, 2) });
  const { secondaryText } = buttonDetails(draft({ direction, amount: { ccy: 'USD' } }), answer, isCash);
  // Figures are grouped with no-break spaces, replaced here so that the table can use plain ones.
  expect(secondaryText?.replace(/\u00a0/g, ' ')).toBe(total);
});

describe('expirations', () => {
  // Parsed without a zone, so it is local time, like the moments it is compared with.
  const end = (day: string) => dayjs(`${day}T23:59:59.999`).valueOf();

  // A Monday, a Friday, a Saturday and a Sunday. Friday ends its own week. Saturday is already
  // counted to the next Friday, (5 - 6 + 7) % 7 = 6 days on, which here falls after the end of the
  // month.
  it.each([
    ['2027-02-01', '2027-02-05', '2027-02-28'],
    ['2027-02-05', '2027-02-05', '2027-02-28'],
    ['2027-02-27', '2027-03-05', '2027-02-28'],
    ['2027-01-31', '2027-02-05', '2027-01-31'],
  ])('on %s end the week on %s and the month on %s', (today, friday, last) => {
    expect(expirationTimes(dayjs(`${today}T10:00`))).toMatchObject({
      _eod: end(today),
      _eow: end(friday),
      _eom: end(last),
    });
  });

  it('are known again by the millisecond, the day before the week', () => {
    const times = expirationTimes(dayjs('2027-02-05T10:00'));
    // On a Friday the day and the week end at the same millisecond, and the day is found first.
    // One millisecond off matches no kind, so the time counts as custom.
    const moments = [0, end('2027-02-05'), end('2027-02-28'), end('2027-02-28') - 1];
    expect(moments.map((time) => getExpiration(time, times))).toEqual(['_gtc', '_eod', '_eom', '_cst']);
  });
});

describe('requests', () => {
  const times = expirationTimes(dayjs());

  // The third row has a volume but names the amount as the field visited last, and the patch
  // leaves that one out.
  it.each<OrderPatch>([
    { volume: { val: '0' } },
    { volume: { val: '' }, amount: { val: '5' } },
    { volume: { val: '5' }, capture: { lastVisited: 'amount' } },
    { volume: { val: '5' }, type: 'stop', price: { val: '' } },
  ])('ask for no calculation of %j', (patch) => expect(calculationRequest(draft(patch), 2)).toBeUndefined());

  // The last volume is above zero and still too small to be placed.
  it.each(['', '-1', '0.0000001'])('place nothing with the volume "%s"', (val) => {
    expect(getNewOrderReq(draft({ volume: { val } }), 2, times)).toBeUndefined();
  });

  it('leave out of a market order what was typed for a waiting one', () => {
    // The price comes from the selling side of prices, not from the typed 9, and the expiration is
    // dropped although its box is ticked.
    const order = getNewOrderReq(
      draft({
        direction: 'sell',
        prices: { sell: '10.5', buy: '10.6' },
        price: { val: '9' },
        volume: { val: '1 000' },
        expiration: { checkbox: true, value: OrderExpiration.DAY },
      }),
      2,
      times,
    );
    expect([order?.contracts, order?.price, order?.expirationTime]).toEqual([
      1000,
      new Decimal(10.5, 2),
      null,
    ]);
  });

  it('carry levels on the tick, also one that is still being typed', () => {
    // With a step of 0.25 the neighbours are 28566.25 and 28566.50, and the nearer one is sent.
    const stopLoss = { checkbox: true, price: '28566.42' };
    const order = getNewOrderReq(
      draft({ volume: { val: '1' }, price: { minStep: 0.25 }, stopLoss }),
      2,
      times,
    );
    expect(order?.stopLoss).toEqual(new Decimal(28566.5, 2));
  });

  it('cancel an order by its contracts, and by its volume where it has none', () => {
    const contracts = [{ contracts: 2, volume: 200 }, { volume: 3 }].map(
      (size) => getCancelOrderReq(fill(Order, size)).contracts,
    );
    expect(contracts).toEqual([2, 3]);
  });
});
