/*
 * Paints price bars as filled rectangles, one for the stem and two for the ticks, and finds them
 * under the pointer. The prices come from the series that HLOCLayer holds, and the colour and
 * width are looked up in the settings at each draw. draw and isHit share tickLengths and the same
 * rounding, so that a hit matches what is on screen.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { isOnSegment } from '../../ground/draw/geometry';
import type { LayerDrawingContext } from './drawing-context';
import { HLOCLayer, type HLOCLayerOptions } from './hloc-layer';

/** A line from the lowest to the highest price, with ticks where the bar opened and closed. */
export class BarHLOCLayer extends HLOCLayer {
  private readonly color: string;
  private readonly width: string;

  /** `style` is the path of the colour and the width. */
  constructor(options: HLOCLayerOptions, style: string) {
    super(options);
    this.color = `${style}.i1`;
    this.width = `${style}.j1`;
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    const { settings } = this.pane;
    const width = settings.getSettingInt(this.width);
    const { left, right } = this.tickLengths();
    // Centres the thickness on the column or row: a width of 3 gives 1, so the stem covers x - 1
    // to x + 1.
    const aside = (width - 1) / 2;
    const rowOf = (value: number) => Math.round(context.valueToY(value));

    canvas.beginShapes();
    canvas.setFillColor(settings.getSettingColor(this.color));
    context.eachBar((bar, x) => {
      const top = rowOf(this.highs[bar]);
      // A bar whose highest and lowest price share a row still gets one pixel.
      canvas.fillRect(x - aside, top, width, Math.max(rowOf(this.lows[bar]) - top, 1));
      // Without a body there are no ticks; the opening one would otherwise still be 0 + 1 pixels
      // long.
      if (right === 0) return;
      canvas.fillRect(x - left, rowOf(this.opens[bar]) - aside, left + 1, width);
      canvas.fillRect(x, rowOf(this.closes[bar]) - aside, right, width);
    });
  }

  protected isHit(bar: number, _leftBar: number, _rightBar: number, x: number, y: number): boolean {
    const column = this.barX(bar);
    const { left, right } = this.tickLengths();
    const rowOf = (value: number) => Math.round(this.valueY(value));
    const [open, close] = [rowOf(this.opens[bar]), rowOf(this.closes[bar])];
    return (
      isOnSegment(x, y, column, rowOf(this.highs[bar]), column, rowOf(this.lows[bar])) ||
      isOnSegment(x, y, column - left, open, column, open) ||
      isOnSegment(x, y, column, close, column + right, close)
    );
  }

  /**
   * Both ticks include the stem's own column. With a body of 6 and a half of 3, left is 3 and
   * right is 4: the opening tick covers x - 3 to x, the closing one x to x + 3.
   */
  private tickLengths(): { left: number; right: number } {
    const { body, half } = this.pane.timeAxis.segmentWidth;
    return { left: Math.min(half, body), right: Math.min(half + 1, body) };
  }
}
