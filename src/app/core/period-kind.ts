/** The period that a history filter shows. */
export enum PeriodKind {
  ALL = 0,
  TODAY = 1,
  WEEK = 2,
  MONTH = 3,
  CUSTOM = 4,
}
