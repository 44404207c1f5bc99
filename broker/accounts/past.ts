/*
 * Makes up the history of an account: transfers, trades, unfilled orders and dividends. live()
 * first collects them as events with a time and runs them in order afterwards, because trade sizes
 * depend on the balance reached by then. A trade is opened by heldDeal() and closed by closeAt(),
 * which also serve deals outside this history. They write to the book they are given, putting new
 * records at the front of its lists and keeping its balance in step.
 */
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import type { Feed } from '@sdk/aggregator/feeds';
import type { Deal } from '@sdk/trading/deal';
import { type Direction, type OrderStatus, type OrderType, oppositeOf } from '@sdk/trading/enums';
import { Order } from '@sdk/trading/order';
import { Payment } from '@sdk/trading/payment';
import { TradingError, TradingResultCode } from '@sdk/trading/trading-error';
import { TransactionOrigin } from '@sdk/wallet/wallet';
import { instanceId, type Numbers } from '../ids';
import type { Calendar } from '../market/corporate-calendar';
import { shownQuote } from '../market/feeds';
import type { Listing } from '../market/listing';
import { sidePrice, type Market } from '../market/market';
import { hash, pickFrom, seeded } from '../market/random';
import { rateOf } from '../market/rates';
import { DAY, HOUR, MINUTE, midnightOf, serverTime } from '../market/schedule';
import { chargedNights } from '../market/swap';
import { openedDeal } from '../trading/positions';
import { costOf, inSteps } from '../trading/terms';
import { chargeNights, value } from '../trading/valuation';
import { transfer } from './accounts';
import type { AccountBook } from './account-book';
import { cents, money } from './money';

/** How much an account has seen. */
export interface Past {
  /**
   * Also the base for later transfers, which are percentages of it.
   */
  deposit: number;
  /** Days back to its opening. */
  days: number;
  /**
   * With 0 the account gets no dividends either.
   */
  trades: number;
  symbols: readonly string[];
}

export interface Records {
  market: Market;
  feeds: ReadonlyMap<number, Feed>;
  numbers: Numbers;
  calendar: Calendar;
}

/**
 * Fills an account with what its owner did until now: every deal at the prices of its time, and a balance that is
 * the sum of all of it.
 */
export function live(records: Records, book: AccountBook, past: Past): void {
  const { market } = records;
  // Seeded with the id of the book, so the same id draws the same numbers. The trades draw from it
  // too, but only when their events run, so one more draw anywhere changes what comes after it.
  const random = seeded('past', book.id);
  const opened = midnightOf(market.time) - past.days * DAY + 9 * HOUR;
  const events: { time: number; happen: () => void }[] = [
    { time: opened, happen: () => transfer(book, past.deposit, opened, 'Bank transfer') },
  ];
  for (let i = 0; i < past.trades; i++) {
    // Each trade starts at a random point of its own equal slot, which spreads them over the whole
    // period: 64 trades in 170 days have slots of 169 / 64, about 2.6 days.
    const time = wholeMinute(opened + HOUR + ((i + random()) / past.trades) * (past.days - 1) * DAY);
    const listing = market.find(pickFrom(random, past.symbols))!;
    // Lasts from ten minutes to about three days, and the cube favours short ones: a draw of 0.5
    // adds 0.375 days, or nine hours. The cap keeps the close in the past, and since the last
    // start lies over 14 hours before midnight, it cannot fall before the start.
    const end = wholeMinute(Math.min(time + 10 * MINUTE + random() ** 3 * 3 * DAY, market.time - HOUR));
    // Filed under its end, as that is when the result reaches the balance. Its opening order is
    // booked then too, so past orders stand in order of events and not strictly of their own
    // times.
    events.push({ time: end, happen: () => trade(records, book, listing, time, end, random) });
    if (i % 4 === 0) events.push({ time, happen: () => unfilled(records, book, listing, time, random) });
  }
  // Starts on day 20 and goes on every 11 days, taking the three kinds in turn. A deposit of
  // 25,000 gives 3000, then -1250, then -87.50.
  for (let time = opened + 20 * DAY, i = 0; time < market.time; time += 11 * DAY, i++) {
    const [amount, comment, kind] = transfers[i % transfers.length]!;
    // Hides the imported value() inside this loop.
    const value = cents((amount * past.deposit) / 100);
    events.push({ time, happen: () => transfer(book, value, time, comment, kind) });
  }
  for (const dividend of records.calendar.dividends) {
    const time = dividend.date! + 6 * HOUR;
    // Depends on symbol and account id alone, so an account gets either every dividend of a symbol
    // in its period or none. The deals in the book play no part.
    const isOwned = hash(dividend.symbol!) % 4 === book.id % 4;
    if (!isOwned || !past.trades || time < opened || time > market.time) continue;
    const shares = 10 + Math.floor(random() * 90);
    // The rate of the payment day, or 1 if there is none.
    const rate = rateOf(market, dividend.currency!, book.currency, time)?.bid ?? 1;
    // Rounded before it is multiplied, so that the amount paid agrees with the amount per share
    // that is shown.
    const perShare = cents(dividend.amount!.value * rate);
    events.push({ time, happen: () => pay(book, dividend.symbol!, perShare, shares, time) });
  }
  // The first deposit runs before anything else, since no event is earlier and the sort keeps
  // equal times as they were added. Trades therefore find a balance to take their size from.
  events.sort((a, b) => a.time - b.time).forEach(({ happen }) => happen());
}

const wholeMinute = (time: number) => Math.floor(time / MINUTE) * MINUTE;

/**
 * Percent of the first deposit, with money going out as negative.
 */
const transfers: readonly (readonly [number, string, TransactionOrigin])[] = [
  [12, 'Card deposit', TransactionOrigin.Default],
  [-5, 'Withdrawal to bank account', TransactionOrigin.Default],
  [-0.35, 'Commission for copied trades', TransactionOrigin.CopyTradeCommission],
];

/** What the client paid or got at a moment. */
function sideAt({ market, feeds }: Records, listing: Listing, direction: Direction, time: number): number {
  // Quotes come from the first feed of the listing.
  return sidePrice(shownQuote(market, listing, feeds.get(listing.feedIds[0]!), time), listing, direction);
}

/** A deal that was opened at one moment and held until another, with the order that opened it. */
export function heldDeal(
  records: Records,
  book: AccountBook,
  placed: Placed,
  time: number,
  until: number,
): Deal {
  const { listing, direction, contracts } = placed;
  const price = sideAt(records, listing, direction, time);
  // The cost is worked out for a limit at the past price, whatever type the order itself has.
  const intent = { listing, feed: undefined, direction, type: 'limit', price } as const;
  const cost = costOf(records.market, book, intent, contracts);
  const order = pastOrder(records.numbers, book, placed, time, 'filled', price);
  // A cost to the client, so it is stored as negative.
  order.commission = money(-cost.commission);
  book.pastOrders.unshift(order);
  const deal = openedDeal(records, book, { listing, order, price, contracts, cost, time });
  // `until` is the close for a past trade and the present for a deal still open.
  if (book.hasSwap) chargeNights(listing, deal, chargedNights(time, until));
  return deal;
}

/** Closes a deal of the past at the price of that moment, and books its result. */
export function closeAt(
  records: Records,
  book: AccountBook,
  deal: Deal,
  time: number,
  typeOf: (gained: boolean) => OrderType = () => 'market',
): void {
  const listing = records.market.find(deal.instrument)!;
  // A deal is closed by trading the other way, so a buy ends at the price for selling.
  const direction = oppositeOf(deal.direction!);
  const price = sideAt(records, listing, direction, time);
  // Has to come before the lines below, which read the profit and close price of the deal.
  value(records.market, listing, deal, price, time);
  const type = typeOf(deal.profit!.value > 0);
  // A close by limit or stop sets the matching level to the close price, so that the deal looks as
  // if that level had been hit. A market close leaves both alone.
  Object.assign(deal, {
    status: 'trade',
    closeTime: serverTime(time),
    closingOrderType: type,
    ...(type !== 'market' && { [type === 'limit' ? 'takeProfit' : 'stopLoss']: deal.closePrice }),
  });
  const closing = { listing, direction, type, contracts: deal.contracts! };
  const order = pastOrder(records.numbers, book, closing, time, 'filled', price);
  order.dealId = deal.id;
  book.pastOrders.unshift(order);
  // The deal joins the closed ones, but is not taken out of `book.deals`; a caller closing an open
  // deal has to do that.
  book.trades.unshift(deal);
  book.balance = cents(book.balance + deal.netProfit!.value);
}

function trade(
  records: Records,
  book: AccountBook,
  listing: Listing,
  from: number,
  to: number,
  random: () => number,
): void {
  // A cash account only buys. It also skips this draw, so its random sequence runs differently.
  const direction = book.isCash || random() < 0.6 ? 'buy' : 'sell';
  const type = pickFrom<OrderType>(random, ['market', 'market', 'limit', 'stop']);
  // Between 2 and 8 percent of the balance at that moment: 500 to 2000 of 25,000.
  const share = cents((0.02 + 0.06 * random()) * book.balance);
  // Taken for a million contracts and scaled back below, so that rounding in the margin hardly
  // matters. If a million need 2,000,000, a share of 500 buys 250 contracts.
  const one = costOf(
    records.market,
    book,
    { listing, feed: undefined, direction, type: 'market' },
    1e6,
  ).margin;
  // The smallest size wins over the share, so a small balance still trades.
  const contracts = Math.max(listing.contracts[0], inSteps(listing, (share * 1e6) / one));
  const deal = heldDeal(records, book, { listing, direction, type, contracts }, from, to);
  // Half of the closes are at market; the others are a limit after a gain and a stop after a loss.
  closeAt(records, book, deal, to, (gained) => (random() < 0.5 ? 'market' : gained ? 'limit' : 'stop'));
}

/** An order that was cancelled or refused. */
function unfilled(
  records: Records,
  book: AccountBook,
  listing: Listing,
  time: number,
  random: () => number,
): void {
  const status = random() < 0.6 ? 'canceled' : 'rejected';
  // A cancelled order is a limit of the first size in `listing.contracts`, a refused one a market
  // order of the second. Neither touches the balance.
  const placed = {
    listing,
    direction: pickFrom<Direction>(random, ['buy', 'sell']),
    type: status === 'canceled' ? ('limit' as const) : ('market' as const),
    contracts: status === 'canceled' ? listing.contracts[0] : listing.contracts[1],
  };
  const price = records.market.shownAt(listing, time);
  // The cancelled limit lies 3 percent below the price, 97 for a price of 100, in both directions.
  const order = pastOrder(
    records.numbers,
    book,
    placed,
    time,
    status,
    price * (status === 'canceled' ? 0.97 : 1),
  );
  book.pastOrders.unshift(order);
}

interface Placed {
  listing: Listing;
  direction: Direction;
  type: OrderType;
  contracts: number;
}

function pastOrder(
  numbers: Numbers,
  book: AccountBook,
  { listing, direction, type, contracts }: Placed,
  time: number,
  status: OrderStatus,
  price: number,
): Order {
  // Stored in server time, which the history filters turn back with utcOf. The creation time is
  // counted back from it.
  const end = serverTime(time);
  const errorCode = TradingResultCode.kNotEnoughFunds;
  // Spreading a false condition adds nothing, so an order carries only the time field of its own
  // status, and an error only if it was rejected.
  return fill(Order, {
    orderId: numbers.next(100, time),
    instrument: listing.symbol,
    instrumentDescription: listing.description,
    marginCurrency: listing.marginCurrency,
    profitCurrency: listing.profitCurrency,
    accountId: book.id,
    direction,
    type,
    status,
    contracts,
    volume: contracts * listing.contractSize,
    feedId: listing.feedIds[0] ?? null,
    price: createFromNumber(price, listing.digits),
    creationTime: end - (type === 'market' ? 300 : 40 * MINUTE),
    sortingTime: end,
    expirationTime: 0,
    isNetting: book.isNetting,
    ...(status === 'filled' && { filledTime: end, filledPrice: createFromNumber(price, listing.digits) }),
    ...(status === 'canceled' && { cancellationTime: end }),
    ...(status === 'rejected' && {
      rejectTime: end,
      error: fill(TradingError, { errorCode, errorMessage: 'Not enough funds' }),
    }),
  });
}

function pay(book: AccountBook, instrument: string, perShare: number, shares: number, time: number): void {
  const amount = cents(perShare * shares);
  // The id is made from account, instrument and time, so the same dividend gets the same id when
  // the history is built again.
  book.payments.unshift(
    fill(Payment, {
      id: instanceId('payment', book.id, instrument, time),
      accountId: book.id,
      instrument,
      time: serverTime(time),
      paymentPerStock: money(perShare),
      grossPayment: money(amount),
      currency: book.currency,
      comment: `Dividend for ${shares} shares`,
    }),
  );
  // Booked with the payment, so that the balance stays the sum of the history: 50 shares at 0.24
  // add 12.
  book.balance = cents(book.balance + amount);
}
