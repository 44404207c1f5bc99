/*
 * Checks that a markup moves a price by whole units of its last digit, without binary rounding
 * errors.
 */
import { noBars, withBidMarkup } from './model';

describe('withBidMarkup', () => {
  const request = {
    instrument: 'EURUSD',
    feedId: 1,
    blockId: 0,
    timeframe: 1,
    frameCount: 1,
    frameMinutes: 1,
  };
  const block = { ...noBars(request, 1), requestedId: 0 };

  // In the second row 117420 - 1.9 gives 117418.1, which is cut to 117418 and shown as 1.17418.
  it.each([
    [1.1742, 5, 15, 1.17435],
    [1.1742, 5, -1.9, 1.17418],
    // 1.005 * 1000 is a little less than 1005
    [1.005, 3, 1, 1.006],
    [0.00000912, 8, 2, 0.00000914],
    [151, 0, 3, 154],
  ])('shows %d with %i digits and %d more as %d', (price, digits, markup, shown) => {
    const low = [price];
    expect(withBidMarkup({ ...block, low }, markup, digits).low).toEqual([shown]);
  });
});
