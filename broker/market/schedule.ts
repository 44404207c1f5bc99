export const SECOND = 1000;
export const MINUTE = 60 * SECOND;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** The server's clock runs so many hours ahead of UTC. */
export const TIMEZONE = 3;
export const serverTime = (time: number) => time + TIMEZONE * HOUR;
export const utcOf = (time: number) => time - TIMEZONE * HOUR;

/** Days are counted from 1970-01-01, in UTC. The world's prices begin on a Monday. */
export const FIRST_DAY = Date.UTC(2000, 0, 3) / DAY;
export const dayOf = (time: number) => Math.floor(time / DAY);
export const midnightOf = (time: number) => dayOf(time) * DAY;

/** When an instrument trades: the same minutes on the same weekdays, in UTC. */
export class Schedule {
  constructor(
    private readonly weekdays: number,
    readonly from: number,
    readonly to: number,
  ) {}

  get minutes(): number {
    return this.to - this.from;
  }

  /** How many trading days lie before this one, or before the next one when it is none itself. */
  indexOf(day: number): number {
    const days = day - FIRST_DAY;
    return Math.floor(days / 7) * this.weekdays + Math.min(modulo(days, 7), this.weekdays);
  }

  dayAt(index: number): number {
    return FIRST_DAY + Math.floor(index / this.weekdays) * 7 + modulo(index, this.weekdays);
  }

  tradesOn(day: number): boolean {
    return modulo(day - FIRST_DAY, 7) < this.weekdays;
  }

  isOpen(time: number): boolean {
    const minute = Math.floor((time % DAY) / MINUTE);
    return this.tradesOn(dayOf(time)) && minute >= this.from && minute < this.to;
  }

  /** The last moment of trading up to this one, which is itself while the market is open. */
  lastTrading(time: number): number {
    if (this.isOpen(time)) return time;
    const day = dayOf(time);
    const isAfterClose = this.tradesOn(day) && time % DAY >= this.to * MINUTE;
    const last = this.dayAt(this.indexOf(day) - (isAfterClose ? 0 : 1));
    return last * DAY + this.to * MINUTE - 1;
  }

  /** The next trading periods, the one under way included. */
  periods(time: number, count: number): { from: number; to: number }[] {
    // a market that never closes has one period for each day of the server
    const shift = this.minutes === 24 * 60 ? -TIMEZONE * HOUR : 0;
    const first = this.indexOf(dayOf(time - shift));
    return Array.from({ length: count + 1 }, (_, i) => {
      const midnight = this.dayAt(first + i) * DAY + shift;
      return { from: midnight + this.from * MINUTE, to: midnight + this.to * MINUTE };
    })
      .filter((period) => period.to > time)
      .slice(0, count);
  }

  nextChange(time: number): number {
    const [period] = this.periods(time, 1);
    return period!.from > time ? period!.from : period!.to;
  }
}

const modulo = (value: number, by: number) => ((value % by) + by) % by;

export const schedules = {
  always: new Schedule(7, 0, 24 * 60),
  /** An exchange in central Europe. */
  exchange: new Schedule(5, 7 * 60, 15 * 60 + 30),
  /** Five minutes on Mondays: as good as always closed. */
  auction: new Schedule(1, 9 * 60, 9 * 60 + 5),
};
