/** Times are milliseconds since 1970; every field and text shows their UTC wall clock. */
export interface DateFormatter {
  format(time: number): string;
  /** For measuring the room that a text needs. */
  getPattern(): string;
}

/**
 * Indexed by getUTCMonth, which counts from 0; the numeric month adds 1 instead.
 */
const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

const dayLength = 86_400_000;

const two = (field: number) => (field < 10 ? `0${field}` : String(field));

type Write = (date: Date) => string;

const day: Write = (date) => two(date.getUTCDate());
const month: Write = (date) => two(date.getUTCMonth() + 1);
const monthName: Write = (date) => months[date.getUTCMonth()]!;
const year: Write = (date) => String(date.getUTCFullYear());
const minutes: Write = (date) => `${two(date.getUTCHours())}:${two(date.getUTCMinutes())}`;
const seconds: Write = (date) => `${minutes(date)}:${two(date.getUTCSeconds())}`;
const fullDate: Write = (date) => `${day(date)}.${month(date)}.${year(date)}`;

/**
 * The pattern is only handed back by getPattern. The text comes from write alone, so changing one
 * leaves the other as it was.
 */
function formatter(pattern: string, write: Write): DateFormatter {
  return { format: (time) => write(new Date(time)), getPattern: () => pattern };
}

export const CommonDateFormatter = formatter('dd.MM.yyyy', fullDate);
export const CommonTimeFormatter = formatter('HH:mm', minutes);
export const TimeWithSecondsFormatter = formatter('HH:mm:ss', seconds);
export const FullDateTimeFormatter = formatter(
  'dd.MM.yyyy HH:mm',
  (date) => `${fullDate(date)} ${minutes(date)}`,
);
export const FullDateTimeWithSecFormatter = formatter(
  'dd.MM.yyyy HH:mm:ss',
  (date) => `${fullDate(date)} ${seconds(date)}`,
);
export const LongDateTimeFormatter = formatter(
  'dd MMMM yyyy HH:mm',
  (date) => `${day(date)} ${monthName(date)} ${year(date)}, ${minutes(date)}`,
);
export const LongDayOfMonthFormatter = formatter('dd MMM', (date) => `${day(date)} ${monthName(date)}`);
export const ShortDayOfMonthFormatter = formatter('dd/MM', (date) => `${day(date)}/${month(date)}`);
export const ShortMonthOfYearFormatter = formatter('MM.yy', (date) => `${month(date)}.${year(date)}`);

/**
 * Compares whole UTC days, for times from 1970 on: 86,399,999 is still in day 0, and 86,400,000
 * starts day 1.
 */
export function isSameDay(a: number, b: number): boolean {
  return Math.trunc(a / dayLength) === Math.trunc(b / dayLength);
}

/**
 * Keeps the time of day, because UTC has no daylight saving. A negative count goes back.
 */
export function addDays(time: number, count: number): number {
  return time + count * dayLength;
}

/** A day that the month lacks runs on into the next one: 31 January and a month is 3 March. */
export function addMonths(time: number, count: number): number {
  const date = new Date(time);
  // A month outside 0 to 11 carries into the year: December plus 2 is month 13, February of the
  // next year. setUTCMonth returns the new time in milliseconds.
  return date.setUTCMonth(date.getUTCMonth() + count);
}

/** Year by year, so that 29 February becomes 1 March for good. */
export function addYears(time: number, count: number): number {
  let result = time;
  // Each step starts from the last result: 29 February 2024 becomes 1 March 2025 and is still 1
  // March in 2028, where one jump of 48 months would give 29 February. A negative count steps
  // back, and 0 returns the time unchanged.
  for (let i = 0; i < Math.abs(count); i++) result = addMonths(result, 12 * Math.sign(count));
  return result;
}
