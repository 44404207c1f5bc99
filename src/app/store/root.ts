import {
  ErrorHandler,
  inject,
  makeEnvironmentProviders,
  provideBrowserGlobalErrorListeners,
  provideEnvironmentInitializer,
} from '@angular/core';
import { provideEffects } from '@ngrx/effects';
import { provideRouterStore, routerReducer } from '@ngrx/router-store';
import { provideStore } from '@ngrx/store';
import { address } from '@environments/address';
import { environment } from '@environments/environment';
import { commonReducer, connectionReducer, logsReducer, sessionReducer } from '@core/state/reducers';
import { accountsReducer } from './accounts/reducer';
import { conversionReducer } from './conversion/reducer';
import { provideEffectsErrorPolicy } from './effects-error-policy';
import { AppErrorHandler } from './errors/app-error-handler';
import { instrumentsReducer } from './instruments/reducer';
import { positionsReducer } from './positions/reducer';
import { quoteDeltaMetaReducer, quotesReducer } from './quotes/reducer';
import { LOAD_EFFECTS, LOAD_SLICES, LateEffects, type LoadEffects } from './late-effects';
import { provideReducerErrorPolicy } from './reducer-error-policy';
import { runtimeChecks } from './runtime-checks';
import { usersReducer } from './user/reducer';
import { verificationReducer } from './verification/reducer';
import { watchlistsReducer } from './watchlists/reducer';

/** The state that is there from the start, one line a slice; `lateSlices` is the rest. */
export const slices = {
  connection: connectionReducer(environment.wsConn.guestServer, (host) => address('ws', host)),
  session: sessionReducer,
  users: usersReducer,
  accounts: accountsReducer,
  positions: positionsReducer,
  conversionState: conversionReducer,
  router: routerReducer,
  common: commonReducer,
  watchlistState: watchlistsReducer,
  verificationState: verificationReducer,
  quotes: quotesReducer,
  instruments: instrumentsReducer,
  logs: logsReducer(environment.logsCount),
};

/** `loadEffects` brings what the slices do, in the order in which they start to listen. */
export const provideAppStore = (loadEffects: LoadEffects) =>
  makeEnvironmentProviders([
    provideStore(slices, { metaReducers: [quoteDeltaMetaReducer], runtimeChecks }),
    provideRouterStore(),
    provideReducerErrorPolicy(),
    provideEffectsErrorPolicy(),
    provideEffects(),
    { provide: LOAD_SLICES, useValue: async () => (await import('./late-slices')).lateSlices },
    { provide: LOAD_EFFECTS, useValue: loadEffects },
    provideEnvironmentInitializer(() => inject(LateEffects)),
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: AppErrorHandler },
  ]);
