/*
 * Pins down, with worked amounts, what a deal is worth at a price and at its levels, how its
 * percentage and its protection come out, and how deals are sorted. The deals come from one helper
 * that fills a record with defaults, so a case names just what differs. The expected amounts
 * therefore rest on those defaults, above all the open price, the rate of 0.9 and the commission
 * of -0.50.
 */
import { create } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { Deal } from '@sdk/trading/deal';
import type { DealStatus } from '@sdk/trading/enums';
import { DealModel } from './deal-model';
import { compareDealStatus, dealComparator, recalculateDeal, setNetTakeProfitAndStopLoss } from './model';

type Values = Parameters<typeof fill<typeof Deal.fields>>[1];

/** Two units bought at 1.10000, whose profit is worth 0.9 of the account's currency. */
const deal = (values: Values = {}) =>
  new DealModel(
    fill(Deal, {
      id: '1',
      instrument: 'EURUSD',
      direction: 'buy',
      status: 'open',
      volume: 2,
      openPrice: create('1.10000'),
      profit: create('0.00'),
      netProfit: create('0.00'),
      commission: create('-0.50'),
      swap: create('0.00'),
      profitCR: 0.9,
      oPCR: 1,
      ...values,
    }).backingObject,
  );

/**
 * Printed to the digits that a figure carries, so that the cases check these as well as the
 * amount.
 */
const shown = ({ closePrice, profit, convertedProfit, netProfit }: DealModel) =>
  [closePrice, profit, convertedProfit, netProfit].map((figure) => figure?.value.toFixed(figure.digits));

describe('recalculateDeal', () => {
  it.each<[string, Values, number, { bid: number; ask: number } | undefined, string[]]>([
    ['a purchase', {}, 1.105, undefined, ['1.10500', '0.01', '0.01', '-0.49']],
    ['a sale', { direction: 'sell' }, 1.105, undefined, ['1.10500', '-0.01', '-0.01', '-0.51']],
    ['a volume that counts', { volume: 10_000 }, 1.105, undefined, ['1.10500', '50.00', '45.00', '44.50']],
    [
      'a purchase at a new rate',
      { volume: 10_000 },
      1.105,
      { bid: 0.8, ask: 0.7 },
      ['1.10500', '50.00', '40.00', '39.50'],
    ],
    [
      'a sale at a new rate',
      { volume: 10_000, direction: 'sell' },
      1.105,
      { bid: 0.8, ask: 0.7 },
      ['1.10500', '-50.00', '-35.00', '-35.50'],
    ],
    [
      'a purchase whose new rate is still missing',
      { volume: 10_000 },
      1.105,
      { bid: 0, ask: 0 },
      ['1.10500', '50.00', '45.00', '44.50'],
    ],
    // 133 x 1.2 - 100.5 x 1.1 where both values are whole cents: 159.60 - 110.55
    [
      'market values',
      { isMVBasedProfit: true, volume: 1, openPrice: create('100.5'), oPCR: 1.1, profitCR: 1.2 },
      133,
      undefined,
      ['133.0', '32.50', '49.05', '48.55'],
    ],
    [
      'market values that are rounded before they are subtracted',
      {
        isMVBasedProfit: true,
        volume: 1,
        openPrice: create('1.004'),
        oPCR: 1,
        profitCR: 1,
        commission: null,
      },
      1.006,
      undefined,
      ['1.006', '0.00', '0.01', '0.01'],
    ],
    [
      'a deal without costs',
      { commission: null, swap: null },
      2.1,
      undefined,
      ['2.10000', '2.00', '1.80', '1.80'],
    ],
  ])('values %s', (_, values, price, rate, expected) => {
    // With 10,000 units the gain is 0.005 x 10,000 = 50.00. A purchase converts it at the bid, 50
    // x 0.8 = 40.00, a sale at the ask, -50 x 0.7 = -35.00. A rate of 0 falls back to the deal's
    // own 0.9, hence 45.00. Rounding first turns 1.006 and 1.004 into 1.01 and 1.00, which leaves
    // 0.01 although the plain profit of 0.002 shows as 0.00.
    expect(shown(recalculateDeal(deal(values), price, { rate }))).toEqual(expected);
  });

  it('keeps what lies beyond the digits, so that a later rate is applied to the exact price', () => {
    const first = recalculateDeal(deal({ openPrice: create('1.1'), volume: 100_000 }), 1.10512);
    expect(shown(first)[0]).toBe('1.1');
    const next = recalculateDeal(first, first.closePrice!.value, { rate: { bid: 1, ask: 1 } });
    // 0.00512 x 100,000 at a rate of 1. Had the price been cut to the 1.1 that is shown, the gain
    // would be 0.
    expect(next.convertedProfit!.value).toBe(512);
  });

  it('leaves a closed deal and the deal that it started from as they are', () => {
    const closed = deal({ status: 'closed' });
    expect(recalculateDeal(closed, 2)).toBe(closed);
    const copied = deal({ signalTraderId: 1, signalOpeningOrderId: 2, signalDealId: 3 });
    copied.editProtected = false;
    // Revaluing makes a copy, and a protection that was lifted by hand has to survive it.
    expect(recalculateDeal(copied, 2).editProtected).toBe(false);
    expect([copied.closePrice, copied.convertedProfit]).toEqual([null, undefined]);
  });

  it('tells what the deal brings at its levels', () => {
    const levels = { takeProfit: create('1.12000'), stopLoss: create('0') };
    const { netTakeProfit, netStopLoss } = recalculateDeal(deal(levels), 1.105);
    // (1.12 - 1.10) x 2 x 0.9 - 0.50: the result carries 2 digits but isn't rounded to them. A
    // stop loss of 0 counts as none.
    expect(netTakeProfit?.value).toBeCloseTo(-0.464, 10);
    expect([netTakeProfit?.digits, netStopLoss]).toEqual([2, undefined]);
    const sold = deal({ direction: 'sell', stopLoss: create('1.20000'), volume: 1000 });
    // A sale loses as the price rises: (1.1 - 1.2) x 1000 x 0.9 - 0.5.
    expect(setNetTakeProfitAndStopLoss(sold).netStopLoss?.value).toBeCloseTo(-90.5, 10);
    // shares that were paid for at 0.8 of the account's money and would be sold at 0.9
    const owned = deal({ ...levels, isMVBasedProfit: true, volume: 1000, oPCR: 0.8 });
    expect(setNetTakeProfitAndStopLoss(owned).netTakeProfit?.value).toBeCloseTo(1008 - 880 - 0.5, 10);
  });
});

describe('DealModel', () => {
  it.each([
    ['5.00', '+5.00'],
    ['-1.25', '-1.25'],
    ['0.00', '0.00'],
  ])('shows a net profit of %s on 100 as %s', (netProfit, expected) => {
    const one = deal({ volume: 1, openPrice: create('100'), netProfit: create(netProfit) });
    expect(one.profitabilityPct).toBe(expected);
  });

  it('shows no percentage of nothing', () => {
    expect(deal({ volume: 0, netProfit: create('5') }).profitabilityPct).toBe('0.00');
  });

  it('protects a copied deal until it has a level of its own', () => {
    const copied = { signalTraderId: 1, signalOpeningOrderId: 2, signalDealId: 3 };
    expect([
      deal().editProtected,
      deal(copied).editProtected,
      deal({ ...copied, trail: create('0.5') }).editProtected,
    ]).toEqual([false, true, false]);
  });
});

describe('the order of deals', () => {
  const deals = [
    deal({ id: '1', instrument: 'b', volume: 3, swap: create('-1') }),
    deal({ id: '2', instrument: 'a', volume: 2, swap: null }),
    deal({ id: '3', instrument: 'c', volume: 3, swap: create('2') }),
  ];
  // The sign gives the direction. By 8 the volumes decide, and deals 1 and 3, both of 3 units,
  // keep their order either way: 213 and 132. Neither 0 nor 99 moves anything.
  it.each([
    [3, '213'],
    [-3, '312'],
    [8, '213'],
    [-8, '132'],
    [21, '123'],
    [0, '123'],
    [99, '123'],
  ])('by %i is %s', (sortValue, expected) => {
    // Sorting works in place, so each row needs its own copy of the shared list.
    expect(
      [...deals]
        .sort(dealComparator(sortValue))
        .map(({ id }) => id)
        .join(''),
    ).toBe(expected);
  });

  it('has the open ones first', () => {
    const of = (status: DealStatus) => deal({ status });
    // Starts from the exact reverse of what is expected, so that a comparator without effect would
    // fail.
    const mixed = (['closed', 'trade', 'closing', 'open'] as const).map(of).sort(compareDealStatus);
    expect(mixed.map(({ status }) => status)).toEqual(['open', 'closing', 'trade', 'closed']);
  });
});
