/*
 * Checks the three ready periods against a Sunday afternoon whose week began in the year before,
 * on Monday 28 December.
 */
import { dayjs } from '@core/text/dates';
import { rangeOf, readyPeriods } from './periods';

it('a Sunday ends its week', () => {
  const ranges = readyPeriods.map((period) => rangeOf(period, dayjs('2027-01-03T15:00')));
  expect(
    ranges.map(({ from, to }) => [from, to!].map((end) => end.format('DD.MM. HH:mm')).join(' - ')),
  ).toEqual(['03.01. 00:00 - 03.01. 23:59', '28.12. 00:00 - 03.01. 23:59', '01.01. 00:00 - 31.01. 23:59']);
});
