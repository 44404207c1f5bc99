/*
 * Keeps what the page sets for one chart, turns it into a view on `build`, and passes later calls
 * on to that view. The setters for symbol, period, bars and the like only store a value, so on a
 * chart already shown they wait for the next build. `build` writes symbol and description into the
 * settings and hands the rest to a `ChartController`, which fills the view. From then on the
 * methods read the view's own store and settings. Handlers for edits and analytics go to the
 * environment, which other charts may share, and not to the view.
 */
import type { AddedIndicator, ChartMethod, CorporateActions, IndicatorCategory } from '../../api';
import { ChartMode, ChartType, drawModeByName } from '../../ground/enums';
import {
  EngineException,
  IllegalArgumentException,
  NullPointerException,
} from '../../ground/errors/exceptions';
import { Logger } from '../../ground/log/logger';
import { mergeLiveTick } from '../../model/data/bars';
import { chartSetting } from '../../model/settings/chart-setting';
import { copyOf, isObject, type SettingNode, type SettingObject } from '../../model/settings/node';
import { PropertiesStore } from '../../model/settings/properties-store';
import { symbolKey } from '../../model/settings/symbol-key';
import { DealObject, OrderObject } from '../../model/trading/trading-objects';
import { parseDecimalNumber } from '../binding/decimals';
import { UJSONObject, type UJSONArray } from '../binding/json';
import { ChartController } from './controller';
import { readCorporateEvents } from './corporate-events';
import { drawingHandles, type DrawingHandle } from './drawings';
import type { LibraryEnvironment } from './environment';
import type * as Host from './host-objects';
import { ChartIndicators, indicatorId, type IndicatorHandle } from './indicators';
import type { ChartView } from './view';

/**
 * Drawing has no name here: `drawTA` switches to it, because that mode needs a tool as well.
 */
const modes: Readonly<Record<string, ChartMode>> = {
  POINTER: ChartMode.CHART_MODE_CROSSHAIR,
  SPLITTER: ChartMode.CHART_MODE_SPLITTER,
  RULER: ChartMode.CHART_MODE_RULER,
  NORMAL: ChartMode.CHART_MODE_NORMAL,
};

/**
 * What stands behind the page's handle on a chart: the inputs of the next build, and the view that the last one
 * made. It has the methods of `IChart`, whose arguments the binding converts. Without a view some of them do nothing,
 * and those that ask for `builtView` fail.
 */
export class Chart implements Record<ChartMethod, (...values: never[]) => unknown> {
  /**
   * While this is null, `build` uses EURUSD.
   */
  private symbol: string | null = null;
  private description: string | null = null;
  /**
   * Goes with the default `tickSize`: five decimals make a smallest step of 0.00001.
   */
  private digits = 5;
  /**
   * Counted in minutes, so hourly bars need 60.
   */
  private period = 1;
  private tickSize = 1e-5;
  private rawData = false;
  /**
   * Either the object given to `setData` or one put together by the series setters.
   */
  private bars: UJSONObject | null = null;
  private historyLoader: Host.IChartHistoryLoaderImport | null = null;
  /**
   * Stays null until the page sets settings or something first reads them through the getter
   * `settings`.
   */
  private ownSettings: PropertiesStore | null = null;
  /**
   * A second parse of the same text, so that edits to the settings in use can't change the
   * templates that indicators are reset to.
   */
  private ownDefaults: PropertiesStore | null = null;
  private view: ChartView | null = null;

  constructor(
    private readonly container: HTMLElement,
    private readonly defaultSettings: string,
    private readonly environment: LibraryEnvironment,
    private readonly createView: () => ChartView,
  ) {}

  // Inputs of the next build

  getSymbol(): string | null {
    return this.symbol;
  }

  setSymbol(symbol: string | null): void {
    this.symbol = symbol;
  }

  getDescription(): string | null {
    return this.description;
  }

  setDescription(description: string | null): void {
    this.description = description;
  }

  setDigits(digits: number): void {
    this.digits = digits;
  }

  setPeriod(minutes: number): void {
    this.period = minutes;
  }

  setTickSize(tickSize: number): void {
    this.tickSize = tickSize;
  }

  setRawData(raw: boolean): void {
    this.rawData = raw;
  }

  setChartHistoryLoader(loader: Host.IChartHistoryLoaderImport | null): void {
    this.historyLoader = loader;
  }

  setData(bars: UJSONObject | null): void {
    // Replaces the bars as a whole, including series set one by one before. A series set
    // afterwards goes into this object, and null leaves the next build without bars.
    this.bars = bars;
  }

  setDataTime(times: UJSONArray | null): void {
    this.setSeries('time', times);
  }

  setDataLow(prices: UJSONArray | null): void {
    this.setSeries('low', prices);
  }

  setDataHigh(prices: UJSONArray | null): void {
    this.setSeries('high', prices);
  }

  setDataOpen(prices: UJSONArray | null): void {
    this.setSeries('open', prices);
  }

  setDataClose(prices: UJSONArray | null): void {
    this.setSeries('close', prices);
  }

  setDataVolume(volumes: UJSONArray | null): void {
    this.setSeries('volume', volumes);
  }

  setSettings(settings: UJSONObject | null): void {
    try {
      if (!settings) throw new NullPointerException();
      // Going through JSON gives the chart a copy, so later changes to the page's object don't
      // reach it. An object that refers to itself fails here.
      const parsed = new PropertiesStore(settings.toJson());
      if (!parsed.getObject('')) throw new IllegalArgumentException('Settings are an object');
      // Assigned last, so a failure above leaves the earlier settings in use. On success the whole
      // store is replaced, and with it anything `setSetting` wrote before.
      this.ownSettings = parsed;
    } catch (failure) {
      Logger.get().error('Failed to initialize settings', failure);
    }
  }

  /** A few settings are plain values, not records with a `y`. */
  setSetting(path: string, value: SettingNode | undefined): void {
    // Only a path that the store already has is written; an unknown one, or a null value, is
    // ignored. For a record such as `g.j.h1` the value goes to `g.j.h1.y`, for a plain value such
    // as `b.e` to the path itself.
    const node = this.settings.getNode(path);
    if (value == null || node === null) return;
    this.settings.putAtPath(isObject(node) ? `${path}.y` : path, value);
  }

  // Life of the view

  isChartCanvasReady(): boolean {
    return this.view !== null;
  }

  build(): void {
    // Comes first so that the container never holds two views of this chart. If the build then
    // fails, the old view is gone as well.
    this.destroy();
    try {
      const { environment, settings } = this;
      this.view = this.createView();
      this.view.setEnvironment(environment);
      // the view measures itself at once, and the stylesheet may still be on its way
      Object.assign(this.view.element.style, { width: '100%', height: '100%' });
      // Attached before the controller starts, because an element outside the page has no size to
      // measure.
      this.container.append(this.view.element);
      // Drawings are stored under this key inside a dotted path, so the symbol's own dots must go:
      // `TSLA.nq` becomes `TSLA=nq`.
      settings.putAtPath(chartSetting.symbol, symbolKey(this.symbol ?? 'EURUSD'));
      settings.putAtPath(chartSetting.description, this.description ?? '');
      // No reference is kept: what the chart needs afterwards it reads from the view.
      new ChartController(this.view, {
        environment,
        settings,
        defaults: this.defaults,
        period: this.period,
        digits: this.digits,
        tickSize: this.tickSize,
        rawData: this.rawData,
        bars: this.bars,
        historyLoader: this.historyLoader,
      });
    } catch (failure) {
      // The page gets no exception from a failed build; the log is the only sign of it.
      Logger.get().error('Failed to build chart', failure);
    }
  }

  destroy(): void {
    // Does nothing without a view, so it can be called at any time and more than once. The inputs
    // stay, and the chart can be built again.
    this.view?.element.remove();
    this.view?.destroy();
    this.view = null;
  }

  fill(): void {
    this.view?.fitToElement();
  }

  resize(width: number, height: number): void {
    this.view?.resize(width, height);
  }

  redrawChart(): void {
    this.builtView.requestRebuild();
  }

  updateSettings(path: string, value: object | null): void {
    // Takes the view's settings and not `this.settings`, which only feeds the next build.
    const { view, settings } = this.built;
    // The page may have frozen its object or may change it later, so the store gets a copy of its
    // own.
    settings.update(path, copyOf(value as SettingObject | null));
    view.requestRebuild();
  }

  changeChartType(type: number): void {
    // A numeric enum also maps numbers back to names, so an undefined entry means that there is no
    // such type: 4 is accepted, 7 is dropped.
    if (ChartType[type] !== undefined) this.view?.setChartType(type);
  }

  changeChartMode(name: string): void {
    // Asks for an own property because a plain object also inherits names such as `toString`,
    // which a simple lookup would find.
    if (!this.view || !Object.hasOwn(modes, name)) return;
    this.view.setChartMode(modes[name]!);
    this.view.cursors.centreCursor();
  }

  // Bars, which the page counts from the first one with data

  updateLiveData(time: number, price: number, ask: number, volume: number): void {
    const { view } = this;
    if (!view?.store) return;
    // True means that the tick opened a new bar. With hourly bars and the last one at 367200, a
    // tick at 370799 still changes that bar, while one at 370817 starts the next.
    if (mergeLiveTick(view.store, time, price, volume)) view.onLiveData();
    else view.refitPanes();
    view.store.setBid(price);
    view.store.setAsk(ask);
  }

  loadMoreData(): void {
    this.view?.scrolling.loadMoreData();
  }

  zoomIn(): void {
    this.view?.range.zoom(100);
  }

  zoomOut(): void {
    this.view?.range.zoom(-100);
  }

  scrollToBar(bar: number): void {
    this.scroll(bar, false);
  }

  scrollToBarWithAnimation(bar: number): void {
    this.scroll(bar, true);
  }

  getDataLength(): number {
    return this.view?.store?.dataLength ?? 0;
  }

  getVisibleLength(): number {
    return this.view?.range.count ?? 0;
  }

  getVisibleLeftBar(): number {
    return Math.max(this.range.first, 0);
  }

  getVisibleRightBar(): number {
    return Math.min(this.range.last, this.range.lastWithData);
  }

  getVisibleLeftOffset(): number {
    return Math.max(-this.range.first, 0);
  }

  getVisibleRightOffset(): number {
    return Math.max(this.range.last - this.range.lastWithData, 0);
  }

  // Handlers of the page

  onZoom(handler: Host.IChartZoomHandlerImport | null): void {
    // Null is passed on and takes the handler off. The handler belongs to the current view, so the
    // page must set it again after each build.
    this.builtView.input.zoom.setZoomHandler(handler && ((visibleBars) => handler.onZoom(visibleBars)));
  }

  onEventShow(handler: Host.IChartEventHandlerImport | null): void {
    this.builtView.events.setEventShowHandler(
      handler && ((event) => handler.onEventShow(new UJSONObject(event))),
    );
  }

  setHasLastPrice(hasLastPrice: boolean): void {
    this.environment.setHasLastPrice(hasLastPrice);
  }

  setEditTradingObjectHandler(handler: Host.EditTradingObjectHandlerImport | null): void {
    this.environment.setEditTradingObjectHandler(handler);
  }

  setAnalyticsHandler(handler: Host.AnalyticsHandlerImport | null): void {
    this.environment.setAnalyticsHandler(handler);
  }

  // Indicators and drawings

  addIndicator(id: string, redraw?: boolean): AddedIndicator | null {
    const added = this.indicators.add(id);
    // Without `redraw` the new indicator is only in the settings, so a page can add several and
    // rebuild once.
    if (redraw) this.redrawChart();
    return added;
  }

  removeIndicator(key: string, redraw?: boolean): void {
    this.indicators.remove(key);
    if (!redraw) return;
    this.builtView.closePreferences();
    this.redrawChart();
  }

  removeAllIndicators(): void {
    this.indicators.removeAll();
    // Unlike the removal of a single indicator, this always asks for a rebuild.
    this.redrawChart();
  }

  getIndicators(): IndicatorHandle[] {
    return this.view ? this.indicators.shown() : [];
  }

  getAllIndicators(): IndicatorCategory[] {
    return this.indicators.categories();
  }

  getIndicatorProperties(key: string): SettingObject {
    return this.indicators.record(key);
  }

  resetIndicatorToDefault(key: string): SettingObject {
    return this.indicators.reset(key);
  }

  getIndicatorSettingsDefault(key: string): SettingObject {
    // The template is stored under the name without its number, so the key `sma0` leads to
    // `s1.sma`.
    const template = this.defaults.getObject(`s1.${indicatorId(key)}`);
    if (!template) throw new EngineException(`Cannot find the indicator code: ${indicatorId(key)}`);
    return template;
  }

  drawTA(toolName: string | null | undefined): void {
    // Comes before the checks of the name, so a chart that isn't built ignores even a wrong one.
    if (!this.view) return;
    if (toolName == null) throw new NullPointerException();
    const mode = drawModeByName(toolName);
    if (mode === undefined) throw new IllegalArgumentException(`Enum constant undefined: ${toolName}`);
    // Both calls come after the name is known to be good, so a wrong name leaves the current mode
    // and tool as they are.
    this.view.setChartMode(ChartMode.CHART_MODE_DRAW);
    this.view.setDrawMode(mode);
  }

  getTAs(): DrawingHandle[] {
    return this.view ? drawingHandles(this.view, this.built.settings) : [];
  }

  // Orders, deals and corporate events. A number that can't be read fails before anything is shown.

  updateOrder(id: bigint, isBuy: boolean, isLimit: boolean, price: unknown, volume: unknown): void {
    const order = new OrderObject();
    order.id = id;
    order.side = isBuy ? 1 : 2;
    // Read before the price, so when both are unreadable the error names the volume. The view is
    // asked for last, so a bad number is reported even when there is no view.
    order.volume = parseDecimalNumber(volume);
    order.price = parseDecimalNumber(price);
    order.orderType = isLimit ? 2 : 3;
    this.builtView.trading.put(order);
  }

  updateDeal(
    id: bigint,
    isBuy: boolean,
    openPrice: unknown,
    netProfit: string,
    volume: unknown,
    takeProfit: unknown,
    stopLoss: unknown,
    netTakeProfit: string | null | undefined,
    netStopLoss: string | null | undefined,
    accountCurrency: string,
  ): void {
    const deal = new DealObject();
    deal.id = id;
    deal.side = isBuy ? 1 : 2;
    deal.volume = parseDecimalNumber(volume);
    deal.price = parseDecimalNumber(openPrice);
    deal.profit = netProfit;
    // A missing level is stored as 0, but a missing result text below as null, which keeps it
    // apart from an empty text.
    deal.takeProfit = takeProfit == null ? 0 : parseDecimalNumber(takeProfit);
    deal.stopLoss = stopLoss == null ? 0 : parseDecimalNumber(stopLoss);
    deal.takeProfitResult = netTakeProfit ?? null;
    deal.stopLossResult = netStopLoss ?? null;
    deal.accountCurrency = accountCurrency;
    this.builtView.trading.put(deal);
  }

  removeOrder(id: bigint): void {
    // The flag tells orders (true) from deals (false), here and in `clear`.
    this.builtView.trading.remove(id, true);
  }

  removeDeal(id: bigint): void {
    this.builtView.trading.remove(id, false);
  }

  clearOrders(): void {
    this.builtView.trading.clear(true);
  }

  clearDeals(): void {
    this.builtView.trading.clear(false);
  }

  clearTradingObjects(): void {
    this.clearOrders();
    this.clearDeals();
  }

  setCorporateActions(actions: CorporateActions): void {
    // Read before the view is looked at, so actions that can't be read fail in the same way with
    // and without a view.
    const events = readCorporateEvents(actions);
    this.view?.events.setCorporateEvents(events);
  }

  // A page that asks too early gets a chart at each try and builds one of them. So the settings, which are large, are
  // parsed only when they are first read.

  private get settings(): PropertiesStore {
    return (this.ownSettings ??= new PropertiesStore(this.defaultSettings));
  }

  private get defaults(): PropertiesStore {
    return (this.ownDefaults ??= new PropertiesStore(this.defaultSettings));
  }

  private get builtView(): ChartView {
    if (!this.view) throw new EngineException('financeChart is null');
    return this.view;
  }

  private get built(): { view: ChartView; settings: PropertiesStore } {
    const view = this.builtView;
    // A view has no settings until it is given some, so its mere existence is not enough for
    // callers that need them.
    if (!view.settings) throw new EngineException('The chart has no settings');
    return { view, settings: view.settings };
  }

  private get indicators(): ChartIndicators {
    const { view, settings } = this.built;
    // Made anew for each call, so it works on the view and settings of the latest build and must
    // not be kept across one.
    return new ChartIndicators(view, settings, this.defaults, this.environment.getPropertyStorage());
  }

  /** What is in view, in the page's count of bars. */
  private get range(): { first: number; last: number; lastWithData: number } {
    const { store, range } = this.view ?? {};
    // Without data the zeros make every bar and offset that the page asks for come out as 0.
    if (!store || !range) return { first: 0, last: 0, lastWithData: 0 };
    // The view also counts the empty places before the data. With 100 of them, a view that starts
    // at its bar 90 and shows 50 starts at -10 for the page and ends at 39; the left offset is
    // then 10.
    const first = range.firstBar - store.placeholderCount;
    return { first, last: first + range.count - 1, lastWithData: store.dataLength - 1 };
  }

  private scroll(bar: number, animated: boolean): void {
    const store = this.view?.store;
    if (!store) return;
    const first = store.placeholderCount;
    // Shifts the page's bar past the placeholders and keeps it within the data. The lower limit is
    // applied last, so it wins if the upper one lies below it.
    this.view?.range.scrollToBar(Math.max(Math.min(bar + first, store.lastBarIndex), first), animated);
  }

  private setSeries(name: string, values: UJSONArray | null): void {
    if (!values) throw new NullPointerException();
    // Lets a page give its series one by one, in any order, without calling `setData` first.
    this.bars ??= new UJSONObject();
    this.bars.putArray(name, values);
  }
}
