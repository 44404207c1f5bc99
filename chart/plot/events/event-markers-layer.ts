import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Rect } from '../../ground/draw/geometry';
import { Paint } from '../../ground/draw/paint';
import { ChartPeriod } from '../../ground/enums';
import type { TimeAxis } from '../../model/axes/time-axis';
import type { CorporateEventStorage, CorporateEventTableItem } from '../../model/corporate-events';
import { opensBar } from '../../model/data/bar-time';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { HoveredObject } from '../hovered-object';
import { DataLayer } from '../layers/layer';
import type { PlotChart } from '../plot-chart';

interface MarkerPane {
  readonly plotRect: Rect;
  readonly timeAxis: TimeAxis;
  readonly store: Pick<HLOCDataSource, 'period' | 'timeStamps'>;
  readonly cursorOverlay: { isCovered: boolean };
}

export interface MarkerChart extends PlotChart {
  readonly events: CorporateEventStorage;
}

export interface EventMarker {
  readonly item: CorporateEventTableItem;
  /** The column of its bar. */
  readonly x: number;
  /** Where the marker stands; those of one bar stand on one another. */
  readonly baseline: number;
}

/** Below the lowest marker. */
const GAP = 4;

const line = Object.assign(new Paint(), { dash: [3, 2] });

/** Marks dividends, splits and earnings reports of the chart's instrument along the bottom of the plot. */
export abstract class EventMarkersLayer extends DataLayer {
  protected markers: EventMarker[] = [];
  private hovered: CorporateEventTableItem | null = null;
  /** The same for as long as the pointer stays on one marker. */
  private hoveredObject: HoveredObject | null = null;

  constructor(
    protected readonly pane: MarkerPane,
    protected readonly chart: MarkerChart,
  ) {
    super('i');
  }

  draw(canvas: DrawingCanvas): void {
    this.placeMarkers();
    for (const marker of this.markers) this.drawMarker(canvas, marker, marker.item === this.hovered);
  }

  override hitTest(
    _bar: number,
    _leftBar: number,
    _rightBar: number,
    x: number,
    y: number,
  ): HoveredObject | null {
    const { step, reach } = this.size;
    // where marks cover one another the last one is seen
    const hit = this.markers.findLast(
      (marker) => Math.abs(x - marker.x) <= reach && y >= marker.baseline - step && y < marker.baseline + GAP,
    );
    const item = hit?.item ?? null;
    if (item !== this.hovered) this.hover(item);
    return this.hoveredObject;
  }

  override onPointerDown(): void {
    this.chart.environment.getLogger().debug('click');
  }

  /** The height that a marker takes, and how far it reaches to either side. */
  protected abstract get size(): { readonly step: number; readonly reach: number };
  protected abstract drawMarker(canvas: DrawingCanvas, marker: EventMarker, isHovered: boolean): void;
  protected abstract onEventClick(item: CorporateEventTableItem): void;

  protected hover(item: CorporateEventTableItem | null): void {
    this.hovered = item;
    this.hoveredObject = item && { onClick: () => this.click(item) };
    this.chart.picture.invalidate();
  }

  private click(item: CorporateEventTableItem): void {
    this.chart.environment.getLogger().debug(`lastClickedId: ${item.id}`);
    this.onEventClick(item);
  }

  /** From the marker under the pointer up through its bar. */
  protected drawColumn(canvas: DrawingCanvas, x: number, bottom: number, color: string): void {
    line.strokeColor = color;
    canvas.drawLine(x - 0.5, this.pane.plotRect.top, x - 0.5, bottom, line);
  }

  private placeMarkers(): void {
    const { plotRect, store, timeAxis } = this.pane;
    const { step } = this.size;
    const counts = new Map<number, number>();
    this.markers = [];
    for (const item of this.chart.events.current.items) {
      const time = Math.trunc((item.date ?? NaN) / 1000);
      // the bars of older events are not loaded yet
      if (!(time >= store.timeStamps[0])) continue;
      const bar = this.barOf(time);
      const x = Math.round(timeAxis.barToX(bar, true));
      if (Number.isNaN(x)) continue;
      const count = counts.get(bar) ?? 0;
      counts.set(bar, count + 1);
      this.markers.push({ item, x, baseline: plotRect.bottom - GAP - count * step });
    }
  }

  /** The week or month that the event fell into, or the first bar from the event on. */
  private barOf(time: number): number {
    const { store, timeAxis } = this.pane;
    const opened = timeAxis.barAtOrBeforeTime(time);
    const isLong = Math.abs(store.period) > ChartPeriod.D1;
    if (isLong && !opensBar(time, store.period, store.timeStamps[opened])) return opened;
    return timeAxis.barAtOrAfterTime(time);
  }

  // Events have no part in the scale of the prices, in the legend or in what drawings snap to.

  getAxisIndex(): number {
    return 0;
  }

  minValue(): number {
    return NaN;
  }

  maxValue(): number {
    return NaN;
  }

  snapAnchor(): boolean {
    return false;
  }

  updateLegendValue(): void {}
  setPlaceholderCount(): void {}
  recompute(): void {}
}
