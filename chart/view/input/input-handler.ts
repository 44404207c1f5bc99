/*
 * Turns the DOM events of the canvas and the page into MotionEvents in canvas pixels and reports
 * them to the listener as presses, moves, hovers, clicks and ends of drags. Mouse and touch share
 * the state of one press, which decides at the release between click and drag. A drag that leaves
 * the canvas goes on through the page handlers until the button is released or the mouse returns.
 * Each touch takes the mouse handlers away, and they come back a while after the last finger has
 * gone. After destroy, no handler or timer is left.
 */
import { DrawUtils } from '../../ground/draw/constants';
import { touchDistance } from '../../ground/draw/geometry';
import { MouseButton, slopOf, type MotionEvent } from '../../ground/motion-event';
import type { ChartEnvironment } from '../../model/environment';
import type { InputScroller } from '../scrolling/input-scroller';
import type { FinanceChartInputListener } from './input-listener';
import { TouchSlots } from './touch-slots';

declare global {
  interface WheelEvent {
    /** 120 a notch, positive when the wheel is turned away from the user. */
    readonly wheelDelta?: number;
  }
}

/** Mouse events that come so many milliseconds after a touch are echoes of it. */
const ECHO_TIME = 500;

/** How the log calls the canvas's events. */
const logged = {
  mousedown: 'onMouseDown',
  mouseup: 'onMouseUp',
  mouseout: 'onMouseOut',
  touchstart: 'onTouchStart',
  touchmove: 'onTouchMove',
  touchend: 'onTouchEnd',
  touchcancel: 'onTouchCancel',
};

/**
 * Indexed by the button number of a DOM mouse event: 0 is left, 1 middle, 2 right.
 */
const buttons = [MouseButton.LEFT, MouseButton.MIDDLE, MouseButton.RIGHT];

interface Surface {
  readonly element: HTMLElement;
  readonly canvas: HTMLCanvasElement;
  readonly environment: ChartEnvironment;
}

type Handlers<Events> = { readonly [Name in keyof Events]?: (event: Events[Name]) => void };

/**
 * Hears the page's events and tells the listener what pointers do on the canvas: whether a release ends a drag or a
 * click, and what becomes of a drag that leaves the canvas.
 */
export class InputHandler {
  private readonly canvas: HTMLCanvasElement;
  private readonly slots = new TouchSlots();
  private readonly registrations = new AbortController();
  /**
   * Apart from the other registrations, because each touch aborts it while those last until
   * destroy.
   */
  private mouseRegistrations = new AbortController();
  private returningMouse: ReturnType<typeof setTimeout> | undefined;

  /**
   * True for whichever button is down, while isDragging is for the left one alone. A move with the
   * right button down is therefore a hover, but still decides whether its release is a click.
   */
  private isPressed = false;
  private isDragging = false;
  private press = { x: 0, y: 0 };
  /** The pointer left the place of the press, if only for a moment. */
  private moved = false;
  private isOutside = false;
  /** Where a drag left the canvas. */
  private exit: MotionEvent | null = null;

  constructor(
    private readonly chart: Surface,
    private readonly listener: FinanceChartInputListener,
    private readonly scroller: InputScroller,
  ) {
    this.canvas = chart.canvas;
    this.canvas.tabIndex = 0;
    const { signal } = this.registrations;
    // the page's handlers run before those of the canvas
    listen(document, this.pageHandlers, { signal, capture: true });
    // These listeners hang on the lasting signal, so mouse events are logged even while the mouse
    // handlers are suspended after a touch.
    for (const [name, text] of Object.entries(logged)) {
      const log = () => chart.environment.getLogger().debug(`Financial Charts: ${text}`);
      this.canvas.addEventListener(name, log, { signal, passive: true });
    }
    listen(this.canvas, this.touchHandlers, { signal, passive: false });
    this.addMouse();
  }

  destroy(): void {
    this.registrations.abort();
    // Also stops the timer, which would otherwise put the mouse handlers back on the canvas
    // afterwards.
    this.suspendMouse();
  }

  private readonly mouseHandlers: Handlers<HTMLElementEventMap> = {
    contextmenu(event) {
      event.preventDefault();
      event.stopPropagation();
    },
    mousedown: (event) => {
      const motion = this.mouseMotion(event);
      this.enter();
      this.startPress(motion);
      if (motion.button !== MouseButton.LEFT) return;
      this.isDragging = true;
      this.listener.onPress(motion);
    },
    mousemove: (event) => {
      event.preventDefault();
      event.stopPropagation();
      const motion = this.mouseMotion(event);
      this.enter();
      if (this.isDragging) this.listener.onPointerMove(motion);
      else this.listener.onHover(motion);
      if (this.isPressed) this.watchMove(motion);
    },
    mouseup: (event) => {
      this.enter();
      this.endPress(this.mouseMotion(event));
    },
    mouseout: (event) => {
      const motion = this.mouseMotion(event);
      this.isOutside = true;
      // The listener is not told that a dragging mouse has left. If the mouse comes back with the
      // button down, enter clears the exit and the drag continues on the canvas.
      if (this.isDragging) this.exit = motion;
      else this.listener.onMouseOut(motion);
    },
    wheel: (event) => {
      event.preventDefault();
      event.stopPropagation();
      // deltaY has the opposite sign, so a turn towards the user with a deltaY of 100 becomes
      // -100.
      this.listener.onMouseWheel(event.wheelDelta ?? -event.deltaY, event.timeStamp);
    },
    dblclick: (event) => this.listener.onDoubleClick(this.mouseMotion(event)),
  };

  private readonly touchHandlers: Handlers<HTMLElementEventMap> = {
    touchstart: (event) => {
      event.preventDefault();
      this.suspendMouse();
      this.enter();
      const motion = this.touchMotion(event, event.targetTouches);
      this.startPress(motion);
      // what two fingers do is no tap, however still they are
      this.moved = motion.pointers.length > 1;
      this.listener.onPress(motion);
    },
    touchmove: (event) => {
      event.preventDefault();
      event.stopPropagation();
      const motion = this.touchMotion(event, event.targetTouches);
      this.watchMove(motion);
      this.listener.onPointerMove(motion);
    },
    touchend: (event) => {
      try {
        // A lifted finger is missing from targetTouches, so its place comes from changedTouches;
        // with an empty list, motion would fail. The slots are freed only afterwards, as
        // touchMotion still looks them up.
        this.endPress(this.touchMotion(event, event.changedTouches), event.targetTouches.length > 0);
      } finally {
        // also when the page fails on the tap that it was told of
        this.releaseTouches(event);
      }
    },
    touchcancel: (event) => {
      this.isPressed = this.moved = false;
      this.listener.onCancel(this.touchMotion(event, event.changedTouches));
      this.releaseTouches(event);
    },
  };

  private readonly pageHandlers: Handlers<DocumentEventMap> = {
    mousedown: ({ target }) => this.pressPage(target),
    touchstart: ({ target, touches }) => {
      // Counts the fingers on the whole screen, so a second one beside the chart does not end what
      // the first is doing.
      if (touches.length === 1) this.pressPage(target);
    },
    mousemove: (event) => {
      // The canvas has its own handler for this event, and the page handler would report it a
      // second time.
      if (event.target === this.canvas) return;
      if (this.exit) this.listener.onPointerMove(this.mouseMotion(event));
      else if (this.isOutside) this.listener.onMoveOutside(this.mouseMotion(event));
    },
    mouseup: (event) => {
      if (event.target === this.canvas) return;
      const { exit } = this;
      this.isPressed = this.isDragging = false;
      // Cleared before the listener is called. A drag that left at 120, 50 and is released at 200,
      // -20 ends at 120, 50 with the time of the release.
      this.exit = null;
      // the drag ends where it left the canvas
      if (exit) this.listener.onDragEnd({ ...exit, time: event.timeStamp });
      else if (this.isOutside) this.listener.onReleaseOutside(this.mouseMotion(event), asNode(event.target));
    },
    click: (event) => {
      const { x, y, time } = this.mouseMotion(event);
      const isOurs = this.chart.element.contains(asNode(event.target));
      // Stopped in the capture phase, a swallowed click never reaches the element inside the chart
      // that it was meant for.
      if (!isOurs || !this.scroller.swallowsClick(x, y, time)) return;
      event.preventDefault();
      event.stopPropagation();
    },
    keyup: (event) => {
      // The first entry of the path is the innermost element, also within an open shadow root,
      // where target would name only the host.
      if (!isEditable(event.composedPath()[0])) this.listener.onKeyUp(event.key);
    },
  };

  private pressPage(target: EventTarget | null): void {
    if (target !== this.canvas) this.listener.onPressOutside(asNode(target));
  }

  private enter(): void {
    this.isOutside = false;
    this.exit = null;
  }

  private startPress({ x, y }: MotionEvent): void {
    this.isPressed = true;
    this.moved = false;
    this.press = { x, y };
  }

  private watchMove(event: MotionEvent): void {
    const slop = slopOf(event);
    const { x, y } = this.press;
    // Once set, it stays set until the press ends, so a pointer that wanders off and returns has
    // still dragged. Each axis is compared by itself: with a slop of 5, a move by 5 and 5 is none,
    // a move by 6 and 0 is one.
    this.moved ||= Math.abs(event.x - x) > slop || Math.abs(event.y - y) > slop;
  }

  private endPress(event: MotionEvent, othersStay = false): void {
    this.isPressed = othersStay;
    this.isDragging = false;
    if (this.moved) this.listener.onDragEnd(event);
    else this.listener.onClick(event);
    // While other fingers stay down the flag is kept, so the last finger of a pinch also ends a
    // drag and does not click. With none left it is reset.
    this.moved &&= othersStay;
  }

  private addMouse(): void {
    // An aborted controller cannot be used again, so each return of the mouse needs a new one.
    this.mouseRegistrations = new AbortController();
    listen(this.canvas, this.mouseHandlers, { signal: this.mouseRegistrations.signal, passive: false });
  }

  private suspendMouse(): void {
    // A finger that comes down again 300 milliseconds after the last one cancels the pending
    // return; the wait starts over when it is lifted.
    clearTimeout(this.returningMouse);
    this.mouseRegistrations.abort();
  }

  private releaseTouches({ changedTouches, targetTouches }: TouchEvent): void {
    for (const { identifier } of changedTouches) this.slots.free(identifier);
    if (targetTouches.length) return;
    clearTimeout(this.returningMouse);
    this.returningMouse = setTimeout(() => this.addMouse(), ECHO_TIME);
  }

  private mouseMotion(event: MouseEvent): MotionEvent {
    const button = buttons[event.button] ?? MouseButton.LEFT;
    return { ...this.motion(event, [event], () => 0), isTouch: false, button };
  }

  private touchMotion(event: TouchEvent, list: TouchList): MotionEvent {
    const touches = [...list];
    const motion = this.motion(event, touches, (i) => this.slots.slotOf(touches[i].identifier));
    return { ...motion, pinchDistance: touches.length > 1 ? touchDistance(touches) : 0 };
  }

  private motion(
    { timeStamp }: Event,
    places: readonly { readonly clientX: number; readonly clientY: number }[],
    idOf: (index: number) => number,
  ): MotionEvent {
    // Measured at each event, since the page may have scrolled. With the canvas at left 10 and a
    // ratio of 2, a clientX of 60 becomes x 100.
    const { left, top } = this.canvas.getBoundingClientRect();
    const { PIXEL_RATIO } = DrawUtils;
    const pointers = places.map(({ clientX, clientY }, i) => ({
      id: idOf(i),
      x: Math.round((clientX - left) * PIXEL_RATIO),
      y: Math.round((clientY - top) * PIXEL_RATIO),
    }));
    // The first pointer gives the event its place, so the list must not be empty.
    const [{ x, y }] = pointers;
    const [{ clientX, clientY }] = places;
    return {
      isTouch: true,
      button: MouseButton.LEFT,
      pointers,
      pinchDistance: 0,
      x,
      y,
      clientX,
      clientY,
      time: timeStamp,
    };
  }
}

function listen<Events>(
  target: EventTarget,
  handlers: Handlers<Events>,
  options: AddEventListenerOptions,
): void {
  for (const [name, handler] of Object.entries(handlers)) {
    target.addEventListener(name, handler as EventListener, options);
  }
}

function asNode(target: EventTarget | null): Node | null {
  return target as Node | null;
}

/** Deleting a digit in a form of the page is no matter of the chart. */
function isEditable(target: EventTarget | undefined): boolean {
  // The target can be the document itself, which has neither property; hence the optional calls
  // below.
  const element = target as HTMLElement | undefined;
  return element?.isContentEditable || element?.matches?.('input, textarea, select') || false;
}
