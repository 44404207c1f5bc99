/*
 * Provides the verification dialogs, the SMS factor and the TOTP generator as thin wrappers whose
 * real services are imported on demand. Each wrapper hands its call to a function made by one
 * helper, which loads the class on subscription, takes the service from the injector and passes on
 * its answers.
 */
import { ErrorHandler, Injector, type Provider, type Type, inject } from '@angular/core';
import { type Observable, defer, switchMap } from 'rxjs';
import { reportFailure } from '@core/errors/end-on-failure';
import { SMS_FACTOR } from '@shell/http/second-factor.interceptor';
import {
  TOTP_GENERATOR,
  type TotpGenerator,
  VERIFICATION_DIALOGS,
  type VerificationDialogs,
} from '@shell/session/second-factors';

/** Calls a service whose code is fetched only then. */
function lazily<Service>(load: () => Promise<Type<Service>>) {
  // Both are injected right away, because the returned function is called later, outside the
  // injection context.
  const injector = inject(Injector);
  const errors = inject(ErrorHandler);
  // `defer` starts the import on subscription, not when the wrapper is called. `reportFailure`
  // stands before `switchMap`, so it sees a failed load but not the errors of the service's own
  // call.
  return <Answer>(call: (service: Service) => Observable<Answer>) =>
    defer(load).pipe(
      reportFailure(errors),
      switchMap((service) => call(injector.get(service))),
    );
}

const loadDialogs = async () =>
  (await import('./two-step/verification-modal.service')).VerificationModalService;
const loadChecks = async () =>
  (await import('./two-step/two-step-verification.service')).TwoStepVerificationService;

/** The session asks for these at the start, and few logins need any of them. */
export const provideSecondFactors = (): Provider[] => [
  {
    provide: VERIFICATION_DIALOGS,
    // Angular calls the factory without arguments, so the default value is evaluated at that
    // moment, while `inject` works.
    useFactory: (open = lazily(loadDialogs)): VerificationDialogs => ({
      showSMS: (props) => open((dialogs) => dialogs.showSMS({ props })),
      showEquipment: (props) => open((dialogs) => dialogs.showEquipment({ props })),
      showTOTP: (props) => open((dialogs) => dialogs.showTOTP({ props })),
      showJurisdictions: (props) => open((dialogs) => dialogs.showJurisdictions({ props })),
    }),
  },
  {
    provide: SMS_FACTOR,
    // What is provided here is itself a function. `open` has to be made outside it, since `inject`
    // would fail by the time it is called.
    useFactory: () => {
      const open = lazily(loadDialogs);
      return () => open((dialogs) => dialogs.showSmsFactor());
    },
  },
  {
    provide: TOTP_GENERATOR,
    useFactory: (ask = lazily(loadChecks)): TotpGenerator => ({
      canGenerateTOTP: (login) => ask((checks) => checks.canGenerateTOTP(login)),
      generateAndVerifyTOTP: (deviceId, login) =>
        ask((checks) => checks.generateAndVerifyTOTP(deviceId, login)),
    }),
  },
];
