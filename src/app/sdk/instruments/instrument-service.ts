/*
 * Builds an Angular-injectable style of client from a table that maps method names to numbered
 * server messages. A command entry pairs its number with the record that carries the request, the
 * names of the fields used from it, and the record of the answer, in brackets where a list is
 * declared. Entries that begin with "on" are notifications, which arrive by number without a
 * request. Many commands share Instrument or Watchlist as their request, so the field names are
 * what tells them apart: instrumentUpdate works by symbol, instrumentUpdateMultiple by path. The
 * table itself keeps no state between calls.
 */
import { NTF_INSTRUMENT_TOUCHED, NTF_INSTRUMENT_WATCHLIST_CHANGED } from '@core/network/message-ids';
import { command, commandService, notification, recordListCommand } from '../command-service';
import {
  CurrencyExchangePath,
  DataSourceIdList,
  Dayoff,
  InstrumentFeedLink,
  InstrumentMarkupList,
  InstrumentUpload,
  InstrumentUploadResult,
  InstrumentVisibility,
} from './administration';
import { Instrument, InstrumentBrief, InstrumentSyncList } from './instrument';
import {
  DefaultInstrumentSearch,
  InstrumentBriefList,
  InstrumentCategoryAnswer,
  InstrumentCategoryQuery,
  InstrumentFeedNamesList,
  InstrumentFilterRequest,
  InstrumentSearchFilter,
  InstrumentSearchResult,
} from './search';
import {
  Watchlist,
  WatchlistFilter,
  WatchlistInfo,
  WatchlistInfoRequest,
  WatchlistSubscribeRequest,
} from './watchlist';

// prettier-ignore
const searched = [
  'id', 'path', 'symbol', 'description', 'symbols', 'ids', 'category', 'sector', 'exchange', 'country',
  'tradeModes', 'pageSize', 'skip', 'countries', 'categories', 'copyTradeEnabled',
] as const;

// prettier-ignore
const terms = [
  'source', 'aliases', 'quoteSessions', 'tradingSessions', 'executionMode', 'tradeMode', 'contractName',
  'contractSize', 'tickSize', 'spreadMin', 'spreadMax', 'spreadBalance', 'markup', 'profitMode',
  'maximumPriceDeviation', 'type', 'category',
] as const;

/**
 * Spread into instrumentCreate, instrumentUpdate and instrumentUpdateMultiple, so a name added or
 * removed here changes all three requests at once. The names have to be fields of Instrument, some
 * of which, such as country and copyTradeEnabled, come from InstrumentBrief. The searches do not
 * use this list: sector, exchange and country are repeated in the one for searching and need their
 * own change there. "as const" keeps the names as literal types; without it the array would be a
 * plain string[] and the compiler could no longer tell which fields are meant.
 */
const market = ['sector', 'exchange', 'country', 'volumeMode', 'tickerBase', 'copyTradeEnabled'] as const;

// prettier-ignore
export class InstrumentService extends commandService({
  // Instruments
  instrumentAll: command(115, Instrument, ['namespaceId', 'path'], [Instrument]),
  instrumentGet: command(116, Instrument, ['symbol!', 'namespaceId'], Instrument),
  instrumentCurrency: command(1401, Instrument, ['currencyProfit!', 'currencyMargin!'], [Instrument]),
  instrumentGetForexInstruments: command(1421, [Instrument]),
  onInstrumentChanged: notification(119, Instrument),
  onInstrumentSynchronize: notification(121, InstrumentSyncList),
  onInstrumentNamespaceFieldsChanged: notification(2404, Instrument),

  // Search, and the list of those viewed last
  instrumentSearch: command(118, InstrumentSearchFilter, searched, InstrumentSearchResult),
  instrumentSearchShort: command(1428, InstrumentSearchFilter, searched, InstrumentBriefList),
  instrumentSearchDefault: command(1429, DefaultInstrumentSearch),
  instrumentsTouch: command(1431, Instrument, ['symbol']),
  instrumentsUntouchAll: command(1432),
  instrumentsListTouched: command(1433, InstrumentSearchFilter, ['pageSize', 'skip'], InstrumentBriefList),
  hasAnyInstrumentInCategory: command(3999, InstrumentCategoryQuery, ['category', 'type', 'isFullSource'],
    InstrumentCategoryAnswer),
  searchInstrumentsByFilter: command(4000, InstrumentFilterRequest, ['countries', 'categories',
    'copyTradeEnabled'], InstrumentFeedNamesList),
  onInstrumentUntouchedAll: notification(122, InstrumentBriefList),
  onInstrumentTouched: notification(NTF_INSTRUMENT_TOUCHED, InstrumentBrief),

  // Upkeep of the catalogue
  instrumentCreate: command(110, Instrument, ['symbol!', 'currencyProfit!', 'currencyMargin!', 'path',
    'description', ...terms, ...market, 'namespaceId'], Instrument),
  instrumentUpdate: command(111, Instrument, ['symbol!', 'instruments!', 'currencyProfit', 'currencyMargin',
    'description', 'path', ...terms, 'conversionMarkupPercent', ...market]),
  instrumentDrop: command(112, Instrument, ['symbol!']),
  instrumentExists: command(113, Instrument, ['symbol!']),
  instrumentUpdateMultiple: command(114, Instrument, ['path!', 'currencyProfit', 'currencyMargin',
    'description', ...terms, ...market]),
  instrumentAllGroups: command(1400, [Instrument]),
  instrumentGroupSet: command(1402, Instrument, ['path!', 'namespaceId', 'swapMode', 'swapShort', 'swapLong',
    'tripleSwapDay', 'tradable', 'stopLimitLevel', 'status']),
  instrumentGroupList: command(1403, Instrument, ['namespaceId'], Instrument),
  instrumentGroupDelete: command(1404, Instrument, ['path!', 'namespaceId']),
  instrumentSetVisibility: command(1405, InstrumentVisibility, ['namespaceId!', 'paths!']),
  instrumentGetVisibility: command(1406, InstrumentVisibility, ['namespaceId!'], InstrumentVisibility),
  instrumentRecalculateBlockSizes: command(1407),
  instrumentUpdateTicksize: command(1417, InstrumentSearchFilter, ['path', 'symbol', 'description'],
    [Instrument]),
  instrumentsFeedAdd: command(1422, InstrumentFeedLink, ['path!', 'feedId!']),
  instrumentsFeedRemove: command(1423, InstrumentFeedLink, ['path!', 'feedId!']),
  instrumentsGetLinkedBySource: command(1424, Instrument, ['source'], [Instrument]),
  instrumentGetCurrencyExchangePath: recordListCommand(1425, CurrencyExchangePath, [CurrencyExchangePath]),
  instrumentGetNewCandidates: command(1426, DataSourceIdList, ['dataSourceIds!']),
  instrumentUploadNew: command(1427, InstrumentUpload, ['instruments!'], InstrumentUploadResult),
  instrumentSyncInstruments: command(1430),
  onInstrumentMarkupSynchronize: notification(2403, InstrumentMarkupList),

  // Watchlists
  instrumentWatchlistCreate: command(1408, Watchlist, ['nameLocalized!', 'namespaceId!', 'path!', 'type',
    'visibility', 'visible'], Watchlist),
  instrumentWatchlistUpdate: command(1410, Watchlist, ['id!', 'nameLocalized', 'instruments', 'visibility',
    'visible'], Watchlist),
  instrumentGetWatchlists: command(1411, WatchlistFilter, ['namespaceId', 'duration', 'visibilities'],
    [Watchlist]),
  instrumentWatchlistDelete: command(1412, Watchlist, ['id!']),
  instrumentUserWatchlistCreate: command(1413, Watchlist, ['name!', 'instruments'], Watchlist),
  instrumentUserWatchlistUpdate: command(1414, Watchlist, ['id!', 'name', 'instruments'], Watchlist),
  instrumentGetUserWatchlists: command(1415, [Watchlist]),
  instrumentUserWatchlistDrop: command(1416, Watchlist, ['id!']),
  instrumentCreateDefaultUserWatchlists: command(1418, Watchlist, ['userId!', 'namespaceId!']),
  instrumentWatchlistsSubscribe: command(1419, WatchlistSubscribeRequest, ['watchlists']),
  instrumentCreateDefaultNamespaceWatchlists: command(1420, Watchlist, ['namespaceId!']),
  instrumentUserWatchlistGetFavourite: command(1435, Watchlist, ['userId!'], Watchlist),
  instrumentUserWatchlistSetFavourite: command(1437, Watchlist, ['id!'], Watchlist),
  instrumentGetWatchlistInfo: command(3998, WatchlistInfoRequest, ['id!', 'userId!'], WatchlistInfo),
  onInstrumentWatchlistChanged: notification(NTF_INSTRUMENT_WATCHLIST_CHANGED, Watchlist),

  // Days off
  dayoffUpdate: command(701, Dayoff, ['id!', 'path', 'close', 'reopen', 'type']),
  dayoffDelete: command(702, Dayoff, ['id!']),
  dayoffSelect: command(703, Dayoff, ['path', 'close', 'reopen', 'type'], Dayoff),
  dayoffCreate: command(704, Dayoff, ['path!', 'close!', 'reopen!', 'type!'], Dayoff),
  onDayoffChanged: notification(705),
}) {}
