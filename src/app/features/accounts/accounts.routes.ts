/*
 * Maps the addresses of the accounts section to screens that are loaded on demand, with the guards
 * that decide who may enter or leave them. There are two ways to open a real account, each a form
 * followed by a result screen, and each form brings the script of its result along. In the LK2 way
 * the form and its result are children of one route, which provides
 * `AccountOpenSuccessStateService`, so both share one instance. The other way passes its result on
 * through `ACCOUNT_DETAILS`, which is taken from `AccountOpeningService`.
 */
import { inject } from '@angular/core';
import { type CanActivateFn, Router, type Routes } from '@angular/router';
import { AppRoutes, fixedBackRoute } from '@core/app-routes';
import {
  ACCOUNT_DETAILS,
  AccountOpenSuccessStateService,
  accountDetailsGuard,
  accountOpenedGuard,
  transactionsLoadGuard,
} from '@shell/routes/handover.guards';
import { modalHistoryGuard } from '@shell/routes/modal-back.guard';
import { lk2MemberGuard } from '@shell/routes/session.guards';
import { AccountOpeningService } from './opening/account-opening.service';

/**
 * Used by the form's route and by the result's own. A module is fetched once and then kept, so the
 * second use finds it already there.
 */
const openingResult = () =>
  import('./opening/account-details.component').then((file) => file.AccountDetailsComponent);
/**
 * The same for the LK2 form and its success screen.
 */
const ownPlatformResult = () =>
  import('./own-platform/account-real-open-success.component').then(
    (file) => file.AccountRealOpenSuccessComponent,
  );

/** A result whose script is fetched after the deed may never be shown, and the client would open another account. */
const withResult =
  <Form>(form: () => Promise<Form>, result: () => Promise<unknown>) =>
  async (): Promise<Form> =>
    (await Promise.all([form(), result()]))[0];

/** Where the address names no platform that we know, the client chooses one. */
const platformGuard: CanActivateFn = ({ queryParams }) =>
  ['ovx', 'mt5'].includes(queryParams['platform']) ||
  inject(Router).createUrlTree([AppRoutes.ACCOUNTS, AppRoutes.LK2_TRADING_PLATFORM_SELECTION], {
    queryParams,
  });

/**
 * Spread into the accounts screen and the two opening forms. The result screens, the platform
 * choice and the transactions go without it.
 */
const leaving = { canDeactivate: [modalHistoryGuard] };

/**
 * The LK2 form needs a platform in its query: `platform=mt5` passes, while another value or none
 * redirects to the platform choice with the query parameters kept, so a `from` among them survives
 * the detour.
 */
export const accountsRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    data: fixedBackRoute(AppRoutes.MORE),
    ...leaving,
    loadComponent: () => import('./screen/accounts.component').then((file) => file.AccountsComponent),
  },
  {
    path: AppRoutes.ACCOUNTS_NEW_REAL,
    data: fixedBackRoute(AppRoutes.ACCOUNTS),
    ...leaving,
    loadComponent: withResult(
      () =>
        import('./opening/account-real-wrapper.component').then((file) => file.AccountRealWrapperComponent),
      openingResult,
    ),
  },
  {
    path: AppRoutes.ACCOUNTS_NEW_SUCCESS,
    providers: [
      { provide: ACCOUNT_DETAILS, useFactory: () => inject(AccountOpeningService).accountDetails$ },
    ],
    canActivate: [accountDetailsGuard],
    data: fixedBackRoute(AppRoutes.ACCOUNTS),
    loadComponent: openingResult,
  },
  {
    path: AppRoutes.LK2_TRADING_PLATFORM_SELECTION,
    canActivate: [lk2MemberGuard],
    loadComponent: () =>
      import('./own-platform/trading-platform-selection.component').then(
        (file) => file.TradingPlatformSelectionComponent,
      ),
  },
  {
    path: AppRoutes.LK2_ACCOUNT_REAL_OPEN,
    canActivate: [lk2MemberGuard],
    providers: [AccountOpenSuccessStateService],
    children: [
      {
        path: '',
        pathMatch: 'full',
        canActivate: [platformGuard],
        ...leaving,
        loadComponent: withResult(
          () =>
            import('./own-platform/account-real-open-wrapper.component').then(
              (file) => file.AccountRealOpenWrapperComponent,
            ),
          ownPlatformResult,
        ),
      },
      {
        path: AppRoutes.LK2_ACCOUNT_REAL_OPEN_SUCCESS,
        canActivate: [accountOpenedGuard],
        loadComponent: ownPlatformResult,
      },
    ],
  },
  {
    path: AppRoutes.TRANSACTIONS,
    canActivate: [lk2MemberGuard, transactionsLoadGuard],
    loadChildren: () => import('./transactions/transactions.routes').then((file) => file.transactionsRoutes),
  },
];
