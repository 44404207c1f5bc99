/*
 * Opens a single trade under `rec/:id`; the wildcard comes last, because the router takes the
 * first match, and its leading slash makes the redirect absolute.
 */
import type { Routes } from '@angular/router';
import { fixedBackRoute } from '@core/app-routes';
import { historyRoute } from '../common/portfolio-paths';
import { HistoryItemDetailComponent } from './history-item-detail.component';

export const historyRoutes: Routes = [
  { path: 'rec/:id', component: HistoryItemDetailComponent, data: fixedBackRoute(historyRoute) },
  { path: '**', redirectTo: `/${historyRoute}` },
];
