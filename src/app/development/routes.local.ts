import type { Routes } from '@angular/router';
import { modalBackGuard } from '@shell/routes/modal-back.guard';
import { StatusPage } from './status.page';

export const developmentRoutes: Routes = [
  {
    path: 'gallery',
    canDeactivate: [modalBackGuard],
    loadComponent: () => import('./gallery/gallery.page').then((file) => file.GalleryPage),
  },
  { path: 'status', component: StatusPage },
];
