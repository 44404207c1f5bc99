import { FullDateTimeFormatter, setUtcDateTime } from './dates';

/** How a field shows seconds since 1970, and reads what was typed into it. */
export const timeText = {
  write: (seconds: number) => FullDateTimeFormatter.format(seconds * 1000),
  read: readTime,
};

export type TimeText = typeof timeText;

const STRICT = /[0-3]\d\.[01]\d\.[12]\d{3} [0-5]\d:[0-5]\d/;
const FIXED_PLACES = /^(\d\d).(\d\d).(\d{4}).(\d\d).(\d\d)/;
const LOOSE = /^(\d+)\.(\d{1,2})\.(\d{0,4}) (\d{0,2}):(\d*)$/;

/**
 * Seconds since 1970 of "31.12.2021 09:05" or "1.2.2021 9:", in UTC; null for any other text. What is too large for
 * its month or its day carries over.
 */
function readTime(text: string): number | null {
  const fields = STRICT.test(text) ? FIXED_PLACES.exec(text)?.slice(1).map(Number) : looseFields(text);
  if (!fields) return null;
  const [day, month, year, hour, minute] = fields;
  const seconds = setUtcDateTime(year, month - 1, day, hour, minute) / 1000;
  return seconds < 0 ? null : seconds;
}

function looseFields(text: string): number[] | null {
  const match = LOOSE.exec(text);
  if (!match) return null;
  const [day, month, written, hour, minute] = match.slice(1).map(Number);
  const year = match[3] === '' ? 2000 : written + (written < 100 ? 1900 : 0);
  const isValid = day >= 1 && day <= 31 && month >= 1 && month <= 12 && year >= 1970 && year <= 2500;
  return isValid && hour < 60 && minute < 60 ? [day, month, year, hour, minute] : null;
}
