/*
 * Keeps the push backend informed of this phone's token, language and notification permission. A
 * login or a settings registration sends the token as soon as there is one; the other requests
 * send only the settings, through the shared `pushSettings`. After a resume, permission and stored
 * token decide together: either the phone registers and `pushSettingsRegistration` starts the
 * token upload, or `notifyAboutPushStatus` passes the permission on.
 */
import { inject } from '@angular/core';
import { createEffect } from '@ngrx/effects';
import { Store, type Action } from '@ngrx/store';
import {
  EMPTY,
  catchError,
  combineLatest,
  concatMap,
  filter,
  from,
  map,
  of,
  type Observable,
  switchMap,
  take,
  tap,
  withLatestFrom,
} from 'rxjs';
import { AppService } from '@core/app.service';
import { LocaleService } from '@core/locale/locale.service';
import { clientReady, notifyAboutServerLocaleUpdate } from '@core/state/actions';
import { selectOnce } from '@core/state/select-once';
import { selectCurrentLocale, selectIdentity } from '@core/state/selectors';
import { LOGGER, PUSH_NOTIFICATIONS } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import { PushBackendService } from '@sdk/push/push-service';
import { commandEffect, loginsAfterResume } from '../effects';
import { notifyAboutPushStatus, pushSettingsRegistration } from './actions';
import { selectPushToken } from './selectors';

/** The server can reach this phone by its token, once it has one and the client lets it show notifications. */
export const sendPushTokenToServer$ = commandEffect([clientReady, pushSettingsRegistration], {
  order: 'newest',
  // Everything is injected in the outer function, since `inject` works only in an injection
  // context; the returned function builds the request later, outside of it.
  call: () => {
    const backend = injectCommands(PushBackendService);
    const app = inject(AppService);
    const locale = inject(LocaleService);
    const logger = inject(LOGGER);
    const permission = inject(PUSH_NOTIFICATIONS);
    // The filter drops the empty initial token, and `take(1)` ends the wait with the first real
    // one, so a run sends at most one token.
    const token$ = inject(Store).select(selectPushToken).pipe(filter(Boolean), take(1));
    return () =>
      token$.pipe(
        // not before: at the first start the client is asked only after the login
        switchMap((token) =>
          permission.isNotificationEnabledAndVisible().pipe(
            take(1),
            filter(Boolean),
            map(() => token),
          ),
        ),
        tap(() => logger.info('1450 before request')),
        switchMap((token) =>
          backend.setLoginAndToken({
            token,
            enabled: true,
            language: locale.getLocale(),
            fBDeviceUID: app.getDeviceUUID(),
            oSVersion: app.getDeviceOS(),
          }),
        ),
        tap(() => logger.info('1450 response received')),
        catchError((error: unknown) => {
          // A failure ends here: it is logged, and the run completes empty instead of passing the
          // error on to `commandEffect`.
          logger.info(`1450 ERROR. content: ${JSON.stringify(error)}`);
          return EMPTY;
        }),
      );
  },
});

/** Tells the server whether and in which language this phone gets its notifications. */
function pushSettings(occasion: string) {
  // Has to be called while injecting is still allowed, so in the outer part of a `call`. The
  // function it returns can be used at any later time.
  const backend = injectCommands(PushBackendService);
  const app = inject(AppService);
  const logger = inject(LOGGER);
  return (language: string, enabled: boolean) => {
    logger.info(`${occasion} ${language} ${enabled}`);
    // Returned and not subscribed here: the callers switch to it within their own streams.
    return backend.changePushSettings({ language, enabled, fBDeviceUID: app.getDeviceUUID() });
  };
}

/**
 * A guest sends nothing. For a client the permission is read once, and the language comes from
 * LocaleService, not from the store.
 */
export const notifyServerAboutInitialPushAndLocaleStatus$ = commandEffect(clientReady, {
  order: 'newest',
  call: () => {
    const send = pushSettings('Upload push settings on ready.');
    const permission = inject(PUSH_NOTIFICATIONS);
    const locale = inject(LocaleService);
    return ({ isGuest }) =>
      isGuest
        ? EMPTY
        : permission.isNotificationEnabledAndVisible().pipe(
            take(1),
            switchMap((enabled) => send(locale.getLocale(), enabled)),
          );
  },
});

/** Whoever switched notifications on while the app was away gets a token now. */
export const applicationResumed$ = createEffect(
  () => {
    const push = inject(PUSH_NOTIFICATIONS);
    // An allowed phone with an empty token registers, and `pushSettingsRegistration` follows once
    // that has succeeded. An allowed phone with a token reports `enabled: true`, a refused one
    // `enabled: false` whether it has a token or not. `concatMap` finishes one registration before
    // it looks at the next resume.
    return loginsAfterResume().pipe(
      switchMap(() => push.isNotificationEnabledAndVisible().pipe(take(1))),
      withLatestFrom(inject(Store).select(selectPushToken)),
      concatMap(([enabled, token]): Observable<Action> =>
        enabled && !token
          ? from(push.registerOnPushNotificationProvider()).pipe(map(() => pushSettingsRegistration()))
          : of(notifyAboutPushStatus({ enabled })),
      ),
    );
  },
  { functional: true },
);

/** Waits for a client: a guest's settings are nobody's. */
export const notifyServerAboutPushStatus$ = commandEffect(notifyAboutPushStatus, {
  order: 'newest',
  call: () => {
    const send = pushSettings('Change push settings on push enable/disable');
    const store = inject(Store);
    // A missing identity is held back like a guest's.
    const isClient = store.select(selectIdentity).pipe(filter((identity) => !!identity && !identity.isGuest));
    // Both values are needed, so a notice given before the login stays pending until a client is
    // known. `take(1)` then makes it a single request, although the identity may change again
    // later.
    return ({ enabled }) =>
      combineLatest([store.pipe(selectOnce(selectCurrentLocale)), isClient]).pipe(
        take(1),
        switchMap(([locale]) => send(locale, enabled)),
      );
  },
});

/**
 * Takes the language from the action, so the request doesn't depend on when LocaleService or the
 * store switch to it.
 */
export const notifyServerAboutLanguageChange$ = commandEffect(notifyAboutServerLocaleUpdate, {
  order: 'newest',
  call: () => {
    const send = pushSettings('Change push settings on language');
    const permission = inject(PUSH_NOTIFICATIONS);
    return ({ locale }) =>
      permission.isNotificationEnabledAndVisible().pipe(
        take(1),
        switchMap((enabled) => send(locale, enabled)),
      );
  },
});
