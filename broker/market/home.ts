import type { InstanceId } from '@core/codec/instance-ids';
import { fill } from '@core/codec/record';
import { AccountType } from '@sdk/accounts/account';
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import {
  DividendInfo,
  HomeSection,
  HomeSections,
  HomeSectionType,
  HomeWidgetType,
  InstrumentListBlock,
  RichBlock,
  SectionChartPoint,
  SectionInstrument,
  SectionTransition,
} from '@sdk/arrangement/home-sections';
import { WatchlistVisibility, type Watchlist } from '@sdk/instruments/watchlist';
import { found, on, type Answer } from '../server/answers';
import type { Client } from '../server/client';
import type { World } from '../world';
import type { Instruments } from './instruments';
import type { Listing } from './listing';
import { pointsOf } from './prices';
import { DAY } from './schedule';
import type { Watchlists } from './watchlists';

const { arrangementHomeSections, arrangementUserWatchlistSetFavourite } = ArrangementService.commands;

const CARDS = 8;
const POINTS = 20;

/** What an account that trades with leverage sees, and one that pays in full. */
const shown = {
  [WatchlistVisibility.Margin]: ['US Top Gainers', 'Indices', 'Major Pairs'],
  [WatchlistVisibility.Cash]: ['US Top Gainers', 'ETFs', 'Europe'],
} as const;

/** The sections of the home screen: what the server wants a client to see first. */
export class Home {
  private readonly favourites = new Map<string, InstanceId>();

  constructor(
    private readonly world: World,
    private readonly watchlists: Watchlists,
    private readonly instruments: Instruments,
  ) {}

  readonly answers: readonly Answer[] = [
    on(arrangementHomeSections, ({ accountId }, client) => {
      const book = this.world.accounts.find(client.person, accountId);
      const isDemo = book?.account.type === AccountType.AT_DEMO_CFD;
      const seenBy = book?.isCash ? WatchlistVisibility.Cash : WatchlistVisibility.Margin;
      return fill(HomeSections, {
        sections: [...this.sectionsFor(client, seenBy), ...(isDemo ? this.samples() : [])],
      });
    }),
    on(arrangementUserWatchlistSetFavourite, ({ id }, client) => {
      const list = found(this.watchlists.find(client, id));
      this.favourites.set(client.person?.login ?? '', list.id!);
      return this.userList(list);
    }),
  ];

  private sectionsFor(client: Client, seenBy: keyof typeof shown): HomeSection[] {
    const recent = this.instruments.recent(client);
    const [big, periods, stacked] = shown[seenBy];
    const lists = [
      this.listSection(big, HomeWidgetType.Big, seenBy),
      this.listSection(periods, HomeWidgetType.Periods, seenBy),
      this.dividends(),
      this.listSection(stacked, HomeWidgetType.Stacked, seenBy),
    ];
    const { person } = client;
    if (!person) return [banner(HomeSectionType.RichRegisterNow, SectionTransition.Register), ...lists];
    const favourite = this.watchlists.find(client, this.favourites.get(person.login) ?? null);
    const own = favourite ?? this.watchlists.listsOf(client).at(-1);
    return [
      banner(HomeSectionType.RichRegisterNow, SectionTransition.Deposit),
      ...(own ? [this.userList(own)] : []),
      ...(recent.length ? [this.recent(recent)] : []),
      ...lists,
      fill(HomeSection, { type: HomeSectionType.Tutorial }),
    ];
  }

  /** Whoever practises sees a section of every kind. */
  private samples(): HomeSection[] {
    const widgets = Object.values(HomeWidgetType).filter((type) => typeof type === 'number');
    return [
      ...widgets.map((type) => this.listSection('Crypto', type)),
      ...bannerTypes.map((type) => banner(type, SectionTransition.OpenLastInstrument)),
    ];
  }

  private userList(list: Watchlist): HomeSection {
    return fill(HomeSection, {
      type: HomeSectionType.UserList,
      list: this.block(list.name!, HomeWidgetType.Small, this.listingsOf(list), list),
    });
  }

  private listSection(
    name: string,
    widgetType: HomeWidgetType,
    seenBy = WatchlistVisibility.Margin,
  ): HomeSection {
    const list = this.watchlists.named(name, seenBy);
    return fill(HomeSection, {
      type: HomeSectionType.PlainList,
      list: this.block(name, widgetType, this.listingsOf(list), list),
    });
  }

  private recent(listings: readonly Listing[]): HomeSection {
    return fill(HomeSection, {
      type: HomeSectionType.RecentList,
      list: this.block('Recently viewed', HomeWidgetType.Small, listings),
    });
  }

  private dividends(): HomeSection {
    const { market, calendar } = this.world;
    const next = calendar.dividends.filter(({ date }) => date! > market.time).slice(0, CARDS);
    const cards = next.map((dividend) => {
      const card = this.card(market.find(dividend.symbol)!);
      card.dividendInfo = fill(DividendInfo, {
        nextPaymentDate: dividend.date! + 14 * DAY,
        amountPerShare: dividend.amount,
        currency: dividend.currency,
      });
      return card;
    });
    return fill(HomeSection, {
      type: HomeSectionType.DividendsList,
      rich: fill(RichBlock, {
        descriptionLocalized: 'Shares that pay dividends soon',
        buttonTextLocalized: 'View all',
        transition: SectionTransition.ViewAll,
      }),
      list: fill(InstrumentListBlock, {
        nameLocalized: 'Dividends',
        widgetType: HomeWidgetType.Dividends,
        instruments: cards,
      }),
    });
  }

  private listingsOf(list: Watchlist): Listing[] {
    return (list.instruments ?? []).flatMap((row) => this.world.market.find(row.instrument) ?? []);
  }

  private block(name: string, widgetType: HomeWidgetType, listings: readonly Listing[], list?: Watchlist) {
    return fill(InstrumentListBlock, {
      nameLocalized: name,
      widgetType,
      instruments: listings.slice(0, CARDS).map((listing) => this.card(listing)),
      watchlistId: list?.id ?? null,
    });
  }

  private card(listing: Listing): SectionInstrument {
    const { market } = this.world;
    const daysAgo = (days: number) => market.shownAt(listing, market.time - days * DAY);
    return fill(SectionInstrument, {
      symbol: listing.symbol,
      description: listing.description,
      priceDecimals: listing.digits,
      price: market.shownAt(listing, market.time),
      priceDayAgo: daysAgo(1),
      priceSixMonthsAgo: daysAgo(182),
      priceYearAgo: daysAgo(365),
      textLocalized: `${listing.description}: ${listing.exchange}`,
      chart: pointsOf(market, listing, DAY, POINTS).map(({ value, time }) =>
        fill(SectionChartPoint, { value, timestamp: time }),
      ),
      currencyMargin: listing.marginCurrency,
      currencyProfit: listing.profitCurrency,
      feedId: listing.feedIds[0] ?? null,
    });
  }
}

const bannerTypes = Object.values(HomeSectionType).filter(
  (type): type is HomeSectionType =>
    typeof type === 'number' && type >= HomeSectionType.RichOpenMarginAccount,
);

function banner(type: HomeSectionType, transition: SectionTransition): HomeSection {
  const isGuest = transition === SectionTransition.Register;
  return fill(HomeSection, {
    type,
    rich: fill(RichBlock, {
      titleLocalized: isGuest ? 'Open an account' : 'Add money',
      descriptionLocalized: isGuest
        ? 'Trade shares, currencies and more with an account of your own'
        : 'Your deposit is ready to trade within minutes',
      buttonTextLocalized: isGuest ? 'Register' : 'Deposit',
      transition,
      bottomTextLocalized: 'Trading with leverage can cost you all of your deposit',
    }),
  });
}
