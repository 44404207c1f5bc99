/*
 * Pins down how series functions treat gaps, short input and indexes past the ends. Most cases are
 * rows of one table that pair a finished result with the expected series; searches and in-place
 * insertion have tests of their own. NaN means "no value" throughout, so its position in a result
 * matters as much as the numbers.
 */
import * as math from './array-math';

describe('array math', () => {
  // The results are computed while the table is built, before any test runs. In the `smoothedMa`
  // row the first value is (0 + 2 + 4) / 2 = 3 and the next (3 * 1 + 6) / 2 = 4.5.
  it.each<[string, math.Series, math.Series]>([
    ['sma', math.sma([1, 2, 3, 4], 3), [NaN, NaN, 2, 3]],
    ['sma of too few values', math.sma([1, 2, 3, 4], 5), [NaN, NaN, NaN, NaN]],
    ['sma around a gap', math.sma([1, NaN, 3, 4], 2), [NaN, NaN, NaN, 3.5]],
    ['ema after placeholders', math.ema([NaN, NaN, 4, 6, 8], 0.5), [NaN, NaN, 4, 5, 6.5]],
    ['ema around a gap', math.ema([4, NaN, 6, 8], 0.5), [4, NaN, 6, 7]],
    ['smoothedMa', math.smoothedMa([0, 2, 4, 6], 2), [NaN, NaN, 3, 4.5]],
    ['smoothedMa after a gap', math.smoothedMa([0, NaN, 1, 2, 4], 1), [NaN, NaN, NaN, 3, 4]],
    ['rollingMax', math.rollingMax([-3, -1, -2], 2), [NaN, -1, -1]],
    ['rollingMin', math.rollingMin([-3, -1, -2], 2), [NaN, -3, -2]],
    ['rollingMax around a gap', math.rollingMax([1, NaN, 3, 2], 2), [NaN, NaN, NaN, 3]],
    ['rollingStdDev', math.rollingStdDev([1, 3], 2), [NaN, 1]],
    ['difference', math.difference([1, 4, 9]), [NaN, 3, 5]],
    ['shift', math.shift([1, 2, 3], 2), [NaN, NaN, 1]],
    ['shift beyond the end', math.shift([1, 2], 5), [NaN, NaN]],
    ['subtract a shorter series', math.subtract([5, 6], [1]), [4, 6]],
    ['divide by zero', math.divide([0, 1, NaN], [0, 0, 2]), [NaN, NaN, NaN]],
    ['safeDivide by zero', math.safeDivide([0, 1, NaN, 0, 6], [0, 0, 2, NaN, 3]), [0, NaN, NaN, 0, 2]],
  ])('%s', (_name, result, expected) => {
    // `toEqual` takes NaN as equal to NaN, which `===` would not.
    expect(result).toEqual(expected);
  });

  it('finds the neighbours that hold a number', () => {
    // The 5 at index 0 is passed over, since the backward search ends at index 1.
    expect(math.previousValidIndex([5, NaN, NaN], 3)).toBe(-1);
    expect(math.previousValidIndex([5, 6, NaN], 2)).toBe(1);
    expect(math.nextValidIndex([5, NaN, 7], 0)).toBe(2);
    expect(math.nextValidIndex([5, NaN, 7], 2)).toBe(-1);
  });

  it('finds extremes past the ends and around gaps', () => {
    expect(math.maxBack([1, NaN, 3], 2, 5)).toBe(3);
    expect(math.minBack([1, NaN, 3], 2, 2)).toBe(3);
    // A start of -1 still uses up one of the four places, so the range ends before the 9.
    expect(math.maxInRange([NaN, -2, -1, 9], -1, 4)).toBe(-1);
    expect(math.minInRange([4, 5], 1, 10)).toBe(5);
    expect(math.maxInRange([NaN, NaN, NaN], 0, 3)).toBeNaN();
  });

  it('puts a block in at any place', () => {
    const values = [1, 2, 3];
    math.insertAll(values, 1, [8, 9]);
    // Index 5 is the length by then, so the block is appended.
    math.insertAll(values, 5, [4]);
    expect(values).toEqual([1, 8, 9, 2, 3, 4]);
  });
});
