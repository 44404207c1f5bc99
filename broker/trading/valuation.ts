import { createFromNumber } from '@core/codec/decimals';
import type { Feed } from '@sdk/aggregator/feeds';
import type { Deal } from '@sdk/trading/deal';
import { oppositeOf } from '@sdk/trading/enums';
import type { AccountBook } from '../accounts/account-book';
import { cents, money, profitMoney } from '../accounts/money';
import { ruleOf, shownQuote } from '../market/feeds';
import type { Listing } from '../market/listing';
import { SOURCES, sidePrice, type Market } from '../market/market';
import { rateOf } from '../market/rates';
import { swapOf } from '../market/swap';

/**
 * Brings the figures of a deal up to a closing price. The app values open deals in the same way at the prices of
 * the data source, that is without the feed's markup.
 */
export function value(market: Market, listing: Listing, deal: Deal, price: number, time = market.time): Deal {
  const buys = deal.direction === 'buy';
  const rates = rateOf(market, listing.profitCurrency, deal.accountCurrency!, time);
  const rate = (buys ? rates?.bid : rates?.ask) ?? 1;
  const [volume, open, opening] = [deal.volume!, deal.openPrice!.value, deal.oPCR!];
  const difference = (buys ? price - open : open - price) * volume;
  const profit = deal.isMVBasedProfit
    ? (cents(price * volume * rate) - cents(open * volume * opening)) * (buys ? 1 : -1)
    : cents(difference * rate);
  return Object.assign(deal, {
    closePrice: createFromNumber(price, listing.digits),
    profitCR: rate,
    instrumentProfit: profitMoney(cents(difference)),
    profit: profitMoney(profit),
    netProfit: profitMoney(cents(profit + deal.swap!.value + deal.commission!.value)),
  });
}

export function chargeNights(listing: Listing, deal: Deal, nights: number): void {
  const value = deal.openPrice!.value * deal.volume! * deal.oPCR!;
  deal.swap = money(cents(deal.swap!.value + swapOf(listing, deal.direction!, value, nights)));
}

/** The price at which a deal closes: the bid for what was bought, the ask for what was sold. */
export function closingPrice(market: Market, listing: Listing, deal: Deal, feed: Feed | undefined): number {
  const quote = shownQuote(market, listing, feed);
  return sidePrice(quote, listing, oppositeOf(deal.direction!));
}

/** Brings an open deal up to the current price of its data source. */
export function valueOpen(market: Market, deal: Deal, feed: Feed | undefined): Deal {
  const listing = market.find(deal.instrument)!;
  const quote = market.quote(listing, ruleOf(feed, listing)?.dataSourceId ?? SOURCES.quotes);
  const price = sidePrice(quote, listing, oppositeOf(deal.direction!));
  return value(market, listing, deal, price);
}

export interface Standing {
  /** Of the open deals. */
  profit: number;
  margin: number;
  free: number;
}

/** What the open deals make of an account; for a cash account `free` is what is left to invest. */
export function standingOf(book: AccountBook): Standing {
  let [profit, margin, commission] = [0, 0, 0];
  for (const deal of book.deals.values()) {
    profit += deal.netProfit!.value;
    margin += deal.margin!;
    commission += deal.commission!.value;
  }
  return {
    profit: cents(profit),
    margin: cents(margin),
    free: cents(book.balance - margin + (book.isCash ? commission : profit)),
  };
}
