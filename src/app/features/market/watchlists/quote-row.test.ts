/*
 * Checks the texts and the direction that rowFigures gives, from the bid and from a trade.
 */
import { rowFigures } from './quote-row';

/**
 * The close is a whole number scaled by `digits`: 100_000 with 2 digits is 1000.00, so a bid of
 * 1050 is up 5.00%.
 */
const quote = (decimalBid: number, lastSessionClosingPrice: number, digits = 2) => ({
  decimalBid,
  lastSessionClosingPrice,
  digits,
});

describe('the figures of a row', () => {
  it.each([
    ['a rise', quote(1050, 100_000), '1050.00', '5.00%', 'up'],
    ['a fall', quote(95, 10_000), '95.00', '-5.00%', 'down'],
    ['no change', quote(100, 10_000), '100.00', '0.00%', 'up'],
    ['a fall too small to show', quote(1.25829, 125_830, 5), '1.25829', '0.00%', 'up'],
    ['no close', quote(100, 0), '100.00', '-%', 'down'],
    ['a tiny price', quote(0.0000009, 10, 7), '0.0000009', '-10.00%', 'down'],
  ])('%s, by the bid', (_, given, last, changePct, change) => {
    expect(rowFigures(given, null, 0)).toEqual({ last, changePct, change, volume: '' });
  });

  it('come from the last trade where the source reports trades', () => {
    // The volume is scaled by its own decimals: 123_456_789 / 100 rounds to 1234568.
    const trade = { decimalPrice: 110, lastSessionClosingPrice: 10_000, digits: 2, dailyVolume: 123_456_789 };
    expect(rowFigures(quote(1, 1), trade, 2)).toEqual({
      last: '110.00',
      changePct: '10.00%',
      change: 'up',
      volume: '1234568',
    });
  });
});
