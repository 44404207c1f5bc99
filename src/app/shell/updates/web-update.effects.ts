/*
 * Compares the protocol number that the server announces, at login or by a notification, with the
 * one that this page speaks, and forces an update when they differ. The check remembers the page's
 * number in memory and storage. The update waits for the worker's new version, activates it,
 * stores the number and reloads, in that order.
 */
import { inject } from '@angular/core';
import { EMPTY, filter, from, map, of, switchMap, tap } from 'rxjs';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { appUpdateCheckOnLogin, appUpdateCheckOnNtf, appUpdateForce, nothingToDo } from '@core/state/actions';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { WebsocketService } from '@sdk/core/websocket-service';
import { injectCommands } from '@sdk/inject-commands';
import { commandEffect, notificationEffect, subscribeOnLogin } from '@store/effects';
import { OfflineWorker } from './offline-worker';
import { ReadyVersion } from './ready-version';

// No browser may go on with an app that speaks an older protocol than the server.

const ACCEPTED = StorageKeys.LAST_CRITICAL_APP_UPDATE_KEY;

export const subscribeForUpdateNtf$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.updates);

/**
 * A notification without a number becomes 0, which the check below takes as nothing to compare.
 */
export const protocolVersion$ = notificationEffect(
  () => injectCommands(WebsocketService).onProtocolVersion(),
  (protocolId) => appUpdateCheckOnNtf({ protocolId: protocolId ?? 0 }),
);

export const checkCriticalProtocolVersion$ = commandEffect([appUpdateCheckOnLogin, appUpdateCheckOnNtf], {
  order: 'inTurn',
  // `spoken` has to outlive a single announcement, so it stands outside the returned function. The
  // stored text counts only while `spoken` is 0: if this page read 1 and another window then
  // stores 2, an announced 2 still differs from 1.
  call: () => {
    const storage = inject(StorageService);
    const logger = inject(LOGGER);
    /** The one that this page speaks. What is stored may have come with another window's newer files. */
    let spoken = 0;
    return ({ type, protocolId }) => {
      const isNotified = type === appUpdateCheckOnNtf.type;
      logger.info(isNotified ? '_SW update check by NTF' : '_SW update check by Login response-');
      logger.info(`_SW actual protocolId ${protocolId}`);
      if (!protocolId) return of({ isOutdated: false });
      return storage.getText(ACCEPTED).pipe(
        tap((text) => (spoken ||= parseInt(text ?? '', 10) || 0)),
        filter(() => spoken !== protocolId),
        switchMap(() => {
          // Any difference counts, not only a higher number: a page that speaks 3 is outdated when
          // 2 is announced.
          if (spoken) return of({ isOutdated: true });
          // A browser with no usable number takes the announced one as its own without a reload.
          // If 5 comes first, 5 is held and stored, and a later 6 is outdated.
          spoken = protocolId;
          return storage.setItem(ACCEPTED, protocolId).pipe(map(() => ({ isOutdated: false })));
        }),
      );
    };
  },
  answer: ({ isOutdated }, { protocolId }) => (isOutdated ? appUpdateForce({ protocolId }) : nothingToDo()),
});

export const updateAppForce$ = commandEffect(appUpdateForce, {
  // the one before may wait for files that were not served yet
  order: 'newest',
  call: () => {
    const worker = inject(OfflineWorker);
    const version = inject(ReadyVersion);
    const storage = inject(StorageService);
    const logger = inject(LOGGER);
    const { location } = inject(WindowRef).NativeWindow;
    return ({ protocolId }) => {
      // Nothing is stored here, so the page still counts as outdated at the next announcement.
      if (!worker.isEnabled) {
        logger.info('_SW swUpdater is not enabled');
        return EMPTY;
      }
      logger.info('_SW check for update');
      // The number is stored only after the activation, or old files would pass for new ones after
      // a reload. It is stored before the reload, because the page that starts then reads it as
      // its own and would otherwise be outdated again.
      return from(worker.checkForUpdate()).pipe(
        // the version that was seen may be older than the protocol: the next announcement checks again
        filter(Boolean),
        switchMap(() => version.seen),
        tap(() => logger.info('_SW new version detected')),
        switchMap(() => worker.activateUpdate()),
        switchMap(() => storage.setItem(ACCEPTED, protocolId)),
        tap(() => location.reload()),
      );
    };
  },
});
