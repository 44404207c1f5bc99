import { describe, expect, it } from 'vitest';
import { amountAtPrice, levelAtPips, levelAtPrice, priceForAmount } from './levels';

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
    expect(levelAtPrice(2 * 1.205 - far, scale).pips).toBe(-25);
    for (const place of [levelAtPips(0, scale), levelAtPips(NaN, scale), levelAtPrice(NaN, scale)]) {
      expect(place).toEqual({ price: expect.closeTo(near, 10), pips: 10 });
    }
  });

  it.each([
    ['buy', 1.206, 3],
    ['buy', 1.197, -1.5],
    ['sell', 1.206, -3],
  ] as const)('of a %s at %d is worth %d', (direction, price, amount) => {
    const stake = { direction, openPrice: 1.2, volume: 1000, rate: 0.5 };
    expect(amountAtPrice(price, stake)).toBeCloseTo(amount, 8);
    expect(priceForAmount(amount, stake)).toBeCloseTo(price, 10);
  });
});
