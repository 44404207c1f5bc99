/*
 * Announces a protocol number twice to the update effects and compares the ordered log of what
 * they did. The fakes for the worker, the storage and the page's location push their steps into
 * one shared array, so a missing, repeated or misplaced step fails the case. `servedAt` tells at
 * which check the new version is seen.
 */
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store, provideStore } from '@ngrx/store';
import { of } from 'rxjs';
import { appUpdateCheckOnLogin, appUpdateCheckOnNtf } from '@core/state/actions';
import { StorageService } from '@core/storage/storage.service';
import { LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { OfflineWorker } from './offline-worker';
import { ReadyVersion } from './ready-version';
import { checkCriticalProtocolVersion$, updateAppForce$ } from './web-update.effects';

/**
 * Both announcements start a check before either one ends. The second replaces the first, so both
 * checks finish but only one activation, one write and one reload follow.
 */
const updated = ['check', 'check', 'checked', 'checked', 'activate', 'store 2', 'reload'];

it.each([
  { stored: null, announced: 2, expected: ['store 2'] },
  { stored: '0', announced: 2, expected: ['store 2'] },
  { stored: '2', announced: 2, expected: [] },
  { stored: '1', announced: 0, expected: [] },
  { stored: '1', announced: 2, expected: updated },
  { stored: '3', announced: 2, expected: updated.slice(0, 4), servedAt: 3 },
  // the second announcement tries again
  { stored: '1', announced: 2, expected: updated, servedAt: 2 },
  { stored: '1', announced: 2, expected: ['check', 'check'], isOffline: true },
  { stored: '1', announced: 2, expected: [], isEnabled: false },
  // another window has been updated since this one began
  {
    stored: '1',
    announced: 2,
    expected: updated,
    isUpdatedElsewhere: true,
  },
])(
  'a version announced twice: %j',
  async ({
    stored,
    announced,
    expected,
    isEnabled = true,
    servedAt = 1,
    isOffline = false,
    isUpdatedElsewhere = false,
  }) => {
    const steps: string[] = [];
    const step = (name: string) => async () => steps.push(name);
    let checks = 0;
    // The promise's executor runs at once and puts its resolver here, so that the fake worker can
    // settle `seen` later.
    let see = () => {};
    const seen = new Promise<void>((resolve) => (see = resolve));
    TestBed.configureTestingModule({
      providers: [
        provideStore(),
        provideEffects({ checkCriticalProtocolVersion$, updateAppForce$ }),
        {
          provide: OfflineWorker,
          useValue: {
            isEnabled,
            activateUpdate: step('activate'),
            async checkForUpdate() {
              steps.push('check');
              await Promise.resolve();
              // With `servedAt` 3 the two checks never get here, so the log ends after the second
              // `checked`.
              if (++checks === servedAt) see();
              // `push` returns the new length, which is at least 1 here, so the check counts as
              // successful unless it is offline.
              return !isOffline && !!steps.push('checked');
            },
          },
        },
        { provide: ReadyVersion, useValue: { seen } },
        {
          provide: StorageService,
          useValue: {
            getText: () => of(stored),
            setItem: (_: string, id: number) => of(steps.push(`store ${(stored = String(id))}`)),
          },
        },
        { provide: WindowRef, useValue: { NativeWindow: { location: { reload: step('reload') } } } },
        { provide: LOGGER, useValue: { info: vi.fn() } },
      ],
    });
    const store = TestBed.inject(Store);
    // The page first learns that it speaks 1, and only then does the storage say 2. The announced
    // 2 must still force an update.
    if (isUpdatedElsewhere) {
      store.dispatch(appUpdateCheckOnLogin({ protocolId: Number(stored) }));
      stored = String(announced);
    }
    store.dispatch(appUpdateCheckOnLogin({ protocolId: announced }));
    // Lets the first failed check end, so that the second announcement is seen to start a new one.
    if (isOffline) await new Promise((next) => setTimeout(next));
    store.dispatch(appUpdateCheckOnNtf({ protocolId: announced }));
    await new Promise((next) => setTimeout(next));
    expect(steps).toEqual(expected);
  },
);
