import { Injector, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { TranslateService } from '@ngx-translate/core';
import { groupBy, map, mergeMap, tap, throttleTime } from 'rxjs';
import { adviceFailed } from '@store/advice/actions';
import { ToastService } from '@ui/toast/toast.service';

/** Milliseconds. A line that breaks takes along several loads at once. */
const SAME_MISHAP = 300;

function noticeOf({ request, isLost }: ReturnType<typeof adviceFailed>) {
  const isChange = request === 'start' || request === 'close';
  return {
    title: `vexoadv.failed.${isChange ? `${request}.${isLost ? 'lost' : 'refused'}` : 'load'}`,
    text: `vexoadv.failed.${isLost ? (isChange ? 'unknown' : 'reloading') : 'refused'}`,
    // the client must not miss that his plan may not be what he takes it for
    sticky: isChange && (isLost || request === 'close'),
  };
}

export const adviceFailed$ = createEffect(
  () => {
    const injector = inject(Injector);
    const texts = inject(TranslateService);
    return inject(Actions).pipe(
      ofType(adviceFailed),
      map(noticeOf),
      groupBy(({ title }) => title),
      mergeMap((alike) => alike.pipe(throttleTime(SAME_MISHAP))),
      tap(({ title, text, sticky }) =>
        injector.get(ToastService).showMessage({
          payload: { severity: 'error', summary: texts.instant(title), detail: texts.instant(text), sticky },
        }),
      ),
    );
  },
  { functional: true, dispatch: false },
);
