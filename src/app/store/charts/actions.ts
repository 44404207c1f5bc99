import { createAction, props } from '@ngrx/store';
import type { AddedIndicator, IndicatorSettings, SettingValue } from '@chart-api';
import type { ChartSettings, ChartSettingsMap, HistoryRequest, ReceivedBlock } from './model';

export const loadChartData = createAction(
  '[Chart] load history data',
  props<{ historyData: HistoryRequest }>(),
);
export const chartDataReceived = createAction(
  '[Chart] on history data received',
  props<{ chartData: ReceivedBlock }>(),
);
export const clearChartData = createAction('[Chart] clear data on destroy component');

export const initChartSettingsFromDb = createAction('[Chart] init chart settings from db');
export const initChartSettingsFromStorage = createAction('[Chart] init chart settings from storage');
export const initChartSettings = createAction(
  '[Chart] init chart settings',
  props<{ settings: ChartSettingsMap }>(),
);
/** Several at once; the app's screens change one at a time, by the actions below. */
export const changeChartSettings = createAction(
  '[Chart] change settings',
  props<{ symbol: string; settings: Partial<ChartSettings> }>(),
);
export const changeChartTimeframe = createAction(
  '[Chart] change timeframe',
  props<{ symbol: string; minutes: number }>(),
);
export const changeChartZoom = createAction(
  '[Chart] zoom change',
  props<{ symbol: string; zoomValue: number }>(),
);
export const changeChartType = createAction(
  '[Chart] change type',
  props<{ symbol: string; chartType: number }>(),
);

// Each turns its switch over, for all instruments.
export const toggleCrosshair = createAction('[chart] set crosshair mode');
export const toggleChartDeals = createAction('[chart] show deals');
export const toggleChartOrders = createAction('[chart] show orders');

export const initChartIndicators = createAction(
  '[Chart] set chart indicators to storage from idb',
  props<{
    indicators: readonly { key: string; settings: IndicatorSettings }[];
    /** What is stored could not be read, and must not be overwritten. */
    isUnread?: boolean;
  }>(),
);
/** As the chart returns it. */
export const addChartIndicator = createAction(
  '[Chart] set chart indicator (user input)',
  props<{ indicator: AddedIndicator }>(),
);
export const removeChartIndicator = createAction(
  '[Chart] remove indicator',
  props<{ indicatorKey: string }>(),
);
export const removeAllChartIndicators = createAction('[Chart] remove all indicators from db');
/** `settingsKey` is "s1", the indicator's key, the group and the setting, joined by points. */
export const updateChartIndicator = createAction(
  '[Chart] update chart indicator',
  props<{ settingsKey: string; value: SettingValue }>(),
);
/** Here `settingsKey` is the indicator's key alone. */
export const resetChartIndicator = createAction(
  '[Chart] update indicator settings value to default',
  props<{ settingsKey: string; defaultSettings: IndicatorSettings }>(),
);
export const indicatorsLimitReached = createAction('[Chart] selected indicators limit reached');

// Once the indicators of an earlier version have moved to the map, their old lists are emptied.
export const clearStoredIndicatorLists = createAction('[Chart] clear old indicators after transfer to db');
export const clearIndicatorLists = createAction(
  '[Chart] remove chart settings indicators after stogare cleaned',
);
