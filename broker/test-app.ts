/*
 * Starts the app's real services inside a test and returns handles to drive them. `startApp` first
 * replaces the globals and the environment, then loads the app's modules, sets up Angular's
 * `TestBed` with them and starts the late effects. Only what needs a browser or a screen is
 * swapped: toasts, the parsing thread and the database. The test then logs in, sends commands and
 * reads the store through the returned object.
 */
import '@angular/compiler';
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { BrowserTestingModule, platformBrowserTesting } from '@angular/platform-browser/testing';
import { provideRouter } from '@angular/router';
import { type Selector, Store } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { filter, firstValueFrom, of, Subject } from 'rxjs';
import { vi } from 'vitest';
import { WebSocket } from 'ws';
import type { DecodedMessage } from '@core/network/decoded-message';
import { decodeFrame } from '@core/network/frame-decoder';
import { PASSWORD } from './users/people';

// Angular allows this once per test environment, and it has to come before any
// `configureTestingModule`.
TestBed.initTestEnvironment(BrowserTestingModule, platformBrowserTesting());

/** The app without its screens: the real store, session and servers' lines, in this process. */
export async function startApp(port: number, lkMode: 'lk2' | null = null) {
  vi.stubGlobal('WebSocket', WebSocket);
  // the app expects its broker one port above
  vi.stubGlobal('location', new URL(`http://localhost:${port - 1}`));
  // `doMock` is not hoisted and affects only later imports. That is why the app's modules are
  // imported dynamically below; a static import at the top would load the ordinary environment.
  vi.doMock('@environments/environment', () => import('@environments/environment.local'));
  const { environment } = await import('@environments/environment');
  const { languageInterceptor } = await import('@core/locale/language.interceptor');
  const { NetworkManager } = await import('@core/network/network-manager');
  const { provideCoreNetwork } = await import('@core/network/provide-core-network');
  const { IndexedDbStorageService } = await import('@core/storage/indexed-db-storage.service');
  const { ParsingService } = await import('@core/network/parsing.service');
  const { injectCommands } = await import('@sdk/inject-commands');
  const { secondFactorInterceptor } = await import('@shell/http/second-factor.interceptor');
  const { unauthorizedInterceptor } = await import('@shell/http/unauthorized.interceptor');
  const { providePlatform } = await import('@shell/platform/provide-platform');
  const { AuthService } = await import('@shell/session/auth.service');
  const { LK_MODE } = await import('@shell/session/lk-mode');
  const { effects } = await import('../src/app/effects');
  const { LateEffects } = await import('@store/late-effects');
  const { provideAppStore } = await import('@store/root');
  const { ToastService } = await import('@ui/toast/toast.service');
  const { provideSecondFactors } = await import('@features/auth/provide-second-factors');

  // Set on the prototype before any manager is created, so registrations made during the start are
  // recorded too. The spy still calls the real method.
  const listening = vi.spyOn(NetworkManager.prototype, 'onNotification');
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(
        withInterceptors([
          languageInterceptor(environment.openApi.url),
          secondFactorInterceptor,
          unauthorizedInterceptor,
        ]),
      ),
      provideRouter([]),
      provideTranslateService(),
      provideCoreNetwork(environment.wsConn, environment.openApi),
      provideAppStore(() => Promise.resolve(effects)),
      provideSecondFactors(),
      providePlatform(),
      // there is nothing here to show them on
      { provide: ToastService, useValue: { showMessage: () => {} } },
      { provide: LK_MODE, useValue: lkMode },
      { provide: ParsingService, useClass: ParsingHere },
      { provide: IndexedDbStorageService, useValue: { getStorage: () => forgetful } },
    ],
  });
  const store = TestBed.inject(Store);
  // Awaited before the handles are given out, so a test does not act before the late effects have
  // been started.
  await TestBed.inject(LateEffects).start();
  const session = TestBed.inject(AuthService);
  return {
    store,
    inject: TestBed.inject.bind(TestBed),
    // The real `injectCommands` expects an injection context, which a plain test function does not
    // have.
    commands: <Service>(service: Parameters<typeof injectCommands<Service>>[0]) =>
      TestBed.runInInjectionContext(() => injectCommands(service)),
    // Resolves with the first value, which a store selection emits on subscribing: the present
    // state, not a later change.
    now: <State, Value>(selector: Selector<State, Value>) => firstValueFrom(store.select(selector)),
    /** The ids of the notifications that the app has a use for. */
    listenedTo: () => listening.mock.calls.flatMap(([id]) => id ?? []),
    // Waits for the session's first word, whatever it is, then logs in, and returns only once the
    // session reports that it is ready. A refused login throws the session's own error, so a test
    // can expect it.
    async login(login: string) {
      await firstValueFrom(session.isReady$);
      const { result, error } = await firstValueFrom(session.login({ login, password: PASSWORD }));
      if (!result) throw error;
      await firstValueFrom(session.isReady$.pipe(filter(Boolean)));
    },
  };
}

/**
 * Emits once and completes, so code that waits for a write to finish goes on.
 */
const nothing = () => of(null);
/** There is no database here. */
const forgetful = {
  // Finds nothing, even after `setItem`, so no stored state carries over from one start to the
  // next.
  getItem: () => of(undefined),
  setItem: nothing,
  changeItem: nothing,
  removeItem: nothing,
  clearStorage: nothing,
};

/** There is no second thread here. */
class ParsingHere {
  /**
   * A plain subject keeps nothing: messages that arrive before someone subscribes are lost.
   */
  readonly messages = new Subject<DecodedMessage>();
  /**
   * Decodes the frame on the calling thread and passes each message on singly, as one frame may
   * hold several.
   */
  postBinaryMessage = (frame: ArrayBuffer) =>
    decodeFrame(new Uint8Array(frame), (message) => this.messages.next(message));
}
