/*
 * Draws a series as a line and fills the area between it and the bottom of the plot with a
 * gradient. One path serves both: it is stroked first, then extended along the bottom and filled.
 * Style and colour are asked for at each drawing, so changes show the next time.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import { BaseBoxLayer, type LayerOptions } from './base-box-layer';
import type { LayerDrawingContext } from './drawing-context';
import type { LineStyle } from './line-style';

/** A line with a fill below it that fades towards the top. */
export class AreaLayer extends BaseBoxLayer {
  private readonly outline = new Paint();
  private readonly fill = Object.assign(new Paint(), { style: PaintStyle.FILL, alpha: 0.5 });

  constructor(
    options: LayerOptions,
    private readonly style: () => LineStyle,
    private readonly fillColor: () => string,
  ) {
    super(options);
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    const { color, width, dash } = this.style();
    Object.assign(this.outline, { strokeColor: color, lineWidth: width, dash });
    const series = this.series();
    const { bottom } = context.plotRect;
    let newestX = NaN;
    let oldestX = NaN;

    canvas.save();
    canvas.translate(0.5, 0.5);
    canvas.applyPaint(this.outline);
    canvas.beginPath();
    // Bars come from the newest to the oldest, right to left. Those without a value are skipped,
    // so the line runs straight across a gap.
    context.eachBar((bar, x) => {
      if (Number.isNaN(series[bar])) return;
      const y = Math.round(context.valueToY(series[bar]));
      if (Number.isNaN(newestX)) canvas.moveTo((newestX = x), y);
      else canvas.lineTo(x, y);
      oldestX = x;
    });
    // False for a single point, and also when both are still NaN because no bar had a value.
    if (oldestX < newestX) {
      // Has to happen before the path is closed, or the sides and the bottom would be outlined
      // too.
      canvas.stroke();
      canvas.lineTo(oldestX, bottom);
      canvas.lineTo(newestX, bottom);
      canvas.closePath();
      this.fill.gradient = canvas.createVerticalGradient(bottom);
      this.fill.gradient?.addColorStop(0, '#ffffff');
      this.fill.gradient?.addColorStop(1, this.fillColor());
      canvas.applyPaint(this.fill);
      canvas.fill();
    }
    canvas.restore();
  }

  protected isHit(_bar: number, leftBar: number, rightBar: number, x: number, y: number): boolean {
    return this.isBetween(leftBar, rightBar, x, y);
  }
}
