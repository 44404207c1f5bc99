/*
 * Composes the home screen for a client and remembers the favourite watchlist of each login. The
 * request handler finds the account, derives from it which set of lists applies, and has
 * sectionsFor put the sections in order; demo accounts get the samples appended. Listings become
 * cards with prices taken at the market's current time, so the sections are built anew for each
 * request. The offers and helpers at the end supply the texts of the banners.
 */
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

/**
 * At most this many cards stand in a section, which also bounds the prices and charts worked out
 * for a request.
 */
const CARDS = 8;
const POINTS = 20;

/** What an account that trades with leverage sees, and one that pays in full. */
const shown = {
  [WatchlistVisibility.Margin]: ['US Top Gainers', 'Indices', 'Major Pairs'],
  [WatchlistVisibility.Cash]: ['US Top Gainers', 'ETFs', 'Europe'],
} as const;

/** The sections of the home screen: what the server wants a client to see first. */
export class Home {
  /**
   * From login to watchlist id. Only the id is kept, so the list itself is looked up again for
   * each screen.
   */
  private readonly favourites = new Map<string, InstanceId>();

  constructor(
    private readonly world: World,
    private readonly watchlists: Watchlists,
    private readonly instruments: Instruments,
  ) {}

  readonly answers: readonly Answer[] = [
    on(arrangementHomeSections, ({ accountId }, client) => {
      // If no account is found, the client sees the lists for margin and no samples.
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
    // The place of a name in shown decides its widget: for cash accounts 'US Top Gainers' is the
    // big one, 'ETFs' has periods and 'Europe' is stacked.
    const [big, periods, stacked] = shown[seenBy];
    const lists = [
      this.listSection(big, HomeWidgetType.Big, seenBy),
      this.listSection(periods, HomeWidgetType.Periods, seenBy),
      this.dividends(client),
      this.listSection(stacked, HomeWidgetType.Stacked, seenBy),
    ];
    const { person } = client;
    // Guests stop here: the sections further down need a login or the client's own lists.
    if (!person) return [banner(HomeSectionType.RichRegisterNow, register), ...lists];
    const favourite = this.watchlists.find(client, this.favourites.get(person.login) ?? null);
    // With no favourite, or one that is no longer found, the last of the client's lists takes its
    // place; a client without lists gets no such section.
    const own = favourite ?? this.watchlists.listsOf(client).at(-1);
    return [
      banner(HomeSectionType.RichRegisterNow, deposit),
      ...(own ? [this.userList(own)] : []),
      ...(recent.length ? [this.recent(recent)] : []),
      ...lists,
      fill(HomeSection, { type: HomeSectionType.Tutorial }),
    ];
  }

  /** Whoever practises sees a section of every kind. */
  private samples(): HomeSection[] {
    // The second of these cards is changed in place below. It was built for this request, so no
    // other screen shares it, and with fewer than two cards nothing is changed.
    const newcomers = this.listSection('Crypto', HomeWidgetType.Periods);
    // as one that has only just been listed
    newcomers.list.instruments = newcomers.list.instruments!.map((card, at) =>
      at === 1 ? Object.assign(card, { chart: null, priceYearAgo: null }) : card,
    );
    return [
      newcomers,
      this.listSection('US Top Losers', HomeWidgetType.Text),
      this.listSection('Commodities', HomeWidgetType.Minimal),
      this.listSection('Germany', HomeWidgetType.StackedMinimal),
      ...samples.map(([type, offer]) => banner(type, offer)),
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
    // The name serves both to look the list up and as its title on the screen, so changing the
    // wording in a caller also changes which list is asked for.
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

  private dividends({ person }: Client): HomeSection {
    const { market, calendar } = this.world;
    // The calendar is sorted by date, so cutting after the filter leaves the nearest ones. A
    // dividend dated exactly now no longer counts as coming.
    const next = calendar.dividends.filter(({ date }) => date! > market.time).slice(0, CARDS);
    const cards = next.map((dividend) => {
      // The symbols in the calendar have to be known to the market, for card reads the listing at
      // once.
      const card = this.card(market.find(dividend.symbol)!);
      // Payment follows two weeks after the dividend's date: 16 May becomes 30 May.
      card.dividendInfo = fill(DividendInfo, {
        nextPaymentDate: dividend.date! + 14 * DAY,
        amountPerShare: dividend.amount,
        currency: dividend.currency,
      });
      return card;
    });
    const invitation = 'Own these shares and get paid for holding them';
    return fill(HomeSection, {
      type: HomeSectionType.DividendsList,
      rich: richBlock(
        person ? [invitation, 'Add money', Deposit] : [invitation, 'Get started', Register],
        'Dividends',
      ),
      list: fill(InstrumentListBlock, {
        nameLocalized: 'Dividends',
        widgetType: HomeWidgetType.Dividends,
        instruments: cards,
      }),
    });
  }

  private listingsOf(list: Watchlist): Listing[] {
    // A row whose instrument the market does not find yields an empty array, which flatMap drops;
    // the others keep their order.
    return (list.instruments ?? []).flatMap((row) => this.world.market.find(row.instrument) ?? []);
  }

  /**
   * Without a list, as for the recently viewed, the block carries no watchlist id. The cut comes
   * before the cards are made, so no prices are fetched for listings that are not shown.
   */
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
    // Days are counted back as spans of 24 hours from the market's time, weekends included, so the
    // year is 365 days even across a leap day.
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

/**
 * These have to be taken out before the offers below, which read them while the module loads. The
 * class above needs the offers only in its methods, which run later.
 */
const { Register, Deposit, OpenLastInstrument, OpenRealAccount, ViewAll } = SectionTransition;
type Offer = readonly [text: string, button: string, transition: SectionTransition];

const register: Offer = [
  'Trade shares, currencies and more with an account of your own',
  'Register now',
  Register,
];
const deposit: Offer = ['Add money and trade within minutes', 'Deposit', Deposit];
const trade: Offer = ['The market is moving. Pick up where you left off', 'Trade now', OpenLastInstrument];

// prettier-ignore
const samples: readonly (readonly [HomeSectionType, Offer])[] = [
  [HomeSectionType.RichOpenMarginAccount, ['Ready for the real market?', 'Open a real account', OpenRealAccount]],
  [HomeSectionType.RichTradeNow, trade],
  [HomeSectionType.Seminar, ['Learn from professional traders', 'Book a seat', ViewAll]],
  [HomeSectionType.LineMessenger, ['Questions? Our team answers on LINE', 'Chat on LINE', ViewAll]],
  [HomeSectionType.WhatsAppMessenger, ['Questions? Write to us on WhatsApp', 'Chat on WhatsApp', ViewAll]],
  [HomeSectionType.ThaiTutorial, ['Build your wealth step by step', 'Take the course', ViewAll]],
  [HomeSectionType.ThaiSeminar1, ['Reading charts: an evening in Bangkok', 'Join in Bangkok', ViewAll]],
  [HomeSectionType.ThaiSeminar2, ['Managing risk: a free online seminar', 'Join online', ViewAll]],
  [HomeSectionType.RichRegisterNowThai, ['Trade the world’s markets from Thailand', 'Sign up', Register]],
  [HomeSectionType.RichDepositNowThai, ['Deposit in baht from your Thai bank', 'Deposit in baht', Deposit]],
  [HomeSectionType.RichTradeNowThai, ['Gold, oil and US shares, day and night', 'Start trading', OpenLastInstrument]],
];

/**
 * The default works because the offer is taken apart before the title is evaluated. A banner thus
 * repeats the text of its button as its title, while the dividends section passes a title of its
 * own.
 */
const richBlock = (
  [descriptionLocalized, buttonTextLocalized, transition]: Offer,
  title = buttonTextLocalized,
) =>
  fill(RichBlock, {
    titleLocalized: title,
    descriptionLocalized,
    buttonTextLocalized,
    transition,
    bottomTextLocalized: 'Trading with leverage can cost you all of your deposit',
  });

const banner = (type: HomeSectionType, offer: Offer) => fill(HomeSection, { type, rich: richBlock(offer) });
