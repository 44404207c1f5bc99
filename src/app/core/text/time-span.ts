/** A count for each unit, as parameters of a translated text. */
export type TimeSpanRecord = Record<TimeSpan, number>;

export enum TimeSpan {
  YEAR = 'y',
  MONTH = 'mn',
  WEEK = 'w',
  DAY = 'dd',
  HOUR = 'hh',
  MINUTE = 'mm',
  SECOND = 'ss',
}

const seconds: TimeSpanRecord = { y: 31536000, mn: 2592000, w: 604800, dd: 86400, hh: 3600, mm: 60, ss: 1 };

/** Splits what is left into whole units, down to `smallest`; nothing once the moment has passed. */
export function timeSpans(milliseconds: number, smallest = TimeSpan.SECOND): TimeSpanRecord | undefined {
  let left = Math.floor(milliseconds / 1000);
  if (left <= 0) return undefined;

  const spans: TimeSpanRecord = { y: 0, mn: 0, w: 0, dd: 0, hh: 0, mm: 0, ss: 0 };
  for (const unit of Object.values(TimeSpan)) {
    if (seconds[unit] < seconds[smallest]) break;
    spans[unit] = Math.floor(left / seconds[unit]);
    left %= seconds[unit];
  }
  return spans;
}
