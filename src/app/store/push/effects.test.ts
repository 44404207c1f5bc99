/*
 * Runs the push effects on a real store with the common, session and push reducers, while the
 * backend, the permission and the device are fakes. `start` builds one such phone and returns its
 * store and mocks; the tests then dispatch logins, tokens and app states and check which requests
 * reached the backend.
 */
import { TestBed } from '@angular/core/testing';
import { Actions, provideEffects } from '@ngrx/effects';
import { Store, provideStore } from '@ngrx/store';
import { defer, of } from 'rxjs';
import { AppService } from '@core/app.service';
import { LocaleService } from '@core/locale/locale.service';
import { appState, clientReady, updateCurrentLocale, sessionIdentityUpdate } from '@core/state/actions';
import { commonReducer, sessionReducer } from '@core/state/reducers';
import { LOGGER, PUSH_NOTIFICATIONS } from '@core/tokens';
import { PushBackendService } from '@sdk/push/push-service';
import { runtimeChecks } from '../runtime-checks';
import { pushTokenSet } from './actions';
import * as PushEffects from './effects';
import { pushReducer } from './reducer';

function start(isAllowed: boolean) {
  // An object, so that a test can change the answer after the effects have started.
  const permission = { isAllowed };
  const setLoginAndToken = vi.fn((_: object) => of({}));
  const changePushSettings = vi.fn((_: object) => of({}));
  const registerOnPushNotificationProvider = vi.fn(() => Promise.resolve());
  TestBed.configureTestingModule({
    providers: [
      provideStore(
        { common: commonReducer, session: sessionReducer, pushNotificationState: pushReducer },
        { runtimeChecks },
      ),
      provideEffects(PushEffects),
      { provide: PushBackendService, useValue: { setLoginAndToken, changePushSettings } },
      {
        provide: PUSH_NOTIFICATIONS,
        useValue: {
          // Reads the permission at each subscription, not when the stream is made.
          isNotificationEnabledAndVisible: () => defer(() => of(permission.isAllowed)),
          registerOnPushNotificationProvider,
        },
      },
      { provide: AppService, useValue: { getDeviceUUID: () => 'phone', getDeviceOS: () => '15' } },
      { provide: LocaleService, useValue: { getLocale: () => 'de' } },
      { provide: LOGGER, useValue: { info: vi.fn(), error: vi.fn() } },
    ],
  });
  TestBed.inject(Actions);
  const store = TestBed.inject(Store);
  const login = () => {
    const identityInfo = { login: 'anna', isGuest: false, isLK2: false, shouldShowGuest: true };
    store.dispatch(sessionIdentityUpdate({ identityInfo }));
    // Differs from the 'de' of the fake LocaleService, so the language in a request tells where it
    // was read.
    store.dispatch(updateCurrentLocale({ localeId: 'fr' }));
    store.dispatch(clientReady({ isGuest: false, login: 'anna', hostname: 'app' }));
  };
  return {
    store,
    login,
    permission,
    setLoginAndToken,
    changePushSettings,
    registerOnPushNotificationProvider,
  };
}

it('sends the token as soon as the phone has one', () => {
  const { store, login, setLoginAndToken, changePushSettings } = start(true);
  login();
  // The stored token is still empty, and the effect waits for one that isn't.
  expect(setLoginAndToken).not.toHaveBeenCalled();
  store.dispatch(pushTokenSet({ pushToken: 'token' }));
  const phone = { fBDeviceUID: 'phone', language: 'de', enabled: true };
  expect(setLoginAndToken).toHaveBeenCalledWith({ ...phone, token: 'token', oSVersion: '15' });
  // Sent by the login itself, which doesn't wait for a token for the settings.
  expect(changePushSettings).toHaveBeenCalledWith(phone);
});

it('sends the token of a client who allows notifications only after the login', () => {
  const { store, login, permission, setLoginAndToken } = start(false);
  login();
  // Granted between login and token: the effect asks for the permission only once the token is
  // there, so it sees the new answer.
  permission.isAllowed = true;
  store.dispatch(pushTokenSet({ pushToken: 'token' }));
  expect(setLoginAndToken).toHaveBeenCalledOnce();
});

it('tells the server after a pause what the client has switched off or on', async () => {
  const off = start(false);
  // With a token in the store, only the refused permission keeps `setLoginAndToken` from being
  // called.
  off.store.dispatch(pushTokenSet({ pushToken: 'token' }));
  off.store.dispatch(appState({ applicationState: 'active' }));
  off.login();
  expect(off.setLoginAndToken).not.toHaveBeenCalled();
  // The last call, because the login also sends settings of its own, in 'de'. The one after the
  // pause takes 'fr' from the store.
  expect(off.changePushSettings).toHaveBeenLastCalledWith({
    fBDeviceUID: 'phone',
    language: 'fr',
    enabled: false,
  });

  // The second phone needs a fresh injector with its own store and mocks.
  TestBed.resetTestingModule();
  const on = start(true);
  on.store.dispatch(appState({ applicationState: 'active' }));
  on.login();
  // Allowed but without a token, so the phone registers.
  expect(on.registerOnPushNotificationProvider).toHaveBeenCalledOnce();
});
