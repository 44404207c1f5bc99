/*
 * Gives screens and effects their views of the corporate events state. The selectors build on one
 * another and remember their last result, so a view is worked out again only when the part it
 * reads has changed.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import { chipsOfType } from '../filter-chips';
import { CorporateEventFilterKind } from './model';
import type { CorpEventsState } from './reducer';

/**
 * The reducer has to be registered under this very key, or the selectors below read from
 * undefined.
 */
export const selectCorpEventsState = createFeatureSelector<CorpEventsState>('corpEventsState');

export const selectCorpEventsFilter = createSelector(selectCorpEventsState, (state) => state.filter);
export const selectCorpEventsKind = createSelector(selectCorpEventsState, (state) => state.kind);
export const selectCorpEventsSort = createSelector(selectCorpEventsState, (state) => state.sort);
export const selectCorpEventsFieldSort = createSelector(selectCorpEventsState, (state) => state.fieldSort);
export const selectCorpEventsError = createSelector(selectCorpEventsState, (state) => state.error);
export const selectCorpEventsCollection = createSelector(selectCorpEventsState, (state) => state.collection);
export const selectCorpEventsBottomed = createSelector(
  selectCorpEventsState,
  (state) => state.collectionBottomed,
);
export const selectFindChartEvents = createSelector(selectCorpEventsState, (state) => state.findChartEvents);

/**
 * Depends on the filter alone, so new pages or errors do not make it sort out the chips again.
 */
const selectChips = <Kind extends CorporateEventFilterKind>(kind: Kind) =>
  createSelector(selectCorpEventsFilter, (filter) => chipsOfType(filter, kind));

/**
 * Made once for each kind. A selector created at every call would start with an empty memory each
 * time. Dates are unwrapped to a single chip, undefined if none is set.
 */
const chipsByType = {
  [CorporateEventFilterKind.DATE]: createSelector(
    selectChips(CorporateEventFilterKind.DATE),
    ([chip]) => chip,
  ),
  [CorporateEventFilterKind.INSTRUMENT]: selectChips(CorporateEventFilterKind.INSTRUMENT),
  [CorporateEventFilterKind.COUNTRY]: selectChips(CorporateEventFilterKind.COUNTRY),
  [CorporateEventFilterKind.DISABLED]: selectChips(CorporateEventFilterKind.DISABLED),
};
/** The one chip that names dates, or all chips of another kind. */
export const selectCorpEventsFilterByType = <Kind extends CorporateEventFilterKind>(kind: Kind) =>
  chipsByType[kind];
