/*
 * Declares the wallet messages: a wallet with its cells, the transactions and transfers between
 * wallets, the filter for their history, and sums and limits. The record builder turns a table of
 * field helpers into a base class, and the first argument of a helper is the number of that field.
 * A Wallet holds WalletCells, and a CopyTradeStatsTransaction wraps a WalletTransaction with an
 * account. The numbers are part of the contract: a renamed property keeps its meaning, a
 * renumbered one does not.
 */
import {
  bool,
  child,
  code,
  decimal,
  double,
  id,
  int,
  list,
  text,
  texts,
  uint,
  uints,
} from '@core/codec/fields';
import { fieldNumbers, record } from '@core/codec/record';
import type { AccountType } from '../accounts/account';
import { CopyTradeAccountStats } from '../trading/copy-trade';
import type { CopyTradeCommissionScheme, UpdateType } from '../trading/enums';

/**
 * Goes with the operation field of WalletTransaction, not with its kind field, which takes
 * TransactionOrigin. No member is 0, so a zero there matches none of them.
 */
export enum TransactionKind {
  TRN_INTERNAL_TRANSFER = 1,
  TRN_EXTERNAL_TRANSFER = 2,
  TRN_BLOCK = 3,
  TRN_SETTLE = 4,
  TRN_CREATE_CELL = 5,
}

/**
 * Goes with the fields named kind in WalletTransaction, WalletTransfer and WalletHistoryFilter.
 * Zero is a real member here, so a truthiness check would confuse Default with a missing value.
 */
export enum TransactionOrigin {
  Default = 0,
  DividendPayout = 1,
  ConvertedDeals = 2,
  SplitCompensation = 3,
  RebateCommission = 4,
  CopyTradeCommission = 5,
  Lk2 = 6,
}

/** Amounts by kind of asset and currency. */
export class Wallet extends record({
  id: id(1),
  namespaceId: id(2),
  type: code(3),
  flags: code(4),
  referenceId: id(5),
  cells: list(6, () => WalletCell),
  transactionId: id(7),
  ownerId: id(8),
  currency: text(9),
  accountWallet: uint(10),
  deleted: uint(11),
  updateType: uint<UpdateType>(63),
}) {}

/**
 * Declared after Wallet, which is why Wallet names it inside a function: read directly while the
 * module loads, the class would not be initialised yet and the import would throw.
 */
export class WalletCell extends record({
  assetType: code(1),
  amount: double(2),
  blockedAmount: double(3),
  currency: text(4),
}) {}

/**
 * The type arguments, as in code<TransactionKind>, exist for the compiler alone and check nothing
 * at run time, so a value outside the enum needs a fallback wherever it is read. The field numbers
 * have gaps, for instance from 16 to 19, so a number cannot be derived from a field's position.
 */
export class WalletTransaction extends record({
  id: id(1),
  status: text(2),
  sourceId: id(3),
  sourceAssetType: code(4),
  sourceCurrency: text(5),
  destId: id(6),
  destAssetType: code(7),
  destCurrency: text(8),
  /** A withdrawal is negative. */
  value: double(9),
  fee: double(10),
  provider: text(11),
  comment: text(12),
  operation: code<TransactionKind>(13),
  /** In seconds. */
  time: uint(14),
  convertedValue: double(15),
  errorMessage: text(16),
  conversionRate: double(19),
  displayId: uint(20),
  kind: code<TransactionOrigin>(21),
  accountGroupId: id(22),
  namespaceId: id(23),
  accountId: uint(24),
  tags: texts(25),
  serverName: text(26),
  isNetting: bool(27),
  accountType: uint(28),
  balance: decimal(29),
  profit: decimal(30),
  timeMsUtc: uint(31),
  cellAmountAfter: double(32),
  copyTradeCommissionScheme: code<CopyTradeCommissionScheme>(33),
  updateType: uint<UpdateType>(63),
}) {}

/**
 * Gives WalletHistoryFilter.sortBy its numbers. Time is field 14, so sortBy 14 asks for the oldest
 * first and -14 for the newest first.
 */
export const WalletTransactionField = fieldNumbers(WalletTransaction);

/**
 * Shares many names with WalletTransaction but not their numbers: value is 7 here and 9 there, id
 * is 11 here and 1 there. WalletTransactionField therefore does not fit this record.
 */
export class WalletTransfer extends record({
  sourceId: id(1),
  sourceAssetType: code(2),
  sourceCurrency: text(3),
  destId: id(4),
  destAssetType: code(5),
  destCurrency: text(6),
  value: double(7),
  fee: double(8),
  provider: text(9),
  comment: text(10),
  id: id(11),
  kind: code<TransactionOrigin>(12),
  accountId: uint(13),
  copyTradeCommissionScheme: code<CopyTradeCommissionScheme>(14),
  updateType: uint<UpdateType>(63),
}) {}

/** Times are seconds. */
export class WalletHistoryFilter extends record({
  walletId: id(1),
  currency: text(2),
  timeFrom: uint(3),
  timeTo: uint(4),
  kind: code<TransactionOrigin>(5),
  accountGroupId: id(6),
  /** A number of WalletTransactionField, negative for descending order. */
  sortBy: int(7),
  take: uint(8),
  skip: uint(9),
  accountId: uint(10),
  namespaceId: id(11),
  accountType: code<AccountType>(12),
  accountIds: uints(13),
  tags: texts(14),
  isNetting: bool(15),
  copyTradeCommissionScheme: code<CopyTradeCommissionScheme>(16),
  kinds: uints(17),
  transactionId: text(18),
  transferDirection: code(19),
  custom: text(59),
}) {}

/** What came in and what went out, the latter negative. */
export class WalletSums extends record({ positiveSum: double(1), negativeSum: double(2) }) {}

/**
 * External transfers have one limit for each direction; internal transfers, conversions and blocks
 * have a single one.
 */
export class WalletLimits extends record({
  id: id(1),
  walletId: id(2),
  internalTransfer: double(3),
  externalTransferOut: double(4),
  externalTransferIn: double(5),
  conversion: double(6),
  block: double(7),
}) {}

/**
 * Has no currency field: the last amount alone names its currency, so the others need theirs from
 * the context.
 */
export class WalletDepositedCumulative extends record({
  accountId: uint(1),
  transactionAmount: double(2),
  newCumulativeDepositedAmount: double(3),
  newCumulativeDepositedAmountUsd: double(4),
}) {}

export class CopyTradeStatsTransaction extends record({
  payload: child(1, () => WalletTransaction),
  account: child(2, () => CopyTradeAccountStats),
  method: int(3),
}) {}
