/*
 * Works out what an order costs before and at its fill: its price, margin and commission, and the
 * forms that show them to the client. An Intent goes through priceOf, which takes the order's own
 * price or the current quote, then valueOf, which converts to the account's currency, and costOf,
 * which derives margin and commission from that value. The desk and Positions use costOf too,
 * passing a known fill price as a limit price. Nothing here changes the book or the market.
 */
import { createFromNumber, findDigits } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import type { Feed } from '@sdk/aggregator/feeds';
import type { Direction, OrderType } from '@sdk/trading/enums';
import { MarginCommission, NewOrderCostInfo, OrderForm } from '@sdk/trading/order-form';
import type { AccountBook } from '../accounts/account-book';
import { cents, money } from '../accounts/money';
import { shownQuote } from '../market/feeds';
import type { Listing } from '../market/listing';
import { sidePrice, type Market } from '../market/market';
import { rateOf } from '../market/rates';
import { swapOf } from '../market/swap';

/** An order as far as its price and cost go. */
export interface Intent {
  listing: Listing;
  /**
   * Used only for quoting, so it may be undefined when the order brings its own price.
   */
  feed: Feed | undefined;
  direction: Direction;
  type: OrderType;
  /** Of a limit or stop order. */
  price?: number | null;
}

/**
 * A cash account pays the full value as margin.
 */
const leverageOf = (book: AccountBook, listing: Listing) => (book.isCash ? 1 : listing.leverage);

/** What the client would pay or get now, or the order's own price. */
export function priceOf(market: Market, { listing, feed, direction, type, price }: Intent): number {
  // A limit or stop order whose price is missing or zero falls through to the quote.
  if (type !== 'market' && price) return price;
  const quote = shownQuote(market, listing, feed);
  return sidePrice(quote, listing, direction);
}

/** A position's value in the account's currency. */
function valueOf(
  market: Market,
  book: AccountBook,
  listing: Listing,
  contracts: number,
  price: number,
): number {
  // The ask rate is used for both directions. Without a rate the amount is left unconverted.
  const rate = rateOf(market, listing.profitCurrency, book.currency)?.ask ?? 1;
  return contracts * listing.contractSize * price * rate;
}

/** Margin and commission of an order, in the account's currency. */
export function costOf(market: Market, book: AccountBook, intent: Intent, contracts: number) {
  // With 2 contracts of size 100 at a price of 50 and a rate of 1, the value is 10000: a leverage
  // of 20 gives a margin of 500, and a commission of 0.001 gives 10. Both are positive costs here.
  const value = valueOf(market, book, intent.listing, contracts, priceOf(market, intent));
  return {
    margin: cents(value / leverageOf(book, intent.listing)),
    commission: cents(value * intent.listing.commission),
  };
}

/** A volume without the last bits that sums and shares leave behind: 0.1 + 0.2 is 0.3. */
export const plain = (volume: number) => Number(volume.toFixed(8));

/** Contracts to a whole number of steps, downwards. */
export function inSteps({ contracts: [, , step] }: Listing, contracts: number): number {
  // 0.3 / 0.1 comes out just below 3, so without the small addition it would be cut to 2 steps.
  // toFixed then removes the stray digits of 3 * 0.1.
  const digits = findDigits(String(step));
  return Number((Math.floor(contracts / step + 1e-8) * step).toFixed(digits));
}

export function orderForm(
  market: Market,
  book: AccountBook,
  free: number,
  intent: Intent,
  asked: { contracts?: number | null; margin?: number | null },
): OrderForm {
  const { listing } = intent;
  const [least, greatest, step] = listing.contracts;
  // Margin of one contract, taken from a million of them so that rounding hardly distorts a small
  // amount.
  const one = costOf(market, book, intent, 1e6).margin / 1e6;
  // Contracts win over margin and are used as asked. A margin is turned into whole steps: 110 at
  // 25 per contract gives 4.4, so 4 with a step of 1. With neither, the form is for 0 contracts.
  const contracts = asked.contracts ?? inSteps(listing, (asked.margin ?? 0) / one);
  const { margin, commission } = costOf(market, book, intent, contracts);
  return fill(OrderForm, {
    contracts: createFromNumber(contracts, findDigits(String(step))),
    orderMargin: money(margin),
    freeMargin: money(free),
    freeMarginAfter: money(cents(free - margin - commission)),
    commission: money(commission),
    minContracts: least,
    maxContracts: greatest,
    contractsStep: step,
    minOrderMargin: money(costOf(market, book, intent, least).margin),
    maxOrderMargin: money(costOf(market, book, intent, greatest).margin),
    leverage: leverageOf(book, listing),
  });
}

export function marginCommission(market: Market, book: AccountBook, intent: Intent, contracts: number) {
  // The results come in the order of the list, so the names must match it. The sides differ only
  // when the price comes from a quote.
  const [sell, buy] = (['sell', 'buy'] as const).map((direction) =>
    costOf(market, book, { ...intent, direction }, contracts),
  );
  return fill(MarginCommission, {
    marginSell: money(sell!.margin),
    commissionSell: money(sell!.commission),
    marginBuy: money(buy!.margin),
    commissionBuy: money(buy!.commission),
  });
}

export function costInfo(market: Market, book: AccountBook, intent: Intent, contracts: number) {
  const { listing, direction } = intent;
  const quote = shownQuote(market, listing, intent.feed);
  // Quoted from the same source as the shown price, so that the difference between the two is the
  // markup and not a gap between sources.
  const unmarked = market.quote(listing, quote.source);
  const side = direction === 'buy' ? ('ask' as const) : ('bid' as const);
  // The side opposite to the price: bid for a buy, ask for a sell, as in the oPCR of an opened
  // deal.
  const rate = rateOf(market, listing.profitCurrency, book.currency)?.[direction === 'buy' ? 'bid' : 'ask'];
  // Still in the profit currency; the interest is converted with the rate afterwards.
  const value = contracts * listing.contractSize * priceOf(market, intent);
  return fill(NewOrderCostInfo, {
    halfMarkup: createFromNumber(Math.abs(quote[side] - unmarked[side]) / listing.tick, 1),
    interest: money(book.hasSwap ? cents(swapOf(listing, direction, value, 1) * (rate ?? 1)) : 0),
    oPCR: createFromNumber(rate ?? 1, 8),
  });
}
