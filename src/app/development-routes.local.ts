import type { Routes } from '@angular/router';

export const developmentRoutes: Routes = [
  {
    path: 'gallery',
    loadComponent: () => import('@ui/gallery/gallery.page').then((file) => file.GalleryPage),
  },
];
