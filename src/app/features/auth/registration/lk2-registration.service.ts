/*
 * Creates the account over REST, trades the token it gets for a second one, and logs in to the
 * default trading server with that. Failures are handled in two opposite ways: up to the saved
 * token they reach the caller, after it they are logged and the client is sent to authenticate by
 * hand. Success ends on the screen for verifying the e-mail.
 */
import { Injectable, inject } from '@angular/core';
import { catchError, firstValueFrom, switchMap } from 'rxjs';
import { AppService } from '@core/app.service';
import { failureText } from '@core/errors/command-error';
import { CaptchaNeededError } from '@core/errors/login-errors';
import { ProfileApi } from '@core/rest/apis';
import { ExternalService } from '@core/rest/codes';
import { isRestFailure, unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { APP_ENVIRONMENT } from '@core/tokens';
import { AuthProvider, type CaptchaToken } from '@sdk/users/login';
import { REGISTRATION_CREDENTIALS } from '@shell/routes/handover.guards';
import { toRestCaptchaToken } from '@shell/session/member-area-login';
import { entryOf } from './model';
import { RegistrationBase } from './registration-base';

/** Registers in the personal area. */
@Injectable({ providedIn: 'root' })
export class Lk2RegistrationService extends RegistrationBase {
  private readonly profile = inject(ProfileApi);
  private readonly app = inject(AppService);
  private readonly environment = inject(APP_ENVIRONMENT);
  private readonly credentials$ = inject(REGISTRATION_CREDENTIALS);

  /** Logs the new client in, and leads to the code of the e-mail. Who can't be logged in is registered all the same. */
  async register(email: string, password: string, captcha: CaptchaToken | undefined): Promise<unknown> {
    const captcha_token = toRestCaptchaToken(captcha);
    // Without a captcha token the spread adds no key at all, so the body holds just email and
    // password.
    const registerRequestBody = { email, password, ...(captcha_token && { captcha_token }) };
    const bearer = await firstValueFrom(
      this.profile.register({ registerRequestBody }).pipe(
        unwrapRestResponse(),
        catchError((failure: unknown) => {
          // entryOf gives undefined for a reply body that isn't an object. The error made here is
          // the one that RegistrationForm.register() answers with a puzzle; other failures pass on
          // unchanged.
          const isCaptchaNeeded =
            isRestFailure(failure) && entryOf(failure.data, 'result') === 'captcha_needed';
          throw isCaptchaNeeded ? new CaptchaNeededError() : failure;
        }),
        switchMap(({ access_token }) => this.app.saveOpenAPIToken(access_token)),
      ),
    );
    // The account exists from here on, so a failure must not reach the form, which would show an
    // error for a registration that went through.
    try {
      const request = this.profile.authorizeExternal({
        authorizationExternalRequestBody: { access_token: bearer, service: ExternalService.Ombrix },
      });
      const { access_token: token } = await firstValueFrom(request.pipe(unwrapRestResponse()));
      await this.autologin({
        token,
        serverAddress: this.environment.wsConn.defaultTradingServer,
        authProvider: AuthProvider.LK2,
      });
    } catch (failure) {
      this.logger.error(`LK2: auto auth failed after registration: ${failureText(failure)}`);
      this.app.leaveOpenapi();
      this.auth.clearAuthData();
      // Goes out before the navigation starts, and without the password.
      this.credentials$.next({ login: email });
      return this.auth.navigateToAuthenticate();
    }
    return this.auth.navigateToVerifyEmailScreen();
  }
}
