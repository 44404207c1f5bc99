/*
 * Pins down the arithmetic of price levels: rounding to ticks, the conversion between pips and
 * price, and that between price and amount. Conversions are tested in both directions with the
 * same numbers, so a change to one side alone shows up.
 */
import { describe, expect, it } from 'vitest';
import { amountAtPrice, levelAtPips, levelAtPrice, priceForAmount } from './levels';
import { roundToTick } from './pips';

// 28566.42 is 114265.68 ticks of 0.25, so it goes up to 114266 ticks, or 28566.5. A tick size of 0
// leaves the price alone. The comparison is exact, so leftovers of floating point arithmetic fail.
it.each([
  [28566.42, 0.25, 28566.5],
  [28566.37, 0.25, 28566.25],
  [1.234567, 0.00001, 1.23457],
  [0.000_012_34, 2.5e-7, 0.000_012_25],
  [107.49, 5, 105],
  [-0.3, 0.25, -0.25],
  [1.23, 0, 1.23],
])('rounds %d on ticks of %d to %d', (price, tickSize, expected) => {
  expect(roundToTick(price, tickSize)).toBe(expected);
});

describe('a level', () => {
  it.each([
    ['takeProfit', 'buy', 1.2075, 1.206],
    ['takeProfit', 'sell', 1.2025, 1.204],
    ['stopLoss', 'buy', 1.2025, 1.204],
    ['stopLoss', 'sell', 1.2075, 1.206],
  ] as const)('%s of a %s lies 25 pips away at %d, and by default at %d', (level, direction, far, near) => {
    const scale = { level, direction, base: 1.205, tickSize: 0.0001 };
    expect(levelAtPips(25, scale).price).toBeCloseTo(far, 10);
    expect(levelAtPrice(far, scale).pips).toBe(25);
    // The price mirrored at the base, 1.2025 for a far price of 1.2075, lies on the wrong side and
    // must count negative.
    expect(levelAtPrice(2 * 1.205 - far, scale).pips).toBe(-25);
    // Zero or unreadable input falls back to 10 pips, here 0.001 from the base.
    for (const place of [levelAtPips(0, scale), levelAtPips(NaN, scale), levelAtPrice(NaN, scale)]) {
      expect(place).toEqual({ price: expect.closeTo(near, 10), pips: 10 });
    }
  });

  it('is placed on the tick, also where the price of the market lies beside it', () => {
    const scale = { level: 'stopLoss', direction: 'buy', base: 28566.42, tickSize: 0.25 } as const;
    // Ten steps of 0.25 below 28566.42 give 28563.92, and the nearest tick is 28564.
    expect(levelAtPips(10, scale).price).toBe(28564);
  });

  it.each([
    ['buy', 1.206, 0.5, 3],
    ['buy', 1.197, 0.5, -1.5],
    ['sell', 1.206, 0.5, -3],
    // what was bought for 480 of the account's money would be sold for 603
    ['buy', 1.206, 0.4, 123],
    ['sell', 1.206, 0.4, -123],
  ] as const)('of a %s at %d, opened at a rate of %d, is worth %d', (direction, price, openRate, amount) => {
    // With both rates at 0.5, a rise of 0.006 on a volume of 1000 is worth 3 to a buyer.
    const stake = { direction, openPrice: 1.2, volume: 1000, rate: 0.5, openRate };
    expect(amountAtPrice(price, stake)).toBeCloseTo(amount, 8);
    expect(priceForAmount(amount, stake)).toBeCloseTo(price, 10);
  });
});
