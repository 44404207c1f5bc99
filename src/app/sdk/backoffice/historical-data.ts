/*
 * Manages stored series of bars: commands download them or load them from a file, read them, shift
 * their times, change or remove bars, and commit. The reading, editing and commit requests name a
 * series by HistoricalDataKey. Tasks are listed and ended by command, while their progress and
 * results arrive as notifications that carry a taskId.
 */
import { bool, child, code, double, int, list, text, texts, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { OhlcBar } from '../charts/prices';
import { command, commandService, notification } from '../command-service';

/** Names one series of bars. */
export class HistoricalDataKey extends record({ symbol: text(1), dataSource: text(2), timeframe: code(3) }) {}

/**
 * The series is described by flat fields here, not by a HistoricalDataKey, and under other field
 * numbers.
 */
export class HistoricalDataDownloadRequest extends record({
  provider: text(1),
  symbol: text(2),
  instrumentPath: text(3),
  dataSource: text(4),
  timeframe: code(5),
  fromTime: uint(6),
  toTime: uint(7),
}) {}

export class HistoricalDataFileRequest extends record({
  formatName: text(1),
  file: text(2),
  symbol: text(3),
  dataSource: text(4),
  timeframe: code(5),
}) {}

/**
 * Holds the three fields of a HistoricalDataKey, but under numbers 1, 3 and 5 instead of 1, 2 and
 * 3. To ask for the bars of a listed header, build a key from symbol, dataSource and timeframe;
 * don't pass the header itself.
 */
export class HistoricalDataHeader extends record({
  symbol: text(1),
  srcSymbol: text(2),
  dataSource: text(3),
  dataSourceId: uint(4),
  timeframe: code(5),
  recordsNum: uint(6),
}) {}

export class HistoricalDataHeaderList extends record({ headers: list(1, () => HistoricalDataHeader) }) {}

/**
 * The series key is separate from the paging fields: skip 200 with limit 100 asks for the third
 * hundred bars.
 */
export class HistoricalDataBarsRequest extends record({
  headerKey: child(1, () => HistoricalDataKey),
  skip: uint(2),
  limit: uint(3),
}) {}

export class HistoricalDataBarList extends record({ bars: list(1, () => OhlcBar) }) {}

/**
 * The offset is a signed int, unlike the uint times elsewhere, so bars can move either way: -3600
 * is one hour back. One offset goes with the whole list of keys, so series that need different
 * shifts need separate commands.
 */
export class HistoricalDataTimeShift extends record({
  headerKeys: list(1, () => HistoricalDataKey),
  offsetInSeconds: int(2),
}) {}

/**
 * Ties bars to their series. Command 3982 sends one such group, while 3983 sends a list of them
 * and can therefore name bars of several series at once.
 */
export class HistoricalDataBars extends record({
  headerKey: child(1, () => HistoricalDataKey),
  bars: list(2, () => OhlcBar),
}) {}

export class HistoricalDataBarRows extends record({ rows: list(1, () => HistoricalDataBars) }) {}

/**
 * There is one replace flag for the whole list, so series that need different values must go in
 * separate commits.
 */
export class HistoricalDataCommit extends record({
  headerKeys: list(1, () => HistoricalDataKey),
  replace: bool(2),
}) {}

export class HistoricalDataTask extends record({ taskId: uint(1), description: text(2) }) {}
export class HistoricalDataTaskList extends record({ tasks: list(1, () => HistoricalDataTask) }) {}

/**
 * Both the upsert and the remove command use this record, and name is the one field marked with an
 * exclamation mark in both.
 */
export class HistoricalDataParser extends record({
  name: text(1),
  regexp: text(2),
  sequence: text(3),
  dateSequence: text(4),
}) {}

export class HistoricalDataProgress extends record({
  taskId: uint(1),
  status: text(2),
  stage: double(3),
  comment: text(4),
}) {}

/**
 * The error, the warnings and the terminated flag are separate fields, so a handler should look at
 * each: a result can carry warnings with no error text.
 */
export class HistoricalDataResult extends record({
  taskId: uint(1),
  error: text(2),
  warnings: texts(3),
  terminated: bool(4),
}) {}

// prettier-ignore
export class HistoricalDataService extends commandService({
  historicalDataDownload: command(3970, HistoricalDataDownloadRequest, ['provider!', 'symbol',
    'instrumentPath', 'dataSource', 'timeframe', 'fromTime!', 'toTime']),
  historicalDataLoadFile: command(3971, HistoricalDataFileRequest, ['formatName!', 'file!', 'symbol!',
    'dataSource', 'timeframe']),
  historicalDataGetHeaders: command(3975, HistoricalDataHeaderList),
  historicalDataGetBars: command(3976, HistoricalDataBarsRequest, ['headerKey!', 'skip', 'limit'],
    HistoricalDataBarList),
  historicalDataAdjustTime: command(3981, HistoricalDataTimeShift, ['headerKeys', 'offsetInSeconds!']),
  historicalDataModifyBars: command(3982, HistoricalDataBars, ['headerKey!', 'bars!']),
  historicalDataRemoveBars: command(3983, HistoricalDataBarRows, ['rows!']),
  historicalDataCommit: command(3985, HistoricalDataCommit, ['headerKeys', 'replace!']),
  historicalDataGetTasks: command(3986, HistoricalDataTaskList),
  historicalDataTerminateTask: command(3987, HistoricalDataTask, ['taskId']),
  historicalDataUpsertParser: command(3990, HistoricalDataParser, ['name!', 'regexp', 'sequence',
    'dateSequence']),
  historicalDataRemoveParser: command(3991, HistoricalDataParser, ['name!', 'regexp', 'sequence',
    'dateSequence']),
  onHistoricalDataProgressInfo: notification(3995, HistoricalDataProgress),
  onHistoricalDataResultInfo: notification(3996, HistoricalDataResult),
}) {}
