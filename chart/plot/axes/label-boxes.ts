/*
 * Draws the boxes that mark a price on the price axis and a bar's time on the time axis. Both take
 * their measures from the axis font, and in mobile mode both get a triangle that points at the
 * plot. They share one paint, which is set and applied before text is measured or written, since
 * the measured width depends on the font. The colours in force on the canvas carry over from step
 * to step, so the order of the calls matters.
 */
import { DrawUtils, px } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import { FullDateTimeFormatter, FullDateTimeWithSecFormatter } from '../../ground/format/dates';
import type { PriceAxis } from '../../model/axes/price-axis';
import type { TimeAxis } from '../../model/axes/time-axis';
import { axisFontSize } from './axis-font';

const paint = Object.assign(new Paint(), { style: PaintStyle.FILL });

/** A pane with boxes on its price axis. */
export interface PriceBoxPane {
  readonly priceAxis: PriceAxis;
  readonly isMobileMode: boolean;
  formatValue(value: number): string;
}

export interface BoxColors {
  readonly box: string;
  readonly text: string;
}

export interface PriceBox extends BoxColors {
  /** Only an outline in the box's colour, which the text then has too. */
  readonly outlined?: boolean;
  readonly centred?: boolean;
  /** The price at the row without it. */
  readonly price?: number;
  /** Stands in a square of its own left of the box. */
  readonly icon?: HTMLImageElement | null;
}

export function priceLabelHeight(isMobileMode: boolean): number {
  // Half the font size is cut to a whole number, as in the box's top edge, so sizes 12 and 13 give
  // the same height. Change both places together.
  return 2 * Math.trunc(axisFontSize(isMobileMode) / 2) + 2 * DrawUtils.PRICE_LABEL_INSET + 1;
}

/** A price in a box on the pane's price axis, level with the row. */
export function drawPriceLabel(
  canvas: DrawingCanvas,
  pane: PriceBoxPane,
  row: number,
  label: PriceBox,
): void {
  const { priceAxis: axis, isMobileMode } = pane;
  const { AXIS_LABEL_OFFSET, PRICE_LABEL_INSET, PRICE_LABEL_TEXT_SHIFT, LEGEND_INSET } = DrawUtils;
  // A given price wins even if it is 0. Reading it back from the row would give only the value at
  // that pixel.
  const text = pane.formatValue(label.price ?? axis.yToValue(row));
  const halfFont = Math.trunc(axisFontSize(isMobileMode) / 2);
  const left = axis.rect.left + AXIS_LABEL_OFFSET;
  const top = row - halfFont - PRICE_LABEL_INSET - 1;
  const { width } = axis.rect;
  const height = priceLabelHeight(isMobileMode);

  const finish = () => (label.outlined ? canvas.fillAndStroke() : canvas.fill());
  canvas.beginShapes();
  // An outlined box is filled as well, with the label's text colour, so that the lines of the axis
  // don't show through it.
  canvas.setFillColor(label.outlined ? label.text : label.box);
  canvas.setStrokeColor(label.box);
  canvas.beginPath();
  canvas.rectPath(left, top, width, height);
  finish();
  if (isMobileMode) {
    const size = px(3);
    const middle = top + Math.trunc(height / 2) + Math.trunc(size / 2) + LEGEND_INSET - size;
    // The tip points left, out of the box towards the plot. The triangle is a new path, so the box
    // isn't filled a second time.
    traceTriangle(canvas, [left, middle + size], [left - size, middle], [left, middle - size]);
    finish();
  }
  if (label.icon) {
    canvas.fillRect(axis.rect.left - height, top, height, height);
    // The square is as wide as the box is high. In one of 20 an icon of 12 has 4 on each side; its
    // width serves for both directions, so icons have to be square.
    const inset = (height - label.icon.width) / 2;
    canvas.drawImage(label.icon, axis.rect.left - height + inset, top + inset, paint);
  }

  writeWith(canvas, axisFontSize(isMobileMode), label.outlined ? label.box : label.text);
  // In a box 60 wide, centred text of 40 starts 10 from the left. Text that isn't centred, or is
  // too wide for that, starts at 1, and the limit of `width - 2` leaves a pixel at the other end.
  const room = label.centred ? Math.trunc(width / 2) - Math.trunc(canvas.measureText(text) / 2) : 0;
  canvas.fillText(text, left + Math.max(room, 1), row + halfFont - PRICE_LABEL_TEXT_SHIFT, width - 2);
}

/** The time of a bar in a box on the time axis, below the column as far as the canvas has room. */
export function drawTimeLabel(
  canvas: DrawingCanvas,
  { timeAxis, isMobileMode }: { readonly timeAxis: TimeAxis; readonly isMobileMode: boolean },
  bar: number,
  column: number,
  { box, text: textColor }: BoxColors,
): void {
  const format = timeAxis.period < 0 ? FullDateTimeWithSecFormatter : FullDateTimeFormatter;
  // Bar times are in seconds, the formatter takes milliseconds.
  const text = format.format(timeAxis.getBarTime(bar) * 1000);
  const fontSize = axisFontSize(isMobileMode);
  const evenSize = 2 * Math.trunc(fontSize / 2);
  // Besides the font for measuring, this sets the fill colour for the triangle and the box below.
  writeWith(canvas, fontSize, box);
  const width = Math.round(canvas.measureText(text));
  const centred = Math.trunc(column) - Math.trunc(width / 2);
  // Keeps the box with its margin of 2 on the canvas. With text 100 wide on a canvas of 800,
  // column 790 would start it at 740, but it gets 698, and the box ends exactly at 800. The left
  // limit is applied last, so the text's beginning stays visible if there is too little room.
  const left = Math.max(Math.min(centred, canvas.width - width - 2), 2);
  const top = timeAxis.rect.top + DrawUtils.AXIS_LABEL_OFFSET;
  if (isMobileMode) {
    const size = px(5);
    // The tip stays at the column even where the box had to move aside.
    traceTriangle(canvas, [column, top - size], [column + size, top], [column - size, top]);
    canvas.fill();
  }
  canvas.fillRect(left - 2, top, width + 4, evenSize + 5);
  // Only the colour changes here; the font is still the one that was measured.
  canvas.setFillColor(textColor);
  canvas.fillText(text, left, top + evenSize);
}

function writeWith(canvas: DrawingCanvas, fontSize: number, color: string): void {
  Object.assign(paint, { fillColor: color, fontSize });
  canvas.applyPaint(paint);
}

function traceTriangle(canvas: DrawingCanvas, ...corners: [x: number, y: number][]): void {
  canvas.beginPath();
  // In an empty path the first `lineTo` of a canvas just sets the starting point, so no `moveTo`
  // is needed.
  for (const corner of corners) canvas.lineTo(...corner);
  canvas.closePath();
}
