import { ChartMode } from '../../ground/enums';
import { way, type MotionEvent } from '../../ground/motion-event';
import type { DragHandler } from '../../plot/hovered-object';
import type { InputScroller } from '../scrolling/input-scroller';
import type { DrawingGestures } from './drawing-gestures';
import type { GestureChart, Gestures } from './gestures';
import type { Hover } from './hover';
import { isOnButton, paneAt } from './places';
import type { SplitterGestures } from './splitter-gestures';
import type { Zoom } from './zoom';

interface GestureParts {
  readonly chart: GestureChart & { readonly isMobileMode: boolean };
  readonly scroller: InputScroller;
  readonly hover: Hover;
  readonly drawing: DrawingGestures;
  readonly splitting: SplitterGestures;
  readonly zoom: Zoom;
}

/** Moves and zooms the chart, and drags what lies on it. */
export class ScrollGestures implements Gestures {
  private held: DragHandler | null = null;
  /** How far two fingers were apart at the last step of zoom; 0 without a second one. */
  private pinchDistance = 0;

  constructor(protected readonly parts: GestureParts) {}

  press(event: MotionEvent): void {
    const { chart, drawing, hover, scroller } = this.parts;
    if (!event.isTouch && drawing.hitTest(event)) {
      chart.setChartMode(ChartMode.CHART_MODE_RESIZE);
      drawing.press(event);
    } else if (event.pointers.length > 1) {
      this.pinchDistance = event.pinchDistance;
      scroller.stop();
    } else if (event.isTouch || !hover.priceAxis) {
      this.pressOne(event);
    }
  }

  move(event: MotionEvent, before: MotionEvent): void {
    if (event.pointers.length > 1) this.pinch(event);
    else if (!this.movesPart(event, before)) this.parts.scroller.onDragMove(event);
  }

  hover(event: MotionEvent): void {
    const { hover, splitting } = this.parts;
    if (!splitting.hover(event)) hover.update(event);
  }

  drop(event: MotionEvent): void {
    const { chart, scroller } = this.parts;
    this.held = null;
    chart.mainPane?.trading.onPointerUp(event.x, event.y);
    scroller.onDragEnd(event);
    chart.cursors.setCursor('default');
  }

  letGo(): void {
    this.held = null;
    this.parts.chart.mainPane?.trading.onPointerCancel();
  }

  cancel(event: MotionEvent): void {
    this.letGo();
    this.pinchDistance = 0;
    this.parts.scroller.cancel(event);
  }

  private pressOne(event: MotionEvent): void {
    const { chart, scroller } = this.parts;
    this.pinchDistance = 0;
    const label = paneAt(chart, event)?.hitTest(event.x, event.y)?.dragHandler;
    if (label) {
      // beside its handle a label can't be dragged, nor can the chart through it
      this.held = label.startDrag(event.x, event.y) ? label : null;
      return;
    }
    scroller.onDragStart(event);
    chart.cursors.setCursor('w-resize');
  }

  /** Moves what the pointer holds of the chart; false when it is the chart itself. */
  private movesPart(event: MotionEvent, before: MotionEvent): boolean {
    const { chart, hover, scroller } = this.parts;
    if (!event.isTouch && hover.priceAxis) {
      hover.priceAxis.stepVerticalZoom(way(event, before).y);
      chart.cursors.setCursor('n-resize');
      chart.picture.invalidate();
      return true;
    }
    if (this.held) {
      const direction = this.held.drag(event.x, event.y);
      if (direction) chart.cursors.setCursor(direction === 'HORIZONTAL' ? 'w-resize' : 'n-resize');
      return true;
    }
    // one of two fingers went: the other one takes the chart along from here
    if (this.pinchDistance) scroller.onDragStart(event);
    this.pinchDistance = 0;
    return false;
  }

  /** A step of zoom for each tenth that the fingers come closer or part. */
  private pinch(event: MotionEvent): void {
    const ratio = event.pinchDistance / this.pinchDistance;
    if (ratio >= 0.9 && ratio <= 1.1) return;
    this.pinchDistance = event.pinchDistance;
    this.parts.zoom.step(ratio);
    this.parts.chart.environment.trackEvent('Mouse wheel', ratio > 1 ? 'Zoom in' : 'Zoom out');
  }
}

/** As ever, and the crosshair follows the pointer. On a phone a finger pushes it along, so as not to hide it. */
export class CrosshairGestures extends ScrollGestures {
  override press(event: MotionEvent): void {
    super.press(event);
    if (!this.pushes(event)) this.parts.chart.cursors.updateCursor(event);
    this.parts.chart.environment.reportEvent('crosshair', []);
  }

  override move(event: MotionEvent, before: MotionEvent): void {
    super.move(event, before);
    if (event.pointers.length > 1) return;
    const { cursors } = this.parts.chart;
    const { x, y } = way(event, before);
    cursors.updateCursor(this.pushes(event) ? { x: cursors.point.x + x, y: cursors.point.y + y } : event);
  }

  override hover(event: MotionEvent): void {
    super.hover(event);
    const { chart, hover } = this.parts;
    // on a boundary between panes the mouse has other things to do
    if (chart.mode !== ChartMode.CHART_MODE_CROSSHAIR) return;
    chart.cursors.updateCursor(event);
    if (!hover.target && !hover.priceAxis && !isOnButton(chart, event)) chart.cursors.setCursor('crosshair');
  }

  tap(event: MotionEvent): boolean {
    this.parts.chart.cursors.updateCursor(event);
    return false;
  }

  private pushes({ isTouch }: MotionEvent): boolean {
    return isTouch && this.parts.chart.isMobileMode;
  }
}
