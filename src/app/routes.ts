/*
 * Puts together the app's top-level routes: home, the sign-in screens and the features. Both lists
 * pass through `closing`, which adds the guard for open modals, and `behind`, which puts a common
 * guard in front of the route's own. Most screens are loaded by dynamic import when their route is
 * first needed, while home is part of the main bundle. The router takes the first match, so the
 * order in `routes` counts.
 */
import type { CanActivateFn, Route, Routes } from '@angular/router';
import { AppRoutes, backRouteResolver, homeBackRoute } from '@core/app-routes';
import { copyStartResolver } from '@shell/routes/copy-start.resolver';
import { registrationCredentialsGuard } from '@shell/routes/handover.guards';
import { kitGuard } from '@shell/routes/kit.guard';
import { modalBackGuard, modalHistoryGuard } from '@shell/routes/modal-back.guard';
import {
  accountGuard,
  advisingTagGuard,
  authGuard,
  bzTagGuard,
  guestOnlyGuard,
  lk2MemberGuard,
  startGuard,
} from '@shell/routes/session.guards';
import { wholeStoreGuard } from '@shell/routes/whole-store.guard';
import { HomeScreenComponent } from '@features/market/home/home-screen.component';
import { developmentRoutes } from './development/routes';

/** Whatever leaves these screens closes first what lies over them. */
const leaving = { canDeactivate: [modalBackGuard] };

/** On all other screens only a step back closes that first. */
const closing = (route: Route): Route =>
  route.loadComponent ? { canDeactivate: [modalHistoryGuard], ...route } : route;

/**
 * Copies the routes instead of changing them. The common guard goes first because the router gives
 * priority to the earliest guard that refuses or redirects: REGISTER ends up with `[kitGuard,
 * guestOnlyGuard]`. A route without guards gets just the common one.
 */
const behind = (guard: CanActivateFn, screens: Routes): Routes =>
  screens.map((route) => ({ ...route, canActivate: [guard, ...(route.canActivate ?? [])] }));

/**
 * These stay functions so that nothing is fetched before a route asks for it. Several routes share
 * one module, and a repeated import of it resolves to the instance already loaded.
 */
const registration = () => import('@features/auth/registration/screens');
const password = () => import('@features/auth/password/password.routes');
const seminar = () => import('@features/seminar/screens');

/**
 * Not every route here is for guests: the verification steps require a session. Those without
 * `canActivate`, such as LANDING, are still held by the `kitGuard` that `behind` adds.
 */
const signIn: Routes = [
  {
    path: AppRoutes.LOGIN,
    canActivate: [guestOnlyGuard],
    // whoever was sent here goes back to where the way began, not to a screen that sends him here again
    data: backRouteResolver(({ queryParams }) => (queryParams['redirectURL'] ? undefined : AppRoutes.HOME)),
    loadComponent: () =>
      import('@features/auth/login/login.component').then(({ LoginComponent }) => LoginComponent),
  },
  {
    path: AppRoutes.REGISTER,
    canActivate: [guestOnlyGuard],
    loadComponent: () => registration().then((file) => file.RegisterWrapperComponent),
  },
  {
    path: AppRoutes.LANDING,
    loadComponent: () =>
      import('@features/auth/landing/auth-landing.component').then((file) => file.AuthLandingComponent),
  },
  {
    path: AppRoutes.CREDENTIALS,
    canActivate: [registrationCredentialsGuard],
    data: homeBackRoute,
    loadComponent: () => registration().then((file) => file.CredentialsComponent),
  },
  {
    path: AppRoutes.WELCOME,
    data: homeBackRoute,
    loadComponent: () => registration().then((file) => file.WelcomeComponent),
  },
  {
    path: AppRoutes.KYC_MIDDLE,
    loadComponent: () =>
      import('@features/auth/verification/kyc-prompt.component').then((file) => file.KycPromptComponent),
  },
  {
    path: AppRoutes.VERIFICATION_STEPS,
    canActivate: [authGuard, lk2MemberGuard],
    ...leaving,
    // The `canDeactivate` from `leaving` survives `closing`, which spreads the route after its own
    // default. This screen therefore has `modalBackGuard` in place of `modalHistoryGuard`, not
    // both.
    loadComponent: () =>
      import('@features/auth/verification/verification-steps.component').then(
        (file) => file.VerificationStepsComponent,
      ),
  },
  {
    path: AppRoutes.FORGOT_PASSWORD,
    // A route with `loadChildren` passes through `closing` untouched, so its screens need their
    // own `canDeactivate` in the child routes.
    loadChildren: () => password().then((file) => file.forgotRoutes),
  },
  {
    path: AppRoutes.FORGOT_PASSWORD_RESET,
    loadChildren: () => password().then((file) => file.resetRoutes),
  },
  {
    path: AppRoutes.FORGOT_PASSWORD_CONTINUE,
    loadComponent: () => password().then((file) => file.ResetOutcomeComponent),
  },
];

/**
 * All of these wait behind `wholeStoreGuard` in addition to the guards listed here.
 */
const features: Routes = [
  {
    path: AppRoutes.ACCOUNTS,
    canActivate: [authGuard],
    loadChildren: () => import('@features/accounts/accounts.routes').then((file) => file.accountsRoutes),
  },
  {
    path: AppRoutes.WATCHLISTS,
    canActivate: [startGuard],
    children: ['', ':id'].map((path) => ({
      path,
      // Both paths show the same component, with and without an id. `closing` looks at the top
      // level and doesn't reach children, so `leaving` is spread here.
      loadComponent: () =>
        import('@features/market/watchlists/watchlist.component').then((file) => file.WatchlistComponent),
      data: homeBackRoute,
      ...leaving,
    })),
  },
  {
    path: AppRoutes.PORTFOLIO,
    canActivate: [authGuard],
    loadChildren: () =>
      import('@features/trading/portfolio/portfolio.routes').then(({ portfolioRoutes }) => portfolioRoutes),
  },
  {
    path: AppRoutes.POSITIONS,
    canActivate: [authGuard],
    loadChildren: () =>
      import('@features/trading/positions/positions.routes').then(({ positionsRoutes }) => positionsRoutes),
  },
  {
    path: AppRoutes.ORDERS,
    canActivate: [authGuard],
    loadChildren: () =>
      import('@features/trading/orders/orders.routes').then((file) => file.ordersChildRoutes),
  },
  {
    path: AppRoutes.HISTORY,
    canActivate: [authGuard],
    loadChildren: () =>
      import('@features/trading/history/history.routes').then(({ historyRoutes }) => historyRoutes),
  },
  {
    path: AppRoutes.CHART,
    canActivate: [startGuard],
    loadChildren: () => import('@features/market/chart/chart.routes').then(({ chartRoutes }) => chartRoutes),
  },
  {
    path: AppRoutes.MEMBER_AREA,
    canActivate: [authGuard],
    loadChildren: () =>
      import('@features/member-area/member-area.routes').then((file) => file.memberAreaRoutes),
  },
  {
    path: AppRoutes.MORE,
    canActivate: [startGuard],
    data: homeBackRoute,
    loadComponent: () =>
      import('@features/market/hub/hub-main.component').then((file) => file.HubMainComponent),
  },
  {
    path: AppRoutes.VEXOADVISING,
    canActivate: [authGuard, accountGuard, advisingTagGuard],
    // With the common guard in front, the priority is `wholeStoreGuard`, `authGuard`,
    // `accountGuard`, `advisingTagGuard`. A visitor without a session thus gets the answer of
    // `authGuard` before the tag counts.
    loadChildren: () => import('@features/advice/advice.routes').then((file) => file.adviceRoutes),
  },
  {
    path: AppRoutes.COPY,
    canActivate: [authGuard, bzTagGuard],
    resolve: { onStartResolver: copyStartResolver },
    // The resolver above runs once the guards have passed and before the screens are activated.
    loadChildren: () => import('@features/copy/copy.routes').then((file) => file.copyRoutes),
  },
  {
    path: AppRoutes.CORPORATE_EVENTS,
    canActivate: [startGuard],
    loadChildren: () =>
      import('@features/market/events/events.routes').then((file) => file.CorporateEventsRoutes),
  },
  {
    path: AppRoutes.SEMINAR_REGISTER_SUCCESS,
    canActivate: [startGuard],
    loadComponent: () => seminar().then((file) => file.SeminarSuccessComponent),
  },
  {
    path: AppRoutes.SEMINAR,
    canActivate: [startGuard],
    loadComponent: () => seminar().then((file) => file.SeminarComponent),
  },
  {
    path: AppRoutes.TUTORIALS,
    canActivate: [startGuard],
    loadComponent: () =>
      import('@features/tutorial/trading-tutorial.component').then((file) => file.TradingTutorialComponent),
  },
  {
    path: AppRoutes.VERIFY,
    canActivate: [authGuard, lk2MemberGuard],
    // Comes from the same module as the registration screens, but stands here and so waits for
    // `wholeStoreGuard` rather than `kitGuard`.
    loadComponent: () => registration().then((file) => file.EmailVerificationComponent),
  },
];

/**
 * Home is outside both `behind` groups, so `startGuard` is its single entry guard. The wildcard
 * has to stay last, because a route after it would never be matched. `pathMatch: 'full'` keeps the
 * default redirect from catching longer URLs by their prefix.
 */
export const routes: Routes = [
  // most starts end here: it comes with the app, and is found first
  { path: AppRoutes.HOME, component: HomeScreenComponent, canActivate: [startGuard], ...leaving },
  { path: AppRoutes.DEFAULT, pathMatch: 'full', redirectTo: AppRoutes.HOME },
  ...behind(kitGuard, [...developmentRoutes, ...signIn.map(closing)]),
  ...behind(wholeStoreGuard, features.map(closing)),
  { path: '**', redirectTo: AppRoutes.HOME },
];
