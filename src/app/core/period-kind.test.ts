/*
 * Checks period starts at fixed moments, so that neither today's date nor the time zone matters.
 */
import { PeriodKind, getPeriodStartTime } from './period-kind';

const { ALL, TODAY, WEEK, MONTH, CUSTOM } = PeriodKind;

it('begins a period at midnight in UTC, a week on Sunday', () => {
  // a Wednesday, on a phone in whichever time zone
  const start = (kind: PeriodKind) => getPeriodStartTime(kind, new Date('2026-07-15T12:00:00Z'));
  const days = [TODAY, WEEK, MONTH].map((kind) => new Date(start(kind)).toISOString());
  // Wednesday is day 3, so the week starts on 15 - 3 = 12.
  expect(days).toEqual(['2026-07-15', '2026-07-12', '2026-07-01'].map((day) => `${day}T00:00:00.000Z`));
  expect([start(ALL), start(CUSTOM)]).toEqual([0, 0]);
});

it('counts back from the day of UTC while the phone still has the day before', () => {
  // the evening of Tuesday the 14th in America
  const now = Object.assign(new Date('2026-07-15T02:00:00Z'), { getDay: () => 2, getDate: () => 14 });
  // The local getters would give 15 - 2 = 13 and 15 - 13 = 2 instead.
  const days = [WEEK, MONTH].map((kind) => new Date(getPeriodStartTime(kind, now)).toISOString());
  expect(days).toEqual(['2026-07-12T00:00:00.000Z', '2026-07-01T00:00:00.000Z']);
});
