/*
 * Sets out the commands that fetch price history, closing prices and tick sizes from several
 * sources, with one service for each source. Some records serve more than one command, and each
 * command then lists the fields it uses. IbTickSize and QuotesLoggerHistory are both request and
 * reply, so a change to either affects both directions.
 */
import { bool, code, double, text, uint, uint64s } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { StringValue } from '@core/codec/string-value';
import { command, commandService } from '../command-service';
import { OhlcBar } from '../charts/prices';

/**
 * Serves two commands with different lists: 2100 takes a range from fromDate to toDate plus
 * decimals, while 2121 has no fromDate and takes toDate with limit instead.
 */
export class BarchartHistoryRequest extends record({
  symbol: text(1),
  fromDate: uint(2),
  toDate: uint(3),
  timeframe: code(4),
  interval: uint(5),
  limit: uint(6),
  decimals: uint(7),
  isSystemRequest: bool(8),
}) {}

export class BarchartSymbol extends record({ symbol: text(1) }) {}

/**
 * Prices are whole numbers here, but doubles in OhlcBar, which command 2121 returns for the same
 * request class. The two bar types can't stand in for each other without scaling the prices.
 */
export class BarchartBar extends record({
  time: uint(1),
  open: uint(2),
  high: uint(3),
  low: uint(4),
  close: uint(5),
  volume: uint(6),
}) {}

export class BarchartClosePrice extends record({ symbol: text(1), closePrice: double(2), time: uint(3) }) {}
export class IbTickSize extends record({ symbol: text(1), tickSize: double(2) }) {}

/**
 * Here timeframe is text, while RawHistoryRequest has it as a code, so a value can't be copied
 * from one request to the other unchanged.
 */
export class IbHistoryRequest extends record({
  symbol: text(1),
  timeframe: text(2),
  fromTime: uint(3),
  toTime: uint(4),
  executorId: text(5),
  field: text(6),
}) {}

/**
 * Shared by command 2204 and the three provider services below, so a changed field number reaches
 * all four commands.
 */
export class RawHistoryRequest extends record({
  symbol: text(1),
  timeframe: code(2),
  fromTime: uint(3),
  toTime: uint(4),
}) {}

/**
 * Request and reply in one. Commands 2700 and 2701 ask by blockId and count, while 2702 asks by
 * from and to; the trades command is the one that leaves out ticksPerCandle.
 */
export class QuotesLoggerHistory extends record({
  dataSourceId: uint(1),
  instrument: text(2),
  count: uint(3),
  ticksPerCandle: uint(4),
  candles: uint64s(5),
  ticks: uint64s(6),
  trades: uint64s(7),
  nextBlockId: uint(8),
  blockId: uint(9),
  ticksInLastCandle: uint(10),
  initialTrade: uint64s(11),
  from: uint(12),
  to: uint(13),
}) {}

// prettier-ignore
export class BarchartService extends commandService({
  barchartHistory: command(2100, BarchartHistoryRequest, ['symbol!', 'timeframe!', 'interval!', 'fromDate!',
    'toDate!', 'isSystemRequest!', 'decimals!'], [BarchartBar]),
  barchartHistoryBars: command(2121, BarchartHistoryRequest, ['symbol!', 'timeframe!', 'interval!', 'toDate!',
    'limit!'], [OhlcBar]),
  barchartGetClosePrice: command(2123, BarchartSymbol, ['symbol!'], BarchartClosePrice),
}) {}

// prettier-ignore
export class IbIntegrationService extends commandService({
  ibintegrationGetTicksize: command(2201, IbTickSize, ['symbol!'], IbTickSize),
  ibintegrationDownloadHistory: command(2202, IbHistoryRequest, ['symbol!']),
  ibintegrationDumpPositions: command(2203),
  ibintegrationDownloadInstrumentRawHistory: command(2204, RawHistoryRequest, ['symbol!', 'timeframe!',
    'fromTime!', 'toTime'], StringValue),
}) {}

/**
 * The const assertion keeps the field names as literal types. Without it the array would widen to
 * string[] and the commands below could no longer tell from its type which fields it names.
 */
const period = ['symbol!', 'timeframe!', 'fromTime!', 'toTime!'] as const;

export class CoinbaseProviderService extends commandService({
  coinbaseProviderDownloadInstrumentRawHistory: command(3959, RawHistoryRequest, period, StringValue),
}) {}

export class BitfinexProviderService extends commandService({
  bitfinexProviderDownloadInstrumentRawHistory: command(3960, RawHistoryRequest, period, StringValue),
}) {}

export class BinanceProviderService extends commandService({
  binanceProviderDownloadInstrumentRawHistory: command(3965, RawHistoryRequest, period, StringValue),
}) {}

// prettier-ignore
export class QuotesLoggerService extends commandService({
  quotesLoggerTicksHistory: command(2700, QuotesLoggerHistory, ['dataSourceId!', 'instrument!', 'count!',
    'ticksPerCandle!', 'blockId!'], QuotesLoggerHistory),
  quotesLoggerTradesHistory: command(2701, QuotesLoggerHistory, ['dataSourceId!', 'instrument!', 'count!',
    'blockId!'], QuotesLoggerHistory),
  quotesLoggerTicksRange: command(2702, QuotesLoggerHistory, ['dataSourceId!', 'instrument!', 'from!', 'to!',
    'ticksPerCandle!'], QuotesLoggerHistory),
}) {}
