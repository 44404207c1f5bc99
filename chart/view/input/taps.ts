import { ChartMode, ChartType } from '../../ground/enums';
import type { MotionEvent } from '../../ground/motion-event';
import { roundToTick } from '../../model/axes/steps';
import { chartSetting } from '../../model/settings/chart-setting';
import type { PropertiesStore } from '../../model/settings/properties-store';
import { TAMode } from '../../plot/drawings/ta-mode';
import { ChartPropertiesTab, type HoveredObject } from '../../plot/hovered-object';
import type { PreferenceSubject } from '../settings/subjects';
import type { DrawingGestures } from './drawing-gestures';
import type { GestureChart } from './gestures';
import type { Hover } from './hover';
import { closeButtonAt, isOnLegendToggle, isOnOrderZone, paneAt } from './places';
import type { SplitterGestures } from './splitter-gestures';

declare global {
  /** Analytics of the page, if it has any. */
  var fbAnalytics: { logEvent(name: string): void } | undefined;
}

export interface TappedChart extends GestureChart {
  readonly settings: PropertiesStore;
  readonly chartType: ChartType;
  removeIndicator(key: string): void;
  showPreferences(subject: PreferenceSubject): void;
}

interface TapParts {
  readonly chart: TappedChart;
  readonly hover: Hover;
  readonly drawing: DrawingGestures;
  readonly splitting: SplitterGestures;
}

/** What a tap or a click means by what it hits. */
export class Taps {
  constructor(private readonly parts: TapParts) {}

  tap(event: MotionEvent): void {
    const { chart, drawing, splitting } = this.parts;
    this.markPane(event);
    if (this.tapObject(event) || drawing.select(event)) return;
    if (chart.mode !== ChartMode.CHART_MODE_CROSSHAIR) chart.setChartMode(ChartMode.CHART_MODE_NORMAL);
    if (splitting.tapBoundary(event)) return;

    const closed = event.isTouch ? null : closeButtonAt(chart, event);
    if (closed) chart.removeIndicator(closed.key);
    else if (isOnLegendToggle(event)) this.foldLegend();
    else if (isOnOrderZone(chart, event)) this.openOrder(event);
    else if (chart.mode === ChartMode.CHART_MODE_CROSSHAIR) window.fbAnalytics?.logEvent('crosshair');
  }

  rightClick(event: MotionEvent): void {
    const { chart, drawing, hover } = this.parts;
    const { environment } = chart;
    if (drawing.abandon('Right click')) return;
    const { object, priceAxis, taObject } = hover;
    taObject?.setMode(TAMode.SELECTED);
    taObject?.openSettings();
    if (taObject) environment.trackEvent('TA right click', taObject.name);
    else if (object) this.showSettings(object);
    else if (priceAxis) environment.showObjectMenu(priceAxis, event.clientX, event.clientY);
    else environment.showChartMenu(event.clientX, event.clientY);
  }

  /** Orders, deals and markers have no settings to ask for. */
  private showSettings({ mainSeries, additionalSymbol, indicatorKey }: HoveredObject): void {
    const { chart } = this.parts;
    const show = (subject: PreferenceSubject, action: string, label: string) => {
      chart.showPreferences(subject);
      chart.environment.trackEvent(action, label);
    };
    if (mainSeries !== undefined) {
      show({ kind: 'chart', tab: firstTab(chart) }, 'Chart right click', ChartPropertiesTab[mainSeries]);
    } else if (additionalSymbol) {
      show(
        { kind: 'instrument', symbol: additionalSymbol },
        'Additional symbol right click',
        additionalSymbol,
      );
    } else if (indicatorKey) {
      show({ kind: 'indicator', id: indicatorKey }, 'Indicator right click', indicatorKey);
    }
  }

  /** The pane of an indicator is marked by a click into it, so that the Delete key can remove it. */
  private markPane(event: MotionEvent): void {
    const { chart } = this.parts;
    const marked = paneAt(chart, event);
    for (const pane of chart.panes) pane.active = pane === marked;
    if (chart.panes.length) chart.picture.invalidate();
  }

  /** Fingers hover over nothing, so what they hit has to be found now. */
  private tapObject(event: MotionEvent): boolean {
    const { chart, hover } = this.parts;
    const { x, y, isTouch } = event;
    if (!isTouch && hover.taObject) return false;
    const object = (!isTouch && hover.object) || paneAt(chart, event)?.hitTest(x, y);
    object?.onClick?.(x, y);
    return Boolean(object?.onClick);
  }

  private foldLegend(): void {
    const { chart } = this.parts;
    chart.settings.setSettingBoolean(
      chartSetting.legendIsOpen,
      !chart.settings.getSettingBoolean(chartSetting.legendIsOpen),
    );
    chart.picture.invalidate();
  }

  /** At the price that stands beside the pointer. */
  private openOrder(event: MotionEvent): void {
    const { environment, mainPane } = this.parts.chart;
    if (!mainPane) return;
    const { store } = mainPane;
    window.fbAnalytics?.logEvent('chart_orderList');
    environment.getLogger().info('_CH click');
    const price = roundToTick(mainPane.priceAxis.yToValue(event.y), store.tickSize);
    environment.orderFromChart(event.clientX, event.clientY, price, store.getBid(), '1');
  }
}

/**
 * The number of the chart's type, though the tabs stand in another order: that is meant. The last one is that of a chart
 * of single prices.
 */
function firstTab({ mainPane, chartType }: TappedChart): number {
  if (mainPane?.store.period === -1) return 7;
  return chartType === ChartType.CHART_TYPE_HEIKIN_ASHI ? 0 : chartType;
}
