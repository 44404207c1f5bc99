/*
 * Checks the two conversions between minutes and a bar's unit and count, and the cases where they
 * do not mirror each other.
 */
import { ChartTimeframe, minutesToTimeframe, timeframeToMinutes } from './timeframes';

const { Minute, Day, Week, Month, Tick, Hour } = ChartTimeframe;

describe('timeframes', () => {
  it.each([
    [1, Minute, 1],
    [240, Minute, 240],
    [1440, Day, 1],
    [2880, Day, 2],
    [10080, Week, 1],
    [43200, Month, 1],
  ])('knows %i minutes both ways', (minutes, timeframe, count) => {
    expect(minutesToTimeframe(minutes)).toEqual({ timeFrame: timeframe, frameCount: count });
    expect(timeframeToMinutes({ timeframe, count })).toBe(minutes);
  });

  // 1500 divides evenly by none of 43200, 10080 and 1440, so the fallback comes back, not 1500
  // minutes.
  it('takes one minute for a period of no whole days', () => {
    expect(minutesToTimeframe(1500)).toEqual({ timeFrame: Minute, frameCount: 1 });
  });

  // One way only: 240 minutes come back as Minute, never as Hour.
  it.each([
    [Hour, 4, 240],
    [Tick, 7, 7],
    [null, 7, 7],
  ])('reads unit %s', (timeframe, count, minutes) => {
    expect(timeframeToMinutes({ timeframe, count })).toBe(minutes);
  });
});
