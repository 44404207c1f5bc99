import { DrawUtils } from '../../ground/draw/constants';
import { ChartMode } from '../../ground/enums';
import { toleranceOf, type MotionEvent } from '../../ground/motion-event';
import { NO_HIT, TAMode, type HitTestResult, type TALayer } from '../../plot/drawings/ta-layer';
import type { GestureChart, Gestures } from './gestures';
import { paneAt } from './places';

/** Begins, places, moves and deletes the drawings of all panes. */
export class DrawingGestures implements Gestures {
  /** The layer whose drawing the pointers hold. */
  private held: TALayer | null = null;

  constructor(
    private readonly chart: GestureChart,
    /** What finds no drawing is about the chart. */
    private readonly onChart: Required<Pick<Gestures, 'press' | 'hover'>>,
  ) {}

  /** The layer on which a drawing is being placed. */
  get placing(): TALayer | null {
    return this.layers.find(({ placingObject }) => placingObject) ?? null;
  }

  hitTest(event: MotionEvent): HitTestResult {
    const tolerance = DrawUtils.HIT_TOLERANCE + toleranceOf(event);
    return this.layerAt(event)?.hitTest(event, tolerance) ?? NO_HIT;
  }

  press(event: MotionEvent): void {
    const { chart } = this;
    this.held = this.placing;
    if (this.held) return;
    this.deselectAll();
    const layer = this.layerAt(event);
    const isHeld = layer?.touchBegan(event) ?? false;
    chart.cursors.resetCursors();
    chart.cursors.setCursor('default');
    if (!isHeld && event.pointers.length === 1) {
      chart.setChartMode(ChartMode.CHART_MODE_NORMAL);
      this.onChart.press(event);
      return;
    }
    this.held = layer;
    for (const other of this.layers) if (other !== layer) other.hideTouchControlsLater();
  }

  move(event: MotionEvent): void {
    if (!this.held || this.chart.mode === ChartMode.CHART_MODE_DELETE) return;
    this.chart.cursors.setCursor('move');
    this.held.dragTo(event);
  }

  hover(event: MotionEvent): void {
    if (this.chart.mode === ChartMode.CHART_MODE_DRAW) this.placing?.moveWhilePlacing(event);
    else this.onChart.hover(event);
  }

  drop(event: MotionEvent): void {
    this.held?.touchEnded(event);
  }

  tap(event: MotionEvent): boolean {
    const isHandled = (this.placing ?? this.held ?? this.layerAt(event))?.touchEnded(event) ?? false;
    this.chart.cursors.resetCursors();
    this.chart.cursors.setCursor('default');
    return isHandled;
  }

  cancel(event: MotionEvent): void {
    this.held?.touchEnded(event);
    this.held = null;
  }

  /** Selects the drawing under a tap; false when there is none. */
  select(event: MotionEvent): boolean {
    const { object } = this.hitTest(event);
    this.deselectAll();
    if (!object) return false;
    if (object.mode !== TAMode.DRAWING) {
      object.setMode(TAMode.SELECTED);
      object.setAnchorsMode(TAMode.SELECTED);
    }
    this.chart.setChartMode(ChartMode.CHART_MODE_RESIZE);
    return true;
  }

  deselectAll(): void {
    for (const layer of this.layers) {
      layer.clearTouches();
      layer.deselectAll();
    }
  }

  /** Drops a drawing that is not finished; false when there was none. */
  abandon(reason: string): boolean {
    const { chart, placing } = this;
    for (const layer of this.layers) layer.cancelDrawing();
    this.deselectAll();
    if (chart.mode === ChartMode.CHART_MODE_DRAW) {
      chart.setChartMode(ChartMode.CHART_MODE_NORMAL);
      chart.environment.trackEvent('TA cancel', reason);
    }
    return placing !== null;
  }

  removeSelected(): void {
    if (!this.layers.some((layer) => layer.removeSelected())) return;
    this.chart.environment.trackEvent('TA remove', 'Delete key');
    this.chart.picture.invalidate();
  }

  /** The pointer went down or up elsewhere on the page, maybe on the buttons beside a drawing. */
  hideControlsBeside(target: Node | null): void {
    for (const layer of this.layers) {
      if (!target || !layer.isInTouchControls(target)) layer.hideTouchControlsLater();
    }
  }

  private get layers(): TALayer[] {
    return this.chart.allPanes.map(({ drawings }) => drawings);
  }

  private layerAt(event: MotionEvent): TALayer | null {
    return paneAt(this.chart, event)?.drawings ?? null;
  }
}
