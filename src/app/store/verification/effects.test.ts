/*
 * Checks with fake timers that the personal info is asked for again after a lost connection, and
 * that neither a repeat nor a late answer outlives the client it was meant for. The client is
 * known only by the token, which the test swaps between the steps.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store, provideStore } from '@ngrx/store';
import { type Observable, Subject, of, throwError } from 'rxjs';
import { AppService } from '@core/app.service';
import { ProfileApi } from '@core/rest/apis';
import { openApiAuthenticated } from '@core/state/actions';
import { CHAT_WIDGET, LOGGER } from '@core/tokens';
import { runtimeChecks } from '../runtime-checks';
import { verification2FaLoad$ } from './effects';
import { verificationReducer } from './reducer';
import { selectPersonalInfo } from './selectors';

afterEach(() => void vi.useRealTimers());

it('asks and hears of a member until another one is there, also when the line has taken the answer along', () => {
  vi.useFakeTimers();
  let token = 'anna';
  // Status 0 stands for a request that got no answer, the kind of failure that is repeated.
  const lost = throwError(() => new HttpErrorResponse({ status: 0 }));
  const getInfo = vi.fn((): Observable<unknown> => lost);
  TestBed.configureTestingModule({
    providers: [
      provideStore({ verificationState: verificationReducer }, { runtimeChecks }),
      provideEffects({ verification2FaLoad$ }),
      { provide: ProfileApi, useValue: { getInfo } },
      { provide: AppService, useValue: { getOpenAPIToken: () => token } },
      { provide: CHAT_WIDGET, useValue: { setJurisdiction: vi.fn() } },
      { provide: LOGGER, useValue: { error: vi.fn() } },
    ],
  });
  const store = TestBed.inject(Store);
  const person = store.selectSignal(selectPersonalInfo);
  store.dispatch(openApiAuthenticated());
  vi.advanceTimersByTime(10_000);
  // Asked at 0, 2 and 6 seconds; the next pause is 8, so the fourth request at 14 falls into the
  // following stretch.
  expect(getInfo).toHaveBeenCalledTimes(3);
  getInfo.mockReturnValue(of({ code: 'ok', data: { first_name: 'Anna' } }));
  vi.advanceTimersByTime(10_000);
  expect(person()?.first_name).toBe('Anna');

  getInfo.mockClear().mockReturnValue(lost);
  store.dispatch(openApiAuthenticated());
  token = 'boris';
  vi.advanceTimersByTime(60_000);
  // The one request went out under the old token. When its pause ends, the token differs and
  // nothing more is asked.
  expect(getInfo).toHaveBeenCalledOnce();

  const late = new Subject();
  getInfo.mockReturnValue(late);
  store.dispatch(openApiAuthenticated());
  token = '';
  late.next({ code: 'ok', data: { first_name: 'Boris' } });
  // The answer came after the token had gone, so it is dropped.
  expect(person()?.first_name).toBe('Anna');
});
