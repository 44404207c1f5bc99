import { type Selector, select } from '@ngrx/store';
import { type Observable, filter, take } from 'rxjs';

/** The first value that is there. It goes on the store itself: store.pipe(selectOnce(selectIdentity)). */
export const selectOnce =
  <State, Value>(selector: Selector<State, Value>) =>
  (store: Observable<State>): Observable<NonNullable<Value>> =>
    store.pipe(
      select(selector),
      filter((value) => value !== null && value !== undefined),
      take(1),
    );
