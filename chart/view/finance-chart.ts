import { devicePixelRatio, scaleConstants } from '../ground/draw/constants';
import type { DrawingCanvas } from '../ground/draw/drawing-canvas';
import { ChartDrawMode, ChartMode, ChartType } from '../ground/enums';
import { TimeAxis } from '../model/axes/time-axis';
import { CorporateEventStorage } from '../model/corporate-events';
import type { HLOCDataSource } from '../model/data/price-store';
import { ChartEnvironment } from '../model/environment';
import type { Idea } from '../model/ideas';
import { chartSetting } from '../model/settings/chart-setting';
import { PropertiesStore } from '../model/settings/properties-store';
import { storeList, storeNumber, storeProperty } from '../model/settings/store-property';
import { TradingStorage } from '../model/trading/trading-storage';
import { Cursors } from './cursors';
import { ChartDrawings } from './drawings/chart-drawings';
import { ChartInput } from './input/chart-input';
import type { LateScripts } from './late-scripts';
import { buildIndicatorPanes, buildMainPane } from './panes/build-panes';
import { layOutPanes, storeHeights } from './panes/layout';
import type { MainXYChart } from './panes/main-xy-chart';
import type { XYChart } from './panes/xy-chart';
import { ChartPicture } from './picture';
import { Preferences } from './preferences';
import { Scrolling } from './scrolling/scrolling';
import type { PreferenceSubject } from './settings/subjects';

/** What `resize` answers while the chart has no size. */
const NO_COUNT = 20;

export interface ShownIndicator {
  readonly key: string;
  /** As the legend shows it. */
  readonly title: string | null;
}

/**
 * The chart on the page: one canvas with the pane of the prices and those of the indicators above a common time axis.
 * It joins its parts: what concerns one of them is asked of that one. All lengths inside are device pixels.
 */
export class FinanceChart {
  readonly element = document.createElement('div');
  readonly canvas = document.createElement('canvas');
  readonly picture: ChartPicture = new ChartPicture(this);
  readonly scrolling: Scrolling = new Scrolling(this);
  readonly range = this.scrolling.range;
  readonly timeAxis: TimeAxis = new TimeAxis(this.range, this);
  readonly cursors: Cursors = new Cursors(this);
  readonly input: ChartInput = new ChartInput(this, this.scrolling);
  readonly trading: TradingStorage = new TradingStorage(this, () => this.picture.invalidate());
  readonly events = new CorporateEventStorage(() => this.picture.invalidate());
  /** By the time of their bar, in seconds. */
  readonly ideas = new Map<number, Idea[]>();
  readonly preferences: Preferences = new Preferences(this);

  // The parts read these, and only the chart changes them
  #environment = new ChartEnvironment();
  #settings = new PropertiesStore('{}');
  #store: HLOCDataSource | null = null;
  #chartType = ChartType.CHART_TYPE_CANDLES;
  #mode = ChartMode.CHART_MODE_NORMAL;
  #drawMode = ChartDrawMode.CHART_DRAW_LINE;
  #mainPane: MainXYChart | null = null;
  #panes: readonly XYChart[] = [];

  private readonly drawings: ChartDrawings = new ChartDrawings(this);
  private legendShown = false;
  private isRebuildScheduled = false;
  private hasSize = false;
  /** A page may show the chart's element only after it has built the chart. */
  private readonly firstFit = setTimeout(() => this.isFitted || this.fitToElement());

  constructor(readonly scripts: LateScripts) {
    this.element.className = 'omx-chart';
    this.canvas.className = 'omx-charts-drawingCanvas';
    this.element.append(this.canvas);
  }

  destroy(): void {
    clearTimeout(this.firstFit);
    this.drawings.destroy();
    this.preferences.destroy();
    this.isRebuildScheduled = false;
    this.input.destroy();
    this.picture.destroy();
    this.settings.clearCache();
  }

  // What the chart shows

  get environment(): ChartEnvironment {
    return this.#environment;
  }

  setEnvironment(environment: ChartEnvironment): void {
    this.#environment = environment;
  }

  get settings(): PropertiesStore {
    return this.#settings;
  }

  setSettings(settings: PropertiesStore): void {
    this.#settings = settings;
  }

  /** Set by a host that shows the chart on a phone. */
  get isMobileMode(): boolean {
    return this.settings.getSettingBoolean('hp.mm');
  }

  /** None before `setData`. */
  get store(): HLOCDataSource | null {
    return this.#store;
  }

  setData(store: HLOCDataSource): void {
    this.environment.getLogger().debug('FinanceChart: setData()');
    this.#store = store;
    this.rebuild();
    this.settings.setString('b', 'c', String(store.period));
    storeProperty(this.environment, chartSetting.period, String(store.period));
  }

  get chartType(): ChartType {
    return this.#chartType;
  }

  setChartType(type: ChartType): void {
    if (type === this.chartType) return;
    this.#chartType = type;
    storeNumber(this, 'b', 'd', type);
    this.requestRebuild();
    this.environment.trackEvent('Main chart type changed', ChartType[type]);
  }

  // What a gesture does

  get mode(): ChartMode {
    return this.#mode;
  }

  setChartMode(mode: ChartMode): void {
    if (mode === this.mode) return;
    const { CHART_MODE_DRAW, CHART_MODE_RESIZE, CHART_MODE_DELETE } = ChartMode;
    if (this.mode === CHART_MODE_DRAW) this.cancelDrawing(mode);
    if (![CHART_MODE_DRAW, CHART_MODE_RESIZE, CHART_MODE_DELETE].includes(mode)) {
      this.mainPane?.drawings?.deselectAll();
    }
    this.#mode = mode;
    if (mode === CHART_MODE_DRAW) this.drawings.fetchTools();
    this.cursors.repeatCursor();
    this.picture.invalidate();
  }

  /** The tool that the next touch begins in `CHART_MODE_DRAW`. */
  get drawMode(): ChartDrawMode {
    return this.#drawMode;
  }

  setDrawMode(mode: ChartDrawMode): void {
    this.#drawMode = mode;
  }

  /** Another mode ends a drawing whose anchors are not all placed. */
  private cancelDrawing(mode: ChartMode): void {
    for (const pane of this.allPanes) pane.drawings?.cancelDrawing();
    this.input.letGoOfDrawings();
    if (mode === ChartMode.CHART_MODE_RULER) this.environment.trackEvent('TA cancel', 'Ruller');
    if (mode === ChartMode.CHART_MODE_CROSSHAIR) this.environment.trackEvent('TA cancel', 'Crosshair');
  }

  // The dialog of settings

  /** A host in mobile mode keeps the chart's settings itself, and would not learn of what a dialog changes in them. */
  showPreferences(subject: PreferenceSubject): void {
    if (subject.kind === 'drawing' || !this.isMobileMode) void this.preferences.show(subject);
  }

  closePreferences(): void {
    this.preferences.close();
  }

  get isDialogOpen(): boolean {
    return this.preferences.isOpen;
  }

  showLegend(shown: boolean): void {
    this.legendShown = shown;
  }

  // The panes

  get mainPane(): MainXYChart | null {
    return this.#mainPane;
  }

  /** Those of the indicators, from top to bottom. */
  get panes(): readonly XYChart[] {
    return this.#panes;
  }

  get allPanes(): readonly XYChart[] {
    return this.mainPane ? [this.mainPane, ...this.panes] : [];
  }

  /** The indicators over the prices, in the order of their layers. */
  get mainIndicators(): ShownIndicator[] {
    const keys = this.settings.getStringList('s1.u1');
    const layers = this.mainPane?.layers.filter(({ key }) => keys.includes(key)) ?? [];
    return layers.map(({ key, legend }) => ({ key, title: legend?.name ?? null }));
  }

  get paneIndicators(): ShownIndicator[] {
    return this.panes.map(({ key, legendBox }) => ({ key, title: legendBox.title }));
  }

  /** By a gesture. In mobile mode the host keeps the indicators, and has buttons of its own for that. */
  removeIndicator(key: string): void {
    if (this.isMobileMode) return;
    const list = this.mainPane?.layers.some((layer) => layer.key === key) ? 'u1' : 'v1';
    const keys = this.settings.getStringList(`s1.${list}`).filter((other) => other !== key);
    storeList(this, 's1', list, keys);
    storeProperty(this.environment, `s1.${key}`, null);
    this.requestRebuild();
  }

  requestRebuild(): void {
    this.environment.getLogger().debug('FinanceChart: rebuild');
    this.rebuild();
  }

  /** After the event that is being handled, once for all its changes. The dialog that made them stays. */
  scheduleRebuild(): void {
    const logger = this.environment.getLogger();
    logger.debug('FinanceChart: rebuild scheduled');
    this.isRebuildScheduled = true;
    queueMicrotask(() => {
      if (!this.isRebuildScheduled) return;
      this.isRebuildScheduled = false;
      logger.debug('FinanceChart: rebuild safe');
      this.rebuild(false);
    });
  }

  /** Makes all panes anew, as the settings want them. A full rebuild also reads each setting anew. */
  private rebuild(isFull = true): void {
    const { store } = this;
    if (!store) return;
    // first, because a dialog that closes hands in what was typed, and its drawing then saves itself
    this.drawings.release();
    this.preferences.beforeRebuild(isFull);
    if (this.mode === ChartMode.CHART_MODE_DRAW) {
      this.setChartMode(ChartMode.CHART_MODE_NORMAL);
      this.environment.trackEvent('TA cancel', 'Build');
    }
    if (isFull) this.settings.clearCache();
    this.legendShown = this.settings.getSettingBoolean(chartSetting.showsLegend);
    this.#mainPane = buildMainPane(this, store);
    this.#panes = buildIndicatorPanes(this, store);
    layOutPanes(this, this.timeAxis, this.canvas);
    this.range.updateScrollRange();
    // only now are all the bars there that an anchor may stand on
    this.drawings.loadDrawings();
    this.cursors.keepCursor();
    this.scrolling.loadMissingBars();
  }

  /** The user gave the panes other heights. One that had none can't be told how it grew. */
  keepHeights(): void {
    const { panes } = this;
    const isUsable = panes.every(({ heightFraction }) => Number.isFinite(heightFraction));
    if (!isUsable) for (const pane of panes) pane.heightFraction = 1 / (2 + panes.length);
    storeHeights(this, panes);
    layOutPanes(this, this.timeAxis, this.canvas);
    this.cursors.keepCursor();
    this.picture.invalidate();
  }

  drawOverlays(canvas: DrawingCanvas): void {
    for (const pane of this.allPanes) {
      pane.drawOverlays(canvas, !pane.isMain || this.legendShown);
      if (this.mode === ChartMode.CHART_MODE_RULER) this.cursors.ruler.draw(canvas, pane);
    }
    this.input.draw(canvas);
  }

  // Live prices and older bars

  /** A live price opened a new bar. */
  onLiveData(): void {
    const { mainPane, range, store } = this;
    if (!mainPane || !store) return;
    for (const pane of this.allPanes) {
      pane.updateLayers();
      pane.drawings?.onBarOpened();
    }
    if (range.firstBar + range.count >= store.lastBarIndex) range.followNewBar();
    range.updateScrollRange();
    this.fitPanes(store);
    this.environment.onChartChanged();
  }

  /** A live price changed the last bar. */
  refitPanes(): void {
    if (!this.store) return;
    for (const pane of this.allPanes) pane.updateLayers();
    this.fitPanes(this.store);
  }

  private fitPanes(store: HLOCDataSource): void {
    for (const pane of this.allPanes) pane.priceAxis.autoScale(true);
    this.cursors.repeatCursor();
    // a pane also shows the bars between the range's end and the price axis
    if (this.mainPane && store.lastBarIndex <= this.mainPane.lastBar) this.picture.invalidate();
  }

  onOlderDataLoaded(count: number): void {
    const { firstBar } = this.range;
    this.environment.getLogger().debug(`FinanceChart onOlderDataLoaded(), mStartIndex: ${firstBar}`);
    this.range.firstBar += count;
    this.requestRebuild();
  }

  // Size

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
      layOutPanes(this, this.timeAxis, this.canvas);
      if (this.range.step) {
        this.range.requestedCount = this.hasSize
          ? this.range.computeVisibleBarCount()
          : this.range.setVisibleBarCount(Number(this.settings.getNode(chartSetting.visibleBars)));
        storeNumber(this, 'b', 'e', this.range.requestedCount);
      }
      this.hasSize = true;
      for (const { drawings } of this.allPanes) drawings?.hideTouchControlsLater();
      this.range.updateScrollRange();
      this.scrolling.stopMomentum();
      this.cursors.keepCursor();
      this.picture.draw();
      return this.range.requestedCount;
    } catch (failure) {
      this.environment.getLogger().error('FC - onResize', failure);
      this.environment.getLogger().debug('FC - onResize');
      return NO_COUNT;
    }
  }
}
