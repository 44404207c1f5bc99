import type { Routes } from '@angular/router';
import { developmentRoutes } from './development-routes';
import { StatusPage } from './status.page';

export const routes: Routes = [...developmentRoutes, { path: '', component: StatusPage }];
