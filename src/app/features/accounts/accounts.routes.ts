import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { AppRoutes, fixedBackRoute } from '@core/app-routes';
import { ACCOUNT_DETAILS, accountDetailsGuard } from '@shell/routes/handover.guards';
import { AccountOpeningService } from './opening/account-opening.service';

export const accountsRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    data: fixedBackRoute(AppRoutes.MORE),
    loadComponent: () => import('./screen/accounts.component').then((file) => file.AccountsComponent),
  },
  {
    path: AppRoutes.ACCOUNTS_NEW_REAL,
    data: fixedBackRoute(AppRoutes.ACCOUNTS),
    loadComponent: () =>
      import('./opening/account-real-wrapper.component').then((file) => file.AccountRealWrapperComponent),
  },
  {
    path: AppRoutes.ACCOUNTS_NEW_SUCCESS,
    providers: [
      { provide: ACCOUNT_DETAILS, useFactory: () => inject(AccountOpeningService).accountDetails$ },
    ],
    canActivate: [accountDetailsGuard],
    data: fixedBackRoute(AppRoutes.ACCOUNTS),
    loadComponent: () =>
      import('./opening/account-details.component').then((file) => file.AccountDetailsComponent),
  },
];
