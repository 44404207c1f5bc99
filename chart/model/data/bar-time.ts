import { ChartPeriod } from '../../ground/enums';

/** Periods are minutes; their sign only matters to the view. Times are seconds since 1970. */

const { D1, W1, MN1 } = ChartPeriod;
const FIRST_MONDAY = 4 * 86400;

/** From one bar to the next. */
export function barStep(period: number): number {
  return 60 * Math.abs(period);
}

const monthsIn = (period: number) => (period !== 0 && period % MN1 === 0 ? Math.abs(period / MN1) : 0);

function monthOf(time: number): number {
  const date = new Date(time * 1000);
  return date.getUTCFullYear() * 12 + date.getUTCMonth();
}

/** Whether a price at `time` comes after the bar that opened at `lastBar`. */
export function opensBar(time: number, period: number, lastBar: number): boolean {
  const months = monthsIn(period);
  return months ? monthOf(time) - monthOf(lastBar) >= months : time >= lastBar + barStep(period);
}

/**
 * When the bar opens that a price at `time` begins. Weeks are counted on from the last bar, as the host decides
 * on which day they begin; months begin with the calendar's (UTC).
 */
export function barStart(time: number, period: number, lastBar = NaN): number {
  if (monthsIn(period)) return Date.UTC(0, monthOf(time) - 1900 * 12) / 1000;
  const firstWeek = Number.isNaN(lastBar) ? FIRST_MONDAY : lastBar;
  const origin = period !== 0 && period % W1 === 0 ? firstWeek : 0;
  return origin + Math.floor((time - origin) / barStep(period)) * barStep(period);
}

/**
 * The calendar day on which a bar opens, to be read with the UTC getters: the device's own, but bars of a day or longer
 * open at midnight UTC, which is another day west of Greenwich.
 */
export function openingDay(time: number, period: number): Date {
  const date = new Date(time * 1000);
  const isShort = Math.abs(period) < D1;
  return isShort ? new Date(date.getTime() - date.getTimezoneOffset() * 60_000) : date;
}

/** Where an older bar stands: on the period's grid, but weeks and months stay where the host has them. */
export function historyBarTime(time: number, period: number): number {
  return Math.abs(period) > D1 ? time : barStart(time, period);
}

/** A short name of the period: "15", "h4", "D1", "W1", "M1". */
export function periodLabel(minutes: number): string {
  if (minutes < 0) return String(-minutes);
  if (minutes < D1) return minutes % 60 === 0 ? `h${minutes / 60}` : String(minutes);
  if (minutes % MN1 === 0) return `M${minutes / MN1}`;
  if (minutes % W1 === 0) return `W${minutes / W1}`;
  return minutes % D1 === 0 ? `D${minutes / D1}` : '0';
}
