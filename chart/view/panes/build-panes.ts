/*
 * Turns a chart's settings into its panes: buildMainPane makes the one with the prices,
 * buildIndicatorPanes one for each stored indicator key that has an id. Indicators of both kinds
 * go through buildIndicator inside guarded, so a throw is logged and the build goes on. The
 * store's period steers the main pane: -1 brings lines of single prices, other values the main
 * series, and those above zero the additional instruments too. Heights of the indicator panes are
 * read, checked and stored again as shares of the chart's height.
 */
import { DrawUtils } from '../../ground/draw/constants';
import { ChartMode, ChartPeriod, ChartType, chartTypeByName } from '../../ground/enums';
import type { Logger } from '../../ground/log/logger';
import { periodLabel } from '../../model/data/bar-time';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { ChartEnvironment } from '../../model/environment';
import { chartSetting } from '../../model/settings/chart-setting';
import { storeProperty } from '../../model/settings/store-property';
import { symbolOfKey } from '../../model/settings/symbol-key';
import { additionalPriceLabels, lastPriceLabel, mainPriceLabels } from '../../plot/axes/price-labels';
import { CorporateActionsLayer } from '../../plot/events/corporate-actions-layer';
import { CorporateActionsMobileLayer } from '../../plot/events/corporate-actions-mobile-layer';
import type { MarkerChart } from '../../plot/events/event-markers-layer';
import { ChartPropertiesTab } from '../../plot/hovered-object';
import { addIndicator } from '../../plot/indicators/indicator-factory';
import { LineLayer } from '../../plot/layers/line-layer';
import { seriesLayer } from '../../plot/layers/series-layers';
import { VolumeLayer } from '../../plot/layers/volume-layer';
import { storeHeights } from './layout';
import { MainXYChart, type MainPaneChart } from './main-xy-chart';
import { XYChart, type PaneChart } from './xy-chart';

interface PricesChart extends MainPaneChart, MarkerChart {
  readonly mode: ChartMode;
}

/** A chart of single prices in place of bars. */
const SINGLE_PRICES = -1;

/** Makes the pane of the prices as the settings want it. */
export function buildMainPane(chart: PricesChart, store: HLOCDataSource): MainXYChart {
  const { settings, environment } = chart;
  const logger = environment.getLogger();
  const pane = new MainXYChart(chart, store);
  restoreZoom(pane, 'g.j.u4');
  for (const key of settings.getStringList('s1.u1')) {
    guarded(logger, () => buildIndicator(pane, key, logger));
  }

  const hasLastPrice = environment.hasLastPrice(symbolOfKey(settings.getString(chartSetting.symbol) ?? ''));
  const isSinglePrices = store.period === SINGLE_PRICES;
  // With bars the setting alone decides; single prices need a last price as well before volume is
  // shown.
  if (settings.getSettingBoolean(chartSetting.showsVolume) && (hasLastPrice || !isSinglePrices))
    addVolume(pane);
  if (isSinglePrices) addPriceLines(pane, hasLastPrice);
  // A function, so that a layer asking later sees the chart's mode of that moment and not the one
  // at build time.
  const hasCrosshair = () => chart.mode === ChartMode.CHART_MODE_CROSSHAIR;
  if (store.period > 0) addInstruments(pane, environment, hasCrosshair);
  if (!isSinglePrices) addMainSeries(pane, chart.chartType, hasCrosshair);
  addHeader(pane);
  addEvents(pane, chart);
  pane.priceLabels.push(...mainPriceLabels(pane));
  if (isSinglePrices && hasLastPrice) pane.priceLabels.push(lastPriceLabel(pane));
  return pane;
}

function addMainSeries(pane: MainXYChart, type: ChartType, hasCrosshair: () => boolean): void {
  const { layer, name, color } = seriesLayer(pane, pane.store, { type, path: 'g', hasCrosshair });
  pane.mainSeries = layer;
  pane.addLayer(layer, { name, color });
}

function addVolume(pane: MainXYChart): void {
  pane.addLayer(new VolumeLayer(pane, pane.store), {
    name: 'VOL',
    color: pane.settings.getSettingColor(chartSetting.volume),
  });
}

/** Switch and colour, series and name of each line. */
const PRICE_LINES = [
  ['s8', 'bc', 'openData', 'Bid'],
  ['s9', 'a9', 'highData', 'Ask'],
  ['d4', 'dc', 'closeData', 'Price'],
] as const;

function addPriceLines(pane: MainXYChart, hasLastPrice: boolean): void {
  const { settings, store } = pane;
  for (const [shown, color, series, name] of PRICE_LINES) {
    // The Price line needs more than its switch: without a last price for the instrument it is
    // left out, while Bid and Ask stay.
    if (!settings.getSettingBoolean(`g.t6.${shown}`) || (name === 'Price' && !hasLastPrice)) continue;
    const hovered = { mainSeries: ChartPropertiesTab.Line };
    // Colour and width are looked up whenever the layer calls this, whereas the colour given to
    // addLayer below is read once.
    const layer = new LineLayer({ pane, store, series, path: 'g', hovered }, () => ({
      color: settings.getSettingColor(`g.t6.${color}`),
      width: settings.getSettingInt(chartSetting.lineWidth),
      dash: [],
    }));
    pane.addLayer(layer, { name, color: settings.getSettingColor(`g.t6.${color}`) });
  }
}

/** Each additional instrument gets a scale of its own, so that its prices fill the same pane. */
function addInstruments(pane: MainXYChart, environment: ChartEnvironment, hasCrosshair: () => boolean): void {
  const { settings, store } = pane;
  settings.getStringList('b.d7').forEach((symbol, i) => {
    const path = `c7.g7.${symbol}`;
    // A symbol met for the first time gets its settings from c7.e7, has its own name written in,
    // and is stored as a whole. Later builds find the object and leave its changes alone.
    if (!settings.getObject(path)) {
      settings.copySubtree(settings, 'c7.e7', 'c7.g7', symbol);
      settings.setString(`${path}.h7`, 'j7', symbol);
      storeProperty(environment, path, JSON.stringify(settings.getNode(path)));
    }
    // An unknown name yields no type, and the series falls back to bars; Heikin-Ashi is replaced
    // by bars too.
    const type = chartTypeByName(settings.getSettingString(`${path}.h7.d`) ?? '');
    // Counts from 1, so the first extra instrument has side 1 and the second side 2. The series
    // and its price labels must get the same number to belong together.
    const side = i + 1;
    const { layer, color } = seriesLayer(pane, store, {
      type:
        type === undefined || type === ChartType.CHART_TYPE_HEIKIN_ASHI ? ChartType.CHART_TYPE_BARS : type,
      path: `${path}.g`,
      symbol,
      side,
      hasCrosshair,
    });
    pane.addLayer(layer, { name: `${symbol}(${periodLabel(store.period)})`, color });
    pane.priceLabels.push(...additionalPriceLabels(pane, symbol, side));
  });
}

/** Dividends, splits and earnings show on daily bars, and away from phones on longer ones too. */
function addEvents(pane: MainXYChart, chart: MarkerChart): void {
  // The period can be negative, so its size is compared. In mobile mode a period above D1 gets no
  // events, because there it must equal D1 exactly.
  const period = Math.abs(pane.store.period);
  if (!pane.isMobileMode && period >= ChartPeriod.D1) pane.addLayer(new CorporateActionsLayer(pane, chart));
  if (pane.isMobileMode && period === ChartPeriod.D1) {
    pane.addLayer(new CorporateActionsMobileLayer(pane, chart));
  }
}

/** The instrument and the period, on top of the legend. */
function addHeader({ legendBox, settings, store }: MainXYChart): void {
  const { FONT_SIZE_TITLE } = DrawUtils;
  const textColor = settings.getSettingColor(chartSetting.text);
  const header = legendBox.addGroup('', 'rgb(0,0,0)');
  header.visible = true;
  header
    .addEntry('', textColor, FONT_SIZE_TITLE, 'Roboto-Medium, Roboto-regular, Geneva, sans-serif')
    .setValueText(`${settings.getString(chartSetting.description) ?? ''}, `);
  header.addEntry('', textColor).setValueText(periodLabel(store.period));
}

/** Makes a pane for each indicator that has one. The heights are the user's, as long as there is one for each. */
export function buildIndicatorPanes(chart: PaneChart, store: HLOCDataSource): XYChart[] {
  const { settings } = chart;
  const logger = chart.environment.getLogger();
  const panes: XYChart[] = [];
  // The outer guard covers the heights: if readHeights throws, no pane has been made yet, and the
  // chart goes on with an empty list and its stored heights untouched.
  guarded(logger, () => {
    const keys = settings.getStringList('s1.v1');
    const heights = readHeights(settings.getStringList(chartSetting.paneHeights), keys.length);
    for (const key of keys) {
      if (!settings.getString(`s1.${key}.w1`)) continue;
      const pane = new XYChart(chart, store, key);
      // panes.length is the place this pane is about to take, so a key skipped above uses up no
      // height.
      pane.heightFraction = heights[panes.length];
      restoreZoom(pane, `s1.${key}.u4`);
      // Pushed before its indicator is built, so a failing indicator leaves its pane in place and
      // the panes still match the heights stored below.
      panes.push(pane);
      guarded(logger, () => buildIndicator(pane, key, logger));
    }
    storeHeights(chart, panes);
  });
  return panes;
}

/** Shares of the chart's height. The prices keep what the indicators leave. */
function readHeights(stored: readonly string[], count: number): number[] {
  const heights = stored.map(Number);
  // The text NaN is let through and leads to equal shares below; other text that is no number
  // throws.
  const unreadable = stored.find((text, i) => Number.isNaN(heights[i]) && text !== 'NaN');
  if (unreadable !== undefined) throw new Error(`${unreadable} is no height of a pane`);
  const usable = heights.length === count && heights.every(Number.isFinite);
  // Two indicators without usable heights get 1 / 4 each, which leaves 1 / 2 for the prices: twice
  // an indicator's share, whatever the count.
  return usable ? heights : Array.from({ length: count }, () => 1 / (2 + count));
}

function buildIndicator(pane: XYChart, key: string, logger: Logger): void {
  const id = pane.settings.getString(`s1.${key}.w1`);
  if (id) addIndicator(pane, id, `s1.${key}`, logger);
}

function restoreZoom(pane: XYChart, path: string): void {
  const zoom = pane.settings.getNode(path);
  // Without a stored number the axis keeps the zoom it has.
  if (typeof zoom === 'number') pane.priceAxis.setVerticalZoom(zoom);
}

/** What is wrong with one indicator must not cost the user the chart. */
function guarded(logger: Logger, build: () => void): void {
  try {
    // Layers that build added before it threw stay on the pane, as nothing is rolled back.
    build();
  } catch (failure) {
    logger.debug('error on buildAddIndicators');
    logger.error('error on buildAddIndicators', failure);
  }
}
