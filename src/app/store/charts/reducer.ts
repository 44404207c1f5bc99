/*
 * Keeps the chart settings by symbol, the indicators by key and the latest block of bars. Handlers
 * copy the maps they change, so selectors notice each change by identity. Settings entries may be
 * partial, and the gaps are filled only on reading, by `settingsFor`. The helpers at the end may
 * stand below the reducer because they are called when an action arrives, not while the module
 * loads.
 */
import { createReducer, on } from '@ngrx/store';
import { withoutKeys } from '../maps';
import * as Chart from './actions';
import {
  type ChartSettings,
  type ChartSettingsMap,
  DEFAULT,
  defaultChartSettings,
  type IndicatorMap,
  type ReceivedBlock,
  withIndicatorValue,
  withSettings,
} from './model';

export interface ChartState {
  /** By symbol; `DEFAULT` holds for all. */
  settings: ChartSettingsMap;
  /** Null until they have been read from the local database. */
  indicators: IndicatorMap | null;
  /**
   * One slot for all requests: the next answer replaces this one, and a failed answer does so too,
   * with `hasFailed` set.
   */
  lastReceivedChartData: ReceivedBlock | null;
}

const initial: ChartState = {
  settings: new Map([[DEFAULT, defaultChartSettings]]),
  indicators: null,
  lastReceivedChartData: null,
};

/**
 * `changeChartSettings` replaces a symbol's entry as a whole, while changes of timeframe, zoom and
 * type are merged into it by `changed`. Adding an indicator turns the key "s1.sma0" into "sma0",
 * the form in which removal expects it.
 */
export const chartReducer = createReducer(
  initial,
  on(Chart.chartDataReceived, (state, { chartData }) => ({ ...state, lastReceivedChartData: chartData })),
  on(Chart.clearChartData, (state) => ({ ...state, lastReceivedChartData: null })),

  on(Chart.initChartSettings, (state, { settings }) => ({ ...state, settings: new Map(settings) })),
  on(Chart.changeChartSettings, (state, { symbol, settings }) => ({
    ...state,
    settings: new Map(state.settings).set(symbol, { ...settings }),
  })),
  on(Chart.changeChartTimeframe, (state, { symbol, minutes }) =>
    changed(state, symbol, { timeframeMinutes: minutes }),
  ),
  on(Chart.changeChartZoom, (state, { symbol, zoomValue }) => changed(state, symbol, { zoom: zoomValue })),
  on(Chart.changeChartType, (state, { symbol, chartType }) => changed(state, symbol, { chartType })),
  on(Chart.toggleCrosshair, (state) => toggled(state, 'crossHairMode')),
  on(Chart.toggleChartDeals, (state) => toggled(state, 'showDeals')),
  on(Chart.toggleChartOrders, (state) => toggled(state, 'showOrders')),
  on(Chart.clearIndicatorLists, (state) => ({
    ...state,
    settings: new Map([...state.settings].map(([symbol, entry]) => [symbol, { ...entry, indicators: [] }])),
  })),

  on(Chart.initChartIndicators, (state, { indicators }) => ({
    ...state,
    indicators: new Map(indicators.map(({ key, settings }) => [key, settings])),
  })),
  on(Chart.addChartIndicator, (state, { indicator: { key, settings } }) =>
    // without "s1.", and without a tie to the chart's own record
    withIndicators(state, (indicators) => new Map(indicators).set(key.slice(3), structuredClone(settings))),
  ),
  on(Chart.removeChartIndicator, (state, { indicatorKey }) =>
    withIndicators(state, (indicators) => withoutKeys(indicators, [indicatorKey])),
  ),
  on(Chart.removeAllChartIndicators, (state) => withIndicators(state, () => new Map())),
  on(Chart.updateChartIndicator, (state, { settingsKey, value }) =>
    withIndicators(state, (indicators) => withIndicatorValue(indicators, settingsKey, value)),
  ),
  on(Chart.resetChartIndicator, (state, { settingsKey, defaultSettings }) =>
    withIndicators(state, (indicators) => new Map(indicators).set(settingsKey, defaultSettings)),
  ),
);

/**
 * Stores only what was changed. Zoom 80 for a symbol without an entry gives `{ zoom: 80 }`, so its
 * other settings still follow the `DEFAULT` entry when that changes later.
 */
const changed = (state: ChartState, symbol: string, change: Partial<ChartSettings>): ChartState => ({
  ...state,
  settings: withSettings(state.settings, symbol, change),
});

/**
 * Writes to the `DEFAULT` entry, which is where the selectors for these three switches read. A
 * symbol's own value, if it has one, still wins in `settingsFor`.
 */
const toggled = (state: ChartState, name: 'crossHairMode' | 'showDeals' | 'showOrders') =>
  changed(state, DEFAULT, { [name]: !state.settings.get(DEFAULT)?.[name] });

/**
 * Null counts as an empty map here, so `change` needs no check of its own. It must return a new
 * map and leave the given one as it was, since that one still belongs to the previous state.
 */
const withIndicators = (
  state: ChartState,
  change: (indicators: IndicatorMap) => IndicatorMap,
): ChartState => ({
  ...state,
  indicators: change(state.indicators ?? new Map()),
});
