import { ChartMode } from '../../ground/enums';
import type { MotionEvent } from '../../ground/motion-event';
import type { GestureChart, Gestures } from './gestures';
import type { SplitterLayer } from './splitter-layer';

const { CHART_MODE_NORMAL, CHART_MODE_SPLITTER } = ChartMode;

/** Drags the boundaries between panes. The mouse comes to them by itself, a finger by a tap. */
export class SplitterGestures implements Gestures {
  /** Where the pointer came from. */
  private modeBefore = CHART_MODE_NORMAL;

  constructor(
    private readonly chart: GestureChart,
    private readonly splitter: SplitterLayer,
  ) {}

  press(event: MotionEvent): void {
    this.splitter.start(event);
  }

  move(event: MotionEvent): void {
    this.splitter.move(event);
  }

  /** For the other modes too; true on a boundary. */
  hover(event: MotionEvent): boolean {
    const { chart } = this;
    const isOnBoundary = this.splitter.hitTest(event);
    const isSplitting = chart.mode === CHART_MODE_SPLITTER;
    if (isOnBoundary) this.enter();
    if (!isOnBoundary) this.leave();
    if (isOnBoundary || isSplitting) chart.cursors.setCursor(isOnBoundary ? 'row-resize' : 'default');
    return isOnBoundary;
  }

  drop(event: MotionEvent): void {
    this.splitter.end(event);
  }

  tap(event: MotionEvent): boolean {
    this.splitter.end(event);
    const isOnBoundary = this.tapBoundary(event);
    if (!isOnBoundary) this.leave();
    return isOnBoundary;
  }

  /** Back to the mode in which the pointer came. */
  leave(): void {
    if (this.chart.mode === CHART_MODE_SPLITTER) this.chart.setChartMode(this.modeBefore);
  }

  /** For the other modes too. */
  tapBoundary(event: MotionEvent): boolean {
    const isOnBoundary = this.splitter.hitTest(event);
    if (isOnBoundary) this.enter();
    return isOnBoundary;
  }

  cancel(): void {
    this.splitter.cancel();
  }

  private enter(): void {
    const { chart } = this;
    if (chart.mode === CHART_MODE_SPLITTER) return;
    this.modeBefore = chart.mode;
    chart.setChartMode(CHART_MODE_SPLITTER);
  }
}
