/*
 * Sets a ruler's start at the press and its end at each move, both kept within the plot of the
 * pane that was pressed. However the gesture ends, the rulers vanish and the chart returns to its
 * normal mode.
 */
import { ChartMode } from '../enums';
import type { XYChart } from '../panes/xy-chart';
import type { FinanceChart } from '../view/finance-chart';
import type { Gestures } from './gestures';
import type { MotionEvent } from './motion-event';
import { paneAt } from './places';

/** Measures from the press to the release, within the pane that was pressed. */
export class RulerGestures implements Gestures {
  private pane: XYChart | null = null;

  constructor(private readonly chart: FinanceChart) {}

  press(event: MotionEvent): void {
    this.pane = paneAt(this.chart, event);
    if (!this.pane) return;
    const { x, y } = this.pane.plotRect.nearest(event);
    this.chart.cursors.setRulerStart(x, y, this.pane);
    this.chart.setCursor('crosshair');
  }

  move(event: MotionEvent): void {
    // The press was on no pane, so there is no start to measure from.
    if (!this.pane) return;
    const { x, y } = this.pane.plotRect.nearest(event);
    this.chart.cursors.setRulerEnd(x, y, this.pane);
  }

  drop(): void {
    this.pane = null;
    this.chart.cursors.resetRulers();
    this.chart.setCursor('default');
    this.chart.setChartMode(ChartMode.CHART_MODE_NORMAL);
  }

  tap(): boolean {
    this.drop();
    // True tells the listener that the click is used up, so it doesn't count as a tap on the chart
    // as well.
    return true;
  }

  cancel(): void {
    this.drop();
  }
}
