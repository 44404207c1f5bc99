/*
 * Runs the real search effects and reducer in a store, with a stubbed instrument service, and
 * checks the resulting state and the requests made. Each search request adds a subject to
 * `answers`, so a test decides when the request of a given index answers, ends empty or stays
 * silent. The subjects are made anew for each test, while the service object is shared by all of
 * them, so its recorded calls are cleared and its spies taken off.
 */
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { EMPTY, NEVER, type Observable, Subject, defer, of, throwError } from 'rxjs';
import { fill } from '@core/codec/record';
import { SubscriptionService } from '@core/network/subscription.service';
import { clientReady, sessionIdentityUpdate } from '@core/state/actions';
import { sessionReducer } from '@core/state/reducers';
import { LOGGER } from '@core/tokens';
import { InstrumentBrief } from '@sdk/instruments/instrument';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { InstrumentBriefList } from '@sdk/instruments/search';
import { provideAnswers } from '@sdk/test-answers';
import { runtimeChecks } from '../runtime-checks';
import * as Search from './actions';
import * as SearchEffects from './effects';
import { instrumentSearchReducer } from './reducer';
import { selectInstrumentSearchState } from './selectors';

/**
 * Symbols are numbered from `from`: a count of 2 from 50 gives I50 and I51.
 */
const instruments = (count: number, from = 0) =>
  Array.from({ length: count }, (_, i) => fill(InstrumentBrief, { symbol: `I${from + i}` }));
const page = (count: number, from = 0) =>
  fill(InstrumentBriefList, { instruments: instruments(count, from) });

describe('the search for instruments', () => {
  let store: Store;
  let answers: Subject<InstrumentBriefList>[];
  const service = {
    instrumentSearchDefault: (): Observable<unknown> => EMPTY,
    // Reads the variable when called, and so returns the subject made for the current test.
    onInstrumentTouched: () => touched,
    instrumentSearchShort: vi.fn(() => {
      const answer = new Subject<InstrumentBriefList>();
      answers.push(answer);
      return answer;
    }),
    instrumentsListTouched: (): Observable<unknown> => EMPTY,
    instrumentsTouch: vi.fn(() => NEVER),
  };
  let touched: Subject<InstrumentBrief>;
  const state = () => store.selectSignal(selectInstrumentSearchState)();

  beforeEach(() => {
    answers = [];
    touched = new Subject();
    // Forgets the calls but keeps the implementations, so requests go on filling `answers`.
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideStore(
          { session: sessionReducer, instrumentSearchState: instrumentSearchReducer },
          { runtimeChecks },
        ),
        provideEffects(SearchEffects),
        provideAnswers(InstrumentService, service),
        { provide: SubscriptionService, useValue: { keepSubscribed: () => {} } },
        { provide: LOGGER, useValue: { error: () => undefined } },
      ],
    });
    // The first `inject` sets up the providers and starts the effects, so `answers` and `touched`
    // must have been assigned by now.
    store = TestBed.inject(Store);
  });

  it('appends pages until one is short', () => {
    store.dispatch(Search.searchInstruments({ searchCriteria: 'a' }));
    // Fifty instruments make a full page, after which more may follow; the 49 below make a short
    // one. The last `searchMore` therefore asks nothing, which leaves two requests and 50 + 49 =
    // 99 results.
    answers[0]!.next(page(50));
    store.dispatch(Search.searchMore());
    answers[1]!.next(page(49, 50));
    answers[1]!.complete();
    store.dispatch(Search.searchMore());
    expect(service.instrumentSearchShort).toHaveBeenCalledTimes(2);
    expect(service.instrumentSearchShort).toHaveBeenLastCalledWith(expect.objectContaining({ skip: 50 }));
    expect(state().results).toHaveLength(99);
  });

  it.each([
    ['another search', Search.searchInstruments({ searchCriteria: 'b' })],
    ['another filter', Search.clearSearchFilter()],
    ['the end of the search', Search.clearSearch()],
  ])('forgets the page that it waits for on %s', (_, action) => {
    store.dispatch(Search.searchInstruments({ searchCriteria: 'a' }));
    answers[0]!.next(page(50));
    store.dispatch(Search.searchMore());
    store.dispatch(action);
    // Taken after the action, which may itself change the state: only the late answers must leave
    // it alone.
    const before = state();
    answers[0]!.next(page(1));
    answers[1]!.next(page(50, 50));
    // Compares by identity, so even an equal copy of the state would fail.
    expect(state()).toBe(before);
  });

  it('is no longer in progress once a filter has abandoned it', () => {
    store.dispatch(Search.searchInstruments({ searchCriteria: 'a' }));
    store.dispatch(Search.clearSearchFilter());
    expect(state().inProgress).toBe(false);
  });

  it('asks again after a login for a page that was lost with the connection', () => {
    store.dispatch(Search.searchInstruments({ searchCriteria: 'a' }));
    // Completing without a value stands for an answer lost with the connection. The login then
    // repeats the request, as `answers[1]`.
    answers[0]!.complete();
    store.dispatch(clientReady({ isGuest: true, login: '', hostname: '' }));
    answers[1]!.next(page(50));
    expect(state()).toMatchObject({ inProgress: false, resultsBottomed: false });
    store.dispatch(Search.searchMore());
    answers[2]!.complete();
    // The lost page is the second one here, so its repetition adds to the 50 results instead of
    // replacing them: 50 + 2 = 52.
    store.dispatch(clientReady({ isGuest: true, login: '', hostname: '' }));
    answers[3]!.next(page(2, 50));
    expect(state().results).toHaveLength(52);
    // Nothing is awaited any more, so this login must not add a fifth request.
    store.dispatch(clientReady({ isGuest: true, login: '', hostname: '' }));
    expect(answers).toHaveLength(4);
  });

  it('goes on after a failure', () => {
    // Stands in for one call only and adds no subject, which is why the second search is answered
    // through `answers[0]`. The error comes synchronously, so the state can be checked right after
    // the dispatch.
    service.instrumentSearchShort.mockReturnValueOnce(throwError(() => new Error('refused')) as never);
    store.dispatch(Search.searchInstruments({ searchCriteria: 'a' }));
    expect(state()).toMatchObject({ isError: true, inProgress: false });
    store.dispatch(Search.searchInstruments({ searchCriteria: 'a' }));
    answers[0]!.next(page(3));
    expect(state()).toMatchObject({ isError: false, resultsBottomed: true });
  });

  it('has its first lists after a second request when one was refused', () => {
    // Has to precede the dispatch, so that the wait before the second request runs on the fake
    // clock.
    vi.useFakeTimers();
    onTestFinished(() => {
      vi.useRealTimers();
      // The spies sit on the shared service and would otherwise answer in later tests too.
      vi.restoreAllMocks();
    });
    const refusedOnce = (answer: unknown) => {
      const answers = [throwError(() => new Error('refused')), of(answer)];
      // `defer` takes the next answer at each subscription, so it doesn't matter whether the
      // effect subscribes again or calls the method again: the first attempt fails and the second
      // succeeds. A third would find no answer left.
      return vi.fn(() => defer(() => answers.shift()!));
    };
    const [margin, viewed] = [instruments(2), instruments(3)];
    vi.spyOn(service, 'instrumentSearchDefault').mockImplementation(
      refusedOnce({ cashInstruments: null, marginInstruments: margin }),
    );
    vi.spyOn(service, 'instrumentsListTouched').mockImplementation(refusedOnce({ instruments: viewed }));
    store.dispatch(clientReady({ isGuest: false, login: 'a', hostname: '' }));
    expect(state().popularSearchResults).toBeUndefined();
    vi.advanceTimersByTime(5000);
    expect(state()).toMatchObject({ popularSearchResults: { margin }, userHistorySearchResults: viewed });
  });

  it('keeps the twenty instruments that were viewed last', () => {
    store.dispatch(Search.addSearchHistory({ results: instruments(20) }));
    // I5 is in the list already, so it moves to the front and the length stays 20.
    touched.next(instruments(1, 5)[0]!);
    expect(state().userHistorySearchResults).toHaveLength(20);
    touched.next(instruments(1, 50)[0]!);
    const symbols = state().userHistorySearchResults!.map(({ symbol }) => symbol);
    // I50 is new and pushes out the last one, I19. The order is then I50, I5, I0 and so on up to
    // I18.
    expect([symbols.length, symbols[0], symbols[1], symbols.at(-1)]).toEqual([20, 'I50', 'I5', 'I18']);
  });

  it('keeps no list for a guest', () => {
    // The identity is set before `clientReady`, so the session already tells whether this is a
    // guest when the effects react.
    const login = (isGuest: boolean) => {
      const identityInfo = { login: '', isGuest, shouldShowGuest: true, isLK2: false };
      store.dispatch(sessionIdentityUpdate({ identityInfo }));
      store.dispatch(clientReady({ isGuest, login: '', hostname: '' }));
      store.dispatch(Search.appendSearchHistory({ symbol: 'I1' }));
    };
    // Gives the guest's login a list to remove; without it the check for undefined would prove
    // nothing.
    store.dispatch(Search.addSearchHistory({ results: instruments(2) }));
    login(true);
    expect(state().userHistorySearchResults).toBeUndefined();
    // Must stand before the second login, since calls add up within a test.
    expect(service.instrumentsTouch).not.toHaveBeenCalled();
    login(false);
    expect(service.instrumentsTouch).toHaveBeenCalledWith({ symbol: 'I1' });
  });
});
