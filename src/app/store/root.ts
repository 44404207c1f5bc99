import { makeEnvironmentProviders } from '@angular/core';
import { provideEffects } from '@ngrx/effects';
import { provideStore } from '@ngrx/store';
import { address } from '@environments/address';
import { environment } from '@environments/environment';
import { commonReducer, connectionReducer, logsReducer, sessionReducer } from '@core/state/reducers';

/** The state that the whole app shares, one line a slice. */
const slices = {
  connection: connectionReducer(environment.wsConn.guestServer, (host) => address('ws', host)),
  session: sessionReducer,
  common: commonReducer,
  logs: logsReducer(environment.logsCount),
};

/** What the slices do, in the order in which they start to listen. */
const effects: Parameters<typeof provideEffects> = [];

export const provideAppStore = () =>
  makeEnvironmentProviders([
    provideStore(slices, {
      // records, maps and the socket's callbacks are kept as they are, and are never changed in place
      runtimeChecks: {
        strictStateImmutability: false,
        strictActionImmutability: false,
        strictStateSerializability: false,
        strictActionSerializability: false,
        strictActionTypeUniqueness: true,
      },
    }),
    provideEffects(...effects),
  ]);
