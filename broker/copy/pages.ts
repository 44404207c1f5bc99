/*
 * Answers the requests for the copy trading screens and keeps an open subscriptions screen up to
 * date. The arrangement type of a request picks the sections; a list of traders is made by rating
 * them for a period, putting them in order and pairing them with a layout that says which value
 * stands under which heading. A request for the subscriptions screen also stores, for that client,
 * a text of the results in each list. Each later step compares that text with fresh results and
 * sends the lists that differ, until the client asks for another screen or is forgotten.
 */
import { fill } from '@core/codec/record';
import { AccountType } from '@sdk/accounts/account';
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import {
  CopyTradeSection,
  CopyTradeSectionChange,
  CopyTradeSectionType as Type,
  CopyTradeSections,
  RatingHeader,
  RatingPeriod,
  RatingSection,
  RatingWidgetType,
  type CopyTradeSectionsRequest,
} from '@sdk/arrangement/copy-trade-sections';
import { RichBlock, SectionTransition } from '@sdk/arrangement/home-sections';
import { InvestorInfo, ProviderCardResponse } from '@sdk/arrangement/provider-card';
import { CopyTradeStatus } from '@sdk/trading/enums';
import type { AccountBook } from '../accounts/account-book';
import { money, profitMoney } from '../accounts/money';
import { found, on, type Answer } from '../server/answers';
import type { Client } from '../server/client';
import type { World } from '../world';
import { ALL_TIME, MONTH, periodNamed, periods, type Period } from './figures';
import { providerCard } from './provider-card';
import {
  hundredths,
  isWithin,
  itemOf,
  levelOf,
  rated,
  ratingFields,
  sorted,
  type ItemValues,
  type Rated,
} from './rating';

const { commands } = ArrangementService;

const ROW = 20;
const COLUMN = 5;

/** Type, title, description, button and where it leads. */
// prettier-ignore
const blocks = {
  deposit: [Type.RichDepositNow, 'Ready to follow?', 'Most traders can be followed from 100 USD.', 'Deposit', SectionTransition.Deposit],
  thaiDeposit: [Type.RichDepositNowThai, 'Deposit in baht', 'Pay in from your own bank, without a fee.', 'Deposit', SectionTransition.Deposit],
  register: [Type.RichRegisterNow, 'Copy with a real account', 'A demo account can look around, but not follow.', 'Register', SectionTransition.Register],
  verify: [Type.RichVerifyAccount, 'Verify your profile', 'It takes a few minutes and lifts the limits on deposits.', 'Verify', SectionTransition.Verify],
  offer: [Type.CreateOffer, 'Let others follow you', 'Publish your strategy and earn a share of your followers’ gains.', 'Publish a strategy', SectionTransition.CreateCopyTraderOffer],
} as const;

/**
 * Leaves the order unset, so that the sections handler numbers the block by its place on the
 * screen.
 */
function block(name: keyof typeof blocks): CopyTradeSection {
  const [type, titleLocalized, descriptionLocalized, buttonTextLocalized, transition] = blocks[name];
  const rich = fill(RichBlock, { titleLocalized, descriptionLocalized, buttonTextLocalized, transition });
  return fill(CopyTradeSection, { type, rich, keywords: [] });
}

/**
 * What the caller passes comes last and wins over the defaults, which is how some headings lose
 * their highlight.
 */
const header = (field: string, more: Partial<RatingHeader>) =>
  fill(RatingHeader, { field, highlighted: true, periodIsHidden: false, sort: [], filter: [], ...more });

/** What a list shows of each trader. */
interface Layout {
  readonly widgetType: RatingWidgetType;
  readonly primaryHeader?: RatingHeader;
  readonly secondaryHeader?: RatingHeader;
  /**
   * Primary and secondary value belong under the primary and secondary header, so the two must be
   * changed together.
   */
  readonly values: (trader: Rated) => ItemValues;
}

const bigCards: Layout = {
  widgetType: RatingWidgetType.BigHorizontal,
  primaryHeader: header('profit_percent', { period: ALL_TIME.name, localizedLabel: 'Profit and drawdown' }),
  secondaryHeader: header('dd_max', { period: ALL_TIME.name, highlighted: false }),
  values: ({ profit, drawdown }) => ({
    primaryValue: hundredths(profit),
    secondaryValue: hundredths(drawdown),
  }),
};

/**
 * The heading names the follower count, but the value below it is the level from 1 to 3: a trader
 * with 5 followers shows 2.
 */
const mediumCards: Layout = {
  widgetType: RatingWidgetType.MediumHorizontal,
  primaryHeader: header('subscriber_count', { period: ALL_TIME.name, highlighted: false }),
  secondaryHeader: header('profit_percent', { period: ALL_TIME.name }),
  values: (trader) => ({ primaryValue: levelOf(trader), secondaryValue: hundredths(trader.profit) }),
};

/**
 * The figures must be rated for the same period that is passed here, since this only names it in
 * the heading.
 */
const column = ({ name }: Period): Layout => ({
  widgetType: RatingWidgetType.MediumVertical,
  primaryHeader: header('profit_percent', { period: name }),
  values: ({ profit }) => ({ primaryValue: hundredths(profit), secondaryValue: null }),
});

/** The lists of an account's subscriptions, in their order. */
const lists = [
  { status: CopyTradeStatus.Active, name: 'Active' },
  { status: CopyTradeStatus.Paused, name: 'Paused' },
];

/** The screens of copy trading, as the server arranges them. */
export class CopyPages {
  readonly answers: readonly Answer[] = [
    on(commands.arrangementCopyTradePeriods, () =>
      periods.map(({ name, localized }) => fill(RatingPeriod, { name, localized })),
    ),
    on(commands.arrangementCopyTradeRatingFields, () => ratingFields),
    on(commands.arrangementCopyTradeSections, (request, client) => {
      const sections = this.sectionsOf(request, client);
      if (request.arrangmentType === ArrangementType.Subscriptions) {
        const book = this.world.accounts.bookOf(client, request.accountId);
        // Results are kept for both lists, even for one that is left out of the answer as empty,
        // so that an index means the same list here, in `step` and in `lists`.
        this.shown.set(client, { book, results: lists.map((_, index) => this.resultsOf(book, index)) });
      } else {
        // Another screen ends the updates, or `step` would go on sending subscription lists to a
        // client that no longer shows them.
        this.shown.delete(client);
      }
      // Subscription lists bring their own order and keep it: if an account has paused
      // subscriptions only, that single section stays number 2. Other sections are numbered from 1
      // by position.
      sections.forEach((section, index) => (section.order ??= index + 1));
      return fill(CopyTradeSections, { sections });
    }),
    on(commands.arrangementCopyTradeProviderCard, (request, client) => {
      const { copyTrading } = this.world;
      const investor = this.world.accounts.bookOf(client, request.accountId);
      const trader = found(copyTrading.trader(request.traderId));
      // Just the first of the requested periods is used; without one, the card's figures are
      // all-time.
      return fill(ProviderCardResponse, {
        providerCard: providerCard(
          this.world,
          this.address,
          { investor, trader },
          request.origin,
          request.periods?.[0],
        ),
        investorInfo: fill(InvestorInfo, {
          canReceiveSignal: !!investor.account.canReceiveCopyTradeSignal,
          equityUsd: money(copyTrading.equityUsd(investor)),
          isDemo: isDemo(investor),
          isNetting: investor.isNetting,
        }),
      });
    }),
    on(commands.arrangementCopyTradeSetFavorite, ({ accountId, traderId, isFavorite }, client) => {
      const { favorites } = this.world.copyTrading;
      const { id } = this.world.accounts.bookOf(client, accountId);
      // An account gets its set with its first request, which is why the set is stored again
      // below. Marking a trader twice, or unmarking one who was not marked, changes nothing.
      const marked = favorites.get(id) ?? new Set();
      if (isFavorite) marked.add(traderId!);
      else marked.delete(traderId!);
      favorites.set(id, marked);
    }),
  ];

  /** Whose subscriptions a client has on his screen, and what each list said of their results. */
  private readonly shown = new Map<Client, { book: AccountBook; results: string[] }>();

  constructor(
    private readonly world: World,
    private readonly address: string,
  ) {
    // Reports a subscription that was added to, moved between or removed from the lists. The whole
    // list is sent, so a list that has just become empty also reaches the owner, without items or
    // heading. A status that has no list is passed over.
    world.copyTrading.onListChange = (investor, changed) => {
      const index = lists.findIndex(({ status }) => status === changed);
      if (index < 0) return;
      world.tell(investor.owner, commands.onCopyTradeSectionChange, this.changeOf(investor, index));
    };
  }

  /** The results on a screen follow the prices. */
  step(): void {
    for (const [client, { book, results }] of this.shown) {
      results.forEach((before, index) => {
        // The new text replaces the old one before the comparison, so a change is sent once and
        // the next step compares with what was sent last.
        results[index] = this.resultsOf(book, index);
        if (results[index] !== before)
          client.notify(commands.onCopyTradeSectionChange, this.changeOf(book, index));
      });
    }
  }

  /**
   * The map holds on to the client, and `step` notifies everyone in it, so a client that is gone
   * has to be taken out.
   */
  forget(client: Client): void {
    this.shown.delete(client);
  }

  private changeOf(investor: AccountBook, index: number): CopyTradeSectionChange {
    return fill(CopyTradeSectionChange, {
      arrangmentType: ArrangementType.Subscriptions,
      accountId: investor.id,
      section: this.subscriptionList(investor, index),
    });
  }

  /**
   * Keeps the order of the subscriptions. Both the results text and the visible list are built
   * from it, so their entries match one by one.
   */
  private tradersOn(investor: AccountBook, index: number): number[] {
    const { all } = this.world.copyTrading.subscriptions;
    return all
      .filter((one) => one.investor === investor.id && one.status === lists[index]!.status)
      .map(({ trader }) => trader!);
  }

  /**
   * Joins the earnings into one text that is cheap to compare: 12.5 and -3 give "12.5,-3". A
   * changed amount, a new entry or a different sequence all make it differ.
   */
  private resultsOf(investor: AccountBook, index: number): string {
    const { copyTrading } = this.world;
    return this.tradersOn(investor, index)
      .map((trader) => copyTrading.earnedUsd(investor, trader))
      .join();
  }

  private sectionsOf(request: CopyTradeSectionsRequest, client: Client): CopyTradeSection[] {
    // The contest list is the same for everyone and returns before the account is looked up, so
    // this request needs no account.
    if (request.arrangmentType === ArrangementType.ContestRating) {
      return [this.list('Trader of the month', column(MONTH), sorted(this.everybody(MONTH)).slice(0, ROW))];
    }
    const book = this.world.accounts.bookOf(client, request.accountId);
    switch (request.arrangmentType) {
      case ArrangementType.Rating:
        return this.rating(book, request);
      case ArrangementType.Subscriptions:
        // The lists are built before the empty ones are dropped, since the index decides both the
        // status and the order of a section.
        return lists
          .map((_, index) => this.subscriptionList(book, index))
          .filter(({ rating }) => rating.items?.length);
      case ArrangementType.MyStrategy:
        return [this.strategy(book)];
      // Also serves a request whose type has no case of its own.
      default:
        return this.top(book);
    }
  }

  private top(book: AccountBook): CopyTradeSection[] {
    // One all-time rating serves two lists, because `sorted` returns a new array and leaves this
    // one as it is. The monthly list needs figures of its own.
    const traders = this.everybody(ALL_TIME);
    return [
      this.list('Best results', bigCards, sorted(traders).slice(0, ROW)),
      this.list('Most followed', mediumCards, sorted(traders, 'subscriber_count').slice(0, ROW)),
      this.list('Rising lately', column(MONTH), sorted(this.everybody(MONTH)).slice(0, COLUMN)),
      block('deposit'),
      ...(isDemo(book) ? (['register', 'verify', 'thaiDeposit', 'offer'] as const).map(block) : []),
    ];
  }

  private rating(
    { id }: AccountBook,
    { header, favoritesOnly }: CopyTradeSectionsRequest,
  ): CopyTradeSection[] {
    // A missing or unknown period name falls back to all time. The filter then measures the
    // figures of this same period, not the all-time ones.
    const period = periodNamed(header.period);
    // Undefined for an account that never marked anybody; a request for favorites only then
    // matches no trader.
    const marked = this.world.copyTrading.favorites.get(id);
    const traders = this.everybody(period).filter(
      (trader) => isWithin(trader, header) && (!favoritesOnly || marked?.has(trader.book.id)),
    );
    // Only the first sort entry counts. Without one, undefined reaches `sorted` and its defaults
    // apply: by profit, the greatest first. If no trader is left, there is no section at all
    // instead of an empty list.
    const order = header.sort?.[0];
    return traders.length
      ? [this.list('Traders', column(period), sorted(traders, order?.key, order?.value?.value))]
      : [];
  }

  /** Without a subscription it has neither items nor heading. */
  private subscriptionList(investor: AccountBook, index: number): CopyTradeSection {
    const { copyTrading } = this.world;
    const { name } = lists[index]!;
    const traders = this.tradersOn(investor, index).map((trader) =>
      rated(this.world, copyTrading.book(trader), ALL_TIME),
    );
    // The value is what this investor has earned with the trader, not the trader's own profit. An
    // empty list spreads the number 0 here, which adds no header.
    const layout: Layout = {
      widgetType: RatingWidgetType.MediumVertical,
      ...(traders.length && { primaryHeader: header('profit_usd', { localizedLabel: 'Your result' }) }),
      values: ({ book }) => ({
        primaryValue: profitMoney(copyTrading.earnedUsd(investor, book.id)),
        secondaryValue: null,
      }),
    };
    return Object.assign(this.list(traders.length ? name : null, layout, traders), { order: index + 1 });
  }

  /**
   * The same book is passed as investor and trader, because the card recognises the owner by
   * comparing the two objects. An account that is not a trader yet gets the invitation to become
   * one.
   */
  private strategy(book: AccountBook): CopyTradeSection {
    if (!this.world.copyTrading.trader(book.id)) return block('offer');
    return fill(CopyTradeSection, {
      type: Type.ProviderCard,
      providerCard: providerCard(
        this.world,
        this.address,
        { investor: book, trader: book },
        ArrangementType.MyStrategy,
      ),
      keywords: [],
    });
  }

  private list(
    nameLocalized: string | null,
    { values, ...layout }: Layout,
    traders: readonly Rated[],
  ): CopyTradeSection {
    // `values` was taken out of the layout above, so that the function does not end up among the
    // fields of the section. Items keep the order in which the traders come.
    const items = traders.map((trader) => itemOf(this.world, this.address, trader, values(trader)));
    const rating = fill(RatingSection, { nameLocalized, ...layout, items });
    return fill(CopyTradeSection, { type: Type.Rating, rating, keywords: [] });
  }

  /**
   * Works out the figures anew on each call, from all trades in the period, so callers that need
   * one period twice should keep the result.
   */
  private everybody(period: Period): Rated[] {
    return this.world.copyTrading.traders.map((book) => rated(this.world, book, period));
  }
}

const isDemo = ({ account }: AccountBook) => account.type === AccountType.AT_DEMO_CFD;
