/*
 * Checks what is kept of malformed stored values, and how changes are merged into the stored
 * indicators and chart entries. The merging tests play a second window by putting indicators into
 * the stored list that this window has never seen.
 */
import { DEFAULT } from '../charts/model';
import { changedDocument, changedIndicators, defaultConfigDocument } from './stored-settings';
import * as WellFormed from './well-formed';

/**
 * Has the few fields that are enough for an indicator to be kept.
 */
const rsi = { key: 'rsi0', settings: { w1: 'rsi' } };

// Bad parts are dropped one by one, not the whole value: the text '60' goes while zoom 30 stays,
// and a missing feedId becomes -1. An object with a length is still no list.
it.each([
  ['indicators', { length: 1 }, []],
  ['indicators', [null, { key: 'sma0' }, rsi, { key: 'x', settings: 5 }], [rsi]],
  ['chartEntries', 'garbage', {}],
  [
    'chartEntries',
    { A: { timeframeMinutes: '60', zoom: 30, indicators: 1 }, B: null },
    { A: { zoom: 30 }, B: {} },
  ],
  ['instrumentFeed', { symbol: 5, feedId: 1 }, null],
  ['instrumentFeed', { symbol: 'A' }, { symbol: 'A', feedId: -1 }],
  ['volumes', { A: 0.5, B: 'much' }, { A: 0.5 }],
  ['hubItems', [null, { itemType: 'a' }], [{ itemType: 'a' }]],
] as const)('keeps of the %s %j only %j', (kind, stored, kept) => {
  expect(WellFormed[kind](stored)).toEqual(kept);
});

it('changes of the stored indicators only what this window has changed', () => {
  const settings = (w1: string) => ({ w1, x1: w1, y1: 0, z1: '', h: [] });
  // old and young share the id 'sma' but are two objects, which is what marks sma0 as changed.
  const [gone, same, old, young, added] = ['atr', 'rsi', 'sma', 'sma', 'cci'].map(settings);
  const before = new Map(Object.entries({ atr0: gone!, rsi0: same!, sma0: old! }));
  const now = new Map(Object.entries({ rsi0: same!, sma0: young!, cci0: added! }));
  const elsewhere = { key: 'ema0', settings: settings('ema') };
  const stored = [{ key: 'atr0', settings: gone }, { key: 'sma0', settings: old }, elsewhere];
  // atr0 is gone, sma0 is replaced in its place, ema0 from elsewhere is untouched, and the new
  // cci0 comes last.
  expect(changedIndicators(stored, before, now, new Map())).toEqual([
    { key: 'sma0', settings: young },
    elsewhere,
    { key: 'cci0', settings: added },
  ]);
});

it('keeps the indicators of two windows apart that have the same key', () => {
  // z1 carries the name of the owner, so the results show whose settings lie under which key.
  const settings = (z1: string) => ({ w1: 'rsi', x1: '', y1: 0, z1, h: [] });
  const elsewhere = { key: 'rsi0', settings: settings('elsewhere') };
  const [none, first, both] = [[], ['rsi0'], ['rsi0', 'rsi1']].map(
    (keys) => new Map(keys.map((key) => [key, settings(key)])),
  );
  // Shared by all three calls, as it is what links this window's rsi0 to the stored rsi1.
  const moved = new Map<string, string>();
  let stored: unknown = [elsewhere];
  // Feeds each result into the next call, as the database would.
  const storedAfter = (before = none!, now = none!) => {
    const changed = changedIndicators(stored, before, now, moved);
    stored = changed;
    return changed.map(({ key, settings }) => `${key} ${settings.z1}`);
  };
  expect(storedAfter(none, first)).toEqual(['rsi0 elsewhere', 'rsi1 rsi0']);
  // This window's own rsi1 finds that key taken by its moved rsi0 and goes on to rsi2.
  expect(storedAfter(first, both)).toEqual(['rsi0 elsewhere', 'rsi1 rsi0', 'rsi2 rsi1']);
  // Removing both deletes rsi1 and rsi2 and leaves the other window's rsi0.
  expect(storedAfter(both, none)).toEqual(['rsi0 elsewhere']);
});

it("lays a chart's entries over those of the document", () => {
  // The change names A alone, so DEFAULT has to come from the document and stay in front.
  const { chart } = changedDocument(defaultConfigDocument, { chart: new Map([['A', { zoom: 30 }]]) });
  expect([...chart.keys()]).toEqual([DEFAULT, 'A']);
});
