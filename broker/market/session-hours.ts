import { StringValue } from '@core/codec/string-value';
import { fill } from '@core/codec/record';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import type { Client } from '../server/client';
import type { Market } from './market';
import { schedules, type Schedule } from './schedule';

const { onSessionTradingStarted, onSessionTradingEnded } = AggregatorService.commands;

/** Tells everybody when a market opens or closes. */
export class SessionHours {
  private readonly open = new Map<Schedule, boolean>();

  constructor(
    private readonly market: Market,
    private readonly clients: ReadonlySet<Client>,
  ) {
    for (const schedule of Object.values(schedules)) this.open.set(schedule, schedule.isOpen(market.time));
  }

  step(): void {
    for (const [schedule, wasOpen] of this.open) {
      const isOpen = schedule.isOpen(this.market.time);
      if (isOpen === wasOpen) continue;
      this.open.set(schedule, isOpen);
      const symbols = this.market.listings
        .filter((listing) => listing.schedule === schedule)
        .map(({ symbol }) => fill(StringValue, { string: symbol }));
      for (const client of this.clients) {
        client.notify(isOpen ? onSessionTradingStarted : onSessionTradingEnded, symbols);
      }
    }
  }
}
