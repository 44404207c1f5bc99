import { createAction, props } from '@ngrx/store';

// Ids are 24 hexadecimal characters.

export const selectWatchlistId = createAction('[Watchlist] select watchlist id', props<{ wlId: string }>());
export const selectWatchlistFromStorage = createAction(
  '[Watchlist] select watchlist from storage',
  props<{ wlId: string | null }>(),
);
