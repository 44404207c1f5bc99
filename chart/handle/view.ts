import type { ShownEvent } from '../api';
import type { HLOCDataSource } from '../data/price-store';
import type { TAObject } from '../drawings/ta-layer';
import type { ChartDrawMode, ChartMode, ChartType } from '../enums';
import type { PropertiesStore } from '../settings/properties-store';
import type { CorporateChartEvents } from './corporate-events';
import type { ChartEnvironment } from './environment';
import type { AbstractTradingObject } from '../trading/trading-objects';

/**
 * The view as the chart's handle drives it. Bars are indexes into the price store, placeholders included;
 * sizes are CSS pixels.
 */
export interface ChartView {
  /** For the page's element; the handle puts it there. */
  readonly element: HTMLElement;
  /** None before `setData`. */
  readonly store: HLOCDataSource | null;
  /** None before `setSettings`. */
  readonly settings: PropertiesStore | null;
  readonly firstVisibleBar: number;
  readonly visibleBarCount: number;

  setEnvironment(environment: ChartEnvironment): void;
  setHistoryLoader(loader: HistoryLoader): void;
  setSettings(settings: PropertiesStore): void;
  /** Takes the zoom step that comes nearest to so many bars; answers with the count that it shows. */
  setVisibleBarCount(count: number): number;
  setData(store: HLOCDataSource): void;
  destroy(): void;

  fitToElement(): void;
  resize(width: number, height: number): number;
  /** A step in for a factor above 1, a step out below. */
  zoom(factor: number): number;
  scrollToBar(bar: number, animated: boolean): void;
  loadMoreData(): void;
  setChartType(type: ChartType): void;
  setChartMode(mode: ChartMode): void;
  setDrawMode(mode: ChartDrawMode): void;
  centreCursor(): void;

  /** A live price opened a new bar. */
  onLiveData(): void;
  /** A live price changed the last bar. */
  refitPanes(): void;
  onOlderDataLoaded(count: number): void;

  invalidate(): void;
  requestRebuild(): void;
  closePreferences(): void;
  setZoomHandler(handler: ((visibleBars: number) => void) | null): void;
  setEventShowHandler(handler: ((event: ShownEvent) => void) | null): void;

  putTradingObject(object: AbstractTradingObject): void;
  removeTradingObject(id: bigint, isOrder: boolean): void;
  clearDeals(): void;
  clearOrders(): void;
  setCorporateEvents(events: CorporateChartEvents): void;

  /** The indicators over the prices, in the order of their layers, and those with panes of their own. */
  readonly mainIndicators: readonly ShownIndicator[];
  readonly paneIndicators: readonly ShownIndicator[];
  /** The main pane's drawings, in the order in which they are drawn. */
  readonly drawings: readonly TAObject[];
  /** Takes it off the pane; its settings are the caller's. */
  removeDrawing(drawing: TAObject): void;
}

export interface HistoryLoader {
  loadMore(): void;
}

export interface ShownIndicator {
  readonly key: string;
  /** As the legend shows it. */
  readonly title: string | null;
}
