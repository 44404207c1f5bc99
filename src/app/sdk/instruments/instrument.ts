/*
 * Defines the instrument in two sizes, with the enums for its coded fields. The brief form holds
 * what lists show, and the full form takes over the brief's fields and adds sessions, spreads,
 * sector data and swap-free monitoring. Because the field numbers are shared, a number used in one
 * of the two is taken for the other as well. Other modules build on these fields when they load,
 * so this one imports nothing from them but a type.
 */
import {
  bool,
  bytes,
  child,
  code,
  double,
  id,
  int,
  list,
  text,
  texts,
  uint,
  uints,
} from '@core/codec/fields';
import { record, type RecordOf } from '@core/codec/record';
import type { UpdateType } from '../trading/enums';

/**
 * Counting starts at 1, so 0 is no member and must not be read as full trading.
 */
export enum TradeMode {
  TM_FULL = 1,
  TM_BUY_ONLY = 2,
  TM_SELL_ONLY = 3,
  TM_CLOSE_ONLY = 4,
  TM_DISABLE = 5,
}

/**
 * SM_NONE is 0 and therefore falsy: a truthiness test cannot tell it from an absent mode.
 */
export enum SwapMode {
  SM_NONE = 0,
  SM_TICKS = 1,
  SM_PROFIT_CURRENCY = 2,
  SM_INTEREST_RATE = 3,
}

/**
 * Forex is 0, so a check such as "if (category)" would drop forex instruments along with those
 * that have no category. Compare with null or undefined instead.
 */
export enum InstrumentCategory {
  CATEGORY_FOREX = 0,
  CATEGORY_STOCK = 1,
  CATEGORY_FUTURE = 2,
  CATEGORY_PRECIOUS_METALS = 3,
  CATEGORY_ETF = 4,
  CATEGORY_INDEX = 5,
  CATEGORY_CRYPTO = 6,
  CATEGORY_OIL = 7,
}

/** An instrument as the search lists carry it. */
export class InstrumentBrief extends record({
  symbol: text(1),
  /** Its groups, the widest first, joined by "/". */
  path: text(2),
  description: text(3),
  id: uint(5),
  profitCurrencyDescription: text(8),
  quoteSessions: bytes(10),
  tradeMode: code<TradeMode>(14),
  currencyProfit: text(17),
  currencyMargin: text(18),
  contractName: text(20),
  contractSize: double(21),
  /** Its decimals are the decimals of every price. */
  tickSize: double(24),
  conversionMarkup: double(25),
  conversionMarkupPercent: double(27),
  swapMode: code<SwapMode>(31),
  swapShort: double(32),
  swapLong: double(33),
  /** 0 is Sunday, 10 no day at all. */
  tripleSwapDay: uint(34),
  markup: int(35),
  createDate: uint(36),
  category: code<InstrumentCategory>(41),
  /** Its English name. */
  country: text(44),
  stopLimitLevel: double(46),
  tradable: bool(47),
  highLiquid: bool(51),
  displayExchange: text(55),
  copyTradeEnabled: bool(56),
  isTradingHours: bool(58),
  /** Milliseconds of the server's wall clock. */
  nextIsTradingHoursStateChange: uint(59),
  /** The first one is the default. */
  feedIds: uints(60),
  /** Traded volumes are whole numbers with this many decimals. */
  volumeDecimals: uint(61),
  markupMode: code(66),
}) {}

/**
 * Adds to the brief fields under numbers that those leave free; a new field needs a number unused
 * in both lists. The nested instruments are decoded as Instrument but typed as the brief record.
 * That return type is written out because the class is still being defined there, and inferring it
 * would make its type depend on itself.
 */
export class Instrument extends record(InstrumentBrief.fields, {
  source: text(4),
  dateLastUpdate: uint(7),
  aliases: texts(9),
  tradingSessions: bytes(11),
  executionMode: code(13),
  textLocalized: text(26),
  spreadMin: uint(28),
  spreadMax: uint(29),
  spreadBalance: int(30),
  profitMode: code(37),
  maximumPriceDeviation: double(38),
  namespaceId: id(39),
  type: code(40),
  sector: uint(42),
  exchange: text(43),
  volumeMode: code(45),
  status: code(48),
  tickerBase: text(49),
  idForLP: uint(50),
  instruments: list(52, (): RecordOf<InstrumentBrief> => Instrument),
  deleted: bool(53),
  visible: bool(54),
  historyBlockSize: uint(57),
  updateType: uint<UpdateType>(63),
  sectorLocalized: text(64),
  halfMarkup: int(65),
  swapFree: bool(67),
  swapFreeFastMonitoringParams: child(68, () => SwapFreeFastMonitoringParams),
}) {}

/**
 * Has one switch for the whole, one for each side, and a list of daily settings that carry their
 * own switch, so enable being true here does not mean that every daily entry is enabled.
 */
export class SwapFreeFastMonitoringParams extends record({
  enable: bool(1),
  enableLong: bool(2),
  enableShort: bool(3),
  dailyParams: list(4, () => SwapFreeDailyParams),
}) {}

/**
 * Limits are kept apart for long and short, both as a position and as an effective leverage. The
 * entry has no day field, so a reader has just its place in the list to go by.
 */
export class SwapFreeDailyParams extends record({
  enable: bool(1),
  maxLongPosition: double(2),
  maxShortPosition: double(3),
  maxLongEffectiveLeverage: double(4),
  maxShortEffectiveLeverage: double(5),
}) {}

/**
 * One updateType stands beside the whole batch, under number 63, the number that Instrument also
 * uses for its own.
 */
export class InstrumentSyncList extends record({
  instruments: list(1, () => Instrument),
  updateType: uint<UpdateType>(63),
}) {}
