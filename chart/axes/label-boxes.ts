/*
 * Draws the boxed labels that mark a price on a pane's price axis and a time on the chart's time
 * axis. Both functions place the box from the DrawUtils sizes, paint it with plain fills, then
 * write the text over it. They share one module-wide paint, which writeWith recolours and resizes
 * before it applies it, so a fill colour has to be set again after each use of that paint.
 */
import { DrawUtils, px } from '../draw/constants';
import type { DrawingCanvas } from '../draw/drawing-canvas';
import { Paint, PaintStyle } from '../draw/paint';
import { FullDateTimeFormatter, FullDateTimeWithSecFormatter } from '../format/dates';
import type { XYChart } from '../panes/xy-chart';
import type { FinanceChart } from '../view/finance-chart';
import { axisFontSize } from './axis-font';

const paint = Object.assign(new Paint(), { style: PaintStyle.FILL });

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

/**
 * The halved font size is truncated first, so the height is odd for a whole inset: 10 gives 2 * 5
 * + 2 * 2 + 1 = 15, and 15 gives 19.
 */
export function priceLabelHeight(chart: FinanceChart): number {
  return 2 * Math.trunc(axisFontSize(chart) / 2) + 2 * DrawUtils.PRICE_LABEL_INSET + 1;
}

/** A price in a box on the pane's price axis, level with the row. */
export function drawPriceLabel(canvas: DrawingCanvas, pane: XYChart, row: number, label: PriceBox): void {
  const { priceAxis: axis, chart } = pane;
  const { AXIS_LABEL_OFFSET, PRICE_LABEL_INSET, PRICE_LABEL_TEXT_SHIFT, LEGEND_INSET } = DrawUtils;
  const text = pane.formatValue(label.price ?? axis.yToValue(row));
  const halfFont = Math.trunc(axisFontSize(chart) / 2);
  const left = axis.rect.left + AXIS_LABEL_OFFSET;
  const top = row - halfFont - PRICE_LABEL_INSET - 1;
  const { width } = axis.rect;
  const height = priceLabelHeight(chart);

  const finish = () => (label.outlined ? canvas.fillAndStroke() : canvas.fill());
  canvas.beginShapes();
  // An outlined label swaps its colours: the text colour fills the box, and the box colour draws
  // the edge and later the text.
  canvas.setFillColor(label.outlined ? label.text : label.box);
  canvas.setStrokeColor(label.box);
  canvas.beginPath();
  canvas.rectPath(left, top, width, height);
  finish();
  if (chart.isMobileMode) {
    const size = px(3);
    const middle = top + Math.trunc(height / 2) + Math.trunc(size / 2) + LEGEND_INSET - size;
    traceTriangle(canvas, [left, middle + size], [left - size, middle], [left, middle - size]);
    finish();
  }
  if (label.icon) {
    // Still has the fill colour of the box. The square is as wide as the label is high.
    canvas.fillRect(axis.rect.left - height, top, height, height);
    const inset = (height - label.icon.width) / 2;
    canvas.drawImage(label.icon, axis.rect.left - height + inset, top + inset, paint);
  }

  // Has to follow the icon, since drawImage applies the shared paint and with it the fill colour
  // of an earlier label.
  writeWith(canvas, axisFontSize(chart), label.outlined ? label.box : label.text);
  // A text 40 wide in a box of 66 starts 33 - 20 = 13 px in; one that is too wide, or not centred,
  // starts 1 px in.
  const room = label.centred ? Math.trunc(width / 2) - Math.trunc(canvas.measureText(text) / 2) : 0;
  canvas.fillText(text, left + Math.max(room, 1), row + halfFont - PRICE_LABEL_TEXT_SHIFT, width - 2);
}

/** The time of a bar in a box on the time axis, below the column as far as the canvas has room. */
export function drawTimeLabel(
  canvas: DrawingCanvas,
  chart: FinanceChart,
  bar: number,
  column: number,
  { box, text: textColor }: BoxColors,
): void {
  const { timeAxis, store } = chart;
  // A negative period shows seconds; a chart without a store counts as period 1.
  const format = (store?.period ?? 1) < 0 ? FullDateTimeWithSecFormatter : FullDateTimeFormatter;
  const text = format.format(chart.getBarTime(bar) * 1000);
  const fontSize = axisFontSize(chart);
  const evenSize = 2 * Math.trunc(fontSize / 2);
  // Comes before measureText, which needs the font. The box colour it sets also fills the triangle
  // and the box.
  writeWith(canvas, fontSize, box);
  const width = Math.round(canvas.measureText(text));
  const centred = Math.trunc(column) - Math.trunc(width / 2);
  // Keeps the box on the canvas: on one 500 wide, a text of 90 at column 480 moves from 435 to
  // 408, and its box ends at 500. The triangle stays at the column.
  const left = Math.max(Math.min(centred, chart.canvasWidth - width - 2), 2);
  const top = timeAxis.rect.top + DrawUtils.AXIS_LABEL_OFFSET;
  if (chart.isMobileMode) {
    const size = px(5);
    traceTriangle(canvas, [column, top - size], [column + size, top], [column - size, top]);
    canvas.fill();
  }
  canvas.fillRect(left - 2, top, width + 4, evenSize + 5);
  canvas.setFillColor(textColor);
  canvas.fillText(text, left, top + evenSize);
}

function writeWith(canvas: DrawingCanvas, fontSize: number, color: string): void {
  Object.assign(paint, { fillColor: color, fontSize });
  canvas.applyPaint(paint);
}

function traceTriangle(canvas: DrawingCanvas, ...corners: [x: number, y: number][]): void {
  canvas.beginPath();
  // On an empty path the first lineTo only sets the starting point.
  for (const corner of corners) canvas.lineTo(...corner);
  canvas.closePath();
}
