/*
 * Holds the state of the instrument search and defines how each action changes it.
 * searchInstruments marks a search as running, and addSearchResults or searchError ends it;
 * further pages are appended without setting inProgress. The popular and viewed lists and the
 * selection share this state but survive different resets: clearSearch keeps them all,
 * refreshSelected drops the selection.
 */
import { createReducer, on } from '@ngrx/store';
import type { InstrumentBrief } from '@sdk/instruments/instrument';
import { changedChips } from '../filter-chips';
import * as Search from './actions';
import type { PickedInstrument, SearchFilter, Selection } from './model';

export interface InstrumentSearchState {
  searchCriteria: string | undefined;
  /**
   * Survives a new search, but clearSearch and refreshSelected drop it together with the text.
   */
  filter: SearchFilter | undefined;
  inProgress: boolean;
  isError: boolean;
  /**
   * Undefined until a first page has come, and again after a reset or a change of filter; an empty
   * array means that the search found nothing.
   */
  results: readonly InstrumentBrief[] | undefined;
  /**
   * A change of filter leaves the old value here until the next answer, so it says something only
   * while results is set.
   */
  resultsBottomed: boolean;
  /** For accounts that trade with their own money, and for those that trade on margin. */
  popularSearchResults: Readonly<Record<'cash' | 'margin', readonly InstrumentBrief[]>> | undefined;
  /** Viewed last, the newest first; guests have none. */
  userHistorySearchResults: readonly InstrumentBrief[] | undefined;
  selected: Selection;
}

const initial: InstrumentSearchState = {
  searchCriteria: undefined,
  filter: undefined,
  inProgress: false,
  isError: false,
  results: undefined,
  resultsBottomed: false,
  popularSearchResults: undefined,
  userHistorySearchResults: undefined,
  selected: new Map(),
};

/**
 * Some handlers use readyLists, a const defined further down. That works because they run only
 * when such an action is reduced, after the module has loaded.
 */
export const instrumentSearchReducer = createReducer(
  initial,
  on(Search.searchInstruments, (state, { searchCriteria }) => ({
    ...state,
    searchCriteria,
    inProgress: true,
    isError: false,
  })),
  on(Search.addSearchResults, (state, { results, resultsBottomed }) => ({
    ...state,
    results,
    resultsBottomed,
    inProgress: false,
    isError: false,
  })),
  on(Search.addMoreSearchResults, (state, { results, resultsBottomed }) => ({
    ...state,
    results: [...(state.results ?? []), ...results],
    resultsBottomed,
  })),
  on(Search.searchError, (state) => ({ ...state, inProgress: false, isError: true })),
  on(Search.clearSearch, (state) => ({ ...readyLists(state), selected: state.selected })),
  on(Search.refreshSelected, (state) => readyLists(state)),

  on(Search.addPopularInstruments, (state, { results }) => ({ ...state, popularSearchResults: results })),
  on(Search.addSearchHistory, (state, { results }) => ({
    ...state,
    userHistorySearchResults: results,
  })),
  on(Search.clearSearchHistory, (state) => ({ ...state, userHistorySearchResults: undefined })),

  on(Search.setSelected, (state, { items }) => ({
    ...state,
    selected: selectionOf(items),
  })),
  on(Search.addSelected, (state, { item }) =>
    withFeeds(state, item.instrument, (ids) => [...ids, item.feedId]),
  ),
  on(Search.removeSelected, (state, { item }) =>
    withFeeds(state, item.instrument, (ids) => ids.filter((id) => id !== item.feedId)),
  ),

  on(Search.updateSearchFilter, (state, change) => ({
    ...state,
    results: undefined,
    inProgress: false,
    filter: changedChips(state.filter, change),
  })),
  on(Search.clearSearchFilter, (state) => ({
    ...state,
    filter: undefined,
    results: undefined,
    inProgress: false,
  })),
);

/** The start again, but with the lists that the search offers before anything is typed. */
const readyLists = (state: InstrumentSearchState): InstrumentSearchState => ({
  ...initial,
  popularSearchResults: state.popularSearchResults,
  userHistorySearchResults: state.userHistorySearchResults,
});

/** An instrument may be picked on several of its feeds. */
function selectionOf(items: readonly PickedInstrument[]): Selection {
  const selected = new Map<string, readonly number[]>();
  // Picks of A on feed 1, B on feed 1 and A on feed 2 become A with 1, 2 and B with 1. A pair
  // given twice is kept twice.
  for (const { instrument, feedId } of items) {
    selected.set(instrument, [...(selected.get(instrument) ?? []), feedId]);
  }
  return selected;
}

function withFeeds(
  state: InstrumentSearchState,
  symbol: string,
  change: (ids: readonly number[]) => readonly number[],
): InstrumentSearchState {
  // The Map is copied before it is set, because selectors notice a change only by a new reference.
  // Removing the last feed leaves the symbol with an empty list, so the size of the Map is not the
  // number of picked instruments.
  return {
    ...state,
    selected: new Map(state.selected).set(symbol, change(state.selected.get(symbol) ?? [])),
  };
}
