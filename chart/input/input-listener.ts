/*
 * Receives pointer, wheel and key events and passes the pointer's part to the gestures that belong
 * to the chart's current mode. Around that it keeps what outlasts a single event: the last
 * position, the focus, and whether a press stopped a glide. It also tells the environment of moves
 * and of the end of gestures. A click that the mode doesn't use up goes on to `Taps`. Events
 * outside the chart reach only the drawings, and may end a mode.
 */
import { DrawUtils } from '../draw/constants';
import { containsPoint } from '../draw/geometry';
import { ChartMode } from '../enums';
import { thrownValue } from '../log/stack-trace';
import type { IdeaMark } from '../overlays/ideas-layer';
import type { ScrollBar } from '../overlays/scroll-bar';
import type { SplitterLayer } from '../overlays/splitter-layer';
import type { FinanceChart } from '../view/finance-chart';
import { DrawingGestures } from './drawing-gestures';
import type { Gestures } from './gestures';
import { Hover } from './hover';
import type { InputScroller } from './input-scroller';
import type { MotionEvent } from './motion-event';
import { MouseButton } from './motion-event';
import { priceAxisAt } from './places';
import { RulerGestures } from './ruler-gestures';
import { CrosshairGestures, ScrollGestures } from './scroll-gestures';
import { SplitterGestures } from './splitter-gestures';
import { Taps } from './taps';
import type { Zoom } from './zoom';

/** Hears what pointers and keys do, and leaves it to the gestures of the chart's mode. */
export class FinanceChartInputListener {
  /**
   * The previous position for `move`, and the place to report again when a glide ends. Moves
   * outside the chart are kept here too.
   */
  private lastEvent: MotionEvent | null = null;
  /** The last press on the page was on the chart. */
  private focused = false;
  /** The press that is under way stopped a glide: it means nothing else. */
  private stopsGlide = false;
  private readonly drawing: DrawingGestures;
  private readonly hover: Hover;
  private readonly taps: Taps;
  /**
   * One entry for each mode. Resizing, deleting and drawing share one object, so what it holds
   * survives a switch between them.
   */
  private readonly gestures: Record<ChartMode, Gestures>;

  constructor(
    private readonly chart: FinanceChart,
    private readonly scroller: InputScroller,
    private readonly zoom: Zoom,
    splitter: SplitterLayer,
    private readonly scrollBar: ScrollBar,
  ) {
    // These functions name `scrolling` and `hover` before they are declared. That works because
    // they run only on later events; called during this constructor, before those lines, they
    // would throw.
    const drawing = new DrawingGestures(chart, {
      press: (event) => scrolling.press(event),
      hover: (event) => hover.update(event),
    });
    const hover = new Hover(chart, drawing);
    const splitting = new SplitterGestures(chart, splitter);
    const parts = { chart, scroller, hover, drawing, splitting, zoom };
    const scrolling = new ScrollGestures(parts);
    this.drawing = drawing;
    this.hover = hover;
    this.taps = new Taps(parts);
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

  onPress(event: MotionEvent): void {
    this.lastEvent = event;
    this.focused = true;
    this.chart.isTouchInput = event.isTouch;
    // Must be read before the gestures run, since they may stop the glide. `onClick` uses it when
    // the pointer is released.
    this.stopsGlide = this.scroller.isGliding;
    // The mode is looked up again for the next call, so if letting go changes the mode, the press
    // goes to the new one.
    this.current.letGo?.();
    this.current.press?.(event);
    for (const layer of this.chart.mainPane?.layers ?? []) layer.onPointerDown();
  }

  onHover(event: MotionEvent): void {
    this.lastEvent = event;
    this.chart.isTouchInput = false;
    const { environment, mode } = this.chart;
    // Kept now, because the hover call below may replace it.
    const before = this.hover.object;
    this.current.hover?.(event);
    // the mouse came to a boundary between panes, or left it
    if (this.chart.mode !== mode) this.current.hover?.(event);
    // Over empty ground this is true at each move, as `isOn` is false when there is no object.
    const isNew = !this.hover.isOn(before);
    if (isNew) environment.onChartChanged();
    const idea = isNew && this.hover.object?.idea;
    // The preview is asked for once, when the mouse comes onto an idea. Further moves on the same
    // idea are reported as plain moves.
    if (idea) this.showIdeaPreview(idea);
    else environment.onPointerMove(event);
  }

  onPointerMove(event: MotionEvent): void {
    const { lastEvent } = this;
    this.lastEvent = event;
    // Without an earlier event the pointer is taken to have stood still, so a gesture that uses
    // the difference moves nothing.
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
    this.current.letGo?.();
    this.scroller.onDragEnd(event);
    this.scrollBar.show();
    // A left click goes to the mode first and to `taps` only if the mode doesn't answer true. The
    // ruler does answer true, so its click ends there. A click that stopped a glide reaches
    // neither, while a right click is heard even then.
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
    // The last position may lie outside the canvas, as moves out there are recorded as well; then
    // nothing is reported.
    if (lastEvent && containsPoint(lastEvent.x, lastEvent.y, 0, 0, canvas.width, canvas.height)) {
      environment.onPointerMove(lastEvent);
    }
  }

  onMouseWheel(delta: number, time: number): void {
    this.chart.environment.onChartChanged();
    this.zoom.turnWheel(delta, time);
  }

  onDoubleClick(event: MotionEvent): void {
    // Beside the price axes there is no zoom to reset, and the click only causes a redraw.
    priceAxisAt(this.chart, event)?.setVerticalZoom(1);
    this.chart.invalidate();
  }

  onMouseOut(event: MotionEvent): void {
    // Clearing also takes the highlight off a drawing, which no later hover would do while the
    // mouse is away.
    this.hover.clear();
    this.scroller.onDragEnd(event);
    this.chart.cursors.resetCursors();
    this.chart.setCursor('default');
    this.chart.environment.onGestureEnd();
  }

  /** `target` is what was pressed on the page. */
  onPressOutside(target: Node | null): void {
    this.focused = false;
    const { mode } = this.chart;
    // Only these two modes end with a press elsewhere. In the others the mode stays, so a drawing
    // that is being placed can still follow the pointer through `onMoveOutside`.
    if (mode === ChartMode.CHART_MODE_RESIZE || mode === ChartMode.CHART_MODE_SPLITTER) {
      this.drawing.deselectAll();
      this.chart.setChartMode(ChartMode.CHART_MODE_NORMAL);
    }
    this.drawing.hideControlsBeside(target);
  }

  onReleaseOutside(event: MotionEvent, target: Node | null): void {
    // Finishes a touch that began while placing a drawing and was released beyond the chart.
    this.drawing.placing?.touchEnded(event);
    this.drawing.hideControlsBeside(target);
  }

  onMoveOutside(event: MotionEvent): void {
    this.lastEvent = event;
    this.drawing.placing?.moveWhilePlacing(event);
  }

  onKeyUp(key: string): void {
    // While a dialog is open, its Escape and Delete must not reach the drawings behind it.
    if (this.chart.isDialogOpen) return;
    if (key === 'Escape') this.drawing.abandon('Escape key');
    if (key === 'Delete') this.deleteMarked();
  }

  /** The host gets the place on the page, in CSS pixels. */
  private showIdeaPreview({ idea, x, y }: IdeaMark): void {
    const { canvas, environment } = this.chart;
    const { left, top } = canvas.getBoundingClientRect();
    const ratio = DrawUtils.PIXEL_RATIO;
    try {
      // The mark's place is in canvas pixels from the canvas corner, and the rectangle counts from
      // the visible part of the page, hence the division and the scroll offset. With the page
      // scrolled by 300, the canvas at 50, a mark at 200 and a ratio of 2, the host gets 300 + 50
      // + 100 = 450.
      environment.showIdea(idea, window.scrollX + left + x / ratio, window.scrollY + top + y / ratio);
    } catch (failure) {
      // A failure in the host's preview is only logged, so that it doesn't break off the handling
      // of the mouse.
      environment.getLogger().debug(`showIdeaPreviewHover: ${thrownValue(failure).message}`);
    }
  }

  /** The selected drawing if the chart has the focus, and the panes that were clicked. */
  private deleteMarked(): void {
    if (this.focused) this.drawing.removeSelected();
    // The filter makes a list of its own first, so removing indicators can't upset the loop.
    const marked = this.chart.panes.filter(({ active }) => active);
    for (const { key } of marked) this.chart.removeIndicator(key);
  }

  /**
   * Looked up at each use and not stored, because a gesture may change the mode between two calls
   * in the same handler.
   */
  private get current(): Gestures {
    return this.gestures[this.chart.mode];
  }
}
