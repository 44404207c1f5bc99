import { TaggedRecord } from '@core/codec/record';
import { NTF_PREVIOUS_SESSION_INFO_UPDATED } from '@core/network/message-ids';
import { command, commandService, notification, recordListCommand } from '../command-service';
import { ChartHistory } from './history';
import {
  ChangeDecimalsRequest,
  ChartBars,
  ChartBarsRequest,
  ChartsAdminUpdate,
  ExpressChart,
  ExpressChartRequest,
  InsertBarsResult,
  LastPrice,
  LastPriceRequest,
  MiniChartHistory,
  MiniChartRequest,
  TicksHistory,
  UpdateBarRequest,
} from './prices';

// prettier-ignore
export class ChartService extends commandService({
  chartSetPrice: command(248),
  chartTopStocks: command(249),
  chartHistory: command(250, ChartHistory, ['instrument!', 'timeframe!', 'count!', 'id!', 'dataSourceId!'],
    ChartHistory),
  chartLastPrice: command(253, LastPriceRequest, ['instrument!', 'dataSourceId!'], LastPrice),
  chartDelete: command(254),
  chartHistoryBars: command(257, ChartBarsRequest, ['dataSourceId!', 'instrument!', 'timeframe!', 'count!',
    'ltTime', 'limit'], ChartBars),
  chartChangeDecimals: command(271, ChangeDecimalsRequest, ['instrumentId!', 'oldDecimals!', 'newDecimals!']),
  chartTicksHistory: command(272, TicksHistory),
  chartClearMemoryBars: command(273),
  chartCopyLastPrice: command(275),
  chartTopVolume: command(276),
  chartLastPriceList: recordListCommand(277, TaggedRecord, [LastPrice]),
  chartDeleteLastPrice: command(278),
  chartUpdateBar: command(279, UpdateBarRequest, ['instrument!', 'timeframe!', 'bar!']),
  chartHistoryAdmin: command(280),
  chartGetDistance: command(281),
  chartInsertBars: command(282, InsertBarsResult),
  chartMiniHistory: command(283, MiniChartRequest, ['instrument!', 'timespan!'], MiniChartHistory),
  chartExpress: command(284, ExpressChartRequest, ['instrumentId!'], ExpressChart),
  onPreviousSessionInfoUpdated: notification(NTF_PREVIOUS_SESSION_INFO_UPDATED, LastPrice),
  onTopGainersChangedInternal: notification(751),
  onTopLosersChangedInternal: notification(752),
  onTopVolumeChangedInternal: notification(753),
  onChartsAdminUpdate: notification(754, ChartsAdminUpdate),
}) {}
