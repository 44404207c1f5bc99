import { CorporateEventPeriod } from '@store/events/model';

/** The periods that one tap chooses. */
export const readyPeriods = [
  { period: CorporateEventPeriod.TODAY, text: 'corp-events.header.today' },
  { period: CorporateEventPeriod.WEEK, text: 'corp-events.header.week' },
  { period: CorporateEventPeriod.MONTH, text: 'corp-events.header.month' },
] as const;
