/*
 * Models trading strategies and the commands that store, describe, run and backtest them. A
 * Strategy holds a list of rules, and each rule compares two argument trees. A StrategyInstance
 * points to its strategy by strategyId and adds the account, instrument, volume and time frame,
 * while a BacktestRequest carries the whole strategy. The create and update commands for
 * strategies and instances use the same record for request and reply, and the change notifications
 * are given by number alone.
 */
import {
  bool,
  child,
  code,
  decimal,
  double,
  id,
  ids,
  ints,
  list,
  text,
  uint,
  uint64s,
  uints,
} from '@core/codec/fields';
import { record, type RecordOf } from '@core/codec/record';
import { StringValue } from '@core/codec/string-value';
import { command, commandService, firstIds, notification } from '../command-service';
import type { UpdateType } from '../trading/enums';

/**
 * The plain fields of an argument, kept apart from the recursive one. StrategyArgument declares
 * its operands as records of this type, because inferring the type from StrategyArgument itself
 * would make its base class refer to itself. Number 4 is missing here since operands takes it; a
 * field added here must avoid it.
 */
class StrategyOperand extends record({
  argumentType: code(1),
  indicatorId: code(2),
  indicatorParameters: text(3),
  timeFrame: uint(5),
}) {}

/** One side of a rule; its operands are such arguments again, to any depth. */
export class StrategyArgument extends record(StrategyOperand.fields, {
  operands: list(4, (): RecordOf<StrategyOperand> => StrategyArgument),
}) {}

/**
 * Either side can be a whole tree of arguments, but rules don't nest: Strategy keeps them in a
 * flat list, and each rule has its own unionOperation.
 */
export class StrategyRule extends record({
  direction: code(1),
  action: code(2),
  leftArgument: child(3, () => StrategyArgument),
  compareOperation: code(4),
  rightArgument: child(5, () => StrategyArgument),
  unionOperation: code(6),
}) {}

/**
 * The flag tells a limit that is off from one whose value is zero, so test isSet and not the
 * value. The value means nothing without units, and two limits compare only when their units
 * agree.
 */
export class StrategyLimit extends record({ isSet: bool(1), units: code(2), value: double(3) }) {}

/**
 * A strategy has one of these for buying and one for selling. The two limits have an isSet flag,
 * while maxDealBars is a bare number without one.
 */
export class StrategyCloseRules extends record({
  dealSl: child(1, () => StrategyLimit),
  dealTp: child(2, () => StrategyLimit),
  maxDealBars: uint(3),
}) {}

/**
 * Repeats the three fields of StrategyLimit under the same numbers and adds a direction.
 */
export class StrategyEveryNRule extends record({
  isSet: bool(1),
  units: code(2),
  value: double(3),
  direction: code(4),
}) {}

/**
 * The field numbers are not continuous: 8 is skipped, and updateType sits at 63, as it does in
 * StrategyDescription and StrategyInstance. Number new fields explicitly and don't count the
 * lines.
 */
export class Strategy extends record({
  id: id(1),
  name: text(2),
  userId: id(3),
  rules: list(4, () => StrategyRule),
  volumeMultiplicator: double(5),
  buyCloseRules: child(6, () => StrategyCloseRules),
  sellCloseRules: child(7, () => StrategyCloseRules),
  maxInstancePosition: uint(9),
  buyEveryNRule: child(10, () => StrategyEveryNRule),
  sellEveryNRule: child(11, () => StrategyEveryNRule),
  checkOnBarOpening: bool(12),
  updateType: uint<UpdateType>(63),
}) {}

/**
 * Despite its singular name, id is a list, so one request can name several strategies.
 */
export class StrategyIds extends record({ userId: id(1), id: ids(2) }) {}

/**
 * Here id belongs to the description and strategyId to the strategy it describes. The delete
 * command lists strategyId alone, with neither id nor language, so it can't single out one
 * language. Command 2315 also sends this record, again with strategyId alone, to ask for
 * languages.
 */
export class StrategyDescription extends record({
  id: id(1),
  strategyId: id(2),
  description: text(3),
  language: text(4),
  updateType: uint<UpdateType>(63),
}) {}

export class StrategyDescriptionFilter extends record({ language: text(1), strategyId: ids(2) }) {}
export class StrategyUserBan extends record({ userId: id(1), isBanned: bool(2) }) {}
export class StrategyBanFilter extends record({ id: id(1), userId: id(2), namespaceId: id(3) }) {}
/**
 * Unlike StrategyLimit this has no units, and its value is a decimal, not a double.
 */
export class StrategyPriceLevel extends record({ isSet: bool(1), value: decimal(2) }) {}
export class StrategyStopReason extends record({ code: code(1), message: text(2) }) {}

/**
 * The stop levels are StrategyPriceLevel records with their own isSet flags, while BacktestRequest
 * has bare decimals under the same numbers 11 and 12. Copying an instance into a backtest
 * therefore means unwrapping them. The instrument is a number here, not a symbol.
 */
export class StrategyInstance extends record({
  id: id(1),
  strategyId: id(2),
  volume: double(3),
  instrument: uint(4),
  timeFrame: uint(5),
  accountId: uint(6),
  state: code(7),
  userId: id(8),
  positionSl: child(11, () => StrategyPriceLevel),
  positionTp: child(12, () => StrategyPriceLevel),
  dealTag: text(16),
  tradesProfit: decimal(17),
  creationTime: uint(18),
  stopReason: child(19, () => StrategyStopReason),
  feedId: uint(20),
  namespaceId: id(21),
  updateType: uint<UpdateType>(63),
}) {}

/**
 * Shared by the user's and the admin's listing: 2304 lists accountId alone, and 2316 adds userId.
 * Several accounts fit in one request because accountId is a list.
 */
export class StrategyInstanceFilter extends record({
  userId: id(1),
  accountId: uints(2),
  namespaceId: id(3),
}) {}

export class StrategyInstanceRemoval extends record({ id: id(1), dealsClosingOption: code(2) }) {}

/**
 * The strategy travels whole, rules included, so the request doesn't depend on looking one up by a
 * strategyId.
 */
export class BacktestRequest extends record({
  currency: text(1),
  strategy: child(2, () => Strategy),
  volume: double(3),
  instrument: uint(4),
  timeFrame: uint(5),
  accountId: uint(6),
  state: code(7),
  userId: id(8),
  positionSl: decimal(11),
  positionTp: decimal(12),
  maxInstancePosition: uint(14),
  includeCommission: bool(15),
  averageSpread: double(16),
  feedId: uint(17),
}) {}

/**
 * The chart is a list of signed numbers, so its points can go below zero. The single deals are not
 * part of this record; command 2309 fetches them in pages.
 */
export class BacktestResult extends record({
  netProfit: decimal(1),
  dealCounter: uint(2),
  profitableDealsPercentage: double(3),
  profitFactor: double(4),
  maxDrawdown: decimal(5),
  averageProfit: decimal(6),
  averageDuration: uint(7),
  chart: ints(8),
  decimals: uint(9),
}) {}

export class BacktestDeal extends record({
  openTime: uint(1),
  closeTime: uint(2),
  direction: code(3),
  volume: double(4),
  openPrice: decimal(5),
  closePrice: decimal(6),
  profit: decimal(7),
  commission: decimal(8),
}) {}

/**
 * Carries nothing that names a backtest, so a page request by itself doesn't say which run its
 * deals come from.
 */
export class PageRequest extends record({ skip: uint(1), take: uint(2) }) {}
/**
 * The reply record for both 2317, which gets the deals of obsolete instances, and 2318, which
 * removes those instances. The deals are 64-bit numbers.
 */
export class ObsoleteInstancesResult extends record({ closedDeals: uint64s(1) }) {}

// prettier-ignore
export class StrategiesService extends commandService({
  strategiesGetUserStrategies: command(2300, StrategyIds, ['id'], [Strategy]),
  strategiesCreateStrategy: command(2301, Strategy, ['name!'], Strategy),
  strategiesUpdateStrategy: command(2302, Strategy, ['id!', 'name', 'rules'], Strategy),
  strategiesDeleteStrategy: command(2303, Strategy, ['id!']),
  strategiesGetStrategyDescriptions: command(2310, StrategyDescriptionFilter, ['language', 'strategyId!'],
    [StrategyDescription]),
  strategiesUpdateStrategyDescription: command(2311, StrategyDescription, ['strategyId!', 'language!',
    'description'], StrategyDescription),
  strategiesDeleteStrategyDescription: command(2312, StrategyDescription, ['strategyId!']),
  strategiesGetBannedUsersList: command(2313, StrategyBanFilter, ['namespaceId', 'userId'], firstIds),
  strategiesUpdateUserBan: command(2314, StrategyUserBan, ['userId!', 'isBanned!']),
  strategiesGetStrategyDescriptionLanguages: command(2315, StrategyDescription, ['strategyId!'],
    [StringValue]),
  onStrategyChanged: notification(2400),
  onStrategyDescriptionChanged: notification(2402),
  strategiesGetUserInstances: command(2304, StrategyInstanceFilter, ['accountId'], [StrategyInstance]),
  strategiesCreateStrategyInstance: command(2305, StrategyInstance, ['strategyId!', 'accountId!', 'volume!',
    'instrument!', 'timeFrame!', 'state!', 'feedId'], StrategyInstance),
  strategiesUpdateStrategyInstance: command(2306, StrategyInstance, ['id!', 'volume', 'state'],
    StrategyInstance),
  strategiesDeleteStrategyInstance: command(2307, StrategyInstanceRemoval, ['id!', 'dealsClosingOption']),
  strategiesRunBacktest: command(2308, BacktestRequest, ['strategy!', 'accountId', 'volume!', 'instrument!',
    'timeFrame!', 'feedId', 'currency'], BacktestResult),
  strategiesGetBacktestDeals: command(2309, PageRequest, ['skip', 'take'], [BacktestDeal]),
  strategiesGetInstancesAdmin: command(2316, StrategyInstanceFilter, ['userId', 'accountId'],
    [StrategyInstance]),
  strategiesGetObsoleteInstancesDeals: command(2317, ObsoleteInstancesResult),
  strategiesRemoveObsoleteInstances: command(2318, ObsoleteInstancesResult),
  onStrategyInstanceChanged: notification(2401),
}) {}
