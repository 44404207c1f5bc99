/*
 * Gives the screens their view of the search state: plain fields, rows made from the three
 * instrument lists, and the chosen filters by kind. Rows combine a list with the selection and the
 * known feeds. The row functions build a new selector with its own memory on each call, so a
 * caller should keep the result rather than call again for every read.
 */
import { createFeatureSelector, createSelector, type Selector } from '@ngrx/store';
import type { InstrumentBrief } from '@sdk/instruments/instrument';
import { selectFeeds } from '../feeds/selectors';
import { chipsOfType } from '../filter-chips';
import { type ChosenFilters, type FlagTable, InstrumentSearchFilterKind, searchRows } from './model';
import type { InstrumentSearchState } from './reducer';

/**
 * The string must be the key under which the search reducer is registered; otherwise the state is
 * undefined and the selectors that read its fields throw.
 */
export const selectInstrumentSearchState =
  createFeatureSelector<InstrumentSearchState>('instrumentSearchState');

export const selectSearchCriteria = createSelector(selectInstrumentSearchState, (s) => s.searchCriteria);
export const selectSearchFilter = createSelector(selectInstrumentSearchState, (s) => s.filter);
export const selectSearchInProgress = createSelector(selectInstrumentSearchState, (s) => s.inProgress);
export const selectSearchError = createSelector(selectInstrumentSearchState, (s) => s.isError);
export const selectSearchResultsBottomed = createSelector(
  selectInstrumentSearchState,
  (state) => state.resultsBottomed,
);
export const selectUserHistorySearchResults = createSelector(
  selectInstrumentSearchState,
  (state) => state.userHistorySearchResults,
);

// Rows show flags, which the caller's table of countries names. A list that isn't loaded has none.
export const selectSearchResults = (countries: FlagTable) => selectRows((state) => state.results, countries);
export const selectHistorySearchResults = (countries: FlagTable) =>
  selectRows((state) => state.userHistorySearchResults, countries);
export const selectPopularSearchResults = (countries: FlagTable, key: 'cash' | 'margin') =>
  selectRows((state) => state.popularSearchResults?.[key], countries);

/**
 * List and selection have selectors of their own, so a change of other fields, such as inProgress,
 * does not build the rows again. Undefined passes through unchanged, while an empty list gives an
 * empty array, which lets a screen tell the two apart.
 */
const selectRows = (
  list: (state: InstrumentSearchState) => readonly InstrumentBrief[] | undefined,
  countries: FlagTable,
) =>
  createSelector(
    createSelector(selectInstrumentSearchState, list),
    createSelector(selectInstrumentSearchState, (state) => state.selected),
    selectFeeds,
    (instruments, selected, feeds) => instruments && searchRows(instruments, feeds, selected, countries),
  );

const selectChips = <Kind extends InstrumentSearchFilterKind>(kind: Kind) =>
  createSelector(selectSearchFilter, (filter) => chipsOfType(filter, kind));

/**
 * These selectors are built once, when the module loads, so all callers of one kind share one
 * memory. The mapped type demands an entry for every kind added to the enum. Without a copy
 * trading chip the last one gives undefined.
 */
const chipsByType: { [Kind in InstrumentSearchFilterKind]: Selector<object, ChosenFilters[Kind]> } = {
  [InstrumentSearchFilterKind.CATEGORY]: createSelector(
    selectChips(InstrumentSearchFilterKind.CATEGORY),
    (chips) => chips.map(({ id }) => id),
  ),
  [InstrumentSearchFilterKind.COUNTRY]: selectChips(InstrumentSearchFilterKind.COUNTRY),
  [InstrumentSearchFilterKind.TANDIX]: createSelector(
    selectChips(InstrumentSearchFilterKind.TANDIX),
    ([chip]) => chip,
  ),
};
export const selectSearchFilterByType = <Kind extends InstrumentSearchFilterKind>(
  kind: Kind,
): Selector<object, ChosenFilters[Kind]> => chipsByType[kind];
