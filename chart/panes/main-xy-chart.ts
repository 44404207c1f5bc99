/*
 * Extends a plain pane with what belongs to the prices: ideas, trading objects, a watermark and a
 * cursor. The constructor chooses the variants for mobile mode once, so a pane doesn't follow a
 * later change of that mode. In drawing, the ideas come over the layers and the trading objects
 * over both. A hit is looked for in the ideas first, then in the trading objects, then in the
 * layers.
 */
import { periodLabel } from '../data/bar-time';
import type { HLOCDataSource } from '../data/price-store';
import type { DrawingCanvas } from '../draw/drawing-canvas';
import type { LayerDrawingContext } from '../layers/drawing-context';
import type { HoveredObject } from '../layers/hovered-object';
import type { DataLayer, SnappingAnchor } from '../layers/layer';
import { CursorOverlay, CursorOverlayMobile } from '../overlays/cursor-overlay';
import { IdeasLayer } from '../overlays/ideas-layer';
import { MobileTradingLayer } from '../trading/mobile-trading-layer';
import { TerminalTradingLayer } from '../trading/terminal-trading-layer';
import type { TradingLayer } from '../trading/trading-layer';
import type { FinanceChart } from '../view/finance-chart';
import { MainLegendBox } from './legend-box';
import { Watermark } from './watermark';
import { XYChart } from './xy-chart';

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

  constructor(chart: FinanceChart, store: HLOCDataSource) {
    super(chart, store, 'u1');
    // Replaces the base class's 2 digits. They also set the least height of the visible range: 5
    // digits give 0.00001.
    this.digits = store.digits;
    const { settings, environment } = chart;
    environment.onLegendDrawn();
    this.cursorOverlay = chart.isMobileMode ? new CursorOverlayMobile(this) : new CursorOverlay(this);
    // A missing setting counts as 1, so ideas are off only with another value or when the
    // environment has none.
    if (environment.isIdeasEnabled() && (settings.getNode('b.l6') ?? 1) === 1) {
      this.ideas = new IdeasLayer(this, chart.ideas);
    }
    this.trading = chart.isMobileMode ? new MobileTradingLayer(this) : new TerminalTradingLayer(this);
    // Settings hold the symbol with "=" where people read a dot: "EURUSD=x" is shown as
    // "EURUSD.x".
    const symbol = (settings.getString('b.q3') ?? '').replaceAll('=', '.');
    this.watermark = new Watermark(
      `${symbol}, ${periodLabel(store.period)}`,
      settings.getString('b.w8') ?? '',
    );
  }

  /** Drawings follow the prices, not the indicators over them. */
  override snapAnchor(anchor: SnappingAnchor): boolean {
    return this.mainSeries?.snapAnchor(anchor) ?? false;
  }

  override drawContent(canvas: DrawingCanvas, isLast: boolean): void {
    super.drawContent(canvas, isLast);
    // The base method has ended its clipping by now, so trading objects may reach beyond the plot,
    // over the price axis.
    this.trading.draw(canvas);
  }

  protected override drawLayers(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    super.drawLayers(canvas, context);
    // Still inside the clipping of the layers, so ideas end at the plot's edge.
    this.ideas?.draw(canvas, context);
  }

  protected override findHovered(
    bar: number,
    leftBar: number,
    rightBar: number,
    x: number,
    y: number,
  ): HoveredObject | null {
    const idea = this.ideas?.hitTest(bar, x, y);
    if (idea) return { idea };
    return this.trading.hitTest(x, y) ?? super.findHovered(bar, leftBar, rightBar, x, y);
  }

  protected override storeVerticalZoom(zoom: number): void {
    // The main pane keeps its zoom with the general settings, where other panes use a path made of
    // their key.
    this.chart.storeNumber('g.j', 'u4', zoom);
  }
}
