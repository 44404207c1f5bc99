import { inject } from '@angular/core';
import { Actions, ofType } from '@ngrx/effects';
import { TranslateService } from '@ngx-translate/core';
import { groupBy, map, mergeMap, throttleTime } from 'rxjs';
import { adviceFailed } from '@store/advice/actions';
import { SAME_MISHAP, toastEffect } from '@ui/toast/toast-effect';

function noticeOf({ request, isLost }: ReturnType<typeof adviceFailed>) {
  const isChange = request === 'start' || request === 'close';
  return {
    title: `vexoadv.failed.${isChange ? `${request}.${isLost ? 'lost' : 'refused'}` : 'load'}`,
    text: `vexoadv.failed.${isLost ? (isChange ? 'unknown' : 'reloading') : 'refused'}`,
    // the client must not miss that his plan may not be what he takes it for
    sticky: isChange && (isLost || request === 'close'),
  };
}

export const adviceFailed$ = toastEffect(() => {
  const texts = inject(TranslateService);
  return inject(Actions).pipe(
    ofType(adviceFailed),
    map(noticeOf),
    groupBy(({ title }) => title),
    mergeMap((alike) => alike.pipe(throttleTime(SAME_MISHAP))),
    map(({ title, text, sticky }) => ({
      severity: 'error',
      summary: texts.instant(title),
      detail: texts.instant(text),
      sticky,
    })),
  );
});
