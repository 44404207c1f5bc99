import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { catchError, map, of, tap } from 'rxjs';
import { AppService } from '@core/app.service';
import { ProfileApi } from '@core/rest/apis';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { LOGGER } from '@core/tokens';

/** Checks the link of the e-mail before a new password is typed. The screen says so when it is no good. */
export const passwordResetGuard: CanActivateFn = (route) => {
  const app = inject(AppService);
  const logger = inject(LOGGER);
  const isNoGood = (reason: string) => {
    logger.info(`Password reset: ${reason}`);
    route.data = { ...route.data, error: true };
    return true;
  };

  const token = route.queryParamMap.get('token');
  const code = route.queryParamMap.get('code');
  if (!token || !code) return isNoGood('empty token or code');
  const resetPasswordCheckRequestBody = { reset_token: token, code };
  return inject(ProfileApi)
    .resetPasswordCheck({ resetPasswordCheckRequestBody })
    .pipe(
      unwrapRestResponse(),
      // a client who is logged in keeps his own bearer
      tap(() => app.getOpenAPIToken() || app.setOpenAPIToken(token)),
      map(() => true),
      catchError((failure: unknown) =>
        of(isNoGood(`wrong token or code after server check ${JSON.stringify(failure)}`)),
      ),
    );
};
