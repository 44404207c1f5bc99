/*
 * After a login, tells the trading server the ids under which AppsFlyer and Firebase know this
 * phone. Each effect first gets its id from the service on the phone and then sends it with the
 * platform; without an id nothing is sent.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { EMPTY, filter, from, switchMap, take } from 'rxjs';
import { FIREBASE_ANALYTICS, PHONE } from '@core/phone';
import { clientReady } from '@core/state/actions';
import { selectAppsFlyerInitialized } from '@core/state/selectors';
import { APP_ENVIRONMENT, ATTRIBUTION } from '@core/tokens';
import { AppsflyerBackendService, FirebaseBackendService } from '@sdk/analytics/analytics-services';
import { injectCommands } from '@sdk/inject-commands';
import { commandEffect } from '../effects';

// The trading server learns under which ids the outside services know this phone.

export const appsflyerSetUser$ = commandEffect(clientReady, {
  order: 'newest',
  call: () => {
    const { platform } = inject(PHONE);
    const attribution = inject(ATTRIBUTION);
    const backend = injectCommands(AppsflyerBackendService);
    // Waits for the first true and then completes. A login before the initialization is thus
    // served as soon as it is done, and a later one at once.
    const isInitialized = inject(Store).select(selectAppsFlyerInitialized).pipe(filter(Boolean), take(1));
    return () =>
      isInitialized.pipe(
        switchMap(() => attribution.getAppsFlyerUID()),
        filter(({ uid }) => !!uid),
        switchMap(({ uid }) => backend.appsflyerSetUser({ platform, appsflyerId: uid })),
      );
  },
});

export const firebaseSetAppId$ = commandEffect(clientReady, {
  order: 'newest',
  call: () => {
    // Checked before the analytics token is injected, so without a key the Firebase service is not
    // requested here at all.
    if (!inject(APP_ENVIRONMENT).fbOptions.apiKey) return () => EMPTY;
    const { platform } = inject(PHONE);
    const analytics = inject(FIREBASE_ANALYTICS);
    const backend = injectCommands(FirebaseBackendService);
    // The id is asked for inside the returned function, hence anew for each login.
    return () =>
      from(analytics.getAppInstanceId()).pipe(
        switchMap(({ appInstanceId }) =>
          appInstanceId ? backend.firebaseSetUser({ platform, firebaseId: appInstanceId }) : EMPTY,
        ),
      );
  },
  reportsFailure: true,
});
