import { DrawUtils } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Rect } from '../../ground/draw/geometry';
import { drawPriceLabel, type BoxColors, type PriceBoxPane } from '../axes/label-boxes';

export interface CrossLines extends BoxColors {
  readonly line: string;
  readonly dash: number[];
  /** How far down the vertical line runs. */
  readonly bottom: number;
  /** In a square left of the price. */
  readonly icon: HTMLImageElement | null;
}

/** A line through the column, and one through the row with its price on the axis; that one only within the plot. */
export function drawCrossLines(
  canvas: DrawingCanvas,
  pane: PriceBoxPane & { readonly plotRect: Rect },
  column: number,
  row: number,
  { line, dash, bottom, icon, ...colors }: CrossLines,
): void {
  const { left, top, right } = pane.plotRect;
  const { ONE_PIXEL, AXIS_LABEL_OFFSET } = DrawUtils;
  // a line of an odd width is crisp through the middle of a pixel
  const aside = (ONE_PIXEL % 2) / 2;
  canvas.beginShapes(0.4, ONE_PIXEL);
  canvas.setStrokeColor(line);
  canvas.setLineDash(dash);
  canvas.beginPath();
  if (column >= left && column <= right) {
    const x = Math.trunc(column) + aside;
    canvas.moveTo(x, top);
    canvas.lineTo(x, bottom);
  }
  const hasRow = pane.plotRect.contains(left, row);
  if (hasRow) {
    const y = Math.trunc(row) + aside;
    canvas.moveTo(left + 1, y);
    canvas.lineTo(right + AXIS_LABEL_OFFSET, y);
  }
  canvas.stroke();
  if (hasRow) drawPriceLabel(canvas, pane, Math.trunc(row), { ...colors, icon });
}
