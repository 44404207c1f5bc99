import { Injector, inject } from '@angular/core';
import { createEffect } from '@ngrx/effects';
import { type Observable, tap } from 'rxjs';
import type { ToastData } from './toast-data';
import { ToastService } from './toast.service';

/** Milliseconds. A line that breaks takes along several requests at once, and one toast tells of them all. */
export const SAME_MISHAP = 300;

/** An effect that shows each of the `toasts`, whichever screen is open. They may inject. */
export const toastEffect = (toasts: () => Observable<ToastData>) =>
  createEffect(
    () => {
      const injector = inject(Injector);
      return toasts().pipe(
        tap((payload) => {
          // the toasts join the page with the first of them; only an outcome waits for its tap
          injector.get(ToastService).showMessage({ payload, isOutcome: !!payload.sticky });
        }),
      );
    },
    { functional: true, dispatch: false },
  );
