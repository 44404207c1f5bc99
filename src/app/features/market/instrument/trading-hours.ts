import { type Dayjs, dayjs } from '@core/text/dates';
import type { TradingHours } from '@sdk/aggregator/quotes';

export interface TradingDay {
  /** 0 is Sunday. */
  readonly weekDay: number;
  /** In English: "Mo". */
  readonly weekDayText: string;
}

/** A period of trading, or a day without any, which has no times. */
export interface TradingPeriod extends TradingDay {
  readonly dateText: string;
  readonly fromUTC?: Dayjs;
  readonly toUTC?: Dayjs;
  readonly fromTimeText?: string;
  readonly toTimeText?: string;
}

/** A week of trading, by each clock with the days that it has there. */
export interface TradingHoursTable {
  /** Those of the server. */
  readonly days: readonly TradingDay[];
  readonly serverTime: readonly TradingPeriod[];
  readonly localTime: readonly TradingPeriod[];
}

const ROWS = 7;

/** Times are read in UTC. `toLocal` leads from one of the server's to that of the device on the same day. */
export function tradingHoursTable(
  { records, startingFrom }: TradingHours,
  toLocal: (serverTime: Dayjs) => Dayjs,
): TradingHoursTable {
  const start = dayjs.utc(startingFrom ?? 0);
  // openings and closings in turn
  const times = (records ?? []).map(({ timestamp }) => dayjs.utc(timestamp ?? 0));
  const serverTime = weekOf(times, start);
  return {
    days: serverTime.map(({ weekDay, weekDayText }) => ({ weekDay, weekDayText })),
    serverTime,
    localTime: weekOf(times.map(toLocal), toLocal(start)),
  };
}

/** The periods from the start on, with the days between them. It ends before the first weekday comes again. */
function weekOf(times: readonly Dayjs[], start: Dayjs): TradingPeriod[] {
  const week: TradingPeriod[] = [];
  for (let i = 0; i + 1 < times.length; i += 2) {
    const [from, to] = [times[i]!, times[i + 1]!];
    const last = week.at(-1);
    const idle = last ? daysBetween(last.weekDay, from.day()) : from.diff(start, 'day');
    for (let daysBefore = idle; daysBefore > 0; daysBefore--) {
      week.push(dateOf(from.subtract(daysBefore, 'day')));
    }
    if (week.length > 1 && (week.at(-1)!.weekDay + 1) % 7 === week[0]!.weekDay) break;
    week.push(period(from, to));
  }
  return week.slice(0, ROWS);
}

/** Whole days between two weekdays; none when they follow each other or are the same. */
const daysBetween = (earlier: number, later: number) => ((later - earlier + 7) % 7) - 1;

function dateOf(time: Dayjs): TradingPeriod {
  return {
    weekDay: time.day(),
    weekDayText: time.locale('en').format('dd'),
    dateText: time.format('DD/MM'),
  };
}

const period = (fromUTC: Dayjs, toUTC: Dayjs): TradingPeriod => ({
  ...dateOf(fromUTC),
  fromUTC,
  toUTC,
  fromTimeText: fromUTC.format('HH:mm'),
  toTimeText: toUTC.format('HH:mm'),
});
