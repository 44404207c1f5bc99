import { DrawUtils } from '../../ground/draw/constants';
import { ChartMode } from '../../ground/enums';
import { toleranceOf, type MotionEvent } from '../../ground/motion-event';
import type { TALayer } from '../../plot/drawings/ta-layer';
import { TAMode } from '../../plot/drawings/ta-mode';
import type { TAObject } from '../../plot/drawings/ta-object';
import type { GestureChart, Gestures } from './gestures';
import { paneAt } from './places';

/** Begins, places, moves and deletes the drawings of all panes. */
export class DrawingGestures implements Gestures {
  /** The layer whose drawing the pointers hold. */
  private held: TALayer | null = null;
  /** What the pointers did while the tools were on their way. */
  private kept: (() => void)[] = [];

  constructor(
    private readonly chart: GestureChart,
    /** What finds no drawing is about the chart. */
    private readonly onChart: Required<Pick<Gestures, 'press' | 'hover'>>,
  ) {}

  /** The layer on which a drawing is being placed. */
  get placing(): TALayer | null {
    return this.layers.find(({ placingObject }) => placingObject) ?? null;
  }

  hitTest(event: MotionEvent): TAObject | null {
    const tolerance = DrawUtils.HIT_TOLERANCE + toleranceOf(event);
    return this.layerAt(event)?.hitTest(event, tolerance)?.object ?? null;
  }

  press(event: MotionEvent): void {
    if (this.keeps('press', event)) return;
    const { chart } = this;
    this.held = this.placing;
    if (this.held) return;
    this.deselectAll();
    const layer = this.layerAt(event);
    const isHeld = layer?.touchBegan(event) ?? false;
    chart.cursors.resetCursors();
    chart.cursors.setCursor('default');
    if (!isHeld) {
      chart.setChartMode(ChartMode.CHART_MODE_NORMAL);
      this.onChart.press(event);
      return;
    }
    this.held = layer;
    for (const other of this.layers) if (other !== layer) other.hideTouchControlsLater();
  }

  move(event: MotionEvent): void {
    if (this.keeps('move', event) || !this.held || this.chart.mode === ChartMode.CHART_MODE_DELETE) return;
    this.chart.cursors.setCursor('move');
    this.held.dragTo(event);
  }

  hover(event: MotionEvent): void {
    if (this.keeps('hover', event)) return;
    if (this.chart.mode === ChartMode.CHART_MODE_DRAW) this.placing?.moveWhilePlacing(event);
    else this.onChart.hover(event);
  }

  drop(event: MotionEvent): void {
    if (!this.keeps('drop', event)) this.held?.touchEnded(event);
  }

  tap(event: MotionEvent): boolean {
    if (this.keeps('tap', event)) return true;
    const isHandled = (this.placing ?? this.held ?? this.layerAt(event))?.touchEnded(event) ?? false;
    this.chart.cursors.resetCursors();
    this.chart.cursors.setCursor('default');
    return isHandled;
  }

  cancel(event: MotionEvent): void {
    if (this.keeps('cancel', event)) return;
    this.held?.touchCancelled(event);
    this.held = null;
  }

  /** Gives the layers what was kept for them, up to where the drawing is finished. */
  catchUp(): void {
    while (this.kept.length) this.kept.shift()?.();
  }

  /** Nothing more comes of what the pointers have begun. */
  forget(): void {
    this.held = null;
    this.kept = [];
  }

  /** Selects the drawing under a tap; false when there is none. */
  select(event: MotionEvent): boolean {
    const object = this.hitTest(event);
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
    const { chart } = this;
    const isBegun = this.placing !== null || this.kept.length > 0;
    for (const layer of this.layers) layer.cancelDrawing();
    this.deselectAll();
    if (chart.mode === ChartMode.CHART_MODE_DRAW) {
      chart.setChartMode(ChartMode.CHART_MODE_NORMAL);
      chart.environment.trackEvent('TA cancel', reason);
    }
    return isBegun;
  }

  /** False when no drawing is selected. */
  removeSelected(): boolean {
    const isRemoved = this.layers.some((layer) => layer.removeSelected());
    if (isRemoved) this.chart.environment.trackEvent('TA remove', 'Delete key');
    return isRemoved;
  }

  /** The pointer went down or up elsewhere on the page, maybe on the buttons beside a drawing. */
  hideControlsBeside(target: Node | null): void {
    for (const layer of this.layers) {
      if (!target || !layer.isInTouchControls(target)) layer.hideTouchControlsLater();
    }
  }

  /** True while a drawing is to be made and there are no tools for it yet. */
  private keeps(
    gesture: 'press' | 'move' | 'hover' | 'drop' | 'tap' | 'cancel',
    event: MotionEvent,
  ): boolean {
    const isWaiting = this.chart.mode === ChartMode.CHART_MODE_DRAW && !this.layers.length;
    if (isWaiting && (gesture === 'press' || this.kept.length)) this.kept.push(() => this[gesture](event));
    return isWaiting;
  }

  private get layers(): TALayer[] {
    return this.chart.allPanes.flatMap(({ drawings }) => drawings ?? []);
  }

  private layerAt(event: MotionEvent): TALayer | null {
    return paneAt(this.chart, event)?.drawings ?? null;
  }
}
