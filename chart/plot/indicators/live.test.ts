/*
 * Checks that an indicator kept up to date through a random session ends with the values that a
 * fresh calculation gives. play() applies ticks, placeholder changes and older bars to the prices
 * and to the indicator alike, and the result is compared with a new one over the same prices.
 * Where an average sees only a window of bars, the last bar alone is compared, against a store cut
 * to that window.
 */
import fc from 'fast-check';
import type { Series } from '../../model/data/array-math';
import { fillStore, mergeLiveTick, prependBars } from '../../model/data/bars';
import { HLOCDataSource } from '../../model/data/price-store';
import { bars, seeded } from '../../page/market';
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
function play(prices: HLOCDataSource, session: Session, make: () => IndDataSource): IndDataSource {
  let data = make();
  const tick = (change: number, seconds: number, volume: number) => {
    // Read at every tick, since the one before may have begun a new bar. A change of 300 moves the
    // price by 0.003.
    const bar = prices.lastBarIndex;
    const price = prices.closeData[bar] + change / 1e5;
    mergeLiveTick(prices, prices.timeStamps[bar] + seconds, price, volume);
    data.update();
  };
  for (const event of session) {
    // The events carry no tag; the key that each kind has to itself tells them apart.
    if ('change' in event) tick(event.change, event.seconds, event.volume);
    else if ('placeholders' in event) {
      // Both need the same count, or one index would mean different bars in the prices and in the
      // indicator.
      prices.setPlaceholderCount(event.placeholders);
      data.setPlaceholderCount(event.placeholders);
    } else {
      const market = { period: 60, digits: 5, price: 1.1 };
      // The first real bar lies behind the placeholders. The older ones end an hour, or one bar,
      // before it.
      const until = prices.timeStamps[prices.placeholderCount] - 3600;
      prependBars(prices, bars(market, event.olderBars, seeded(event.olderBars), until));
      data = make();
    }
  }
  // Ends each session with an update, even one whose last event only brought placeholders or older
  // bars.
  tick(10, 60, 1);
  return data;
}

/** Equal but for the last digits of a long sum. */
function expectSame(actual: Series, expected: Series, what: string): void {
  expect(actual.length, what).toBe(expected.length);
  // Comparisons with NaN are false, so a value missing on one side needs the first test. The
  // tolerance is relative down to 0.001; for anything smaller it stays at 1e-10.
  const differs = (value: number, i: number) =>
    Number.isNaN(value) !== Number.isNaN(expected[i]) ||
    Math.abs(value - expected[i]) > 1e-7 * Math.max(Math.abs(expected[i]), 1e-3);
  const at = actual.findIndex(differs);
  if (at >= 0) expect.fail(`${what} at ${at}: ${actual[at]} instead of ${expected[at]}`);
}

/** The newest bars alone, and one more than `back` of them. */
function newest(prices: HLOCDataSource, back: number): HLOCDataSource {
  const last = prices.lastBarIndex;
  // The end of a slice is exclusive: with 26 for `back` this gives 27 bars, the last included.
  const column = (series: Series) => series.slice(last - back, last + 1);
  const few = new HLOCDataSource(prices.period, prices.digits, prices.tickSize, console);
  const columns = {
    time: column(prices.timeStamps),
    open: column(prices.openData),
    high: column(prices.highData),
    low: column(prices.lowData),
    close: column(prices.closeData),
    volume: column(prices.volData),
  };
  fillStore(few, columns, false);
  return few;
}

/** Their averages know no more than so many bars before a live price. */
const windows: Record<string, number> = { macd: 52, vo: 26, dmi: 30 };
/** What they once said of a bar stays, whatever prices it still gets. */
const lasting = ['psar', 'fract'];

it.each<[id: string, settings: Record<string, number>]>([
  ...Object.keys(computed).map((id): [string, Record<string, number>] => [id, {}]),
  ['stoh', { 'perc_k.a2': 5, 'perc_k.j2': 5, 'perc_d.a2': 5 }],
  ['vwap', { 'vwap.ti': 1 }],
  ['fi', { 'fi.ma': 1 }],
  ['zz', { 'zz.s5': 4, 'zz.u5': 9 }],
])('%s %j after any session is what a chart opened at that moment shows', (id, settings) => {
  const property = fc.property(events, (session) => {
    const prices = marketPrices(200);
    const data = play(prices, session, () => indicatorData(id, prices, settings));
    // Copied, as the next update may write into the same arrays and the check would compare them
    // with themselves.
    const shown = data.seriesNames().map((name) => [...data.getSeries(name)!]);
    // An update without a new price must change nothing.
    data.update();
    expect(data.seriesNames().map((name) => data.getSeries(name))).toEqual(shown);
    expect(data.length).toBe(prices.length);
    if (lasting.includes(id)) return;

    const seen = windows[id] ? newest(prices, windows[id]) : prices;
    const opened = indicatorData(id, seen, settings);
    data.seriesNames().forEach((name, i) => {
      const [from, until] = windows[id]
        ? [prices.lastBarIndex, prices.lastBarIndex + 1]
        : [prices.placeholderCount, prices.length];
      // The same bar has another index in the shortened store. If it is 349 in one and 176 in the
      // other, the shift is -173; without a window it is 0.
      const shift = seen.lastBarIndex - prices.lastBarIndex;
      const expected = opened.getSeries(name)!.slice(from + shift, until + shift);
      expectSame(shown[i].slice(from, until), expected, name);
    });
  });
  fc.assert(property, { numRuns: 30 });
});
