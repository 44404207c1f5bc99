/*
 * Compares the date and number formatters with literal texts, using UTC times throughout, so that
 * the results don't depend on the machine's time zone.
 */
import * as dates from './dates';
import { convertDoubleToString, decimalFormat, valueText } from './numbers';

it.each<[keyof typeof dates, string]>([
  ['CommonDateFormatter', '05.03.2024'],
  ['CommonTimeFormatter', '04:07'],
  ['FullDateTimeFormatter', '05.03.2024 04:07'],
  ['FullDateTimeWithSecFormatter', '05.03.2024 04:07:09'],
  ['LongDateTimeFormatter', '05 Mar 2024, 04:07'],
  ['LongDayOfMonthFormatter', '05 Mar'],
  ['ShortDayOfMonthFormatter', '05/03'],
  ['ShortMonthOfYearFormatter', '03.2024'],
  ['TimeWithSecondsFormatter', '04:07:09'],
])('%s writes %s', (name, text) => {
  const formatter = dates[name] as dates.DateFormatter;
  // Month 2 is March, since Date.UTC counts months from 0.
  expect(formatter.format(Date.UTC(2024, 2, 5, 4, 7, 9))).toBe(text);
});

// Both are leap years, so 29 February exists in them; 24 shows that a two-digit year isn't moved
// into the 1900s.
it.each([2024, 24])('makes a time of its fields in the year %i, and reads them again', (year) => {
  const time = dates.setUtcDateTime(year, 1, 29, 23, 59);
  const readers = [dates.year, dates.month, dates.dayOfMonth, dates.hour, dates.minute, dates.second];
  expect(readers.map((read) => read(time))).toEqual([year, 2, 29, 23, 59, 0]);
});

it('moves through the calendar', () => {
  const day = (year: number, month: number, date: number) => Date.UTC(year, month - 1, date, 7);
  expect(dates.addMonths(day(2023, 1, 31), 1)).toBe(day(2023, 3, 3));
  expect(dates.addMonths(day(2024, 1, 31), -13)).toBe(day(2022, 12, 31));
  // The first step lands on 1 March 2025 and the later ones stay on that day; 48 months at once
  // would give 29 February 2028.
  expect(dates.addYears(day(2024, 2, 29), 4)).toBe(day(2028, 3, 1));
  expect(dates.addDays(day(2024, 2, 29), 1)).toBe(day(2024, 3, 1));
  // 07:00 on the next day less 7 hours is midnight, the first moment of 2 March.
  expect(dates.isSameDay(day(2024, 3, 1), dates.addDays(day(2024, 3, 1), 1) - 7 * 3_600_000)).toBe(false);
});

it('writes numbers with as many digits as asked', () => {
  expect([decimalFormat(12.6, 0), decimalFormat(1.5, 3), decimalFormat(-12345.678, -1)]).toEqual([
    '13',
    '1.500',
    '-12346',
  ]);
  expect([valueText({ value: 0.25, digits: 3 }), valueText({ value: 0.25, digits: -1 })]).toEqual([
    '0.250',
    '0.25',
  ]);
  // toFixed takes at most 100 digits; the dot in the pattern demands that some message follows the
  // prefix.
  expect(() => convertDoubleToString(1, 1000)).toThrow(/^convertDoubleToString: ./);
});
