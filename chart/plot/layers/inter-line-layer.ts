/*
 * Strokes two lines and, if asked to, fills the band between them. The paints are prepared once in
 * the constructor, and draw applies the fill before the outline, so that the lines lie on top of
 * the band.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import type { LayerOptions } from './base-box-layer';
import type { LayerDrawingContext } from './drawing-context';
import type { LineStyle } from './line-style';
import { PairLayer } from './pair-layer';
import { traceValues } from './trace-values';

export interface Fill {
  readonly color: string;
  /** From 0, which fills nothing, to 1. */
  readonly alpha: number;
}

/** Two lines with a band between them. */
export class InterLineLayer extends PairLayer {
  private readonly outline = new Paint();
  private readonly fill: Paint;

  constructor(options: LayerOptions, second: string, { color, width, dash }: LineStyle, fill: Fill) {
    super(options, second);
    Object.assign(this.outline, { strokeColor: color, lineWidth: width, dash });
    const { color: fillColor, alpha } = fill;
    this.fill = Object.assign(new Paint(), { style: PaintStyle.FILL, fillColor, alpha });
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    const [first, second] = [this.series(), this.second()];
    canvas.save();
    canvas.translate(0.5, 0.5);
    // With an alpha of 0 there is nothing to see, so the path is not even traced.
    if (this.fill.alpha > 0) {
      canvas.applyPaint(this.fill);
      canvas.beginPath();
      traceValues(canvas, context, first, 'leftwards');
      // Runs the other way than the first line, so that both together go round the band; two runs
      // in the same direction would cross it.
      traceValues(canvas, context, second, 'back');
      canvas.fill();
    }
    canvas.applyPaint(this.outline);
    // A new path keeps the ends of the band from being stroked.
    canvas.beginPath();
    traceValues(canvas, context, first, 'leftwards');
    traceValues(canvas, context, second, 'leftwards');
    canvas.stroke();
    canvas.restore();
  }
}
