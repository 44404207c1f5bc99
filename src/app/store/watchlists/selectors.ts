import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { WatchlistState } from './reducer';

const selectWatchlistState = createFeatureSelector<WatchlistState>('watchlistState');

export const selectWatchlists = createSelector(selectWatchlistState, (state) => state.watchlists);

/** As it is held now: it follows later updates of the list. */
export const selectCurrentWatchlist = createSelector(
  selectWatchlistState,
  ({ watchlists, currentWatchlist }) => {
    const id = currentWatchlist?.id?.toHexStringOrNull();
    return id ? watchlists?.get(id) : undefined;
  },
);
