/*
 * Leads to the chart with or without a symbol in the URL, and starts its engine on the way in.
 */
import { inject, provideEnvironmentInitializer } from '@angular/core';
import type { Routes } from '@angular/router';
import { AppRoutes } from '@core/app-routes';
import { modalBackGuard } from '@shell/routes/modal-back.guard';
import { ChartApiService } from './engine/chart-api.service';
import { ChartSymbolWrapperComponent } from './screen/chart-symbol-wrapper.component';
import { ChartWrapperComponent } from './screen/chart-wrapper.component';

/**
 * Guard and provider stand on the parent, so both screens share them. The initializer runs when
 * the route's injector is created, not at each change of symbol.
 */
export const chartRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: AppRoutes.PATH_VIEW },
  {
    path: AppRoutes.PATH_VIEW,
    canDeactivate: [modalBackGuard],
    // the engine loads while the screen waits for its first bars
    providers: [provideEnvironmentInitializer(() => inject(ChartApiService).loadEngine())],
    children: [
      { path: '', component: ChartWrapperComponent },
      { path: ':symbol', component: ChartSymbolWrapperComponent },
    ],
  },
];
