/*
 * Builds one child route for each shown kind, all inside the same calendar frame, and passes the
 * kind on as route data. Leaving a list is subject to the guard for open dialogs.
 */
import type { Routes } from '@angular/router';
import { homeBackRoute } from '@core/app-routes';
import { modalBackGuard } from '@shell/routes/modal-back.guard';
import { CorporateEventKind } from '@store/events/model';
import { CorporateEventsListComponent } from './corporate-events-list.component';
import { CorporateEventsComponent } from './corporate-events.component';
import { shownKinds } from './kinds';

/**
 * An empty path is a prefix of every address, so both redirects need the full match.
 */
export const CorporateEventsRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'list' },
  {
    path: 'list',
    component: CorporateEventsComponent,
    data: homeBackRoute,
    children: [
      { path: '', pathMatch: 'full', redirectTo: CorporateEventKind.DIVIDENDS },
      ...shownKinds.map((kind) => ({
        path: kind,
        component: CorporateEventsListComponent,
        canDeactivate: [modalBackGuard],
        data: { transition: kind },
      })),
    ],
  },
];
