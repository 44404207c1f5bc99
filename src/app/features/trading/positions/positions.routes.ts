/*
 * Routes a position's own page by its id and redirects other paths below it to the positions list.
 * The back target is worked out from the query parameters of the link that opened it.
 */
import type { Routes } from '@angular/router';
import { backRouteResolver } from '@core/app-routes';
import { modalBackGuard } from '@shell/routes/modal-back.guard';
import { dealBackTarget } from '../common/back-targets';
import { positionsRoute } from '../common/portfolio-paths';
import { DealWrapperComponent } from './deal-wrapper.component';

export const positionsRoutes: Routes = [
  {
    path: 'deal/:id',
    component: DealWrapperComponent,
    canDeactivate: [modalBackGuard],
    data: backRouteResolver(({ queryParamMap }) => dealBackTarget(queryParamMap).defaultRoute),
  },
  { path: '**', redirectTo: `/${positionsRoute}` },
];
