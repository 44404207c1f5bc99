/*
 * Sends the login request and lets the server's answer decide what comes next. A question about
 * the jurisdiction goes to settle, a demand found in the table of factors goes to prove, and other
 * answers pass through as they are. The dialogs and the generator of codes are injected by token,
 * so this code depends on their interfaces alone. A proof that fails ends the stream with an
 * error, not with an answer.
 */
import { Injectable, InjectionToken, inject } from '@angular/core';
import {
  catchError,
  defaultIfEmpty,
  defer,
  from,
  map,
  type Observable,
  of,
  switchMap,
  throwError,
} from 'rxjs';
import { AuthMethodError, TwoFactorRestartError } from '@core/errors/login-errors';
import { REMOTE_CONFIG } from '@core/tokens';
import { TwoFactorMethod } from '@core/two-factor-method';
import { injectCommands } from '@sdk/inject-commands';
import { AuthResult, type AuthorizeRequest, type AuthorizeResponse } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';

/** Full-screen dialogs; each gives the server's answer to what was typed, or nothing when it was closed. */
export interface VerificationDialogs {
  showSMS(props: { length: number; deviceId: string | null }): Observable<AuthorizeResponse | undefined>;
  showEquipment(props: { deviceId: string | null }): Observable<AuthorizeResponse | undefined>;
  showTOTP(props: { deviceId: string | null }): Observable<AuthorizeResponse | undefined>;
  /** Gives the code of the one that was chosen. */
  showJurisdictions(props: { jurisdictions: readonly string[] }): Observable<string | undefined>;
}
export const VERIFICATION_DIALOGS = new InjectionToken<VerificationDialogs>(
  'two-step-verification-steps-token',
);

/** Codes of the authenticator app, made on this phone for the client who is logging in. */
export interface TotpGenerator {
  /** Whether the secret is on this phone. */
  canGenerateTOTP(login: string | null): Observable<boolean>;
  generateAndVerifyTOTP(
    deviceId: string | null,
    login: string | null,
  ): Observable<AuthorizeResponse | undefined>;
}
export const TOTP_GENERATOR = new InjectionToken<TotpGenerator>('totp-generator-token');

const SMS_LENGTH = 'config.2fa-verification.sms.length.auth';

/** Logs in over the trading socket and answers whatever the server asks for on the way. */
@Injectable({ providedIn: 'root' })
export class SecondFactors {
  private readonly users = injectCommands(UsersService);
  private readonly dialogs = inject(VERIFICATION_DIALOGS);
  private readonly generator = inject(TOTP_GENERATOR);
  private readonly remoteConfig = inject(REMOTE_CONFIG);

  /**
   * One entry for each kind of proof that the server can demand; authorize looks it up by
   * authResult. A result without an entry counts as needing no proof.
   */
  private readonly factors: Partial<Record<AuthResult, Factor>> = {
    [AuthResult.WaitForCode]: {
      method: TwoFactorMethod.SMS,
      failure: 'components.login.SMSValidationFailed',
      // The second fallback to 4 covers a configured length of 0 or NaN, with which the dialog
      // would have no digits to ask for.
      ask: ({ deviceId }) =>
        from(this.remoteConfig.getNumber(SMS_LENGTH, 4)).pipe(
          switchMap((length) => this.dialogs.showSMS({ length: length || 4, deviceId })),
        ),
    },
    [AuthResult.WaitForEquipment]: {
      method: TwoFactorMethod.EQUIPMENT,
      failure: 'components.login.EquipmentValidationFailed',
      ask: ({ deviceId }) => this.dialogs.showEquipment({ deviceId }),
    },
    [AuthResult.WaitForTotpCode]: {
      method: TwoFactorMethod.TOTP,
      failure: 'components.login.TOTPValidationFailed',
      // With the secret on this phone the code is made and verified without showTOTP; otherwise
      // the client has to type it.
      ask: ({ deviceId, login }) =>
        this.generator
          .canGenerateTOTP(login)
          .pipe(
            switchMap((can) =>
              can
                ? this.generator.generateAndVerifyTOTP(deviceId, login)
                : this.dialogs.showTOTP({ deviceId }),
            ),
          ),
    },
  };

  authorize(request: AuthorizeRequest): Observable<AuthorizeResponse> {
    return this.users.userAuthorize(request).pipe(
      switchMap((answer) => {
        if (answer.authResult === AuthResult.WaitForJurisdiction) return this.settle(request, answer);
        // An answer without a result is treated as Authorized, which has no entry, so it is
        // returned untouched.
        const factor = this.factors[answer.authResult ?? AuthResult.Authorized];
        return factor ? prove(factor, answer) : of(answer);
      }),
    );
  }

  /** A client of several companies says which one the login is for. */
  private settle(
    request: AuthorizeRequest,
    { jurisdictions, deviceId }: AuthorizeResponse,
  ): Observable<AuthorizeResponse> {
    // A missing list becomes an empty one, and null entries are dropped before counting: [null,
    // 'A'] counts as one company and needs no dialog.
    const codes = (jurisdictions ?? []).filter((code) => code !== null);
    if (codes.length === 1) {
      // The caller's own request object is changed here, not a copy.
      request.jurisdiction = codes[0]!;
      return this.users.userAuthorize(request);
    }
    // With no codes at all there is nothing to show, and the undefined leads to the same error as
    // a dialog closed without a choice.
    const choice = codes.length ? this.dialogs.showJurisdictions({ jurisdictions: codes }) : of(undefined);
    return choice.pipe(
      defaultIfEmpty(undefined),
      switchMap((jurisdiction) => {
        if (!jurisdiction) {
          return throwError(
            () =>
              new AuthMethodError(
                'components.login.JurisdictionValidationFailed',
                TwoFactorMethod.JURISDICTION,
              ),
          );
        }
        // Goes through authorize again because the server may now demand a second factor. The
        // captcha token has been sent once already, so it is cleared for this request.
        return this.authorize(Object.assign(request, { jurisdiction, deviceId, captchaToken: null }));
      }),
    );
  }
}

interface Factor {
  method: TwoFactorMethod;
  /** What the login screen says when it could not be proved. */
  failure: string;
  /**
   * Gets the whole answer of the server, since the dialogs need its deviceId and the generator its
   * login too.
   */
  ask: (demand: AuthorizeResponse) => Observable<AuthorizeResponse | undefined>;
}

/**
 * Lets only an Authorized answer through. An error while asking, an empty stream and a closed
 * dialog all become undefined and end as AuthMethodError with the factor's own text.
 */
function prove({ method, failure, ask }: Factor, demand: AuthorizeResponse): Observable<AuthorizeResponse> {
  // With defer, an exception thrown by ask itself also becomes an error of the stream, which
  // catchError then handles. That operator stands before map, so the errors thrown there still
  // reach the caller.
  return defer(() => ask(demand)).pipe(
    catchError(() => of(undefined)),
    defaultIfEmpty(undefined),
    map((answer) => {
      if (answer?.authResult === AuthResult.Authorized) return answer;
      throw answer?.authResult === AuthResult.GoToFirstStep
        ? new TwoFactorRestartError()
        : new AuthMethodError(failure, method);
    }),
  );
}
