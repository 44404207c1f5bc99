/*
 * Serves the catalogue of instruments and keeps what each client looked at last. Queries find
 * listings through the market or search and turn them into records: briefValues holds the fields
 * that both forms share, brief wraps them, and record adds the details. Opening hours are taken at
 * the market's current time, so records are made for each request. Touching an instrument reorders
 * the client's list first and then notifies that login.
 */
import { fill } from '@core/codec/record';
import {
  InstrumentBrief,
  Instrument,
  InstrumentCategory,
  SwapMode,
  TradeMode,
} from '@sdk/instruments/instrument';
import { TradingRestriction } from '@sdk/accounts/instrument-rule';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import {
  DefaultInstrumentSearch,
  InstrumentBriefList,
  InstrumentSearchResult,
  type InstrumentSearchFilter,
} from '@sdk/instruments/search';
import { found, on, type Answer } from '../server/answers';
import type { Client } from '../server/client';
import type { World } from '../world';
import { isCopied, type Listing } from './listing';
import { serverTime } from './schedule';
import { TRIPLE_DAY, swapRates } from './swap';

const { commands } = InstrumentService;

/**
 * Used both for the mode that a client sees and for the tradeModes filter of search, so the two
 * agree. A restriction missing here would come out as undefined in both.
 */
const modes = {
  [TradingRestriction.Full]: TradeMode.TM_FULL,
  [TradingRestriction.BuyOnly]: TradeMode.TM_BUY_ONLY,
  [TradingRestriction.SellOnly]: TradeMode.TM_SELL_ONLY,
  [TradingRestriction.CloseOnly]: TradeMode.TM_CLOSE_ONLY,
  [TradingRestriction.Disable]: TradeMode.TM_DISABLE,
};

const currencyNames: Readonly<Record<string, string>> = {
  USD: 'US Dollar',
  EUR: 'Euro',
  GBP: 'Pound Sterling',
  JPY: 'Japanese Yen',
  CHF: 'Swiss Franc',
  CAD: 'Canadian Dollar',
};

/**
 * Limits the instruments remembered for a login, and is the page size when a request names none.
 */
const KEPT = 20;

/** The catalogue of instruments: search, details, and what each client looked at last. */
export class Instruments {
  /**
   * By login, the latest first and without duplicates. A change replaces the array instead of
   * altering it, so one handed out by recent stays as it was.
   */
  private readonly touched = new Map<string, Listing[]>();

  constructor(private readonly world: World) {}

  readonly answers: readonly Answer[] = [
    on(commands.instrumentAll, () => this.world.market.listings.map((listing) => this.record(listing))),
    on(commands.instrumentGet, ({ symbol }) => this.record(found(this.world.market.find(symbol)))),
    on(commands.instrumentGetForexInstruments, () =>
      this.world.market.listings
        .filter(({ category }) => category === InstrumentCategory.CATEGORY_FOREX)
        .map((listing) => this.record(listing)),
    ),
    on(commands.instrumentSearch, (filter) =>
      fill(InstrumentSearchResult, {
        searchToken: 1,
        instruments: search(this.world.market.listings, filter).map((listing) => this.record(listing)),
      }),
    ),
    on(commands.instrumentSearchShort, (filter) => this.briefs(search(this.world.market.listings, filter))),
    on(commands.instrumentSearchDefault, () => {
      const lists = { marginInstruments: popular.margin, cashInstruments: popular.cash };
      // Object.values follows the order in which the keys were written, so margin has to stay
      // ahead of cash. The symbols in popular must exist in the market, as brief reads the listing
      // at once.
      const [marginInstruments, cashInstruments] = Object.values(lists).map((symbols) =>
        symbols.map((symbol) => this.brief(this.world.market.find(symbol)!)),
      );
      return fill(DefaultInstrumentSearch, { marginInstruments, cashInstruments });
    }),
    on(commands.instrumentsTouch, ({ symbol }, client) => {
      this.touch(client, found(this.world.market.find(symbol)));
    }),
    on(commands.instrumentsUntouchAll, (_, client) => {
      this.touched.delete(client.person?.login ?? '');
    }),
    on(commands.instrumentsListTouched, ({ skip, pageSize }, client) =>
      this.briefs(this.recent(client).slice(skip ?? 0, (skip ?? 0) + (pageSize ?? KEPT))),
    ),
  ];

  /** What a client looked at, the last one first. */
  recent({ person }: Client): readonly Listing[] {
    return this.touched.get(person?.login ?? '') ?? [];
  }

  record(listing: Listing): Instrument {
    // Both rates have to be exactly zero for swapFree; a rate on one side is enough to rule it
    // out.
    const { buy, sell } = swapRates(listing);
    return fill(Instrument, {
      ...this.briefValues(listing),
      exchange: listing.exchange,
      textLocalized: descriptionOf(listing),
      sectorLocalized: sectorOf(listing),
      tickerBase: listing.symbol.split('.')[0] ?? null,
      visible: true,
      deleted: false,
      halfMarkup: 1,
      spreadMin: listing.spread,
      spreadMax: listing.spread,
      swapFree: buy === 0 && sell === 0,
    });
  }

  private briefs(listings: readonly Listing[]): InstrumentBriefList {
    return fill(InstrumentBriefList, { instruments: listings.map((listing) => this.brief(listing)) });
  }

  private brief(listing: Listing): InstrumentBrief {
    return fill(InstrumentBrief, this.briefValues(listing));
  }

  private briefValues(listing: Listing) {
    const { time } = this.world.market;
    const { schedule } = listing;
    const swap = swapRates(listing);
    return {
      symbol: listing.symbol,
      path: listing.path,
      description: listing.description,
      id: listing.id,
      category: listing.category,
      country: listing.country ?? null,
      currencyProfit: listing.profitCurrency,
      currencyMargin: listing.marginCurrency,
      profitCurrencyDescription: currencyNames[listing.profitCurrency] ?? null,
      contractName: listing.contractName,
      contractSize: listing.contractSize,
      tickSize: listing.tickSize,
      volumeDecimals: listing.volumeDecimals,
      conversionMarkupPercent: 0.3,
      tradeMode: modes[listing.restriction],
      tradable: listing.oddity !== 'not tradable',
      isTradingHours: schedule.isOpen(time),
      nextIsTradingHoursStateChange: serverTime(schedule.nextChange(time)),
      swapMode: SwapMode.SM_INTEREST_RATE,
      swapLong: swap.buy,
      swapShort: swap.sell,
      tripleSwapDay: TRIPLE_DAY,
      markupMode: 1,
      markup: 2,
      highLiquid: listing.volume > 1000,
      copyTradeEnabled: isCopied(listing),
      displayExchange: listing.exchange,
      feedIds: listing.feedIds,
    };
  }

  private touch(client: Client, listing: Listing): void {
    const { person } = client;
    if (!person) return;
    // Taking the listing out first moves it to the front instead of doubling it: touching C in A,
    // B, C gives C, A, B. A twenty-first entry drops off the end.
    const others = this.recent(client).filter((other) => other !== listing);
    this.touched.set(person.login, [listing, ...others].slice(0, KEPT));
    this.world.tell(person.login, commands.onInstrumentTouched, this.brief(listing));
  }
}

const popular = {
  margin: ['TSLA.nq', 'EURUSD', 'XAUUSD', 'US500', 'BTCUSD', 'NVDA.nq', 'GBPUSD', 'WTI', 'GER40', 'AAPL.nq'],
  cash: ['AAPL.nq', 'MSFT.nq', 'TSLA.nq', 'KO.ny', 'SPY.ar', 'BRK.B', 'JNJ.ny', 'NVDA.nq'],
};

const contains = (text: string, part: string | null) =>
  text.toLowerCase().includes((part ?? '').toLowerCase());

/** All that match, or the page that was asked for. A text may stand in the symbol or in the description. */
export function search(listings: readonly Listing[], filter: InstrumentSearchFilter): readonly Listing[] {
  const { symbols, ids, symbol, description, path, category, country, countries, categories, tradeModes } =
    filter;
  // A list of exact symbols overrides the other conditions and the paging. An empty one yields
  // nothing, unlike the other lists in the filter, which do not restrict when empty.
  if (symbols) return listings.filter((listing) => symbols.includes(listing.symbol));
  // A listing without the value, such as one with no country, fails as soon as the list names
  // anything.
  const isIn = <T>(values: readonly T[] | null, value: T | undefined) =>
    !values?.length || (value !== undefined && values.includes(value));
  // Text may match in either field, while the remaining conditions must all hold. The category is
  // compared with null, so one numbered 0 would still filter.
  const matches = listings.filter(
    (listing) =>
      ((!symbol && !description) ||
        (symbol !== null && contains(listing.symbol, symbol.trim())) ||
        (description !== null && contains(listing.description, description.trim()))) &&
      (!path || listing.path.startsWith(path)) &&
      (category === null || listing.category === category) &&
      (!country || listing.country === country) &&
      (filter.copyTradeEnabled !== true || isCopied(listing)) &&
      isIn(ids, listing.id) &&
      isIn(countries, listing.country) &&
      isIn(categories, listing.category) &&
      isIn(tradeModes, modes[listing.restriction]),
  );
  // what begins with the text comes first
  const rank = (listing: Listing) =>
    Number(!listing.symbol.toLowerCase().startsWith((symbol ?? '').trim().toLowerCase()));
  // Rank is 0 for a symbol that begins with the text, else 1: for "us", US500 goes before EURUSD.
  // The sort is stable, so equal ranks keep the catalogue's order, and it works on the new array
  // from filter, which leaves the catalogue as it is.
  const sorted = symbol ? matches.sort((a, b) => rank(a) - rank(b)) : matches;
  const start = filter.skip ?? 0;
  // A skip of 20 with a page size of 10 returns indexes 20 to 29; a page size of null or 0 returns
  // all the rest.
  return sorted.slice(start, filter.pageSize ? start + filter.pageSize : undefined);
}

/**
 * A leading slash makes part 0 empty, so part 1 is the top level of the path: one that starts with
 * /Forex/ gives Forex.
 */
const sectorOf = (listing: Listing) => listing.path.split('/')[1] ?? null;

function descriptionOf({ description, exchange, profitCurrency, country }: Listing): string {
  // Having a country is what makes the text speak of a company.
  const place = country ? 'a company whose shares are' : 'an instrument that is';
  return `${description} is ${place} traded on ${exchange} in ${profitCurrency}.`;
}
