import type { Routes } from '@angular/router';
import { modalBackGuard } from '@shell/routes/modal-back.guard';
import { CopyDealWrapperComponent } from './position/copy-deal-wrapper.component';

export const copyRoutes: Routes = [
  { path: 'position/:id', component: CopyDealWrapperComponent, canDeactivate: [modalBackGuard] },
];
