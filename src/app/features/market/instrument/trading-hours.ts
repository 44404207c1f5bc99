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

/** A week of trading. The lists go side by side: the same place in each is the same day or period. */
export interface TradingHoursTable {
  readonly days: readonly TradingDay[];
  readonly serverTime: readonly TradingPeriod[];
  readonly localTime: readonly TradingPeriod[];
}

const ROWS = 7;

/** The shift leads from the server's time to that of the device, in minutes. */
export function tradingHoursTable(
  { records, startingFrom }: TradingHours,
  localShift: number,
): TradingHoursTable {
  const start = dayjs.utc(startingFrom ?? 0);
  // openings and closings in turn
  const times = (records ?? []).map(({ timestamp }) => dayjs.utc(timestamp ?? 0));
  const serverTime: TradingPeriod[] = [];
  const localTime: TradingPeriod[] = [];

  for (let i = 0; i + 1 < times.length; i += 2) {
    const [from, to] = [times[i]!, times[i + 1]!];
    const last = serverTime.at(-1);
    const idle = last ? daysBetween(last.weekDay, from.day()) : from.diff(start, 'day');
    for (let daysBefore = idle; daysBefore > 0; daysBefore--) {
      const closed = dateOf(from.subtract(daysBefore, 'day'));
      serverTime.push(closed);
      localTime.push(closed);
    }
    const previous = serverTime.at(-1);
    if (serverTime.length > 1 && previous && (previous.weekDay + 1) % 7 === start.day()) break;
    serverTime.push(period(from, to));
    localTime.push(period(from.add(localShift, 'minute'), to.add(localShift, 'minute')));
  }
  return {
    days: serverTime.slice(0, ROWS).map(({ weekDay, weekDayText }) => ({ weekDay, weekDayText })),
    serverTime: serverTime.slice(0, ROWS),
    localTime: localTime.slice(0, ROWS),
  };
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
