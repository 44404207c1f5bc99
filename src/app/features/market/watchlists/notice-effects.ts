import { inject } from '@angular/core';
import { Actions, ofType } from '@ngrx/effects';
import { TranslateService } from '@ngx-translate/core';
import { map, throttleTime } from 'rxjs';
import { watchlistNotSaved } from '@store/watchlists/actions';
import { SAME_MISHAP, toastEffect } from '@ui/toast/toast-effect';

export const notSaved$ = toastEffect(() => {
  const texts = inject(TranslateService);
  return inject(Actions).pipe(
    ofType(watchlistNotSaved),
    throttleTime(SAME_MISHAP),
    map(() => ({
      severity: 'error',
      summary: texts.instant('watchlist.not-saved.title'),
      detail: texts.instant('watchlist.not-saved.text'),
    })),
  );
});
