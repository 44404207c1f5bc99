import {
  bool,
  code,
  decimal,
  double,
  id,
  ids,
  int,
  list,
  text,
  texts,
  uint,
  uints,
} from '@core/codec/fields';
import { record } from '@core/codec/record';
import type { MarginMethod, UpdateType } from '../trading/enums';

export enum AccountType {
  AT_DEMO_CFD = 0,
  AT_REAL_CFD = 1,
  AT_HEDGE_CFD = 2,
  AT_TEST_CFD = 3,
}

export class Account extends record({
  /** The account's number, which the client knows it by. */
  id: uint(1),
  extraOwnerIds: ids(2),
  ownerId: id(3),
  groupId: id(4),
  walletId: id(5),
  currency: text(6),
  name: text(7),
  /** 0 or none marks a disabled account. */
  status: code(8),
  protected: bool(11),
  marginTemplate: id(12),
  commissionTemplate: id(13),
  marginTemplateLock: bool(14),
  commissionTemplateLock: bool(15),
  namespaceId: id(16),
  serverDomain: text(17),
  marginCallTemplate: id(18),
  marginCallTemplateLock: bool(19),
  /** Only in a request: the instrument whose rule is asked for. */
  instrument: text(20),
  demoAmount: double(21),
  routeTemplate: id(22),
  routeTemplateLock: bool(23),
  login: text(24),
  type: code<AccountType>(25),
  balance: decimal(26),
  margin: double(27),
  profit: decimal(28),
  timeCreated: uint(29),
  tags: texts(30),
  rebateTemplate: id(31),
  rebateTemplateLock: bool(32),
  sendStatement: bool(33),
  /** Otherwise the account is a hedging one. */
  nettingMode: bool(34),
  /** Fraction digits of the account's currency. */
  currencyDigits: int(35),
  readOnlyOwnerIds: ids(36),
  closedProfit: decimal(37),
  hidden: bool(38),
  marginMethod: code<MarginMethod>(39),
  /** The plan that the account follows; absent or all zeros for none. */
  vexoadvisingPortfolioId: id(40),
  keywords: texts(41),
  timeCreatedUtc: uint(42),
  canProvideCopyTradeSignal: bool(43),
  canReceiveCopyTradeSignal: bool(44),
  updateType: uint<UpdateType>(63),
  swapTemplate: id(64),
  swapTemplateLock: bool(65),
  fullSwapFree: bool(66),
}) {}

/** Accounts that share templates and a range of numbers. */
export class AccountGroup extends record({
  id: id(1),
  name: text(2),
  namespaceId: id(3),
  description: text(4),
  comment: text(5),
  enabled: bool(6),
  serverName: text(7),
  type: code(8),
  maxMinTemplate: id(9),
  marginTemplate: id(10),
  commissionTemplate: id(11),
  pricesTemplate: id(12),
  marginCallTemplate: id(13),
  routeTemplate: id(14),
  accountIdRangeStart: uint(15),
  accountIdRangeEnd: uint(16),
  lastAccountId: uint(17),
  rebateTemplate: id(18),
  canProvideCopyTradeSignal: bool(19),
  canReceiveCopyTradeSignal: bool(20),
  updateType: uint<UpdateType>(63),
  swapTemplate: id(64),
}) {}

/** Settings that are applied to groups and accounts. */
export class AccountTemplate extends record({
  id: id(1),
  name: text(2),
  type: code(3),
  namespaceId: id(5),
  accountGroupConsumers: ids(6),
  accountConsumers: uints(7),
  forceRewriting: bool(8),
  marginCall: double(9),
  stopOut: double(10),
  marginMethod: code<MarginMethod>(11),
  commissionCurrency: text(13),
  rebatePeriod: code(14),
  dividendTax: double(15),
  updateType: uint<UpdateType>(63),
}) {}

export class AccountFilter extends record({
  accountGroups: ids(1),
  namespaceId: id(2),
  take: uint(3),
  skip: uint(4),
  sort: int(5),
  ownerId: id(6),
  currency: text(7),
  idGte: uint(8),
  idLte: uint(9),
  accountType: code<AccountType>(10),
  tags: list(11, () => AccountTag),
  day: uint(12),
  nettingMode: bool(13),
  custom: text(59),
}) {}

export class AccountTag extends record({ tag: text(1) }) {}
