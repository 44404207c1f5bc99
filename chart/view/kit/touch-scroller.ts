import { glide, SLOWEST } from '../scrolling/motions';
import type { ScrollAxis } from './scroll-axis';
import { Timer } from './scope';

/** A finger that stays within so many pixels doesn't drag. */
const SLOP = 5;
/** The speed at the release is that of the last so many milliseconds. */
const SPEED_TIME = 200;
const STEP_TIME = 16;
/** A click so near to the ends of a drag, and so soon after it, is the drag's. */
const ECHO = { distance: 25, time: 2500 };

interface Sample {
  /** Along each of the axes. */
  readonly at: readonly [x: number, y: number];
  readonly time: number;
}

/** Moves the content with a finger, and on when the finger has thrown it. */
export class TouchScroller {
  private touch: { start: Sample; from: number[]; recent: Sample[]; isDragging: boolean } | null = null;
  private echoes: Sample[] = [];
  /** Moves on by one step; false when all is at rest. */
  private momentum: (() => boolean) | null = null;
  private readonly stepping: Timer;

  constructor(
    frame: HTMLElement,
    private readonly axes: readonly [x: ScrollAxis, y: ScrollAxis],
    signal: AbortSignal,
    private readonly onScrolled: () => void,
  ) {
    this.stepping = new Timer(signal, () => this.step());
    frame.addEventListener('touchstart', (event) => this.onStart(event), { passive: true });
    frame.addEventListener('touchmove', (event) => this.onMove(event), { passive: false });
    frame.addEventListener('touchend', (event) => this.onEnd(event));
    frame.addEventListener('touchcancel', () => (this.touch = null));
  }

  swallowsClick({ clientX, clientY, timeStamp }: MouseEvent): boolean {
    const isNear = ({ at: [x, y], time }: Sample) =>
      Math.max(Math.abs(clientX - x), Math.abs(clientY - y)) <= ECHO.distance &&
      timeStamp - time <= ECHO.time;
    return this.echoes.splice(0).some(isNear);
  }

  private onStart(event: TouchEvent): void {
    const start = sampleOf(event);
    // a finger that stops the content means nothing else
    if (this.momentum) this.echoes.push(start);
    this.momentum = null;
    this.touch = {
      start,
      from: this.axes.map(({ position }) => position),
      recent: [start],
      isDragging: false,
    };
  }

  private onMove(event: TouchEvent): void {
    const { touch, axes } = this;
    if (!touch) return;
    const now = sampleOf(event);
    const ways = now.at.map((at, axis) => touch.start.at[axis] - at);
    if (!touch.isDragging) {
      const main = Math.abs(ways[0]) > Math.abs(ways[1]) ? 0 : 1;
      if (Math.abs(ways[main]) <= SLOP) return;
      touch.isDragging = axes[main].canMove(ways[main]);
    }
    if (!touch.isDragging) {
      // beyond the content's edge the drag is the page's
      this.touch = null;
      return;
    }
    if (event.cancelable) event.preventDefault();
    touch.recent = [...touch.recent.filter(({ time }) => now.time - time <= SPEED_TIME), now];
    axes.forEach((axis, i) => axis.scrollTo(touch.from[i] + ways[i]));
    this.onScrolled();
  }

  private onEnd(event: TouchEvent): void {
    const { touch } = this;
    this.touch = null;
    if (!touch?.isDragging) return;
    const end = sampleOf(event);
    this.echoes = [touch.start, end];
    const earlier = touch.recent.find(({ time }) => end.time - time <= SPEED_TIME && time < end.time);
    if (earlier) this.fling(end.at.map((at, axis) => (earlier.at[axis] - at) / (end.time - earlier.time)));
  }

  private fling(speeds: number[]): void {
    const began = performance.now();
    const glides = this.axes.flatMap((axis, i) => {
      const speed = speeds[i];
      return Math.abs(speed) > SLOWEST ? [{ axis, speed, motion: glide(axis.position, speed) }] : [];
    });
    this.momentum = () => {
      const elapsed = performance.now() - began;
      for (const { axis, motion } of glides) axis.scrollTo(motion.at(Math.min(elapsed, motion.duration)));
      return glides.some(({ axis, speed, motion }) => elapsed < motion.duration && axis.canMove(speed));
    };
    this.step();
  }

  private step(): void {
    if (this.momentum?.()) this.stepping.schedule(STEP_TIME);
    else this.momentum = null;
    this.onScrolled();
  }
}

function sampleOf({ changedTouches, timeStamp }: TouchEvent): Sample {
  const { clientX, clientY } = changedTouches[0];
  return { at: [clientX, clientY], time: timeStamp };
}
