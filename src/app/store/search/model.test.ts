/*
 * Checks the pure functions that build the request to the server and the rows of a search list,
 * using small hand-made chips, feeds and instruments.
 */
import { fill } from '@core/codec/record';
import { Feed } from '@sdk/aggregator/feeds';
import { InstrumentBrief, InstrumentCategory } from '@sdk/instruments/instrument';
import {
  type InstrumentSearchFilterEntry,
  InstrumentSearchFilterKind,
  searchRequest,
  searchRows,
} from './model';

const { CATEGORY, COUNTRY, TANDIX } = InstrumentSearchFilterKind;

it('asks for all chosen categories and countries, and for copy trading only when it is named', () => {
  const chips: InstrumentSearchFilterEntry[] = [
    { id: 'c1', type: CATEGORY, text: '', category: InstrumentCategory.CATEGORY_FOREX },
    { id: 'gb', type: COUNTRY, text: '', code: 'gb', searchCode: 'UK' },
    { id: 'c2', type: CATEGORY, text: '', category: InstrumentCategory.CATEGORY_STOCK },
    { id: 't', type: TANDIX, value: false },
  ];
  const request = searchRequest('eur', new Map(chips.map((chip) => [chip.id, chip])), 50, 50);
  // toMatchObject ignores further keys, so this covers the chosen values only. The country is sent
  // by its searchCode, not by its code, and a false value for copy trading is still sent.
  expect(request).toMatchObject({
    skip: 50,
    symbol: 'eur',
    description: 'eur',
    categories: [0, 1],
    countries: ['UK'],
    copyTradeEnabled: false,
  });
  // Comparing the keys themselves proves that an empty text and a missing filter leave their
  // fields out.
  expect(Object.keys(searchRequest('', undefined, 0, 50))).toEqual(['skip', 'pageSize', 'tradeModes']);
});

it('shows an instrument once for each of its feeds', () => {
  const feeds = new Map([
    [1, fill(Feed, { id: 1, name: 'OVX', description: 'Orvexa Markets' })],
    [2, fill(Feed, { id: 2, name: 'EXT' })],
  ]);
  const instrument = fill(InstrumentBrief, {
    symbol: 'SHEL',
    country: 'UK',
    feedIds: [1, 2, 3],
    displayExchange: 'LSE',
  });
  // Feed 3 is not in the map, yet its row stays, with no feed id and the exchange as description.
  // Feed 2 has no description and shows its name.
  const rows = searchRows([instrument], feeds, new Map([['SHEL', [2]]]), { UK: { code: 'gb' } });
  expect(rows.map(({ feed, selected }) => [feed.feedId, feed.description, selected])).toEqual([
    [1, 'Orvexa Markets', false],
    [2, 'EXT', true],
    [undefined, 'LSE', false],
  ]);
  expect(rows[0]!.instrument.flag).toBe('gb');
});
