/*
 * Turns pointer, wheel and key events into calls on the gestures object that belongs to the
 * chart's current mode. A press first lets go of what was held and then starts anew; moves follow,
 * and a drag end, a click or a cancel closes the sequence. The last event is kept so that a move
 * can be measured against the one before it, and so that the end of a glide can be reported where
 * the pointer is. A left click that the mode doesn't use up goes on to the taps shared by the
 * modes.
 */
import { DrawUtils } from '../../ground/draw/constants';
import { containsPoint, type Point } from '../../ground/draw/geometry';
import { ChartMode } from '../../ground/enums';
import { MouseButton, type MotionEvent } from '../../ground/motion-event';
import type { InputScroller } from '../scrolling/input-scroller';
import type { ScrollBar } from '../scrolling/scroll-bar';
import type { Scrolling } from '../scrolling/scrolling';
import { DrawingGestures } from './drawing-gestures';
import type { Gestures } from './gestures';
import { Hover } from './hover';
import { priceAxisAt } from './places';
import { RulerGestures } from './ruler-gestures';
import { CrosshairGestures, ScrollGestures } from './scroll-gestures';
import { SplitterGestures } from './splitter-gestures';
import type { SplitterLayer } from './splitter-layer';
import { Taps, type TappedChart } from './taps';
import type { Zoom } from './zoom';

export interface ListenerChart extends TappedChart {
  readonly canvas: HTMLCanvasElement;
  readonly isMobileMode: boolean;
  /** Keys mean nothing to the chart while a dialog of its settings is open. */
  readonly isDialogOpen: boolean;
}

/** Hears what pointers and keys do, and leaves it to the gestures of the chart's mode. */
export class FinanceChartInputListener {
  readonly drawing: DrawingGestures;
  readonly hover: Hover;
  private lastEvent: MotionEvent | null = null;
  /** The last press on the page was on the chart. */
  private focused = false;
  /** The press that is under way stopped a glide: it means nothing else. */
  private stopsGlide = false;
  private isTouch = false;
  private readonly scroller: InputScroller;
  private readonly scrollBar: ScrollBar;
  private readonly taps: Taps;
  private readonly splitting: SplitterGestures;
  private readonly gestures: Record<ChartMode, Gestures>;

  constructor(
    private readonly chart: ListenerChart,
    { scroller, scrollBar }: Scrolling,
    private readonly zoom: Zoom,
    splitter: SplitterLayer,
  ) {
    // Both callbacks name constants that are declared further down, so they may run only once the
    // constructor has passed those lines.
    const drawing = new DrawingGestures(chart, {
      press: (event) => scrolling.press(event),
      hover: (event) => hover.update(event),
    });
    const hover = new Hover(chart, drawing);
    this.splitting = new SplitterGestures(chart, splitter);
    const { splitting } = this;
    const parts = { chart, scroller, hover, drawing, splitting, zoom };
    const scrolling = new ScrollGestures(parts);
    this.scroller = scroller;
    this.scrollBar = scrollBar;
    this.drawing = drawing;
    this.hover = hover;
    this.taps = new Taps(parts);
    // Three modes share one drawing object, so what it holds survives a switch between them. The
    // record type demands an entry for every mode.
    this.gestures = {
      [ChartMode.CHART_MODE_NORMAL]: scrolling,
      [ChartMode.CHART_MODE_CROSSHAIR]: new CrosshairGestures(parts),
      [ChartMode.CHART_MODE_SPLITTER]: splitting,
      [ChartMode.CHART_MODE_RESIZE]: drawing,
      [ChartMode.CHART_MODE_DELETE]: drawing,
      [ChartMode.CHART_MODE_DRAW]: drawing,
      [ChartMode.CHART_MODE_RULER]: new RulerGestures(chart),
    };
  }

  get isTouchInput(): boolean {
    return this.isTouch;
  }

  onPress(event: MotionEvent): void {
    this.lastEvent = event;
    this.focused = true;
    this.isTouch = event.isTouch;
    // a press that begins a drawing counts also while the chart glides
    if (this.chart.mode === ChartMode.CHART_MODE_DRAW) this.scroller.stopMomentum();
    // Read before the gesture gets the press, because that can stop the scroller, and the click
    // that follows must still know the chart was gliding.
    this.stopsGlide = this.scroller.isGliding;
    this.current.letGo?.();
    this.current.press?.(event);
    for (const layer of this.chart.mainPane?.layers ?? []) layer.onPointerDown();
  }

  onHover(event: MotionEvent): void {
    this.lastEvent = event;
    this.isTouch = false;
    // The mode is copied because the gesture may change it. On reaching a boundary the scroll
    // gestures switch to the splitter mode, so the same event goes once more to the gestures of
    // the new mode; on leaving, the restored mode gets it and can update its hover.
    const { environment, mode } = this.chart;
    const before = this.hover.target;
    this.current.hover?.(event);
    // the mouse came to a boundary between panes, or left it
    if (this.chart.mode !== mode) this.current.hover?.(event);
    const { object, target } = this.hover;
    // Without a target this is true for every move, so the chart counts as changed each time; over
    // an unchanged target only the pointer move is reported.
    const isNew = !target || target !== before;
    if (isNew) environment.onChartChanged();
    if (isNew && object?.onEnter) object.onEnter((point) => this.toPage(point));
    else environment.onPointerMove(event);
  }

  onPointerMove(event: MotionEvent): void {
    const { lastEvent } = this;
    this.lastEvent = event;
    this.current.move?.(event, lastEvent ?? event);
    this.chart.environment.onPointerMove(event);
  }

  onDragEnd(event: MotionEvent): void {
    this.lastEvent = event;
    this.current.drop?.(event);
    this.chart.environment.onGestureEnd();
  }

  onClick(event: MotionEvent): void {
    this.lastEvent = event;
    // A press may have taken hold of a label or begun a scroll, and both must end before the click
    // is acted on.
    this.current.letGo?.();
    this.scroller.onDragEnd(event);
    this.scrollBar.show();
    if (event.button !== MouseButton.LEFT) this.taps.rightClick(event);
    else if (!this.stopsGlide && !this.current.tap?.(event)) this.taps.tap(event);
  }

  /** The system took the pointers for a gesture of its own, or a call came. */
  onCancel(event: MotionEvent): void {
    this.current.cancel?.(event);
  }

  /** Other bars lie under the pointer now. */
  onGlideEnd(): void {
    const { lastEvent } = this;
    const { canvas, environment } = this.chart;
    // The last event can lie off the canvas, since moves outside are recorded too; at x = -5
    // nothing is reported.
    if (lastEvent && containsPoint(lastEvent.x, lastEvent.y, 0, 0, canvas.width, canvas.height)) {
      environment.onPointerMove(lastEvent);
    }
  }

  onMouseWheel(delta: number, time: number): void {
    this.chart.environment.onChartChanged();
    this.zoom.turnWheel(delta, time);
  }

  /**
   * Beside the price axis there is no zoom to reset, and the click merely causes a redraw.
   */
  onDoubleClick(event: MotionEvent): void {
    priceAxisAt(this.chart, event)?.setVerticalZoom(1);
    this.chart.picture.invalidate();
  }

  onMouseOut(event: MotionEvent): void {
    this.hover.clear();
    this.scroller.onDragEnd(event);
    this.chart.cursors.resetCursors();
    this.chart.cursors.setCursor('default');
    this.chart.environment.onGestureEnd();
  }

  /** `target` is what was pressed on the page. */
  onPressOutside(target: Node | null): void {
    this.focused = false;
    // Comes before the check of the mode, as leaving a boundary brings back the earlier mode,
    // which may be the resize mode.
    this.splitting.leave();
    if (this.chart.mode === ChartMode.CHART_MODE_RESIZE) {
      this.drawing.deselectAll();
      this.chart.setChartMode(ChartMode.CHART_MODE_NORMAL);
    }
    this.drawing.hideControlsBeside(target);
  }

  onReleaseOutside(event: MotionEvent, target: Node | null): void {
    this.drawing.placing?.touchEnded(event);
    this.drawing.hideControlsBeside(target);
  }

  onMoveOutside(event: MotionEvent): void {
    this.lastEvent = event;
    this.drawing.placing?.moveWhilePlacing(event);
  }

  onKeyUp(key: string): void {
    if (this.chart.isDialogOpen) return;
    if (key === 'Escape') this.drawing.abandon('Escape key');
    if (key === 'Delete') this.deleteMarked();
  }

  /**
   * From canvas pixels to page coordinates: with a ratio of 2, a canvas left of 20 and no page
   * scroll, x = 300 becomes 20 + 150 = 170.
   */
  private toPage({ x, y }: Point): Point {
    const { left, top } = this.chart.canvas.getBoundingClientRect();
    const ratio = DrawUtils.PIXEL_RATIO;
    return { x: window.scrollX + left + x / ratio, y: window.scrollY + top + y / ratio };
  }

  /** The selected drawing if the chart has the focus, else the pane that was clicked: one key, one thing. */
  private deleteMarked(): void {
    if (this.focused && this.drawing.removeSelected()) return;
    // The filtered copy keeps the loop steady while indicators are being removed.
    const marked = this.chart.panes.filter(({ active }) => active);
    for (const { key } of marked) this.chart.removeIndicator(key);
  }

  /**
   * Looked up anew at each use, so a mode set during a press already decides who gets the next
   * move.
   */
  private get current(): Gestures {
    return this.gestures[this.chart.mode];
  }
}
