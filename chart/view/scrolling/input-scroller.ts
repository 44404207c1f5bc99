import { slopOf, type MotionEvent } from '../../ground/motion-event';
import { comeToRest, glide, SLOWEST, travel, type Motion } from './motions';

/** What is scrolled. Positions are device pixels along all bars. */
export interface ScrollTarget {
  readonly position: number;
  readonly maxScroll: number;
  scrollTo(position: number, momentum: boolean): void;
  /** The nearest position at which the view begins with a whole bar. */
  wholeBarAt(position: number): number;
}

/** A throw is as fast as the last stretch before the release, in milliseconds. */
const THROW_TIME = 60;
/** A finger that rested for so long before the release throws nothing. */
const REST_TIME = 80;
/** Speed of a glide, times this, is how far it still goes when it comes to rest. */
const LAST_STRETCH = 100;

const CLICK_RADIUS = 25;
const CLICK_TIME = 2500;

interface Drag {
  readonly startX: number;
  readonly startY: number;
  /** The position less the pointer's column. */
  origin: number;
  scrolling: boolean;
}

interface Run {
  readonly way: Motion;
  /** NaN before the first frame. */
  start: number;
  /** How far the bars moved to other positions since. */
  offset: number;
  /** The chart was thrown, and nobody leads it. */
  readonly momentum: boolean;
}

/** Moves the chart sideways with the pointer, and on by itself when it was thrown or told to go somewhere. */
export class InputScroller {
  private drag: Drag | null = null;
  private trail: { x: number; time: number }[] = [];
  private run: Run | null = null;
  /** Where presses became scrolls or stopped them. */
  private swallowed: { x: number; y: number; time: number }[] = [];

  constructor(
    private readonly target: ScrollTarget,
    private readonly requestFrame: () => void,
  ) {}

  /** The chart was thrown and still moves. */
  get isGliding(): boolean {
    return this.run?.momentum ?? false;
  }

  onDragStart({ x, y, time }: MotionEvent): void {
    if (this.isGliding) this.swallowClicks(x, y, time);
    this.run = null;
    this.drag = { startX: x, startY: y, origin: this.target.position + x, scrolling: false };
    this.trail = [{ x, time }];
  }

  onDragMove(event: MotionEvent): void {
    const { drag, target } = this;
    if (!drag || (!drag.scrolling && !this.becomesScroll(drag, event))) return;
    const { x, time } = event;
    const recent = this.trail.filter((sample) => time - sample.time <= THROW_TIME);
    this.trail = [...(recent.length ? recent : this.trail.slice(-1)), { x, time }];
    target.scrollTo(Math.round(drag.origin - x), false);
    // at the end of the bars the way back begins at once; older bars may have come in between
    drag.origin += target.position - Math.round(drag.origin - x);
  }

  onDragEnd({ time }: MotionEvent): void {
    const speed = this.drag?.scrolling ? this.speedAt(time) : 0;
    this.drag = null;
    if (Math.abs(speed) > SLOWEST) this.start(glide(this.target.position, speed), time, true);
    else if (!this.run) this.rest(time);
  }

  /** Ends a drag that throws nothing. */
  cancel({ time }: MotionEvent): void {
    this.drag = null;
    this.rest(time);
  }

  /** Ends whatever moves the chart. */
  stop(): void {
    this.drag = null;
    this.run = null;
  }

  /** Ends a glide, not a drag. */
  stopMomentum(): void {
    if (!this.isGliding) return;
    this.run = null;
    this.rest(NaN);
  }

  scrollFrom(from: number, to: number): void {
    this.drag = null;
    this.start(travel(from, to), NaN, false);
  }

  /** The same bars have other positions now. */
  shiftPositions(dx: number): void {
    if (this.drag) this.drag.origin += dx;
    if (this.run) this.run.offset += dx;
  }

  /** Runs in each frame, before it is drawn. */
  advance(now: number): void {
    const { run, target } = this;
    if (!run) return;
    if (Number.isNaN(run.start)) run.start = now;
    const elapsed = Math.max(now - run.start, 0);
    const { duration } = run.way;
    const way = run.way.at(Math.min(elapsed, duration));
    target.scrollTo(Math.round(way + run.offset), run.momentum);
    if (this.run !== run) return;
    const hitEnd = target.position !== Math.round(way + run.offset);
    if (elapsed < duration && !hitEnd) {
      this.requestFrame();
      return;
    }
    this.run = null;
    if (hitEnd) return;
    // what is left of the frame already belongs to the last stretch
    this.rest(run.start + duration, run.way.endSpeed);
    this.advance(now);
  }

  /** Whether the page's click belongs to a press that scrolled the chart. */
  swallowsClick(x: number, y: number, time: number): boolean {
    return this.swallowed.some(
      (press) =>
        time - press.time <= CLICK_TIME &&
        Math.abs(x - press.x) <= CLICK_RADIUS &&
        Math.abs(y - press.y) <= CLICK_RADIUS,
    );
  }

  /** A drag scrolls when it sets out sideways, towards bars that are there. */
  private becomesScroll(drag: Drag, event: MotionEvent): boolean {
    const { position, maxScroll } = this.target;
    const slop = slopOf(event);
    const dx = event.x - drag.startX;
    const [across, along] = [Math.abs(dx), Math.abs(event.y - drag.startY)];
    if (across <= slop && along <= slop) return false;
    const atEnd = dx < 0 ? position >= maxScroll : position <= 0;
    if (along >= across || atEnd) {
      this.drag = null;
      // older bars may have been refused, and are asked for once more
      if (along < across) this.target.scrollTo(position, false);
      return false;
    }
    drag.scrolling = true;
    // the chart sets out from where it is, without a jump
    drag.origin += Math.sign(dx) * slop;
    this.swallowClicks(drag.startX, drag.startY, event.time);
    return true;
  }

  /** Device pixels a millisecond, towards newer bars. */
  private speedAt(time: number): number {
    const [first, last] = [this.trail[0], this.trail[this.trail.length - 1]];
    const rested = time - last.time > REST_TIME || last.time <= first.time;
    return rested ? 0 : (first.x - last.x) / (last.time - first.time);
  }

  /** Goes on to where a whole bar begins. */
  private rest(time: number, speed = 0): void {
    const { position } = this.target;
    const end = this.target.wholeBarAt(position + speed * LAST_STRETCH);
    if (end !== position) this.start(comeToRest(position, end, speed), time, speed !== 0);
  }

  private start(way: Motion, start: number, momentum: boolean): void {
    this.run = { way, start, offset: 0, momentum };
    this.requestFrame();
  }

  private swallowClicks(x: number, y: number, time: number): void {
    this.swallowed = this.swallowed.filter((press) => time - press.time <= CLICK_TIME);
    this.swallowed.push({ x, y, time });
  }
}
