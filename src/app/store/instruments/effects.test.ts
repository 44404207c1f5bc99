/*
 * Checks the instrument effects against a faked search: the reload at login and the choice of the
 * active instrument. The last test calls the reducer alone, for the change of trading hours.
 * Subjects play the slow answers, so that another action can come between a request and its
 * answer.
 */
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { type Observable, of, Subject } from 'rxjs';
import { fill } from '@core/codec/record';
import { clientReady, updateActiveInstrument } from '@core/state/actions';
import { commonReducer } from '@core/state/reducers';
import { selectActiveInstrument } from '@core/state/selectors';
import { LOGGER } from '@core/tokens';
import { Instrument } from '@sdk/instruments/instrument';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { runtimeChecks } from '../runtime-checks';
import { addInstruments, loadWidgetInstruments, sessionTradingEnded, sessionTradingStarted } from './actions';
import { loadWidgetInstrument$, reloadInstruments$ } from './effects';
import { instrumentsReducer } from './reducer';
import { selectInstrument } from './selectors';

it('learns after each login that a market has opened while the line was away', () => {
  const open = fill(Instrument, { symbol: 'TSLA.nq', isTradingHours: true });
  const instrumentSearch = vi.fn((): Observable<unknown> => of({ instruments: [open] }));
  TestBed.configureTestingModule({
    providers: [
      provideStore({ instruments: instrumentsReducer }, { runtimeChecks }),
      provideEffects({ reloadInstruments$ }),
      { provide: InstrumentService, useValue: { instrumentSearch } },
      { provide: LOGGER, useValue: { error: vi.fn() } },
    ],
  });
  const store = TestBed.inject(Store);
  const login = clientReady({ isGuest: false, login: 'anna', hostname: 'app' });
  // The store is still empty, so this login has nothing to reload.
  store.dispatch(login);
  expect(instrumentSearch).not.toHaveBeenCalled();

  const closed = fill(Instrument, { symbol: 'TSLA.nq', isTradingHours: false });
  store.dispatch(addInstruments({ instruments: [closed] }));
  store.dispatch(login);
  // The search is asked for just the symbols held, and its answer replaces the closed instrument.
  expect(instrumentSearch).toHaveBeenCalledExactlyOnceWith({ symbols: ['TSLA.nq'] });
  const isOpen = () => store.selectSignal(selectInstrument({ symbol: 'TSLA.nq' }))()?.isTradingHours;
  expect(isOpen()).toBe(true);

  // Gives no answer until `next` is called, which leaves room for the end of trading in between.
  const late = new Subject<{ instruments: Instrument[] }>();
  instrumentSearch.mockReturnValue(late);
  store.dispatch(login);
  store.dispatch(sessionTradingEnded({ symbols: ['TSLA.nq'] }));
  // The answer still says open, but the store has replaced the instrument since the request, so
  // the effect must drop what comes late.
  late.next({ instruments: [open] });
  expect(isOpen()).toBe(false);
});

it('makes an instrument that was asked for the active one, unless another has been picked since', () => {
  // Filled when the search is called, so `answer` works only after the request for that symbol has
  // been dispatched.
  const answers: Record<string, Subject<unknown>> = {};
  const instrumentSearch = ({ symbols: [symbol] }: { symbols: string[] }) =>
    (answers[symbol!] = new Subject());
  TestBed.configureTestingModule({
    providers: [
      provideStore({ instruments: instrumentsReducer, common: commonReducer }, { runtimeChecks }),
      provideEffects({ loadWidgetInstrument$ }),
      { provide: InstrumentService, useValue: { instrumentSearch } },
      { provide: LOGGER, useValue: { error: vi.fn() } },
    ],
  });
  const store = TestBed.inject(Store);
  // The symbol matches exactly and has a feed, which is what the effect needs to make it active.
  const answer = (symbol: string) =>
    answers[symbol]!.next({ instruments: [fill(Instrument, { symbol, feedIds: [1] })] });
  const active = store.selectSignal(selectActiveInstrument);

  store.dispatch(loadWidgetInstruments({ symbol: 'TSLA' }));
  answer('TSLA');
  expect(active()).toEqual({ symbol: 'TSLA', feedId: 1 });
  store.dispatch(loadWidgetInstruments({ symbol: 'GOLD' }));
  // Picking EURUSD ends the wait for GOLD, whose answer must then change nothing.
  store.dispatch(updateActiveInstrument({ instrumentFeed: { symbol: 'EURUSD', feedId: 2 } }));
  answer('GOLD');
  expect(active()).toEqual({ symbol: 'EURUSD', feedId: 2 });
});

it('forgets the time of a change with that change, and keeps that of the next one', () => {
  // Symbol `0` is open and `1` is closed, and both expect a change at 5000.
  const [open, closed] = [true, false].map((isTradingHours, i) =>
    fill(Instrument, { symbol: `${i}`, isTradingHours, nextIsTradingHoursStateChange: 5000 }),
  );
  const known = instrumentsReducer(undefined, addInstruments({ instruments: [open!, closed!] }));
  // Both actions start from the same `known` state, so the second doesn't see the result of the
  // first.
  const after = (action: Parameters<typeof instrumentsReducer>[1]) =>
    [...instrumentsReducer(known, action).instruments.values()].map((one) => [
      one.isTradingHours,
      one.nextIsTradingHoursStateChange,
    ]);
  // A symbol that isn't held must be passed over, not added: the results below have two entries.
  const symbols = ['0', '1', 'unknown'];
  // `0` was open already, so its 5000 still lies ahead and stays. `1` opens now, and its time is
  // dropped because that change has just happened.
  expect(after(sessionTradingStarted({ symbols }))).toEqual([
    [true, 5000],
    [true, null],
  ]);
  // The other way round: `0` closes and loses its time, while `1` was closed and keeps it.
  expect(after(sessionTradingEnded({ symbols }))).toEqual([
    [false, null],
    [false, 5000],
  ]);
});
