/*
 * Keeps the hub's state, whose list is replaced as a whole; its order and uniqueness are up to
 * whoever dispatches the action.
 */
import { createReducer, on } from '@ngrx/store';
import { setUpdatedNavigationStack } from './actions';
import type { HubItem } from './model';

export interface HubState {
  hubItems: object;
  /** Used last, the newest first, one of a type. */
  navigationSet: readonly HubItem[];
}
const initial: HubState = { hubItems: {}, navigationSet: [] };

/**
 * A null or undefined list empties the set instead of keeping the old one.
 */
export const hubReducer = createReducer(
  initial,
  on(setUpdatedNavigationStack, (state, { updatedItems }) => ({
    ...state,
    navigationSet: updatedItems ?? [],
  })),
);
