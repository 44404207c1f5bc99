/*
 * Holds a ruler between a press and the pointer's present place, and returns the chart to normal
 * mode as soon as the pointer is released, tapped or cancelled.
 */
import { ChartMode } from '../../ground/enums';
import type { MotionEvent } from '../../ground/motion-event';
import type { XYChart } from '../panes/xy-chart';
import type { GestureChart, Gestures } from './gestures';
import { paneAt } from './places';

/** Measures from the press to the release, within the pane that was pressed. */
export class RulerGestures implements Gestures {
  /**
   * Fixed by the press, so a drag into another pane still measures in this one; null makes moves
   * do nothing.
   */
  private pane: XYChart | null = null;

  constructor(private readonly chart: GestureChart) {}

  press(event: MotionEvent): void {
    this.pane = paneAt(this.chart, event);
    if (!this.pane) return;
    const { x, y } = this.pane.plotRect.nearest(event);
    this.chart.cursors.setRulerStart(x, y, this.pane);
    this.chart.cursors.setCursor('crosshair');
  }

  move(event: MotionEvent): void {
    if (!this.pane) return;
    const { x, y } = this.pane.plotRect.nearest(event);
    this.chart.cursors.setRulerEnd(x, y, this.pane);
  }

  drop(): void {
    this.pane = null;
    this.chart.cursors.resetRulers();
    this.chart.cursors.setCursor('default');
    this.chart.setChartMode(ChartMode.CHART_MODE_NORMAL);
  }

  tap(): boolean {
    // A tap ends the ruler too, and true keeps it from the shared taps.
    this.drop();
    return true;
  }

  cancel(): void {
    this.drop();
  }
}
