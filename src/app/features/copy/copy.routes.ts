/*
 * Maps the paths of copy trading to components, with the guards for entering and leaving them. The
 * overview is a shell whose pages are made from the keys of copyPages, so a new key there gets its
 * route, its leave guard and its back target without a change here.
 */
import type { Routes } from '@angular/router';
import { AppRoutes, backRouteResolver, homeBackRoute } from '@core/app-routes';
import { modalBackGuard } from '@shell/routes/modal-back.guard';
import { accountGuard } from '@shell/routes/session.guards';
import { ContestComponent } from './pages/contest.component';
import { CopyPageComponent } from './pages/copy-page.component';
import { copyPages } from './pages/copy-pages';
import { CopyShellComponent } from './pages/copy-shell.component';
import { CopyDealWrapperComponent } from './position/copy-deal-wrapper.component';
import { TraderComponent } from './trader/trader.component';

const { COPY, COPY_OVERVIEW, COPY_TOP } = AppRoutes;

/**
 * The empty paths need a full match, since an empty prefix fits every address. Back from a trader
 * goes to redirectUrl if the query has one, else to the overview page named by from, else to
 * COPY_TOP.
 */
export const copyRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: COPY_OVERVIEW },
  {
    path: COPY_OVERVIEW,
    component: CopyShellComponent,
    canActivate: [accountGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: COPY_TOP },
      ...[...copyPages.keys()].map((path) => ({
        path,
        component: CopyPageComponent,
        canDeactivate: [modalBackGuard],
        data: { transition: path, ...homeBackRoute },
      })),
    ],
  },
  { path: AppRoutes.COPY_RATING_CONTEST_ROUTE, component: ContestComponent },
  {
    path: 'trader/:id',
    component: TraderComponent,
    canActivate: [accountGuard],
    canDeactivate: [modalBackGuard],
    data: backRouteResolver(
      ({ queryParamMap: query }) =>
        query.get('redirectUrl') ?? `${COPY}/${COPY_OVERVIEW}/${query.get('from') ?? COPY_TOP}`,
    ),
  },
  {
    path: 'position/:id',
    component: CopyDealWrapperComponent,
    canActivate: [accountGuard],
    canDeactivate: [modalBackGuard],
  },
];
