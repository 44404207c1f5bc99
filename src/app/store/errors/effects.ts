/*
 * Sends each `appError` to the server as admin feedback, together with the current account, the
 * login and details of the build and browser. The services are injected once, when the effect
 * starts; account and identity are read from the store anew for each error. Nothing is dispatched,
 * and a report that cannot be sent is dropped.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { EMPTY, catchError, defer, mergeMap, withLatestFrom } from 'rxjs';
import { describeError } from '@core/errors/command-error';
import { appError } from '@core/state/actions';
import { selectIdentity } from '@core/state/selectors';
import type { IdentityInfo } from '@core/state/state';
import { APP_ENVIRONMENT } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { CoreService } from '@sdk/core/core-service';
import { injectCommands } from '@sdk/inject-commands';
import { selectCurrentAccount } from '../accounts/selectors';

/** Tells the trading server what went wrong, as well as that goes. */
export const reportError$ = createEffect(
  () => {
    const { buildNumber, appName } = inject(APP_ENVIRONMENT);
    const { userAgent } = inject(WindowRef).NativeWindow.navigator;
    const core = injectCommands(CoreService);
    const store = inject(Store);
    return inject(Actions).pipe(
      ofType(appError),
      withLatestFrom(store.select(selectCurrentAccount), store.select(selectIdentity)),
      mergeMap(([{ error }, account, identity]) => {
        const { name, message, stack } = describeError(error);
        // `defer` turns an exception thrown while building or sending the request into a stream
        // error, so the `catchError` behind it covers that too. If a failed report got past it,
        // the error policy would hand it to the error handler, which dispatches `appError` again,
        // and the report would cause the next one.
        return defer(() =>
          core.sendAdminFeedback({
            message: [
              `errorMessage: ${message}`,
              `stacktrace: ${stack}`,
              `userAgent: ${userAgent}`,
              `accountId: ${account?.id ?? null}`,
            ].join(',, '),
            title: name,
            buildNumber: String(buildNumber),
            login: reporterOf(identity),
            reporter: appName,
          }),
        ).pipe(catchError(() => EMPTY));
      }),
    );
  },
  { functional: true, dispatch: false },
);

/**
 * Without an identity, as for an error before login, the result is an empty string. A guest is
 * reported as GUEST, whatever `login` holds.
 */
function reporterOf(identity: IdentityInfo | null | undefined): string {
  if (!identity) return '';
  return identity.isGuest ? 'GUEST' : identity.login;
}
