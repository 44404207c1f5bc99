import type { Point } from '../draw/geometry';
import { ChartMode } from '../enums';
import { RulerOverlay } from '../overlays/ruler-overlay';
import type { XYChart } from '../panes/xy-chart';
import type { FinanceChart } from './finance-chart';

/** Moves the crosshair, the values in the legends and the ruler of all panes together. */
export class Cursors {
  /** Where the crosshair stands, whether it is shown or not. */
  point: Point = { x: 0, y: 0 };
  readonly ruler = new RulerOverlay();
  /** Where it was shown last. */
  private shownColumn = 0;
  /** The pointer has left the chart. */
  private isAway = false;

  constructor(private readonly chart: FinanceChart) {}

  /** On a phone the crosshair never leaves the plot of the prices. */
  updateCursor(point: Point): void {
    const { isMobileMode, mainPane } = this.chart;
    this.isAway = false;
    this.moveTo(isMobileMode && mainPane ? mainPane.plotRect.nearest(point) : point);
  }

  /** The bars or the panes changed under the cursor. */
  repeatCursor(): void {
    const { mainPane, mode, range, timeAxis } = this.chart;
    if (!mainPane) return;
    if (mode !== ChartMode.CHART_MODE_CROSSHAIR || this.isAway) {
      this.hideCursors();
      return;
    }
    const { x, y } = this.point;
    const bar = Math.max(Math.min(timeAxis.barUnderX(x), range.lastBar), range.firstBar);
    for (const pane of this.chart.allPanes) pane.setLegendBar(bar);
    const { cursorOverlay } = mainPane;
    cursorOverlay.shown = true;
    cursorOverlay.cursorX = this.shownColumn = x;
    cursorOverlay.cursorY = mainPane.rect.contains(x, y) ? y : NaN;
  }

  /** The panes have other places; the crosshair stays in sight. */
  keepCursor(): void {
    const { mainPane } = this.chart;
    if (mainPane) this.moveTo(mainPane.plotRect.nearest(this.point));
  }

  centreCursor(): void {
    const { width = 0, height = 0 } = this.chart.mainPane?.plotRect ?? {};
    this.updateCursor({ x: Math.trunc(width / 2), y: Math.trunc(height / 2) });
  }

  /** No crosshair until the pointer comes back. On a phone it stays, to be taken hold of again. */
  resetCursors(): void {
    if (this.chart.isMobileMode) return;
    this.isAway = true;
    this.hideCursors();
    this.chart.requestRedraw();
  }

  setRulerStart(x: number, y: number, activePane: XYChart): void {
    this.ruler.setPoint(0, x, y, activePane);
    this.chart.requestRedraw();
  }

  setRulerEnd(x: number, y: number, activePane: XYChart): void {
    this.ruler.setPoint(1, x, y, activePane);
    this.chart.requestRedraw();
  }

  resetRulers(): void {
    this.ruler.reset();
    this.chart.requestRedraw();
  }

  private moveTo({ x, y }: Point): void {
    this.point = { x, y };
    this.repeatCursor();
    this.chart.requestRedraw();
  }

  /** The legends show the newest bar. */
  private hideCursors(): void {
    const { allPanes, mainPane } = this.chart;
    if (mainPane) Object.assign(mainPane.cursorOverlay, { shown: false, cursorX: this.shownColumn });
    for (const pane of allPanes) pane.setLegendBar(pane.store.lastBarIndex);
  }
}
