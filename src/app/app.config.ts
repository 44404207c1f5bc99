import { provideHttpClient } from '@angular/common/http';
import type { ApplicationConfig } from '@angular/core';
import { provideRouter, withComponentInputBinding, withRouterConfig } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { environment } from '@environments/environment';
import { provideLocale } from '@core/locale/provide-locale';
import { provideCoreNetwork } from '@core/network/provide-core-network';
import { provideCommandApi } from '@sdk/core/command-api-module';
import { provideAppStore } from '@store/root';
import { provideStart } from '@shell/start/provide-start';
import { provideUi } from '@ui/provide-ui';
import * as TradingNotices from '@features/trading/common/notice-effects';
import { absentServices } from './absent-services';
import { routes } from './routes';

export const appConfig: ApplicationConfig = {
  providers: [
    provideHttpClient(),
    provideRouter(
      routes,
      // a route's parameters and query are inputs of its screen, and its children inherit its data
      withComponentInputBinding(),
      withRouterConfig({ paramsInheritanceStrategy: 'always' }),
    ),
    provideLocale(),
    provideUi(),
    provideCoreNetwork(environment.wsConn, environment.openApi),
    provideCommandApi(),
    provideAppStore(),
    provideEffects(TradingNotices),
    provideStart(),
    absentServices,
  ],
};
