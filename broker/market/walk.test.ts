/*
 * Checks that a seeded walk tells one consistent price history under three schedules: minutes add
 * up to their day, and steps to their minute. The cases of a schedule share one `walk` whose
 * caches fill as they run, so a fresh `other` can show that earlier questions leave no trace in
 * the prices. `joined` folds minutes into a single bar to set beside the day.
 */
import { DAY, HOUR, MINUTE, dayOf, schedules } from './schedule';
import { Walk, type Bar } from './walk';

const temper = { symbol: 'A&B', price: 10_000, volatility: 0.02, growth: 0.05, volume: 300 };
const monday = Date.UTC(2026, 11, 21);

describe.each(['always', 'exchange', 'auction'] as const)('a walk that trades %s', (name) => {
  const schedule = schedules[name];
  const walk = new Walk('seed', { ...temper, schedule });
  const index = schedule.indexOf(dayOf(monday));
  const day = walk.day(index);

  it('tells the same day by its minutes and by its steps', () => {
    expect(joined(walk.minutes(index))).toEqual(day);
    for (const at of [0, schedule.minutes - 1]) {
      const start = monday + (schedule.from + at) * MINUTE;
      // One millisecond before its end a minute has done 599 of its 600 steps. The high and the
      // low have been touched by then, but the close has not, so it is taken from `whole`.
      const { volume, ...prices } = walk.minuteUntil(start + MINUTE - 1)!;
      const whole = walk.minutes(index)[at]!;
      expect({ ...prices, close: whole.close }).toEqual({ ...whole, volume: undefined });
      expect(volume).toBeLessThanOrEqual(whole.volume);
    }
  });

  it('is the same whatever was asked before', () => {
    const time = monday + (schedule.from + 3) * MINUTE + 12_345;
    const other = new Walk('seed', { ...temper, schedule });
    expect(other.at(time)).toBe(walk.at(time));
    expect(new Walk('another seed', { ...temper, schedule }).day(index)).not.toEqual(day);
  });

  it('stands still while the market is closed', () => {
    if (name === 'always') return;
    expect(walk.at(monday + schedule.from * MINUTE - 1)).toBe(walk.day(index - 1).close);
    expect(walk.at(monday + schedule.to * MINUTE + HOUR)).toBe(day.close);
  });
});

it('never leaps from one day to the next where there is no night', () => {
  const walk = new Walk('seed', { ...temper, schedule: schedules.always });
  // Without a night the day opens at the last close, so just one step lies between these moments.
  expect(Math.abs(walk.at(monday + DAY) - walk.at(monday + DAY - 1))).toBeLessThan(20);
});

function joined(bars: readonly Bar[]): Bar {
  return {
    open: bars[0]!.open,
    close: bars.at(-1)!.close,
    high: Math.max(...bars.map((bar) => bar.high)),
    low: Math.min(...bars.map((bar) => bar.low)),
    volume: bars.reduce((sum, bar) => sum + bar.volume, 0),
  };
}
