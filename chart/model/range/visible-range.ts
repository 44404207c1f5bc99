import { DrawUtils } from '../../ground/draw/constants';
import type { HLOCDataSource } from '../data/price-store';
import { fromWidth, SEGMENT_WIDTHS, type SegmentWidth } from './segment-width';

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
  /** How far the bars stand left of their columns while they are moved: never more than half a bar. */
  shift = 0;
  private following = false;

  constructor(private readonly view: RangeView) {}

  get lastBar(): number {
    return this.firstBar + this.count - 1;
  }

  get maxScroll(): number {
    return this.positionOf(this.view.store?.length ?? 0) - this.view.canvasWidth;
  }

  /** The nearest position at which the range begins with a whole bar. */
  wholeBarAt(position: number): number {
    return this.positionOf(this.barAt(position));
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
      this.shift = 0;
      this.updateScrollRange();
      this.view.onZoomed();
    }
    return this.requestedCount;
  }

  /** There are more bars, or they have another width. */
  updateScrollRange(): void {
    this.view.invalidate();
    const { position, firstBar, shift, following } = this;
    this.following = false;
    this.scrollTo(this.positionOf(following ? firstBar + 1 : firstBar) + shift, false);
    if (this.position !== position) this.view.onPositionsShifted(this.position - position);
  }

  /** The next `updateScrollRange` goes on by one bar instead of staying. */
  followNewBar(): void {
    this.following = true;
  }

  /** Makes the bar the first of the range. */
  scrollToBar(bar: number, animated: boolean): void {
    const { store } = this.view;
    if (!store) return;
    const target = this.positionOf(Math.max(Math.min(bar, store.length - 1), 0));
    if (animated) this.view.animateScroll(this.position, target);
    else this.scrollTo(target, false);
  }

  /** A chart that glides on by itself, with `momentum`, ends where the newest bar is the last in view. */
  scrollTo(position: number, momentum: boolean): void {
    const { store } = this.view;
    if (!store) return;
    const newest = this.positionOf(Math.max(store.lastBarIndex - (this.count - 1), 0));
    const passesNewest = momentum && this.position <= newest && position > newest;
    const end = passesNewest ? newest : Math.min(this.maxScroll, this.positionOf(this.highestBar));
    this.moveTo(Math.min(Math.max(position, 0), end));
    if (passesNewest) this.view.stopMomentum();
    if (this.firstBar + this.hiddenCount + 1 < store.placeholderCount) this.view.onStartInView();
    if (this.firstBar <= this.hiddenCount + 1) this.view.onStartReached();
  }

  private moveTo(position: number): void {
    const { firstBar, shift } = this;
    this.position = position;
    this.firstBar = this.barAt(position);
    this.shift = position - this.positionOf(this.firstBar);
    this.applyVisibleCount(Math.min(this.view.store?.length || Infinity, this.requestedCount));
    this.view.onVisibleBars(this.firstBar !== firstBar || this.shift !== shift);
  }

  /** The last few bars stay in view at the left edge. */
  private get highestBar(): number {
    return (this.view.store?.lastBarIndex ?? 0) - this.hiddenCount - 3;
  }

  private positionOf(bar: number): number {
    return Math.round((bar * this.view.canvasWidth) / this.requestedCount);
  }

  private barAt(position: number): number {
    return Math.round((position * this.requestedCount) / this.view.canvasWidth);
  }
}
