import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { ChartMode } from '../../ground/enums';
import type { Scrolling } from '../scrolling/scrolling';
import { InputHandler } from './input-handler';
import { FinanceChartInputListener, type ListenerChart } from './input-listener';
import { SplitterLayer, type SplitterChart } from './splitter-layer';
import { Zoom } from './zoom';

interface InputChart extends ListenerChart, SplitterChart {
  readonly element: HTMLElement;
}

/** The listening side of a chart: what pointers and keys move, and the signs that tell of it. */
export class ChartInput {
  readonly zoom: Zoom;
  private readonly splitter: SplitterLayer;
  private readonly listener: FinanceChartInputListener;
  private readonly handler: InputHandler;

  constructor(
    private readonly chart: InputChart,
    private readonly scrolling: Scrolling,
  ) {
    this.zoom = new Zoom(chart, scrolling.range);
    this.splitter = new SplitterLayer(chart);
    this.listener = new FinanceChartInputListener(chart, scrolling, this.zoom, this.splitter);
    this.handler = new InputHandler(chart, this.listener, scrolling.scroller);
  }

  /** The last press was a finger's. */
  get isTouchInput(): boolean {
    return this.listener.isTouchInput;
  }

  /** Moves what moves by itself; runs in each frame, before it is drawn. */
  advance(now: number): void {
    const { scroller } = this.scrolling;
    const { isGliding } = scroller;
    scroller.advance(now);
    if (isGliding && !scroller.isGliding) this.listener.onGlideEnd();
  }

  /** The drawing tools came late. */
  catchUpDrawing(): void {
    this.listener.drawing.catchUp();
  }

  letGoOfDrawings(): void {
    this.listener.drawing.forget();
    this.listener.hover.leaveDrawing();
  }

  draw(canvas: DrawingCanvas): void {
    const { scrollBar, store } = this.scrolling;
    if (this.chart.mode === ChartMode.CHART_MODE_SPLITTER) this.splitter.draw(canvas, this.isTouchInput);
    if (store) scrollBar.draw(canvas, store.lastBarIndex + 1);
  }

  destroy(): void {
    this.handler.destroy();
    this.scrolling.scrollBar.destroy();
  }
}
