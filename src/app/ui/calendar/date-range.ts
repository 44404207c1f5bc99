import type { Dayjs } from '@core/text/dates';

export interface DateRange {
  from: Dayjs;
  /** Absent while the end is open. */
  to?: Dayjs | undefined;
}

export type RangeEnd = 'from' | 'to';

/** What picking a day does to the range. With `wholeDays` it runs from the start of a day to the end of one. */
export function pickDay(range: DateRange, end: RangeEnd, day: Dayjs, wholeDays: boolean): DateRange {
  const { from, to } = range;
  if (end === 'to') {
    const time = to ?? from;
    return { from, to: wholeDays ? day.endOf('day') : atTime(day, time.hour(), time.minute()) };
  }
  const start = wholeDays ? day.startOf('day') : atTime(day, from.hour(), from.minute());
  return { from: start, to: to && start.isBefore(to) ? to : undefined };
}

export function atTime(day: Dayjs, hour: number, minute: number): Dayjs {
  return day.hour(hour).minute(minute);
}
