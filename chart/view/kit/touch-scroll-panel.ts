/*
 * Wraps a child that may be larger than its frame and feeds finger, mouse, wheel and keyboard
 * focus into two scroll axes. The axes hold the positions; the listeners here work out how far to
 * move and call scrollTo. Sizes are measured on a repeating timer and again before a press, a
 * wheel turn or a reveal acts on them. After a drag, flags here and in the TouchScroller decide
 * whether the click that follows is swallowed.
 */
import { panel } from './elements';
import { ScrollAxis } from './scroll-axis';
import { Timer } from './scope';
import { TouchScroller } from './touch-scroller';
import { wheelStep } from './wheel';

/** Nobody tells the panel when its child grows or shrinks. */
const REFRESH_TIME = 200;
const BARS_STAY = 300;
const FOCUS_MARGIN = 4;

/** Clips its child, and moves it by finger, mouse and wheel. */
export class TouchScrollPanel {
  readonly element = panel('omx-widgets-touchScrollPanel');
  private readonly horizontal: ScrollAxis;
  private readonly vertical: ScrollAxis;
  private readonly scroller: TouchScroller;
  private readonly refreshing: Timer;
  /** Where the mouse was last, while it drags. */
  private mouse: MouseEvent | null = null;
  private swallowsClick = false;
  private mouseUpSeen = false;

  constructor(child: HTMLElement, signal: AbortSignal) {
    const { element } = this;
    element.append(child);
    this.horizontal = new ScrollAxis('horizontal', element, child);
    this.vertical = new ScrollAxis('vertical', element, child);
    this.refreshing = new Timer(signal, () => this.refresh());
    // The element can't be in the document yet while the constructor runs, so the first
    // measurement is left to the timer.
    this.refreshing.schedule();
    const hidingBars = new Timer(signal, () => this.showBars(false));
    const hideBarsSoon = () => hidingBars.schedule(BARS_STAY);
    this.scroller = new TouchScroller(element, [this.horizontal, this.vertical], signal, hideBarsSoon);

    // pointerdown comes before touchstart and mousedown, so a drag starts from fresh sizes.
    element.addEventListener('pointerdown', () => this.refresh(), { capture: true });
    element.addEventListener('mousedown', (press) => (this.mouse = press));
    element.addEventListener('wheel', (event) => this.onWheel(event), { passive: false });
    element.addEventListener('focusin', ({ target }) => this.reveal(target as Element));
    element.addEventListener('mouseout', hideBarsSoon);
    if (!('ontouchstart' in window)) {
      element.addEventListener('mouseover', () => {
        hidingBars.cancel();
        this.showBars(true);
      });
    }
    // The document outlives the panel, so these listeners need the signal to go away. Capture lets
    // onClick stop a click before the child's handlers get it.
    const beforeOthers = { signal, capture: true };
    document.addEventListener('mousemove', (event) => this.onMouseMove(event), beforeOthers);
    document.addEventListener('mouseup', () => this.onMouseUp(), beforeOthers);
    document.addEventListener('click', (event) => this.onClick(event), beforeOthers);
  }

  private refresh(): void {
    this.vertical.measure();
    this.horizontal.measure();
    this.refreshing.schedule(REFRESH_TIME);
  }

  private showBars(visible: boolean): void {
    this.vertical.showBar(visible);
    this.horizontal.showBar(visible);
  }

  private onWheel(event: WheelEvent): void {
    this.refresh();
    const axis = [this.vertical, this.horizontal].find(({ isActive }) => isActive);
    if (!axis) return;
    axis.scrollTo(axis.position + wheelStep(event));
    event.preventDefault();
    event.stopPropagation();
  }

  /** The Tab key goes to fields that are out of view too. */
  private reveal(target: Element): void {
    if (!target.matches(':focus-visible')) return;
    const { element, vertical } = this;
    // The browser may have scrolled the element itself to show the field, which would add to the
    // axes' own offset.
    element.scrollTop = 0;
    this.refresh();
    const [frame, field] = [element.getBoundingClientRect(), target.getBoundingClientRect()];
    // With the frame at 0 to 100, a field at 120 to 140 gives min(120, 44) and scrolls on by 44;
    // one at -30 to -10 gives min(-30, 0) and scrolls back by 30. A field taller than the frame
    // ends with its top at the frame's top.
    const beyond = Math.min(field.top - frame.top, Math.max(field.bottom + FOCUS_MARGIN - frame.bottom, 0));
    if (beyond) vertical.scrollTo(vertical.position + beyond);
  }

  /** Up and down the mouse works as on a scroll bar; sideways it holds the content. */
  private onMouseMove(event: MouseEvent): void {
    const { mouse, horizontal, vertical } = this;
    if (!mouse) return;
    const [dx, dy] = [mouse.clientX - event.clientX, mouse.clientY - event.clientY];
    this.mouse = event;
    if (vertical.isActive) vertical.scrollTo(vertical.position - dy * vertical.pages);
    if (horizontal.isActive) horizontal.scrollTo(horizontal.position + dx);
    // a drag down or to the right still ends in a click, and that is meant
    this.swallowsClick ||= (vertical.isActive || horizontal.isActive) && (dx > 0 || dy > 0);
  }

  private onMouseUp(): void {
    this.mouse = null;
    // Two releases without a click between them mean that the first drag brought none, so its flag
    // must not eat a later click.
    if (this.mouseUpSeen) this.swallowsClick = false;
    this.mouseUpSeen = true;
  }

  private onClick(event: MouseEvent): void {
    if (this.swallowsClick || this.scroller.swallowsClick(event)) {
      event.preventDefault();
      event.stopPropagation();
    }
    this.swallowsClick = this.mouseUpSeen = false;
  }
}
