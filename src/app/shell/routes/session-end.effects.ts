/*
 * Watches for the moment when the session turns out to be a guest's while a screen for clients is
 * open, closes the dialogs and leads to the login screen, which gets the address to return to. The
 * check is made twice, because closing the dialogs takes time in which the screen may have
 * changed.
 */
import { inject } from '@angular/core';
import { type ActivatedRouteSnapshot, Router } from '@angular/router';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { filter, switchMap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { clientReady } from '@core/state/actions';
import { ModalService } from '@ui/modal/modal.service';
import { authGuard } from './session.guards';

/**
 * Lists the active routes from the root down, as the guard or the data may sit on a parent.
 */
const withChildren = (route: ActivatedRouteSnapshot | null): ActivatedRouteSnapshot[] =>
  route ? [route, ...withChildren(route.firstChild)] : [];

/**
 * A navigation under way counts as no: its own guards decide about the screen it leads to.
 */
function standsOnClientsScreen(router: Router): boolean {
  const routes = withChildren(router.routerState.snapshot.root);
  return (
    !router.currentNavigation() &&
    routes.some(({ routeConfig }) => routeConfig?.canActivate?.includes(authGuard)) &&
    !routes.some(({ data }) => data['outlastsSession'])
  );
}

/** The guards are asked only on the way in. A session that ends by itself must not leave its screen to a guest. */
export const leaveClientsScreen$ = createEffect(
  () => {
    const router = inject(Router);
    const modals = inject(ModalService);
    return inject(Actions).pipe(
      ofType(clientReady),
      filter(({ isGuest }) => isGuest && standsOnClientsScreen(router)),
      switchMap(() => modals.dismissAll()),
      filter(() => standsOnClientsScreen(router)),
      switchMap(() =>
        router.navigate([AppRoutes.LOGIN], { queryParams: { redirectURL: router.url }, replaceUrl: true }),
      ),
    );
  },
  { functional: true, dispatch: false },
);
