/*
 * Loads the current account's history in pages, and its sums. Beginning a list starts two requests
 * side by side, one for the first page and one for the sums; further pages have an effect of their
 * own. What a page asks for depends on the rest in the store, which the reducer brings up to date
 * when the page before is added.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { EMPTY, filter, map, switchMap } from 'rxjs';
import { selectOnce } from '@core/state/select-once';
import { PAGE_SIZES } from '@core/tokens';
import { selectCurrentAccount } from '../accounts/selectors';
import { commandEffect } from '../effects';
import * as History from './actions';
import { bySource, isComplete } from './model';
import { selectHistoryBottomed, selectHistoryItems, selectHistoryRest } from './selectors';
import { HistorySources } from './sources';

const failure = () => History.loadHistoryError();

export const loadHistoryTrades$ = commandEffect(History.loadHistory, {
  order: 'newest',
  call: nextPage,
  until: [History.setHistoryPeriod],
  answer: (page) => History.addHistoryItems(page),
  failure,
});

export const loadAdditionalHistoryTrades$ = commandEffect(History.loadMoreHistory, {
  // each page begins where the one before it ended
  order: 'whenIdle',
  // Asks for nothing before the first page is there, or once every source has run out: EMPTY ends
  // without an answer.
  call: () => {
    const page = nextPage();
    const items = inject(Store).selectSignal(selectHistoryItems);
    const bottomed = inject(Store).selectSignal(selectHistoryBottomed);
    return (request) => (items() && !isComplete(bottomed()) ? page(request) : EMPTY);
  },
  until: [History.loadHistory, History.setHistoryPeriod],
  answer: (page) => History.addHistoryItems(page),
  failure,
});

/** The first page too: it is the one that follows nothing. */
function nextPage() {
  // The services are injected once, in this outer part; the returned function runs for each
  // request.
  const store = inject(Store);
  const sources = new HistorySources();
  const need = inject(PAGE_SIZES).history;
  const held = store.selectSignal(selectHistoryRest);
  // Reads the rest when the request begins. The reducer has handled loadHistory by then and
  // emptied it, so the first page starts at 0.
  return (request: History.HistoryRequest) => {
    const rest = held();
    return store.pipe(
      selectOnce(selectCurrentAccount),
      switchMap((account) => sources.nextRecords(account, request, rest, need)),
      map((values) => ({
        values,
        need,
        sortValue: request.sortBy,
        collectionsBottomed: bySource((source) => !rest[source].buffer.length && !values[source].length),
      })),
    );
  };
}

export const loadHistoryTradesSum$ = commandEffect(History.loadHistory, {
  order: 'newest',
  call: () => {
    const sources = new HistorySources();
    const account$ = inject(Store)
      .select(selectCurrentAccount)
      .pipe(filter((account) => !!account));
    // Waits for an account if there is none yet; when another becomes current, switchMap drops the
    // sums still under way.
    return (request) => account$.pipe(switchMap((account) => sources.sums(account, request)));
  },
  until: [History.setHistoryPeriod],
  answer: (sums) => History.addHistorySums(sums),
  failure,
});
