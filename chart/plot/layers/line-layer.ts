/*
 * Draws one series as a single stroked path and tells whether the pointer is on it. `draw` asks
 * for the style afresh each time, so a changed setting shows on the next draw without a new layer.
 * The path runs from right to left, and both it and the hit test reach past missing values to the
 * nearest ones that exist.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Paint } from '../../ground/draw/paint';
import { nextValidIndex, previousValidIndex } from '../../model/data/array-math';
import { BaseBoxLayer, type LayerOptions } from './base-box-layer';
import type { LayerDrawingContext } from './drawing-context';
import type { LineStyle } from './line-style';

/** A line through the values of a series. Bars without a value are bridged, those out of view too. */
export class LineLayer extends BaseBoxLayer {
  private readonly paint = new Paint();

  constructor(
    options: LayerOptions,
    private readonly style: () => LineStyle,
  ) {
    super(options);
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    const { color, width, dash } = this.style();
    Object.assign(this.paint, { strokeColor: color, lineWidth: width, dash });
    canvas.save();
    canvas.applyPaint(this.paint);
    canvas.translate(width / 2, width / 2);
    canvas.beginPath();
    this.tracePath(canvas, context);
    canvas.stroke();
    canvas.restore();
  }

  protected isHit(_bar: number, leftBar: number, rightBar: number, x: number, y: number): boolean {
    const series = this.series();
    // The pointer may stand in a gap; the segment to test then spans the gap, as the drawn one
    // does.
    const valued = (bar: number, neighbour: typeof nextValidIndex) =>
      Number.isNaN(series[bar]) ? neighbour(series, bar) : bar;
    return this.isBetween(valued(leftBar, previousValidIndex), valued(rightBar, nextValidIndex), x, y);
  }

  private tracePath(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    const series = this.series();
    const { firstBar, lastBar, lastX, barStep } = context;
    const yOf = (bar: number) => Math.round(context.valueToY(series[bar]));
    // When the leftmost bar in view has no value, the path goes on to the valued bar before it, so
    // that the line does not begin in the middle of the plot.
    const first = Number.isNaN(series[firstBar]) ? previousValidIndex(series, firstBar) : firstBar;

    let started = !Number.isNaN(series[lastBar]);
    if (started) canvas.moveTo(lastX, yOf(lastBar));
    for (let bar = lastBar - 1; bar >= Math.max(first, 0); bar--) {
      if (Number.isNaN(series[bar])) continue;
      const x = lastX - (lastBar - bar) * barStep;
      const y = yOf(bar);
      if (!started) {
        // With `lastBar` 10 and values at bars 8 (y 100) and 12 (y 140), the path starts at
        // `lastX` with y 100 + 40 * 2 / 4 = 120.
        const next = nextValidIndex(series, lastBar);
        // the way to a value right of the plot leaves it at the last bar in view
        if (next > 0) canvas.moveTo(lastX, y + ((yOf(next) - y) * (lastBar - bar)) / (next - bar));
        else canvas.moveTo(x, y);
        started = true;
      }
      canvas.lineTo(x - 0.5, y);
    }
  }
}
