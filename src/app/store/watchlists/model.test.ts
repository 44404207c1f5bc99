/*
 * Checks which list is shown, offered or kept, using one set of lists with small numbers as ids.
 * The expected values are mostly the same objects as in that set, so a copy in place of the held
 * list would fail too. The last test covers changes made during a load.
 */
import { type Watchlist, WatchlistDuration, WatchlistVisibility } from '@sdk/instruments/watchlist';
import { MarginMethod } from '@sdk/trading/enums';
import { idOf, variantsByName } from './lists';
import {
  effectiveWatchlist,
  pushedWatchlist,
  systemWatchlistsFor,
  visibleWatchlist,
  withLaterChanges,
} from './model';
import { hex, ownList, systemList } from './test-lists';

const { Margin, Cash } = WatchlistVisibility;
const { Day, Min5, H2 } = WatchlistDuration;
const cash = MarginMethod.AMM_CASH;

/**
 * Ids 2 to 5 are two timeframes, each as a margin and a cash variant. 6 and 7 have no cash twin,
 * and 8 is visible to both kinds of account.
 */
const systems = [
  systemList(2, 'US Top Gainers', Margin, Day),
  systemList(3, 'US Top Gainers 5 min', Margin, Min5),
  systemList(4, 'US Top Gainers', Cash, Day),
  systemList(5, 'US Top Gainers 5 min', Cash, Min5),
  systemList(6, 'Pairs', Margin),
  systemList(7, 'Volume 2 h', Margin, H2),
  systemList(8, 'Funds'),
];
const lists = new Map([ownList(1, 'Mine'), ...systems].map((list) => [idOf(list), list]));
/**
 * The numbers 0 and 99 belong to no list and give undefined in spite of the `!`; the cases use 0
 * for nothing chosen or stored.
 */
const list = (id: number) => lists.get(hex(id))!;

describe('which watchlist is shown', () => {
  it.each([
    ['the default for a guest', undefined, 0, 0, 2],
    ['the default of a cash account', cash, 0, 0, 4],
    ['the stored one', undefined, 0, 6, 6],
    ['the current one before the stored one', undefined, 1, 6, 1],
    ['the cash variant of the current one', cash, 3, 0, 5],
    ['the cash variant of the stored one', cash, 0, 3, 5],
    ['the default when the stored one is gone', cash, 0, 99, 4],
  ])('%s', (_, method, current, stored, shown) => {
    const state = {
      watchlists: lists,
      currentWatchlist: list(current) ?? null,
      wlIdHexFromStorage: hex(stored),
    };
    expect(effectiveWatchlist(state, method)).toBe(list(shown));
  });

  // List 3 has a cash twin with the same name and duration, 5. List 6 has none, so the default 4
  // is taken. With 6 and 8 alone there is no default either, and 8 is the first visible one.
  it('leads a cash account from a margin list to its twin, the default, or the first that it may see', () => {
    expect(visibleWatchlist(lists, cash, list(3))).toBe(list(5));
    expect(visibleWatchlist(lists, cash, list(6))).toBe(list(4));
    expect(visibleWatchlist(new Map([6, 8].map((id) => [hex(id), list(id)])), cash, list(6))).toBe(list(8));
  });

  it('takes the default for a pushed list that is gone', () => {
    expect([6, 99].map((id) => pushedWatchlist(lists, hex(id)))).toEqual([list(6), list(2)]);
  });

  // In the Day timeframe 3 gives way to 2, as both are visible variants of one name. List 7 stays
  // although it is a 2 hour list, because it is the single variant of its name.
  it.each([
    [undefined, Day, [2, 6, 7, 8]],
    [undefined, Min5, [3, 6, 7, 8]],
    [cash, Min5, [5, 8]],
  ])('offers margin method %s in timeframe %s the lists %j', (method, timeframe, ids) => {
    expect(systemWatchlistsFor(lists, variantsByName(systems), timeframe, method).map(idOf)).toEqual(
      ids.map(hex),
    );
  });
});

it('takes nothing back that was changed while the lists were on their way', () => {
  const mapOf = (...all: Watchlist[]) => new Map(all.map((one) => [idOf(one), one]));
  const [kept, edited, removed, funds] = [ownList(1, 'Kept'), ownList(2, 'Old'), ownList(3, 'Gone'), list(8)];
  const before = mapOf(kept, edited, removed, funds);
  // `kept` and `funds` are the same objects as before, so the answer's newer names win for them.
  // List 2 was edited and stays as edited, 3 was removed and stays away, and 4 is added after the
  // loaded user lists.
  const now = mapOf(ownList(4, 'New'), kept, ownList(2, 'Edited', 'TSLA'), funds);
  const answer = {
    userLists: [ownList(1, 'Kept elsewhere'), edited, removed, ownList(5, 'Made elsewhere')],
    systemLists: [systemList(8, 'Fonds')],
  };
  const { userLists, systemLists } = withLaterChanges(answer, before, now);
  const names = [...userLists, ...systemLists].map(({ name }) => name);
  expect(names).toEqual(['Kept elsewhere', 'Edited', 'Made elsewhere', 'New', 'Fonds']);
  // With nothing held before or now, the answer passes through as it came.
  expect(withLaterChanges(answer, null, new Map())).toEqual(answer);
});
