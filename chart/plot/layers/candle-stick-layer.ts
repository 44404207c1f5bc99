/*
 * Connects price series to the candle painter and answers whether the pointer is on a candle. draw
 * and isHit both get their prices through readBar, so a subclass that overrides it changes the
 * picture and the hit area together. Colours are kept as settings paths and resolved at each draw,
 * which lets a changed setting show in the next frame.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { containsPoint, isOnSegment } from '../../ground/draw/geometry';
import { paintCandles, type Candle } from './candle-painter';
import type { LayerDrawingContext } from './drawing-context';
import { HLOCLayer, type HLOCLayerOptions } from './hloc-layer';

export class CandleStickLayer extends HLOCLayer {
  private readonly colors: Record<'up' | 'upBorder' | 'down' | 'downBorder', string>;
  /**
   * Reused by isHit, so that a hit test creates no candle of its own.
   */
  private readonly touched: Candle = { open: 0, high: 0, low: 0, close: 0 };

  /** `style` is the path of the candles' colours. */
  constructor(options: HLOCLayerOptions, style: string) {
    super(options);
    this.colors = {
      up: `${style}.l1`,
      upBorder: `${style}.m1`,
      down: `${style}.n1`,
      downBorder: `${style}.o1`,
    };
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    const { settings } = this.pane;
    const { up, upBorder, down, downBorder } = this.colors;
    // The arrow function keeps this bound, so that an overriding readBar is the one called.
    paintCandles(canvas, context, (bar, candle) => this.readBar(bar, candle), {
      up: settings.getSettingColor(up),
      upBorder: settings.getSettingColor(upBorder),
      down: settings.getSettingColor(down),
      downBorder: settings.getSettingColor(downBorder),
    });
  }

  protected isHit(bar: number, _leftBar: number, _rightBar: number, x: number, y: number): boolean {
    this.readBar(bar, this.touched);
    const { open, high, low, close } = this.touched;
    const { body, half } = this.pane.timeAxis.segmentWidth;
    const column = this.barX(bar);
    const rowOf = (value: number) => Math.round(this.valueY(value));
    const [openRow, closeRow] = [rowOf(open), rowOf(close)];
    const left = column - half;
    // Either the wick or the body counts. The rows are sorted because the close is above the open
    // in a rising candle: an open at row 60 and a close at row 40 give a box from 40 to 60.
    return (
      isOnSegment(x, y, column, rowOf(high), column, rowOf(low)) ||
      containsPoint(x, y, left, Math.min(openRow, closeRow), left + body, Math.max(openRow, closeRow))
    );
  }
}
