import { DrawUtils } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { distance, isOnSegment } from '../../ground/draw/geometry';
import type { PriceAxis } from '../../model/axes/price-axis';
import type { TimeAxis } from '../../model/axes/time-axis';
import { maxInRange, minInRange, type Series } from '../../model/data/array-math';
import type { BaseDataStore } from '../../model/data/base-data-store';
import type { PropertiesStore } from '../../model/settings/properties-store';
import type { HoveredObject } from '../hovered-object';
import { LegendGroup } from '../legends/legend';
import type { LayerDrawingContext } from './drawing-context';
import { DataLayer, type SnappingAnchor } from './layer';

/** All that a layer knows of its pane: where bars and values stand, and how they look. */
export interface LayerPane {
  readonly timeAxis: Pick<TimeAxis, 'barToX' | 'segmentWidth'>;
  readonly priceAxis: Pick<PriceAxis, 'valueToY' | 'rect'>;
  readonly settings: PropertiesStore;
  formatValue(value: number): string;
}

export interface LayerOptions {
  readonly pane: LayerPane;
  /** The price store or an indicator's. */
  readonly store: BaseDataStore & { update?(): void };
  readonly series: string;
  /** Path of the layer's settings; its last part is the layer's key. */
  readonly path: string;
  /** What the layer is to the pointer; an indicator's without it. */
  readonly hovered?: HoveredObject;
  /** Side of the price axis, 0 without it. */
  readonly side?: number;
  /** Colour of a value in the legend, after the one of the bar before; the series' own without it. */
  readonly valueColor?: (value: number, before: number) => string;
}

/** A layer that draws bar by bar from one store. */
export abstract class BaseBoxLayer extends DataLayer {
  protected readonly pane: LayerPane;
  protected readonly store: LayerOptions['store'];
  protected readonly seriesName: string;
  private readonly hovered: HoveredObject;
  private readonly side: number;
  private readonly valueColor: LayerOptions['valueColor'];

  constructor(options: LayerOptions) {
    super(options.path.slice(options.path.lastIndexOf('.') + 1));
    this.pane = options.pane;
    this.store = options.store;
    this.seriesName = options.series;
    this.hovered = options.hovered ?? { indicatorKey: this.key };
    this.side = options.side ?? 0;
    this.valueColor = options.valueColor;
  }

  abstract override draw(canvas: DrawingCanvas, context: LayerDrawingContext): void;

  getAxisIndex(): number {
    return this.side;
  }

  minValue(first: number, count: number): number {
    return minInRange(this.series(), first, count);
  }

  maxValue(first: number, count: number): number {
    return maxInRange(this.series(), first, count);
  }

  hitTest(bar: number, leftBar: number, rightBar: number, x: number, y: number): HoveredObject | null {
    return this.isHit(bar, leftBar, rightBar, x, y) ? this.hovered : null;
  }

  updateLegendValue(bar: number): void {
    const { legend } = this;
    if (!legend) return;
    if (bar === -1) {
      legend.visible = false;
      return;
    }
    const value = this.legendValue(bar);
    const isKnown = !Number.isNaN(value);
    legend.setValueText(isKnown ? this.formatValue(value) : '');
    if (!isKnown) return;
    legend.visible = true;
    if (this.valueColor && legend instanceof LegendGroup) {
      legend.valueEntry.color = this.valueColor(value, this.series()[bar - 1] ?? NaN);
    }
  }

  setPlaceholderCount(count: number): void {
    this.store.setPlaceholderCount(count);
  }

  snapAnchor(anchor: SnappingAnchor): boolean {
    return this.snapTo(anchor, [this.series()[anchor.getBar()]]);
  }

  recompute(): void {
    this.store.update?.();
  }

  formatValue(value: number): string {
    return this.pane.formatValue(value);
  }

  protected abstract isHit(bar: number, leftBar: number, rightBar: number, x: number, y: number): boolean;

  protected series(name = this.seriesName): Series {
    return this.store.getSeries(name) ?? [];
  }

  /** The value at the bar; past the end of the series the last one, and 0 when that is missing. */
  private legendValue(bar: number): number {
    const series = this.series();
    if (bar < series.length) return series[bar];
    return series.length ? series[series.length - 1] || 0 : NaN;
  }

  /** Puts the anchor on the nearest of the bar's values, if it is near enough; the first one wins a draw. */
  protected snapTo(anchor: SnappingAnchor, values: readonly number[]): boolean {
    const x = this.barX(anchor.getBar());
    let nearest = DrawUtils.SNAP_DISTANCE;
    let price = NaN;
    for (const value of values) {
      const away = distance(anchor.getX(), anchor.getY(), x, this.valueY(value));
      if (away < nearest || (away === nearest && Number.isNaN(price))) [nearest, price] = [away, value];
    }
    if (Number.isNaN(price)) return false;
    anchor.setPrice(price);
    return true;
  }

  protected barX(bar: number): number {
    return this.pane.timeAxis.barToX(bar, true);
  }

  protected valueY(value: number): number {
    return this.pane.priceAxis.valueToY(value, this.side);
  }

  /** Whether the point is on the line between the values at two bars. */
  protected isBetween(leftBar: number, rightBar: number, x: number, y: number): boolean {
    const series = this.series();
    return isOnSegment(
      x,
      y,
      this.barX(leftBar),
      this.valueY(series[leftBar]),
      this.barX(rightBar),
      this.valueY(series[rightBar]),
    );
  }
}
