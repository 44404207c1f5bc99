/*
 * Loads the personal info and the verification steps from the personal area when its connection is
 * authenticated, and passes notified changes of a step to the store. Both loads go through
 * `untilAnswered`, which repeats a request lost on the way and gives up when the client changes.
 * The steps can also be asked for by an action, which without `forced` waits until the store has
 * none.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import {
  EMPTY,
  type Observable,
  defer,
  distinctUntilChanged,
  filter,
  map,
  retry,
  switchMap,
  tap,
  throwError,
  timer,
} from 'rxjs';
import { AppService } from '@core/app.service';
import { ProfileApi } from '@core/rest/apis';
import { OpenapiNotifications } from '@core/rest/openapi-notifications';
import type { RestEnvelope } from '@core/rest/operations';
import { isOutcomeUnknown, unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { openApiAuthenticated } from '@core/state/actions';
import { CHAT_WIDGET, LOGGER } from '@core/tokens';
import { commandEffect, notificationEffect } from '../effects';
import {
  addVerificationSteps,
  loadVerificationSteps,
  setPersonalInfo,
  updateVerificationStepByNtf,
} from './actions';
import { selectVerificationSteps } from './selectors';

/** Seconds. */
const LONGEST_PAUSE = 30;

/**
 * Nothing but the client's login and the app's start ask for all this, and a phone often starts before its network
 * does. What the line has taken along is asked for again, as long as the same client is there.
 */
function untilAnswered() {
  // Uses `inject`, so it must be called while an effect is being set up, not when an action
  // arrives.
  const app = inject(AppService);
  return <Data>(ask: () => Observable<RestEnvelope<Data>>): Observable<Data> => {
    // Read anew for each load, then compared before every attempt and once more when the answer is
    // there. A change of client ends the load without a value or an error.
    const token = app.getOpenAPIToken();
    const isStillThere = () => app.getOpenAPIToken() === token;
    return defer(() => (isStillThere() ? ask() : EMPTY)).pipe(
      unwrapRestResponse(),
      retry({
        // Pauses of 2, 4, 8 and 16 seconds, then 30 each time, as 2 ** 5 = 32 is over the limit.
        // The number of attempts has no limit. Any other failure is final and goes on to the
        // caller.
        delay: (failure, count) =>
          isOutcomeUnknown(failure)
            ? timer(1000 * Math.min(2 ** count, LONGEST_PAUSE))
            : throwError(() => failure),
      }),
      filter(isStillThere),
    );
  };
}

export const verification2FaLoad$ = commandEffect(openApiAuthenticated, {
  order: 'newest',
  call: () => {
    const profile = inject(ProfileApi);
    const chat = inject(CHAT_WIDGET);
    const load = untilAnswered();
    // The chat hears of the jurisdiction with each answer, as an empty text if there is none.
    return () =>
      load(() => profile.getInfo()).pipe(tap(({ jurisdiction }) => chat.setJurisdiction(jurisdiction ?? '')));
  },
  answer: (payload) => setPersonalInfo({ payload }),
  reportsFailure: true,
});

export const verificationStepsLoad$ = commandEffect([loadVerificationSteps, openApiAuthenticated], {
  order: 'newest',
  call: () => {
    const profile = inject(ProfileApi);
    // True both before a load and after an empty answer, so that answer causes no second request.
    // Once steps have come and been cleared again, it emits anew, and a call still listening loads
    // them again.
    const areMissing = inject(Store)
      .select(selectVerificationSteps)
      .pipe(
        map((steps) => !steps?.size),
        // a client without any step is asked for once
        distinctUntilChanged(),
        filter(Boolean),
      );
    const load = untilAnswered();
    const steps = () => load(() => profile.getVerifications());
    return (trigger) => {
      // An authentication loads the steps even if some are held, since they may have changed
      // meanwhile.
      const isForced = trigger.type === openApiAuthenticated.type || trigger.forced;
      return isForced ? steps() : areMissing.pipe(switchMap(steps));
    };
  },
  answer: ({ verifications }) => addVerificationSteps({ items: verifications }),
  reportsFailure: true,
});

export const verificationStatusChanged$ = notificationEffect(
  () => {
    const logger = inject(LOGGER);
    return inject(OpenapiNotifications)
      .onVerificationControl()
      .pipe(tap(({ name, status }) => logger.debug(`Status changed ${name} ${status}`)));
  },
  (item) => updateVerificationStepByNtf({ item }),
);
