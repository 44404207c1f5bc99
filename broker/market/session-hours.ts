/*
 * Compares the state of each schedule with the one last told and notifies all clients of the
 * difference. The constructor records the state at the start, so only later changes are told.
 * `step` reads the market's time and has to follow its advance.
 */
import { StringValue } from '@core/codec/string-value';
import { fill } from '@core/codec/record';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { ChartService } from '@sdk/charts/chart-service';
import { LastPrice } from '@sdk/charts/prices';
import type { Client } from '../server/client';
import type { Listing } from './listing';
import { SOURCES, type Market } from './market';
import { SECOND, dayOf, schedules, type Schedule } from './schedule';

const { onSessionTradingStarted, onSessionTradingEnded } = AggregatorService.commands;
const { onPreviousSessionInfoUpdated } = ChartService.commands;

/** Tells everybody when a market opens or closes, and when a new trading day of it counts. */
export class SessionHours {
  /**
   * Keyed by the schedule object itself, and listings are matched by the same identity: an equal
   * copy would not be found.
   */
  private readonly told = new Map<Schedule, { isOpen: boolean; day: number }>();

  constructor(
    private readonly market: Market,
    private readonly clients: ReadonlySet<Client>,
  ) {
    for (const schedule of Object.values(schedules)) this.told.set(schedule, this.stateOf(schedule));
  }

  step(): void {
    for (const [schedule, before] of this.told) {
      const now = this.stateOf(schedule);
      // Only the two ends are compared. A jump from Friday 15:00 to Monday 15:00 tells of a new
      // day on the exchange but not of hours, as it is open at both.
      if (now.isOpen === before.isOpen && now.day === before.day) continue;
      this.told.set(schedule, now);
      const listings = this.market.listings.filter((listing) => listing.schedule === schedule);
      if (now.day !== before.day) this.tellOfDay(listings);
      if (now.isOpen !== before.isOpen) this.tellOfHours(listings, now.isOpen);
    }
  }

  private stateOf(schedule: Schedule) {
    const { time } = this.market;
    // The index changes at midnight UTC after a trading day. For the exchange, Saturday already
    // has Monday's index, so the new day is told at the start of Saturday and not again on Monday.
    return { isOpen: schedule.isOpen(time), day: schedule.indexOf(dayOf(time)) };
  }

  private tellOfHours(listings: readonly Listing[], isOpen: boolean): void {
    const symbols = listings.map(({ symbol }) => fill(StringValue, { string: symbol }));
    for (const client of this.clients) {
      client.notify(isOpen ? onSessionTradingStarted : onSessionTradingEnded, symbols);
    }
  }

  private tellOfDay(listings: readonly Listing[]): void {
    for (const listing of listings) {
      for (const source of Object.values(SOURCES)) {
        // Built once for each listing and source, then shared by all clients.
        const news = this.lastPrice(listing, source);
        for (const client of this.clients) client.notify(onPreviousSessionInfoUpdated, news);
      }
    }
  }

  private lastPrice(listing: Listing, source: number): LastPrice {
    const { time } = this.market;
    const seconds = Math.floor(time / SECOND);
    // The quote and the previous close are both in units of the last digit, so they can be
    // compared directly. The index has moved on by now, which makes the day just ended the
    // previous one.
    return fill(LastPrice, {
      ...this.market.quote(listing, source),
      time: seconds,
      priceTime: seconds,
      instrument: listing.id,
      instrumentSymbol: listing.symbol,
      dataSourceId: source,
      tickSize: listing.tickSize,
      previousSessionPrice: this.market.lastClose(listing),
      dayVolume: listing.walk.volumeUntil(time),
    });
  }
}
