import { createAction, props } from '@ngrx/store';

/** One way to sort that a list offers. */
export interface SortItem {
  /** The number of the field in the list's records. */
  readonly field: number;
  readonly text: string;
}

// One list at a time shows its ways to sort. A value names a field by its number; a negative one sorts descending.

type Setup = { items: readonly SortItem[]; current: number };

export const resetSorting = createAction('[all] sorting reset');
export const setupHistorySorting = createAction('[history] sorting setup', props<Setup>());
export const setupPositionsSorting = createAction('[positions] sorting setup', props<Setup>());
export const setupOrdersSorting = createAction('[orders] sorting setup', props<Setup>());
export const updateHistorySorting = createAction('[history] sorting update', props<{ sortValue: number }>());
export const updatePositionsSorting = createAction(
  '[positions] sorting update',
  props<{ sortValue: number }>(),
);
export const updateOrdersSorting = createAction('[orders] sorting update', props<{ sortValue: number }>());
