/*
 * Paints a small square at the value of each bar in view and finds it under the pointer. draw
 * makes one pass per colour, and isHit rebuilds the same square from the pane's axes.
 */
import { px } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { containsPoint } from '../../ground/draw/geometry';
import type { Series } from '../../model/data/array-math';
import { BaseBoxLayer, type LayerOptions } from './base-box-layer';
import type { LayerDrawingContext } from './drawing-context';

/** CSS pixels. */
const SIZE = 3;

/** A dot for each value; its colour tells whether the bar closed above it. */
export class DOTLayer extends BaseBoxLayer {
  /**
   * closes is indexed by the same bars as the layer's own series.
   */
  constructor(
    options: LayerOptions,
    private readonly closes: Series,
    private readonly belowColor: string,
    private readonly otherColor: string,
  ) {
    super(options);
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    const values = this.series();
    const { closes } = this;
    const size = px(SIZE);
    // Centres the square: a size of 3 gives 1, so it covers x - 1 to x + 1.
    const aside = Math.floor(size / 2);
    canvas.beginShapes();
    for (const below of [true, false]) {
      canvas.setFillColor(below ? this.belowColor : this.otherColor);
      context.eachBar((bar, x) => {
        // Skips the bars of the other pass; a close equal to the value counts as not above it and
        // takes otherColor.
        if (closes[bar] > values[bar] !== below) return;
        canvas.fillRect(x - aside, Math.trunc(context.valueToY(values[bar])) - aside, size, size);
      });
    }
  }

  protected isHit(bar: number, _leftBar: number, _rightBar: number, x: number, y: number): boolean {
    // Size, offset and truncation have to stay the same as in draw, or the pointer would miss the
    // dot's edges.
    const size = px(SIZE);
    const left = this.barX(bar) - Math.floor(size / 2);
    const top = Math.trunc(this.valueY(this.series()[bar])) - Math.floor(size / 2);
    return containsPoint(x, y, left, top, left + size, top + size);
  }
}
