import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { filter, forkJoin, from, map, mergeMap, pairwise, switchMap, withLatestFrom } from 'rxjs';
import { address } from '@environments/address';
import { AppRoutes } from '@core/app-routes';
import { AppService } from '@core/app.service';
import {
  backendErrorUpdate,
  clientReady,
  resetConnectionUrlToDefault,
  sessionIdentityUpdate,
  sessionUpdate,
} from '@core/state/actions';
import { selectConnectionConfig } from '@core/state/selectors';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { ANALYTICS, APP_ENVIRONMENT } from '@core/tokens';
import { clearAccounts } from '../accounts/actions';
import { commandEffect, loginsAfterResume } from '../effects';
import { setHistoryPeriod } from '../history/actions';
import { HistoryPeriodType } from '../history/model';
import { resetTransactions } from '../transactions/actions';
import { clearVerification } from '../verification/actions';
import { navigateToAuthentication } from './actions';

/** A new login loads everything again: what failed before it no longer counts. */
export const clearBackendError$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(clientReady),
      map(() => backendErrorUpdate({})),
    ),
  { functional: true },
);

export const setFirebaseUserIdAndLoginEvent$ = commandEffect(clientReady, {
  order: 'together',
  call: () => {
    const analytics = inject(ANALYTICS);
    return ({ isGuest, login }) => from(isGuest ? [] : analytics.setUserId(login));
  },
});

/** A client who is not remembered comes back as a guest, on a server that is not for guests. */
export const applicationResumed$ = createEffect(
  () => {
    const guestServer = address('ws', inject(APP_ENVIRONMENT).wsConn.guestServer);
    return loginsAfterResume().pipe(
      filter(({ isGuest }) => isGuest),
      withLatestFrom(inject(Store).select(selectConnectionConfig)),
      filter(([, { url }]) => !!url && url !== guestServer),
      mergeMap(() => [
        sessionUpdate({ authResponse: null }),
        sessionIdentityUpdate({ identityInfo: null }),
        resetConnectionUrlToDefault(),
        clearAccounts(),
        navigateToAuthentication(),
      ]),
    );
  },
  { functional: true },
);

export const onNavigateToAuthenticate$ = createEffect(
  () => {
    const app = inject(AppService);
    const storage = inject(StorageService);
    const router = inject(Router);
    return inject(Actions).pipe(
      ofType(navigateToAuthentication),
      switchMap(() => {
        app.setJurisdiction();
        return forkJoin([
          storage.removeItem(StorageKeys.CURRENT_ACCOUNT),
          router.navigate([AppRoutes.LOGIN]),
        ]);
      }),
    );
  },
  { functional: true, dispatch: false },
);

/**
 * Whoever logs in next must not see what the last client has left, nor a guest ask for it. A pause leaves the identity
 * undefined and takes nothing.
 */
export const clientChanged$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(sessionIdentityUpdate),
      map(({ identityInfo }) => identityInfo),
      filter((identity) => identity === null || !!identity?.login),
      pairwise(),
      filter(([last, next]) => !!last && last.login !== next?.login),
      mergeMap(([, next]) => [
        clearAccounts(),
        resetTransactions(),
        setHistoryPeriod({ periodType: HistoryPeriodType.ALL }),
        // a client of the personal area has loaded his own already, with the token that came before this login
        ...(next?.isLK2 && !next.isGuest ? [] : [clearVerification()]),
      ]),
    ),
  { functional: true },
);
