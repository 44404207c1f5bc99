import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { distinctUntilChanged, filter, map, switchMap, tap } from 'rxjs';
import { ProfileApi } from '@core/rest/apis';
import { OpenapiNotifications } from '@core/rest/openapi-notifications';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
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

export const verification2FaLoad$ = commandEffect(openApiAuthenticated, {
  order: 'newest',
  call: () => {
    const profile = inject(ProfileApi);
    const chat = inject(CHAT_WIDGET);
    return () =>
      profile.getInfo().pipe(
        unwrapRestResponse(),
        tap(({ jurisdiction }) => chat.setJurisdiction(jurisdiction ?? '')),
      );
  },
  answer: (payload) => setPersonalInfo({ payload }),
  reportsFailure: true,
});

export const verificationStepsLoad$ = commandEffect([loadVerificationSteps, openApiAuthenticated], {
  order: 'newest',
  call: () => {
    const profile = inject(ProfileApi);
    const areMissing = inject(Store)
      .select(selectVerificationSteps)
      .pipe(
        map((steps) => !steps?.size),
        // a client without any step is asked for once
        distinctUntilChanged(),
        filter(Boolean),
      );
    const load = () => profile.getVerifications().pipe(unwrapRestResponse());
    return (trigger) => {
      const isForced = trigger.type === openApiAuthenticated.type || trigger.forced;
      return isForced ? load() : areMissing.pipe(switchMap(load));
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
