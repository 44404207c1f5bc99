/*
 * Runs rings on a fake clock to check when their periods end, and checks the label, dash and
 * direction worked out for single ticks.
 */
import { TimerSetupMode } from './timer-config';
import {
  NO_TICK,
  type Ring,
  TimerFillDirection,
  calculateDashArray,
  getElapsedTime,
  isLastEmission,
  isMirrored,
  ticksOf,
} from './ring';

const on: Ring = { mode: TimerSetupMode.ON, timerInverval: 30, resetTimer: true };
const off: Ring = { ...on, mode: TimerSetupMode.OFF };

/** Each tick with the second in which it came. */
function run(ring: Ring, start: number, seconds: number) {
  // The clock starts at 0, so Date.now gives the time since the start. Rounding down and the extra
  // half second leave room for ticks that come a few milliseconds late.
  vi.useFakeTimers({ now: 0 });
  const ticks: [second: number, tick: number][] = [];
  const ticking = ticksOf(ring, start).subscribe((tick) => ticks.push([Math.floor(Date.now() / 1000), tick]));
  vi.advanceTimersByTime(seconds * 1000 + 500);
  ticking.unsubscribe();
  vi.useRealTimers();
  return ticks;
}

// A filling ring counts 31 ticks to a period, and each run of 31 seconds gives 32. From 17 the
// count reaches 31 after 13 seconds, then 62 at 43. From 29 the period between 31 and 62 holds no
// doubled tick, so it lasts 31 seconds.
it.each<[string, Ring, number, number[]]>([
  ['fills from the 17th second', on, 17, [13, 43, 73]],
  ['fills from the half minute', on, 0, [0, 30, 60, 90]],
  ['fills from the last second, and meets its one long period,', on, 29, [1, 31, 62, 92]],
  ['empties', off, 30, [0, 30, 60, 90]],
  ['empties once', { ...off, resetTimer: false }, 30, [0]],
])('a ring that %s ends its periods in time', (_, ring, start, seconds) => {
  const ends = run(ring, start, 95).filter(([, tick]) => tick === 0);
  expect(ends.map(([second]) => second)).toEqual(seconds);
});

// For the filling ring at tick 15, half less a thirtieth of the other half is 0.483, and 0.483 of
// 283 rounds to 137. The last tick is 30 when filling but 29 when emptying.
it.each<[Ring, number, string, string, boolean]>([
  [on, 1, '00:01', '0 283', false],
  [on, 15, '00:15', '137 283', false],
  [on, 29, '00:29', '273 283', false],
  [on, 30, '00:30', '283 283', true],
  [off, 1, '00:29', '283 283', false],
  [off, 29, '00:01', '10 283', true],
  [{ ...off, timerInverval: 90 }, 15, '01:15', '238 283', false],
])('%o shows tick %i', (ring, tick, ...shown) => {
  expect([getElapsedTime(ring, tick), calculateDashArray(ring, tick), isLastEmission(ring, tick)]).toEqual(
    shown,
  );
});

// The placeholder is written with the letter O, so it differs from a count of 00:00.
it('waits with the whole time only where it will count it down', () => {
  const labels = [on, off, { ...off, resetTimer: false }].map((ring) => getElapsedTime(ring, NO_TICK));
  expect(labels).toEqual(['OO:OO', '00:30', 'OO:OO']);
});

// The expected order follows the enum: left to right, then right to left, for each ring.
it('runs the other way round for the other direction, and for the other mode', () => {
  const ways = [on, off].map((ring) => Object.values(TimerFillDirection).map((way) => isMirrored(ring, way)));
  expect(ways.flat()).toEqual([true, false, false, true]);
});
