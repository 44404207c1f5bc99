import { HttpErrorResponse, type HttpInterceptorFn, HttpStatusCode } from '@angular/common/http';
import { DOCUMENT, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { EMPTY, catchError, from, switchMap, throwError } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { AppService } from '@core/app.service';
import { sessionIdentityUpdate, sessionUpdate, updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { topModal } from '@ui/modal/top-modal';
import { StoredLogin } from '../session/stored-login';

/** The personal area no longer knows the client: the session ends, and the request with it, without a word. */
export const unauthorizedInterceptor: HttpInterceptorFn = (request, next) => {
  const login = inject(StoredLogin);
  const app = inject(AppService);
  const page = inject(DOCUMENT);
  const store = inject(Store);
  const router = inject(Router);

  const endSession = async () => {
    app.leaveOpenapi();
    await topModal(page)?.dismiss();
    store.dispatch(updateConnectionState({ status: ConnectionStatus.TemporaryDisconnected }));
    // the login screen is for those whom nobody knows
    store.dispatch(sessionUpdate({ authResponse: null }));
    store.dispatch(sessionIdentityUpdate({ identityInfo: null }));
    await router.navigate([AppRoutes.LOGIN], { queryParams: { code: HttpStatusCode.Unauthorized } });
  };

  return next(request).pipe(
    catchError((error: unknown) =>
      error instanceof HttpErrorResponse && error.status === HttpStatusCode.Unauthorized
        ? login.remove().pipe(
            switchMap(() => from(endSession())),
            switchMap(() => EMPTY),
          )
        : throwError(() => error),
    ),
  );
};
