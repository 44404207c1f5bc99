/*
 * Describes an account's current figures and the requests about its statistics, history and
 * statements. Current figures come as one record of single values, history as a chart record that
 * holds series as lists. Enums and the account type are imported as types alone: they narrow the
 * coded fields for the compiler and load nothing at run time, so an unknown code is not caught
 * here.
 */
import { bool, code, decimal, double, int, ints, text, uint, uints } from '@core/codec/fields';
import { record } from '@core/codec/record';
import type { AccountType } from '../accounts/account';
import type { MarginMethod, UpdateType } from './enums';

/** An account's running figures, in its currency. Each one that arrives replaces the last as a whole. */
export class AccountStats extends record({
  accountId: uint(1),
  balance: decimal(2),
  /** In use. */
  margin: double(3),
  /** Of the open deals. */
  profit: decimal(4),
  marginCall: bool(5),
  date: uint(6),
  lastDealsUpdateTime: uint(7),
  timestamp: uint(8),
  accountType: code<AccountType>(9),
  accountCurrency: text(10),
  login: text(11),
  closedProfit: decimal(12),
  /** For a cash account what is left to invest. */
  freeMargin: decimal(13),
  marginMethod: code<MarginMethod>(14),
  absoluteGain: double(15),
  relativeGain: double(16),
  isNetting: bool(17),
  timeCreatedUtc: uint(18),
  custom: text(62),
  updateType: code<UpdateType>(63),
  fullSwapFree: bool(64),
}) {}

/**
 * Has room for a single day and for a span from dayFrom to dayTo; the record itself does not stop
 * a caller from filling in both.
 */
export class AccountsStatsHistoryRequest extends record({
  day: uint(1),
  accountIds: uints(2),
  dayFrom: uint(3),
  dayTo: uint(4),
}) {}

export class AccountsStatsListRequest extends record({
  sortBy: int(1),
  take: uint(2),
  skip: uint(3),
  accountId: uint(4),
}) {}

/**
 * The balance is a double here but a decimal in AccountStats, though both have number 2. The
 * encodings are declared separately, so one record cannot stand in for the other.
 */
export class BalanceUpdateRequest extends record({ accountId: uint(1), balance: double(2) }) {}

export class AccountHistoryRequest extends record({
  accountId: uint(1),
  from: uint(2),
  to: uint(3),
  format: code(4),
  forceEmail: text(5),
}) {}

/**
 * time, balance, profit, margin and closedProfit are lists of integers; the other fields hold one
 * value for the whole chart. Note that closedProfit is a single decimal in AccountStats, so code
 * shared between the two must not treat them alike.
 */
export class AccountHistoryChart extends record({
  time: ints(1),
  balance: ints(2),
  profit: ints(3),
  margin: ints(4),
  realizedProfit: decimal(5),
  depositWithdraw: decimal(6),
  cashCorrections: decimal(7),
  dealsClosed: uint(8),
  accountCreatedTime: uint(9),
  closedProfit: ints(10),
  absoluteGain: double(11),
  relativeGain: double(12),
  maxDrawdown: double(13),
}) {}

/**
 * The three periods are separate flags, so one request can ask for several, such as daily and
 * annual, for all the accounts in ids.
 */
export class AccountsStatementsRequest extends record({
  ids: uints(1),
  timestamp: uint(2),
  daily: bool(3),
  monthly: bool(4),
  annual: bool(5),
}) {}
