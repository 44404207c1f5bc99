import type { Point } from '../draw/geometry';
import { ChartMode } from '../enums';
import type { XYChart } from '../panes/xy-chart';
import type { FinanceChart } from './finance-chart';

/** Moves the crosshair, the values in the legends and the ruler of all panes together. */
export class Cursors {
  private offset = 0;
  private point: Point = { x: 0, y: 0 };

  constructor(private readonly chart: FinanceChart) {}

  /** `offset` is the bar's place after the first one in view; -1 is no bar. */
  updateCursor(offset: number, point: Point): void {
    const { mainPane, mode, range } = this.chart;
    if (!mainPane) return;
    this.offset = offset;
    this.point = point;
    const hasCrosshair = mode === ChartMode.CHART_MODE_CROSSHAIR;
    mainPane.setCursorOffset(offset);
    mainPane.cursorOverlay.shown = hasCrosshair && offset !== -1;
    for (const pane of this.chart.allPanes) {
      if (hasCrosshair) pane.setLegendBar(range.firstBar + offset);
      if (!pane.rect.contains(point.x, point.y)) continue;
      pane.cursorOverlay.setCursorY(point.y);
      pane.cursorOverlay.setCursorX(point.x);
    }
    this.chart.requestRedraw();
  }

  /** The bars changed under the cursor. */
  repeatCursor(): void {
    this.updateCursor(this.offset, this.point);
  }

  centreCursor(): void {
    const { mainPane, range, timeAxis } = this.chart;
    if (!mainPane) return;
    const { width, height } = mainPane.plotRect;
    const point = { x: Math.trunc(width / 2), y: Math.trunc(height / 2) };
    mainPane.cursorOverlay.setCursorX(point.x);
    this.updateCursor(timeAxis.barUnderX(point.x) - range.firstBar, point);
  }

  hideCursors(): void {
    for (const { cursorOverlay } of this.chart.allPanes) {
      cursorOverlay.shown = false;
      cursorOverlay.setCursorY(NaN);
    }
  }

  /** The legends show the newest bar again. */
  resetCursors(): void {
    for (const pane of this.chart.allPanes) {
      pane.cursorOverlay.shown = false;
      pane.setLegendBar(pane.store.lastBarIndex);
    }
  }

  setRulerStart(x: number, y: number, activePane: XYChart): void {
    this.setRulerPoint(0, x, y, activePane);
  }

  setRulerEnd(x: number, y: number, activePane: XYChart): void {
    this.setRulerPoint(1, x, y, activePane);
  }

  resetRulers(): void {
    for (const pane of this.chart.allPanes) pane.rulerOverlay.reset();
    this.chart.requestRedraw();
  }

  private setRulerPoint(index: 0 | 1, x: number, y: number, activePane: XYChart): void {
    for (const pane of this.chart.allPanes) pane.rulerOverlay.setPoint(index, x, y, activePane);
    this.chart.requestRedraw();
  }
}
