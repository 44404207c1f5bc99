import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { WatchlistState } from './reducer';

// Apart from the other selectors: these come with the first load.

export const selectWatchlistState = createFeatureSelector<WatchlistState>('watchlistState');
export const selectWatchlistError = createSelector(selectWatchlistState, (state) => state.isError);

const selectHeldSections = createSelector(selectWatchlistState, (state) => state.homeSections);
/** Null while none are held. */
export const selectHomeSections = createSelector(selectHeldSections, (held) => held && (held.sections ?? []));
