import { HttpErrorResponse, type HttpInterceptorFn, HttpStatusCode } from '@angular/common/http';
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { ModalController } from '@ionic/angular/modal-controller';
import { Store } from '@ngrx/store';
import { EMPTY, catchError, from, switchMap, throwError } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { AppService } from '@core/app.service';
import { OpenapiConnection } from '@core/network/openapi-connection';
import { sessionIdentityUpdate, sessionUpdate, updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { StoredLogin } from '../session/stored-login';

/** The personal area no longer knows the client: the session ends, and the request with it, without a word. */
export const unauthorizedInterceptor: HttpInterceptorFn = (request, next) => {
  const login = inject(StoredLogin);
  const app = inject(AppService);
  const notifications = inject(OpenapiConnection);
  const modals = inject(ModalController);
  const store = inject(Store);
  const router = inject(Router);

  const endSession = async () => {
    app.removeOpenAPIToken();
    notifications.setAccessToken('');
    await (await modals.getTop())?.dismiss();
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
