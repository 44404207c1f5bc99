import { ErrorHandler, makeEnvironmentProviders, provideBrowserGlobalErrorListeners } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { provideEffects } from '@ngrx/effects';
import { provideRouterStore, routerReducer } from '@ngrx/router-store';
import { provideStore } from '@ngrx/store';
import { address } from '@environments/address';
import { environment } from '@environments/environment';
import { commonReducer, connectionReducer, logsReducer, sessionReducer } from '@core/state/reducers';
import * as AccountsEffects from './accounts/effects';
import { accountsReducer } from './accounts/reducer';
import { adviceReducer } from './advice/reducer';
import * as ChartsEffects from './charts/effects';
import { chartReducer } from './charts/reducer';
import * as ConversionEffects from './conversion/effects';
import { conversionReducer } from './conversion/reducer';
import { copyReducer } from './copy/reducer';
import { provideEffectsErrorPolicy } from './effects-error-policy';
import { AppErrorHandler } from './errors/app-error-handler';
import * as ErrorEffects from './errors/effects';
import * as EventsEffects from './events/effects';
import { corpEventsReducer } from './events/reducer';
import * as FeedsEffects from './feeds/effects';
import { aggregatorReducer } from './feeds/reducer';
import { tradeHistoryReducer } from './history/reducer';
import { hubReducer } from './hub/reducer';
import * as InstrumentRulesEffects from './instrument-rules/effects';
import { defaultInstrumentRulesReducer, instrumentRulesReducer } from './instrument-rules/reducer';
import * as InstrumentsEffects from './instruments/effects';
import { instrumentsReducer } from './instruments/reducer';
import * as OrdersEffects from './orders/effects';
import * as NewsEffects from './news/effects';
import { instrumentNewsReducer } from './news/reducer';
import { ordersReducer } from './orders/reducer';
import * as PositionsEffects from './positions/effects';
import { positionsReducer } from './positions/reducer';
import * as PushEffects from './push/effects';
import { pushReducer } from './push/reducer';
import * as QuotesEffects from './quotes/effects';
import { quoteDeltaMetaReducer, quotesReducer } from './quotes/reducer';
import { runtimeChecks } from './runtime-checks';
import * as SearchEffects from './search/effects';
import { instrumentSearchReducer } from './search/reducer';
import * as SessionEffects from './session/effects';
import * as PhoneEffects from './session/phone.effects';
import * as TrackingEffects from './session/tracking.effects';
import * as SettingsEffects from './settings/effects';
import * as LoginEffects from './settings/login-effects';
import * as StartEffects from './settings/start-effects';
import { sortingReducer } from './sorting/reducer';
import { transactionsReducer } from './transactions/reducer';
import * as UserEffects from './user/effects';
import { usersReducer } from './user/reducer';
import * as VerificationEffects from './verification/effects';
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

/** What the slices do, in the order in which they start to listen. */
const effects: Parameters<typeof provideEffects> = [
  ErrorEffects,
  SessionEffects,
  FeedsEffects,
  AccountsEffects,
  InstrumentsEffects,
  InstrumentRulesEffects,
  PositionsEffects,
  QuotesEffects,
  ConversionEffects,
  OrdersEffects,
  ChartsEffects,
  SearchEffects,
  NewsEffects,
  EventsEffects,
  UserEffects,
  VerificationEffects,
  SettingsEffects,
  StartEffects,
  LoginEffects,
  ...(Capacitor.isNativePlatform() ? [PhoneEffects, TrackingEffects, PushEffects] : []),
];

export const provideAppStore = () =>
  makeEnvironmentProviders([
    provideStore(slices, { metaReducers: [quoteDeltaMetaReducer], runtimeChecks }),
    provideRouterStore(),
    provideEffectsErrorPolicy(),
    provideEffects(...effects),
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: AppErrorHandler },
  ]);
