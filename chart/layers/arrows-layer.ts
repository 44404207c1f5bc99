/*
 * Draws arrowheads at the bars where the two series have a value, upward ones from the first
 * series and downward ones from the second. The same distances serve for drawing, for hit tests
 * and for widening the value range, so a change to them reaches all three. The range is widened by
 * the height of an arrow at both ends, which keeps the outermost arrows in view.
 */
import { px } from '../draw/constants';
import type { DrawingCanvas } from '../draw/drawing-canvas';
import { containsPoint } from '../draw/geometry';
import { Paint, PaintStyle } from '../draw/paint';
import type { LayerOptions } from './base-box-layer';
import type { LayerDrawingContext } from './drawing-context';
import { PairLayer } from './pair-layer';

/** An arrowhead is 8 CSS pixels wide and stands from 2 to 10 pixels off its value. */
const [HALF_WIDTH, NEAR, NOTCH, FAR] = [4, 2, 5, 10];

/**
 * Shared by all layers of this kind, so `draw` sets the colour each time before applying it.
 */
const paint = Object.assign(new Paint(), { style: PaintStyle.FILL_AND_STROKE });

/** Arrowheads above the values of the first series and below those of the second. */
export class ArrowsLayer extends PairLayer {
  constructor(
    options: LayerOptions,
    second: string,
    private readonly upColor: string,
    private readonly downColor: string,
  ) {
    super(options, second);
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    canvas.save();
    // Arrows are placed at whole pixels; the half pixel puts their outlines on pixel centres,
    // where thin straight lines come out sharp.
    canvas.translate(0.5, 0.5);
    for (const up of [true, false]) {
      const series = up ? this.series() : this.second();
      paint.setColor(up ? this.upColor : this.downColor);
      canvas.applyPaint(paint);
      canvas.beginPath();
      context.eachBar((bar, x) => {
        // The last bar of the context gets no arrow, and neither does a bar without a value.
        if (bar === context.lastBar || Number.isNaN(series[bar])) return;
        traceArrow(canvas, Math.trunc(x), Math.trunc(context.valueToY(series[bar])), up ? -1 : 1);
      });
      // All arrows of one direction form a single path, painted once in their colour.
      canvas.fillAndStroke();
    }
    canvas.restore();
  }

  /** The arrows need room too. */
  override minValue(first: number, count: number): number {
    const least = super.minValue(first, count);
    const row = this.valueY(least);
    // Rows grow downwards, so adding to the row gives a lower value. When the row isn't above 0,
    // which includes NaN, the plain minimum stands.
    return row > 0 ? this.pane.priceAxis.yToValue(row + px(FAR)) : least;
  }

  override maxValue(first: number, count: number): number {
    const most = super.maxValue(first, count);
    const row = this.valueY(most);
    // Takes the value one arrow height below the maximum and mirrors it upwards: with a maximum of
    // 1.5 and 1.4 found below, the result is 2 * 1.5 - 1.4 = 1.6.
    return row > 0 ? 2 * most - this.pane.priceAxis.yToValue(row + px(FAR)) : most;
  }

  protected override isHit(_bar: number, leftBar: number, rightBar: number, x: number, y: number): boolean {
    // The mouse may be nearer to either neighbour, so the arrows of both bars are tried, each as a
    // plain box around the arrowhead.
    return [leftBar, rightBar].some((bar) => {
      const [left, right] = [this.barX(bar) - px(HALF_WIDTH), this.barX(bar) + px(HALF_WIDTH)];
      const above = this.valueY(this.series()[bar]);
      const below = this.valueY(this.second()[bar]);
      return (
        containsPoint(x, y, left, above - px(FAR), right, above - px(NEAR)) ||
        containsPoint(x, y, left, below + px(NEAR), right, below + px(FAR))
      );
    });
  }

  protected override legendText(up: string, down: string): string {
    // A side without text still gets its place, so "1.2" and an empty text give "1.2 / --".
    return `${up || '--'} / ${down || '--'}`;
  }
}

/**
 * Runs from the tip over one corner and the notch to the other corner. With `away` -1, a value at
 * row 100 and one device pixel per CSS pixel, the tip is at 90, the corners at 98 and the notch at
 * 95.
 */
function traceArrow(canvas: DrawingCanvas, x: number, y: number, away: 1 | -1): void {
  canvas.moveTo(x, y + away * px(FAR));
  canvas.lineTo(x + px(HALF_WIDTH), y + away * px(NEAR));
  canvas.lineTo(x, y + away * px(NOTCH));
  canvas.lineTo(x - px(HALF_WIDTH), y + away * px(NEAR));
  canvas.closePath();
}
