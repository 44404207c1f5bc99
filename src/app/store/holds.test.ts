/*
 * Checks that `take` and `release` answer true only when a key enters or leaves the set, not when
 * a count merely moves.
 */
import { Holds } from './holds';

describe('Holds', () => {
  it('tells only when the set of things changes', () => {
    const holds = new Holds<[string, number]>(([symbol, source]) => `${symbol}$${source}`);
    expect(
      holds.take([
        ['EURUSD', 1],
        ['TSLA', 2],
      ]),
    ).toBe(true);
    expect(holds.take([['EURUSD', 1]])).toBe(false);
    // EURUSD goes from a count of 2 to 1 and stays held.
    expect(
      holds.release([
        ['EURUSD', 1],
        ['UNKNOWN', 1],
      ]),
    ).toBe(false);
    expect(holds.release([['EURUSD', 1]])).toBe(true);
    expect(holds.items).toEqual([['TSLA', 2]]);
  });
});
