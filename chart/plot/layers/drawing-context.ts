import { Rect } from '../../ground/draw/geometry';
import type { PriceAxis } from '../../model/axes/price-axis';

/** What a pane's layers need to know of the frame that is being drawn. */
export class LayerDrawingContext {
  readonly plotRect = new Rect();
  firstBar = 0;
  /** Never beyond the data's last placeholder. */
  lastBar = 0;
  /** The column of the last bar. */
  lastX = 0;
  barStep = 1;
  bodyWidth = 0;
  halfBodyWidth = 0;
  /** The value at the top of the axis, and where that is. */
  topValue = 0;
  topY = 0;
  pixelsPerValue = 0;

  /** Each layer is drawn against its own side of the axis. */
  setScale(axis: PriceAxis, side: number): void {
    this.topValue = axis.scaleMax(side);
    this.topY = axis.rect.top;
    this.pixelsPerValue = axis.pixelsPerUnit(side);
  }

  /** Visits the bars in view, from the newest leftwards. */
  eachBar(visit: (bar: number, x: number) => void): void {
    for (let bar = this.lastBar, x = this.lastX; bar >= this.firstBar; bar--, x -= this.barStep)
      visit(bar, x);
  }

  valueToY(value: number): number {
    return this.topY + (this.topValue - value) * this.pixelsPerValue;
  }
}
