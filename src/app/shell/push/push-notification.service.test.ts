/*
 * Checks, with both Capacitor plugins mocked, when PushNotificationService counts notifications as
 * permitted and when it sends the client to the phone's settings page. Each row sets the plugins'
 * answers, and the number of `openAppPage` calls is the outcome.
 */
import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { PHONE } from '@core/phone';
import { LOGGER } from '@core/tokens';
import { PhoneSettings } from '../phone/phone-settings';
import { PushNotificationService } from './push-notification.service';
import { PushRouter } from './push-router';

/**
 * `vi.mock` factories are lifted above the imports, so the object they read has to be hoisted with
 * them.
 */
const phone = vi.hoisted(() => ({ local: '', push: '', asked: '' }));
vi.mock('@capacitor/local-notifications', () => ({
  LocalNotifications: { checkPermissions: async () => ({ display: phone.local }) },
}));
vi.mock('@capacitor/push-notifications', () => ({
  PushNotifications: {
    checkPermissions: async () => ({ receive: phone.push }),
    requestPermissions: async () => ({ receive: phone.asked }),
  },
}));

// Android's first row is permitted although `push` is denied, because only `local` counts there.
// The iOS row with `prompt` is not permitted yet, but asking yields `granted`, so the settings
// stay closed.
it.each([
  { platform: 'android', local: 'granted', push: 'denied', asked: 'denied', isPermitted: true, settings: 0 },
  {
    platform: 'android',
    local: 'denied',
    push: 'granted',
    asked: 'granted',
    isPermitted: false,
    settings: 1,
  },
  { platform: 'ios', local: 'granted', push: 'prompt', asked: 'granted', isPermitted: false, settings: 0 },
  { platform: 'ios', local: 'granted', push: 'denied', asked: 'denied', isPermitted: false, settings: 1 },
])(
  'leads to the settings only where asking does not help: %j',
  async ({ platform, isPermitted, settings, ...answers }) => {
    // Changes the shared object in place; the mocks read its fields at call time.
    Object.assign(phone, answers);
    const openAppPage = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        provideStore(),
        { provide: PHONE, useValue: { platform } },
        { provide: PhoneSettings, useValue: { openAppPage } },
        { provide: PushRouter, useValue: {} },
        { provide: LOGGER, useValue: { info: vi.fn() } },
      ],
    });
    const push = TestBed.inject(PushNotificationService);
    expect(await push.isPermitted()).toBe(isPermitted);
    await push.proceedToEnablePushAgain();
    expect(openAppPage).toHaveBeenCalledTimes(settings);
  },
);
