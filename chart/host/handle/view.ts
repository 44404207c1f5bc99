import type { HLOCDataSource } from '../../model/data/price-store';
import type { PropertiesStore } from '../../model/settings/properties-store';
import type { TALayer } from '../../plot/drawings/ta-layer';
import type { FinanceChart } from '../../view/finance-chart';
import type { Zoom } from '../../view/input/zoom';

/**
 * The view and its parts, as far as the handle drives them. Bars are indexes into the price store, placeholders
 * included; sizes are CSS pixels.
 */
export interface ChartView extends Pick<FinanceChart, Life | Changes | 'mainIndicators' | 'paneIndicators'> {
  /** For the page's element; the handle puts it there. */
  readonly element: HTMLElement;
  readonly store: HLOCDataSource | null;
  readonly settings: PropertiesStore | null;

  readonly range: Part<'range', 'firstBar' | 'count' | 'setVisibleBarCount' | 'zoom' | 'scrollToBar'>;
  readonly scrolling: Part<'scrolling', 'setHistoryLoader' | 'loadMoreData'>;
  readonly trading: Part<'trading', 'put' | 'remove' | 'clear'>;
  readonly events: Part<'events', 'setCorporateEvents' | 'setEventShowHandler'>;
  readonly cursors: Part<'cursors', 'centreCursor'>;
  readonly input: { readonly zoom: Pick<Zoom, 'setZoomHandler'> };
  readonly mainPane: { readonly drawings: Pick<TALayer, 'objects' | 'removeObject'> | null } | null;
}

type Part<Name extends keyof FinanceChart, Used extends keyof FinanceChart[Name]> = Pick<
  FinanceChart[Name],
  Used
>;

type Life = 'setEnvironment' | 'setSettings' | 'setData' | 'fitToElement' | 'resize' | 'destroy';
type Changes =
  | 'setChartType'
  | 'setChartMode'
  | 'setDrawMode'
  | 'onLiveData'
  | 'refitPanes'
  | 'onOlderDataLoaded'
  | 'requestRebuild'
  | 'closePreferences';
