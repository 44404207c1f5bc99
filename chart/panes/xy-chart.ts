import type { ValueRange } from '../axes/price-axis';
import { PriceAxis } from '../axes/price-axis';
import { priceFormat } from '../axes/price-format';
import type { PriceLabel } from '../axes/price-labels';
import { drawPriceScale } from '../axes/price-scale';
import type { TimeAxis } from '../axes/time-axis';
import type { HLOCDataSource } from '../data/price-store';
import { DrawUtils } from '../draw/constants';
import type { DrawingCanvas } from '../draw/drawing-canvas';
import { Rect } from '../draw/geometry';
import { ChartMode } from '../enums';
import { TALayer } from '../drawings/ta-layer';
import { LayerDrawingContext } from '../layers/drawing-context';
import type { HoveredObject } from '../layers/hovered-object';
import type { DataLayer, SnappingAnchor } from '../layers/layer';
import type { CursorOverlay } from '../overlays/cursor-overlay';
import type { SegmentWidth } from '../range/segment-width';
import type { PropertiesStore } from '../settings/properties-store';
import { drawStep } from '../view/draw-step';
import type { FinanceChart } from '../view/finance-chart';
import { LegendBox } from './legend-box';
import { drawPlotArea } from './plot-area';
import type { Watermark } from './watermark';

/** Panes that are no larger than this in either direction show nothing. */
const TOO_SMALL = 20;

export interface LegendOptions {
  readonly name: string;
  readonly color: string;
  readonly atFront?: boolean;
}

/** A band of the chart with a price axis of its own. This one shows an indicator. */
export class XYChart implements ValueRange {
  readonly isMain: boolean = false;
  readonly rect = new Rect();
  /** Left of the price axis. */
  readonly plotRect = new Rect();
  /** The first one lies lowest. */
  readonly layers: DataLayer[] = [];
  /** Current prices, with a box on the axis and a line across the plot. */
  readonly priceLabels: PriceLabel[] = [];
  readonly priceAxis = new PriceAxis(this, (zoom) => this.storeVerticalZoom(zoom));
  readonly legendBox = new LegendBox();
  readonly watermark: Watermark | null = null;
  readonly cursorOverlay: CursorOverlay | null = null;
  readonly drawings = new TALayer();
  /** The pane's share of the height above the time axis. */
  heightFraction = 0;
  /** The user marked the pane by a click. */
  active = false;
  firstBar = 0;
  lastBar = 0;
  /** Fraction digits of the pane's values. */
  digits = 2;
  private readonly context = new LayerDrawingContext();

  /** `key` is the indicator's, or "u1" for the main pane; the pane's drawings are stored by it. */
  constructor(
    readonly chart: FinanceChart,
    readonly store: HLOCDataSource,
    readonly key: string,
  ) {}

  get settings(): PropertiesStore {
    return this.chart.settings;
  }

  get timeAxis(): TimeAxis {
    return this.chart.timeAxis;
  }

  get segmentWidth(): SegmentWidth {
    return this.chart.segmentWidth;
  }

  formatValue(value: number): string {
    return priceFormat(this.digits)(value);
  }

  /** Without `legend` the layer's values show nowhere. */
  addLayer(layer: DataLayer, legend?: LegendOptions): void {
    this.layers.push(layer);
    if (!legend) return;
    layer.legend = this.legendBox.addGroup(legend.name, legend.color, legend.atFront);
    layer.updateLegendValue(this.store.lastBarIndex);
  }

  setVisibleRange(first: number, count: number): void {
    // newer bars than the range has go on to the price axis, so that none comes out of nothing
    const lastInPlot = this.timeAxis.xToBar(this.plotRect.right + this.segmentWidth.half);
    this.firstBar = first;
    this.lastBar = Math.min(Math.max(first + count - 1, lastInPlot), this.store.length - 1);
    this.priceAxis.autoScale(false);
  }

  get maxAxisSide(): number {
    return this.layers.reduce((side, layer) => Math.max(side, layer.getAxisIndex()), 0);
  }

  /** From the lowest value to the highest, but at least the least step of a price apart. */
  visibleValues(side: number): { top: number; bottom: number } {
    const first = this.timeAxis.xToBar(4);
    const count = this.lastBar - first + 1;
    let [min, max] = [Infinity, -Infinity];
    for (const layer of this.layers) {
      if (layer.getAxisIndex() !== side) continue;
      const [low, high] = [layer.minValue(first, count), layer.maxValue(first, count)];
      if (low < min) min = low;
      if (high > max) max = high;
    }
    const bottom = min < Infinity ? min : max > -Infinity ? max : 0;
    return { bottom, top: Math.max(max, bottom + 10 ** -this.digits) };
  }

  /** What is under the point, from the layer on top down. */
  hitTest(x: number, y: number): HoveredObject | null {
    if (!this.plotRect.contains(x, y)) return null;
    const { half } = this.segmentWidth;
    const leftBar = this.timeAxis.xToBar(x);
    const rightBar = Math.max(this.timeAxis.xToBar(x + 2 * half), leftBar + 1);
    return this.findHovered(this.timeAxis.barUnderX(x), leftBar, rightBar, x, y);
  }

  snapAnchor(anchor: SnappingAnchor): boolean {
    return this.layers.some((layer) => layer.snapAnchor(anchor));
  }

  setLegendBar(bar: number): void {
    for (const layer of this.layers) layer.updateLegendValue(bar);
  }

  setPlaceholders(count: number): void {
    for (const layer of this.layers) layer.setPlaceholderCount(count);
  }

  /** Live prices changed the end of the data. */
  updateLayers(): void {
    for (const layer of this.layers) layer.recompute();
  }

  layOut(left: number, top: number, right: number, bottom: number): void {
    const { PRICE_AXIS_WIDTH, GAP_X3, GAP_X5, AXIS_LABEL_OFFSET } = DrawUtils;
    const axisLeft = right - PRICE_AXIS_WIDTH;
    this.rect.setEdges(left, top, right, bottom);
    this.plotRect.setEdges(left, top, axisLeft, bottom);
    this.priceAxis.rect.setEdges(axisLeft + 1, top + GAP_X3, right - 4 - AXIS_LABEL_OFFSET, bottom - GAP_X5);
  }

  /** The last pane touches the time axis. */
  drawContent(canvas: DrawingCanvas, isLast: boolean): void {
    const { left, top, width, height } = this.rect;
    if (width <= TOO_SMALL && height <= TOO_SMALL) return;
    drawPriceScale(canvas, this);
    drawPlotArea(canvas, this, isLast);
    if (this.active) this.drawMark(canvas);
    canvas.save();
    canvas.clipRect(left, top, this.plotRect.width, height);
    this.drawLayers(canvas, this.fillContext());
    canvas.restore();
  }

  /** What follows the pointer, and the legend. */
  drawOverlays(canvas: DrawingCanvas, withLegend: boolean): void {
    this.cursorOverlay?.draw(canvas);
    if (withLegend) this.legendBox.draw(canvas, this);
    const { cursors, mode } = this.chart;
    if (mode === ChartMode.CHART_MODE_RULER) cursors.ruler.draw(canvas, this);
  }

  protected drawLayers(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    for (const layer of this.layers) {
      context.setScale(this.priceAxis, layer.getAxisIndex());
      drawStep(this.chart, canvas, 'onDraw', () => layer.draw(canvas, context));
    }
  }

  protected findHovered(
    bar: number,
    leftBar: number,
    rightBar: number,
    x: number,
    y: number,
  ): HoveredObject | null {
    for (let i = this.layers.length - 1; i >= 0; i--) {
      const hit = this.layers[i].hitTest(bar, leftBar, rightBar, x, y);
      if (hit) return hit;
    }
    return null;
  }

  protected storeVerticalZoom(zoom: number): void {
    this.chart.storeNumber(`s1.${this.key}`, 'u4', zoom);
  }

  private fillContext(): LayerDrawingContext {
    const { context, firstBar, lastBar, timeAxis, segmentWidth } = this;
    context.plotRect.copy(this.plotRect);
    context.firstBar = firstBar;
    context.lastBar = lastBar;
    context.lastX = timeAxis.barToX(lastBar);
    context.barStep = segmentWidth.segment;
    context.bodyWidth = segmentWidth.body;
    context.halfBodyWidth = segmentWidth.half;
    return context;
  }

  private drawMark(canvas: DrawingCanvas): void {
    const { left, top, width, height } = this.plotRect;
    canvas.setStrokeColor('#2F7CEA');
    canvas.strokeRect(left + 0.5, top + 0.5, width - 1, height - DrawUtils.PIXEL_RATIO);
  }
}
