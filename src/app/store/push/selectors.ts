/*
 * Reads the push token from the state registered under the key `pushNotificationState`.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { PushState } from './reducer';

export const selectPushToken = createSelector(
  createFeatureSelector<PushState>('pushNotificationState'),
  (state) => state.pushToken,
);
