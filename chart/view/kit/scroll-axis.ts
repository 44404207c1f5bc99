/*
 * Moves a child inside its frame by a negative `left` or `top`, and draws a bar that shows which
 * share of the content is in view. A table of property names lets the same arithmetic serve both
 * directions. The lengths are those of the last `measure`, which has to run again after a change
 * of size; before the first one the maximum is 0, and so is the position.
 */
import { computedPixels, panel, setPixels, setVisible } from './elements';

const VERTICAL = {
  start: 'top',
  length: 'height',
  size: 'offsetHeight',
  margins: ['margin-top', 'margin-bottom'],
  bar: 'omx-widgets-touchScrollVertical',
} as const;

const HORIZONTAL = {
  start: 'left',
  length: 'width',
  size: 'offsetWidth',
  margins: ['margin-left', 'margin-right'],
  bar: 'omx-widgets-touchScrollHorizontal',
} as const;

/** One direction in which a child is moved inside its frame, and the bar that tells how far. */
export class ScrollAxis {
  #position = 0;
  private viewLength = 0;
  private contentLength = 0;
  private readonly names: typeof VERTICAL | typeof HORIZONTAL;
  private readonly bar: HTMLElement;

  constructor(
    direction: 'vertical' | 'horizontal',
    private readonly frame: HTMLElement,
    private readonly child: HTMLElement,
  ) {
    this.names = direction === 'vertical' ? VERTICAL : HORIZONTAL;
    this.bar = panel(this.names.bar);
    // Stays hidden until `scrollTo` or `showBar`, even when `measure` has already put it into the
    // frame.
    this.showBar(false);
  }

  get position(): number {
    return this.#position;
  }

  get maximum(): number {
    return Math.max(this.contentLength - this.viewLength, 0);
  }

  get isActive(): boolean {
    return this.maximum > 0;
  }

  /** How many whole views the content fills. */
  get pages(): number {
    // Needs a measured view: 250 of content in a view of 100 gives 2.
    return Math.floor(this.contentLength / this.viewLength);
  }

  measure(): void {
    const { size, margins } = this.names;
    this.viewLength = this.frame[size];
    this.contentLength = this.child[size] + computedPixels(this.child, ...margins);
    // Content that shrank may leave the old position beyond the new maximum; setting it again
    // clamps it and redraws the bar.
    this.setPosition(this.position);
  }

  /** Whether there is more to see in the direction of `way`. */
  canMove(way: number): boolean {
    return way > 0 ? this.position < this.maximum : way < 0 && this.position > 0;
  }

  /** As the user does it: the bar shows. */
  scrollTo(position: number): void {
    this.showBar(true);
    this.setPosition(position);
  }

  showBar(visible: boolean): void {
    setVisible(this.bar, visible);
  }

  private setPosition(position: number): void {
    const { bar, viewLength, contentLength } = this;
    const { start, length, margins } = this.names;
    this.#position = Math.min(Math.max(Math.trunc(position), 0), this.maximum);
    setPixels(this.child, { [start]: -this.position });
    if (!this.isActive) return bar.remove();
    // Has to come before the bar's margins are read, because a detached element has no computed
    // lengths and they would count as 0.
    if (!bar.parentNode) this.frame.append(bar);
    // A view of 100 on content of 400 gives 0.25: at position 200 the bar starts at 50 and is 25
    // long, less its margins. Content is longer than the view here, so the divisor is never 0.
    const share = viewLength / contentLength;
    setPixels(bar, {
      [start]: this.position * share,
      [length]: viewLength * share - computedPixels(bar, ...margins),
    });
  }
}
