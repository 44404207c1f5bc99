/*
 * Sends a new order and an existing one to the same page, with the same guard, back route and
 * early loading of the chart engine.
 */
import { inject, provideEnvironmentInitializer } from '@angular/core';
import type { Routes } from '@angular/router';
import { AppRoutes, backRouteResolver } from '@core/app-routes';
import { modalBackGuard } from '@shell/routes/modal-back.guard';
import { ChartApiService } from '@features/market';
import { orderBackTarget } from '../common/back-targets';
import { OrderPageComponent } from './screens/order-page.component';

/**
 * The router takes the first match, so the wildcard must stay last. The initializer runs when a
 * route's injector is created, before the page is shown.
 */
export const ordersChildRoutes: Routes = [
  ...['order', 'order/:id'].map((path) => ({
    path,
    component: OrderPageComponent,
    canDeactivate: [modalBackGuard],
    data: backRouteResolver(({ queryParamMap }) => orderBackTarget(queryParamMap).defaultRoute),
    // the full chart is one tap away
    providers: [provideEnvironmentInitializer(() => inject(ChartApiService).loadEngine())],
  })),
  { path: '**', redirectTo: `/${AppRoutes.HOME}` },
];
