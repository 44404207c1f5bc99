/** The period that a history filter shows. */
export enum PeriodKind {
  ALL = 0,
  TODAY = 1,
  WEEK = 2,
  MONTH = 3,
  CUSTOM = 4,
}

const DAY = 86_400_000;

/** In milliseconds since 1970; 0 where the period has no start of its own. Days are those of UTC. */
export function getPeriodStartTime(kind: PeriodKind, now = new Date()): number {
  const today = now.getTime() - (now.getTime() % DAY);
  switch (kind) {
    case PeriodKind.TODAY:
      return today;
    case PeriodKind.WEEK:
      // from Sunday
      return today - now.getUTCDay() * DAY;
    case PeriodKind.MONTH:
      return today - (now.getUTCDate() - 1) * DAY;
    default:
      return 0;
  }
}
