import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { map, switchMap, take } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { CoreStoreService } from '@core/state/core-store.service';
import { selectOnce } from '@core/state/select-once';
import { selectIdentity } from '@core/state/selectors';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { ANALYTICS } from '@core/tokens';
import { accountOnce } from '@store/accounts/account-once';
import { selectSettledAccount } from '@store/accounts/selectors';
import { selectCurrentUser } from '@store/user/selectors';

/** Whoever is logged in; until the first login has been answered the navigation waits. */
const identity = () => inject(CoreStoreService).sessionIdentityInfo$.pipe(take(1));

const loginFor = (redirectURL: string) =>
  inject(Router).createUrlTree([AppRoutes.LOGIN], { queryParams: { redirectURL } });

/** For screens that a guest may see, where the server lets guests look around. */
export const startGuard: CanActivateFn = () => {
  const toLogin = inject(Router).createUrlTree([AppRoutes.LOGIN]);
  const whoever = identity();
  return inject(StorageService)
    .getText(StorageKeys.AUTHORIZATION_TOKEN)
    .pipe(
      switchMap((token) =>
        token ? [true] : whoever.pipe(map(({ isGuest, shouldShowGuest }) => !isGuest || shouldShowGuest)),
      ),
      map((mayEnter) => mayEnter || toLogin),
    );
};

/** For clients. The login screen leads a guest on to the address that was asked for. */
export const authGuard: CanActivateFn = (_, { url }) => {
  const toLogin = loginFor(url);
  const analytics = inject(ANALYTICS);
  return identity().pipe(
    map(({ isGuest }) => {
      if (!isGuest) return true;
      if (url.endsWith(AppRoutes.POSITIONS)) void analytics.logClick('guest portfolio');
      if (url.endsWith(AppRoutes.MORE)) void analytics.logClick('guest more');
      return toLogin;
    }),
  );
};

/** For login and registration. */
export const guestOnlyGuard: CanActivateFn = (_, { url }) => {
  const router = inject(Router);
  return identity().pipe(
    map(({ isGuest }) =>
      isGuest ? true : router.createUrlTree([AppRoutes.DEFAULT], { queryParams: { redirectURL: url } }),
    ),
  );
};

export const lk2MemberGuard: CanActivateFn = () =>
  identity().pipe(map(({ isGuest, isLK2 }) => !isGuest && isLK2));

/** Asks only who is logged in at this moment. */
export const lk2SessionGuard: CanActivateFn = () =>
  inject(Store)
    .select(selectIdentity)
    .pipe(
      take(1),
      map((whoever) => !!whoever?.isLK2),
    );

/** Copy trading is there for clients of one company only. */
export const bzTagGuard: CanActivateFn = () => {
  const start = inject(Router).createUrlTree([AppRoutes.DEFAULT]);
  return inject(Store).pipe(
    selectOnce(selectCurrentUser),
    map(({ tags }) => tags?.includes('BZ') || start),
  );
};

/** For what belongs to an account: a client without one is led to where he opens it. */
export const accountGuard: CanActivateFn = (_, { url }) => {
  const store = inject(Store);
  const toAccounts = inject(Router).createUrlTree([AppRoutes.ACCOUNTS]);
  // a guest never gets one, and a session may end while this waits
  const toLogin = loginFor(url);
  return identity().pipe(
    switchMap(({ isGuest }) =>
      isGuest ? [toLogin] : accountOnce(store).pipe(map((account) => !!account || toAccounts)),
    ),
  );
};

/** Automated advice is offered account by account. */
export const advisingTagGuard: CanActivateFn = () => {
  const more = inject(Router).createUrlTree([AppRoutes.MORE]);
  return inject(Store).pipe(
    selectOnce(selectSettledAccount),
    map(({ tags }) => tags?.includes('vexoadvising_menu') || more),
  );
};

/** The data of a route whose screen ends the session itself, and has something to say after that. */
export const outlastsSession = { outlastsSession: true };
