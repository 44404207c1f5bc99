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
import { adviceReducer } from './advice/reducer';
import { chartReducer } from './charts/reducer';
import { conversionReducer } from './conversion/reducer';
import { copyReducer } from './copy/reducer';
import { provideEffectsErrorPolicy } from './effects-error-policy';
import { AppErrorHandler } from './errors/app-error-handler';
import { corpEventsReducer } from './events/reducer';
import { aggregatorReducer } from './feeds/reducer';
import { tradeHistoryReducer } from './history/reducer';
import { hubReducer } from './hub/reducer';
import { defaultInstrumentRulesReducer, instrumentRulesReducer } from './instrument-rules/reducer';
import { instrumentsReducer } from './instruments/reducer';
import { instrumentNewsReducer } from './news/reducer';
import { ordersReducer } from './orders/reducer';
import { positionsReducer } from './positions/reducer';
import { pushReducer } from './push/reducer';
import { quoteDeltaMetaReducer, quotesReducer } from './quotes/reducer';
import { LOAD_EFFECTS, LateEffects, type LoadEffects } from './late-effects';
import { provideReducerErrorPolicy } from './reducer-error-policy';
import { runtimeChecks } from './runtime-checks';
import { instrumentSearchReducer } from './search/reducer';
import { sortingReducer } from './sorting/reducer';
import { transactionsReducer } from './transactions/reducer';
import { usersReducer } from './user/reducer';
import { verificationReducer } from './verification/reducer';
import { watchlistsReducer } from './watchlists/reducer';

/** The state that the whole app shares, one line a slice. */
export const slices = {
  connection: connectionReducer(environment.wsConn.guestServer, (host) => address('ws', host)),
  session: sessionReducer,
  users: usersReducer,
  accounts: accountsReducer,
  orders: ordersReducer,
  positions: positionsReducer,
  conversionState: conversionReducer,
  sortingState: sortingReducer,
  router: routerReducer,
  common: commonReducer,
  tradeHistoryState: tradeHistoryReducer,
  watchlistState: watchlistsReducer,
  vexoAdvising: adviceReducer,
  copyState: copyReducer,
  pushNotificationState: pushReducer,
  hubState: hubReducer,
  verificationState: verificationReducer,
  transactionState: transactionsReducer,
  aggregatorData: aggregatorReducer,
  quotes: quotesReducer,
  instruments: instrumentsReducer,
  instrumentRules: instrumentRulesReducer,
  defaultInstrumentRules: defaultInstrumentRulesReducer,
  instrumentSearchState: instrumentSearchReducer,
  chartState: chartReducer,
  instrumentNewsState: instrumentNewsReducer,
  corpEventsState: corpEventsReducer,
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
    { provide: LOAD_EFFECTS, useValue: loadEffects },
    provideEnvironmentInitializer(() => inject(LateEffects)),
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: AppErrorHandler },
  ]);
