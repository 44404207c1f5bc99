import { Location } from '@angular/common';
import {
  type EnvironmentProviders,
  ErrorHandler,
  Injector,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
  provideEnvironmentInitializer,
} from '@angular/core';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  Router,
} from '@angular/router';
import { Device } from '@capacitor/device';
import { lastValueFrom, takeWhile } from 'rxjs';
import { AppRoutes, defaultRoute } from '@core/app-routes';
import { AppService } from '@core/app.service';
import { PHONE } from '@core/phone';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { WindowRef } from '@core/window-ref';
import { QueryParamKeys, QueryParamStore } from '@ui/address/query-params';
import { AuthService } from '../session/auth.service';
import { OnceOffCode } from '../session/once-off-code';
import { migrateStorage } from './storage-version';

/** What has to be done before the first screen. */
export function provideStart(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideEnvironmentInitializer(keepLkMode),
    // before the first request, and before the router reads the address
    provideEnvironmentInitializer(() => inject(OnceOffCode)),
    provideEnvironmentInitializer(ensureFirstScreen),
    provideAppInitializer(() => attempt(readDevice)),
    provideAppInitializer(() =>
      attempt(async () => {
        const injector = inject(Injector);
        const restore = memberLogin();
        await migrateStorage();
        // the login needs no screen: it goes on while the first one is made
        injector.get(AuthService);
        await restore();
      }),
    ),
  ]);
}

/** Read while the page still has the address that it was opened with. */
function keepLkMode(): void {
  const { location, history } = inject(WindowRef).NativeWindow;
  const address = new URL(location.href);
  // only clients of the personal area get links to a new password, and log in with it afterwards
  if (address.pathname.endsWith(`/${AppRoutes.FORGOT_PASSWORD_RESET}`) && address.searchParams.has('token')) {
    address.searchParams.set(QueryParamKeys.LK_MODE, 'lk2');
    history.replaceState(history.state, '', address);
  }
  inject(QueryParamStore).set(QueryParamKeys.LK_MODE, address.searchParams.get(QueryParamKeys.LK_MODE));
}

/**
 * A guard that refuses leaves the client on the screen before; at the start there is none. After a failure the router
 * puts back the address before, and the page, loaded anew, would not open what was asked for.
 */
function ensureFirstScreen(): void {
  const router = inject(Router);
  const location = inject(Location);
  router.events.pipe(takeWhile((event) => !(event instanceof NavigationEnd))).subscribe((event) => {
    if (event instanceof NavigationCancel && event.code === NavigationCancellationCode.GuardRejected) {
      void router.navigate([defaultRoute], { replaceUrl: true });
    }
    if (event instanceof NavigationError) location.replaceState(event.url);
  });
}

/** A plugin or a storage that fails is reported; it must not leave the client without a screen. */
function attempt(step: () => Promise<void>): Promise<void> {
  const errors = inject(ErrorHandler);
  return step().catch((error: unknown) => errors.handleError(error));
}

/** Under which the outside services and the push server know this phone. */
async function readDevice(): Promise<void> {
  if (!inject(PHONE).isNative) return;
  const app = inject(AppService);
  const [{ identifier }, { osVersion }] = await Promise.all([Device.getId(), Device.getInfo()]);
  app.setDeviceUUID(identifier);
  app.setDeviceOS(osVersion);
}

/** The personal area's token of the last run is in force again, unless it has been dropped just now. */
function memberLogin(): () => Promise<void> {
  const storage = inject(StorageService);
  const app = inject(AppService);
  const code = inject(OnceOffCode);
  return async () => {
    const token = await lastValueFrom(storage.getText(StorageKeys.LK2_BEARER_TOKEN));
    // a link logs in another client
    if (!token || code.read()) return;
    app.setOpenAPIToken(token);
    app.authenticateOpenapi(token);
  };
}
