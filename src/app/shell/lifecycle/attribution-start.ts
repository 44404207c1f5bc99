/*
 * Waits on a phone for word of a working network, asks whether tracking has been decided, and then
 * sets up the attribution service. Success is recorded in the store, and that same flag keeps
 * later words of the network from starting it again. An attempt that fails or finds no decision
 * yet simply ends, and the next word begins another.
 */
import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { type Observable, exhaustMap, filter, map, of, switchMap, withLatestFrom } from 'rxjs';
import { logFailure } from '@core/errors/end-on-failure';
import { PHONE } from '@core/phone';
import { updateAppsFlyerInit } from '@core/state/actions';
import { selectAppsFlyerInitialized } from '@core/state/selectors';
import { ATTRIBUTION, LOGGER } from '@core/tokens';
import { AppTrackingService, AppTrackingStatus } from '@store/session/app-tracking.service';
import { NetworkWatch } from '../connectivity/network-watch';

/** On a phone: starts the attribution service once the network is up and the client has been asked. */
@Injectable({ providedIn: 'root' })
export class AttributionStart {
  private readonly phone = inject(PHONE);
  private readonly tracking = inject(AppTrackingService);
  private readonly attribution = inject(ATTRIBUTION);
  private readonly store = inject(Store);
  private readonly logger = inject(LOGGER);

  constructor() {
    // In a browser nothing is subscribed, and NetworkWatch is not even requested from here.
    if (!this.phone.isNative) return;
    // While an attempt is running, exhaustMap ignores further words of the network, so two in
    // quick succession cannot set the service up twice.
    inject(NetworkWatch)
      .networkStatus$.pipe(
        withLatestFrom(this.store.select(selectAppsFlyerInitialized)),
        filter(([network, isStarted]) => !!network?.connected && !isStarted),
        exhaustMap(() =>
          this.mayStart().pipe(
            filter(Boolean),
            switchMap(() => this.attribution.setupAppsFlyer()),
            // the next word of the network tries again
            logFailure(this.logger),
          ),
        ),
      )
      .subscribe(() => {
        this.logger.info('Apps Flyer Initialized');
        this.store.dispatch(updateAppsFlyerInit({ status: true }));
      });
  }

  private mayStart(): Observable<boolean> {
    // Without the plugin there is no question to wait for.
    if (!this.phone.hasPlugin(AppTrackingService.IOSAppTrackingPluginName)) return of(true);
    // Every status but NotDetermined lets the service start: what counts is that the question is
    // settled, not how.
    return this.tracking
      .getTrackingStatus()
      .pipe(map(({ status }) => status !== AppTrackingStatus.NotDetermined));
  }
}
