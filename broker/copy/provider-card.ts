/*
 * Builds the detailed card of one trader as seen from one account. Its parts are plain objects
 * keyed by section name, and the order of the keys becomes the order of the sections. The screen
 * that the request comes from decides which parts are used: the trader's own view gets links for
 * editing, the follower's view starts with the subscription, and others get the general one.
 * Helpers each deliver a part, the option of a part can be replaced by spreading another over it,
 * and the names and numbers are added at the very end.
 */
import { fill } from '@core/codec/record';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import { KeyValue, ValueUnit } from '@sdk/arrangement/copy-trade-sections';
import { SectionTransition as Transition } from '@sdk/arrangement/home-sections';
import {
  InfoTable,
  InfoTableItem,
  InfoTableLegend,
  KeyValueList,
  PoorBlock,
  ProviderCard,
  ProviderCardSection,
  SectionChart,
  SectionFieldKind as Kind,
  SectionIcon,
  SectionIconKind,
  SectionLegend,
  SectionOption,
  TraderProfile,
  type ProviderCardPeriod,
} from '@sdk/arrangement/provider-card';
import type { CopyTradeOffer } from '@sdk/trading/copy-trade';
import { CopyTradeOfferStatus, CopyTradeStatus } from '@sdk/trading/enums';
import type { AccountBook } from '../accounts/account-book';
import { money } from '../accounts/money';
import type { World } from '../world';
import { faceOf } from './answers';
import { ALL_TIME, periodNamed, type Point } from './figures';
import { WEEK, feeOf } from './offers';
import { chartOf, hundredths, itemOf, levelOf, rated } from './rating';

interface Pair {
  readonly investor: AccountBook;
  readonly trader: AccountBook;
}

/**
 * Name, order and default option are left to `providerCard`, which fills them in for each part.
 */
type Part = Partial<ProviderCardSection>;
type Sections = Readonly<Record<string, Part>>;

/** A trader as an account sees him from a list. The section that is `asked` for comes first, for that period. */
export function providerCard(
  world: World,
  address: string,
  pair: Pair,
  origin: ArrangementType | null,
  asked?: ProviderCardPeriod,
): ProviderCard {
  const { copyTrading } = world;
  const { investor, trader } = pair;
  const status = copyTrading.subscriptions.statusOf(investor.id, trader.id);
  const { strategy, strategyDesc, minEquityUsd } = copyTrading.strategyOf(trader.id);
  const { name, userpicUrl, userpicSeed } = faceOf(world, address, trader);
  const description = {
    localized: 'About the strategy',
    type: Kind.Legend,
    legend: fill(SectionLegend, { value: strategyDesc }),
  };
  const profile = {
    localized: `Run by ${name}`,
    type: Kind.TraderProfile,
    traderProfile: fill(TraderProfile, { strategy, userPicUrl: userpicUrl, userPicSeed: userpicSeed }),
  };
  const results = resultsOf(world, trader, asked);
  // The note sets the option to an icon. In the owner's view the link is spread over it later and
  // its option wins, so the section shows a link instead.
  const conditions = { ...conditionsOf(world, trader), ...feeNote };

  let sections: Sections = { ...results, conditions, description, profile };
  // Both conditions matter: the origin comes from the request, and only the comparison of the
  // books tells that the account looks at itself.
  if (origin === ArrangementType.MyStrategy && investor === trader) {
    sections = {
      description: { ...description, ...link('Edit description', Transition.EditCopyTraderOfferDetails) },
      conditions: {
        ...conditions,
        ...link('Change commission', Transition.EditCopyTraderOfferPrimaryConditions),
      },
      ...followersOf(world, trader),
      ...results,
    };
  } else if (origin === ArrangementType.Subscriptions && status !== CopyTradeStatus.Unset) {
    // Reached only with a status that is set, as `subscriptionOf` takes the subscription for
    // granted.
    sections = {
      subscription: subscriptionOf(world, pair),
      profile: { ...profile, ...link('View trader', Transition.ViewTraderDetails) },
      conditions,
      ...results,
    };
  }

  // The head of the card stays all-time, whichever period is asked for a section below.
  const allTime = rated(world, trader, ALL_TIME);
  // Sections are numbered before they are sorted. If the third one is asked for, it moves to the
  // front but keeps order 3, and the rest stay in sequence because the sort is stable.
  return fill(ProviderCard, {
    ratingItem: itemOf(world, address, allTime, {
      primaryValue: levelOf(allTime),
      secondaryValue: hundredths(allTime.profit),
    }),
    subscriptionStatus: status,
    isFavorite: copyTrading.favorites.get(investor.id)?.has(trader.id) ?? false,
    minEquityUsd: money(minEquityUsd!),
    sections: Object.entries(sections)
      .map(([name, part], index) =>
        fill(ProviderCardSection, {
          name,
          order: index + 1,
          option: SectionOption.None,
          keywords: [],
          ...part,
        }),
      )
      .sort((a, b) => Number(b.name === asked?.section) - Number(a.name === asked?.section)),
  });
}

/**
 * Each section has a period of its own, and a request changes that of one section. Asking for
 * "profit" by month leaves figures, drawdown and instruments at all time, so the trader is rated
 * separately for each of them.
 */
function resultsOf(world: World, trader: AccountBook, asked: ProviderCardPeriod | undefined): Sections {
  const figuresFor = (section: string) => {
    // The returned name is that of the period really used, so an unknown one is reported as all
    // time.
    const period = asked?.section === section ? periodNamed(asked.period) : ALL_TIME;
    return [rated(world, trader, period), { option: SectionOption.Period, period: period.name }] as const;
  };
  const [{ profitCurve }, profitPeriod] = figuresFor('profit');
  const [{ profit, drawdown, deals, won }, figuresPeriod] = figuresFor('figures');
  const [{ drawdownCurve }, drawdownPeriod] = figuresFor('drawdown');
  const [{ shares }, sharesPeriod] = figuresFor('instruments');
  const data = shares.map(([key, share]) => fill(KeyValue, { key, value: hundredths(share) }));
  // The period is spread after the content to set the option. For the instruments another option
  // follows and replaces it, while the period itself stays.
  return {
    profit: { ...chart('Profit', 'profit_percent', profitCurve), ...profitPeriod },
    figures: {
      ...table('Results', [
        ['Profit', profit.toFixed(2), ValueUnit.Percent, true],
        ['Largest drawdown', drawdown.toFixed(2), ValueUnit.BoundedPercent],
        ['Closed positions', String(deals), ValueUnit.Count],
        ['Positions with a gain', won.toFixed(0), ValueUnit.BoundedPercent],
      ]),
      ...figuresPeriod,
    },
    drawdown: { ...chart('Drawdown', 'dd_max', drawdownCurve), ...drawdownPeriod },
    instruments: {
      localized: 'Instruments',
      type: Kind.KeyValueList,
      keyValueList: fill(KeyValueList, { data }),
      ...sharesPeriod,
      option: SectionOption.NailedPeriod,
    },
  };
}

/**
 * Periods are in seconds, and so is WEEK (604800): 1209600 gives "2 weeks".
 */
const weeksOf = ({ period }: CopyTradeOffer) => (period === WEEK ? '1 week' : `${period! / WEEK} weeks`);
/**
 * The fixed time zone keeps the date independent of where the server runs.
 */
const dateText = (time: number) =>
  new Date(time).toLocaleDateString('en-GB', { dateStyle: 'long', timeZone: 'UTC' });

/**
 * The trader must have an active offer; a planned one is optional. A fee of 0 is shown as no
 * commission, and the charging period is then left out.
 */
function conditionsOf({ copyTrading }: World, { id }: AccountBook): Part {
  const active = copyTrading.offers.of(id, CopyTradeOfferStatus.Active)!;
  const planned = copyTrading.offers.of(id, CopyTradeOfferStatus.Planned);
  const fee: Row[] = feeOf(active)
    ? [
        ['Performance fee', String(feeOf(active)), ValueUnit.BoundedPercent],
        ['Charged every', weeksOf(active), ValueUnit.Label],
      ]
    : [['Commission', 'None', ValueUnit.Label]];
  // Stays undefined without a planned offer, and the table then gets no note.
  const change =
    planned &&
    (feeOf(planned) ? `a fee of ${feeOf(planned)}%, charged every ${weeksOf(planned)}` : 'no commission');
  // The date is the end of the active offer, because `Offers.renew` starts the planned one at
  // exactly that time.
  return table(
    'Conditions',
    [...fee, ['Minimum equity, USD', String(copyTrading.strategyOf(id).minEquityUsd), ValueUnit.Usd]],
    change && `From ${dateText(active.to!)}: ${change}.`,
  );
}

/**
 * For the trader's own view only. Like the conditions, it needs an active offer, whose end is the
 * end of the payout period. Without a separate commission account, the fees are shown as going to
 * the trading account itself.
 */
function followersOf({ copyTrading }: World, { id }: AccountBook): Sections {
  const { minEquityUsd, commissionAccountId } = copyTrading.strategyOf(id);
  const { to } = copyTrading.offers.of(id, CopyTradeOfferStatus.Active)!;
  return {
    followers: {
      ...table('Followers', [
        ['Following you', String(copyTrading.subscriptions.followersOf(id)), ValueUnit.Count],
        ['Equity they need, USD', String(minEquityUsd), ValueUnit.Usd],
      ]),
      ...link('Change settings', Transition.EditCopyTraderOfferSecondaryConditions),
    },
    payout: {
      ...table('Payout', [
        ['This period ends', dateText(to!), ValueUnit.Label],
        ['Fees go to account', String(commissionAccountId || id), ValueUnit.Label],
      ]),
      ...feeNote,
    },
  };
}

/**
 * A rate other than 0 means the proportional mode and is shown; otherwise the factor is. A
 * subscription with rate 0 and factor 0.5 reads "Classic" and "Factor 0.5". Any status but Active
 * reads as paused.
 */
function subscriptionOf({ copyTrading }: World, { investor, trader }: Pair): Part {
  const { status, rate, factor } = copyTrading.subscriptions.find(investor.id, trader.id)!;
  return {
    ...table('Your subscription', [
      ['Status', status === CopyTradeStatus.Active ? 'Active' : 'Paused', ValueUnit.Label],
      ['Your result, USD', copyTrading.earnedUsd(investor, trader.id).toFixed(2), ValueUnit.Usd, true],
      ['Mode', rate ? 'Proportional' : 'Classic', ValueUnit.Label],
      [rate ? 'Rate' : 'Factor', String(rate || factor), ValueUnit.Count],
    ]),
    ...link('Edit subscription', Transition.EditCopyTradeSubscription),
  };
}

type Row = readonly [label: string, value: string, unit: ValueUnit, highlighted?: boolean];

/**
 * Values arrive as finished text, so rounding is up to the caller. Without a note, the spread adds
 * no legend.
 */
const table = (localized: string, rows: readonly Row[], note?: string): Part => ({
  localized,
  type: Kind.InfoTable,
  infoTable: fill(InfoTable, {
    items: rows.map(([label, value, unit, highlighted = false]) =>
      fill(InfoTableItem, { label, value, unit, highlighted }),
    ),
    ...(note && { legend: fill(InfoTableLegend, { value: note, backgroundHighlighted: true }) }),
  }),
});

const chart = (localized: string, requestField: string, curve: readonly Point[]): Part => ({
  localized,
  type: Kind.Chart,
  chart: fill(SectionChart, { requestField, data: chartOf(curve) }),
});

/**
 * Must be spread after the part it extends, or the option of that part would replace this one and
 * hide the link.
 */
const link = (titleLocalized: string, transition: Transition): Part => ({
  option: SectionOption.Poor,
  poor: fill(PoorBlock, { titleLocalized, transition, isDisplaceable: false }),
});

/**
 * Built once and spread into the sections of all cards.
 */
const feeNote: Part = {
  option: SectionOption.Icon,
  icon: fill(SectionIcon, { icon: SectionIconKind.Info, transition: Transition.CommissionSchemeDescription }),
};
