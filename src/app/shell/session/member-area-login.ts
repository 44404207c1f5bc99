/*
 * Logs in with two REST requests in a row: the credentials bring a bearer token, which is saved
 * through AppService and then exchanged for a second token. That second token is put into an
 * AuthorizeResponse. Both answers go through unwrapLogin, which sorts the refusals into the errors
 * that callers tell apart.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map, pipe, switchMap, tap } from 'rxjs';
import { AppService } from '@core/app.service';
import { fill } from '@core/codec/record';
import { ApiError } from '@core/errors/api-error';
import { CaptchaNeededError } from '@core/errors/login-errors';
import { ProfileApi } from '@core/rest/apis';
import { AuthorizationResult, CaptchaVersion, ExternalService } from '@core/rest/codes';
import { isRestFailure, unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { APP_ENVIRONMENT, LOGGER } from '@core/tokens';
import { AuthResult, AuthorizeResponse, type CaptchaToken, CaptchaType } from '@sdk/users/login';
import type { Credentials } from './auth.service';

/** Logs in to the personal area, which then hands out a token for the trading server. */
@Injectable({ providedIn: 'root' })
export class MemberAreaLogin {
  private readonly profile = inject(ProfileApi);
  private readonly app = inject(AppService);
  private readonly environment = inject(APP_ENVIRONMENT);
  private readonly logger = inject(LOGGER);

  /** Answers as the trading server answers a login of its own. */
  authorize({ login, password, captchaToken }: Credentials): Observable<AuthorizeResponse> {
    // Without a captcha this is undefined, and spreading undefined below leaves the key out of the
    // body.
    const captcha_token = toRestCaptchaToken(captchaToken);
    const authorizationRequestBody = {
      email: login,
      password,
      remember_me: true,
      ...(captcha_token && { captcha_token }),
    };
    // The exchange starts only after saveOpenAPIToken has emitted, and it sends what that emits. A
    // refused first request ends the stream before anything is saved.
    return this.profile.authorize({ authorizationRequestBody }).pipe(
      unwrapLogin(),
      switchMap(({ access_token }) => this.app.saveOpenAPIToken(access_token)),
      tap(() => this.logger.info('The bearer token of the personal area was received')),
      switchMap((access_token) => {
        const authorizationExternalRequestBody = { access_token, service: ExternalService.Ombrix };
        return this.profile.authorizeExternal({ authorizationExternalRequestBody });
      }),
      unwrapLogin(),
      map(({ access_token }) =>
        fill(AuthorizeResponse, {
          token: access_token,
          serverAddress: this.environment.wsConn.defaultTradingServer,
          rememberMe: true,
          isLK2: true,
          authResult: AuthResult.Authorized,
        }),
      ),
    );
  }
}

/**
 * Any type other than V2 is sent as V3.
 */
export function toRestCaptchaToken(token: CaptchaToken | undefined) {
  if (!token) return undefined;
  const type = token.type === CaptchaType.V2 ? CaptchaVersion.V2 : CaptchaVersion.V3;
  return { value: token.value ?? '', type };
}

/**
 * What the handler throws goes on as the error of the stream, since catchError passes on whatever
 * its callback throws.
 */
const unwrapLogin = <Data>() =>
  pipe(
    unwrapRestResponse<Data>(),
    catchError((failure: unknown): Observable<never> => {
      // A failure that is no REST answer carries no result to switch on, so it passes through
      // unchanged.
      if (!isRestFailure(failure)) throw failure;
      switch (failure.data?.result) {
        case AuthorizationResult.TemporaryBlocked:
          // Here the result itself becomes the error's code, with the server's message and data
          // beside it.
          throw new ApiError(failure.data.result, failure.msg, failure.data);
        case AuthorizationResult.CaptchaNeeded:
          throw new CaptchaNeededError();
        default:
          throw failure;
      }
    }),
  );
