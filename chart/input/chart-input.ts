/*
 * Builds the parts that react to pointers and keys, and passes the chart's calls on to them. One
 * scroller is shared by the listener and the handler, so both see the same glide. In each frame
 * the chart calls `advance` to move what glides, and `draw` puts the signs on the canvas.
 * `destroy` ends the handler and the scroll bar.
 */
import type { DrawingCanvas } from '../draw/drawing-canvas';
import { ChartMode } from '../enums';
import { ScrollBar } from '../overlays/scroll-bar';
import { SplitterLayer } from '../overlays/splitter-layer';
import type { FinanceChart } from '../view/finance-chart';
import { InputHandler } from './input-handler';
import { FinanceChartInputListener } from './input-listener';
import { InputScroller } from './input-scroller';
import { Zoom } from './zoom';

/** The listening side of a chart: what pointers and keys move, and the signs that tell of it. */
export class ChartInput {
  private readonly scroller: InputScroller;
  private readonly zoom: Zoom;
  private readonly splitter: SplitterLayer;
  private readonly scrollBar: ScrollBar;
  private readonly listener: FinanceChartInputListener;
  private readonly handler: InputHandler;

  constructor(private readonly chart: FinanceChart) {
    this.scroller = new InputScroller(chart.range, () => chart.requestFrame());
    this.zoom = new Zoom(chart);
    this.splitter = new SplitterLayer(chart);
    this.scrollBar = new ScrollBar(chart);
    // The listener needs the four parts above and the handler needs the listener, so the order of
    // these lines matters.
    this.listener = new FinanceChartInputListener(
      chart,
      this.scroller,
      this.zoom,
      this.splitter,
      this.scrollBar,
    );
    this.handler = new InputHandler(chart, this.listener, this.scroller);
  }

  setZoomHandler(handler: ((visibleBars: number) => void) | null): void {
    this.zoom.handler = handler;
  }

  /** Moves what moves by itself; runs in each frame, before it is drawn. */
  advance(now: number): void {
    // Read before the step, as the step itself may end the glide. Comparing before and after tells
    // the listener once, in the frame where the glide ends, and not in each still frame that
    // follows. A glide that ended between two frames isn't reported here.
    const { isGliding } = this.scroller;
    this.scroller.advance(now);
    if (isGliding && !this.scroller.isGliding) this.listener.onGlideEnd();
  }

  animateScroll(from: number, to: number): void {
    this.scroller.scrollFrom(from, to);
  }

  stopMomentum(): void {
    this.scroller.stopMomentum();
  }

  /** The bars in view stand at other positions now. */
  shiftPositions(dx: number): void {
    this.scroller.shiftPositions(dx);
  }

  onBarsMoved(): void {
    this.scrollBar.show();
  }

  draw(canvas: DrawingCanvas): void {
    const { mode } = this.chart;
    // The splitter shows only in its own mode; the scroll bar comes after it and so lies on top.
    if (mode === ChartMode.CHART_MODE_SPLITTER) this.splitter.draw(canvas, this.chart.isTouchInput);
    this.scrollBar.draw(canvas);
  }

  destroy(): void {
    this.handler.destroy();
    this.scrollBar.destroy();
  }
}
