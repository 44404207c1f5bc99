/*
 * Routes to a gallery, whose code is loaded on the first visit, and a status page.
 */
import type { Routes } from '@angular/router';
import { StatusPage } from './status.page';

export const developmentRoutes: Routes = [
  {
    path: 'gallery',
    loadComponent: () => import('@ui/gallery/gallery.page').then((file) => file.GalleryPage),
  },
  { path: 'status', component: StatusPage },
];
