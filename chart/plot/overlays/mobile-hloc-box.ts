/*
 * Draws a small table of one bar's values over the plot. The rows are put together first, then
 * their texts are measured to size the box, and the box is drawn before the text that lies on it.
 * Positions count in CSS pixels from the left and bottom edges of the plot.
 */
import { px } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Rect } from '../../ground/draw/geometry';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import { ChartType } from '../../ground/enums';
import { LongDateTimeFormatter } from '../../ground/format/dates';
import { shortNumber } from '../../ground/format/numbers';
import type { TimeAxis } from '../../model/axes/time-axis';
import type { HLOCDataSource } from '../../model/data/price-store';

interface BoxPane {
  readonly plotRect: Rect;
  readonly timeAxis: TimeAxis;
  readonly store: HLOCDataSource;
  formatValue(value: number): string;
}

const LABEL_COLOR = 'rgb(29,33,38)';
const VALUE_COLOR = 'rgb(96,102,115)';
/** CSS pixels from one line to the next. */
const PITCH = 15;

const paint = Object.assign(new Paint(), { style: PaintStyle.FILL, fontFamily: 'Roboto, sans-serif' });

/** Prices, volume and time of a bar, at the bottom left of the plot. Charts of one price show only that one. */
export function drawHLOCBox(canvas: DrawingCanvas, pane: BoxPane, bar: number, type: ChartType): void {
  const { plotRect, store, timeAxis } = pane;
  const price = (value: number) => (Number.isNaN(value) ? '' : pane.formatValue(value));
  const isCompact = [ChartType.CHART_TYPE_LINE, ChartType.CHART_TYPE_AREA].includes(type);
  const rows: [label: string, value: string][] = [
    ['Open', price(store.openData[bar])],
    ['High', price(store.highData[bar])],
    ['Low', price(store.lowData[bar])],
    ['Close', price(store.closeData[bar])],
    // summed up from live prices, fractions leave an error behind
    ['Volume', Number.isNaN(store.volData[bar]) ? '' : shortNumber(store.volData[bar])],
  ];
  // Line and area charts keep Close and Volume, so their box is (2 + 1) * 15 + 10 = 55 CSS pixels
  // high instead of 100.
  const shown = isCompact ? rows.slice(3) : rows;
  const time = LongDateTimeFormatter.format(timeAxis.getBarTime(bar) * 1000);

  // The time is bold and the values are not, so the paint is applied anew before each is measured.
  Object.assign(paint, { fontSize: px(10), bold: true });
  canvas.applyPaint(paint);
  const timeWidth = canvas.measureText(time);
  paint.bold = false;
  canvas.applyPaint(paint);
  // The value with the most characters stands for the widest. The sort works on the new array from
  // map and leaves the order of the rows alone.
  const [longest] = shown.map(([, value]) => value).sort((a, b) => b.length - a.length);
  // Values begin 50 CSS pixels inside the box: one that is 30 wide makes a box of 30 + 40 + 15 =
  // 85, with 5 left after it.
  const width = Math.trunc(Math.max(canvas.measureText(longest) + px(40), timeWidth)) + px(15);
  const height = px((shown.length + 1) * PITCH + 10);
  const left = plotRect.left + px(10);
  canvas.drawRoundedRect(left, plotRect.bottom - px(10) - height, width, height, 15, 'rgba(242,243,245,0.5)');

  const write = (text: string, x: number, aboveBottom: number, color: string) => {
    canvas.setFillColor(color);
    canvas.fillText(text, plotRect.left + px(x), plotRect.bottom - px(aboveBottom));
  };
  // Of five rows the first stands 75 above the bottom of the plot and the last 15; the time goes
  // over them at 95.
  shown.forEach(([label, value], i) => {
    write(label, 15, PITCH * (shown.length - i), LABEL_COLOR);
    write(value, 60, PITCH * (shown.length - i), VALUE_COLOR);
  });
  paint.bold = true;
  canvas.applyPaint(paint);
  write(time, 15, PITCH * (shown.length + 1) + 5, LABEL_COLOR);
}
