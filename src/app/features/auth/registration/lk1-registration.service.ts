/*
 * Loads what the registration form needs, sends the filled form and chooses the screen that
 * follows. A reply with errors is turned into a typed exception before a login is tried. If the
 * reply has a token and a server address, the client is logged in and greeted; otherwise, or if
 * that fails, the login and password are handed to the credentials screen. The handover goes
 * through one shared subject, which must be filled before the navigation.
 */
import { Injectable, inject } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Observable, catchError, firstValueFrom, map, switchMap, take } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { failureText } from '@core/errors/command-error';
import { UserFacingError } from '@core/errors/user-facing-error';
import { authErrorTexts } from '@core/forms/auth-error-texts';
import { CountryProvider } from '@core/locale/country-provider';
import { LocaleService } from '@core/locale/locale.service';
import { ANALYTICS, REMOTE_CONFIG } from '@core/tokens';
import { AuthProvider, type CaptchaToken } from '@sdk/users/login';
import type { LkRegisterResult } from '@sdk/users/registration';
import { REGISTRATION_CREDENTIALS } from '@shell/routes/handover.guards';
import { FormFieldErrors, GlobalError } from '@ui/status/form-errors';
import { injectRefusalText } from '@ui/status/refusal-text';
import {
  type RegistrationDetails,
  type RegistrationData,
  unexpectedError,
  flawOf,
  detailsOf,
  requestOf,
  entryOf,
} from './model';
import { RegistrationBase } from './registration-base';

/**
 * Two field names of the server belong to the one phone field of the form. Names not listed here
 * are used unchanged.
 */
const errorFieldMapping = new Map([
  ['country_code', 'phone'],
  ['phone_code', 'phone'],
]);

/** Registers through the trading server's own commands. */
@Injectable({ providedIn: 'root' })
export class Lk1RegistrationService extends RegistrationBase {
  private readonly countries = inject(CountryProvider);
  private readonly locale = inject(LocaleService);
  private readonly remote = inject(REMOTE_CONFIG);
  private readonly analytics = inject(ANALYTICS);
  private readonly refusalText = injectRefusalText();
  /**
   * Carries either a login with its password or just a jurisdiction, depending on the screen that
   * comes next.
   */
  readonly registrationCredentials$ = inject(REGISTRATION_CREDENTIALS);

  /** Asks again with each new connection until there is an answer. Fails with a `UserFacingError`. */
  getRegistrationDetails(jurisdiction?: string): Observable<RegistrationDetails> {
    const { calendar, timeZone: timezone } = this.locale.getIntlDateTimeInfo();
    // Without a jurisdiction the key is left out altogether instead of being sent as undefined.
    const request = { locale: navigator.language, calendar, timezone, ...(jurisdiction && { jurisdiction }) };
    // `take(1)` has to follow `switchMap`. Before it, the operator would count the first
    // connection instead of the first reply, and a request lost with its connection would not be
    // repeated.
    return this.auth.isReady$.pipe(
      switchMap(() => this.users.userLkRegistrationForm(request)),
      take(1),
      map((reply) => {
        // A flaw is a pair: the first part goes to the log, the second is the error to throw.
        const flaw = flawOf(reply.country, reply.jurisdictions ?? []);
        if (!flaw) return detailsOf(reply, this.countries);
        this.logger.error(`userLkRegistrationForm fetch error: ${flaw[0]}`);
        throw flaw[1];
      }),
      catchError((failure: unknown) => {
        // The flaw thrown above also passes here. It goes on unchanged, so it is neither logged
        // twice nor replaced by the general error.
        if (failure instanceof UserFacingError) throw failure;
        this.logger.error(failureText(failure));
        throw unexpectedError();
      }),
    );
  }

  /** Leads on to the next screen, also when the client has left the form: a password must reach its owner. */
  async register(data: RegistrationData, captchaToken: CaptchaToken | undefined): Promise<unknown> {
    // Stands outside the `try`, so a refused registration reaches the caller as an error and does
    // not lead to the credentials screen.
    const { login, password, token, serverAddress } = await this.sendReqRequest(data, captchaToken);
    if (token && serverAddress) {
      // The registration has been accepted by now, so a failed login is logged and not thrown, as
      // the client could take it for a failed registration. The `await` in `return await` is
      // needed for a rejection inside `greet` to be caught here too.
      try {
        await this.autologin({ token, serverAddress, authProvider: AuthProvider.LK });
        return await this.greet(data.jurisdiction);
      } catch (failure) {
        this.logger.error(`Login after registration failed: ${failureText(failure)}`);
      }
    }
    // Set before the navigation, because the credentials screen reads the value once, when it is
    // created.
    this.registrationCredentials$.next({ login: login ?? '', password: password ?? '' });
    return this.auth.navigate([AppRoutes.CREDENTIALS]);
  }

  clearCredentials(): void {
    this.registrationCredentials$.next(undefined);
  }

  /**
   * Shows the welcome screen only where the remote flags hold a truthy entry for the jurisdiction.
   * Otherwise the client goes straight to the start screen and nothing is handed over.
   */
  private async greet(jurisdiction: string): Promise<boolean> {
    const flags = await this.remote.getValue('flags.registration.welcome');
    if (!entryOf(flags, jurisdiction)) return this.auth.navigateToStartScreen();
    this.registrationCredentials$.next({ jurisdiction });
    return this.auth.navigate([AppRoutes.WELCOME]);
  }

  private initialLKRegitrationReq() {
    const { calendar } = this.locale.getIntlDateTimeInfo();
    // The browser gives the offset in minutes, positive to the west of UTC. At UTC+3 it is -180,
    // which makes -3 here; at UTC+5:30 it is -330, which makes -5.5.
    return { locale: navigator.language, calendar, timezoneOffset: new Date().getTimezoneOffset() / 60 };
  }

  private async sendReqRequest(
    data: RegistrationData,
    captchaToken: CaptchaToken | undefined,
  ): Promise<LkRegisterResult> {
    // Later entries win over earlier ones, so `language` and `connectionName` cannot be overridden
    // by the form data.
    const request = {
      ...this.initialLKRegitrationReq(),
      ...requestOf(data),
      language: this.locale.getLocale(),
      connectionName: Capacitor.getPlatform(),
      ...(captchaToken && { captchaToken }),
    };
    const result = await firstValueFrom(this.users.userLkRegister(request));
    // Tested first, so if a reply holds both kinds of error, the field errors are not reported.
    if (result.globalError) throw new GlobalError(result.globalError);
    if (result.fieldErrors?.length) {
      const errors = new Map<string, string>();
      for (const error of result.fieldErrors) {
        const field = error.field ?? '';
        // A later error for the same form field replaces the earlier one: with both `country_code`
        // and `phone_code` refused, `phone` keeps the text of whichever came last.
        errors.set(
          errorFieldMapping.get(field) ?? field,
          this.refusalText(error, authErrorTexts.unexpectedErrorText),
        );
      }
      this.logger.error(JSON.stringify(Object.fromEntries(errors)));
      throw new FormFieldErrors(errors);
    }
    // Sent after both checks, so refused attempts are not counted, and not awaited, so the login
    // does not wait for it.
    void this.analytics.logEvent('registrations');
    return result;
  }
}
