/*
 * Offers two pages, each loaded when first visited. Only the gallery, which opens dialogs, has a
 * guard on leaving.
 */
import type { Routes } from '@angular/router';
import { modalBackGuard } from '@shell/routes/modal-back.guard';

export const developmentRoutes: Routes = [
  {
    path: 'gallery',
    canDeactivate: [modalBackGuard],
    loadComponent: () => import('./gallery/gallery.page').then((file) => file.GalleryPage),
  },
  { path: 'status', loadComponent: () => import('./status.page').then((file) => file.StatusPage) },
];
