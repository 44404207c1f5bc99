import { createReducer, on } from '@ngrx/store';
import { setUpdatedNavigationStack } from './actions';

/** An entry of the "More" screen, as it is kept from one run to the next. */
export interface HubItem {
  itemType: string;
}

export interface HubState {
  hubItems: object;
  /** Used last, the newest first, one of a type. */
  navigationSet: readonly HubItem[];
}
const initial: HubState = { hubItems: {}, navigationSet: [] };

export const hubReducer = createReducer(
  initial,
  on(setUpdatedNavigationStack, (state, { updatedItems }) => ({
    ...state,
    navigationSet: updatedItems ?? [],
  })),
);
