import { type Signal, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { map, startWith, switchMap, timer } from 'rxjs';

/** Milliseconds within which a second tap belongs to the first. */
export const DOUBLE_TAP = 500;

/**
 * For a button that lies where there was another one just before: a double tap on that must not press this one too.
 * Gives false at first, and again after each change of what is `shown`.
 */
export const injectSettled = (shown: Signal<unknown> = signal(null)): Signal<boolean> =>
  toSignal(
    toObservable(shown).pipe(
      switchMap(() =>
        timer(DOUBLE_TAP).pipe(
          map(() => true),
          startWith(false),
        ),
      ),
    ),
    { initialValue: false },
  );
