import { provideHttpClient } from '@angular/common/http';
import { type ApplicationConfig, inject, provideEnvironmentInitializer } from '@angular/core';
import { provideRouter } from '@angular/router';
import { provideStore } from '@ngrx/store';
import { address } from '@environments/address';
import { environment } from '@environments/environment';
import { provideUi } from '@ui/provide-ui';
import { provideCoreNetwork } from '@core/network/provide-core-network';
import { commonReducer, connectionReducer, logsReducer, sessionReducer } from '@core/state/reducers';
import { provideCommandApi } from '@sdk/core/command-api-module';
import { GuestSession } from '@shell/guest-session';
import { Pause } from '@shell/pause';
import { routes } from './routes';

const socketAddress = (host: string) => address('ws', host);

export const appConfig: ApplicationConfig = {
  providers: [
    provideHttpClient(),
    provideRouter(routes),
    provideUi(),
    provideCoreNetwork(environment.wsConn, environment.openApi),
    provideCommandApi(),
    provideEnvironmentInitializer(() => {
      inject(GuestSession);
      inject(Pause);
    }),
    provideStore(
      {
        connection: connectionReducer(environment.wsConn.guestServer, socketAddress),
        session: sessionReducer,
        common: commonReducer,
        logs: logsReducer(environment.logsCount),
      },
      {
        runtimeChecks: {
          strictStateImmutability: false,
          strictActionImmutability: false,
          strictStateSerializability: false,
          strictActionSerializability: false,
          strictActionTypeUniqueness: true,
        },
      },
    ),
  ],
};
