/*
 * Maps the addresses of the advice feature to its screens. They are children of
 * AdviceOutletComponent, so its decision about the account's plan comes before any of them is
 * rendered. The data of a route tells where back leads: from the intro to home, from the others to
 * the intro.
 */
import type { Routes } from '@angular/router';
import { AppRoutes, fixedBackRoute, homeBackRoute } from '@core/app-routes';
import { modalBackGuard, modalHistoryGuard } from '@shell/routes/modal-back.guard';
import { AdviceOutletComponent } from './advice-outlet.component';
import { FinalizeComponent } from './plan/finalize.component';
import { PlanViewComponent } from './plan/plan-view.component';
import { WelcomeComponent } from './plan/welcome.component';
import { PortfolioSelectionComponent } from './portfolios/portfolio-selection.component';
import { QuestionOptionsComponent } from './questions/question-options.component';

const toWelcome = fixedBackRoute(`${AppRoutes.VEXOADVISING}/${AppRoutes.VEXOADVISING_INTRO}`);

/**
 * The redirect needs pathMatch 'full': an empty path is a prefix of every address, so it would
 * otherwise catch the children listed after it too.
 */
export const adviceRoutes: Routes = [
  {
    path: '',
    component: AdviceOutletComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: AppRoutes.VEXOADVISING_INTRO },
      { path: AppRoutes.VEXOADVISING_INTRO, component: WelcomeComponent, data: homeBackRoute },
      { path: `${AppRoutes.VEXOADVISING_QA}/:id`, component: QuestionOptionsComponent, data: toWelcome },
      {
        path: AppRoutes.VEXOADVISING_PORTFOLIOS,
        component: PortfolioSelectionComponent,
        canDeactivate: [modalBackGuard],
        data: toWelcome,
      },
      { path: AppRoutes.VEXOADVISING_FINALIZE, component: FinalizeComponent, data: toWelcome },
      {
        path: `${AppRoutes.VEXOADVISING_VIEW}/:id`,
        component: PlanViewComponent,
        canDeactivate: [modalHistoryGuard],
        data: toWelcome,
      },
    ],
  },
];
