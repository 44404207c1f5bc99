import { createReducer, on } from '@ngrx/store';
import { withItems } from '../maps';
import * as Sorting from './actions';

export interface SortingState {
  /** Of the list on screen; 0 while none has set one up. */
  current: number;
  /** By field, in the order in which they are offered. */
  items: ReadonlyMap<number, Sorting.SortItem> | null;
}

const initial: SortingState = { current: 0, items: null };

export const sortingReducer = createReducer(
  initial,
  on(Sorting.resetSorting, () => initial),
  on(
    Sorting.setupHistorySorting,
    Sorting.setupPositionsSorting,
    Sorting.setupOrdersSorting,
    (_, { items, current }): SortingState => ({
      current,
      items: withItems(new Map<number, Sorting.SortItem>(), items, ({ field }) => field),
    }),
  ),
  on(
    Sorting.updateHistorySorting,
    Sorting.updatePositionsSorting,
    Sorting.updateOrdersSorting,
    (state, { sortValue }) => ({ ...state, current: sortValue }),
  ),
);
