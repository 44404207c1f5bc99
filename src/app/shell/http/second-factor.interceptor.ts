import { type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { InjectionToken, inject } from '@angular/core';
import { Router } from '@angular/router';
import { type Observable, concatMap, defaultIfEmpty, map, of, tap } from 'rxjs';
import { AppService } from '@core/app.service';
import { TwoFactorFailedError, UnsupportedTwoFactorMethodError } from '@core/errors/login-errors';
import { AuthorizeCode, FactorType } from '@core/rest/codes';
import { bearerOf } from './bearer';

/**
 * Asks the client for the code of a text message; true once the personal area has accepted it. Fails if that is
 * unknown.
 */
export const SMS_FACTOR = new InjectionToken<() => Observable<boolean | undefined>>('sms-factor-token');

/** The answer to a request may come with a second factor that has to be proved before the answer counts. */
export const secondFactorInterceptor: HttpInterceptorFn = (request, next) => {
  const app = inject(AppService);
  const router = inject(Router);
  const askForSms = inject(SMS_FACTOR);
  const token = bearerOf(request) ?? '';
  const wasOfSession = app.isOfSession(token);

  const prove = (factor: unknown): Observable<void> => {
    if (factor !== FactorType.Sms) throw new UnsupportedTwoFactorMethodError(String(factor));
    // the client has logged out meanwhile, and nobody else can know his code
    if (wasOfSession && !app.isOfSession(token)) throw new TwoFactorFailedError();
    // on the way from an e-mail nobody is logged in: the link's own token signs the dialog's requests
    const linkToken = decodeURIComponent(/token=([^&]*)/.exec(router.url)?.[1] ?? '');
    const replaced = app.getOpenAPIToken();
    if (linkToken) app.setOpenAPIToken(linkToken);
    const giveBack = () => {
      if (linkToken && replaced) app.setOpenAPIToken(replaced);
      else if (linkToken) app.removeOpenAPIToken();
    };
    return askForSms().pipe(
      defaultIfEmpty(undefined),
      tap({ next: giveBack, error: giveBack }),
      map((isAccepted) => {
        if (!isAccepted) throw new TwoFactorFailedError();
      }),
    );
  };

  return next(request).pipe(
    concatMap((event) => {
      if (!(event instanceof HttpResponse)) return of(event);
      const { code, data } = envelopeOf(event.body);
      const isAuthorized = event.url?.endsWith('/profile/authorize') && code === AuthorizeCode.Ok;
      if (isAuthorized && typeof data?.access_token === 'string') app.setOpenAPIToken(data.access_token);
      const factors: unknown[] = Array.isArray(data?.factors) ? data.factors : [];
      return factors
        .reduce<Observable<unknown>>(
          (before, factor) => before.pipe(concatMap(() => prove(factor))),
          of(true),
        )
        .pipe(map(() => event));
    }),
  );
};

interface Envelope {
  code?: unknown;
  data?: { access_token?: unknown; factors?: unknown } | null;
}
const envelopeOf = (body: unknown): Envelope => (typeof body === 'object' && body !== null ? body : {});
