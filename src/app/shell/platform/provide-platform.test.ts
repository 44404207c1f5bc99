import { TestBed } from '@angular/core/testing';
import { environment } from '@environments/environment';
import { firstValueFrom } from 'rxjs';
import { FIREBASE_ANALYTICS, PHONE } from '@core/phone';
import {
  ANALYTICS,
  APP_ENVIRONMENT,
  ATTRIBUTION,
  LOGGER,
  PUSH_NOTIFICATIONS,
  REMOTE_CONFIG,
} from '@core/tokens';
import { LateEffects } from '@store/late-effects';
import { lateService } from './late-service';
import { providePlatform } from './provide-platform';

function start({ apiKey = 'key', isNative = true, production = false } = {}) {
  const logEvent = vi.fn(async (_: object) => {});
  const error = vi.fn();
  let showFirstScreen!: () => void;
  const started = new Promise<void>((done) => (showFirstScreen = done));
  const fbOptions = { ...environment.fbOptions, apiKey, utmContentToken: 'token' };
  TestBed.configureTestingModule({
    providers: [
      providePlatform(),
      { provide: APP_ENVIRONMENT, useValue: { ...environment, production, fbOptions } },
      { provide: PHONE, useValue: { isNative } },
      { provide: FIREBASE_ANALYTICS, useValue: { logEvent } },
      { provide: LOGGER, useValue: { error } },
      { provide: LateEffects, useValue: { started } },
    ],
  });
  return { analytics: TestBed.inject(ANALYTICS), logEvent, error, showFirstScreen };
}

it('answers early events at once, and hands them over in their order with the mandatory parameter', async () => {
  const { analytics, logEvent, showFirstScreen } = start();
  expect(await analytics.logScreenView('home', { tab: 1 })).toBe(false);
  expect(await analytics.logClick('buy', { more: 1 })).toBe(false);
  expect(await TestBed.inject(REMOTE_CONFIG).getNumber('a', 4)).toBe(4);
  expect(logEvent).not.toHaveBeenCalled();

  showFirstScreen();
  await vi.waitUntil(() => logEvent.mock.calls.length, { timeout: 20_000 });
  expect(await analytics.logEvent('own', { utm_content_first: 'mine' })).toBe(true);
  expect(logEvent.mock.calls.flat()).toEqual([
    { name: 'screen_view', params: { utm_content_first: 'token', screen_name: 'home', tab: 1 } },
    { name: 'Click', params: { utm_content_first: 'token', event_name: 'buy' } },
    { name: 'own', params: { utm_content_first: 'mine' } },
  ]);

  logEvent.mockClear().mockRejectedValue(new Error('broken'));
  expect(await analytics.logEvent('lost')).toBe(false);
  expect(logEvent).toHaveBeenCalledTimes(4);
});

it.each([
  { production: false, uid: 'banana' },
  { production: true, uid: '' },
])('without keys sends and logs nothing (%o)', async ({ production, uid }) => {
  const { analytics, logEvent, error, showFirstScreen } = start({ apiKey: '', production });
  showFirstScreen();
  expect(await analytics.logEvent('login')).toBe(false);
  await TestBed.inject(REMOTE_CONFIG).forceActivate();
  expect(await TestBed.inject(REMOTE_CONFIG).getNumber('a', 4)).toBe(4);
  expect(await TestBed.inject(ATTRIBUTION).getAppsFlyerUID()).toEqual({ uid });
  expect([logEvent.mock.calls, error.mock.calls]).toEqual([[], []]);
});

it('has no pushes in a browser', async () => {
  start({ isNative: false });
  expect(await firstValueFrom(TestBed.inject(PUSH_NOTIFICATIONS).isNotificationEnabledAndVisible())).toBe(
    false,
  );
});

it('does without a service that fails to load, until it is needed again', async () => {
  const { error, showFirstScreen } = start();
  showFirstScreen();
  const load = vi.fn(async () => LOGGER).mockRejectedValueOnce(new Error('gone'));
  const service = TestBed.runInInjectionContext(() => lateService(load));
  expect(await Promise.all([service.use(() => 1), service.use(() => 2)])).toEqual([undefined, undefined]);
  expect(error).toHaveBeenCalledOnce();
  expect([await service.use(() => 3), await service.use(() => 4), load.mock.calls.length]).toEqual([3, 4, 2]);
});
