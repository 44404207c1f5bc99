/*
 * Paints candles in two passes, first those that fell and then the others, so that the colours are
 * set per pass and not per candle. In each pass the wicks come first and the bodies over them. The
 * caller's read function supplies the prices, which lets a layer show computed ones.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { LayerDrawingContext } from './drawing-context';

export interface Candle {
  open: number;
  high: number;
  low: number;
  close: number;
}

/** Fills in the candle of a bar, with NaN where it has no prices. */
export type ReadCandle = (bar: number, candle: Candle) => void;

export interface CandleColors {
  readonly up: string;
  readonly upBorder: string;
  readonly down: string;
  readonly downBorder: string;
}

/**
 * One object that read overwrites for each bar; its prices hold only until the next call.
 */
const candle: Candle = { open: 0, high: 0, low: 0, close: 0 };

/** Draws rectangles on whole pixels only: browsers fill them many times faster than they stroke paths. */
export function paintCandles(
  canvas: DrawingCanvas,
  context: LayerDrawingContext,
  read: ReadCandle,
  colors: CandleColors,
): void {
  const { bodyWidth, halfBodyWidth } = context;
  const rowOf = (value: number) => Math.round(context.valueToY(value));
  canvas.beginShapes();

  for (const down of [true, false]) {
    const eachCandle = (paint: (x: number) => void) =>
      context.eachBar((bar, x) => {
        read(bar, candle);
        // A candle that closes where it opened belongs to the second pass, with the colours for
        // up.
        if (candle.open > candle.close === down) paint(x);
      });

    canvas.setFillColor(down ? colors.downBorder : colors.upBorder);
    eachCandle((x) => {
      const top = rowOf(candle.high);
      canvas.fillRect(x, top, 1, Math.max(rowOf(candle.low) - top, 1));
    });
    // So narrow a body would add nothing to the wick.
    if (bodyWidth <= 1) continue;

    canvas.setFillColor(down ? colors.down : colors.up);
    canvas.setStrokeColor(down ? colors.downBorder : colors.upBorder);
    eachCandle((x) => {
      const left = x - halfBodyWidth;
      const top = down ? rowOf(candle.open) - 1 : rowOf(candle.close);
      const height = rowOf(down ? candle.close : candle.open) - top;
      // The fill stays inside the outline: with left at 10 and a bodyWidth of 6 it covers columns
      // 11 to 15, between edges at 10 and 16. A height of 1 or less leaves no row to fill.
      if (height > 1) canvas.fillRect(left + 1, top + 1, bodyWidth - 1, height - 1);
      canvas.strokeRect(left + 0.5, top + 0.5, bodyWidth, height);
    });
  }
}
