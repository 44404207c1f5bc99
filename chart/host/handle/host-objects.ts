import type { IChartHistoryLoader } from '../../api';
import type { UJSONArray, UJSONObject } from '../binding/json';

/**
 * Objects of the page as the engine calls them. Every function is there; it does nothing if the page's object
 * has none of that name.
 */
export interface IChartHistoryLoaderImport {
  readonly scriptObject: IChartHistoryLoader;
  load(request: HistoryRequest): void;
  loadMore(firstBarTimeMs: number, request: HistoryRequest): void;
}

export interface IChartZoomHandlerImport {
  onZoom(visibleBars: number): void;
}

export interface IChartEventHandlerImport {
  onEventShow(event: UJSONObject): void;
}

export interface EditTradingObjectHandlerImport {
  onDealEdit(dealId: string): void;
  onOrderEdit(orderId: string): void;
}

export interface AnalyticsHandlerImport {
  onEvent(name: string, args: UJSONArray): void;
}

/** The engine's end of a request for older bars. */
export interface HistoryRequest {
  resolve(bars: UJSONObject | null): void;
  reject(): void;
}
