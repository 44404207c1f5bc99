/*
 * Turns failed watchlist actions into error toasts. Two of them show fixed texts and are
 * throttled; the one for favourites words its detail after the error.
 */
import { inject } from '@angular/core';
import { Actions, ofType } from '@ngrx/effects';
import { TranslateService } from '@ngx-translate/core';
import { map, throttleTime } from 'rxjs';
import { favouriteNotSaved, watchlistGone, watchlistNotSaved } from '@store/watchlists/actions';
import { injectFailureWords } from '@ui/status/failure-words';
import { SAME_MISHAP, toastEffect } from '@ui/toast/toast-effect';

/**
 * The first action shows at once, and repeats within SAME_MISHAP are dropped. Each call has its
 * own throttle, so one kind doesn't silence the other.
 */
const notice = (creator: typeof watchlistGone | typeof watchlistNotSaved, key: string) =>
  toastEffect(() => {
    const texts = inject(TranslateService);
    return inject(Actions).pipe(
      ofType(creator),
      throttleTime(SAME_MISHAP),
      map(() => ({
        severity: 'error',
        summary: texts.instant(`${key}.title`),
        detail: texts.instant(`${key}.text`),
      })),
    );
  });

export const notSaved$ = notice(watchlistNotSaved, 'watchlist.not-saved');
export const gone$ = notice(watchlistGone, 'watchlist.gone');

/**
 * Not throttled: each failure gets a toast, since the errors may differ.
 */
export const favouriteNotSaved$ = toastEffect(() => {
  const texts = inject(TranslateService);
  const wordsOf = injectFailureWords();
  return inject(Actions).pipe(
    ofType(favouriteNotSaved),
    map(({ error }) => ({
      severity: 'error',
      summary: texts.instant('home.section.not-chosen'),
      detail: wordsOf(error),
    })),
  );
});
