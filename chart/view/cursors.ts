import type { Point } from '../ground/draw/geometry';
import { ChartMode } from '../ground/enums';
import type { TimeAxis } from '../model/axes/time-axis';
import type { VisibleRange } from '../model/range/visible-range';
import { RulerOverlay } from '../plot/overlays/ruler-overlay';
import type { Panes } from './panes/layout';
import type { XYChart } from './panes/xy-chart';
import type { Redraw } from './picture';

interface CursorsChart extends Panes {
  readonly element: HTMLElement;
  readonly mode: ChartMode;
  readonly isMobileMode: boolean;
  readonly range: VisibleRange;
  readonly timeAxis: TimeAxis;
  readonly picture: Redraw;
}

/** What follows the pointer: its shape, and the crosshair, the values in the legends and the ruler of all panes. */
export class Cursors {
  private place: Point = { x: 0, y: 0 };
  readonly ruler = new RulerOverlay();
  /** Where it was shown last. */
  private shownColumn = 0;
  /** The pointer has left the chart. */
  private isAway = false;

  constructor(private readonly chart: CursorsChart) {}

  /** Where the crosshair stands, whether it is shown or not. */
  get point(): Point {
    return this.place;
  }

  /** The shape of the mouse. */
  setCursor(shape: string): void {
    this.chart.element.style.cursor = shape;
  }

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
    this.chart.picture.requestRedraw();
  }

  setRulerStart(x: number, y: number, activePane: XYChart): void {
    this.ruler.setPoint(0, x, y, activePane);
    this.chart.picture.requestRedraw();
  }

  setRulerEnd(x: number, y: number, activePane: XYChart): void {
    this.ruler.setPoint(1, x, y, activePane);
    this.chart.picture.requestRedraw();
  }

  resetRulers(): void {
    this.ruler.reset();
    this.chart.picture.requestRedraw();
  }

  private moveTo({ x, y }: Point): void {
    this.place = { x, y };
    this.repeatCursor();
    this.chart.picture.requestRedraw();
  }

  /** The legends show the newest bar. */
  private hideCursors(): void {
    const { allPanes, mainPane, timeAxis } = this.chart;
    if (mainPane) {
      // a phone that was turned may have no such column any more, or no bar there
      const x = Math.min(this.shownColumn, timeAxis.barToX(mainPane.store.lastBarIndex));
      const { x: cursorX } = mainPane.plotRect.nearest({ x, y: 0 });
      Object.assign(mainPane.cursorOverlay, { shown: false, cursorX });
    }
    for (const pane of allPanes) pane.setLegendBar(pane.store.lastBarIndex);
  }
}
