/*
 * Gathers the providers of the root injector: the HTTP client with its interceptors, the router
 * and its address strategy, then locale, interface, network, store and start-up. Other folders
 * supply most entries as functions, and the environment passes its addresses to those that need
 * them. The effects come through a dynamic import, which keeps them out of the code that is loaded
 * first.
 */
import { LocationStrategy } from '@angular/common';
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import type { ApplicationConfig } from '@angular/core';
import { provideRouter, withComponentInputBinding, withRouterConfig } from '@angular/router';
import { environment } from '@environments/environment';
import { languageInterceptor } from '@core/locale/language.interceptor';
import { provideLocale } from '@core/locale/provide-locale';
import { provideCoreNetwork } from '@core/network/provide-core-network';
import { provideAppStore } from '@store/root';
import { secondFactorInterceptor } from '@shell/http/second-factor.interceptor';
import { unauthorizedInterceptor } from '@shell/http/unauthorized.interceptor';
import { providePlatform } from '@shell/platform/provide-platform';
import { provideStart } from '@shell/start/provide-start';
import { LkModeLocationStrategy } from '@ui/address/lk-mode-location-strategy';
import { provideSecondFactors } from '@features/auth/provide-second-factors';
import { provideUi } from '@ui/provide-ui';
import { developmentTools } from './development/tools';
import { routes } from './routes';

/**
 * Order counts here. A request passes the interceptors from top to bottom and its response comes
 * back from bottom to top, so unauthorizedInterceptor sees a response before
 * secondFactorInterceptor does. Where two entries provide the same token, the later one wins.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    provideHttpClient(
      withInterceptors([
        languageInterceptor(environment.openApi.url),
        secondFactorInterceptor,
        unauthorizedInterceptor,
      ]),
    ),
    provideRouter(
      routes,
      // a route's parameters and query are inputs of its screen, and its children inherit its data
      withComponentInputBinding(),
      withRouterConfig({ paramsInheritanceStrategy: 'always' }),
    ),
    { provide: LocationStrategy, useClass: LkModeLocationStrategy },
    provideLocale(),
    provideUi(),
    provideCoreNetwork(environment.wsConn, environment.openApi),
    provideAppStore(() => import('./effects').then(({ effects }) => effects)),
    developmentTools,
    provideStart(),
    provideSecondFactors(),
    providePlatform(),
  ],
};
