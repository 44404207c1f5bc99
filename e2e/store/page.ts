/*
 * Starts an Angular application without a root component and puts a flat `app` object on the
 * global scope, through which tests dispatch actions and read selectors. Frames handed to
 * `postBinaryMessage` are decoded right in the page and come out of `messages`. The order counts:
 * the late effects have started before `app` appears, and `appInitFinished` goes out last. The
 * compiler import is needed because esbuild leaves Angular's decorators to be compiled at run
 * time.
 */
import '@angular/compiler';
import { provideHttpClient } from '@angular/common/http';
import { runInInjectionContext } from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { type Action, type Selector, Store } from '@ngrx/store';
import { filter, firstValueFrom, Subject } from 'rxjs';
import { environment } from '@environments/environment';
import type { DecodedMessage } from '@core/network/decoded-message';
import { decodeFrame } from '@core/network/frame-decoder';
import { ParsingService } from '@core/network/parsing.service';
import { provideCoreNetwork } from '@core/network/provide-core-network';
import * as CoreActions from '@core/state/actions';
import { selectActiveInstrument } from '@core/state/selectors';
import { IndexedDbStorageService, IndexedDbStoreName } from '@core/storage/indexed-db-storage.service';
import { providePlatform } from '@shell/platform/provide-platform';
import { AuthService } from '@shell/session/auth.service';
import * as ChartActions from '@store/charts/actions';
import * as ChartSelectors from '@store/charts/selectors';
import * as InstrumentActions from '@store/instruments/actions';
import * as OrderActions from '@store/orders/actions';
import * as OrderSelectors from '@store/orders/selectors';
import { QuoteHold } from '@store/quotes/quote-hold';
import * as QuoteSelectors from '@store/quotes/selectors';
import { effects } from '@store/effects-list';
import { LateEffects } from '@store/late-effects';
import { provideAppStore } from '@store/root';
import { TOTP_GENERATOR, VERIFICATION_DIALOGS } from '@shell/session/second-factors';
import type { ConfigDocument } from '@store/settings/stored-settings';
import { provideTranslations } from '@ui/translation/provide-translations';

// The app's store with its line to the broker, in a page without any screen.

const messages = new Subject<DecodedMessage>();
/**
 * Takes the place of ParsingService below. A Subject replays nothing, so a message reaches just
 * those who have subscribed by then.
 */
const parsing: Pick<ParsingService, 'messages' | 'postBinaryMessage'> = {
  messages,
  postBinaryMessage: (frame) => decodeFrame(new Uint8Array(frame), (message) => messages.next(message)),
};

/**
 * With Angular the last provider of a token wins, so `parsing` has to stay behind the providers
 * that could bring a ParsingService of their own. The two second-factor tokens get empty objects:
 * they can be injected, but have no methods to call.
 */
const { injector } = await createApplication({
  providers: [
    provideHttpClient(),
    provideRouter([]),
    provideTranslations(),
    provideCoreNetwork(environment.wsConn, environment.openApi),
    provideAppStore(() => Promise.resolve(effects)),
    providePlatform(),
    [VERIFICATION_DIALOGS, TOTP_GENERATOR].map((provide) => ({ provide, useValue: {} })),
    { provide: ParsingService, useValue: parsing },
  ],
});
const store = injector.get(Store);
// Angular creates services when they are first asked for, so this call is made for the creation
// alone and its result is dropped.
injector.get(AuthService);
await injector.get(LateEffects).start();

/**
 * The spreads share one namespace with the helpers: of two equal names the later one wins, so an
 * exported action or selector called `select` would replace the helper.
 */
export const app = {
  dispatch: (action: Action) => store.dispatch(action),
  /** The value now. */
  select: <Value>(selector: Selector<object, Value>): Value => store.selectSignal(selector)(),
  /** The first value that there is. */
  first: <Value>(selector: Selector<object, Value>) =>
    firstValueFrom(store.select(selector).pipe(filter((value) => value !== null && value !== undefined))),
  /** What the local database keeps of the settings. */
  storedSettings: () =>
    firstValueFrom(
      injector
        .get(IndexedDbStorageService)
        .getStorage(IndexedDbStoreName.CONFIG)
        .getItem<ConfigDocument>('default'),
    ),
  // Angular's `inject()` throws outside an injection context, which a test's call from the page
  // doesn't have.
  newQuoteHold: () => runInInjectionContext(injector, () => new QuoteHold()),
  ...CoreActions,
  ...ChartActions,
  ...ChartSelectors,
  ...InstrumentActions,
  ...OrderActions,
  ...OrderSelectors,
  ...QuoteSelectors,
  selectActiveInstrument,
};
export type StorePage = typeof app;
Object.assign(globalThis, { app });
// Runs in the same task as the assignment above, so no call from a test can get in between.
store.dispatch(CoreActions.appInitFinished());
