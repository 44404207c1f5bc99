import {
  bool,
  child,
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
  uint64,
  uint64s,
  uints,
} from '@core/codec/fields';
import { fieldNumbers, pick, record } from '@core/codec/record';
import type { AccountType } from '../accounts/account';
import type { DealStatus, Direction, OrderType, UpdateType } from './enums';
import { TagItem } from './tag-item';
import { TradingError } from './trading-error';

/** One position in an instrument. Times are milliseconds; money is in the account's currency unless said. */
export class Deal extends record({
  id: uint64(1),
  orderId: uint64(2),
  instrument: text(3),
  accountId: uint(4),
  direction: text<Direction>(5),
  status: text<DealStatus>(6),
  /** What the order that closes the deal has to name. */
  contracts: double(7),
  /** What a difference in price is multiplied by to give the profit. */
  volume: double(8),
  commission: decimal(9),
  /** Before commission and swap. */
  profit: decimal(10),
  comment: text(11),
  /** Zero or absent means none, as for the stop loss and the trail. */
  takeProfit: decimal(12),
  stopLoss: decimal(13),
  openPrice: decimal(14),
  /** For an open deal the price at which it would close now. */
  closePrice: decimal(15),
  openTime: uint(16),
  closeTime: uint(17),
  mCR: double(18),
  /** From the profit currency into the account's, at the close. */
  profitCR: double(19),
  swap: decimal(21),
  fromCloseTime: uint(22),
  toCloseTime: uint(23),
  requestId: uint(24),
  /** In the profit currency. */
  instrumentProfit: decimal(25),
  closingOrderType: text<OrderType>(27),
  openingOrderExecutorId: text(28),
  executionPrice: decimal(29),
  openingOrderType: text<OrderType>(30),
  accountGroupId: id(31),
  accountCurrency: text(32),
  namespaceId: id(33),
  /** Profit, commission and swap together. */
  netProfit: decimal(34),
  fromOpenTime: uint(35),
  toOpenTime: uint(36),
  error: child(37, () => TradingError),
  profitCurrency: text(38),
  hedgedVolume: double(39),
  tags: texts(40),
  feedId: uint(41),
  /** The distance of the trailing stop, in units of the price. */
  trail: decimal(42),
  timestamp: uint(43),
  accountType: code<AccountType>(44),
  orderIds: uint64s(45),
  isNetting: bool(46),
  marginCurrency: text(47),
  instrumentDescription: text(48),
  changeDirection: code(49),
  margin: double(50),
  /** The profit is the difference of the two market values, each converted at its own rate. */
  isMVBasedProfit: bool(52),
  rawOPCR: double(55),
  rawPCR: double(56),
  /** From the profit currency into the account's, at the opening. */
  oPCR: double(57),
  lastUpdateTime: uint(58),
  custom: text(59),
  sortBy: int(60),
  take: uint(61),
  skip: uint(62),
  updateType: code<UpdateType>(63),
  accountOpenBalance: decimal(64),
  accountOpenProfit: decimal(65),
  accountCloseBalance: decimal(66),
  accountCloseProfit: decimal(67),
  signalTraderId: uint(68),
  signalOpeningOrderId: uint(69),
  signalDealId: uint(70),
  openTimeUtc: uint(71),
  closeTimeUtc: uint(72),
  createdBySignal: bool(73),
  timestampUtc: uint(74),
  toTimestampUtc: uint(75),
  tradeTimeUtc: uint(76),
  markupCommission: decimal(77),
  markupMode: code(78),
  theoreticalSwap: decimal(79),
}) {}

/** Asks for deals by fields of theirs; the rest has numbers of its own. */
export class DealFilter extends record(
  pick(
    Deal.fields,
    'orderId',
    'instrument',
    'accountId',
    'direction',
    'status',
    'fromCloseTime',
    'toCloseTime',
    'closingOrderType',
    'openingOrderType',
    'accountGroupId',
    'accountCurrency',
    'namespaceId',
    'fromOpenTime',
    'toOpenTime',
    'profitCurrency',
    'custom',
    'sortBy',
    'take',
    'skip',
    'signalTraderId',
    'signalOpeningOrderId',
    'signalDealId',
    'createdBySignal',
  ),
  {
    instruments: texts(7),
    isNetting: bool(8),
    accountType: code<AccountType>(39),
    accountGroupsIds: ids(40),
    accountIds: uints(41),
    tags: list(42, () => TagItem),
    feedId: uint(43),
    orderIds: uint64s(44),
    statusNeq: text(45),
  },
) {}

export const DealField = fieldNumbers(Deal);

/** The server's summary of an account's deals in one instrument. */
export class Position extends record({
  instrument: text(1),
  accountId: uint(2),
  openProfit: decimal(3),
  closedProfit: decimal(4),
  openSettledVolume: double(5),
  tags: texts(6),
  updateType: code<UpdateType>(63),
}) {}

export class PositionCloseRequest extends record({
  instrument: text(1),
  accountId: uint(2),
  dealIds: uint64s(3),
  tags: texts(6),
}) {}
