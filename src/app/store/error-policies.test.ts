import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { type Action, Store, createAction, provideStore } from '@ngrx/store';
import { throwError } from 'rxjs';
import { appError } from '@core/state/actions';
import { LOGGER } from '@core/tokens';
import { commandEffect } from './effects';
import { provideEffectsErrorPolicy } from './effects-error-policy';
import { provideReducerErrorPolicy } from './reducer-error-policy';

const count = createAction('[test] count');
const crash = createAction('[test] crash');
const load = createAction('[test] load');
const failure = new Error('broken');

function counted(state = 0, { type }: Action) {
  if (type === crash.type || type === appError.type) throw failure;
  return type === count.type ? state + 1 : state;
}
/**
 * `reportsFailure` makes the error leave the command and reach the effects' error policy. Without
 * it the error would only be logged and `reported` would stay empty.
 */
const load$ = commandEffect(load, {
  order: 'newest',
  call: () => () => throwError(() => failure),
  reportsFailure: true,
});

it.each([
  ['a reducer', crash],
  ['a command', load],
])('reports each failure of %s, and the store goes on', (_, failing) => {
  const reported: unknown[] = [];
  const handleError = (error: unknown) => {
    reported.push(error);
    TestBed.inject(Store).dispatch(appError({ error }));
  };
  TestBed.configureTestingModule({
    providers: [
      provideStore({ counted }),
      provideReducerErrorPolicy(),
      provideEffectsErrorPolicy(),
      provideEffects({ load$ }),
      { provide: LOGGER, useValue: { error: () => {} } },
      { provide: ErrorHandler, useValue: { handleError } },
    ],
  });
  const store = TestBed.inject<Store<{ counted: number }>>(Store);
  // The failing action comes twice because an effect that ended on the first failure would miss
  // the second. The last `count` shows that the reducer still works.
  for (const action of [count, failing, failing, count]) store.dispatch(action());
  expect(reported).toEqual([failure, failure]);
  // Both `count` actions have counted, and the failures in between have left the state as it was.
  expect(store.selectSignal((state) => state.counted)()).toBe(2);
});
