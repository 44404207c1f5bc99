/*
 * Checks that a failed question about tracking does not end the subscription to the network: the
 * first word of the network meets an error, and the second still starts the attribution service.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { BehaviorSubject, Subject, of, throwError } from 'rxjs';
import { PHONE } from '@core/phone';
import { ATTRIBUTION } from '@core/tokens';
import { AppTrackingService, AppTrackingStatus } from '@store/session/app-tracking.service';
import { NetworkWatch } from '../connectivity/network-watch';
import { AttributionStart } from './attribution-start';

it('tries again with the next word of the network', () => {
  const networkStatus$ = new Subject<{ connected: boolean }>();
  // Fails once, then answers with a settled status on every later call.
  const getTrackingStatus = vi
    .fn()
    .mockReturnValueOnce(throwError(() => new Error('busy')))
    .mockReturnValue(of({ status: AppTrackingStatus.Authorized }));
  const setupAppsFlyer = vi.fn(async () => {});
  TestBed.configureTestingModule({
    providers: [
      { provide: PHONE, useValue: { isNative: true, hasPlugin: () => true } },
      { provide: AppTrackingService, useValue: { getTrackingStatus } },
      { provide: ATTRIBUTION, useValue: { setupAppsFlyer } },
      { provide: NetworkWatch, useValue: { networkStatus$ } },
      { provide: Store, useValue: { select: () => new BehaviorSubject(false), dispatch: vi.fn() } },
    ],
  });
  TestBed.inject(AttributionStart);
  // Both words come in one go. The first attempt has already failed when the second word arrives,
  // so exhaustMap is free to take it.
  for (let word = 0; word < 2; word++) networkStatus$.next({ connected: true });
  expect(setupAppsFlyer).toHaveBeenCalledOnce();
});
