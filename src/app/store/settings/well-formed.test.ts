import { DEFAULT } from '../charts/model';
import { changedDocument, defaultConfigDocument } from './stored-settings';
import * as WellFormed from './well-formed';

const rsi = { key: 'rsi0', settings: { w1: 'rsi' } };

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

it("lays a chart's entries over those of the document", () => {
  const { chart } = changedDocument(defaultConfigDocument, { chart: new Map([['A', { zoom: 30 }]]) });
  expect([...chart.keys()]).toEqual([DEFAULT, 'A']);
});
