import { HttpErrorResponse, type HttpInterceptorFn, HttpStatusCode } from '@angular/common/http';
import { DOCUMENT, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { EMPTY, catchError, from, switchMap, throwError } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { AppService } from '@core/app.service';
import { injectSessionEnd } from '@core/session-end';
import { updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { StoredLogin } from '@core/storage/stored-login';
import { topModal } from '@ui/modal/top-modal';
import { bearerOf } from './bearer';

/**
 * The personal area no longer knows the client: the session ends, and the request with it, without a word. The answer
 * to a request that was signed by another token ends nothing but that request.
 */
export const unauthorizedInterceptor: HttpInterceptorFn = (request, next) => {
  const login = inject(StoredLogin);
  const app = inject(AppService);
  const page = inject(DOCUMENT);
  const store = inject(Store);
  const router = inject(Router);
  const endSession = injectSessionEnd();

  const bearer = bearerOf(request);
  const leave = async () => {
    await topModal(page)?.dismiss();
    store.dispatch(updateConnectionState({ status: ConnectionStatus.TemporaryDisconnected }));
    // the login screen is for those whom nobody knows
    endSession('The personal area no longer knows the client');
    await router.navigate([AppRoutes.LOGIN], { queryParams: { code: HttpStatusCode.Unauthorized } });
  };

  return next(request).pipe(
    catchError((error: unknown) => {
      if (!(error instanceof HttpErrorResponse) || error.status !== HttpStatusCode.Unauthorized)
        return throwError(() => error);
      if (!bearer || !app.isOfSession(bearer)) return EMPTY;
      // out of force at once: other requests of the session are being refused too
      app.leaveOpenapi();
      return login.clear().pipe(
        switchMap(() => from(leave())),
        switchMap(() => EMPTY),
      );
    }),
  );
};
