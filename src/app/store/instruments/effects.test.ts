import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { of } from 'rxjs';
import { fill } from '@core/codec/record';
import { clientReady } from '@core/state/actions';
import { LOGGER } from '@core/tokens';
import { Instrument } from '@sdk/instruments/instrument';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { runtimeChecks } from '../runtime-checks';
import { addInstruments, sessionTradingEnded, sessionTradingStarted } from './actions';
import { reloadInstruments$ } from './effects';
import { instrumentsReducer } from './reducer';
import { selectInstrument } from './selectors';

it('learns after each login that a market has opened while the line was away', () => {
  const open = fill(Instrument, { symbol: 'TSLA.nq', isTradingHours: true });
  const instrumentSearch = vi.fn(() => of({ instruments: [open] }));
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
  store.dispatch(login);
  expect(instrumentSearch).not.toHaveBeenCalled();

  const closed = fill(Instrument, { symbol: 'TSLA.nq', isTradingHours: false });
  store.dispatch(addInstruments({ instruments: [closed] }));
  store.dispatch(login);
  expect(instrumentSearch).toHaveBeenCalledExactlyOnceWith({ symbols: ['TSLA.nq'] });
  expect(store.selectSignal(selectInstrument({ symbol: 'TSLA.nq' }))()?.isTradingHours).toBe(true);
});

it('forgets the time of a change with that change, and keeps that of the next one', () => {
  const [open, closed] = [true, false].map((isTradingHours, i) =>
    fill(Instrument, { symbol: `${i}`, isTradingHours, nextIsTradingHoursStateChange: 5000 }),
  );
  const known = instrumentsReducer(undefined, addInstruments({ instruments: [open!, closed!] }));
  const after = (action: Parameters<typeof instrumentsReducer>[1]) =>
    [...instrumentsReducer(known, action).instruments.values()].map((one) => [
      one.isTradingHours,
      one.nextIsTradingHoursStateChange,
    ]);
  const symbols = ['0', '1', 'unknown'];
  expect(after(sessionTradingStarted({ symbols }))).toEqual([
    [true, 5000],
    [true, null],
  ]);
  expect(after(sessionTradingEnded({ symbols }))).toEqual([
    [false, null],
    [false, 5000],
  ]);
});
