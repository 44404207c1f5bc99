/*
 * Adds to the general pane what lies around the prices: ideas, trading marks, a watermark and the
 * crosshair. The constructor chooses the mobile or the other variant of each tool from the chart's
 * mode, and the fields keep that choice for the life of the pane. The overrides then wrap the base
 * class: the extras are drawn after the ordinary layers and asked for hits before them.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { ChartType } from '../../ground/enums';
import { periodLabel } from '../../model/data/bar-time';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { Idea } from '../../model/ideas';
import { chartSetting } from '../../model/settings/chart-setting';
import { storeNumber } from '../../model/settings/store-property';
import { symbolOfKey } from '../../model/settings/symbol-key';
import { Watermark } from '../../plot/background/watermark';
import type { HoveredObject } from '../../plot/hovered-object';
import type { LayerDrawingContext } from '../../plot/layers/drawing-context';
import type { DataLayer, SnappingAnchor } from '../../plot/layers/layer';
import { MainLegendBox } from '../../plot/legends/legend-box';
import { CursorOverlay, CursorOverlayMobile } from '../../plot/overlays/cursor-overlay';
import { IdeasLayer } from '../../plot/overlays/ideas-layer';
import { MobileTradingLayer } from '../../plot/trading/mobile-trading-layer';
import { TerminalTradingLayer } from '../../plot/trading/terminal-trading-layer';
import type { TradingChart, TradingLayer } from '../../plot/trading/trading-layer';
import { orderIcon } from './order-icon';
import { XYChart, type PaneChart } from './xy-chart';

export interface MainPaneChart extends PaneChart, TradingChart {
  readonly chartType: ChartType;
  /** By the time of their bar, in seconds. */
  readonly ideas: ReadonlyMap<number, readonly Idea[]>;
}

/** The pane of the prices. */
export class MainXYChart extends XYChart {
  override readonly isMain = true;
  override readonly legendBox = new MainLegendBox();
  override readonly watermark: Watermark;
  override readonly cursorOverlay: CursorOverlay;
  /** None unless the chart's host has ideas to show. */
  readonly ideas: IdeasLayer | null = null;
  readonly trading: TradingLayer;
  /** None on a chart of single prices. */
  mainSeries: DataLayer | null = null;

  constructor(chart: MainPaneChart, store: HLOCDataSource) {
    super(chart, store, 'u1');
    // Replaces the default of 2, on which formatValue and the least height of the visible range
    // rest: 5 digits allow a span of 0.00001.
    this.digits = store.digits;
    const { settings, environment } = chart;
    // MainLegendBox is made without the callback that the base class hands to its LegendBox, so
    // the environment is told here, once.
    environment.onLegendDrawn();
    // A function and not a picture, because orderIcon gives null until its image has loaded; a
    // value taken here could stay null for good.
    const icon = () => orderIcon(chart.environment.getPlatform());
    this.cursorOverlay = chart.isMobileMode
      ? new CursorOverlayMobile(this, icon, chart.chartType)
      : new CursorOverlay(this, icon);
    // A missing setting counts as 1, so the ideas show unless another value is stored. Otherwise
    // the field stays null and the optional calls below pass over it.
    if (environment.isIdeasEnabled() && (settings.getNode(chartSetting.ideas) ?? 1) === 1) {
      this.ideas = new IdeasLayer(this, chart, chart.ideas);
    }
    this.trading = chart.isMobileMode
      ? new MobileTradingLayer(this, chart)
      : new TerminalTradingLayer(this, chart);
    const symbol = symbolOfKey(settings.getString(chartSetting.symbol) ?? '');
    this.watermark = new Watermark(
      `${symbol}, ${periodLabel(store.period)}`,
      settings.getString(chartSetting.description) ?? '',
    );
  }

  /** Drawings follow the prices, not the indicators over them. */
  override snapAnchor(anchor: SnappingAnchor): boolean {
    return this.mainSeries?.snapAnchor(anchor) ?? false;
  }

  override drawContent(canvas: DrawingCanvas, isLast: boolean): void {
    super.drawContent(canvas, isLast);
    // The base class has lifted its clip by now, so this layer can reach beyond the plot, over the
    // price axis.
    this.trading.draw(canvas);
  }

  protected override drawLayers(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    super.drawLayers(canvas, context);
    this.ideas?.draw(canvas, context);
  }

  protected override findHovered(
    bar: number,
    leftBar: number,
    rightBar: number,
    x: number,
    y: number,
  ): HoveredObject | null {
    // Only null or undefined passes the question on. Ideas win over trading marks, though those
    // are drawn later; the ordinary layers come last.
    return (
      this.ideas?.hitTest(bar, x, y) ??
      this.trading.hitTest(x, y) ??
      super.findHovered(bar, leftBar, rightBar, x, y)
    );
  }

  protected override storeVerticalZoom(zoom: number): void {
    // The base class would write to "s1.u1", the path under which the settings list this pane's
    // indicators.
    storeNumber(this.chart, 'g.j', 'u4', zoom);
  }
}
