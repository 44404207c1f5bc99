import type { Listing } from './listing';
import type { Market } from './market';
import { DAY, FIRST_DAY, MINUTE, SECOND, dayOf } from './schedule';
import type { Bar } from './walk';

export interface TimedBar extends Bar {
  /** In seconds. */
  time: number;
}

export interface Block {
  id: number;
  bars: TimedBar[];
}

/** Bars shorter than a day are kept from here on. */
const FIRST_SHORT_DAY = Date.UTC(2025, 0, 1) / DAY;

/** How the bars of one period are numbered, and what each of them covers. */
interface Frame {
  /** Bars in a block. */
  size: number;
  /** The number of the bar that holds this moment, or of the last one before it. */
  barAt(listing: Listing, time: number): number;
  first(listing: Listing): number;
  bar(days: Days, listing: Listing, index: number): TimedBar | null;
}

/** Where bars come from: the market as it was shown, or for what is over the walk alone. */
interface Days {
  readonly today: number;
  day(listing: Listing, index: number): readonly Bar[];
  minutes(listing: Listing, index: number): readonly Bar[];
}

const finished: Days = {
  today: Infinity,
  day: ({ walk }, index) => [walk.day(index)],
  minutes: ({ walk }, index) => walk.minutes(index),
};

const underWay = (market: Market): Days => {
  const today = dayOf(market.time);
  return {
    today,
    // by hand a price is moved for minutes only
    day: (listing, index) =>
      listing.schedule.dayAt(index) < today - 1 ? [listing.walk.day(index)] : market.minutes(listing, index),
    minutes: (listing, index) => market.minutes(listing, index),
  };
};

/** Bars of so many minutes, on a grid that starts at midnight. */
function shortFrame(length: number): Frame {
  const cells = ({ schedule }: Listing) =>
    Math.ceil(schedule.to / length) - Math.floor(schedule.from / length);
  return {
    size: 480,
    barAt(listing, time) {
      const { schedule } = listing;
      const day = dayOf(time);
      const before = schedule.indexOf(day) * cells(listing);
      if (!schedule.tradesOn(day)) return before - 1;
      const minute = Math.min((time % DAY) / MINUTE, schedule.to - 1);
      return before + Math.max(-1, Math.floor(minute / length) - Math.floor(schedule.from / length));
    },
    first: (listing) => listing.schedule.indexOf(FIRST_SHORT_DAY) * cells(listing),
    bar(days, listing, index) {
      const { schedule } = listing;
      const day = Math.floor(index / cells(listing));
      const start = ((index % cells(listing)) + Math.floor(schedule.from / length)) * length;
      const from = Math.max(start - schedule.from, 0);
      const minutes = days.minutes(listing, day).slice(from, start + length - schedule.from);
      return joined(minutes, schedule.dayAt(day) * DAY + start * MINUTE);
    },
  };
}

/** Bars of whole days; `begin` is the day on which a bar begins, trading or not. */
function longFrame(size: number, indexOf: (day: number) => number, begin: (index: number) => number): Frame {
  return {
    size,
    barAt: (_, time) => indexOf(dayOf(time)),
    first: () => 0,
    bar(days, listing, index) {
      const { schedule } = listing;
      const bars: Bar[] = [];
      for (let i = schedule.indexOf(begin(index)); i < schedule.indexOf(begin(index + 1)); i++) {
        if (schedule.dayAt(i) > days.today) break;
        bars.push(...days.day(listing, i));
      }
      return joined(bars, begin(index) * DAY);
    },
  };
}

const months = (day: number) => {
  const date = new Date(day * DAY);
  return (date.getUTCFullYear() - 2000) * 12 + date.getUTCMonth();
};

const longFrames: Readonly<Record<number, Frame>> = {
  1440: longFrame(
    480,
    (day) => day - FIRST_DAY,
    (index) => FIRST_DAY + index,
  ),
  10080: longFrame(
    320,
    (day) => Math.floor((day - FIRST_DAY) / 7),
    (index) => FIRST_DAY + index * 7,
  ),
  43200: longFrame(80, months, (index) => Date.UTC(2000, index, 1) / DAY),
};

const frameOf = (minutes: number) => (minutes < 1440 ? shortFrame(minutes) : longFrames[minutes]);

/**
 * A block of bars of so many minutes each; 0 asks for the newest one. Blocks are numbered from 1 by the calendar,
 * and one that is over stays as it is for ever. Block 1 is the oldest.
 */
export function block(market: Market, listing: Listing, minutes: number, id: number): Block | null {
  const frame = frameOf(minutes);
  if (!frame) return null;
  const first = frame.first(listing);
  const last = frame.barAt(listing, market.time);
  const newest = Math.max(1, Math.floor((last - first) / frame.size) + 1);
  if (id > newest) return null;
  const number = id || newest;
  const days = number < newest ? finished : underWay(market);
  const bars: TimedBar[] = [];
  const end = Math.min(first + number * frame.size - 1, last);
  for (let index = first + (number - 1) * frame.size; index <= end; index++) {
    const bar = frame.bar(days, listing, index);
    if (bar) bars.push(bar);
  }
  return { id: number, bars };
}

/** The first moment at which a block of any period ends. */
export function endOfBlocks(market: Market, listing: Listing): number {
  const periods = [1, 5, 15, 30, 60, 240, 1440, 10080, 43200];
  const isOver = (time: number) =>
    periods.some((minutes) => {
      const frame = frameOf(minutes)!;
      const blockAt = (at: number) =>
        Math.floor((frame.barAt(listing, at) - frame.first(listing)) / frame.size);
      return blockAt(time) > blockAt(market.time);
    });
  let end = (Math.floor(market.time / MINUTE) + 1) * MINUTE;
  while (end < market.time + 10 * MINUTE && !isOver(end)) end += MINUTE;
  return end;
}

function joined(bars: readonly Bar[], start: number): TimedBar | null {
  const [first] = bars;
  if (!first) return null;
  const whole = { ...first, close: bars.at(-1)!.close, time: start / SECOND, volume: 0 };
  for (const bar of bars) {
    whole.high = Math.max(whole.high, bar.high);
    whole.low = Math.min(whole.low, bar.low);
    whole.volume += bar.volume;
  }
  return whole;
}
