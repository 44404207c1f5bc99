import { DrawUtils } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import type { PriceAxis } from '../../model/axes/price-axis';
import { niceStep } from '../../model/axes/steps';
import { chartSetting } from '../../model/settings/chart-setting';
import type { PropertiesStore } from '../../model/settings/properties-store';
import { axisFontSize } from './axis-font';
import { priceLabelHeight, type PriceBoxPane } from './label-boxes';
import { shownPrices, type LabelledPane } from './price-labels';

export interface ScalePane extends PriceBoxPane, LabelledPane {
  readonly settings: PropertiesStore;
  /** No two of its values are closer than this. */
  readonly leastStep: number;
}

const MOST_LABELS = 15;

const text = Object.assign(new Paint(), { style: PaintStyle.FILL });

/** The values on a pane's price axis, and the boxes of its current prices in place of those that they would cut. */
export function drawPriceScale(canvas: DrawingCanvas, pane: ScalePane): void {
  const { priceAxis: axis, settings } = pane;
  const { rect, tickPositions } = axis;
  const { AXIS_LABEL_OFFSET, GAP, PRICE_LABEL_INSET } = DrawUtils;
  const fontSize = axisFontSize(pane.isMobileMode);
  const evenSize = 2 * Math.round(fontSize / 2);
  const baseline = Math.round(evenSize / 3);
  const left = rect.left + AXIS_LABEL_OFFSET;
  const room = rect.width - 2;
  const prices = shownPrices(pane);
  const height = evenSize + 2 * PRICE_LABEL_INSET + 1;

  Object.assign(text, { fontSize, fillColor: settings.getSettingColor(chartSetting.text) });
  canvas.applyPaint(text);
  tickPositions.length = axis.valueRows.length = 0;
  for (const value of scaleValues(axis, pane.leastStep, Math.round(evenSize * 2.5))) {
    const row = Math.round(axis.valueToY(value));
    if (row < Math.max(rect.top - GAP, 0) || row > rect.bottom + baseline) continue;
    tickPositions.push(row);
    if (prices.some((price) => Math.abs(price.row - row) < height)) continue;
    axis.valueRows.push(row);
    canvas.fillText(pane.formatValue(value), left + 1, row + baseline, room);
  }

  canvas.beginShapes();
  canvas.setFillColor(settings.getSettingColor(chartSetting.axis));
  for (const row of tickPositions) canvas.fillRect(rect.left, row, AXIS_LABEL_OFFSET, 1);

  for (const { label, price, row } of prices) {
    const top = Math.round(row - Math.round(evenSize / 2) - PRICE_LABEL_INSET);
    canvas.fillRectWithColor(label.getColor(), left, top, rect.width, height);
    text.fillColor = settings.getSettingColor(chartSetting.cursorText);
    canvas.applyPaint(text);
    canvas.fillText(pane.formatValue(price), left + 1, Math.round(row + baseline), room);
  }
}

/** Wipes out the values that boxes on these rows would cut in two, and answers with the rows of the others. */
export function clearScale(canvas: DrawingCanvas, pane: ScalePane, boxRows: readonly number[]): number[] {
  const { rect, valueRows } = pane.priceAxis;
  const height = priceLabelHeight(pane.isMobileMode) + 1;
  const isCut = (row: number) => boxRows.some((boxRow) => Math.abs(boxRow - row) < height);
  canvas.beginShapes();
  canvas.setFillColor(pane.settings.getSettingColor(chartSetting.margin));
  for (const row of valueRows.filter(isCut)) {
    canvas.fillRect(rect.left + DrawUtils.AXIS_LABEL_OFFSET, row - height / 2, rect.width, height);
  }
  return valueRows.filter((row) => !isCut(row));
}

/** The values that get a label, some `pitch` pixels apart and never closer than two prices or texts can be. */
function scaleValues(axis: PriceAxis, least: number, pitch: number): number[] {
  const [top, bottom] = [axis.scaleMax(), axis.scaleMin()];
  const count = Math.min(MOST_LABELS, Math.trunc(axis.rect.height / pitch));
  const ticks = niceStep(bottom, top, count) / least;
  // a step that is a whole number of ticks may miss it by a rounding error
  const step = Math.ceil(ticks - 1e-6) * least;
  if (!Number.isFinite(step) || step <= 0) return [];

  const values: number[] = [];
  const first = axis.zeroBasedLabels ? 0 : Math.trunc(top / step + 0.5);
  for (let i = first; i * step >= bottom - step; i--) values.push(i * step);
  if (axis.zeroBasedLabels) for (let i = 1; i * step <= top; i++) values.push(i * step);
  return values;
}
