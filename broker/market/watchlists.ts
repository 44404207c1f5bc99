/*
 * Keeps the watchlists of the server and of the people who log in, answers requests about them and
 * notifies the clients that subscribed. The constructor turns the definitions into list objects
 * paired with a function that works out their rows anew. `step`, which has to be called
 * repeatedly, compares those fresh rows with the stored ones and reports a list when they differ.
 * Subscriptions hold the very objects that are stored, so lists are changed in place, and a
 * replaced object would no longer reach its subscribers.
 */
import { ResultCode } from '@core/errors/result-code';
import type { InstanceId } from '@core/codec/instance-ids';
import { fill } from '@core/codec/record';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import {
  Watchlist,
  WatchlistDuration,
  WatchlistInstrument,
  WatchlistType,
  WatchlistVisibility,
} from '@sdk/instruments/watchlist';
import { UpdateType } from '@sdk/trading/enums';
import { instanceId } from '../ids';
import { Refusal, found, on, type Answer } from '../server/answers';
import type { Client } from '../server/client';
import type { World } from '../world';
import type { Listing } from './listing';
import type { Market } from './market';
import { DAY, HOUR, MINUTE, SECOND } from './schedule';

const { commands } = InstrumentService;

/** A list that the server keeps: instruments of some groups, the first ones by an order. */
interface Definition {
  name: string;
  group: string;
  description: string;
  /**
   * Prefixes of the listings' paths, so '/Stocks/Europe' takes in '/Stocks/Europe/Germany' as
   * well, and '/' whatever starts with a slash.
   */
  paths: readonly string[];
  /** By the change of the price over the timeframe: 1 the greatest gain first, -1 the greatest loss. */
  ranked?: 1 | -1;
  /**
   * Counts just for a list without `ranked`; a ranked one is made for both Margin and Cash. Left
   * out, it means All.
   */
  visibility?: WatchlistVisibility;
}

const definitions: readonly Definition[] = [
  {
    name: 'US Top Gainers',
    group: '/Stocks/US',
    description: 'Shares of US companies that have risen most',
    paths: ['/Stocks/US'],
    ranked: 1,
  },
  {
    name: 'US Top Losers',
    group: '/Stocks/US',
    description: 'Shares of US companies that have fallen most',
    paths: ['/Stocks/US'],
    ranked: -1,
  },
  {
    name: 'Germany',
    group: '/Stocks/Europe',
    description: 'Shares traded on XETRA',
    paths: ['/Stocks/Europe/Germany'],
  },
  {
    name: 'Europe',
    group: '/Stocks/Europe',
    description: 'Shares of European companies',
    paths: ['/Stocks/Europe'],
  },
  { name: 'ETFs', group: '/Funds', description: 'Funds that follow an index', paths: ['/ETF'] },
  {
    name: 'Major Pairs',
    group: '/Forex',
    description: 'The most traded currencies',
    paths: ['/Forex/Majors'],
    visibility: WatchlistVisibility.Margin,
  },
  {
    name: 'All Pairs',
    group: '/Forex',
    description: 'Every pair of currencies',
    paths: ['/Forex'],
    visibility: WatchlistVisibility.Margin,
  },
  {
    name: 'Indices',
    group: '/Markets',
    description: 'The world’s stock markets',
    paths: ['/Indices'],
    visibility: WatchlistVisibility.Margin,
  },
  {
    name: 'Commodities',
    group: '/Markets',
    description: 'Metals, energy and crops',
    paths: ['/Metals', '/Energies', '/Futures'],
    visibility: WatchlistVisibility.Margin,
  },
  {
    name: 'Crypto',
    group: '/Markets',
    description: 'Digital coins',
    paths: ['/Crypto'],
    visibility: WatchlistVisibility.Margin,
  },
  {
    name: 'All Instruments',
    group: '/Markets',
    description: 'Everything that the broker offers',
    paths: ['/'],
  },
];

/**
 * A ranked definition yields a list for each span and each of two visibilities, eight in all. The
 * suffix keeps their names apart: 'US Top Gainers' is the day's, 'US Top Gainers 2 h' that of two
 * hours.
 */
const spans = [
  { duration: WatchlistDuration.Day, suffix: '', span: DAY },
  { duration: WatchlistDuration.Min5, suffix: ' 5 min', span: 5 * MINUTE },
  { duration: WatchlistDuration.Min30, suffix: ' 30 min', span: 30 * MINUTE },
  { duration: WatchlistDuration.H2, suffix: ' 2 h', span: 2 * HOUR },
];

const RANKED_ROWS = 20;
const RANKED_EVERY = 10 * SECOND;

/** The lists of the server and those of the clients. */
export class Watchlists {
  private readonly system: { list: Watchlist; rows: () => readonly Listing[] }[];
  /**
   * By login, so that clients of the same person share one array and see each other's changes.
   */
  private readonly own = new Map<string, Watchlist[]>();
  private readonly watched = new Map<Client, readonly Watchlist[]>();
  /**
   * The market's time at the last ranking.
   */
  private ranked: number;

  constructor(private readonly world: World) {
    this.system = definitions.flatMap((definition) => systemLists(world.market, definition));
    this.ranked = world.market.time;
    for (const { list, rows } of this.system) list.instruments = rowsOf(rows());
  }

  readonly answers: readonly Answer[] = [
    on(commands.instrumentGetWatchlists, ({ visibilities }) =>
      this.system
        .map(({ list }) => list)
        .filter((list) => !visibilities?.length || visibilities.includes(list.visibility!)),
    ),
    on(commands.instrumentGetUserWatchlists, (_, client) => this.listsOf(client)),
    on(commands.instrumentUserWatchlistCreate, ({ name, instruments }, client) =>
      this.create(client, name, instruments ?? []),
    ),
    on(commands.instrumentUserWatchlistUpdate, ({ id, name, instruments }, client) => {
      const list = found(this.listsOf(client).find((one) => isSame(one.id, id)));
      // An empty name leaves the old one, while an empty array of instruments does clear the list.
      if (name) list.name = name;
      if (instruments) list.instruments = instruments;
      this.report(list);
      return list;
    }),
    on(commands.instrumentUserWatchlistDrop, ({ id }, client) => {
      const lists = this.listsOf(client);
      const at = lists.findIndex((list) => isSame(list.id, id));
      // Without this check `splice(-1, 1)` would drop the last list of the person for an id that
      // is not there.
      if (at < 0) throw new Refusal(ResultCode.ERR_NOT_FOUND);
      lists.splice(at, 1);
    }),
    on(commands.instrumentWatchlistsSubscribe, ({ watchlists }, client) => {
      // A subscription replaces the one before it, and an empty one ends it. Ids that match no
      // list are passed over, since `flatMap` drops the empty arrays.
      this.watched.set(
        client,
        (watchlists ?? []).flatMap((id) => this.find(client, id) ?? []),
      );
    }),
  ];

  create(client: Client, name: string | null, instruments: readonly WatchlistInstrument[]): Watchlist {
    const { login } = found(client.person);
    const list = fill(Watchlist, {
      id: instanceId('watchlist', login, this.world.numbers.next(300, this.world.market.time)),
      type: WatchlistType.WL_TYPE_USERS,
      visibility: WatchlistVisibility.All,
      visible: true,
      name,
      instruments,
    });
    // Works because `listsOf` hands out the stored array and not a copy.
    this.listsOf(client).unshift(list);
    return list;
  }

  /** The newest list comes first. */
  listsOf({ person }: Client): Watchlist[] {
    // This array is stored nowhere, so whatever is added to it is lost. `create` therefore asks
    // for the person first.
    if (!person) return [];
    let lists = this.own.get(person.login);
    if (!lists) {
      // The favourites come into being when the lists are first asked for. As new lists go to the
      // front, they end up last.
      lists = [favourites(person.login)];
      this.own.set(person.login, lists);
    }
    return lists;
  }

  find(client: Client, id: InstanceId | null): Watchlist | undefined {
    const lists = [...this.listsOf(client), ...this.system.map(({ list }) => list)];
    return lists.find((list) => isSame(list.id, id));
  }

  /** A list of the server, as accounts of this kind see it. */
  named(name: string, seenBy: WatchlistVisibility): Watchlist {
    // The name includes the suffix of the span. A name and visibility that match no list make this
    // throw, so callers must keep to the definitions above.
    const visible = [WatchlistVisibility.All, seenBy];
    return this.system.find(({ list }) => list.name === name && visible.includes(list.visibility!))!.list;
  }

  forget(client: Client): void {
    // Just the subscription goes; the person's own lists stay for the next login.
    this.watched.delete(client);
  }

  /** Ranks the lists anew from time to time and reports those whose rows have changed. */
  step(): void {
    const { time } = this.world.market;
    // The distance is taken without its sign, so a clock that was set back also leads to a new
    // ranking instead of a long silence until it catches up.
    if (Math.abs(time - this.ranked) < RANKED_EVERY) return;
    this.ranked = time;
    for (const { list, rows } of this.system) {
      const now = rowsOf(rows());
      // The joined symbols keep their order, so two rows that swap places count as a change. Lists
      // that aren't ranked return the same members each time and drop out here.
      const names = (of: readonly WatchlistInstrument[]) => of.map((row) => row.instrument).join();
      if (names(now) === names(list.instruments ?? [])) continue;
      list.instruments = now;
      this.report(list);
    }
  }

  private report(list: Watchlist): void {
    // A copy carries the update type, so that the stored list, which later requests are answered
    // with, does not keep it.
    const changed = new Watchlist({ ...list.backingObject });
    changed.updateType = UpdateType.UPD_UPDATE;
    for (const [client, lists] of this.watched) {
      if (lists.includes(list)) client.notify(commands.onInstrumentWatchlistChanged, changed);
    }
  }
}

function systemLists(market: Market, definition: Definition) {
  const { name, group, description, paths, ranked, visibility } = definition;
  // Picked once, when the lists are built; `rows` later only orders and cuts this selection.
  const members = market.listings.filter(({ path }) => paths.some((one) => path.startsWith(one)));
  // An unranked list gets a single variant, whose span of 0 is never read.
  const variants = ranked ? spans : [{ duration: WatchlistDuration.None, suffix: '', span: 0 }];
  const visibilities = ranked
    ? [WatchlistVisibility.Margin, WatchlistVisibility.Cash]
    : [visibility ?? WatchlistVisibility.All];
  return visibilities.flatMap((seenBy) =>
    variants.map(({ duration, suffix, span }) => ({
      list: fill(Watchlist, {
        id: instanceId('watchlist', name + suffix, seenBy),
        name: name + suffix,
        nameLocalized: name + suffix,
        descriptionLocalized: description,
        path: `${group}/${name}${suffix}`,
        type: WatchlistType.WL_TYPE_SYSTEM,
        visible: true,
        visibility: seenBy,
        duration,
      }),
      rows: () => (ranked ? byChange(market, members, span, ranked).slice(0, RANKED_ROWS) : members),
    })),
  );
}

function byChange(market: Market, members: readonly Listing[], span: number, sign: number): Listing[] {
  // Rounded down to a whole minute: for five minutes at 12:07:30 the base is the price at
  // 12:02:00. The base thus stays put within a minute while the current price moves on.
  const before = Math.floor((market.time - span) / MINUTE) * MINUTE;
  // a day's change is the one that its rows show
  const base = (listing: Listing) =>
    span === DAY ? market.lastClose(listing) : market.priceAt(listing, before);
  // The change is a ratio, so instruments of different prices compare fairly: from 50 to 51 gives
  // 1.02, from 200 to 202 gives 1.01. Sign 1 puts 1.02 first, -1 puts it last.
  return members
    .map((listing) => ({
      listing,
      change: market.priceAt(listing, market.time) / base(listing),
    }))
    .sort((a, b) => sign * (b.change - a.change))
    .map(({ listing }) => listing);
}

/**
 * Needs no more than a symbol and its feeds, which lets `favourites` pass plain objects without
 * looking up listings. The first feed counts, or null if there is none.
 */
export const rowsOf = (listings: readonly Pick<Listing, 'symbol' | 'feedIds'>[]) =>
  listings.map(({ symbol, feedIds }) =>
    fill(WatchlistInstrument, { instrument: symbol, feedId: feedIds[0] ?? null }),
  );

const favourites = (login: string) =>
  fill(Watchlist, {
    id: instanceId('watchlist', login, 'favourites'),
    type: WatchlistType.WL_TYPE_USER_DEFAULT,
    visibility: WatchlistVisibility.All,
    visible: true,
    name: 'Favourites',
    nameLocalized: 'Favourites',
    instruments: rowsOf(
      ['TSLA.nq', 'EURUSD', 'BTCUSD', 'XAUUSD', 'US500', 'SHIBUSD', 'BRK.B'].map((symbol) => ({
        symbol,
        feedIds: [1],
      })),
    ),
  });

/**
 * Two missing ids are not the same, so a request without an id finds no list.
 */
const isSame = (a: InstanceId | null, b: InstanceId | null) => a !== null && b !== null && a.isEquals(b);
