/*
 * Collects the messages for back-office work: totals of deals by instrument, changes of a ticker,
 * the most traded instruments, technical orders and liquidity providers. They are plain data with
 * no logic, and most stand alone. Two are nested: a request holds a list of technical orders, and
 * a provider holds its external accounts with their jurisdictions.
 */
import {
  bool,
  code,
  decimal,
  double,
  id,
  ids,
  list,
  text,
  texts,
  uint,
  uint64s,
  uints,
} from '@core/codec/fields';
import { record } from '@core/codec/record';
import type { AccountType } from '../accounts/account';

/**
 * Accounts and groups can be named singly or as lists, in different fields. The numbers are its
 * own and differ from those of DealFilter: accountIds is 8 here and 41 there, so the two filters
 * cannot be swapped.
 */
export class DealAggregateFilter extends record({
  accountGroupId: id(1),
  currency: text(2),
  timeGte: uint(3),
  timeLte: uint(4),
  accountId: uint(5),
  routingType: code(6),
  accountGroupsIds: ids(7),
  accountIds: uints(8),
  accountType: code<AccountType>(9),
  namespaceId: id(10),
  includeRealizedProfit: bool(11),
}) {}

/**
 * One row for an instrument. Volumes are doubles and money amounts decimals, so a new amount
 * should follow the decimals. No currency is carried in the row; a reader has to know it from the
 * request.
 */
export class DealAggregate extends record({
  instrument: text(1),
  volumeLong: double(2),
  volumeShort: double(3),
  volumeNet: double(4),
  unrealizedProfit: decimal(5),
  realizedProfit: decimal(6),
  dividends: decimal(7),
  totalProfit: decimal(8),
}) {}

export class TradingTickerChangeRequest extends record({ symbolOld: text(1), symbolNew: text(2) }) {}

export class MostTradableInstrumentsRequest extends record({
  /** Several, for all its name. */
  feedId: uints(1),
  filledTime: uint(2),
  accountType: code<AccountType>(3),
  status: text(4),
}) {}

export class MostTradableInstrument extends record({
  instrument: text(1),
  ordersAmount: double(2),
  feedId: uint(3),
}) {}

/**
 * Sends several orders in one message. TechnicalOrder is declared further down, which works
 * because the function is not called while this class is being defined.
 */
export class TechnicalOrdersRequest extends record({ technicalOrders: list(1, () => TechnicalOrder) }) {}

/**
 * The hedged orders are 64-bit ids, as orderId is in Deal; plain uints would not match that type.
 */
export class TechnicalOrder extends record({
  liquidityProviderName: text(1),
  jurisdiction: text(2),
  instrument: text(3),
  feedId: uint(4),
  volume: double(5),
  side: code(6),
  hedgedOrdersIds: uint64s(7),
}) {}

/**
 * The jurisdictions belong to the external accounts and not to the provider, so finding a provider
 * for a jurisdiction means going through its accounts.
 */
export class LiquidityProvider extends record({
  name: text(1),
  externalAccounts: list(2, () => ExternalAccount),
}) {}

export class ExternalAccount extends record({ name: text(1), jurisdictions: texts(2) }) {}

export class PermissionsInfo extends record({ stocksForCYBA: bool(1), cFDForCYBA: bool(2) }) {}

export class RebateCommissionRequest extends record({ now: uint(1) }) {}
