/*
 * Paints histograms whose bars reach from the row of zero to the row of their value. The
 * subclasses call beginShapes and then drawBars twice, with opposite tests, so that the fill
 * colour changes once per pass and not once per bar. BarLayer chooses by sign, BarTrendLayer by
 * comparison with the bar before.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { isOnSegment } from '../../ground/draw/geometry';
import { BaseBoxLayer, type LayerOptions } from './base-box-layer';
import type { LayerDrawingContext } from './drawing-context';

/** A histogram from zero. */
abstract class ZeroBasedLayer extends BaseBoxLayer {
  protected drawBars(
    canvas: DrawingCanvas,
    context: LayerDrawingContext,
    width: number,
    belongs: (value: number, bar: number) => boolean,
    color: string,
  ): void {
    const series = this.series();
    const zero = Math.round(context.valueToY(0));
    canvas.setFillColor(color);
    context.eachBar((bar, x) => {
      if (!belongs(series[bar], bar)) return;
      const y = Math.round(context.valueToY(series[bar]));
      // The upper row is the smaller number. With zero at row 100, a value at row 80 gives a top
      // of 80 and one at row 120 a top of 100, both 20 high; a value on the row of zero has no
      // height.
      canvas.fillRect(x - (width - 1) / 2, Math.min(y, zero), width, Math.abs(zero - y));
    });
  }

  /**
   * Tests the centre line of the bar, whatever width it is drawn with.
   */
  protected isHit(bar: number, _leftBar: number, _rightBar: number, x: number, y: number): boolean {
    const column = this.barX(bar);
    return isOnSegment(x, y, column, this.valueY(0), column, this.valueY(this.series()[bar]));
  }
}

/** Negative values have a colour of their own. */
export class BarLayer extends ZeroBasedLayer {
  constructor(
    options: LayerOptions,
    private readonly negativeColor: string,
    private readonly positiveColor: string,
  ) {
    super(options);
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    canvas.beginShapes();
    // NaN fails this test and the next one, so such a bar is not drawn.
    this.drawBars(canvas, context, 1, (value) => value < 0, this.negativeColor);
    this.drawBars(canvas, context, 1, (value) => value >= 0, this.positiveColor);
  }
}

/** Values above the one before have a colour of their own. */
export class BarTrendLayer extends ZeroBasedLayer {
  constructor(
    options: Omit<LayerOptions, 'series'>,
    private readonly width: number,
    private readonly risingColor: string,
    private readonly fallingColor: string,
  ) {
    super({ ...options, series: 'indData' });
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    const series = this.series();
    // The first bar is compared with 0, and an equal value does not rise: 3, 5, 5 gives rising,
    // rising, falling.
    const rises = (value: number, bar: number) => value > (bar === 0 ? 0 : series[bar - 1]);
    canvas.beginShapes();
    this.drawBars(canvas, context, this.width, rises, this.risingColor);
    this.drawBars(canvas, context, this.width, (value, bar) => !rises(value, bar), this.fallingColor);
  }
}
