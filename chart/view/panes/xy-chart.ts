import { DrawUtils } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Rect } from '../../ground/draw/geometry';
import { priceFormat } from '../../ground/format/price-format';
import { PriceAxis, type ValueRange } from '../../model/axes/price-axis';
import type { TimeAxis } from '../../model/axes/time-axis';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { PropertiesStore } from '../../model/settings/properties-store';
import { storeNumber, type SettingsOwner } from '../../model/settings/store-property';
import type { PriceLabel } from '../../plot/axes/price-labels';
import { drawPriceScale } from '../../plot/axes/price-scale';
import { drawPlotArea } from '../../plot/background/plot-area';
import type { Watermark } from '../../plot/background/watermark';
import type { TALayer } from '../../plot/drawings/ta-layer';
import type { HoveredObject } from '../../plot/hovered-object';
import { LayerDrawingContext } from '../../plot/layers/drawing-context';
import type { DataLayer, SnappingAnchor } from '../../plot/layers/layer';
import type { LegendOptions } from '../../plot/legends/legend';
import { LegendBox } from '../../plot/legends/legend-box';
import type { CursorOverlay } from '../../plot/overlays/cursor-overlay';
import { drawStep } from '../draw-step';

/** Panes that are no larger than this in either direction show nothing. */
const TOO_SMALL = 20;

/** What all panes of a chart have in common. */
export interface PaneChart extends SettingsOwner {
  readonly timeAxis: TimeAxis;
  readonly isMobileMode: boolean;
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
  readonly legendBox = new LegendBox(() => this.chart.environment.onLegendDrawn());
  readonly watermark: Watermark | null = null;
  readonly cursorOverlay: CursorOverlay | null = null;
  /** None until the drawing tools are there. */
  drawings: TALayer | null = null;
  /** The pane's share of the height above the time axis. */
  heightFraction = 0;
  /** The user marked the pane by a click. */
  active = false;
  firstBar = 0;
  lastBar = 0;
  /** Fraction digits of the pane's values. */
  digits = 2;
  /** An indicator here can't tell its newest values by the bars that are there. */
  lacksBars = false;
  private readonly context = new LayerDrawingContext();

  /** `key` is the indicator's, or "u1" for the main pane; the pane's drawings are stored by it. */
  constructor(
    protected readonly chart: PaneChart,
    readonly store: HLOCDataSource,
    readonly key: string,
  ) {}

  get settings(): PropertiesStore {
    return this.chart.settings;
  }

  get timeAxis(): TimeAxis {
    return this.chart.timeAxis;
  }

  get isMobileMode(): boolean {
    return this.chart.isMobileMode;
  }

  get leastStep(): number {
    return this.isMain ? this.store.tickSize : 10 ** -this.digits;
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
    const lastInPlot = this.timeAxis.xToBar(this.plotRect.right + this.timeAxis.segmentWidth.half);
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
    const { half } = this.timeAxis.segmentWidth;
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
  }

  protected drawLayers(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    for (const layer of this.layers) {
      context.setScale(this.priceAxis, layer.getAxisIndex());
      drawStep(this.chart.environment.getLogger(), canvas, 'onDraw', () => layer.draw(canvas, context));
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
    storeNumber(this.chart, `s1.${this.key}`, 'u4', zoom);
  }

  private fillContext(): LayerDrawingContext {
    const { context, firstBar, lastBar, timeAxis } = this;
    const { segmentWidth } = timeAxis;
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
