/*
 * Builds the market, the accounts and the services around them, and passes notifications on to
 * connected clients. The parts receive the world itself and reach each other through it, so the
 * order in which the constructor makes them matters.
 */
import type { Feed } from '@sdk/aggregator/feeds';
import type { Entry } from '@sdk/command-service';
import { Accounts } from './accounts/accounts';
import { settle } from './accounts/households';
import { Adviser } from './advice/adviser';
import { CopyTrading } from './copy/copy-trading';
import { followFromOfOld } from './copy/old-copies';
import type { Exchange } from './exchange';
import { Numbers } from './ids';
import { corporateCalendar, type Calendar } from './market/corporate-calendar';
import { startingFeeds } from './market/feeds';
import { Market } from './market/market';
import type { Client, News } from './server/client';
import { Desk } from './trading/desk';
import { Enrolments } from './users/enrolments';
import { People } from './users/people';

/** The one model behind both back ends. Everything in it follows from the seed and the moment it begins. */
export class World implements Exchange {
  readonly market: Market;
  readonly feeds: Map<number, Feed>;
  readonly calendar: Calendar;
  readonly numbers = new Numbers();
  readonly people = new People();
  readonly enrolments = new Enrolments();
  readonly accounts = new Accounts();
  readonly desk: Desk;
  readonly copyTrading: CopyTrading;
  readonly adviser: Adviser;

  constructor(
    readonly seed: string,
    time: number,
    readonly clients: ReadonlySet<Client>,
  ) {
    // The fields with initial values, such as `people` and `accounts`, exist before this line. The
    // seed and the time go into the market, whose listings the calendar then needs.
    this.market = new Market(seed, time);
    this.feeds = new Map(startingFeeds().map((feed) => [feed.id!, feed]));
    this.calendar = corporateCalendar(this.market.listings, time);
    this.desk = new Desk(this, this.accounts.books);
    // Runs when market, feeds, calendar and desk are there, while `copyTrading` and `adviser` are
    // still undefined: it must not use them.
    settle(this);
    this.copyTrading = new CopyTrading(this);
    // Has to follow the assignment above, or it would find no `copyTrading` in the world.
    followFromOfOld(this);
    this.adviser = new Adviser(this.people, this.accounts);
  }

  /** Hands a notification to every connection of a client, by login. */
  tell<Value>(owner: string, notification: Entry<[], Value>, news: News<NoInfer<Value>>): void {
    // The set belongs to the caller and is read at each call, so connections added later are
    // reached. With none for this login, nothing is sent.
    for (const client of this.clients) {
      if (client.person?.login === owner) client.notify(notification, news);
    }
  }
}
