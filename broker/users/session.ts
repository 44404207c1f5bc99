/*
 * Decides who is behind a connection. A login by password ends in a token, or in a device id when
 * a second factor is due; the answer to that factor is matched to the person through the device id
 * and then ends in a token as well. The client is tied to its person only when it comes back with
 * the token. Requests with neither login nor token become numbered guests. Refusals are thrown,
 * while a wrong second factor is a regular answer with field errors.
 */
import { FieldError, ErrorPayload } from '@core/errors/command-error';
import { ResultCode } from '@core/errors/result-code';
import { uint } from '@core/codec/fields';
import { fill, record } from '@core/codec/record';
import { WebsocketService } from '@sdk/core/websocket-service';
import {
  AuthResult,
  AuthorizeResponse,
  CaptchaMode,
  LkFieldError,
  type AuthorizeRequest,
} from '@sdk/users/login';
import type { EquipmentCheck } from '@sdk/users/registration';
import { UsersService } from '@sdk/users/users-service';
import { TIMEZONE } from '../market/schedule';
import { Refusal, on, silently, type Answer } from '../server/answers';
import type { Client } from '../server/client';
import {
  ATTEMPTS,
  BIRTHDAY,
  PHONE,
  SMS_CODE,
  START_OVER_CODE,
  TOTP_SECRET,
  tokenOf,
  type People,
  type Person,
} from './people';
import { isTotp } from './totp';

const { commands } = UsersService;

export class ProtocolVersion extends record({ version: uint(1) }) {}
export const protocolVersion = WebsocketService.commands.onProtocolVersion;

/** Logins over the trading socket, with their second factors. */
export class Sessions {
  /** Announced by the login and by a notification; a change makes the web build reload. */
  protocolVersion = 1;
  /**
   * Read anew by each login, registration and question for the captcha mode, so a change takes
   * effect with the next request.
   */
  captcha = false;
  /** What a guest is told. It decides where a phone sends a login or a registration. */
  isPersonalArea = false;
  /**
   * Logins whose tokens are refused. A token follows from the login and cannot be exchanged for a
   * new one, so it has to be barred here.
   */
  private readonly forgotten = new Set<string>();
  /**
   * Who has given the right password and still owes a second factor, by device id.
   */
  private readonly devices = new Map<string, Person>();
  private guests = 0;

  /**
   * `now` answers in milliseconds, as `isTotp` expects, and is asked at each check of a factor.
   */
  constructor(
    private readonly people: People,
    /** The trading server as a client who has logged in reaches it. */
    private readonly serverAddress: string,
    private readonly now: () => number,
  ) {}

  readonly answers: readonly Answer[] = [
    on(commands.userAuthorize, (request, client) => this.authorize(request, client)),
    on(commands.userLkCheckEquipment, (check) => this.checkFactor(check)),
    ...silently(commands.userLkResendCode, commands.userSetSessionLanguage),
    on(commands.userLkForgetMe, (_, { person }) => {
      if (person) this.forget(person);
    }),
    on(commands.userGetCaptchaMode, () => fill(CaptchaMode, { enabled: this.captcha })),
  ];

  /** The token of this login is refused until somebody logs in by password again. */
  forget(person: Person): void {
    this.forgotten.add(person.login);
  }

  remember(person: Person): void {
    this.forgotten.delete(person.login);
  }

  /** The answer to a login that needs nothing more. */
  authorized(person: Person): AuthorizeResponse {
    this.remember(person);
    return fill(AuthorizeResponse, {
      ...this.common(person),
      token: tokenOf('trading', person),
      jurisdiction: person.user.tags?.[0] ?? null,
      userId: person.user.id,
    });
  }

  private authorize(request: AuthorizeRequest, client: Client): AuthorizeResponse {
    // A login wins over a token sent along with it.
    if (request.login) return this.byPassword(request);
    const token = request.token ?? request.tempCode;
    if (!token) return this.guest(client);
    const person = this.people.byToken('trading', token);
    // An unknown token and a forgotten login get the same refusal.
    if (!person || this.forgotten.has(person.login)) throw new Refusal(ResultCode.ERR_SECURITY);
    client.logIn(person);
    // The token goes back as it came, with the session part that it may begin with; `authorized`
    // would make one without it.
    return fill(AuthorizeResponse, {
      ...this.common(person),
      token,
      jurisdiction: person.user.tags?.[0] ?? null,
    });
  }

  private guest(client: Client): AuthorizeResponse {
    client.logIn(null);
    const name = `guest-${++this.guests}`;
    return fill(AuthorizeResponse, {
      login: name,
      serverAddress: this.serverAddress,
      timezone: TIMEZONE,
      authResult: AuthResult.Authorized,
      isGuest: true,
      shouldShowGuest: true,
      isLK2: this.isPersonalArea,
      deviceId: `device-${name}`,
      pwaProtocolVersion: this.protocolVersion,
    });
  }

  private byPassword(request: AuthorizeRequest): AuthorizeResponse {
    const person = this.people.find(request.login);
    // Stands before the password check, so going to the wrong door does not count as a failure.
    if (person?.isLk2) throw new Refusal(ResultCode.ERR_ACCESS_DENIED, wrongDoor());
    const failures = person?.failures ?? 0;
    const isBlocked = failures >= ATTEMPTS;
    // the login that asked for the jurisdiction has had its captcha
    const isRepeated =
      !!person && !!request.jurisdiction && this.devices.get(request.deviceId ?? '') === person;
    // Two failures ask for a captcha whatever the switch says; having had one before excuses only
    // from the switch.
    const isCaptchaNeeded = failures >= 2 || (this.captcha && !isRepeated);
    // A blocked login is not asked, since even the right password is refused. For others this
    // precedes the password check, so a forgotten captcha costs no attempt.
    if (!isBlocked && isCaptchaNeeded && !request.captchaToken.value) {
      throw new Refusal(ResultCode.ERR_CAPTCHA_NEEDED);
    }
    if (!person || isBlocked || person.password !== request.password) {
      // Not counted once blocked, so the count stops at `ATTEMPTS` and the attempts remaining do
      // not fall below 0.
      if (person && !isBlocked) person.failures++;
      // An unknown login is answered like a first failure: 5 - 1 leaves 4 attempts. A fifth
      // failure on a known one leaves 0, which `wrongPassword` reports as blocked.
      throw new Refusal(ResultCode.ERR_SECURITY, wrongPassword(ATTEMPTS - (person?.failures ?? 1)));
    }
    // The right password clears the count, even while a second factor is still due.
    person.failures = 0;
    if (person.factor === AuthResult.Authorized) return this.authorized(person);
    // Second round of this login: the first, without a jurisdiction, was answered with the choice
    // below. The tag has to be set before `authorized`, which reads it.
    if (person.factor === AuthResult.WaitForJurisdiction && request.jurisdiction) {
      person.user.tags = [request.jurisdiction.toUpperCase()];
      return this.authorized(person);
    }
    const deviceId = `device-${person.login}`;
    // The id follows from the login, so logging in again replaces the entry instead of adding one.
    this.devices.set(deviceId, person);
    return fill(AuthorizeResponse, {
      login: person.login,
      authResult: person.factor,
      deviceId,
      ...(person.factor === AuthResult.WaitForJurisdiction && { jurisdictions: ['bz', 'sc'] }),
    });
  }

  private checkFactor(check: EquipmentCheck): AuthorizeResponse {
    const person = this.devices.get(check.deviceId ?? '');
    if (!person) throw new Refusal(ResultCode.ERR_NOT_FOUND);
    // Tested ahead of the factor itself, so this code starts over whichever factor is awaited.
    if (check.code === START_OVER_CODE)
      return fill(AuthorizeResponse, { authResult: AuthResult.GoToFirstStep });
    const fieldErrors = wrongAnswers(person, check, this.now());
    if (!fieldErrors.length) return this.authorized(person);
    // Repeats the factor and the device id, so that the client can try again without its password.
    return fill(AuthorizeResponse, { authResult: person.factor, deviceId: check.deviceId, fieldErrors });
  }

  private common(person: Person) {
    return {
      login: person.login,
      serverAddress: this.serverAddress,
      timezone: TIMEZONE,
      authResult: AuthResult.Authorized,
      isGuest: false,
      shouldShowGuest: true,
      isLK2: person.isLk2,
      rememberMe: person.user.rememberMe,
      deviceId: `device-${person.login}`,
      pwaProtocolVersion: this.protocolVersion,
    };
  }
}

function wrongDoor(): ErrorPayload {
  const message = 'Clients of the personal area log in at /login?lkMode=lk2';
  return fill(ErrorPayload, { message, fieldErrors: [fill(FieldError, { field: 'login', message })] });
}

function wrongPassword(attemptsRemaining: number): ErrorPayload {
  const error = {
    field: 'password',
    code: 'errors/wrong_login_or_password',
    message: 'Wrong login or password',
  };
  return fill(ErrorPayload, {
    message: error.message,
    fieldErrors: [fill(FieldError, error)],
    showAttemptsWarning: true,
    attemptsRemaining,
    isBlocked: attemptsRemaining === 0,
  });
}

/** What is wrong with the answer to a second factor; empty when it is right. */
function wrongAnswers({ factor }: Person, check: EquipmentCheck, now: number): LkFieldError[] {
  // Gives a list of one error or none, so that the results for several fields can be spread into
  // one.
  const wrong = (field: string, isRight: boolean) =>
    isRight
      ? []
      : [fill(LkFieldError, { field, code: `errors/wrong_${field}`, message: `The ${field} is not right` })];
  switch (factor) {
    case AuthResult.WaitForEquipment:
      // Both answers are checked, so both can be reported at once. Of the phone number only the
      // last four digits are compared.
      return [
        ...wrong('phone', check.phone === PHONE.slice(-4)),
        ...wrong('birthday', check.birthday === BIRTHDAY),
      ];
    case AuthResult.WaitForTotpCode:
      return wrong('code', isTotp(check.totp, TOTP_SECRET, now));
    default:
      return wrong('code', check.code === SMS_CODE);
  }
}
