import { provideHttpClient } from '@angular/common/http';
import { type ApplicationConfig, inject, provideEnvironmentInitializer } from '@angular/core';
import { provideRouter } from '@angular/router';
import { environment } from '@environments/environment';
import { provideCoreNetwork } from '@core/network/provide-core-network';
import { provideCommandApi } from '@sdk/core/command-api-module';
import { provideAppStore } from '@store/root';
import { provideUi } from '@ui/provide-ui';
import { GuestSession } from '@shell/guest-session';
import { Pause } from '@shell/pause';
import { routes } from './routes';

export const appConfig: ApplicationConfig = {
  providers: [
    provideHttpClient(),
    provideRouter(routes),
    provideUi(),
    provideCoreNetwork(environment.wsConn, environment.openApi),
    provideCommandApi(),
    provideAppStore(),
    provideEnvironmentInitializer(() => {
      inject(GuestSession);
      inject(Pause);
    }),
  ],
};
