/*
 * Paints a pane's backdrop in layers, each call covering what the earlier ones left: plot color,
 * grid, borders, watermark, session lines and at last the lines of the current prices. The grid is
 * not worked out here. It follows the `tickPositions` that `drawPriceScale` and `drawTimeScale`
 * leave on their axes, so both must have run for the same view, or the grid would not match the
 * labels.
 */
import { DrawUtils } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Rect } from '../../ground/draw/geometry';
import type { TimeAxis } from '../../model/axes/time-axis';
import type { HLOCDataSource } from '../../model/data/price-store';
import { chartSetting } from '../../model/settings/chart-setting';
import type { PropertiesStore } from '../../model/settings/properties-store';
import { shownPrices, type LabelledPane } from '../axes/price-labels';
import type { Watermark } from './watermark';

interface AreaPane extends LabelledPane {
  /** The plot and the price axis. */
  readonly rect: Rect;
  readonly timeAxis: TimeAxis;
  readonly settings: PropertiesStore;
  readonly store: Pick<HLOCDataSource, 'boundaryIndexes'>;
  readonly firstBar: number;
  readonly lastBar: number;
  readonly isMain: boolean;
  readonly watermark: Watermark | null;
}

/** What lies behind a pane's series: its background with grid and borders, and the lines of the current prices. */
export function drawPlotArea(canvas: DrawingCanvas, pane: AreaPane, isLast: boolean): void {
  const { plotRect, rect, settings } = pane;
  const { left, top, right, bottom, width, height } = plotRect;
  canvas.beginShapes();
  canvas.fillRectWithColor(settings.getSettingColor(chartSetting.plot), left, top, width, height);

  canvas.setFillColor(settings.getSettingColor(chartSetting.grid));
  for (const row of pane.priceAxis.tickPositions) canvas.fillRect(left, row, width, 1);
  // The rows come rounded from `drawPriceScale`, but the time axis keeps fractions. Rounding them
  // as `drawTimeScale` does for its marks puts line and mark in the same column.
  for (const x of pane.timeAxis.tickPositions) canvas.fillRect(Math.round(x), top, 1, height);

  canvas.setFillColor(settings.getSettingColor(chartSetting.axis));
  // This border runs on across the price axis, while the one at the bottom ends with the plot.
  if (!pane.isMain) canvas.fillRect(left, top, rect.width, 1);
  if (isLast) canvas.fillRect(left, bottom, width, 1);
  canvas.fillRect(right, top, 1, height);

  pane.watermark?.draw(canvas, plotRect, settings.getSettingColor(chartSetting.watermark));
  if (settings.getSettingBoolean(chartSetting.showsSessions)) drawSessions(canvas, pane);
  drawPriceLines(canvas, pane);
}

/** A line before each bar that opens a trading session. */
function drawSessions(canvas: DrawingCanvas, pane: AreaPane): void {
  const { plotRect, timeAxis, settings, store } = pane;
  const { segment } = timeAxis.segmentWidth;
  canvas.beginShapes();
  canvas.setFillColor(settings.getSettingColor(chartSetting.sessions));
  for (const bar of store.boundaryIndexes) {
    // The indexes cover the whole store, so those out of view are skipped. Both ends of the range
    // count as visible.
    if (bar < pane.firstBar || bar > pane.lastBar) continue;
    // Half a segment to the left is midway between two bars: with 10 pixels for a bar at 205, the
    // line stands at 200. Below 3 pixels it stands on the bar itself.
    const x = timeAxis.barToX(bar) - (segment < 3 ? 0 : segment / 2);
    canvas.fillRect(Math.round(x), plotRect.top, 1, plotRect.height);
  }
}

function drawPriceLines(canvas: DrawingCanvas, pane: LabelledPane): void {
  const { left, width } = pane.plotRect;
  canvas.beginShapes(0.5);
  for (const { label, row } of shownPrices(pane)) {
    // The extra length spans the tick marks of the price axis, since `drawPriceScale` sets its
    // boxes in by the same offset.
    const length = width + DrawUtils.AXIS_LABEL_OFFSET;
    canvas.fillRectWithColor(label.getColor(), left, Math.round(row), length, 1);
  }
  canvas.beginShapes();
}
