/** A way along the bars: where the chart stands so many milliseconds after it set out. */
export interface Motion {
  readonly duration: number;
  /** Device pixels a millisecond, as all speeds. */
  readonly endSpeed: number;
  at(elapsed: number): number;
}

/** What is left of a glide's speed after each millisecond. */
const FRICTION = 0.998;
/** A slower glide comes to rest. */
export const SLOWEST = 0.5;

/** The chart goes on as it was thrown, and slows down. */
export function glide(from: number, speed: number): Motion {
  const decay = Math.log(FRICTION);
  return {
    duration: Math.log(SLOWEST / Math.abs(speed)) / decay,
    endSpeed: Math.sign(speed) * SLOWEST,
    at: (elapsed) => from + (speed * (Math.exp(decay * elapsed) - 1)) / decay,
  };
}

export function travel(from: number, to: number): Motion {
  const duration = 250;
  return { duration, endSpeed: 0, at: (elapsed) => from + ((to - from) * elapsed) / duration };
}

const REST_TIME = 120;

/** Slows down to a halt at `to`; a chart that moves there already goes on at its speed. */
export function comeToRest(from: number, to: number, speed: number): Motion {
  const ahead = (to - from) * speed > 0;
  const duration = ahead ? Math.min((3 * (to - from)) / speed, 3 * REST_TIME) : REST_TIME;
  return { duration, endSpeed: 0, at: (elapsed) => to - (to - from) * (1 - elapsed / duration) ** 3 };
}
