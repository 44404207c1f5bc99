import { StringValue } from '@core/codec/string-value';
import { fill, record } from '@core/codec/record';
import { list } from '@core/codec/fields';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import type { Client } from '../server/client';
import type { Market } from './market';
import { schedules, type Schedule } from './schedule';

const { onSessionTradingStarted, onSessionTradingEnded } = AggregatorService.commands;

class Symbols extends record({ symbols: list(1, () => StringValue) }) {}

/** Tells everybody when a market opens or closes. */
export class SessionHours {
  private readonly open = new Map<Schedule, boolean>();

  constructor(
    private readonly market: Market,
    private readonly clients: ReadonlySet<Client>,
  ) {
    for (const schedule of Object.values(schedules)) this.open.set(schedule, schedule.isOpen(market.time));
  }

  forget(): void {
    // nobody is remembered
  }

  step(): void {
    for (const [schedule, wasOpen] of this.open) {
      const isOpen = schedule.isOpen(this.market.time);
      if (isOpen === wasOpen) continue;
      this.open.set(schedule, isOpen);
      const symbols = this.market.listings
        .filter((listing) => listing.schedule === schedule)
        .map(({ symbol }) => fill(StringValue, { string: symbol }));
      const change = fill(Symbols, { symbols });
      for (const client of this.clients) {
        client.notify(isOpen ? onSessionTradingStarted : onSessionTradingEnded, change);
      }
    }
  }
}
