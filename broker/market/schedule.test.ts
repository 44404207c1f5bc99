/*
 * Checks the numbering of trading days, the openings and closings, and the last moment of trading
 * against fixed UTC times around a weekend, where the three schedules differ most.
 */
import { DAY, HOUR, MINUTE, dayOf, schedules } from './schedule';

/**
 * The Z makes the result independent of the time zone of the machine.
 */
const at = (text: string) => Date.parse(`${text}Z`);

describe('Schedule', () => {
  it.each(['always', 'exchange', 'auction'] as const)(
    'numbers the trading days of "%s" without a gap',
    (name) => {
      const schedule = schedules[name];
      const first = schedule.indexOf(dayOf(at('2026-12-21T00:00')));
      // Nine days in a row cross at least one weekend: for "auction" they are nine Mondays.
      const days = Array.from({ length: 9 }, (_, i) => schedule.dayAt(first + i));
      expect(days.map((day) => schedule.indexOf(day))).toEqual(days.map((_, i) => first + i));
      expect(days.every((day) => schedule.tradesOn(day))).toBe(true);
    },
  );

  it('knows the next opening and closing', () => {
    const { exchange, always } = schedules;
    const friday = at('2026-12-25T15:00');
    expect([exchange.isOpen(friday), exchange.nextChange(friday)]).toEqual([true, at('2026-12-25T15:30')]);
    const evening = at('2026-12-25T15:30');
    // The closing minute no longer counts as open, and Friday's close leads to Monday.
    expect([exchange.isOpen(evening), exchange.nextChange(evening)]).toEqual([false, at('2026-12-28T07:00')]);
    // midnight of the server
    expect(always.nextChange(at('2026-12-25T20:59'))).toBe(at('2026-12-25T21:00'));
    expect(always.periods(at('2026-12-25T21:00'), 2)).toEqual([
      { from: at('2026-12-25T21:00'), to: at('2026-12-26T21:00') },
      { from: at('2026-12-26T21:00'), to: at('2026-12-27T21:00') },
    ]);
  });

  it.each([
    ['exchange', '2026-12-25T15:29', '2026-12-25T15:29'],
    ['exchange', '2026-12-25T15:30', '2026-12-25T15:29:59.999'],
    ['exchange', '2026-12-28T06:59', '2026-12-25T15:29:59.999'],
    ['auction', '2026-12-27T12:00', '2026-12-21T09:04:59.999'],
  ] as const)('of "%s" knows at %s that it last traded at %s', (name, now, last) => {
    // While open the answer is the time itself, otherwise the last millisecond before the latest
    // close.
    expect(schedules[name].lastTrading(at(now))).toBe(at(last));
  });

  it('lists more than a week of periods', () => {
    const periods = schedules.exchange.periods(at('2026-12-26T12:00'), 7);
    expect(periods).toHaveLength(7);
    // From Monday's opening at 07:00 to the close at 15:30 on Tuesday of the week after.
    expect(periods[6]!.to - periods[0]!.from).toBe(8 * DAY + 8 * HOUR + 30 * MINUTE);
  });
});
