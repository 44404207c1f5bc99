/*
 * Turns the actions of corporate events into server calls, and the answers into further actions.
 * The page loaders build each request from the filter and sorting that the store holds when they
 * ask, so the actions need not carry them. Edits send their records and then dispatch a load of
 * their kind, which runs through the same first-page effect as any other load. Chart events have a
 * request of their own, which clearing ends. A change of language rewrites the chips' texts and
 * stores them through the ordinary filter action.
 */
import { ErrorHandler, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, filter, map, type Observable, switchMap, takeUntil } from 'rxjs';
import { updateCurrentLocale } from '@core/state/actions';
import { dayjs } from '@core/text/dates';
import { COUNTRIES } from '@core/locale/country-provider';
import { PAGE_SIZES } from '@core/tokens';
import { CorporateEventsService } from '@sdk/events/corporate-events-service';
import { injectCommands } from '@sdk/inject-commands';
import { askWhenReady, commandEffect, type Creator, sendAgain } from '../effects';
import * as Events from './actions';
import {
  CorporateEventFilterKind,
  CorporateEventKind,
  type CorporateEventListItem,
  CorporateEventPeriod,
  dividendRow,
  earningRow,
  eventsRequest,
  rangeText,
  splitRow,
  tickerChangeRow,
} from './model';
import { selectCorpEventsFilter, selectCorpEventsState } from './selectors';

const { DIVIDENDS, SPLITS, EARNINGS, TICKER_CHANGES } = CorporateEventKind;

/** Asks for a page of events of one kind. */
function pageLoader() {
  // The injections need Angular's injection context, so they are made once here; the function
  // returned at the end can be called later, outside it.
  const service = injectCommands(CorporateEventsService);
  const { events: take } = inject(PAGE_SIZES);
  const countries = inject(COUNTRIES).getSystemCountries();
  // A signal and not a snapshot: each request reads the filter and sorting of its own moment.
  const state = inject(Store).selectSignal(selectCorpEventsState);

  const rowsOf = (kind: CorporateEventKind, request: ReturnType<typeof eventsRequest>) => {
    // Ties the record type of a service call to the function that makes its rows, so the two
    // cannot be mixed up between kinds.
    const rows = <Record>(events: Observable<Record[]>, row: (event: Record) => CorporateEventListItem) =>
      events.pipe(map((all) => all.map(row)));
    // There is no default case: under strict null checks, a kind without a case makes the result
    // possibly undefined, and the `.pipe` below no longer compiles.
    switch (kind) {
      case DIVIDENDS:
        return rows(service.findDividends(request), (event) => dividendRow(event, countries));
      case SPLITS:
        return rows(service.findSplits(request), (event) => splitRow(event, countries));
      case EARNINGS:
        return rows(service.findEarnings(request), (event) => earningRow(event, countries));
      case TICKER_CHANGES:
        return rows(service.findTickerChanges(request), tickerChangeRow);
    }
  };
  // A page shorter than `take` is the last. With a `take` of 30, 29 rows end the list, while
  // exactly 30 leave it open, and the next request may bring an empty page that ends it.
  return (kind: CorporateEventKind, skip: number) =>
    rowsOf(kind, eventsRequest(state(), { skip, take }, dayjs())).pipe(
      // ticker changes come all at once
      map((items) => ({ items, collectionBottomed: items.length < take || kind === TICKER_CHANGES })),
    );
}

export const loadEvents$ = commandEffect(Events.loadCorporateEvents, {
  order: 'newest',
  // Skips nothing, since the answer replaces the whole list.
  call: () => {
    const load = pageLoader();
    return ({ kind }) => load(kind, 0);
  },
  answer: Events.addCorporateEvents,
  failure: Events.corporateEventsError,
});

export const loadMoreEvents$ = commandEffect(Events.loadMoreCorporateEvents, {
  order: 'whenIdle',
  call: () => {
    const load = pageLoader();
    const state = inject(Store).selectSignal(selectCorpEventsState);
    const ask = askWhenReady();
    // After any of these, the list that the awaited page would extend is gone or about to be
    // replaced. Without this stop, a late page of dividends could be appended to a list of splits.
    const begunAnew = inject(Actions).pipe(
      ofType(
        Events.loadCorporateEvents,
        Events.addCorporateEvents,
        Events.updateCorporateEventsKind,
        Events.updateCorporateEventsFilter,
        Events.clearCorporateEventsFilter,
      ),
    );
    return () => {
      const { kind, collection, collectionBottomed } = state();
      // Before the first page there is nothing to extend, and after the last nothing to ask for.
      // `EMPTY` completes without a value, so no page is appended.
      if (!collection || collectionBottomed) return EMPTY;
      // The rows already held are the ones to skip: with 30 loaded, the next page starts at 30.
      // Kind and count are fixed here, filter and sorting only when `ask` calls the function.
      // `takeUntil` stands outside `ask`, so it ends the waiting as well as the request.
      return ask(() => load(kind, collection.length)).pipe(takeUntil(begunAnew));
    };
  },
  answer: Events.addMoreCorporateEvents,
  failure: Events.corporateEventsError,
});

export const reloadEvents$ = createEffect(
  () => {
    const state = inject(Store).selectSignal(selectCorpEventsState);
    // The kind is read when the action arrives. The old rows stay visible until the new first page
    // replaces them.
    return inject(Actions).pipe(
      ofType(Events.reloadCorporateEvents),
      map(() => Events.loadCorporateEvents({ kind: state().kind })),
    );
  },
  { functional: true },
);

export const findChartEvents$ = createEffect(
  () => {
    const service = injectCommands(CorporateEventsService);
    const actions = inject(Actions);
    const errors = inject(ErrorHandler);
    const cleared = actions.pipe(ofType(Events.clearChartEvents));
    // A newer symbol drops the request for the older one. `takeUntil` has to stay inside
    // `switchMap`: outside, the first clearing would complete the whole effect, and later searches
    // would go unanswered.
    return actions.pipe(
      ofType(Events.findChartEvents),
      switchMap(({ symbol }) =>
        service.findChartEvents({ symbol }).pipe(
          sendAgain((failure) => errors.handleError(failure)),
          takeUntil(cleared),
        ),
      ),
      map((items) => Events.addChartEvents({ items })),
    );
  },
  { functional: true },
);

/** Sends changed records, and then shows the list as the server has it. */
const edit = <Made extends Creator>(
  action: Made,
  kind: CorporateEventKind,
  send: (service: CorporateEventsService, action: ReturnType<Made>) => Observable<unknown>,
) =>
  commandEffect(action, {
    order: 'newest',
    call: () => {
      const service = injectCommands(CorporateEventsService);
      return (made) => send(service, made);
    },
    // The reply itself is not used; whatever it holds, the list of the edited kind is loaded.
    answer: () => Events.loadCorporateEvents({ kind }),
    reportsFailure: true,
  });

/**
 * The effects from here on differ in the action, the kind loaded afterwards and the service
 * method.
 */
export const updateDividends$ = edit(Events.updateDividends, DIVIDENDS, (service, { items }) =>
  service.updateDividends(items),
);
export const updateSplits$ = edit(Events.updateSplits, SPLITS, (service, { items }) =>
  service.updateSplits(items),
);
export const updateEarnings$ = edit(Events.updateEarnings, EARNINGS, (service, { items }) =>
  service.updateEarnings(items),
);
export const updateTickerChanges$ = edit(Events.updateTickerChanges, TICKER_CHANGES, (service, { items }) =>
  service.updateTickerChanges(items),
);
export const addDividends$ = edit(Events.addDividends, DIVIDENDS, (service, { items }) =>
  service.addDividends(items),
);
export const addSplits$ = edit(Events.addSplits, SPLITS, (service, { items }) => service.addSplits(items));
export const addEarnings$ = edit(Events.addEarnings, EARNINGS, (service, { items }) =>
  service.addEarnings(items),
);
/**
 * The action holds one ticker change, which is passed on as it is, without a list around it.
 */
export const addTickerChanges$ = edit(Events.addTickerChanges, TICKER_CHANGES, (service, { items }) =>
  service.corporateEventsAddTickerChange(items),
);
/**
 * Deleting hands the service whole records, not just their ids.
 */
export const deleteDividends$ = edit(Events.deleteDividends, DIVIDENDS, (service, { items }) =>
  service.deleteDividends(items),
);
export const deleteSplits$ = edit(Events.deleteSplits, SPLITS, (service, { items }) =>
  service.deleteSplits(items),
);
export const deleteEarnings$ = edit(Events.deleteEarnings, EARNINGS, (service, { items }) =>
  service.deleteEarnings(items),
);
export const deleteTickerChanges$ = edit(Events.deleteTickerChanges, TICKER_CHANGES, (service, { items }) =>
  service.deleteTickerChanges(items),
);

/** Dates and countries on the chips are written in the app's language. */
export const translateChips$ = createEffect(
  () => {
    const translations = inject(TranslateService);
    const countries = inject(COUNTRIES);
    // Read only after the texts have arrived, so chips added or removed during the wait are taken
    // as they then are.
    const chips = inject(Store).selectSignal(selectCorpEventsFilter);
    const [fromKey, toKey] = ['utils.from-dateformat', 'utils.to-dateformat'] as const;
    return inject(Actions).pipe(
      ofType(updateCurrentLocale),
      // waits for the texts of the new language
      switchMap(() => translations.get([fromKey, toKey])),
      map((texts: Readonly<Record<string, string>>) => {
        const words = { from: texts[fromKey] ?? '', to: texts[toKey] ?? '' };
        return [...(chips()?.values() ?? [])].flatMap((chip) => {
          // Only countries and dates picked in the calendar are written anew; other chips keep
          // their text.
          let { text } = chip;
          if (chip.type === CorporateEventFilterKind.COUNTRY) {
            // A country without a name in the table keeps the text it had.
            text = countries.getCountryName(chip.code) ?? text;
          } else if (
            chip.type === CorporateEventFilterKind.DATE &&
            chip.dates.type === CorporateEventPeriod.OTHER
          ) {
            text = rangeText(chip.dates.range, words);
          }
          // Chips whose text stays the same are left out, and the filter below stops an empty
          // change. That matters because the filter action makes the reducer drop the loaded list,
          // even if no text differs.
          return text === chip.text ? [] : { ...chip, text };
        });
      }),
      filter((changed) => changed.length > 0),
      map((filters) => Events.updateCorporateEventsFilter({ action: 'upsert', filters })),
    );
  },
  { functional: true },
);
