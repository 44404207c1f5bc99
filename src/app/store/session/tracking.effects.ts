/*
 * Handles the iOS question about tracking, first at the start of the app and later for the trading
 * server. onboardingShown leads to a look at the status, a request if it is still open, and then
 * appReady. updateUserAttPolicy sends a settled status on as a change of the user. Where the
 * question doesn't apply, the first effect goes straight to appReady and the second does nothing.
 */
import { inject } from '@angular/core';
import { EMPTY, endWith, ignoreElements, of, switchMap, tap } from 'rxjs';
import { fill } from '@core/codec/record';
import { PHONE } from '@core/phone';
import { appReady, onboardingShown, updateUserAttPolicy } from '@core/state/actions';
import { LOGGER } from '@core/tokens';
import { User } from '@sdk/users/user';
import { commandEffect } from '../effects';
import { modifyUser } from '../user/actions';
import {
  AppTrackingService,
  AppTrackingStatus,
  mapIOSAppTrackingStatusToServer,
} from './app-tracking.service';

/** Only iOS wants the client asked. */
function asksAboutTracking(): boolean {
  const phone = inject(PHONE);
  // An iOS app without the plugin counts as not asking, so the plugin is not called there.
  return phone.platform === 'ios' && phone.hasPlugin(AppTrackingService.IOSAppTrackingPluginName);
}

function trackingStatus() {
  const tracking = inject(AppTrackingService);
  const logger = inject(LOGGER);
  return tracking
    .getTrackingStatus()
    .pipe(tap(({ status }) => logger.info(`ATT Policy Current Status ${status}`)));
}

/** The client is asked once, between the introduction and the first screen; the app starts whatever comes of it. */
export const captureATTPolicy$ = commandEffect(onboardingShown, {
  order: 'newest',
  call: () => {
    if (!asksAboutTracking()) return () => of(undefined);
    const tracking = inject(AppTrackingService);
    const logger = inject(LOGGER);
    // Built once but read at each subscription, since the service defers the call.
    const current = trackingStatus();
    // Status and answer are only logged. ignoreElements drops them and endWith emits a single
    // undefined on completion, so answer gives one appReady whether or not the client was asked.
    // An error skips endWith and takes the failure path.
    return () =>
      current.pipe(
        switchMap(({ status }) =>
          status === AppTrackingStatus.NotDetermined
            ? tracking
                .requestPermission()
                .pipe(tap((answer) => logger.info(`ATT Policy New Status ${answer.status}`)))
            : EMPTY,
        ),
        ignoreElements(),
        endWith(undefined),
      );
  },
  answer: () => appReady(),
  failure: () => appReady(),
});

/** The trading server keeps what the client has answered. */
export const updateUserATTPolicy$ = commandEffect(updateUserAttPolicy, {
  order: 'newest',
  call: () => {
    if (!asksAboutTracking()) return () => EMPTY;
    const current = trackingStatus();
    return ({ isGuest }) => (isGuest ? EMPTY : current);
  },
  answer: ({ status }, { login }) => {
    // An open question has no answer to keep, so the user is left unchanged; a status such as
    // denied is translated and stored under the login from the action.
    if (status === AppTrackingStatus.NotDetermined) return appReady();
    const personalDataProcessing = mapIOSAppTrackingStatusToServer(status);
    return modifyUser({ user: fill(User, { login, personalDataProcessing }) });
  },
  failure: () => appReady(),
});
