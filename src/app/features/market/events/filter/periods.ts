import type { Dayjs } from '@core/text/dates';
import { CorporateEventPeriod, type DateRange } from '@store/events/model';

/** The periods that one tap chooses. */
export const readyPeriods = [
  { period: CorporateEventPeriod.TODAY, text: 'corp-events.header.today', unit: 'day' },
  { period: CorporateEventPeriod.WEEK, text: 'corp-events.header.week', unit: 'isoWeek' },
  { period: CorporateEventPeriod.MONTH, text: 'corp-events.header.month', unit: 'month' },
] as const;
export type ReadyPeriod = (typeof readyPeriods)[number];

export const rangeOf = ({ unit }: ReadyPeriod, now: Dayjs): DateRange => ({
  from: now.startOf(unit),
  to: now.endOf(unit),
});
