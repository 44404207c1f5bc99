/*
 * Turns the outcome of advice requests into toasts. A failure becomes an error toast worded by the
 * kind of request and by whether its answer was lost or refused; a started plan is announced only
 * away from the finalize screen.
 */
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { Actions, ofType } from '@ngrx/effects';
import { TranslateService } from '@ngx-translate/core';
import { filter, groupBy, map, mergeMap, throttleTime } from 'rxjs';
import { adviceFailed, createInvestmentPlanSuccess } from '@store/advice/actions';
import { isChange } from '@store/advice/failure';
import { isAtFinalize } from '@store/advice/model';
import { SAME_MISHAP, toastEffect } from '@ui/toast/toast-effect';

/**
 * A lost 'close', being a change, gives the title vexoadv.failed.close.lost with the text
 * vexoadv.failed.unknown, and sticks. A refused load gives vexoadv.failed.load with
 * vexoadv.failed.refused, and does not.
 */
function noticeOf({ request, isLost }: ReturnType<typeof adviceFailed>) {
  const changes = isChange(request);
  return {
    title: `vexoadv.failed.${changes ? `${request}.${isLost ? 'lost' : 'refused'}` : 'load'}`,
    text: `vexoadv.failed.${isLost ? (changes ? 'unknown' : 'reloading') : 'refused'}`,
    // the client must not miss that his plan may not be what he takes it for
    sticky: changes && (isLost || request === 'close'),
  };
}

/** He has left the screen that would have led him on. */
export const planStarted$ = toastEffect(() => {
  const texts = inject(TranslateService);
  const router = inject(Router);
  return inject(Actions).pipe(
    ofType(createInvestmentPlanSuccess),
    filter(() => !isAtFinalize(router.url)),
    map(() => ({ severity: 'success', summary: texts.instant('vexoadv.started') })),
  );
});

/**
 * Throttling runs per title: several failed loads within SAME_MISHAP show one toast, worded by the
 * first, while a refused change still gets its own.
 */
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
