import { inject } from '@angular/core';
import { Actions, ofType } from '@ngrx/effects';
import { TranslateService } from '@ngx-translate/core';
import { filter, map, throttleTime } from 'rxjs';
import { appError } from '@core/state/actions';
import { isMissingPart } from '@store/errors/app-error-handler';
import { SAME_MISHAP, toastEffect } from '@ui/toast/toast-effect';

/** What the client has tapped can't be loaded, and the page has been loaded anew for it already. */
export const missingPart$ = toastEffect(() => {
  const texts = inject(TranslateService);
  return inject(Actions).pipe(
    ofType(appError),
    filter(({ error }) => isMissingPart(error)),
    throttleTime(SAME_MISHAP),
    map(() => ({
      severity: 'error',
      summary: texts.instant('components.main.unxpectedErr.main'),
      detail: texts.instant('components.main.unxpectedErr.secondary'),
    })),
  );
});
