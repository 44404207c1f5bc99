import { bool, child, code, id, int, list, text, texts, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';

/** How far a login has come. */
export enum AuthResult {
  Authorized = 0,
  /** A code of the authenticator app is needed. */
  WaitForTotpCode = 1,
  /** The device is new: digits of the phone number and the birthday are needed. */
  WaitForEquipment = 2,
  WaitForJurisdiction = 3,
  /** The code of a text message is needed. */
  WaitForCode = 4,
  GoToFirstStep = 5,
  AccessDenied = 6,
}

/**
 * Whose credentials or token these are. LK is the member area behind the trading server, LK2 the one with a
 * REST server of its own.
 */
export enum AuthProvider {
  Internal = 0,
  LK = 1,
  TradingView = 2,
  Guest = 3,
  LK2 = 4,
}

export enum CaptchaType {
  V2 = 0,
  V3 = 1,
}

export class CaptchaToken extends record({ type: code<CaptchaType>(1), value: text(2) }) {}

export class AuthorizeRequest extends record({
  token: text(1),
  login: text(2),
  password: text(3),
  authProvider: code<AuthProvider>(4),
  jurisdiction: text(5),
  deviceId: text(6),
  /** The platform: "android", "ios" or "web". */
  connectionName: text(7),
  /** The one-time code of a link that opened the app. */
  tempCode: text(8),
  language: text(9),
  captchaToken: child(10, () => CaptchaToken),
  appVersion: text(11),
}) {}

export class LkFieldError extends record({ field: text(1), message: text(2), code: text(3) }) {}

export class AuthorizeResponse extends record({
  token: text(1),
  login: text(2),
  tokenExpiration: uint(3),
  /** The user's trading server, without the scheme. */
  serverAddress: text(4),
  namespaceId: id(5),
  /** Whole hours east of UTC. */
  timezone: int(6),
  isGuest: bool(7),
  authResult: code<AuthResult>(8),
  jurisdictions: texts(9),
  deviceId: text(10),
  fieldErrors: list(11, () => LkFieldError),
  globalError: text(12),
  /** The web build reloads itself when this changes. */
  pwaProtocolVersion: uint(13),
  rememberMe: bool(14),
  connectionName: text(15),
  userId: id(16),
  jurisdiction: text(17),
  shouldShowGuest: bool(18),
  /** The user belongs to the member area with a REST server of its own. */
  isLK2: bool(19),
}) {}

export class CaptchaMode extends record({ enabled: bool(1) }) {}
export class AuthTokenCheck extends record({ tempAuthCode: text(1), token: text(2) }) {}

export class LkTokenNotValid extends record({
  token: text(1),
  login: text(2),
  userId: id(3),
  lkUrl: text(4),
  internal: bool(5),
  timeCreated: uint(6),
  connectionName: text(7),
  fBToken: text(8),
  fBDeviceUID: text(9),
  oSVersion: text(10),
}) {}
