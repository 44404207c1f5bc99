/**
 * What the chart engine and the page around it agree on. Both sides share these types and nothing else,
 * so this file holds no code and imports nothing.
 *
 * Times of bars and ticks are seconds since 1970. Ids of orders and deals are decimal texts of 64 bits.
 */

/** `window.ombrixAPI`: set by the loader script as soon as it knows the engine's version. */
export interface ChartApi {
  /** The engine is there: `createChart` answers with charts. */
  loaded: boolean;
  /** Called once, when `loaded` turns true. */
  onload: (() => void) | null;
  /**
   * A chart in the element with this id, or in this element; null when there is no such element.
   * Before the engine is there, a promise of a chart: it is made as soon as the engine can.
   */
  createChart(element: string | Element): IChart | PendingChart | null;
}

/** The answer to a `createChart` that came too early; `loaded` tells it from a chart. */
export interface PendingChart {
  readonly loaded: false;
  onload: ((chart: IChart | null) => void) | null;
  /** The engine could not be fetched. The next `createChart` asks for it again, and this chart goes on waiting. */
  onerror?: (() => void) | null;
  /** Filled in when the engine is there; `loaded` then reads true. */
  readonly chart?: IChart | null;
}

declare global {
  /** On the page's window; missing until the loader script has run. */
  var ombrixAPI: ChartApi | null | undefined;
}

/**
 * A chart. What the setters up to `build` take is kept until the next `build`.
 * A method that fails throws a `ChartError`; those marked "needs a view" fail before `build` and after `destroy`.
 */
export interface IChart {
  readonly loaded: true;

  isChartCanvasReady(): boolean;
  getSymbol(): string | null;
  setSymbol(symbol: string): void;
  /** Whether the data source gives last prices; shared by all charts of the page. */
  setHasLastPrice(hasLastPrice: boolean): void;
  getDescription(): string | null;
  setDescription(description: string): void;

  /** Makes the view from what was set, in place of an earlier one. */
  build(): void;
  destroy(): void;
  /** Takes the size of the element that the chart stands in. */
  fill(): void;
  /** In CSS pixels. */
  resize(width: number, height: number): void;
  zoomIn(): void;
  zoomOut(): void;
  /** Needs a view, and is lost with it: install the handler after every `build`. */
  onEventShow(handler: IChartEventHandler | null): void;
  /** Needs a view, and is lost with it: install the handler after every `build`. */
  onZoom(handler: IChartZoomHandler | null): void;
  changeChartType(type: ChartTypeIndex): void;
  changeChartMode(mode: ChartModeName): void;

  /** Bars count from the first one with data. */
  scrollToBar(bar: number): void;
  scrollToBarWithAnimation(bar: number): void;
  /** Asks the history loader for older bars. */
  loadMoreData(): void;
  getDataLength(): number;
  getVisibleLength(): number;
  getVisibleLeftBar(): number;
  getVisibleRightBar(): number;
  /** Empty bars in view left of the data. */
  getVisibleLeftOffset(): number;
  /** Empty bars in view right of the data. */
  getVisibleRightOffset(): number;

  /**
   * Begins to draw with the tool of this name, such as "CHART_DRAW_LINE". The next press places its first anchor, unless
   * another drawing is half made: that one is finished instead. Drawings are lost with the view.
   */
  drawTA(toolName: string): void;
  getTAs(): IChartTA[];

  /** Needs a view. Without `redraw` the indicator shows with the next `redrawChart`; null for an unknown id. */
  addIndicator(id: string, redraw?: boolean): AddedIndicator | null;
  /** Needs a view. */
  removeIndicator(key: string, redraw?: boolean): void;
  /** Needs a view. */
  removeAllIndicators(): void;
  getIndicators(): IChartIndicator[];
  /** Needs a view. */
  getAllIndicators(): IndicatorCategory[];
  /** Needs a view. The chart's own record: copy it before you keep, change or freeze it. */
  getIndicatorProperties(key: string): IndicatorSettings;

  /** Laid over the default settings by the next `build`. */
  setSettings(settings: object): void;
  /** Sets the value of one record in what `setSettings` gave. */
  setSetting(path: string, value: SettingValue): void;
  /** Needs a view. Changes the settings of the chart on screen and redraws it. */
  updateSettings(path: string, value: object): void;

  setDigits(digits: number): void;
  /** In minutes. */
  setPeriod(minutes: number): void;
  /** The page vouches for arrays of one length: a value that is missing counts 1, not 0. They are copied either way. */
  setRawData(raw: boolean): void;
  setChartHistoryLoader(loader: IChartHistoryLoader | null): void;
  updateLiveData(time: number, price: number, ask: number, volume: number): void;
  setTickSize(tickSize: number): void;
  setData(bars: BarBlock | null): void;
  setDataTime(times: Series): void;
  setDataLow(prices: Series): void;
  setDataHigh(prices: Series): void;
  setDataOpen(prices: Series): void;
  setDataClose(prices: Series): void;
  setDataVolume(volumes: Series): void;

  /** Needs a view. */
  clearTradingObjects(): void;
  /** Needs a view. */
  clearDeals(): void;
  /** Needs a view. */
  clearOrders(): void;
  /**
   * Needs a view. Adds the order, or moves the one with this id. Its take profit and stop loss are taken and not
   * shown: only a deal's levels are drawn.
   */
  updateOrder(
    orderId: string,
    isBuy: boolean,
    isLimit: boolean,
    price: NumberOrText,
    volume: NumberOrText,
    takeProfit?: NumberOrText | null,
    stopLoss?: NumberOrText | null,
  ): void;
  /** Needs a view. Adds the deal, or updates the one with this id. */
  updateDeal(
    dealId: string,
    isBuy: boolean,
    openPrice: NumberOrText,
    netProfit: string,
    volume: NumberOrText,
    takeProfit: NumberOrText | null | undefined,
    stopLoss: NumberOrText | null | undefined,
    netTakeProfit: string | null | undefined,
    netStopLoss: string | null | undefined,
    accountCurrency: string,
  ): void;
  /** Needs a view. */
  removeOrder(orderId: string): void;
  /** Needs a view. */
  removeDeal(dealId: string): void;
  setCorporateActions(events: CorporateActions): void;

  /** Shared by all charts of the page. */
  setEditTradingObjectHandler(handler: EditTradingObjectHandler | null): void;
  /** Shared by all charts of the page. */
  setAnalyticsHandler(handler: AnalyticsHandler | null): void;
  /** Needs a view. */
  redrawChart(): void;
  /** Needs a view. Shows with the next `redrawChart`; answers with the chart's own record. */
  resetIndicatorToDefault(key: string): IndicatorSettings;
  /** The engine's own template: copy it before you keep, change or freeze it. */
  getIndicatorSettingsDefault(key: string): IndicatorSettings;
}

/** What the class behind a chart and the engine's own description of it have to have. */
export type ChartMethod = Exclude<keyof IChart, 'loaded'>;

/** An indicator on the chart, as `getIndicators` lists it. */
export interface IChartIndicator {
  getName(): string | null;
  /** Over the prices, not in a pane of its own. */
  isMainChart(): boolean;
  remove(): void;
}

/** An object drawn on the chart, as `getTAs` lists it. */
export interface IChartTA {
  getName(): string;
  isMainChart(): boolean;
  remove(): void;
}

/** Made by the page. Each request has to be resolved or rejected, at once or later. */
export interface IChartHistoryLoader {
  /** The first bars of a chart that was built without any. */
  load?(request: IChartHistoryRequest): void;
  /** Bars older than the first one; its time comes in milliseconds, NaN while there are none. */
  loadMore?(firstBarTimeMs: number, request: IChartHistoryRequest): void;
}

export interface IChartHistoryRequest {
  resolve(bars: BarBlock | null): void;
  /** There are no older bars. */
  reject(): void;
}

/** Made by the page. */
export interface IChartZoomHandler {
  /** After a pinch or a turn of the wheel, with the count of bars that now fit the width. */
  onZoom?(visibleBars: number): void;
}

/** Made by the page. */
export interface IChartEventHandler {
  /** After a tap on the marker of a corporate event. */
  onEventShow?(event: ShownEvent): void;
}

/** Made by the page. */
export interface EditTradingObjectHandler {
  onDealEdit?(dealId: string): void;
  onOrderEdit?(orderId: string): void;
}

/** Made by the page. */
export interface AnalyticsHandler {
  onEvent?(name: string, args: string[]): void;
}

/** What a failing method of the engine throws. */
export interface ChartError extends Error {
  errorType: string | null;
  errorMessage: string | null;
  stackTraceLines: string[];
}

/** Candles, bars, line, area, Heikin-Ashi. */
export type ChartTypeIndex = 0 | 1 | 2 | 3 | 4;

/** POINTER is the crosshair. */
export type ChartModeName = 'POINTER' | 'SPLITTER' | 'RULER' | 'NORMAL';

export type NumberOrText = number | string;

export type Series = readonly number[];

/** Parallel series, the oldest bar first. */
export interface BarBlock {
  time: Series;
  open: Series;
  high: Series;
  low: Series;
  close: Series;
  volume?: Series;
  hl2?: Series;
  hlc3?: Series;
}

export interface ShownEvent {
  /** 24 hexadecimal digits. */
  id: string;
  type: 'dividends' | 'splits' | 'earnings';
}

export interface CorporateActions {
  corpEvents: {
    textLabelD: string;
    textLabelE: string;
    textLabelS: string;
    /** The trading protocol's record of chart events: dividends, splits and earnings. */
    values: { readonly backingObject: object };
  };
}

export type SettingValue = string | number | boolean | null;

/** One setting of an indicator. */
export interface SettingItem {
  /** The control that edits it: 0 colour, 1 whole number, 2 line width, 3 line dash, and so on. */
  w: number;
  /** Name key. */
  x: string;
  y: SettingValue;
  /** Minimum, maximum and step. */
  b2?: number;
  c2?: number;
  d2?: number;
  /** Colour of a transparency slider. */
  k5?: string;
}

/** Settings that stand together: each key of `q` holds a `SettingItem`. */
export interface SettingGroup {
  /** Name key. */
  p: string;
  q: string[];
  [item: string]: unknown;
}

/** Settings of an indicator: each name in `h` holds a `SettingGroup`. */
export interface IndicatorSettings {
  /** The indicator's id. */
  w1: string;
  /** Name key. */
  x1: string;
  /** 1: over the prices; 0: in a pane of its own. */
  y1: number | string;
  /** Category. */
  z1: string;
  h: string[];
  [group: string]: unknown;
}

export interface AddedIndicator {
  /** The chart's own record: copy it before you keep, change or freeze it. */
  settings: IndicatorSettings;
  /** "s1." and the indicator's key. */
  key: string;
}

export interface IndicatorCategory {
  name: string;
  indicators: string[];
}
