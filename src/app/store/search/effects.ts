/*
 * Connects the search state with the instrument service: the effects call the server and turn its
 * answers into actions that the reducer stores. After clientReady the popular and the viewed lists
 * are loaded, and instruments that the server later reports as touched are merged into the viewed
 * list. A search loads the page at offset 0, and searchMore continues at the number of results
 * already held. Both go through pageLoader, which takes text and filter from the store; this works
 * because NgRx runs the reducers before the effects see an action.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { EMPTY, map, of, startWith, switchMap, take, takeUntil } from 'rxjs';
import { toLog } from '@core/errors/end-on-failure';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { clientReady } from '@core/state/actions';
import { selectIdentity } from '@core/state/selectors';
import { LOGGER } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import { type InstrumentBrief, TradeMode } from '@sdk/instruments/instrument';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { commandEffect, sendAgain, subscribeOnLogin } from '../effects';
import * as Search from './actions';
import { INSTRUMENT_SEARCH_CONFIG, searchRequest, withViewed } from './model';
import { selectInstrumentSearchState, selectUserHistorySearchResults } from './selectors';

/**
 * A null list becomes an empty one. Only an explicit TM_DISABLE drops an instrument, so one whose
 * mode is absent stays.
 */
const tradable = (instruments: readonly InstrumentBrief[] | null) =>
  (instruments ?? []).filter(({ tradeMode }) => tradeMode !== TradeMode.TM_DISABLE);

export const loadPopular$ = commandEffect(clientReady, {
  order: 'newest',
  call: () => {
    const service = injectCommands(InstrumentService);
    const logger = inject(LOGGER);
    return () => service.instrumentSearchDefault().pipe(sendAgain(toLog(logger)));
  },
  answer: ({ cashInstruments, marginInstruments }) =>
    Search.addPopularInstruments({
      results: { cash: tradable(cashInstruments), margin: tradable(marginInstruments) },
    }),
});

// The server keeps the list of instruments that a client has viewed; a guest has none.

export const subscribeViewed$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.instrumentSearch);

export const loadViewed$ = commandEffect(clientReady, {
  order: 'newest',
  call: () => {
    const service = injectCommands(InstrumentService);
    const { historyCount } = inject(INSTRUMENT_SEARCH_CONFIG);
    const logger = inject(LOGGER);
    return ({ isGuest }) =>
      isGuest
        ? of(null)
        : service.instrumentsListTouched({ pageSize: historyCount }).pipe(sendAgain(toLog(logger)));
  },
  // A guest's null arrives here as undefined and overwrites the list that a former client left in
  // the store; EMPTY instead of null would leave that list standing.
  answer: (list) => Search.addSearchHistory({ results: list?.instruments ?? undefined }),
});

export const viewed$ = createEffect(
  () => {
    // Read again for each touched instrument, so every merge starts from the latest list. With A
    // and B held, touching B gives B, A.
    const held = inject(Store).selectSignal(selectUserHistorySearchResults);
    const { historyCount } = inject(INSTRUMENT_SEARCH_CONFIG);
    return injectCommands(InstrumentService)
      .onInstrumentTouched()
      .pipe(
        map((instrument) =>
          Search.addSearchHistory({ results: withViewed(held() ?? [], instrument, historyCount) }),
        ),
      );
  },
  { functional: true },
);

export const view$ = commandEffect([Search.appendSearchHistory, Search.clearSearchHistory], {
  order: 'together',
  call: () => {
    const service = injectCommands(InstrumentService);
    const identity = inject(Store).selectSignal(selectIdentity);
    return (action) => {
      // Only an identity that says isGuest is false gets through. While there is no identity the
      // comparison is undefined !== false, and nothing is sent.
      if (identity()?.isGuest !== false) return EMPTY;
      // The presence of a symbol tells the two actions apart, so giving clearSearchHistory such a
      // property would turn it into a touch.
      return 'symbol' in action
        ? service.instrumentsTouch({ symbol: action.symbol })
        : service.instrumentsUntouchAll();
    };
  },
});

/** Asks for a page, after a new login once more; an answer that nobody waits for any longer is dropped. */
function pageLoader(...abandonedBy: Parameters<typeof ofType>) {
  const service = injectCommands(InstrumentService);
  const { resultsPageSize } = inject(INSTRUMENT_SEARCH_CONFIG);
  const state = inject(Store).selectSignal(selectInstrumentSearchState);
  const actions = inject(Actions);
  // startWith sends the first request at once. A clientReady that comes before the answer makes
  // switchMap drop that request and send another, with text and filter read afresh. After the
  // first answer take(1) ends the wait, so later logins repeat nothing.
  return (skip: number) =>
    actions.pipe(
      ofType(clientReady),
      startWith(undefined),
      switchMap(() =>
        service.instrumentSearchShort(
          searchRequest(state().searchCriteria ?? '', state().filter, skip, resultsPageSize),
        ),
      ),
      take(1),
      takeUntil(actions.pipe(ofType(...abandonedBy))),
      map(({ instruments }) => {
        const results = instruments ?? [];
        // With pages of 50, 49 rows mean the end and 50 do not; when exactly 50 match, it takes a
        // second, empty page to find out.
        return { results, resultsBottomed: results.length < resultsPageSize };
      }),
    );
}

/**
 * The reducer empties the results on each of these actions, so a page still on its way must not
 * fill them again.
 */
const endsSearch = [
  Search.clearSearch,
  Search.refreshSelected,
  Search.updateSearchFilter,
  Search.clearSearchFilter,
] as const;

export const search$ = commandEffect(Search.searchInstruments, {
  order: 'newest',
  call: () => {
    const load = pageLoader(...endsSearch);
    return () => load(0);
  },
  answer: Search.addSearchResults,
  failure: Search.searchError,
});

export const searchMore$ = commandEffect(Search.searchMore, {
  order: 'whenIdle',
  call: () => {
    // A further page belongs to the list whose length gave its offset. Once a new search starts or
    // its first page arrives, appending these rows would mix two searches.
    const load = pageLoader(Search.searchInstruments, Search.addSearchResults, ...endsSearch);
    const state = inject(Store).selectSignal(selectInstrumentSearchState);
    return () => {
      const { results, resultsBottomed } = state();
      // Nothing is asked before a first page has come or after the last one; with 50 results held,
      // the next page skips 50.
      return results && !resultsBottomed ? load(results.length) : EMPTY;
    };
  },
  answer: Search.addMoreSearchResults,
  failure: Search.searchError,
});
