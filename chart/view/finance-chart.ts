import type { ShownEvent } from '../api';
import { TimeAxis } from '../axes/time-axis';
import type { HLOCDataSource } from '../data/price-store';
import { devicePixelRatio, scaleConstants } from '../draw/constants';
import type { DrawingCanvas } from '../draw/drawing-canvas';
import type { TAObject } from '../drawings/ta-layer';
import { ChartDrawMode, ChartMode, ChartType } from '../enums';
import type { CorporateChartEvents } from '../handle/corporate-events';
import { ChartEnvironment } from '../handle/environment';
import type { ChartView, HistoryLoader, ShownIndicator } from '../handle/view';
import { ChartInput } from '../input/chart-input';
import type { MainXYChart } from '../panes/main-xy-chart';
import type { XYChart } from '../panes/xy-chart';
import type { Idea } from '../overlays/ideas-layer';
import type { SegmentWidth } from '../range/segment-width';
import { SEGMENT_WIDTHS } from '../range/segment-width';
import type { RangeView } from '../range/visible-range';
import { VisibleRange } from '../range/visible-range';
import { PropertiesStore } from '../settings/properties-store';
import type { AbstractTradingObject } from '../trading/trading-objects';
import { TradingStorage } from '../trading/trading-storage';
import { buildIndicatorPanes, buildMainPane } from './build-panes';
import { Cursors } from './cursors';
import { layOutPanes } from './layout';
import { ChartPicture } from './picture';

/** What `resize` answers while the chart has no size. */
const NO_COUNT = 20;

const NO_EVENTS = { items: [], dividendLabel: '', earningsLabel: '', splitLabel: '' };

/**
 * The chart on the page: one canvas with the pane of the prices and those of the indicators above a common time axis.
 * All lengths inside are device pixels. Operations say what has to be drawn again, and the next frame draws it.
 */
export class FinanceChart implements ChartView, RangeView {
  readonly element = document.createElement('div');
  readonly canvas = document.createElement('canvas');
  environment = new ChartEnvironment();
  settings = new PropertiesStore('{}');
  store: HLOCDataSource | null = null;
  readonly range = new VisibleRange(this);
  readonly timeAxis = new TimeAxis(this.range, this);
  readonly cursors = new Cursors(this);
  mainPane: MainXYChart | null = null;
  /** The panes of the indicators, from top to bottom. */
  panes: XYChart[] = [];
  chartType = ChartType.CHART_TYPE_CANDLES;
  mode = ChartMode.CHART_MODE_NORMAL;
  legendShown = false;
  /** The tool that the next touch begins in `CHART_MODE_DRAW`. */
  drawMode = ChartDrawMode.CHART_DRAW_LINE;
  /** The last press was a finger's, which hits what is near it. */
  isTouchInput = false;
  /** Keys mean nothing to the chart while a dialog of its settings is open. */
  isDialogOpen = false;

  readonly trading = new TradingStorage(this);
  /** By the time of their bar, in seconds. */
  readonly ideas = new Map<number, Idea[]>();
  corporateEvents: CorporateChartEvents = NO_EVENTS;
  /** Hears of a tapped event. */
  eventShowHandler: ((event: ShownEvent) => void) | null = null;

  private readonly picture = new ChartPicture(this);
  private readonly input: ChartInput;
  private historyLoader: HistoryLoader | null = null;
  /** A page may show the chart's element only after it has built the chart. */
  private readonly firstFit = setTimeout(() => this.isFitted || this.fitToElement());

  constructor() {
    this.element.className = 'omx-chart';
    this.canvas.className = 'omx-charts-drawingCanvas';
    this.element.append(this.canvas);
    this.input = new ChartInput(this);
  }

  get canvasWidth(): number {
    return this.canvas.width;
  }

  get segmentWidth(): SegmentWidth {
    return this.range.step ?? SEGMENT_WIDTHS[0];
  }

  get allPanes(): XYChart[] {
    return this.mainPane ? [this.mainPane, ...this.panes] : [];
  }

  /** Set by a host that shows the chart on a phone. */
  get isMobileMode(): boolean {
    return this.settings.getSettingBoolean('hp.mm');
  }

  // What the chart shows

  setEnvironment(environment: ChartEnvironment): void {
    this.environment = environment;
  }

  setHistoryLoader(loader: HistoryLoader): void {
    this.historyLoader = loader;
  }

  setSettings(settings: PropertiesStore): void {
    this.settings = settings;
  }

  setData(store: HLOCDataSource): void {
    this.environment.getLogger().debug('FinanceChart: setData()');
    this.store = store;
    this.rebuild();
    this.settings.setString('b', 'c', String(store.period));
    this.storeProperty('b.c', String(store.period));
  }

  setChartType(type: ChartType): void {
    if (type === this.chartType) return;
    this.chartType = type;
    this.storeNumber('b', 'd', type);
    this.requestRebuild();
    this.environment.trackEvent('Main chart type changed', ChartType[type]);
  }

  setChartMode(mode: ChartMode): void {
    if (mode === this.mode) return;
    const { CHART_MODE_DRAW, CHART_MODE_RESIZE, CHART_MODE_DELETE } = ChartMode;
    if (this.mode === CHART_MODE_DRAW) this.cancelDrawing(mode);
    if (![CHART_MODE_DRAW, CHART_MODE_RESIZE, CHART_MODE_DELETE].includes(mode)) {
      this.mainPane?.drawings.deselectAll();
    }
    this.mode = mode;
    this.cursors.repeatCursor();
    this.invalidate();
  }

  setDrawMode(mode: ChartDrawMode): void {
    this.drawMode = mode;
  }

  removeIndicator(key: string): void {
    const list = this.mainPane?.layers.some((layer) => layer.key === key) ? 'u1' : 'v1';
    const keys = this.settings.getStringList(`s1.${list}`).filter((other) => other !== key);
    this.settings.setStringList('s1', list, keys);
    this.storeProperty(`s1.${list}`, JSON.stringify(keys));
    this.storeProperty(`s1.${key}`, null);
    this.requestRebuild();
  }

  requestRebuild(): void {
    this.environment.getLogger().debug('FinanceChart: rebuild');
    this.rebuild();
  }

  /** Another mode ends a drawing whose anchors are not all placed. */
  private cancelDrawing(mode: ChartMode): void {
    for (const pane of this.allPanes) pane.drawings.cancelDrawing();
    if (mode === ChartMode.CHART_MODE_RULER) this.environment.trackEvent('TA cancel', 'Ruller');
    if (mode === ChartMode.CHART_MODE_CROSSHAIR) this.environment.trackEvent('TA cancel', 'Crosshair');
  }

  /** The shape of the mouse. */
  setCursor(shape: string): void {
    this.element.style.cursor = shape;
  }

  /** Makes all panes anew, as the settings want them. */
  private rebuild(): void {
    const { store } = this;
    if (!store) return;
    if (this.mode === ChartMode.CHART_MODE_DRAW) {
      this.setChartMode(ChartMode.CHART_MODE_NORMAL);
      this.environment.trackEvent('TA cancel', 'Build');
    }
    this.settings.clearCache();
    this.legendShown = this.settings.getSettingBoolean('g.j.h1');
    this.mainPane = buildMainPane(this, store);
    this.panes = buildIndicatorPanes(this, store);
    layOutPanes(this);
    this.range.updateScrollRange();
    this.cursors.keepCursor();
  }

  /** For the host: a dotted key of the settings and its value as JSON, null when it is gone. */
  storeProperty(key: string, text: string | null): void {
    this.environment.getPropertyStorage()?.set(key, text);
  }

  storeNumber(path: string, key: string, value: number): void {
    this.settings.setNumber(path, key, value);
    this.storeProperty(`${path}.${key}`, String(value));
  }

  // Orders, deals, events, indicators and drawings, as the handle asks for them

  putTradingObject(object: AbstractTradingObject): void {
    this.trading.put(object);
    this.invalidate();
  }

  removeTradingObject(id: bigint, isOrder: boolean): void {
    this.trading.remove(id, isOrder);
    this.invalidate();
  }

  clearDeals(): void {
    this.trading.clear(false);
    this.invalidate();
  }

  clearOrders(): void {
    this.trading.clear(true);
    this.invalidate();
  }

  setCorporateEvents(events: CorporateChartEvents): void {
    this.corporateEvents = events;
    this.invalidate();
  }

  setEventShowHandler(handler: ((event: ShownEvent) => void) | null): void {
    this.eventShowHandler = handler;
  }

  setZoomHandler(handler: ((visibleBars: number) => void) | null): void {
    this.input.setZoomHandler(handler);
  }

  get mainIndicators(): ShownIndicator[] {
    const keys = this.settings.getStringList('s1.u1');
    const layers = this.mainPane?.layers.filter(({ key }) => keys.includes(key)) ?? [];
    return layers.map(({ key, legend }) => ({ key, title: legend?.name ?? null }));
  }

  get paneIndicators(): ShownIndicator[] {
    return this.panes.map(({ key, legendBox }) => ({ key, title: legendBox.title }));
  }

  get drawings(): readonly TAObject[] {
    return this.mainPane?.drawings.objects ?? [];
  }

  removeDrawing(drawing: TAObject): void {
    this.mainPane?.drawings.removeObject(drawing);
  }

  closePreferences(): void {}

  centreCursor(): void {
    this.cursors.centreCursor();
  }

  // Live prices and older bars

  onLiveData(): void {
    const { mainPane, range, store } = this;
    if (!mainPane || !store) return;
    for (const pane of this.allPanes) pane.updateLayers();
    if (range.firstBar + range.count >= store.lastBarIndex) range.followNewBar();
    range.updateScrollRange();
    this.fitPanes(store);
    this.environment.onChartChanged();
  }

  refitPanes(): void {
    if (!this.store) return;
    for (const pane of this.allPanes) pane.updateLayers();
    this.fitPanes(this.store);
  }

  private fitPanes(store: HLOCDataSource): void {
    for (const pane of this.allPanes) pane.priceAxis.autoScale(true);
    this.cursors.repeatCursor();
    // a pane also shows the bars between the range's end and the price axis
    if (this.mainPane && store.lastBarIndex <= this.mainPane.lastBar) this.invalidate();
  }

  onOlderDataLoaded(count: number): void {
    const { firstBar } = this.range;
    this.environment.getLogger().debug(`FinanceChart onOlderDataLoaded(), mStartIndex: ${firstBar}`);
    this.range.firstBar += count;
    this.requestRebuild();
  }

  loadMoreData(): void {
    this.historyLoader?.loadMore();
  }

  // Size and visible bars

  fitToElement(): void {
    const { clientWidth, clientHeight } = this.element;
    this.resize(clientWidth, clientHeight);
  }

  private get isFitted(): boolean {
    const { canvas, element } = this;
    return canvas.clientWidth === element.clientWidth && canvas.clientHeight === element.clientHeight;
  }

  /** In CSS pixels. */
  resize(width: number, height: number): number {
    if (!width || !height) return NO_COUNT;
    try {
      const ratio = devicePixelRatio();
      scaleConstants(ratio);
      this.picture.resize(Math.ceil(width * ratio), Math.ceil(height * ratio));
      this.canvas.style.width = `${Math.ceil(width)}px`;
      this.canvas.style.height = `${Math.ceil(height)}px`;
      layOutPanes(this);
      if (this.range.step) {
        this.range.requestedCount = this.range.computeVisibleBarCount();
        this.storeNumber('b', 'e', this.range.requestedCount);
      }
      this.range.updateScrollRange();
      this.input.stopMomentum();
      this.cursors.keepCursor();
      this.picture.draw();
      return this.range.requestedCount;
    } catch (failure) {
      this.environment.getLogger().error('FC - onResize', failure);
      this.environment.getLogger().debug('FC - onResize');
      return NO_COUNT;
    }
  }

  get firstVisibleBar(): number {
    return this.range.firstBar;
  }

  get visibleBarCount(): number {
    return this.range.count;
  }

  setVisibleBarCount(count: number): number {
    return this.range.setVisibleBarCount(count);
  }

  zoom(factor: number): number {
    return this.range.zoom(factor);
  }

  scrollToBar(bar: number, animated: boolean): void {
    this.range.scrollToBar(bar, animated);
  }

  ensurePlaceholders(count: number): void {
    const { store } = this;
    if (!store) return;
    const change = count - store.placeholderCount;
    store.setPlaceholderCount(count);
    for (const pane of this.allPanes) {
      pane.setPlaceholders(count);
      pane.drawings.shiftBars(change);
    }
  }

  onVisibleBars(moved: boolean): void {
    for (const pane of this.allPanes) pane.setVisibleRange(this.range.firstBar, this.range.count);
    if (!moved) return;
    this.input.onBarsMoved();
    this.cursors.repeatCursor();
    this.invalidate();
  }

  onZoomed(): void {
    this.storeNumber('b', 'e', this.range.requestedCount);
  }

  onStartInView(): void {
    this.loadMoreData();
    this.environment.trackEvent('Load more bars');
  }

  onStartReached(): void {
    if (this.historyLoader) this.input.stopMomentum();
  }

  onPositionsShifted(dx: number): void {
    this.input.shiftPositions(dx);
  }

  stopMomentum(): void {
    this.input.stopMomentum();
  }

  animateScroll(from: number, to: number): void {
    this.input.animateScroll(from, to);
  }

  /** When the bar opens, in seconds; a place right of the data has the last time, others out of view have none. */
  getBarTime(bar: number): number {
    const times = this.store?.timeStamps ?? [];
    if (bar >= times.length && bar > this.range.lastBar + 1) return 0;
    return Math.round(times[Math.min(bar, times.length - 1)] ?? 0);
  }

  destroy(): void {
    clearTimeout(this.firstFit);
    this.input.destroy();
    this.picture.destroy();
    this.settings.clearCache();
  }

  // Drawing

  invalidate(): void {
    this.picture.invalidate();
  }

  requestRedraw(): void {
    this.picture.requestRedraw();
  }

  requestFrame(): void {
    this.picture.requestFrame();
  }

  /** Moves what moves by itself; runs in each frame, before it is drawn. */
  advance(now: number): void {
    this.input.advance(now);
  }

  drawOverlays(canvas: DrawingCanvas): void {
    for (const pane of this.allPanes) pane.drawOverlays(canvas, !pane.isMain || this.legendShown);
    this.input.draw(canvas);
  }
}
