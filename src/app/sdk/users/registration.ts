import { bool, child, double, id, list, text, texts } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { CaptchaToken, LkFieldError } from './login';

/** A piece of a text; with an address or a tooltip it can be tapped. */
export class LkRichText extends record({ text: text(1), url: text(2), isBold: bool(3), tooltip: text(4) }) {}

export class LkClaim extends record({
  /** What the registration sends back in `agreements`. */
  alias: text(1),
  description: list(2, () => LkRichText),
  descriptionFull: list(3, () => LkRichText),
  selected: bool(4),
  required: bool(5),
}) {}

export class Jurisdiction extends record({
  /** Lower case, as in "cy"; also its key. */
  alias: text(1),
  code: text(2),
  name: text(3),
  license: list(4, () => LkRichText),
  riskWarning: list(5, () => LkRichText),
  selected: bool(6),
  lkUrl: text(7),
  siteUrl: text(8),
  siteApiUrl: text(9),
  webTraderUrl: text(10),
  orvexaUrl: text(11),
  claims: list(12, () => LkClaim),
  show: bool(13),
}) {}

/** Request and reply in one: `locale`, `calendar`, `timezone` and `jurisdiction` are asked with. */
export class LkRegistrationForm extends record({
  country: text(1),
  jurisdictions: list(2, () => Jurisdiction),
  /** Country codes, separated by ";". */
  twoLettersArray: text(3),
  /** The calling code of each, without "+". */
  phoneCodesArray: text(4),
  /** Otherwise the user types the whole international number. */
  showCountrySelection: bool(5),
  locale: text(6),
  calendar: text(7),
  timezone: text(8),
  jurisdiction: text(9),
  agreements: list(10, () => LkRichText),
}) {}

export class LkRegisterRequest extends record({
  email: text(1),
  phone: text(2),
  /** Without "+". */
  phoneCode: text(3),
  jurisdiction: text(4),
  language: text(5),
  countryCode: text(6),
  firstName: text(7),
  lastName: text(8),
  captchaToken: child(9, () => CaptchaToken),
  connectionName: text(10),
  affiliateCode: text(11),
  agreements: texts(12),
  showCountrySelection: bool(13),
  source: text(14),
  /** Hours that UTC is ahead of the local time. */
  timezoneOffset: double(15),
  calendar: text(16),
  locale: text(17),
}) {}

export class LkRegisterResult extends record({
  login: text(2),
  password: text(3),
  fieldErrors: list(4, () => LkFieldError),
  globalError: text(5),
  deviceId: text(6),
  token: text(7),
  serverAddress: text(8),
  username: text(9),
  userId: id(10),
}) {}

export class EquipmentCheck extends record({
  phone: text(1),
  birthday: text(2),
  code: text(3),
  deviceId: text(4),
  totp: text(5),
}) {}

export class LkUrl extends record({
  /** Has a query string already. */
  lKUrl: text(1),
  tempAuthCode: text(2),
}) {}

export class UserLocation extends record({ country: text(1) }) {}
