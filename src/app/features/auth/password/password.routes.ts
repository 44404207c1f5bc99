import type { Routes } from '@angular/router';
import { AppRoutes } from '@core/app-routes';
import { passwordResetGuard } from '@shell/routes/password-reset.guard';
import { ForgotPasswordComponent } from './forgot-password.component';
import { PasswordCreateComponent } from './password-create.component';
import { ResetOutcomeComponent } from './reset-outcome.component';

export { ResetOutcomeComponent };

// The forms come together with their outcome, whose script could be missing once the password has been changed.

export const forgotRoutes: Routes = [
  { path: '', component: ForgotPasswordComponent },
  { path: AppRoutes.FORGOT_PASSWORD_CONTINUE, component: ResetOutcomeComponent },
  { path: AppRoutes.FORGOT_PASSWORD_SUCCESS, component: ResetOutcomeComponent },
];

export const resetRoutes: Routes = [
  {
    path: '',
    canActivate: [passwordResetGuard],
    runGuardsAndResolvers: 'paramsOrQueryParamsChange',
    component: PasswordCreateComponent,
  },
];
