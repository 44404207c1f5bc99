/*
 * Checks that slices and effects which load late catch up with what was dispatched before them.
 * The listeners `a` and `b` write what they hear into the shared `heard`, and `answer` is
 * registered between them to dispatch an action in the middle of the replay. Afterwards an error
 * in both listeners must leave them listening.
 */
import { ErrorHandler, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Actions, createEffect, ofType, provideEffects } from '@ngrx/effects';
import { Store, createAction, createFeatureSelector, createReducer, on, provideStore } from '@ngrx/store';
import { map, tap } from 'rxjs';
import { LOGGER } from '@core/tokens';
import { provideEffectsErrorPolicy } from './effects-error-policy';
import { LOAD_EFFECTS, LOAD_SLICES, LateEffects } from './late-effects';
import { runtimeChecks } from './runtime-checks';

const asked = createAction('[test] asked');
const answered = createAction('[test] answered');
const broken = createAction('[test] broken');

describe('LateEffects', () => {
  const heard: string[] = [];
  const errors: unknown[] = [];
  // Notes the action before it throws on `broken`, so the record has the failing one too. The
  // prefix keeps out the store's own actions.
  const listen = (name: string) =>
    createEffect(
      () =>
        inject(Actions).pipe(
          tap(({ type }) => {
            if (type.startsWith('[test]')) heard.push(`${name} ${type}`);
            if (type === broken.type) throw new Error(name);
          }),
        ),
      { functional: true, dispatch: false },
    );
  const answer = createEffect(() => inject(Actions).pipe(ofType(asked), map(answered)), { functional: true });
  const count = createReducer(
    0,
    on(asked, answered, (sum) => sum + 1),
  );

  it('are told of all that came before them, once, also of what the first of them answer', async () => {
    TestBed.configureTestingModule({
      providers: [
        provideStore({}, { runtimeChecks }),
        provideEffects(),
        provideEffectsErrorPolicy(),
        { provide: LOGGER, useValue: {} },
        { provide: ErrorHandler, useValue: { handleError: (error: unknown) => errors.push(error) } },
        { provide: LOAD_SLICES, useValue: async () => ({ count }) },
        { provide: LOAD_EFFECTS, useValue: async () => [{ a: listen('a'), answer, b: listen('b') }] },
      ],
    });
    const effects = TestBed.inject(LateEffects);
    const store = TestBed.inject(Store);
    store.dispatch(asked());
    await effects.start();
    // `a` has `asked` from the replay and `answered` live, being subscribed when `answer`
    // dispatched it. `b` has both from the replay, because the recorder was still running.
    expect(heard).toEqual(['a [test] asked', 'a [test] answered', 'b [test] asked', 'b [test] answered']);
    // The slice starts from 1 for the recorded `asked`, and counts `answered` live.
    expect(store.selectSignal(createFeatureSelector('count'))()).toBe(2);

    heard.length = 0;
    store.dispatch(broken());
    // Both listeners are subscribed again after their errors. The recorded actions are gone by
    // then, so nothing old is heard twice.
    store.dispatch(answered());
    expect(errors).toEqual([new Error('a'), new Error('b')]);
    expect(heard).toEqual(
      ['a', 'b'].map((name) => `${name} [test] broken`).concat('a [test] answered', 'b [test] answered'),
    );
  });
});
