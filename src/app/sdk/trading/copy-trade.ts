/*
 * Describes copy trading: the offers that traders make, the subscriptions of investors, the rating
 * of traders and the errors of copying. Lists are fetched in pages, with PageInfo in both the
 * request and the answer. A subscription's overview joins the offer, the subscription and the
 * trader's figures in one record. Deal and Order are imported as values because the nested fields
 * need their classes at run time, while the enums serve as types alone.
 */
import { bool, child, code, decimal, double, id, int, list, text, uint, uints } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { Deal } from './deal';
import type {
  CopyTradeCommissionScheme,
  CopyTradeCommissionType,
  CopyTradeOfferStatus,
  CopyTradeSubscriptionStatus,
} from './enums';
import { Order } from './order';

/** An investor's account that follows a trader's: exactly one of factor and rate is above 0. */
export class CopyTradeSubscription extends record({
  investor: uint(1),
  trader: uint(2),
  volume: double(3),
  /** Multiplies the volume of what is copied. */
  factor: double(4),
  /** Copies in proportion to the equity. */
  rate: double(5),
  status: code<CopyTradeSubscriptionStatus>(6),
  scope: bool(7),
  broadcastDepth: uint(8),
  messageId: int(9),
  sortBy: int(10),
}) {}

/** The conditions under which investors copy a trader. */
export class CopyTradeOffer extends record({
  id: uint(1),
  accountId: uint(2),
  scheme: code<CopyTradeCommissionScheme>(3),
  commissionType: code<CopyTradeCommissionType>(4),
  /** In percent. */
  commissionRate: uint(5),
  from: uint(6),
  to: uint(7),
  modified: uint(8),
  affiliateProgram: bool(9),
  status: code<CopyTradeOfferStatus>(10),
  /** In seconds. */
  period: uint(11),
  /** 1 together with the id of an offer that is changed. */
  alreadyExists: uint(12),
}) {}

/**
 * Offers can be asked for by their own id or by the accounts that made them. Without the function
 * around it, PageInfo, which is declared below, would be read too early and loading would fail.
 */
export class CopyTradeOfferListRequest extends record({
  offerId: uint(1),
  accounts: uints(2),
  status: code<CopyTradeOfferStatus>(3),
  modified: uint(4),
  pageInfo: child(5, () => PageInfo),
}) {}

export class CopyTradeOfferPage extends record({
  offers: list(1, () => CopyTradeOffer),
  pageInfo: child(2, () => PageInfo),
}) {}

/**
 * Used in both directions, in requests and in the pages that answer them. To read on, raise skip
 * by what was taken: with take 20, the third page has skip 40. The flag more belongs to the same
 * record, so a request built from an answer should not carry it over unthinkingly.
 */
export class PageInfo extends record({ take: uint(1), skip: uint(2), more: bool(3), accountId: uint(4) }) {}

/**
 * clientId leads to CopyTradeClient, which has the name and picture; accountId is the trading
 * account. The commission has an account id of its own, so do not assume that it equals accountId.
 */
export class CopyTradeAccount extends record({
  accountId: uint(1),
  clientId: int(2),
  strategy: text(3),
  strategyDesc: text(4),
  ratingEnabled: bool(5),
  /** What an investor needs at least, in whole dollars. */
  minEquityUsd: uint(6),
  subscriptionMode: code(7),
  commissionAccountId: uint(8),
}) {}

export class CopyTradeClient extends record({
  clientId: int(1),
  name: text(2),
  userpicUrl: text(3),
  userpicSeed: uint(4),
}) {}

export class CopyTradeClientSettings extends record({
  clientId: int(1),
  isTestClient: bool(2),
  jurisdiction: text(3),
}) {}

/**
 * The trader is given by an account number, the user by an id of the other kind; the two fields
 * are encoded differently and cannot trade places.
 */
export class PotentialInvestorsRequest extends record({ traderId: uint(1), userId: id(2) }) {}

/** The accounts that may follow the trader. */
export class PotentialInvestors extends record({ ids: uints(1) }) {}

/**
 * Sorting and filtering are lists of key and value pairs, so a new criterion needs no new field
 * here. Their values are decimals, which is why the jurisdiction, a text, has a field of its own.
 */
export class TraderRatingRequest extends record({
  period: code(1),
  pageInfo: child(2, () => PageInfo),
  chartSize: uint(3),
  accounts: uints(4),
  jurisdiction: text(5),
  showStrangers: bool(6),
  sort: list(7, () => CopyTradeKeyValue),
  filter: list(8, () => CopyTradeKeyValue),
}) {}

export class TraderRatingPage extends record({
  traders: list(1, () => TraderStats),
  pageInfo: child(2, () => PageInfo),
}) {}

/**
 * The profit comes in three forms, as a percentage, as money and in dollars, and they must not be
 * mixed when traders are compared. The record has no currency field to say what profitMoney is in.
 * The chart is a list of points and may be empty.
 */
export class TraderStats extends record({
  accountId: uint(1),
  name: text(2),
  strategy: text(3),
  userpicUrl: text(4),
  offerId: uint(5),
  profitPercent: double(6),
  profitMoney: double(7),
  profitUsd: double(8),
  ddMax: double(9),
  dealCount: uint(10),
  balanceUsd: double(11),
  subscriberCount: uint(12),
  portfolioUsd: double(13),
  accountOpenedDays: uint(14),
  profitPercentChart: list(15, () => CopyTradeChartPoint),
  userpicSeed: uint(16),
}) {}

/**
 * Time and value stay together in one point, unlike AccountHistoryChart, which keeps them in
 * separate lists.
 */
export class CopyTradeChartPoint extends record({ time: uint(1), value: double(2) }) {}

export class CopyTradeKeyValue extends record({ key: text(1), value: decimal(2) }) {}

/**
 * requestField is one text, so a request asks for one series; several series take several
 * requests.
 */
export class CopyTradeChartRequest extends record({
  accountId: uint(1),
  from: uint(2),
  to: uint(3),
  requestField: text(4),
}) {}

export class CopyTradeSubscriptionsInfoRequest extends record({
  investor: uint(1),
  pageInfo: child(2, () => PageInfo),
  sort: list(3, () => CopyTradeKeyValue),
  active: bool(4),
}) {}

/**
 * The parts are linked by the trader's account: accountId in the offer and in the stats, trader in
 * the subscription. They are nested records and may be absent, so check each before reading from
 * it.
 */
export class CopyTradeSubscriptionInfo extends record({
  offer: child(1, () => CopyTradeOffer),
  subscription: child(2, () => CopyTradeSubscription),
  stats: child(3, () => TraderStats),
}) {}

export class CopyTradeSubscriptionsInfoPage extends record({
  subscriptions: list(1, () => CopyTradeSubscriptionInfo),
  pageInfo: child(2, () => PageInfo),
}) {}

/**
 * Fields that begin with "signal" point to the trader's side and those that begin with "investor"
 * to the copying side. There is an investor order but no investor deal, so the failed copy is
 * traced through its order.
 */
export class CopyTradeError extends record({
  signalTraderId: uint(1),
  signalOrderId: uint(2),
  signalDealId: uint(3),
  investorId: uint(4),
  investorOrderId: uint(5),
  timeUtc: uint(6),
  time: uint(7),
  errorCode: code(8),
  errorDesc: text(9),
  comment: text(10),
  method: int(11),
}) {}

/** An account's figures for those who copy it. */
export class CopyTradeAccountStats extends record({
  accountId: uint(1),
  balance: decimal(2),
  profit: decimal(3),
  margin: double(4),
  accountCurrency: text(5),
  timeCreatedUtc: uint(6),
  method: int(7),
  fullSwapFree: bool(8),
}) {}

/**
 * Puts the deal next to the figures of its account, so a reader does not have to fetch those
 * separately. The deal is under payload, not at the top level.
 */
export class CopyTradeStatsDeal extends record({
  payload: child(1, () => Deal),
  account: child(2, () => CopyTradeAccountStats),
  method: int(3),
}) {}

/**
 * Has the same shape as CopyTradeStatsDeal but without the account, so method moves from number 3
 * to 2. Keep the two apart when decoding.
 */
export class CopyTradeStatsOrder extends record({ payload: child(1, () => Order), method: int(2) }) {}
