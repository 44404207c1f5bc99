import type { Direction } from '@sdk/trading/enums';
import { type Listing, listings } from './listing';
import { DAY, MINUTE, dayOf } from './schedule';
import { STEP, type Bar } from './walk';

/** Without last prices a source quotes bid and ask alone, and its bars are bars of the bid. */
export const SOURCES = { quotes: 1, trades: 2 } as const;

/** Prices in units of the instrument's last digit. */
export interface Quote {
  bid: number;
  ask: number;
  price: number;
}

/** What a buyer pays at a quote, or a seller gets. */
export function sidePrice({ bid, ask }: Quote, { digits }: Listing, side: Direction): number {
  return (side === 'buy' ? ask : bid) / 10 ** digits;
}

/** A price that was moved by hand: it stays for half of the time, then runs back into its walk. */
interface Move {
  ticks: number;
  from: number;
  until: number;
}

/** All prices at one moment, which only `advance` moves on: whatever is asked meanwhile agrees. */
export class Market {
  readonly listings: readonly Listing[];
  private readonly bySymbol: ReadonlyMap<string, Listing>;
  private readonly moves = new Map<Listing, Move[]>();

  /** On a step of the walks, like every price that is shown. */
  time = 0;

  constructor(seed: string, time: number) {
    this.advance(time);
    this.listings = listings(seed);
    this.bySymbol = new Map(this.listings.map((listing) => [listing.symbol, listing]));
  }

  find(symbol: string | null): Listing | undefined {
    return this.bySymbol.get(symbol ?? '');
  }

  advance(time: number): void {
    this.time = Math.floor(time / STEP) * STEP;
  }

  quote(listing: Listing, source: number, time = this.time): Quote {
    const price = this.priceAt(listing, time);
    const spread = listing.spread * listing.tick;
    const bid = source === SOURCES.trades ? price - spread / 2 : price;
    return { bid, ask: bid + spread, price };
  }

  /** The last price of a source of trades and the bid of the other one, in units. */
  priceAt(listing: Listing, time: number): number {
    return (listing.walk.at(time) + this.shift(listing, time)) * listing.tick;
  }

  /** The same as it is shown. */
  shownAt(listing: Listing, time: number): number {
    return this.priceAt(listing, time) / 10 ** listing.digits;
  }

  /**
   * Moves the price to this one, as near as a tick allows. It must be back in its walk by the end given: a
   * finished block of bars knows the walk alone.
   */
  move(listing: Listing, price: number, end: number): void {
    const ticks = Math.max(1, Math.round(price / listing.tickSize)) - listing.walk.at(this.time);
    const until = Math.min(this.time + 10 * MINUTE, end);
    this.moves.set(listing, [...this.movesOf(listing), { ticks, from: this.time, until }]);
  }

  /** The minutes of a trading day up to now, with the prices as they were shown, those moved by hand too. */
  minutes(listing: Listing, index: number): readonly Bar[] {
    const { schedule, walk } = listing;
    const opening = schedule.dayAt(index) * DAY + schedule.from * MINUTE;
    const whole = walk.minutes(index);
    const passed = Math.min(Math.max(Math.ceil((this.time - opening + 1) / MINUTE), 0), whole.length);
    const moves = this.movesOf(listing).filter(
      (move) => move.from < opening + passed * MINUTE && move.until > opening,
    );
    if (!moves.length && passed === whole.length && this.time >= opening + passed * MINUTE) return whole;
    return whole.slice(0, passed).map((bar, i) => {
      const start = opening + i * MINUTE;
      const end = start + MINUTE - 1;
      const moved = moves.some((move) => move.from <= end && move.until >= start);
      if (!moved && this.time > end) return bar;
      const shown = walk.minuteUntil(Math.min(this.time, end), (time) => this.shift(listing, time))!;
      return this.time > end ? { ...shown, volume: bar.volume } : shown;
    });
  }

  /** The close of the last trading day that is over. */
  lastClose(listing: Listing): number {
    return listing.walk.day(listing.schedule.indexOf(dayOf(this.time)) - 1).close * listing.tick;
  }

  private shift(listing: Listing, time: number): number {
    const move = this.moves.get(listing)?.findLast((one) => one.from <= time);
    if (!move || time >= move.until) return 0;
    const left = (move.until - time) / (move.until - move.from);
    return Math.round(move.ticks * Math.min(1, 2 * left));
  }

  private movesOf(listing: Listing): readonly Move[] {
    return this.moves.get(listing) ?? [];
  }
}
