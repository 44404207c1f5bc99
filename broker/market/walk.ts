import { bell, bellAt, hash, seeded } from './random';
import { DAY, MINUTE, dayOf, type Schedule } from './schedule';

/** Prices are whole ticks. */
export interface Bar {
  open: number;
  high: number;
  low: number;
  close: number;
  volume: number;
}

export interface Temper {
  symbol: string;
  schedule: Schedule;
  /** The price around which the walk moves nowadays, in ticks. */
  price: number;
  /** How far a day usually goes, as a part of the price. */
  volatility: number;
  /** Growth in a year, as a part of the price. */
  growth: number;
  /** What is traded in a usual minute. */
  volume: number;
}

/** Prices change at most so often, in milliseconds. */
export const STEP = 100;
const STEPS = MINUTE / STEP;
const NOWADAYS = Date.UTC(2026, 11, 1) / DAY;
const KEPT_DAYS = 100;

/** As many days as the walks know, from the first one of the world: a power of two. */
const DAYS = 2 ** 14;
/** Beyond so many days the price has forgotten where it was. */
const MEMORY = 2 ** 7;

/**
 * The price of one instrument at every moment, by nothing but the seed and the calendar. The minutes of a day lead
 * from its open to its close between its low and its high and touch both, and so do the steps of a minute. Bars of
 * every period therefore tell the same story.
 */
export class Walk {
  private readonly minutesOfDays = new Map<number, readonly Bar[]>();
  private minute: { start: number; path: Int32Array } = { start: -1, path: new Int32Array() };
  private readonly key: number;

  constructor(
    private readonly seed: string,
    private readonly temper: Temper,
  ) {
    this.key = hash(`${seed} ${temper.symbol}`);
  }

  /** A trading day, by its number in the schedule. */
  day(index: number): Bar {
    const { schedule, volatility, volume } = this.temper;
    const random = seeded(this.seed, this.temper.symbol, 'day', index);
    const [before, close] = [this.closeOf(index - 1), this.closeOf(index)];
    const swing = before * volatility;
    const isNightless = schedule.minutes === 24 * 60;
    const open = isNightless ? before : atLeastOne(before + 0.3 * swing * bell(random));
    return {
      open,
      close,
      high: atLeastOne(Math.max(open, close) + swing * (0.2 + 0.4 * random())),
      low: atLeastOne(Math.min(open, close) - swing * (0.2 + 0.4 * random())),
      volume: Math.round(volume * schedule.minutes * (0.6 + 0.8 * random())),
    };
  }

  /** The trading minutes of a day. */
  minutes(index: number): readonly Bar[] {
    let minutes = this.minutesOfDays.get(index);
    if (!minutes) {
      minutes = this.split(index);
      this.minutesOfDays.set(index, minutes);
      if (this.minutesOfDays.size > KEPT_DAYS) {
        this.minutesOfDays.delete(this.minutesOfDays.keys().next().value!);
      }
    }
    return minutes;
  }

  /**
   * The minute that holds this moment, as far as it has gone; none while the market is closed. `shift` moves the
   * price at each moment by so many ticks.
   */
  minuteUntil(time: number, shift = (_time: number) => 0): Bar | null {
    const { schedule } = this.temper;
    if (!schedule.isOpen(time)) return null;
    const start = Math.floor(time / MINUTE) * MINUTE;
    const whole = this.minutes(schedule.indexOf(dayOf(time)))[(start % DAY) / MINUTE - schedule.from]!;
    const path = this.pathOf(start, whole);
    const steps = Math.floor((time - start) / STEP);
    const open = path[0]! + shift(start);
    const bar = { open, high: open, low: open, close: open, volume: 0 };
    for (let i = 1; i <= steps; i++) {
      bar.close = path[i]! + shift(start + i * STEP);
      if (bar.close > bar.high) bar.high = bar.close;
      if (bar.close < bar.low) bar.low = bar.close;
    }
    bar.volume = Math.floor((whole.volume * steps) / STEPS);
    return bar;
  }

  at(time: number): number {
    const { schedule } = this.temper;
    const day = dayOf(time);
    const index = schedule.indexOf(day);
    const minute = Math.floor((time % DAY) / MINUTE) - schedule.from;
    if (!schedule.tradesOn(day) || minute < 0) return this.day(index - 1).close;
    if (minute >= schedule.minutes) return this.day(index).close;
    const bar = this.minutes(index)[minute]!;
    const start = Math.floor(time / MINUTE) * MINUTE;
    const step = Math.floor((time - start) / STEP);
    return step ? this.pathOf(start, bar)[step]! : bar.open;
  }

  /** What has been traded on the day of this moment so far. */
  volumeUntil(time: number): number {
    const { schedule } = this.temper;
    if (!schedule.tradesOn(dayOf(time))) return 0;
    const minutes = this.minutes(schedule.indexOf(dayOf(time)));
    const minute = Math.floor((time % DAY) / MINUTE) - schedule.from;
    let volume = this.minuteUntil(time)?.volume ?? 0;
    for (let i = 0; i < Math.min(minute, minutes.length); i++) volume += minutes[i]!.volume;
    return volume;
  }

  private closeOf(index: number): number {
    const { schedule, price, growth, volatility } = this.temper;
    const years = (schedule.dayAt(index) - NOWADAYS) / 365;
    return atLeastOne(price * (1 + growth) ** years * Math.exp(volatility * this.deviation(index)));
  }

  /** How far the price strays on a day: halfway between two others, and a chance bit off. */
  private deviation(index: number): number {
    let [low, high, atLow, atHigh] = [0, DAYS, 0, 0];
    while (high - low > 1) {
      const middle = (low + high) / 2;
      const away = Math.sqrt(Math.min(high - low, MEMORY)) / 2;
      const atMiddle = (atLow + atHigh) / 2 + away * bellAt(this.key, middle);
      if (index < middle) [high, atHigh] = [middle, atMiddle];
      else [low, atLow] = [middle, atMiddle];
    }
    return atLow;
  }

  private split(index: number): readonly Bar[] {
    const day = this.day(index);
    const random = seeded(this.seed, this.temper.symbol, index);
    const count = this.temper.schedule.minutes;
    const path = between(day, count, random);
    const wick = (day.high - day.low) / Math.sqrt(count);
    let traded = 0;
    return Array.from({ length: count }, (_, i) => {
      const open = path[i]!;
      const close = path[i + 1]!;
      const soFar =
        i + 1 === count ? day.volume : Math.floor((day.volume * (i + 1 + random() - 0.5)) / count);
      const volume = soFar - traded;
      traded = soFar;
      return {
        open,
        close,
        high: Math.min(day.high, Math.max(open, close) + Math.floor(random() * wick)),
        low: Math.max(day.low, Math.min(open, close) - Math.floor(random() * wick)),
        volume,
      };
    });
  }

  private pathOf(start: number, minute: Bar): Int32Array {
    if (this.minute.start !== start) {
      const random = seeded(this.seed, this.temper.symbol, 'minute', start);
      this.minute = { start, path: between(minute, STEPS, random) };
    }
    return this.minute.path;
  }
}

const atLeastOne = (price: number) => Math.max(1, Math.round(price));

/** A way from the open to the close in so many steps that touches the high and the low and never leaves them. */
function between(bar: Bar, steps: number, random: () => number): Int32Array {
  const path = new Int32Array(steps + 1);
  const [high, low] = [1 + Math.floor(random() * (steps - 2)), 1 + Math.floor(random() * (steps - 2))];
  const stations = [
    [0, bar.open],
    [high, bar.high],
    [low === high ? high + 1 : low, bar.low],
    [steps, bar.close],
  ] as [number, number][];
  stations.sort((a, b) => a[0] - b[0]);
  const swing = (0.6 * (bar.high - bar.low)) / Math.sqrt(steps);
  path[0] = bar.open;
  for (let i = 1; i < stations.length; i++) {
    const [from, start] = stations[i - 1]!;
    const [to, end] = stations[i]!;
    let at = start;
    for (let step = from + 1; step < to; step++) {
      // ever drawn towards the next station
      at = reflected(at + (end - at) / (to - step + 1) + swing * bell(random), bar.low, bar.high);
      path[step] = Math.round(at);
    }
    path[to] = end;
  }
  return path;
}

function reflected(value: number, low: number, high: number): number {
  if (value > high) return Math.max(low, 2 * high - value);
  if (value < low) return Math.min(high, 2 * low - value);
  return value;
}
