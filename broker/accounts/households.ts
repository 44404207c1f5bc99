/*
 * Gives each introduced person a set of accounts with history, open deals and waiting orders, as
 * laid down in the tables. For an account, settle() opens the book at a past date, books its
 * history or demo deposit, then adds held deals and at last waiting orders. The order counts,
 * because the desk should meet a book that already has its balance and deals. Prices in the tables
 * are percentages, which priceAway() turns into real levels, so the tables stay usable when the
 * market moves.
 */
import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { AccountType } from '@sdk/accounts/account';
import type { Direction, OrderType } from '@sdk/trading/enums';
import { Order } from '@sdk/trading/order';
import type { Listing } from '../market/listing';
import { DAY, HOUR, midnightOf } from '../market/schedule';
import { introductions } from '../users/people';
import type { Exchange } from '../exchange';
import type { AccountBook } from './account-book';
import { fundDemo, type Opening } from './accounts';
import { live, heldDeal, type Past } from './past';

/** An open deal that the world begins with. Levels are away from the current price, in percent. */
interface Held {
  /**
   * Has to be known to the market, since hold() takes the listing without a check.
   */
  symbol: string;
  direction: Direction;
  contracts: number;
  /**
   * Counted back from midnight and not from now, and it may be a fraction: with midnight at the
   * start of Wednesday, 1.2 is Monday 19:12.
   */
  daysAgo: number;
  /**
   * The sign is used as it stands, whatever the direction: above the price is positive, below is
   * negative. A buy therefore has a positive take profit and a negative stop loss.
   */
  takeProfit?: number;
  stopLoss?: number;
  /**
   * A distance and not a level, so it is positive: 15 at a price of 200 gives a trail of 30.
   */
  trail?: number;
}

interface Waiting {
  symbol: string;
  type: OrderType;
  direction: Direction;
  contracts: number;
  /** Away from the current price, in percent. */
  away: number;
  /**
   * Without it the order is sent with an expiration time of 0.
   */
  days?: number;
}

/**
 * An account without a past stays empty if it is real, and gets the demo deposit if it is a demo.
 */
interface Household extends Opening {
  past?: Past;
  held?: readonly Held[];
  waiting?: readonly Waiting[];
}

/**
 * The cash account draws its past trades from these alone; the mixed list contains them as well.
 */
const shares = ['TSLA.nq', 'AAPL.nq', 'MSFT.nq', 'KO.ny', 'JNJ.ny', 'BRK.B', 'A&B'];
const mixed = [...shares, 'EURUSD', 'USDJPY', 'GBPUSD', 'US500', 'GER40', 'XAUUSD', 'BTCUSD', 'WTI'];

const traderAccounts: readonly Household[] = [
  {
    name: 'Main account',
    type: AccountType.AT_REAL_CFD,
    past: { deposit: 25_000, days: 170, trades: 64, symbols: mixed },
    held: [
      {
        symbol: 'TSLA.nq',
        direction: 'buy',
        contracts: 20,
        daysAgo: 3,
        takeProfit: 20,
        stopLoss: -20,
        trail: 15,
      },
      { symbol: 'EURUSD', direction: 'sell', contracts: 50_000, daysAgo: 1.2 },
      { symbol: 'USDJPY', direction: 'buy', contracts: 30_000, daysAgo: 0.6, stopLoss: -10 },
      { symbol: 'GER40', direction: 'buy', contracts: 0.5, daysAgo: 5, takeProfit: 15 },
    ],
    waiting: [
      { symbol: 'AAPL.nq', type: 'limit', direction: 'buy', contracts: 15, away: -12 },
      { symbol: 'BTCUSD', type: 'stop', direction: 'buy', contracts: 0.05, away: 15, days: 20 },
      { symbol: 'EURUSD', type: 'limit', direction: 'sell', contracts: 20_000, away: 6, days: 5 },
    ],
  },
  {
    name: 'Practice',
    type: AccountType.AT_DEMO_CFD,
    past: { deposit: 100_000, days: 60, trades: 12, symbols: mixed },
    held: [
      { symbol: 'BTCUSD', direction: 'buy', contracts: 0.5, daysAgo: 2 },
      // neither can be closed: trading in the first is disabled, and the market of the second is closed
      { symbol: 'LUNAUSD', direction: 'buy', contracts: 1000, daysAgo: 9 },
      { symbol: 'AUCT.at', direction: 'buy', contracts: 50, daysAgo: 12 },
    ],
  },
  {
    name: 'Netting account',
    type: AccountType.AT_REAL_CFD,
    isNetting: true,
    past: { deposit: 8000, days: 90, trades: 18, symbols: mixed },
    held: [
      { symbol: 'US500', direction: 'buy', contracts: 1, daysAgo: 4 },
      { symbol: 'GME.ny', direction: 'buy', contracts: 30, daysAgo: 9 },
    ],
  },
  {
    name: 'Shares',
    type: AccountType.AT_REAL_CFD,
    isNetting: true,
    isCash: true,
    past: { deposit: 15_000, days: 300, trades: 8, symbols: shares },
    held: [
      { symbol: 'KO.ny', direction: 'buy', contracts: 40, daysAgo: 60 },
      { symbol: 'AAPL.nq', direction: 'buy', contracts: 12, daysAgo: 25 },
    ],
  },
  {
    name: 'Euro account',
    type: AccountType.AT_REAL_CFD,
    currency: 'EUR',
    past: { deposit: 12_000, days: 120, trades: 25, symbols: mixed },
    held: [{ symbol: 'TSLA.nq', direction: 'sell', contracts: 10, daysAgo: 1 }],
  },
  {
    name: 'Savings for the education of the younger grandchildren',
    type: AccountType.AT_REAL_CFD,
    status: 0,
    past: { deposit: 500, days: 30, trades: 0, symbols: [] },
  },
];

/**
 * What a person gets who has no entry in ownAccounts.
 */
const plainAccounts: readonly Household[] = [
  {
    name: 'Trading',
    type: AccountType.AT_REAL_CFD,
    past: { deposit: 5000, days: 40, trades: 12, symbols: mixed },
  },
  { name: 'Demo', type: AccountType.AT_DEMO_CFD },
];

/**
 * Leaves the balance at exactly the deposit. Without trades live() books no dividends and picks no
 * symbol, so the empty list does no harm, and its first later transfer would come 20 days after
 * the opening, which 15 days do not reach.
 */
const funded = (deposit: number): Past => ({ deposit, days: 15, trades: 0, symbols: [] });

const investorAccounts: readonly Household[] = [
  { name: 'Dollars', type: AccountType.AT_REAL_CFD, past: funded(20_000) },
  { name: 'Euros', type: AccountType.AT_REAL_CFD, currency: 'EUR', past: funded(10_000) },
  { name: 'Pocket money', type: AccountType.AT_REAL_CFD, past: funded(40) },
  { name: 'No signals', type: AccountType.AT_REAL_CFD, hasSignals: false, past: funded(5000) },
  { name: 'Put away', type: AccountType.AT_REAL_CFD, isHidden: true, past: funded(5000) },
  { name: 'Netting', type: AccountType.AT_REAL_CFD, isNetting: true, past: funded(5000) },
  { name: 'Demo', type: AccountType.AT_DEMO_CFD },
];

/**
 * An empty list means no accounts at all, while a missing entry means the plain ones, because `??`
 * in settle() replaces only what is undefined or null.
 */
const ownAccounts: Readonly<Record<string, readonly Household[]>> = {
  'trader@orvexa.test': traderAccounts,
  'investor@orvexa.test': investorAccounts,
  'funds@orvexa.test': [
    { name: 'Dollars', type: AccountType.AT_REAL_CFD, past: funded(8000) },
    { name: 'Euros', type: AccountType.AT_REAL_CFD, currency: 'EUR', past: funded(3000) },
    { name: 'Demo', type: AccountType.AT_DEMO_CFD },
  ],
  'empty@orvexa.test': [{ name: 'First account', type: AccountType.AT_REAL_CFD }],
  'fresh@orvexa.test': [],
};

/** Gives the clients their accounts, with all that has happened on them. */
export function settle(exchange: Exchange): void {
  for (const { email } of introductions) {
    // Everyone introduced has to be among the people of the exchange before settle() runs.
    const person = exchange.people.find(email)!;
    for (const household of ownAccounts[email] ?? plainAccounts) {
      // An account without a past counts as opened ten days ago.
      const opened = exchange.market.time - (household.past?.days ?? 10) * DAY;
      const book = exchange.accounts.open(person, household, opened);
      // A past brings its own deposit, so a demo account that has one does not get the usual demo
      // deposit on top.
      if (household.past) live(exchange, book, household.past);
      else if (household.type === AccountType.AT_DEMO_CFD) fundDemo(book, opened);
      for (const held of household.held ?? []) hold(exchange, book, held);
      for (const waiting of household.waiting ?? []) wait(exchange, book, waiting);
    }
  }
}

/**
 * Puts a deal into the book as if it had been opened days ago, with its opening order among the
 * past orders.
 */
function hold(exchange: Exchange, book: AccountBook, held: Held): void {
  const { market } = exchange;
  const listing = market.find(held.symbol)!;
  const today = midnightOf(market.time);
  // Levels are measured from the price at midnight, so they come out the same at whatever hour of
  // the day the world starts.
  const price = market.shownAt(listing, today);
  // A percentage that is missing or 0 means no level.
  const away = (percent?: number) => (percent ? priceAway(listing, price, percent) : null);
  const placed = { listing, direction: held.direction, type: 'market', contracts: held.contracts } as const;
  // Held until now, so on an account with swap the nights since the opening are charged.
  const deal = heldDeal(exchange, book, placed, today - held.daysAgo * DAY, market.time);
  Object.assign(deal, {
    takeProfit: away(held.takeProfit),
    stopLoss: away(held.stopLoss),
    trail: held.trail ? createFromNumber((price * held.trail) / 100, listing.digits) : null,
  });
  // Makes the deal one of the open ones, valued at the present and no longer at its opening.
  book.deals.set(deal.id!, exchange.desk.positions.valueNow(deal));
}

/**
 * Sends the order through the desk, unlike hold(), which writes to the book itself. The sign of
 * `away` has to suit the type, as nothing here corrects it: a buy limit lies below the price
 * (-12), a buy stop above it (15).
 */
function wait({ market, desk }: Exchange, book: AccountBook, waiting: Waiting): void {
  const listing = market.find(waiting.symbol)!;
  desk.take(
    book,
    fill(Order, {
      instrument: waiting.symbol,
      type: waiting.type,
      direction: waiting.direction,
      contracts: waiting.contracts,
      price: priceAway(listing, market.shownAt(listing, market.time), waiting.away),
      expirationTime: waiting.days ? market.time + waiting.days * DAY + HOUR : 0,
    }),
  );
}

/** The tick nearest to so many percent away from a price. */
function priceAway({ tickSize, digits }: Listing, price: number, percent: number): Decimal {
  // Rounding the count of ticks, not the price, keeps the result on the grid. With a price of 101,
  // a tick of 0.25 and -12 percent, 88.88 is 355.52 ticks, so 356 ticks and 89.
  const ticks = Math.round((price * (1 + percent / 100)) / tickSize);
  return createFromNumber(ticks * tickSize, digits);
}
