/*
 * Folds lists of actions over the reducer's initial state and checks what comes out, with no store
 * or effects in between. Most runs begin with `loaded`, which sets one own list and two system
 * lists and then chooses the own one. The cases for the home screen start from the bare initial
 * state, as sections do not depend on loaded lists. The tests share their list objects, so an edit
 * made in place would leak from one case into the next.
 */
import type { Action } from '@ngrx/store';
import { fromHexString } from '@core/codec/instance-ids';
import { fill } from '@core/codec/record';
import { notifyAboutServerLocaleUpdate } from '@core/state/actions';
import { HomeSection, HomeSections, HomeSectionType } from '@sdk/arrangement/home-sections';
import { WatchlistDuration, WatchlistVisibility } from '@sdk/instruments/watchlist';
import { UpdateType } from '@sdk/trading/enums';
import { clearSearchHistory } from '../search/actions';
import * as Watchlists from './actions';
import { watchlistsReducer } from './reducer';
import { hex, ownList, systemList } from './test-lists';

/**
 * The capital matters: by character codes 'C' would come before 'a' and 'b', while the sorted
 * cases below expect the alphabetical order of `localeCompare`.
 */
const mine = ownList(1, 'Mine', 'b', 'C', 'a');
const choose = (id: number) => Watchlists.selectWatchlistId({ wlId: hex(id) });
const loaded = [
  Watchlists.setWatchlists({
    userLists: [mine],
    systemLists: [
      systemList(2, 'Gainers 2 h', WatchlistVisibility.All, WatchlistDuration.H2),
      systemList(3, 'Funds'),
    ],
  }),
  choose(1),
];
/**
 * The inner call, with no state and a type that no case handles, yields the initial state. The
 * actions are then applied from left to right.
 */
const after = (...actions: Action[]) =>
  actions.reduce(watchlistsReducer, watchlistsReducer(undefined, { type: 'init' }));
/**
 * The reducer tests only whether `wlId` is set, and then edits the current list; that is why the
 * case without it leaves these rows alone.
 */
const row = (symbol: string, feedId = 1) => ({ wlId: hex(1), symbolFeed: { symbol, feedId } });

describe('the watchlists in the state', () => {
  // The rows start as b, C, a. A given place wins over the symbol: index 0 takes away b although
  // the action names C, which leaves 'Ca'. Moving from 0 to 2 first takes b out, leaving C and a,
  // and then puts it in at 2, which gives 'Cab'.
  it.each<[string, Action, string]>([
    ['a new row comes first', Watchlists.addWatchlistRow(row('x')), 'xbCa'],
    ['a row goes by its symbol', Watchlists.removeWatchlistRow(row('C')), 'ba'],
    ['or by its place', Watchlists.removeWatchlistRow({ ...row('C'), wlRowIndex: 0 }), 'Ca'],
    ['the same symbol on another feed stays', Watchlists.removeWatchlistRow(row('a', 2)), 'bCa'],
    ['a row moves', Watchlists.moveWatchlistRow({ from: 0, to: 2, isEdit: true }), 'Cab'],
    [
      'the list being composed is another',
      Watchlists.addWatchlistRow({ symbolFeed: row('x').symbolFeed }),
      'bCa',
    ],
    ['sorted by name', Watchlists.sortUserWatchlist({ wlField: 1 }), 'abC'],
    ['and back', Watchlists.sortUserWatchlist({ wlField: -1 }), 'Cba'],
    ['by nothing else', Watchlists.sortUserWatchlist({ wlField: 2 }), 'bCa'],
    ['a pushed list replaces it', Watchlists.updateWatchlist({ watchlist: ownList(1, 'Mine', 'z') }), 'z'],
    [
      'a pushed removal does not',
      Watchlists.updateWatchlist({
        watchlist: Object.assign(ownList(1, 'Mine'), { updateType: UpdateType.UPD_DELETE }),
      }),
      'bCa',
    ],
  ])('%s', (_, action, symbols) => {
    // Read from the map and not from `currentWatchlist`, which still holds the list as it was when
    // chosen.
    const rows = after(...loaded, action).watchlists!.get(hex(1))!.instruments!;
    expect(rows.map(({ instrument }) => instrument).join('')).toBe(symbols);
    // The list that was handed in keeps its three rows whatever the action did, because the edits
    // work on copies.
    expect(mine.instruments).toHaveLength(3);
  });

  it('takes no push of a list whose changes are on their way: it tells of the time before them', () => {
    const pushed = Watchlists.updateWatchlist({ watchlist: ownList(1, 'Mine', 'z') });
    // `applyWatchlistChanges` marks the current list, here number 1, as unsaved before the further
    // actions run.
    const rowsAfter = (...actions: Action[]) =>
      after(...loaded, Watchlists.applyWatchlistChanges(), ...actions).watchlists!.get(hex(1))!.instruments;
    // Three rows mean that the push, which has one, was dropped.
    expect(rowsAfter(pushed)).toHaveLength(3);
    // The mark goes with either outcome, saved or not, so that a later push is taken again.
    expect(rowsAfter(Watchlists.watchlistSaved(), pushed)).toHaveLength(1);
    expect(rowsAfter(Watchlists.watchlistNotSaved(), pushed)).toHaveLength(1);
  });

  it('renames a copy', () => {
    const { watchlists } = after(
      ...loaded,
      Watchlists.renameWatchlist({ wlId: fromHexString(hex(1)), name: 'New' }),
    );
    expect([watchlists!.get(hex(1))!.name, mine.name]).toEqual(['New', 'Mine']);
  });

  it('keeps the timeframe through lists that have none', () => {
    // List 2 sets two hours. List 3 has the duration None and list 1 is an own one, so neither
    // replaces it.
    expect(after(...loaded, choose(2), choose(3), choose(1)).currentSystemWlTimeframe).toBe(
      WatchlistDuration.H2,
    );
  });

  it('puts a created list first in the map and last among the own ones', () => {
    const { watchlists, users } = after(
      ...loaded,
      Watchlists.appendWatchlist({ watchlist: ownList(9, 'New') }),
    );
    // A map and a set both keep the order of insertion, so spreading them shows where the new id
    // went.
    expect([...watchlists!.keys()]).toEqual([9, 1, 2, 3].map(hex));
    expect([...users!]).toEqual([1, 9].map(hex));
  });

  it('remembers the choice and the open groups when it is cleared, and takes no late push for a load', () => {
    const state = after(
      ...loaded,
      Watchlists.collapseCategory({ category: 'Custom' }),
      Watchlists.unloadWatchlists(),
      Watchlists.updateWatchlist({ watchlist: mine }),
    );
    // The late push finds `watchlists` null and changes nothing; one list must not pass for a
    // finished load.
    expect(state).toMatchObject({ watchlists: null, currentWatchlist: null, wlIdHexFromStorage: hex(1) });
    // 'Custom' is open in the initial state, so an empty set proves that the collapsed state was
    // carried over and not reset.
    expect(state.wlUI.expandedCategories.size).toBe(0);
  });
});

describe('the sections of the home screen', () => {
  const { Tutorial, RecentList, UserList, Seminar } = HomeSectionType;
  const section = (type: HomeSectionType) => fill(HomeSection, { type });
  // The recent list stands here twice, so that clearing the history can show that the first goes
  // and the second stays.
  const added = Watchlists.addHomeSections({
    homeSections: fill(HomeSections, { sections: [Tutorial, RecentList, UserList, RecentList].map(section) }),
  });
  const replaced = Watchlists.updateHomeSection({ sectionIndex: 2, section: section(Seminar) });

  it.each<[string, Action[], HomeSectionType[] | undefined]>([
    ['one is replaced', [added, replaced], [Tutorial, RecentList, Seminar, RecentList]],
    ['none while none are held', [replaced], undefined],
    [
      'the first of the recent ones is cleared',
      [added, clearSearchHistory()],
      [Tutorial, UserList, RecentList],
    ],
    ['another language drops all', [added, notifyAboutServerLocaleUpdate({ locale: 'de' })], undefined],
  ])('%s', (_, actions, types) => {
    // Without held sections the optional chain ends in undefined, which the table expects in those
    // rows.
    expect(after(...actions).homeSections?.sections?.map(({ type }) => type)).toEqual(types);
  });
});
