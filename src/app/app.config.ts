import { provideHttpClient } from '@angular/common/http';
import type { ApplicationConfig } from '@angular/core';
import { provideStore } from '@ngrx/store';
import { address } from '@environments/address';
import { environment } from '@environments/environment';
import { commonReducer, connectionReducer, logsReducer, sessionReducer } from '@core/state/reducers';

const socketAddress = (host: string) => address('ws', host);

export const appConfig: ApplicationConfig = {
  providers: [
    provideHttpClient(),
    provideStore(
      {
        connection: connectionReducer({ url: socketAddress(environment.wsConn.guestServer) }, socketAddress),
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
