import type { HLOCDataSource } from '../data/price-store';
import { DrawUtils } from '../draw/constants';
import type { SegmentWidth } from './segment-width';
import { fromWidth, SEGMENT_WIDTHS } from './segment-width';

/** What the range asks of the chart around it, and tells it. */
export interface RangeView {
  readonly store: HLOCDataSource | null;
  /** Device pixels. */
  readonly canvasWidth: number;
  /** Gives every series of the chart so many placeholders at each end. */
  ensurePlaceholders(count: number): void;
  /** Bars have another width, or there are others. */
  invalidate(): void;
  /** The bars in view are settled; `moved` when they are others than before. */
  onVisibleBars(moved: boolean): void;
  /** The user took another step of zoom. */
  onZoomed(): void;
  /** Placeholders left of the oldest bar came into view. */
  onStartInView(): void;
  /** There is hardly a bar left to scroll to. */
  onStartReached(): void;
  /** All positions moved by `dx`, those of a scroll in progress too. */
  onPositionsShifted(dx: number): void;
  stopMomentum(): void;
  animateScroll(from: number, to: number): void;
}

/**
 * Which bars the chart shows, and how wide. It counts bars across the whole canvas: the price axis covers the right
 * of it, so the first bars of the range lie hidden left of the canvas. Positions are device pixels along all bars.
 */
export class VisibleRange {
  /** None until the chart has its settings. */
  step: SegmentWidth | null = null;
  /** As the user chose it. */
  requestedCount = 20;
  /** As it is drawn. */
  count = 1;
  hiddenCount = 0;
  firstBar = 0;
  position = 0;
  private length = 0;
  private previousPosition = 0;
  private following = false;
  private momentum = false;
  private endsWithinData = false;

  constructor(private readonly view: RangeView) {}

  get lastBar(): number {
    return this.firstBar + this.count - 1;
  }

  get maxScroll(): number {
    return this.length - this.view.canvasWidth;
  }

  /** Takes the step that comes nearest to so many bars. */
  setVisibleBarCount(count: number): number {
    this.step = fromWidth(count > 0 ? this.view.canvasWidth / count : 0);
    this.requestedCount = this.computeVisibleBarCount();
    this.applyVisibleCount(this.requestedCount);
    return this.requestedCount;
  }

  /** How many bars fit across the canvas. */
  computeVisibleBarCount(): number {
    const { segment } = this.step ?? SEGMENT_WIDTHS[0];
    const { RIGHT_MARGIN, PRICE_AXIS_WIDTH, GAP } = DrawUtils;
    const { canvasWidth } = this.view;
    const across = Math.max(Math.round(canvasWidth / segment), 1);
    const inPlot = Math.round((canvasWidth - RIGHT_MARGIN - PRICE_AXIS_WIDTH - 4 * GAP) / segment);
    this.hiddenCount = across - inPlot;
    this.view.ensurePlaceholders(Math.max(across - 5, 0));
    return across;
  }

  applyVisibleCount(count: number): void {
    this.step = fromWidth(count > 0 ? this.view.canvasWidth / count : 0);
    this.count = this.computeVisibleBarCount();
  }

  /** One step in for a factor above 1, one out below. The newest bars stay where they are. */
  zoom(factor: number): number {
    const current = this.step?.index ?? 0;
    const index = factor > 1 ? current + 1 : factor < 1 ? current - 1 : current;
    this.step = SEGMENT_WIDTHS[Math.max(Math.min(index, SEGMENT_WIDTHS.length - 1), 0)];
    this.requestedCount = this.computeVisibleBarCount();
    if (this.requestedCount !== this.count) {
      this.updateScrollRange();
      this.view.onZoomed();
    }
    return this.requestedCount;
  }

  /** There are more bars, or they have another width. */
  updateScrollRange(): void {
    const { store, canvasWidth } = this.view;
    this.view.invalidate();
    if (!store) return;
    const length = Math.round((Math.max(store.length, 1) / this.requestedCount) * canvasWidth);
    if (length !== this.length) this.view.onPositionsShifted(length - this.length);
    this.length = length;
    this.scrollToBar(this.firstBar, false);
  }

  /** The next `updateScrollRange` goes on by one bar instead of staying. */
  followNewBar(): void {
    this.following = true;
  }

  /** Makes the bar the first of the range. */
  scrollToBar(bar: number, animated: boolean): void {
    const { store } = this.view;
    if (!store) return;
    const target = this.following
      ? this.position + (this.step?.segment ?? 0)
      : this.positionOf(Math.max(Math.min(bar, store.length - 1), 0));
    if (animated) this.view.animateScroll(this.position, target);
    else this.scrollTo(target, false);
    this.following = false;
  }

  /** `momentum` tells a chart that glides on by itself from one that is moved. */
  scrollTo(position: number, momentum: boolean): void {
    this.momentum = momentum;
    this.previousPosition = this.position;
    this.position = Math.min(Math.max(position, 0), this.maxScroll);
    this.onScrollPositionChanged();
  }

  setFirstVisibleBar(bar: number, count: number): void {
    const { store } = this.view;
    if (!store) return;
    const before = this.firstBar;
    const lastData = store.lastBarIndex;
    const highest = lastData - this.hiddenCount - 3;
    this.firstBar = Math.max(Math.min(0, lastData), bar);
    if (this.firstBar > highest) this.settleOn(highest);

    this.applyVisibleCount(Math.min(store.length, count));
    const glidesToNewer = this.momentum && this.position > this.previousPosition;
    if (glidesToNewer && this.endsWithinData && this.lastBar > lastData) {
      this.view.stopMomentum();
      this.settleOn(Math.max(0, lastData - (this.count - 1)));
    }
    this.endsWithinData = this.lastBar <= lastData;
    this.view.onVisibleBars(this.firstBar !== before);
  }

  private onScrollPositionChanged(): void {
    const { store } = this.view;
    if (!store) return;
    const bar = Math.round((store.length * Math.max(this.position, 0)) / Math.max(this.length, 1));
    this.setFirstVisibleBar(bar, this.requestedCount);
    if (this.firstBar + this.hiddenCount + 1 < store.placeholderCount) this.view.onStartInView();
    if (this.firstBar <= this.hiddenCount + 1) this.view.onStartReached();
  }

  private settleOn(bar: number): void {
    this.firstBar = bar;
    this.previousPosition = this.position;
    this.position = this.positionOf(bar);
  }

  private positionOf(bar: number): number {
    return Math.round((bar * this.length) / Math.max(this.view.store?.length ?? 0, 1));
  }
}
