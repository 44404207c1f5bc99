import { DrawUtils } from '../ground/draw/constants';
import { createCanvas, DrawingCanvas } from '../ground/draw/drawing-canvas';
import { chartSetting } from '../model/settings/chart-setting';
import { axisFontSize } from '../plot/axes/axis-font';
import { drawTimeScale } from '../plot/axes/time-scale';
import { drawStep } from './draw-step';
import type { PaneChart, XYChart } from './panes/xy-chart';

/** Whoever changes something says how much has to be drawn again, and the next frame draws it. */
export type Redraw = Pick<ChartPicture, 'invalidate' | 'requestRedraw' | 'requestFrame'>;

interface Scene extends PaneChart {
  readonly canvas: HTMLCanvasElement;
  /** None before the chart has bars. */
  readonly allPanes: readonly XYChart[];
  /** Moves what moves by itself; runs in each frame, before it is drawn. */
  readonly input: { advance(now: number): void };
  drawOverlays(canvas: DrawingCanvas): void;
}

/**
 * Draws the chart, once a frame at most. What moves with the pointer lies over the rest of the picture, which is kept,
 * so that a moving pointer costs one copy of an image. While the rest changes too, nothing is kept.
 */
export class ChartPicture {
  private readonly canvas: DrawingCanvas;
  private kept: { element: HTMLCanvasElement; canvas: DrawingCanvas } | null = null;
  private keptIsCurrent = false;
  private contentChanged = true;
  private overlaysChanged = false;
  private frame = 0;
  private destroyed = false;

  constructor(private readonly chart: Scene) {
    // each frame goes straight to the screen, which takes half of the work off the page's thread
    this.canvas = new DrawingCanvas(chart.canvas, { alpha: false, desynchronized: true });
    document.addEventListener('visibilitychange', this.onVisibilityChange);
  }

  /** All of the picture has to be drawn again. */
  invalidate(): void {
    this.contentChanged = true;
    this.requestRedraw();
  }

  /** What follows the pointer has to be drawn again. */
  requestRedraw(): void {
    this.overlaysChanged = true;
    this.requestFrame();
  }

  /** Something moves by itself. */
  requestFrame(): void {
    if (!this.frame && !this.destroyed) this.frame = requestAnimationFrame((now) => this.onFrame(now));
  }

  resize(width: number, height: number): void {
    this.canvas.setWidth(width);
    this.canvas.setHeight(height);
    this.release();
    this.contentChanged = true;
  }

  draw(): void {
    this.overlaysChanged = false;
    if (!this.chart.allPanes.length) return;
    if (this.contentChanged) {
      this.keptIsCurrent = false;
      this.drawContent(this.canvas);
    } else {
      this.canvas.beginShapes();
      this.canvas.getContext()?.drawImage(this.keep(), 0, 0);
    }
    this.contentChanged = false;
    drawStep(this.chart.environment.getLogger(), this.canvas, 'onDraw', () =>
      this.chart.drawOverlays(this.canvas),
    );
  }

  destroy(): void {
    this.destroyed = true;
    cancelAnimationFrame(this.frame);
    document.removeEventListener('visibilitychange', this.onVisibilityChange);
    this.release();
    this.canvas.setWidth(1);
    this.canvas.setHeight(1);
  }

  /** The screen may have lost the picture while the page was away. */
  private readonly onVisibilityChange = () => this.invalidate();

  private onFrame(now: number): void {
    this.frame = 0;
    this.chart.input.advance(now);
    if (this.overlaysChanged) this.draw();
  }

  private drawContent(canvas: DrawingCanvas): void {
    const { allPanes, environment, isMobileMode, settings, timeAxis } = this.chart;
    const { width, height } = this.chart.canvas;
    const { PRICE_AXIS_WIDTH, TIME_AXIS_HEIGHT } = DrawUtils;
    canvas.beginShapes();
    canvas.setFillColor(settings.getSettingColor(chartSetting.margin));
    canvas.fillRect(width - PRICE_AXIS_WIDTH, 0, PRICE_AXIS_WIDTH, height);
    canvas.fillRect(0, height - TIME_AXIS_HEIGHT, width, TIME_AXIS_HEIGHT);
    const logger = environment.getLogger();
    drawStep(logger, canvas, 'drawXAxis', () =>
      drawTimeScale(canvas, timeAxis, settings, axisFontSize(isMobileMode)),
    );
    allPanes.forEach((pane, i) =>
      drawStep(logger, canvas, 'onDraw', () => pane.drawContent(canvas, i === allPanes.length - 1)),
    );
    for (const { drawings } of allPanes) drawings?.draw(canvas);
  }

  private keep(): HTMLCanvasElement {
    if (!this.kept) {
      const element = createCanvas(this.chart.canvas.width, this.chart.canvas.height);
      this.kept = { element, canvas: new DrawingCanvas(element) };
    }
    if (!this.keptIsCurrent) this.drawContent(this.kept.canvas);
    this.keptIsCurrent = true;
    return this.kept.element;
  }

  /** Gives the memory of the kept picture back; some browsers wait long before they do. */
  private release(): void {
    if (this.kept) this.kept.element.width = this.kept.element.height = 1;
    this.kept = null;
    this.keptIsCurrent = false;
  }
}
