/*
 * Plays random sessions on each computed indicator and checks what its step-by-step updates leave
 * behind. Every indicator must keep the length of the prices and stay the same when updated twice
 * at one price. Those listed in `windows` are then compared at the last bar with a calculation
 * from a few bars only. The others, except those in `final`, are compared over all real bars with
 * an indicator built afresh from the same prices. `play` drives all of these tests and changes the
 * prices it is given, so each run makes its own.
 */
import fc from 'fast-check';
import type { Series } from '../data/array-math';
import { fillStore, mergeLiveTick, prependBars } from '../data/bars';
import { HLOCDataSource } from '../data/price-store';
import { bars, seeded } from '../page/market';
import type { IndDataSource } from './ind-data-source';
import { computed, indicatorData, marketPrices } from './test-indicator';

/** What a session brings: live prices, other widths of the bars, older history. */
const events = fc.array(
  fc.oneof(
    {
      weight: 20,
      arbitrary: fc.record({
        change: fc.integer({ min: -300, max: 300 }),
        seconds: fc.integer({ min: 0, max: 9000 }),
        volume: fc.integer({ min: 1, max: 50 }),
      }),
    },
    { weight: 3, arbitrary: fc.record({ placeholders: fc.integer({ min: 20, max: 150 }) }) },
    { weight: 1, arbitrary: fc.record({ olderBars: fc.integer({ min: 1, max: 40 }) }) },
  ),
  { minLength: 1, maxLength: 60 },
);

type Session = typeof events extends fc.Arbitrary<infer T> ? T : never;

/** Plays the events as the chart's view does, and answers with the indicator as it is in the end. */
function play(id: string, prices: HLOCDataSource, session: Session): IndDataSource {
  // Replaced only when older bars come in; ticks and placeholders keep working on the same
  // indicator, which is what puts its updates to the test.
  let data = indicatorData(id, prices);
  const tick = (change: number, seconds: number, volume: number) => {
    const bar = prices.lastBarIndex;
    // A change is counted in steps of 0.00001, so 300 moves a price of 1.1 to 1.103.
    const price = prices.closeData[bar] + change / 1e5;
    mergeLiveTick(prices, prices.timeStamps[bar] + seconds, price, volume);
    data.update();
  };
  for (const event of session) {
    if ('change' in event) tick(event.change, event.seconds, event.volume);
    else if ('placeholders' in event) {
      // Prices and indicator are resized one after the other, with no update between them, because
      // their series must have the same length.
      prices.setPlaceholderCount(event.placeholders);
      data.setPlaceholderCount(event.placeholders);
    } else {
      const market = { period: 60, digits: 5, price: 1.1 };
      // The placeholders stand first, so this index is that of the oldest real bar.
      const until = prices.timeStamps[prices.placeholderCount] - 3600;
      // Seeding with the number of bars gives the same history whenever a failing session is
      // replayed.
      prependBars(prices, bars(market, event.olderBars, seeded(event.olderBars), until));
      data = indicatorData(id, prices);
    }
  }
  // A session may end with placeholders or older bars; this last tick makes sure that what is
  // compared has been through a live update.
  tick(10, 60, 1);
  return data;
}

/** Equal but for the last digits of a long sum. */
function expectSame(actual: Series, expected: Series, what: string): void {
  expect(actual.length, what).toBe(expected.length);
  // A gap must be a gap on both sides. Two NaN values pass, as their difference is NaN and no
  // comparison with it holds. The tolerance is relative but has a floor: 1.1e-7 for an expected
  // 1.1, and 1e-10 for an expected 0.
  const differs = (value: number, i: number) =>
    Number.isNaN(value) !== Number.isNaN(expected[i]) ||
    Math.abs(value - expected[i]) > 1e-7 * Math.max(Math.abs(expected[i]), 1e-3);
  const at = actual.findIndex(differs);
  if (at >= 0) expect.fail(`${what} at ${at}: ${actual[at]} instead of ${expected[at]}`);
}

/** Their averages know no more than so many bars before a live price. */
const windows: Record<string, number> = { macd: 52, vo: 26, dmi: 30 };
/** What they once said of a bar stays, whatever prices it still gets. */
const final = ['psar', 'fract'];

describe.each(Object.keys(computed))('%s after any session', (id) => {
  it('is as long as the prices, and a second look at the same price changes nothing', () => {
    fc.assert(
      fc.property(events, (session) => {
        const prices = marketPrices(200);
        const data = play(id, prices, session);
        for (const name of data.seriesNames()) {
          // Copied, so that an update that writes into the same array can't alter what it is
          // compared with.
          const before = [...data.getSeries(name)!];
          data.update();
          expect(data.getSeries(name)).toEqual(before);
          expect(before.length).toBe(prices.length);
        }
      }),
      { numRuns: 20 },
    );
  });

  if (windows[id]) {
    it('has the value that the last bars alone give', () => {
      fc.assert(
        fc.property(events, (session) => {
          const prices = marketPrices(200);
          const data = play(id, prices, session);
          const last = prices.lastBarIndex;
          // Takes the last bar and as many before it as the table says: 53 bars for `macd`, with
          // its 52.
          const window = (series: Series) => series.slice(last - windows[id], last + 1);
          const few = new HLOCDataSource(60, 5, 1e-5, console);
          const { timeStamps, openData, highData, lowData, closeData, volData } = prices;
          fillStore(
            few,
            {
              time: window(timeStamps),
              open: window(openData),
              high: window(highData),
              low: window(lowData),
              close: window(closeData),
              volume: window(volData),
            },
            false,
          );
          const expected = indicatorData(id, few);
          for (const name of data.seriesNames()) {
            // The same bar has another index in each store: `last` in the full one, `lastBarIndex`
            // in the short one.
            const value = data.getSeries(name)![last];
            expectSame([value], [expected.getSeries(name)![few.lastBarIndex]], name);
          }
        }),
        { numRuns: 20 },
      );
    });
  } else if (!final.includes(id)) {
    it('is what a chart opened at that moment shows', () => {
      fc.assert(
        fc.property(events, (session) => {
          const prices = marketPrices(200);
          const data = play(id, prices, session);
          const opened = indicatorData(id, prices);
          for (const name of data.seriesNames()) {
            // Only real bars are compared; what an indicator holds at the placeholders before them
            // is left out.
            const real = (series: Series) => series.slice(prices.placeholderCount);
            expectSame(real(data.getSeries(name)!), real(opened.getSeries(name)!), name);
          }
        }),
        { numRuns: 20 },
      );
    });
  }
});
