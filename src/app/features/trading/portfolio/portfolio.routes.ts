/*
 * Maps the portfolio's addresses to its three lists, which open inside the shared portfolio page.
 */
import type { Routes } from '@angular/router';
import { AppRoutes, homeBackRoute } from '@core/app-routes';
import { modalBackGuard } from '@shell/routes/modal-back.guard';
import { DealListWrapperComponent } from './lists/deal-list-wrapper.component';
import { HistoryListComponent } from './lists/history-list.component';
import { OrderListWrapperComponent } from './lists/order-list-wrapper.component';
import { PortfolioComponent } from './portfolio.component';

/**
 * Spread into each list's route, so they share one guard and one data object.
 */
const list = { canDeactivate: [modalBackGuard], data: homeBackRoute };

/**
 * The redirect needs `pathMatch: 'full'`, because an empty path is a prefix of every address and
 * would catch the lists' own.
 */
export const portfolioRoutes: Routes = [
  {
    path: '',
    component: PortfolioComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: AppRoutes.POSITIONS },
      { path: AppRoutes.POSITIONS, component: DealListWrapperComponent, ...list },
      { path: AppRoutes.ORDERS, component: OrderListWrapperComponent, ...list },
      { path: AppRoutes.HISTORY, component: HistoryListComponent, ...list },
    ],
  },
];
