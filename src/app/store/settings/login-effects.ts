/*
 * A login, announced by clientReady, brings back the locale, the watchlist and the opened hub
 * items, asks for the captcha mode of a guest, and settles whose saved volumes are in storage.
 * Stored values pass a check from WellFormed and leave as actions, so the effects work on each
 * other through the store and the storage. A refused locale sets off the session language command,
 * and the hub list written on updateNavigationStack is the one that the next login reads.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import {
  combineLatest,
  concatMap,
  EMPTY,
  filter,
  ignoreElements,
  map,
  mergeMap,
  startWith,
  switchMap,
} from 'rxjs';
import { logFailure } from '@core/errors/end-on-failure';
import { LocaleService } from '@core/locale/locale.service';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import {
  clientReady,
  notifyAboutServerLocaleUpdate,
  setServerUserSessionLocale,
  updateCaptchaMode,
  updateCurrentLocale,
} from '@core/state/actions';
import { PHONE } from '@core/phone';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { LOGGER, STATIC_URLS } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import type { CaptchaMode } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';
import { askWhenReady, commandEffect, notificationEffect, subscribeOnLogin } from '../effects';
import { setUpdatedNavigationStack, updateNavigationStack } from '../hub/actions';
import { selectHubNavigationSet } from '../hub/selectors';
import { forgetVolumes, setSavedVolumes } from '../orders/actions';
import { selectWatchlistFromStorage } from '../watchlists/actions';
import { selectCurrentWatchlist } from '../watchlists/selectors';
import { settingReader } from './setting-reader';
import * as WellFormed from './well-formed';

export const restoreLocale$ = createEffect(
  () => {
    const locales = inject(LocaleService);
    const urls = inject(STATIC_URLS);
    const phone = inject(PHONE);
    const read = settingReader();
    return inject(Actions).pipe(
      ofType(clientReady),
      switchMap(({ isGuest, hostname }) =>
        read(StorageKeys.APP_LOCALE, WellFormed.text).pipe(
          mergeMap((stored) => {
            // The device's own locale stands in where nothing usable is stored.
            const localeId = stored ?? locales.getLocale();
            // One combination is refused: 'pt' for a guest in a browser on that one host. A
            // client, another host or a native app keeps it.
            const isOffered =
              localeId !== 'pt' || !isGuest || hostname !== urls.orvexaTrevamorCom || phone.isNative;
            if (isOffered) return [updateCurrentLocale({ localeId })];
            const { defaultLocale } = locales;
            // The fallback goes to the server as well, through sessionLanguage$. A locale that is
            // accepted changes the app alone. As updateCurrentLocale is also a stored change, the
            // fallback replaces the stored 'pt'.
            return [
              updateCurrentLocale({ localeId: defaultLocale }),
              setServerUserSessionLocale({ locale: defaultLocale }),
            ];
          }),
        ),
      ),
    );
  },
  { functional: true },
);

export const sessionLanguage$ = commandEffect(setServerUserSessionLocale, {
  order: 'newest',
  // A language chosen while the connection is down is held back by ask and sent once the
  // connection is ready.
  call: () => {
    const users = injectCommands(UsersService);
    const ask = askWhenReady();
    return ({ locale }) => ask(() => users.userSetSessionLanguage({ language: locale }));
  },
  // The locale that is announced comes from the request, since the answer itself is not used.
  answer: (_, { locale }) => notifyAboutServerLocaleUpdate({ locale }),
});

/**
 * Shared by the notification and the first load, so that both lead to the same action.
 */
const captchaMode = ({ enabled }: CaptchaMode) =>
  updateCaptchaMode({ mode: enabled ? 'enabled' : 'disabled' });

export const subscribeCaptchaMode$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.common);
export const captchaModeChange$ = notificationEffect(
  () => injectCommands(UsersService).onUserCaptchaModeChanged(),
  captchaMode,
);
export const loadCaptchaMode$ = commandEffect(clientReady, {
  order: 'newest',
  // A client asks for nothing here; EMPTY ends the call without an answer.
  call: () => {
    const users = injectCommands(UsersService);
    return ({ isGuest }) => (isGuest ? users.userGetCaptchaMode() : EMPTY);
  },
  answer: captchaMode,
  // every login waits for the mode, and a server that wants a captcha then says so
  failure: () => updateCaptchaMode({ mode: 'disabled' }),
  reportsFailure: true,
});

export const restoreWatchlist$ = createEffect(
  () => {
    const read = settingReader();
    // Read as a signal after the storage has answered, so a watchlist that was selected in the
    // meantime is not replaced by the stored one.
    const current = inject(Store).selectSignal(selectCurrentWatchlist);
    return inject(Actions).pipe(
      ofType(clientReady),
      switchMap(() => read(StorageKeys.APP_WATCHLIST, WellFormed.text)),
      filter(() => !current()?.id),
      map((wlId) => selectWatchlistFromStorage({ wlId })),
    );
  },
  { functional: true },
);

/** A ticket opens with the volume of the last order, which is nothing for the next client to send. */
export const volumesOfClient$ = createEffect(
  () => {
    const actions = inject(Actions);
    const storage = inject(StorageService);
    const logger = inject(LOGGER);
    // Nothing happens when the owner logs in again. For another login, startWith sends
    // forgetVolumes before the new owner is written: with 'alex' stored and 'ines' logging in, the
    // volumes go first and then 'ines' is recorded. If that write fails, the old owner stays and
    // the next login forgets the volumes again.
    const ofClient = (login: string) =>
      storage.getText(StorageKeys.APP_VOLUMES_LOGIN).pipe(
        filter((owner) => owner !== login),
        concatMap((owner) =>
          storage.setItem(StorageKeys.APP_VOLUMES_LOGIN, login).pipe(
            logFailure(logger),
            ignoreElements(),
            // volumes of an earlier version have no owner
            startWith(...(owner === null ? [] : [forgetVolumes()])),
          ),
        ),
      );
    // Both are awaited because volumes read after forgetVolumes would bring the old ones back into
    // the state. A later login or another read runs the check again, one at a time, so that it
    // sees the owner written before.
    return combineLatest([
      actions.pipe(
        ofType(clientReady),
        filter(({ isGuest }) => !isGuest),
      ),
      // read at the start, maybe after the login
      actions.pipe(ofType(setSavedVolumes)),
    ]).pipe(concatMap(([{ login }]) => ofClient(login)));
  },
  { functional: true },
);

export const restoreHubItems$ = createEffect(
  () => {
    const read = settingReader();
    return inject(Actions).pipe(
      ofType(clientReady),
      switchMap(() => read(StorageKeys.HUB_RECENT_ITEMS, WellFormed.hubItems)),
      map((updatedItems) => setUpdatedNavigationStack({ updatedItems })),
    );
  },
  { functional: true },
);

/**
 * The length of the list, the newest item included.
 */
const HUB_ITEMS = 4;

export const keepHubItems$ = createEffect(
  () => {
    const storage = inject(StorageService);
    const held = inject(Store).selectSignal(selectHubNavigationSet);
    return inject(Actions).pipe(
      ofType(updateNavigationStack),
      concatMap(({ item }) => {
        // An item opened again moves to the front instead of appearing twice. Opening a, b, c, b
        // gives b, c, a; then d and e give e, d, b, c, and a drops out. Items are taken in turn
        // because each list is built on the one held, which changes once the previous list has
        // been written.
        const others = held().filter(({ itemType }) => itemType !== item.itemType);
        const updatedItems = [item, ...others].slice(0, HUB_ITEMS);
        return storage
          .setItem(StorageKeys.HUB_RECENT_ITEMS, updatedItems)
          .pipe(map(() => setUpdatedNavigationStack({ updatedItems })));
      }),
    );
  },
  { functional: true },
);
