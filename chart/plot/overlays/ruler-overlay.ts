/*
 * Keeps up to two measured points and draws them over the panes. setPoint fills the list, reset
 * empties it, and draw reads it once for each pane it is given: cross lines through the points
 * everywhere, but the connecting line, the filled area and the text just in the pane whose key was
 * stored last.
 */
import { DrawUtils } from '../../ground/draw/constants';
import { ChartDash, dashForIndex } from '../../ground/draw/dash';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Rect } from '../../ground/draw/geometry';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import { measure, type MeasuredPoint } from '../../ground/format/measure';
import type { TimeAxis } from '../../model/axes/time-axis';
import { chartSetting } from '../../model/settings/chart-setting';
import type { PropertiesStore } from '../../model/settings/properties-store';
import { axisFontSize } from '../axes/axis-font';
import { drawTimeLabel, type BoxColors, type PriceBoxPane } from '../axes/label-boxes';
import { drawCrossLines } from './cross-lines';

export interface RulerPane extends PriceBoxPane {
  readonly key: string;
  readonly isMain: boolean;
  readonly rect: Rect;
  readonly plotRect: Rect;
  readonly timeAxis: TimeAxis;
  readonly settings: PropertiesStore;
  readonly digits: number;
}

const paint = new Paint();

/** Measures the way between two points. Every pane shows both; the text stands in the one that was pressed. */
export class RulerOverlay {
  /**
   * Holds none, one or two points, the start before the end. Their pixels are kept beside bar and
   * price, and draw uses those pixels as they are.
   */
  private readonly points: MeasuredPoint[] = [];
  private activeKey = '';

  /** The first point begins anew. */
  setPoint(index: 0 | 1, x: number, y: number, { key, timeAxis, priceAxis }: RulerPane): void {
    this.activeKey = key;
    // Index 0 removes both points and leaves the new one alone. Index 1 replaces the end or
    // appends it; on an empty list splice would make it the start.
    this.points.splice(index, 2, { x, y, bar: timeAxis.xToBar(x), price: priceAxis.yToValue(y) });
  }

  reset(): void {
    this.points.length = 0;
  }

  draw(canvas: DrawingCanvas, pane: RulerPane): void {
    const { points } = this;
    const { settings } = pane;
    const line = settings.getSettingColor(chartSetting.cursor);
    const colors = { box: line, text: settings.getSettingColor(chartSetting.cursorText) };
    const dash = dashForIndex(ChartDash.CHART_DASH_3);
    for (const { x, y, bar } of points) {
      const bottom = pane.rect.bottom + DrawUtils.AXIS_LABEL_OFFSET;
      drawCrossLines(canvas, pane, x, y, { ...colors, line, dash, bottom, icon: null });
      // The time label belongs to the main pane, or it would be repeated in the others.
      if (pane.isMain) drawTimeLabel(canvas, pane, bar, x, colors);
    }
    const [from, to] = points;
    // reset leaves activeKey as it is, which does no harm: without two points the method ends
    // here.
    if (pane.key !== this.activeKey || !from || !to) return;
    // The paint is shared by the whole module, so both users set the style and dash they need;
    // drawMeasure has to clear this dash again.
    Object.assign(paint, { style: PaintStyle.STROKE, strokeColor: line, alpha: 1, dash });
    canvas.drawLine(from.x, from.y, to.x, to.y, paint);
    drawMeasure(canvas, pane, from, to, colors);
  }
}

function drawMeasure(
  canvas: DrawingCanvas,
  pane: RulerPane,
  from: MeasuredPoint,
  to: MeasuredPoint,
  colors: BoxColors,
): void {
  const { GAP, GAP_X2, GAP_X3 } = DrawUtils;
  const fontSize = axisFontSize(pane.isMobileMode);
  const text = measure(from, to, pane.digits);
  const fillColor = pane.settings.getSettingColor(chartSetting.rulerFill);
  Object.assign(paint, { style: PaintStyle.FILL, fillColor, dash: [], fontSize });
  canvas.drawRect(from.x, from.y, to.x, to.y, paint);

  const width = canvas.measureText(text) + 2 * GAP_X2;
  const height = 2 * fontSize - GAP_X3;
  const { plotRect } = pane;
  // The box extends the way the ruler points, then is pushed into the plot. With a plot from 0 to
  // 800, a box 60 wide and an end at 790, it begins at 740. The left edge is applied last and wins
  // if the plot is too narrow.
  const left = Math.max(Math.min(to.x < from.x ? to.x - width : to.x, plotRect.right - width), plotRect.left);
  const top = Math.max(
    Math.min(to.y < from.y ? to.y - height : to.y, plotRect.bottom - height),
    plotRect.top,
  );
  paint.fillColor = colors.box;
  canvas.drawRect(left, top, left + width, top + height, paint);
  paint.fillColor = colors.text;
  canvas.drawText(text, left + GAP_X2, top + height - GAP, paint);
}
