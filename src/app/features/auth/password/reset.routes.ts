/*
 * Routes the empty path to the new password form, behind a guard.
 */
import type { Routes } from '@angular/router';
import { passwordResetGuard } from '@shell/routes/password-reset.guard';
import { PasswordCreateComponent } from './password-create.component';

/**
 * By default a change of the query alone does not run guards again, so a second link with another
 * token would go unchecked.
 */
export const resetRoutes: Routes = [
  {
    path: '',
    canActivate: [passwordResetGuard],
    runGuardsAndResolvers: 'paramsOrQueryParamsChange',
    component: PasswordCreateComponent,
  },
];
