/** Times are milliseconds since 1970; every field and text shows their UTC wall clock. */
export interface DateFormatter {
  format(time: number): string;
  /** For measuring the room that a text needs. */
  getPattern(): string;
}

const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

const dayLength = 86_400_000;

const two = (field: number) => (field < 10 ? `0${field}` : String(field));

export const year = (time: number) => new Date(time).getUTCFullYear();
/** 1 to 12. */
export const month = (time: number) => new Date(time).getUTCMonth() + 1;
export const dayOfMonth = (time: number) => new Date(time).getUTCDate();
export const hour = (time: number) => new Date(time).getUTCHours();
export const minute = (time: number) => new Date(time).getUTCMinutes();
export const second = (time: number) => new Date(time).getUTCSeconds();

/** The time with these fields; months count from 0 here. */
export function setUtcDateTime(
  year: number,
  month: number,
  day: number,
  hour: number,
  minute: number,
): number {
  // `Date.UTC` would take the year 24 for 1924
  return new Date(0).setUTCFullYear(year, month, day) + (hour * 60 + minute) * 60_000;
}

type Write = DateFormatter['format'];

const dayText: Write = (time) => two(dayOfMonth(time));
const monthText: Write = (time) => two(month(time));
const monthName: Write = (time) => months[month(time) - 1]!;
const minutes: Write = (time) => `${two(hour(time))}:${two(minute(time))}`;
const seconds: Write = (time) => `${minutes(time)}:${two(second(time))}`;
const fullDate: Write = (time) => `${dayText(time)}.${monthText(time)}.${year(time)}`;

/* @__NO_SIDE_EFFECTS__ */
function formatter(pattern: string, format: Write): DateFormatter {
  return { format, getPattern: () => pattern };
}

export const CommonDateFormatter = formatter('dd.MM.yyyy', fullDate);
export const CommonTimeFormatter = formatter('HH:mm', minutes);
export const TimeWithSecondsFormatter = formatter('HH:mm:ss', seconds);
export const FullDateTimeFormatter = formatter(
  'dd.MM.yyyy HH:mm',
  (time) => `${fullDate(time)} ${minutes(time)}`,
);
export const FullDateTimeWithSecFormatter = formatter(
  'dd.MM.yyyy HH:mm:ss',
  (time) => `${fullDate(time)} ${seconds(time)}`,
);
export const LongDateTimeFormatter = formatter(
  'dd MMMM yyyy HH:mm',
  (time) => `${dayText(time)} ${monthName(time)} ${year(time)}, ${minutes(time)}`,
);
export const LongDayOfMonthFormatter = formatter('dd MMM', (time) => `${dayText(time)} ${monthName(time)}`);
export const ShortDayOfMonthFormatter = formatter('dd/MM', (time) => `${dayText(time)}/${monthText(time)}`);
export const ShortMonthOfYearFormatter = formatter('MM.yy', (time) => `${monthText(time)}.${year(time)}`);

export function isSameDay(a: number, b: number): boolean {
  return Math.trunc(a / dayLength) === Math.trunc(b / dayLength);
}

export function addDays(time: number, count: number): number {
  return time + count * dayLength;
}

/** A day that the month lacks runs on into the next one: 31 January and a month is 3 March. */
export function addMonths(time: number, count: number): number {
  const date = new Date(time);
  return date.setUTCMonth(date.getUTCMonth() + count);
}

/** Year by year, so that 29 February becomes 1 March for good. */
export function addYears(time: number, count: number): number {
  let result = time;
  for (let i = 0; i < Math.abs(count); i++) result = addMonths(result, 12 * Math.sign(count));
  return result;
}
