import { createReducer, on } from '@ngrx/store';
import type { HomeSections } from '@sdk/arrangement/home-sections';
import { Watchlist, WatchlistDuration, type WatchlistVisibility } from '@sdk/instruments/watchlist';
import { selectWatchlistFromStorage } from './actions';

/** By which the client's own lists are sorted; a negative value is the same field descending. */
export enum UserWatchlistSort {
  DEFAULT = 0,
  SYMBOL = 1,
  PRICE = 2,
  CHANGE = 3,
  VOLUME = 4,
}

export interface SystemWatchlistVariant {
  wlid: string;
  tf: WatchlistDuration;
  accountVisibility: WatchlistVisibility;
}

/** Lists are named by their id as 24 hexadecimal characters. What is null has not been loaded. */
export interface WatchlistState {
  watchlists: ReadonlyMap<string, Watchlist> | null;
  users: ReadonlySet<string> | null;
  /** The variants of a system list, by the name that they share. */
  systems: ReadonlyMap<string, readonly SystemWatchlistVariant[]> | null;
  currentWatchlist: Watchlist | null;
  /** The list being composed. */
  blankWatchlist: Watchlist;
  currentSystemWlTimeframe: WatchlistDuration;
  currentUserWlSort: UserWatchlistSort;
  /** The list last chosen, also in an earlier run. */
  wlIdHexFromStorage: string | null;
  wlUI: { expandedCategories: ReadonlySet<string> };
  isError: boolean;
  homeSections: HomeSections | null;
}

const initial: WatchlistState = {
  watchlists: null,
  users: null,
  systems: null,
  currentWatchlist: null,
  blankWatchlist: new Watchlist(),
  currentSystemWlTimeframe: WatchlistDuration.Day,
  currentUserWlSort: UserWatchlistSort.DEFAULT,
  wlIdHexFromStorage: null,
  wlUI: { expandedCategories: new Set(['Custom']) },
  isError: false,
  homeSections: null,
};

export const watchlistsReducer = createReducer(
  initial,
  on(selectWatchlistFromStorage, (state, { wlId }) => ({ ...state, wlIdHexFromStorage: wlId })),
);
