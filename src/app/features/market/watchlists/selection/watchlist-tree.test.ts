/*
 * Checks how watchlists are grouped by writing each tree as one line of text, a group's children
 * in brackets, and comparing it with the expected line.
 */
import type { Watchlist } from '@sdk/instruments/watchlist';
import { ownList, systemList } from '@store/watchlists/test-lists';
import { buildWatchlistTree, type WatchlistTreeRow } from './watchlist-tree';

/**
 * The name defaults to the last segment, so '/S/US/a' is called a; with a null or empty path it
 * would be empty, so those cases pass their own.
 */
const at = (path: string | null, name = path?.split('/').at(-1) ?? '') =>
  Object.assign(systemList(1, name), { path });
const translate = (key: string) => (key === 'watchlist.category.topmovers' ? 'Movers' : key);
/** An open group has a star. */
const written = (rows: WatchlistTreeRow[]): string =>
  rows
    .map(
      (row) =>
        row.translatedName + (row.isGroup ? `${row.isExpanded ? '*' : ''}(${written(row.children)})` : ''),
    )
    .join(' ');

it.each<[string, Watchlist[], string]>([
  ['own lists, whatever their names hold', [ownList(1, 'EUR/USD'), ownList(2, 'b')], 'Custom*(EUR/USD b)'],
  ['neighbours in one group', [at('/S/US/a'), at('/S/US/b'), at('/S/EU/c')], 'S(US*(a b) EU(c))'],
  ['others in two', [at('/S/a'), at('/F/b'), at('/S/c')], 'S(a) F(b) S(c)'],
  ['a group by its translation', [at('/Top Movers/a')], 'Movers(a)'],
  ['a list without a path at the top', [at(null, 'a'), at('', 'b'), at('/c')], 'a b c'],
  ['a list apart from a group of its name', [at('/S'), at('/S/a')], 'S S(a)'],
])('the tree shows %s', (_, lists, tree) => {
  // The set opens groups by their untranslated name. The ids are just positions and don't show in
  // the text.
  const pairs = lists.map((list, id) => [String(id), list] as const);
  expect(written(buildWatchlistTree(pairs, translate, new Set(['Custom', 'US'])))).toBe(tree);
});
