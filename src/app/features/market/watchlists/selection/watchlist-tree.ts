/*
 * Turns a flat run of watchlists into nested groups and leaves, in the order given. Each list
 * starts at the top, goes down one group for each name, entering the last row or adding a group,
 * and ends as a leaf.
 */
import type { Watchlist } from '@sdk/instruments/watchlist';
import { isUserWatchlistType } from '@store/watchlists/lists';
import { watchlistDisplayName } from '@store/watchlists/model';

export interface WatchlistLeaf {
  isGroup: false;
  id: string;
  translatedName: string;
  isUserWlRow: boolean;
}

export interface WatchlistGroup {
  isGroup: true;
  /** The segment of the path. */
  name: string;
  translatedName: string;
  isExpanded: boolean;
  children: WatchlistTreeRow[];
}

export type WatchlistTreeRow = WatchlistLeaf | WatchlistGroup;

/** Lists share a group only where they follow each other. `translate` gives the key back when it has no text. */
export function buildWatchlistTree(
  lists: Iterable<readonly [id: string, list: Watchlist]>,
  translate: (key: string) => string,
  expanded: ReadonlySet<string>,
): WatchlistTreeRow[] {
  const group = (name: string): WatchlistGroup => {
    const key = `watchlist.category.${name.toLowerCase().replace(/\s/g, '')}`;
    const text = translate(key);
    const translatedName = text === key ? name : text;
    // Looked up by name alone, so groups of the same name open together at any depth.
    return { isGroup: true, name, translatedName, isExpanded: expanded.has(name), children: [] };
  };
  const tree: WatchlistTreeRow[] = [];
  for (const [id, list] of lists) {
    const isUserWlRow = isUserWatchlistType(list.type);
    let rows = tree;
    // The first and last parts are dropped: '/S/US/a' gives S and US, while '/c', an empty path
    // and null give no group.
    for (const name of isUserWlRow ? ['Custom'] : (list.path ?? '').split('/').slice(1, -1)) {
      const last = rows.at(-1);
      // Only the last row is compared, so lists in S, F and S make two groups S, and a leaf called
      // S is not entered.
      const parent = last?.isGroup && last.name === name ? last : group(name);
      if (parent !== last) rows.push(parent);
      rows = parent.children;
    }
    rows.push({ isGroup: false, id, translatedName: watchlistDisplayName(list), isUserWlRow });
  }
  return tree;
}
