/*
 * Declares two actions: one carries a single item, the other the whole list that the reducer puts
 * in place of the old one.
 */
import { createAction, props } from '@ngrx/store';
import type { HubItem } from './model';

export const updateNavigationStack = createAction(
  '[hub] update navigation stack',
  props<{ item: HubItem }>(),
);
export const setUpdatedNavigationStack = createAction(
  '[hub] set updated nav stack to store',
  props<{ updatedItems: readonly HubItem[] | null | undefined }>(),
);
