/*
 * These actions carry the list of corporate events through its life: a load asks for the first
 * page of a kind, its answer replaces the rows in the store, and a request for more appends
 * further pages. A change of kind or filter empties the list, a change of sorting leaves the rows
 * standing, and fetching new ones takes a separate load. The events of one chart symbol travel
 * apart from the list. Editing actions change no state themselves: an effect sends their records
 * and answers with a load of the kind concerned.
 */
import { createAction, props } from '@ngrx/store';
import type { ChartEvents, Dividend, Earning, Split, TickerChange } from '@sdk/events/corporate-events';
import type { FilterChange } from '../filter-chips';
import type {
  CorpEventsFilterEntry,
  CorporateEventKind,
  CorporateEventListItem,
  SortDirection,
} from './model';

/**
 * Shared by the first page and the later ones; the reducer replaces the rows with the former and
 * appends the latter.
 */
interface Page {
  items: readonly CorporateEventListItem[];
  /** Nothing comes after it. */
  collectionBottomed: boolean;
}

/**
 * Filter and sorting are read from the state, only the kind comes from here. The reducer does not
 * store it, and later pages go by the kind in the state, so the two have to agree.
 */
export const loadCorporateEvents = createAction(
  '[Corporate Events] load ce items',
  props<{ kind: CorporateEventKind }>(),
);
/** The first page of what is shown, again. */
export const reloadCorporateEvents = createAction('[Corporate Events] reload ce items');
/**
 * Carries nothing, because the effect takes the kind and the number of rows to skip from the
 * state.
 */
export const loadMoreCorporateEvents = createAction('[Corporate Events] load more');
export const addCorporateEvents = createAction('[Corporate Events] set corp events', props<Page>());
export const addMoreCorporateEvents = createAction('[Corporate Events] add more events', props<Page>());
/**
 * Raises the error flag alone; rows already loaded stay.
 */
export const corporateEventsError = createAction('[Corporate Events] error');

export const updateCorporateEventsKind = createAction(
  '[Corporate Events] update kind',
  props<{ kind: CorporateEventKind }>(),
);
export const updateCorporateEventsSorting = createAction(
  '[Corporate Events] update sorting',
  props<{ sort: SortDirection }>(),
);
/** `fieldSort` is a `CorporateEventField`. The screen sorts by date alone. */
export const updateCorporateEventsSortingByField = createAction(
  '[Corporate Events] update sorting by field',
  props<{ sort: SortDirection; fieldSort: number }>(),
);
/**
 * The payload is a change to the chips, such as an `upsert` of some of them, and not the whole
 * filter.
 */
export const updateCorporateEventsFilter = createAction(
  '[Corporate Events] update filter',
  props<FilterChange<CorpEventsFilterEntry>>(),
);
export const clearCorporateEventsFilter = createAction('[Corporate Events] clear filter');

export const findChartEvents = createAction(
  '[Corporate Events] find chart events',
  props<{ symbol: string }>(),
);
export const addChartEvents = createAction(
  '[Corporate Events] add chart events',
  props<{ items: ChartEvents }>(),
);
/**
 * Also ends a request still under way, so that a late answer cannot bring the events back.
 */
export const clearChartEvents = createAction('[Corporate Events] clear chart events');

// The server lets events be edited; no screen for clients does. Each of these sends the records and loads the list
// again.
export const updateDividends = createAction(
  '[Corporate Events] update dividends',
  props<{ items: readonly Dividend[] }>(),
);
export const updateSplits = createAction(
  '[Corporate Events] update splits',
  props<{ items: readonly Split[] }>(),
);
export const updateEarnings = createAction(
  '[Corporate Events] update earnings',
  props<{ items: readonly Earning[] }>(),
);
export const updateTickerChanges = createAction(
  '[Corporate Events] update ticker changes',
  props<{ items: readonly TickerChange[] }>(),
);
export const addDividends = createAction(
  '[Corporate Events] add dividends',
  props<{ items: readonly Dividend[] }>(),
);
export const addSplits = createAction('[Corporate Events] add splits', props<{ items: readonly Split[] }>());
export const addEarnings = createAction(
  '[Corporate Events] add earnings',
  props<{ items: readonly Earning[] }>(),
);
/**
 * Here `items` is a single record, not a list.
 */
export const addTickerChanges = createAction(
  '[Corporate Events] add ticker changes',
  props<{ items: TickerChange }>(),
);
export const deleteDividends = createAction(
  '[Corporate Events] delete dividends',
  props<{ items: readonly Dividend[] }>(),
);
export const deleteSplits = createAction(
  '[Corporate Events] delete splits',
  props<{ items: readonly Split[] }>(),
);
export const deleteEarnings = createAction(
  '[Corporate Events] delete earnings',
  props<{ items: readonly Earning[] }>(),
);
export const deleteTickerChanges = createAction(
  '[Corporate Events] delete ticker changes',
  props<{ items: readonly TickerChange[] }>(),
);
