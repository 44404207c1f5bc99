/*
 * Paints arrowheads that point away from two series and finds them under the pointer. draw makes
 * one pass per direction; traceArrow adds the bars' shapes to a single path, which is painted at
 * once. minValue and maxValue widen the range by room, which makes space for arrows at the
 * extremes. isHit tests boxes with the same offsets that traceArrow uses.
 */
import { px } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { containsPoint } from '../../ground/draw/geometry';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import type { LayerOptions } from './base-box-layer';
import type { LayerDrawingContext } from './drawing-context';
import { PairLayer } from './pair-layer';

/** An arrowhead is 8 CSS pixels wide and stands from 2 to 10 pixels off its value. */
const [HALF_WIDTH, NEAR, NOTCH, FAR] = [4, 2, 5, 10];

/**
 * Shared by the layer's instances, so draw sets the colour before each applyPaint.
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
    canvas.translate(0.5, 0.5);
    for (const up of [true, false]) {
      const series = up ? this.series() : this.second();
      paint.setColor(up ? this.upColor : this.downColor);
      canvas.applyPaint(paint);
      canvas.beginPath();
      context.eachBar((bar, x) => {
        // NaN stands for a bar without an arrow; the newest bar in view gets none either.
        if (bar === context.lastBar || Number.isNaN(series[bar])) return;
        traceArrow(canvas, Math.trunc(x), Math.trunc(context.valueToY(series[bar])), up ? -1 : 1);
      });
      canvas.fillAndStroke();
    }
    canvas.restore();
  }

  override minValue(first: number, count: number): number {
    return super.minValue(first, count) - this.room(first, count);
  }

  override maxValue(first: number, count: number): number {
    return super.maxValue(first, count) + this.room(first, count);
  }

  /** What an arrow takes beyond the highest and the lowest value. */
  private room(first: number, count: number): number {
    // The range comes from super, because this.minValue and this.maxValue call room themselves and
    // would recurse without end. With a range of 50, a height of 400 and px(FAR) at 10, the room
    // is 50 * 10 / 400 = 1.25. A height of 0 gives 0 instead of a division by zero.
    const { height } = this.pane.priceAxis.rect;
    const range = super.maxValue(first, count) - super.minValue(first, count);
    return height > 0 ? (range * px(FAR)) / height : 0;
  }

  protected override isHit(_bar: number, leftBar: number, rightBar: number, x: number, y: number): boolean {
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
    return `${up || '--'} / ${down || '--'}`;
  }
}

/**
 * Rows grow downwards, so -1 points up: with px(n) equal to n and a value at row 100, the tip is
 * at 90, the notch at 95 and the wings at 98.
 */
function traceArrow(canvas: DrawingCanvas, x: number, y: number, away: 1 | -1): void {
  canvas.moveTo(x, y + away * px(FAR));
  canvas.lineTo(x + px(HALF_WIDTH), y + away * px(NEAR));
  canvas.lineTo(x, y + away * px(NOTCH));
  canvas.lineTo(x - px(HALF_WIDTH), y + away * px(NEAR));
  canvas.closePath();
}
