/*
 * Reads the navigation list from the state registered under the feature key `hubState`.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { HubState } from './reducer';

export const selectHubNavigationSet = createSelector(
  createFeatureSelector<HubState>('hubState'),
  (state) => state.navigationSet,
);
