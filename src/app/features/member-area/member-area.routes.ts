/*
 * Declares the child routes of the member area, whose components are loaded only when they are
 * visited. The plain list holds what is special to a screen; one `map` at the end then gives all
 * of them the same way back and the same guard on leaving.
 */
import { inject } from '@angular/core';
import { type CanActivateFn, Router, type Routes } from '@angular/router';
import { AppRoutes, fixedBackRoute } from '@core/app-routes';
import { OtpSecretService } from '@core/storage/otp-secret.service';
import { modalHistoryGuard } from '@shell/routes/modal-back.guard';
import { lk2SessionGuard, outlastsSession } from '@shell/routes/session.guards';

/** A store that fails lets the client in: the code screen says what is wrong. */
const otpSecretGuard: CanActivateFn = async () => {
  // Both `inject` calls have to run before the first `await` has passed, since the injection
  // context is gone afterwards.
  const general = inject(Router).createUrlTree([AppRoutes.MEMBER_AREA]);
  const hasSecret = await inject(OtpSecretService)
    .has()
    .catch(() => true);
  // Without a secret the navigation is redirected to the member area's first screen.
  return hasSecret || general;
};

const screens: Routes = [
  {
    path: '',
    pathMatch: 'full',
    loadComponent: () =>
      import('./screens/general-settings.component').then((file) => file.GeneralSettingsComponent),
  },
  {
    path: AppRoutes.OTP,
    canActivate: [otpSecretGuard],
    loadComponent: () => import('./code/otp-generator.component').then((file) => file.OtpGeneratorComponent),
  },
  {
    path: AppRoutes.INFO,
    loadComponent: () =>
      import('./screens/info-settings.component').then((file) => file.InfoSettingsComponent),
  },
  {
    path: AppRoutes.PROFILESETTINGS,
    loadComponent: () =>
      import('./screens/profile-settings.component').then((file) => file.ProfileSettingsComponent),
  },
  {
    path: AppRoutes.CHANGE_PASSWORD,
    canActivate: [lk2SessionGuard],
    data: outlastsSession,
    loadComponent: () =>
      import('./screens/change-password.component').then((file) => file.ChangePasswordComponent),
  },
];

/**
 * The back route is spread last, so it wins over a key of the same name in a screen's own data.
 */
export const memberAreaRoutes: Routes = screens.map((screen) => ({
  ...screen,
  data: { ...screen.data, ...fixedBackRoute(AppRoutes.MORE) },
  canDeactivate: [modalHistoryGuard],
}));
