import type { Routes } from '@angular/router';

/** The local build puts another file in this one's place. */
export const developmentRoutes: Routes = [];
