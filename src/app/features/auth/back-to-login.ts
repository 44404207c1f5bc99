/*
 * Describes the way back to the login: a translation key and a default route.
 */
import { AppRoutes } from '@core/app-routes';
import type { NavigateBackModel } from '@ui/back/navigate-back.component';

export const backToLogin: NavigateBackModel = {
  text: 'components.app.pathToLogin',
  defaultRoute: AppRoutes.LOGIN,
};
