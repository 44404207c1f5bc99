import { TestBed } from '@angular/core/testing';
import { Actions } from '@ngrx/effects';
import { type Action, createAction, props } from '@ngrx/store';
import { Subject, throwError, type Observable } from 'rxjs';
import { LOGGER } from '@core/tokens';
import { commandEffect } from './effects';

const load = createAction('[test] load', props<{ symbol: string }>());
const loaded = createAction('[test] loaded', props<{ symbol: string; price: number }>());
const failed = createAction('[test] failed', props<{ symbol: string }>());

describe('commandEffect', () => {
  const actions = new Subject<Action>();
  const errors: unknown[] = [];
  const run = (call: (symbol: string) => Observable<number>) => {
    TestBed.configureTestingModule({
      providers: [
        { provide: Actions, useValue: new Actions(actions) },
        { provide: LOGGER, useValue: { error: (text: unknown) => errors.push(text) } },
      ],
    });
    const effect = commandEffect(load, {
      order: 'newest',
      call: () => (trigger) => call(trigger.symbol),
      answer: (price, { symbol }) => loaded({ symbol, price }),
      failure: (_, { symbol }) => failed({ symbol }),
    });
    const seen: Action[] = [];
    TestBed.runInInjectionContext(effect).subscribe((action) => seen.push(action));
    return seen;
  };

  it('drops the answer that a newer trigger has overtaken, and goes on after a failure', () => {
    const answers: Record<string, Subject<number>> = { A: new Subject(), B: new Subject() };
    const seen = run((symbol) => answers[symbol] ?? throwError(() => new Error('no such symbol')));
    actions.next(load({ symbol: 'A' }));
    actions.next(load({ symbol: 'B' }));
    answers['A']!.next(1);
    answers['B']!.next(2);
    actions.next(load({ symbol: 'C' }));
    actions.next(load({ symbol: 'A' }));
    answers['A']!.next(3);
    expect(seen).toEqual([
      loaded({ symbol: 'B', price: 2 }),
      failed({ symbol: 'C' }),
      loaded({ symbol: 'A', price: 3 }),
    ]);
    expect(errors).toEqual(['no such symbol']);
  });
});
