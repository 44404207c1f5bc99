import { type Observable, identity, map, repeat, scan, startWith, takeWhile, timer } from 'rxjs';
import { type TimerConfig, TimerSetupMode } from './timer-config';

export enum TimerFillDirection {
  LEFTRIGHT = 'LEFTRIGHT',
  RIGHTLEFT = 'RIGHTLEFT',
}

export interface Ring extends TimerConfig {
  /** ON fills the ring and counts up, OFF empties it and counts down. */
  mode: TimerSetupMode;
}

/** Stands before the first tick, and for every tick of 0. */
export const NO_TICK = -9999;
/** The way round a circle of radius 45. */
const FULL_DASH_ARRAY = 283;
const TIME_SPAN = 60;
const TIMER_DELAY = 1000;

const isEmptying = ({ mode }: Ring) => mode === TimerSetupMode.OFF;
const getLastEmission = (ring: Ring) => ring.timerInverval + (isEmptying(ring) ? 0 : 1);

export const isLastEmission = (ring: Ring, tick: number) => tick === getLastEmission(ring) - 1;

export const isMirrored = (ring: Ring, direction: TimerFillDirection) =>
  isEmptying(ring) === (direction === TimerFillDirection.RIGHTLEFT);

/**
 * The count of a ring; each 0 ends a period. A filling ring counts from `start`, and has one tick more than its
 * period has seconds: each run makes up for it by beginning with two values.
 */
export function ticksOf(ring: Ring, start: number, seconds$ = timer(0, TIMER_DELAY)): Observable<number> {
  const last = getLastEmission(ring);
  return seconds$.pipe(
    isEmptying(ring) ? identity : startWith(start),
    takeWhile((value) => value !== last),
    ring.resetTimer ? repeat() : identity,
    scan((count: number) => count + 1),
    map((count) => count % last),
  );
}

export function getElapsedTime(ring: Ring, tick: number): string {
  if (tick === NO_TICK) return isEmptying(ring) && ring.resetTimer ? clockText(ring.timerInverval) : 'OO:OO';
  return clockText(isEmptying(ring) ? ring.timerInverval - tick : tick);
}

const clockText = (seconds: number) =>
  [Math.floor(seconds / TIME_SPAN), seconds % TIME_SPAN].map((n) => String(n).padStart(2, '0')).join(':');

export function calculateDashArray(ring: Ring, tick: number): string {
  const share = tick / ring.timerInverval;
  const filled = (share - (1 - share) / ring.timerInverval) * FULL_DASH_ARRAY;
  return `${Math.round(isEmptying(ring) ? FULL_DASH_ARRAY - filled : filled)} ${FULL_DASH_ARRAY}`;
}
