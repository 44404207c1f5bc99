import { createAction, props } from '@ngrx/store';
import type { InstanceId } from '@core/codec/instance-ids';
import type { InstrumentFeed } from '@core/state/state';
import type { HomeSection, HomeSections } from '@sdk/arrangement/home-sections';
import type { Watchlist } from '@sdk/instruments/watchlist';

// An id that is a text has 24 hexadecimal characters.

export const loadWatchlists = createAction('[Watchlist] load available watchlists');
export const setWatchlists = createAction(
  '[Watchlist] set watchlist lists',
  props<{ userLists: readonly Watchlist[]; systemLists: readonly Watchlist[] }>(),
);
/** Drops the sections of the home screen too. */
export const unloadWatchlists = createAction('[Watchlist] clear on destroy');
export const updateWatchlist = createAction(
  '[Watchlist] update watchlist with content',
  props<{ watchlist: Watchlist }>(),
);
export const watchlistsOrHomeError = createAction('[Watchlist] || [home screen] error');

export const selectWatchlistId = createAction('[Watchlist] select watchlist id', props<{ wlId: string }>());
export const selectWatchlistFromStorage = createAction(
  '[Watchlist] select watchlist from storage',
  props<{ wlId: string | null }>(),
);
export const selectWatchlistOnPush = createAction(
  '[Watchlist] select watchlist on push ntf',
  props<{ wlId: string }>(),
);

// With any id these edit the current list, without one the list being composed. The server hears of it by
// `applyWatchlistChanges`.
export const addWatchlistRow = createAction(
  '[Watchlist] add row',
  props<{ wlId?: string; symbolFeed: InstrumentFeed }>(),
);
export const removeWatchlistRow = createAction(
  '[Watchlist] remove row',
  props<{ wlId?: string; symbolFeed: InstrumentFeed; wlRowIndex?: number }>(),
);
export const moveWatchlistRow = createAction(
  '[Watchlist] change rows sequence',
  props<{ from: number; to: number; isEdit: boolean }>(),
);
/** `wlField` is a `UserWatchlistSort`, negative for the descending order. */
export const sortUserWatchlist = createAction(
  '[Watchlist] sort current user wl',
  props<{ wlField: number }>(),
);
/** No screen renames a list. */
export const renameWatchlist = createAction(
  '[Watchlist] edit wl name',
  props<{ wlId: InstanceId; name: string }>(),
);
export const applyWatchlistChanges = createAction('[Watchlist] apply changes');
/** The server has the newest changes. */
export const watchlistSaved = createAction('[Watchlist] saved');

export const createWatchlist = createAction('[Watchlist] create wl', props<{ watchlist: Watchlist }>());
export const appendWatchlist = createAction(
  '[Watchlist] append created wl',
  props<{ watchlist: Watchlist }>(),
);
export const removeWatchlist = createAction('[Watchlist] remove user wl', props<{ wlId: string }>());
/** A creation, change or removal was refused, or got lost with the line. */
export const watchlistNotSaved = createAction('[Watchlist] not saved');
/** The list that was to be changed is there no more. */
export const watchlistGone = createAction('[Watchlist] gone');

export const expandCategory = createAction(
  '[watchlist selection] set expanded categories',
  props<{ category: string }>(),
);
export const collapseCategory = createAction(
  '[watchlist selection] remove expanded categories',
  props<{ category: string }>(),
);

export const loadHomeSections = createAction('[home screen] load home screen sections');
export const addHomeSections = createAction(
  '[home screen] add home screen sections',
  props<{ homeSections: HomeSections }>(),
);
export const setFavouriteWatchlist = createAction(
  '[home screen] user wl set favourite',
  props<{ wlId: InstanceId; sectionIndex: number }>(),
);
export const favouriteNotSaved = createAction(
  '[home screen] user wl not set favourite',
  props<{ error: unknown }>(),
);
export const updateHomeSection = createAction(
  '[home screen] update section',
  props<{ sectionIndex: number; section: HomeSection }>(),
);
export const clearHomeSections = createAction('[home screen] clear sections');
