/*
 * Fills the area between two lines in two colours and strokes the lines over it. fillBetween runs
 * twice with the lines swapped, and clipping leaves each run just the stretches where its upper
 * line really is the higher one, so no crossing has to be computed. draw fills first, as the areas
 * would otherwise cover the lines.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import type { Series } from '../../model/data/array-math';
import type { LayerOptions } from './base-box-layer';
import type { LayerDrawingContext } from './drawing-context';
import type { LineStyle } from './line-style';
import { PairLayer } from './pair-layer';
import { traceValues } from './trace-values';

/** A line, and the colour of the area where it is the upper one. */
export interface OverlappingLine extends LineStyle {
  readonly fill: string;
}

/**
 * Both paints are shared by the layer's instances, so they are set anew right before they are
 * applied.
 */
const paint = new Paint();
const areaPaint = Object.assign(new Paint(), { style: PaintStyle.FILL });

/** Two lines that cross; the area between them has the colour of the upper one. */
export class InterLineOverlappingColorLayer extends PairLayer {
  constructor(
    options: LayerOptions,
    second: string,
    private readonly firstLine: OverlappingLine,
    private readonly secondLine: OverlappingLine,
  ) {
    super(options, second);
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    const [first, second] = [this.series(), this.second()];
    canvas.save();
    canvas.translate(0.5, 0.5);
    // Take a plot from row 0 to 100, the first line at row 40 and the second at 60. The clip keeps
    // rows 0 to 60 and the fill covers 40 to 100, which leaves 40 to 60. In the swapped call
    // below, 0 to 40 and 60 to 100 share nothing.
    this.fillBetween(canvas, context, first, second, this.firstLine.fill);
    this.fillBetween(canvas, context, second, first, this.secondLine.fill);
    this.strokeLine(canvas, context, first, this.firstLine);
    this.strokeLine(canvas, context, second, this.secondLine);
    canvas.restore();
  }

  /** A point between the lines is a hit too. */
  protected override isHit(bar: number, leftBar: number, rightBar: number, x: number, y: number): boolean {
    if (super.isHit(bar, leftBar, rightBar, x, y)) return true;
    // The rows of both lines at both bars give one range, so the test is a box and not the exact
    // area between the lines.
    const rows = [this.series(), this.second()].flatMap((series) => [
      this.valueY(series[leftBar]),
      this.valueY(series[rightBar]),
    ]);
    return y >= Math.min(...rows) && y <= Math.max(...rows);
  }

  protected override legendText(first: string, second: string): string {
    const values = super.legendText(first, second);
    // An empty text stays empty instead of becoming a pair of brackets.
    return values && `(${values})`;
  }

  /** What lies below the upper line and above the lower one. */
  private fillBetween(
    canvas: DrawingCanvas,
    context: LayerDrawingContext,
    upper: Series,
    lower: Series,
    color: string,
  ): void {
    const { top, bottom } = context.plotRect;
    // The restore at the end removes the clip, which would otherwise also confine the second fill
    // and the lines.
    canvas.save();
    this.traceArea(canvas, context, lower, top);
    canvas.clip();
    this.traceArea(canvas, context, upper, bottom);
    areaPaint.fillColor = color;
    canvas.applyPaint(areaPaint);
    canvas.fill();
    canvas.restore();
  }

  /** From the line to an edge of the plot. */
  private traceArea(canvas: DrawingCanvas, context: LayerDrawingContext, series: Series, edge: number): void {
    canvas.beginPath();
    const { from, to } = traceValues(canvas, context, series, 'leftwards');
    // The trace ends at to, so the edge is reached there first and followed back to from; the
    // other order would make the outline cross itself.
    canvas.lineTo(to, edge);
    canvas.lineTo(from, edge);
    canvas.closePath();
  }

  private strokeLine(
    canvas: DrawingCanvas,
    context: LayerDrawingContext,
    series: Series,
    { color, width, dash }: LineStyle,
  ): void {
    // Colour, width and dash are all replaced, so nothing of the line stroked before remains.
    Object.assign(paint, { strokeColor: color, lineWidth: width, dash });
    canvas.applyPaint(paint);
    canvas.beginPath();
    traceValues(canvas, context, series, 'leftwards');
    canvas.stroke();
  }
}
