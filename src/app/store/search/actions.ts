/*
 * Defines the messages by which the instrument search, its filter, the popular and viewed lists
 * and the picked instruments are changed. A search starts with criteria and is answered by a first
 * page or an error; further pages are asked for and added by a separate pair of actions. The type
 * strings must stay distinct, as the store's runtime checks refuse a type that is registered
 * twice.
 */
import { createAction, props } from '@ngrx/store';
import type { InstrumentBrief } from '@sdk/instruments/instrument';
import type { FilterChange } from '../filter-chips';
import type { InstrumentSearchFilterEntry, PickedInstrument } from './model';

interface Page {
  results: readonly InstrumentBrief[];
  /** Nothing comes after it. */
  resultsBottomed: boolean;
}

/**
 * Both keys are required, so a side that has no instruments still needs a list, if an empty one.
 */
export const addPopularInstruments = createAction(
  '[INSTRUMENT SEARCH] Popular Add',
  props<{ results: Readonly<Record<'cash' | 'margin', readonly InstrumentBrief[]>> }>(),
);

/** The client has opened the instrument. */
export const appendSearchHistory = createAction(
  '[INSTRUMENT SEARCH] History Search Append',
  props<{ symbol: string }>(),
);
/**
 * The results may be undefined as well as empty, so a reader has to allow for no list at all.
 */
export const addSearchHistory = createAction(
  '[INSTRUMENT SEARCH] History Search Add',
  props<{ results: readonly InstrumentBrief[] | undefined }>(),
);
export const clearSearchHistory = createAction('[INSTRUMENT SEARCH] History Search Clear');

export const searchInstruments = createAction(
  '[INSTRUMENT SEARCH] Search',
  props<{ searchCriteria: string }>(),
);
export const searchError = createAction('[INSTRUMENT SEARCH] Error');
export const addSearchResults = createAction('[INSTRUMENT SEARCH] Add', props<Page>());
/**
 * Carries no position: the request skips as many instruments as have been found so far, 50 after
 * one full page.
 */
export const searchMore = createAction('[INSTRUMENT SEARCH] Search More');
export const addMoreSearchResults = createAction('[INSTRUMENT SEARCH] Search More Add', props<Page>());
export const clearSearch = createAction('[INSTRUMENT SEARCH] Clear');

export const setSelected = createAction(
  '[INSTRUMENT SEARCH] Selected Set',
  props<{ items: readonly PickedInstrument[] }>(),
);
/** Also ends the search. */
export const refreshSelected = createAction('[INSTRUMENT SEARCH] Selected Refresh');
export const addSelected = createAction(
  '[INSTRUMENT SEARCH] Selected Add',
  props<{ item: PickedInstrument }>(),
);
export const removeSelected = createAction(
  '[INSTRUMENT SEARCH] Selected Remove',
  props<{ item: PickedInstrument }>(),
);

export const updateSearchFilter = createAction(
  '[INSTRUMENT SEARCH] Update Filter',
  props<FilterChange<InstrumentSearchFilterEntry>>(),
);
/**
 * Also abandons a page that is still awaited, whose late answer must then change nothing.
 */
export const clearSearchFilter = createAction('[INSTRUMENT SEARCH] Clear Filter');
