import {
  bool,
  child,
  code,
  decimal,
  double,
  id,
  int,
  text,
  texts,
  uint,
  uint64,
  uint64s,
  uints,
} from '@core/codec/fields';
import { fieldNumbers, record } from '@core/codec/record';
import type { AccountType } from '../accounts/account';
import type { Direction, OrderStatus, OrderType, UpdateType } from './enums';
import { TradingError } from './trading-error';

/** Placed, changed, cancelled and read back by this one record. Times are milliseconds, 0 for none. */
export class Order extends record({
  requestId: uint64(1),
  orderId: uint64(2),
  instrument: text(3),
  accountId: uint(4),
  liquidityProviderName: text(5),
  direction: text<Direction>(6),
  type: text<OrderType>(7),
  /** The trigger of a limit or stop order; for a market order the quote that the client saw. */
  price: decimal(8),
  /** The deal that the order closes; absent or "0" when it opens one. */
  dealId: uint64(9),
  contracts: double(10),
  /** In a request "active" changes a working order and "canceled" cancels it. */
  status: text<OrderStatus>(11),
  cancellationTime: uint(12),
  filledTime: uint(13),
  creationTime: uint(14),
  amendedTime: uint(15),
  /** The server's own words; the reason when the liquidity provider rejected the order. */
  comment: text(16),
  error: child(17, () => TradingError),
  /** Zero means none, as for the stop loss. */
  takeProfit: decimal(18),
  stopLoss: decimal(19),
  filledPrice: decimal(20),
  volume: double(21),
  rejectTime: uint(22),
  externalOrderId: uint(23),
  accountGroupId: id(24),
  namespaceId: id(25),
  /** In the account's currency. */
  commission: decimal(26),
  hedgedVolume: double(27),
  /** 0 is good till cancelled. */
  expirationTime: uint(28),
  tags: texts(29),
  sortingTime: uint(30),
  rebated: bool(31),
  dealIds: uint64s(32),
  relativeTakeProfit: child(33, () => RelativePrice),
  relativeStopLoss: child(34, () => RelativePrice),
  feedId: uint(35),
  activationTime: uint(36),
  timestamp: uint(37),
  accountType: code<AccountType>(38),
  isNetting: bool(39),
  executionVenue: text(40),
  familyVolume: double(41),
  nextOrderId: uint64(42),
  previousOrderId: uint64(43),
  side: uint(44),
  marginCurrency: text(45),
  profitCurrency: text(46),
  instrumentDescription: text(47),
  pCR: double(48),
  rawPCR: double(49),
  signalTraderId: uint(50),
  signalOrderId: uint(51),
  filledTimeUtc: uint(52),
  createdBySignal: bool(53),
  forcedBBook: bool(54),
  hedgedPrice: decimal(55),
  hedgedOrdersIds: uint64s(56),
  jurisdiction: text(57),
  hedgedStatus: text(58),
  connectionName: text(62),
  updateType: code<UpdateType>(63),
  bidOnExecution: decimal(64),
  askOnExecution: decimal(65),
  markupCommission: decimal(66),
  filledCleanPrice: decimal(67),
  bidOnTrigger: decimal(68),
  askOnTrigger: decimal(69),
  bidOnActivation: decimal(70),
  askOnActivation: decimal(71),
}) {}

export class RelativePrice extends record({ value: decimal(1), type: code(2) }) {}

export class OrderHistoryFilter extends record({
  accountId: uint(1),
  status: text<OrderStatus>(2),
  fromTime: uint(3),
  toTime: uint(4),
  accountGroupId: id(5),
  type: text<OrderType>(6),
  /** A number of OrderField, negative for descending order. */
  sortBy: int(7),
  take: uint(8),
  skip: uint(9),
  namespaceId: id(10),
  accountType: code<AccountType>(11),
  accountIds: uints(12),
  tags: texts(13),
  feedId: uint(14),
  /** One text, where the filters of deals and payments have a list. */
  instruments: text(15),
  isNetting: bool(16),
  timeOption: code(17),
  liquidityProviderName: text(18),
  jurisdictions: texts(19),
  hasHedgedPrice: bool(20),
  signalTraderId: uint(50),
  signalOrderId: uint(51),
  createdBySignal: bool(53),
  riskManagementCategory: code(54),
  custom: text(59),
}) {}

export const OrderField = fieldNumbers(Order);
