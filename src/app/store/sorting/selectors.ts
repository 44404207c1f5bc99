/*
 * Reads the sorting state from the store, whole or just its current sort value.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { SortingState } from './reducer';

export const selectSortingState = createFeatureSelector<SortingState>('sortingState');
export const selectSortingCurrent = createSelector(selectSortingState, (state) => state.current);
