/*
 * Holds the watchlists and the home sections, and works out the next state for each action. The
 * lists themselves are kept in one map, `watchlists`; `users` only refers to them by id. Edits of
 * rows run through `withRows`, and changes to a held list end in `withList`, which puts a new
 * object into a new map. Until the map exists, pushes, renames and edits of the current list
 * return the same state, so a load has to come first. Saving is a pair of steps:
 * `applyWatchlistChanges` shields the current list from pushes until one of three outcomes lifts
 * that.
 */
import { createReducer, on } from '@ngrx/store';
import { fill } from '@core/codec/record';
import { notifyAboutServerLocaleUpdate } from '@core/state/actions';
import { type HomeSection, HomeSections, HomeSectionType } from '@sdk/arrangement/home-sections';
import { Watchlist, WatchlistDuration, WatchlistInstrument } from '@sdk/instruments/watchlist';
import { UpdateType } from '@sdk/trading/enums';
import { withItems, withoutKeys } from '../maps';
import { clearSearchHistory } from '../search/actions';
import * as Watchlists from './actions';
import {
  changedList,
  idOf,
  isUserWatchlistType,
  type SystemWatchlists,
  UserWatchlistSort,
  variantsByName,
  type WatchlistMap,
} from './lists';

/** Lists are named by their id as 24 hexadecimal characters. What is null has not been loaded. */
export interface WatchlistState {
  /** The client's own first. */
  watchlists: WatchlistMap | null;
  /**
   * The ids of the client's own lists, in the order in which they are shown. A reload keeps that
   * order and adds new ids at the end: held 3, 1 and loaded 1, 2, 3 give 3, 1, 2.
   */
  users: ReadonlySet<string> | null;
  /**
   * Built from the system lists when they are loaded. A pushed list changes `watchlists` and
   * leaves this as it is.
   */
  systems: SystemWatchlists | null;
  /** As it was when it was chosen: its later changes are in `watchlists`. */
  currentWatchlist: Watchlist | null;
  /** The list with changes that the server has not confirmed yet. What it tells of that list is older. */
  unsavedId: string | null;
  /** The list being composed. */
  blankWatchlist: Watchlist;
  /**
   * Changes when a system list with a duration is chosen, and goes back to a day when the lists
   * are unloaded.
   */
  currentSystemWlTimeframe: WatchlistDuration;
  /**
   * The sort last applied to the current list. The sign is the direction: 1 sorts by symbol
   * upwards, -1 downwards.
   */
  currentUserWlSort: number;
  /** The list last chosen, also in an earlier run. */
  wlIdHexFromStorage: string | null;
  /**
   * Unlike most of the state, this outlives `unloadWatchlists`, so that the groups look the same
   * after the next load.
   */
  wlUI: { expandedCategories: ReadonlySet<string> };
  /**
   * One flag for both lists and home sections: a new load of either clears it.
   */
  isError: boolean;
  homeSections: HomeSections | null;
}

/**
 * Unloading returns to these values, and `appendWatchlist` takes the blank list from here again.
 * That object is therefore used repeatedly and must not be changed in place.
 */
const initial: WatchlistState = {
  watchlists: null,
  users: null,
  systems: null,
  currentWatchlist: null,
  unsavedId: null,
  blankWatchlist: new Watchlist(),
  currentSystemWlTimeframe: WatchlistDuration.Day,
  currentUserWlSort: UserWatchlistSort.DEFAULT,
  wlIdHexFromStorage: null,
  wlUI: { expandedCategories: new Set(['Custom']) },
  isError: false,
  homeSections: null,
};

/**
 * Cases with nothing to do return `state` itself, so that memoized selectors need not compute
 * again. A pushed list is ignored in two cases: when it tells of a removal, since lists leave
 * through `removeWatchlist`, and when its own changes are still on their way to the server.
 */
export const watchlistsReducer = createReducer(
  initial,
  on(Watchlists.loadWatchlists, Watchlists.loadHomeSections, (state) => ({ ...state, isError: false })),
  on(Watchlists.watchlistsOrHomeError, (state) => ({ ...state, isError: true })),
  on(Watchlists.setWatchlists, (state, { userLists, systemLists }) => ({
    ...state,
    watchlists: withItems(new Map<string, Watchlist>(), [...userLists, ...systemLists], idOf),
    users: inHeldOrder(state.users, new Set(userLists.map(idOf))),
    systems: variantsByName(systemLists),
  })),
  on(Watchlists.unloadWatchlists, ({ wlIdHexFromStorage, wlUI }) => ({
    ...initial,
    wlIdHexFromStorage,
    wlUI,
  })),
  on(Watchlists.updateWatchlist, (state, { watchlist }) =>
    watchlist.updateType === UpdateType.UPD_DELETE || idOf(watchlist) === state.unsavedId
      ? state
      : withList(state, watchlist),
  ),

  on(Watchlists.selectWatchlistFromStorage, (state, { wlId }) => ({ ...state, wlIdHexFromStorage: wlId })),
  on(Watchlists.selectWatchlistId, (state, { wlId }) => {
    // An id that isn't held gives null here, but is still remembered below, so that a choice made
    // before the load isn't lost.
    const list = state.watchlists?.get(wlId) ?? null;
    // Null without a list, false for an own list, otherwise the duration. Whatever is falsy lets
    // the present timeframe stand.
    const timeframe = list && !isUserWatchlistType(list.type) && list.duration;
    return {
      ...state,
      currentWatchlist: list,
      wlIdHexFromStorage: wlId,
      currentSystemWlTimeframe: timeframe || state.currentSystemWlTimeframe,
    };
  }),

  on(Watchlists.addWatchlistRow, (state, { wlId, symbolFeed: { symbol, feedId } }) =>
    withRows(state, !!wlId, (rows) =>
      rows.unshift(fill(WatchlistInstrument, { instrument: symbol, feedId })),
    ),
  ),
  on(Watchlists.removeWatchlistRow, (state, { wlId, symbolFeed: { symbol, feedId }, wlRowIndex }) =>
    withRows(state, !!wlId, (rows) => {
      // A given index is used as it is, which matters when a symbol occurs twice. Otherwise the
      // first row with both the same symbol and the same feed is meant.
      const at = wlRowIndex ?? rows.findIndex((row) => row.instrument === symbol && row.feedId === feedId);
      // Without the check, -1 for a row that wasn't found would make `splice` remove the last one.
      if (at >= 0) rows.splice(at, 1);
    }),
  ),
  on(Watchlists.moveWatchlistRow, (state, { from, to, isEdit }) =>
    withRows(state, isEdit, (rows) => rows.splice(to, 0, ...rows.splice(from, 1))),
  ),
  on(Watchlists.sortUserWatchlist, (state, { wlField }) => {
    // Lets 1 and -1 through and nothing else. The same number then multiplies the result of the
    // comparison, so that -1 turns the order round: a, b, C becomes C, b, a.
    if (Math.abs(wlField) !== UserWatchlistSort.SYMBOL) return state;
    // The rows themselves change places, and nothing is sent: the next load brings back the client's own order.
    const sorted = withRows(state, true, (rows) =>
      rows.sort((a, b) => wlField * (a.instrument ?? '').localeCompare(b.instrument ?? '')),
    );
    // The same object back means that there was no current list to sort, so no sort is noted
    // either.
    return sorted === state ? state : { ...sorted, currentUserWlSort: wlField };
  }),
  on(Watchlists.applyWatchlistChanges, (state) => ({ ...state, unsavedId: idOf(state.currentWatchlist) })),
  on(Watchlists.watchlistSaved, Watchlists.watchlistNotSaved, Watchlists.watchlistGone, (state) => ({
    ...state,
    unsavedId: null,
  })),
  on(Watchlists.renameWatchlist, (state, { wlId, name }) => {
    // The action carries the id as an object, while the map is keyed by its hexadecimal text.
    const list = state.watchlists?.get(wlId.toHexString());
    return list ? withList(state, changedList(list, { name })) : state;
  }),
  on(Watchlists.appendWatchlist, (state, { watchlist }) => ({
    ...state,
    watchlists: new Map([[idOf(watchlist), watchlist], ...(state.watchlists ?? [])]),
    users: new Set(state.users).add(idOf(watchlist)),
    blankWatchlist: initial.blankWatchlist,
  })),
  on(Watchlists.removeWatchlist, (state, { wlId }) => ({
    ...state,
    watchlists: state.watchlists && withoutKeys(state.watchlists, [wlId]),
    users: state.users && without(state.users, wlId),
  })),

  on(Watchlists.expandCategory, (state, { category }) => ({
    ...state,
    wlUI: { expandedCategories: new Set(state.wlUI.expandedCategories).add(category) },
  })),
  on(Watchlists.collapseCategory, (state, { category }) => ({
    ...state,
    wlUI: { expandedCategories: without(state.wlUI.expandedCategories, category) },
  })),

  on(Watchlists.addHomeSections, (state, { homeSections }) => ({ ...state, homeSections })),
  on(Watchlists.updateHomeSection, (state, { sectionIndex, section }) =>
    withSections(state, (sections) => sections.map((one, at) => (at === sectionIndex ? section : one))),
  ),
  on(clearSearchHistory, (state) =>
    withSections(state, (sections) => {
      // The object found here is compared by identity below, so just this one goes and a second
      // recent list stays. If there is none, `recent` is undefined and every section is kept.
      const recent = sections.find(({ type }) => type === HomeSectionType.RecentList);
      return sections.filter((section) => section !== recent);
    }),
  ),
  // the server writes their texts
  on(Watchlists.clearHomeSections, notifyAboutServerLocaleUpdate, (state) => ({
    ...state,
    homeSections: null,
    isError: false,
  })),
);

/**
 * Builds a new set and leaves the given one untouched, as it may still be part of an earlier
 * state.
 */
const without = (all: ReadonlySet<string>, gone: string) => new Set([...all].filter((one) => one !== gone));

/** The client may be looking at his lists while they are loaded again. */
const inHeldOrder = (held: ReadonlySet<string> | null, loaded: ReadonlySet<string>) =>
  new Set([...(held ?? []), ...loaded].filter((id) => loaded.has(id)));

/** One list does not make the lists loaded. */
const withList = (state: WatchlistState, list: Watchlist): WatchlistState =>
  state.watchlists ? { ...state, watchlists: withItems(state.watchlists, [list], idOf) } : state;

/** Lets `edit` work on a copy of the rows of the current list, or of the one being composed. */
function withRows(
  state: WatchlistState,
  isCurrent: boolean,
  edit: (rows: WatchlistInstrument[]) => unknown,
): WatchlistState {
  // The current list is looked up in the map again: `currentWatchlist` is the object as chosen,
  // and editing that one would undo the edits and pushes that came after.
  const list = isCurrent ? state.watchlists?.get(idOf(state.currentWatchlist)) : state.blankWatchlist;
  if (!list) return state;
  // The copy lets `edit` use `splice`, `sort` and `unshift`, which change an array in place,
  // without touching the rows of the earlier state. A list without rows starts as an empty one.
  const instruments = [...(list.instruments ?? [])];
  // What `edit` returns is ignored; it has to change the array it is given.
  edit(instruments);
  const edited = changedList(list, { instruments });
  return isCurrent ? withList(state, edited) : { ...state, blankWatchlist: edited };
}

/**
 * Replaces the held sections by what `change` makes of them. With none held the state stays as it
 * is, so an update that comes after `clearHomeSections` doesn't bring a partial set back. `change`
 * gets a read-only array and has to return a new one.
 */
function withSections(
  state: WatchlistState,
  change: (sections: readonly HomeSection[]) => HomeSection[],
): WatchlistState {
  const sections = state.homeSections?.sections;
  return sections ? { ...state, homeSections: fill(HomeSections, { sections: change(sections) }) } : state;
}
