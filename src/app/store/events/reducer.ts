/*
 * Keeps the corporate events list together with its kind, sorting and filter, and beside it the
 * events of one chart symbol. A new kind or filter drops the rows at once, while a load or a new
 * sorting leaves them until the next first page replaces them. Later pages are appended unchecked,
 * so they must continue the very list that is held; the effect that fetches them stops when that
 * list is begun anew.
 */
import { createReducer, on } from '@ngrx/store';
import { type ChartEvents, CorporateEventField } from '@sdk/events/corporate-events';
import { changedChips } from '../filter-chips';
import * as Events from './actions';
import {
  CorporateEventKind,
  type CorporateEventListItem,
  type CorpEventsFilter,
  SortDirection,
} from './model';

export interface CorpEventsState {
  kind: CorporateEventKind;
  /** Absent until the first page is there. */
  collection: readonly CorporateEventListItem[] | undefined;
  /**
   * Describes `collection`: true once its last page has come, after which no more are asked for.
   */
  collectionBottomed: boolean;
  /**
   * Can stand beside loaded rows, as a failure leaves them. The next load or page lowers it.
   */
  error: boolean;
  sort: SortDirection;
  /** A `CorporateEventField`. */
  fieldSort: number;
  /**
   * Undefined when no chip was set or all were cleared; requests then start from today.
   */
  filter: CorpEventsFilter | undefined;
  /** Of the instrument on the chart. */
  findChartEvents: ChartEvents | null;
}

/**
 * Both fields go back together, because the flag has no meaning without the rows it describes.
 */
const noList = { collection: undefined, collectionBottomed: false };

const initial: CorpEventsState = {
  ...noList,
  kind: CorporateEventKind.DIVIDENDS,
  error: false,
  sort: SortDirection.ASC,
  fieldSort: CorporateEventField.date,
  filter: undefined,
  findChartEvents: null,
};

export const corpEventsReducer = createReducer(
  initial,
  on(Events.loadCorporateEvents, (state) => ({ ...state, error: false })),
  on(Events.addCorporateEvents, (state, { items, collectionBottomed }) => ({
    ...state,
    collection: items,
    collectionBottomed,
    error: false,
  })),
  on(Events.addMoreCorporateEvents, (state, { items, collectionBottomed }) => ({
    ...state,
    collection: [...(state.collection ?? []), ...items],
    collectionBottomed,
    error: false,
  })),
  on(Events.corporateEventsError, (state) => ({ ...state, error: true })),

  on(Events.updateCorporateEventsKind, (state, { kind }) => ({ ...state, ...noList, kind })),
  on(Events.updateCorporateEventsSorting, (state, { sort }) => ({ ...state, sort })),
  on(Events.updateCorporateEventsSortingByField, (state, { sort, fieldSort }) => ({
    ...state,
    sort,
    fieldSort,
  })),
  on(Events.updateCorporateEventsFilter, (state, change) => ({
    ...state,
    ...noList,
    filter: changedChips(state.filter, change),
  })),
  on(Events.clearCorporateEventsFilter, (state) => ({ ...state, ...noList, filter: undefined })),

  on(Events.addChartEvents, (state, { items }) => ({ ...state, findChartEvents: items })),
  on(Events.clearChartEvents, (state) => ({ ...state, findChartEvents: null })),
);
