/*
 * Measures and paints a label made of five parts in a row: arrow, text, volume, cross and price.
 * The widths from measureParts become the areas of the item, and drawTerminalLabel paints into
 * those areas without measuring the layout again. Both share one text paint whose size is set
 * while measuring, so a label has to be measured before it is drawn.
 */
import { DrawUtils, px } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Rect } from '../../ground/draw/geometry';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import { OrderObject } from '../../model/trading/trading-objects';
import { volumeText } from './label-texts';
import type { HoveredTradingLayer, TradingLabel } from './trading-layer';

export interface TerminalLabel extends TradingLabel {
  /** The way of the arrow: 1 is up, 2 is down. */
  readonly side: number;
  /** What the deal would earn at its stop, as the host wrote it. */
  readonly result?: string | null;
  /**
   * For an order this can be the distance to the market instead of its price.
   */
  readonly priceText: string;
}

export type TerminalItem = HoveredTradingLayer<TerminalLabel>;

const LOCKED_COLOR = '#616873';

const text = Object.assign(new Paint(), {
  style: PaintStyle.FILL,
  bold: true,
  fontFamily: 'Roboto-bold, Roboto, sans-serif',
});
const icon = new Paint();

/** The widths of a label's arrow, text, volume, cross and price. */
export function measureParts(canvas: DrawingCanvas, label: TerminalLabel): number[] {
  const { TRADE_CLOSE_SIZE, TRADE_GAP } = DrawUtils;
  text.fontSize = DrawUtils.FONT_SIZE_TRADING;
  canvas.applyPaint(text);
  const widthOf = (content: string) => Math.ceil(canvas.measureText(content)) + TRADE_GAP;
  // The order matters: the layout gives these widths to the item's areas by index. The sum of text
  // and result holds one gap for each of them.
  return [
    TRADE_GAP,
    widthOf(label.text) + (label.result ? widthOf(label.result) : 0),
    widthOf(volumeText(label.object.volume)),
    TRADE_CLOSE_SIZE + TRADE_GAP,
    widthOf(label.priceText),
  ];
}

export function drawTerminalLabel(canvas: DrawingCanvas, item: TerminalItem): void {
  const { label, iconArea, textArea, volumeArea, closeArea, priceArea } = item;
  const { object, color, result } = label;
  const { ONE_PIXEL } = DrawUtils;
  const { left, top, height } = iconArea;

  // The 0.8 is meant for the white ground alone; beginShapes without an argument starts afresh for
  // the frame and the filled parts.
  canvas.beginShapes(0.8);
  canvas.fillRectWithColor('#fff', left, top, priceArea.right - left, height);
  canvas.beginShapes();
  canvas.setFillColor(color);
  // The frame is four thin rectangles and ends after the cross, while the white ground goes on
  // under the price.
  canvas.fillRect(left, top, closeArea.right - left, ONE_PIXEL);
  canvas.fillRect(left, top + height - ONE_PIXEL, closeArea.right - left, ONE_PIXEL);
  canvas.fillRect(left, top, ONE_PIXEL, height);
  canvas.fillRect(closeArea.right - ONE_PIXEL, top, ONE_PIXEL, height);
  fillArea(canvas, volumeArea, color);
  // A locked object shows a white cross on a dark ground, an editable one a coloured cross on the
  // label's white.
  if (!object.editable) fillArea(canvas, closeArea, LOCKED_COLOR);

  drawArrow(canvas, iconArea, label.side === 1, color);
  drawCross(canvas, closeArea, object.editable ? color : '#fff');
  write(canvas, textArea, label.text, label.textColor);
  if (result) {
    // The host sends a finished text, so its first character decides: "-3.20" gets the colour of a
    // loss, while "0.00" counts as a gain.
    const color = result.startsWith('-') ? '#f65425' : '#00cf97';
    // The result follows the label's text in the same area. Its indent is measured in the font
    // that the write before it has used.
    write(canvas, textArea, result, color, canvas.measureText(label.text) + DrawUtils.TRADE_INSET);
  }
  write(canvas, volumeArea, volumeText(object.volume), '#fff');
  write(canvas, priceArea, label.priceText, color);
  // The bar of progress belongs to orders; a deal has no busy state that is read here.
  if (object instanceof OrderObject && object.busy)
    drawProgress(canvas, left, top, closeArea.right - left, color);
}

function write(canvas: DrawingCanvas, area: Rect, content: string, color: string, indent = 0): void {
  text.fillColor = color;
  canvas.drawText(
    content,
    area.left + DrawUtils.TRADE_INSET + indent,
    area.bottom - DrawUtils.TRADE_INSET,
    text,
  );
}

function fillArea(canvas: DrawingCanvas, { left, top, width, height }: Rect, color: string): void {
  canvas.fillRectWithColor(color, left, top, width, height);
}

/**
 * back points from the tip to the tail, so one path serves both ways. With a length of 10 and a
 * head of 5, an arrow up has its tip at 0, its neck at 4 and its end at 10; an arrow down has them
 * at 10, 6 and 0. Both fill the same rows.
 */
function drawArrow(canvas: DrawingCanvas, { left, top, width }: Rect, up: boolean, color: string): void {
  const { TRADE_ICON_HEIGHT: length, TRADE_ICON_WIDTH: head, TRADE_INSET_SMALL } = DrawUtils;
  const middle = left + width / 2;
  const tip = top + TRADE_INSET_SMALL + (up ? 0 : length);
  const back = up ? 1 : -1;
  const neck = tip + back * head * 0.8;
  canvas.setFillColor(color);
  canvas.beginPath();
  canvas.moveTo(middle, tip);
  canvas.lineTo(middle + head / 2, neck);
  canvas.lineTo(middle + head / 8, neck);
  canvas.lineTo(middle + head / 8, tip + back * length);
  canvas.lineTo(middle - head / 8, tip + back * length);
  canvas.lineTo(middle - head / 8, neck);
  canvas.lineTo(middle - head / 2, neck);
  canvas.fill();
}

function drawCross(canvas: DrawingCanvas, { left, bottom, width }: Rect, color: string): void {
  const { TRADE_CLOSE_SIZE: size, TRADE_CLOSE_TOP } = DrawUtils;
  // The area is wider than the cross by one gap, which is shared between both sides. y is the
  // upper edge of the cross.
  const [x, y] = [left + (width - size) / 2, bottom - TRADE_CLOSE_TOP];
  Object.assign(icon, { strokeColor: color, lineWidth: px(1.5) });
  canvas.drawLine(x, y, x + size, y + size, icon);
  canvas.drawLine(x, y + size, x + size, y, icon);
}

/** Over the label of an order that is being executed. */
function drawProgress(canvas: DrawingCanvas, left: number, top: number, width: number, color: string): void {
  canvas.beginShapes(0.5);
  canvas.setFillColor(color);
  canvas.fillRect(left, top - px(5), width, px(2));
  // The left half is painted a second time. At an opacity of 0.5 it reaches 1 - 0.5 * 0.5 = 0.75
  // and stands out from the rest.
  canvas.fillRect(left, top - px(5), width / 2, px(2));
}
