import { bool, bytes, child, code, id, ids, int, list, text, texts, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import type { UpdateType } from '../trading/enums';

export enum TrackingAuthorization {
  Unrequested = 0,
  Authorized = 1,
  Denied = 2,
  Restricted = 3,
}

export class User extends record({
  id: id(1),
  login: text(2),
  passwordHash: bytes(3),
  groupId: id(4),
  flags: uint(5),
  faultLoginAttempts: uint(6),
  lastIPAddress: text(7),
  dateLastLogin: uint(8),
  dateRegistration: uint(9),
  firstName: text(11),
  lastName: text(12),
  identity: text(13),
  email: text(14),
  phone: text(15),
  addressCountry: text(16),
  addressZip: text(17),
  addressState: text(18),
  addressCity: text(19),
  addressAddress: text(20),
  comment: text(21),
  misc: text(22),
  isOnline: bool(23),
  namespaceId: id(25),
  hashcode: text(27),
  language: text(28),
  groups: ids(29),
  connectionsCounter: uint(30),
  custom: text(32),
  affiliateId: id(33),
  merchantInfo: child(34, () => MerchantInfo),
  isAffiliate: bool(35),
  usedTemporaryPassword: bool(36),
  /** The first one is the jurisdiction. */
  tags: texts(37),
  tagsSearch: list(38, () => UserTag),
  /** The login is kept on this device. */
  rememberMe: bool(39),
  clientName: text(40),
  password: text(41),
  phoneVerified: bool(42),
  personalDataProcessing: code<TrackingAuthorization>(43),
  copyTradeAgreed: bool(44),
  timestamp: uint(48),
  dateLastPasswordChange: uint(49),
  isTestClient: bool(50),
  betaProfiles: text(51),
  /** All zeros when there is none. */
  lk2UserId: id(52),
  welcomeTourDone: bool(53),
  updateType: uint<UpdateType>(63),
}) {}

export class UserTag extends record({ tag: text(1) }) {}

export class MerchantInfo extends record({
  provider: text(1),
  paymentId: text(2),
  currency: text(3),
  email: text(4),
}) {}

export class UserFilter extends record({
  user: child(1, () => User),
  skip: uint(2),
  take: uint(3),
  sort: int(4),
  exclusive: bool(5),
}) {}

export class UserSession extends record({ sessionId: uint(1), updateType: uint<UpdateType>(63) }) {}

export class UserGroup extends record({
  id: id(1),
  name: text(2),
  description: text(3),
  pwdMinLength: uint(6),
  pwdMixedCases: bool(7),
  pwdUseDigits: bool(8),
  pwdUseSymbols: bool(9),
  pwdExpireDays: uint(10),
  maxFailedLogins: uint(11),
  maxSessions: uint(12),
  namespaceId: id(13),
  updateType: uint<UpdateType>(63),
}) {}

export class UserLayout extends record({
  userId: id(1),
  layoutName: text(2),
  attributes: list(4, () => LayoutAttribute),
}) {}

export class LayoutAttribute extends record({ key: text(1), value: text(2), timestamp: uint(3) }) {}
export class LayoutRename extends record({ oldLayoutName: text(1), newLayoutName: text(2) }) {}
