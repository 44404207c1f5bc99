import { DrawUtils } from '../../ground/draw/constants';
import { Rect } from '../../ground/draw/geometry';
import type { HLOCDataSource } from '../data/price-store';
import { SEGMENT_WIDTHS, type SegmentWidth } from '../range/segment-width';
import type { VisibleRange } from '../range/visible-range';

/** Turns bars into columns and back. Columns are device pixels, times seconds. */
export class TimeAxis {
  /** The strip below the panes, up to the price axis. */
  readonly rect = new Rect();
  /** Columns that got a label, for the grid. */
  readonly tickPositions: number[] = [];

  private anchorTime = NaN;

  constructor(
    private readonly range: VisibleRange,
    private readonly view: { readonly store: HLOCDataSource | null },
  ) {}

  get firstBar(): number {
    return this.range.firstBar;
  }

  get segmentWidth(): SegmentWidth {
    return this.range.step ?? SEGMENT_WIDTHS[0];
  }

  /** Minutes a bar; negative for a chart of single prices. */
  get period(): number {
    return this.view.store?.period ?? 1;
  }

  /** A bar that always has a label. The others are counted from it, so that labels move with their bars. */
  get anchorBar(): number {
    const { store } = this.view;
    if (Number.isNaN(this.anchorTime) && store) this.anchorTime = store.timeStamps[store.lastBarIndex];
    return this.barAtOrAfterTime(this.anchorTime);
  }

  /** NaN for a bar out of view when `clip` is set. The slot right of the last bar still has a column. */
  barToX(bar: number, clip = false): number {
    const { firstBar, count } = this.range;
    if (clip && (bar < firstBar || bar > firstBar + count)) return NaN;
    return this.offsetToX(bar - firstBar);
  }

  /** The column of the bar so many places after the first one in view. */
  offsetToX(offset: number): number {
    const { segment, rightMargin } = this.segmentWidth;
    const lastColumn = this.rect.right - Math.max(DrawUtils.RIGHT_MARGIN, rightMargin);
    return lastColumn - (this.range.count - 1 - offset) * segment - this.range.shift;
  }

  /** The bar at the column or the nearest one left of it. */
  xToBar(x: number): number {
    return Math.trunc(this.range.firstBar + (x - this.offsetToX(0)) / this.segmentWidth.segment) | 0;
  }

  /** The bar whose candle the column runs through. */
  barUnderX(x: number): number {
    return this.xToBar(x + this.segmentWidth.half);
  }

  /** -1 when all bars are later. */
  barAtOrBeforeTime(time: number): number {
    return this.barAtOrAfterTime(time + 1) - 1;
  }

  /** The count of bars when all are earlier. */
  barAtOrAfterTime(time: number): number {
    const times = this.view.store?.timeStamps ?? [];
    let [low, high] = [0, times.length];
    while (low < high) {
      const middle = (low + high) >> 1;
      if (times[middle] < time) low = middle + 1;
      else high = middle;
    }
    return low;
  }

  /** When the bar opens; a place right of the data has the last time, others out of view have none. */
  getBarTime(bar: number): number {
    const times = this.view.store?.timeStamps ?? [];
    if (bar >= times.length && bar > this.range.lastBar + 1) return 0;
    return Math.round(times[Math.min(bar, times.length - 1)] ?? 0);
  }
}
