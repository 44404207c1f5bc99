/*
 * Checks the count of decimals for plain tick sizes, for ones printed with an exponent, and for
 * null.
 */
import { tickSizeDigits } from './tick-size';

describe('tickSizeDigits', () => {
  // 2.5e-7 splits into "2.5" and "-7", giving 1 + 7 = 8. 1e21 gives 0 - 21, which is raised to 0,
  // and null is treated as 1.
  it.each([
    [1, 0],
    [5, 0],
    [0.5, 1],
    [0.25, 2],
    [0.07, 2],
    [0.0003, 4],
    [0.00025, 5],
    [1e-7, 7],
    [2.5e-7, 8],
    [1e21, 0],
    [null, 0],
  ])('%s has %i', (tickSize, digits) => {
    expect(tickSizeDigits(tickSize)).toBe(digits);
  });
});
