import { Injector, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { TranslateService } from '@ngx-translate/core';
import { tap, throttleTime } from 'rxjs';
import { watchlistNotSaved } from '@store/watchlists/actions';
import { ToastService } from '@ui/toast/toast.service';

/** Milliseconds. A line that breaks takes along several changes at once. */
const SAME_MISHAP = 300;

export const notSaved$ = createEffect(
  () => {
    const injector = inject(Injector);
    const texts = inject(TranslateService);
    return inject(Actions).pipe(
      ofType(watchlistNotSaved),
      throttleTime(SAME_MISHAP),
      tap(() =>
        injector.get(ToastService).showMessage({
          payload: {
            severity: 'error',
            summary: texts.instant('watchlist.not-saved.title'),
            detail: texts.instant('watchlist.not-saved.text'),
          },
        }),
      ),
    );
  },
  { functional: true, dispatch: false },
);
