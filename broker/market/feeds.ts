/*
 * Defines the data sources and the starting feeds, and works out the quote that a client gets on a
 * feed. shownQuote lets ruleOf pick a rule by the instrument's path, asks the market for the quote
 * of that rule's source, then shifts bid and ask by the markup and leaves the price as it is.
 */
import { Datasource, Feed, FeedRule, FeedRuleMarkup } from '@sdk/aggregator/feeds';
import { fill } from '@core/codec/record';
import type { Listing } from './listing';
import { SOURCES, type Market } from './market';

export const dataSources: readonly Datasource[] = [
  fill(Datasource, {
    id: SOURCES.quotes,
    name: 'Quotes',
    description: 'Bid and ask of the liquidity providers',
    enabled: true,
    hasLastPrices: false,
  }),
  fill(Datasource, {
    id: SOURCES.trades,
    name: 'Exchanges',
    description: 'Trades of the exchanges',
    enabled: true,
    hasLastPrices: true,
  }),
];

const rule = (path: string, dataSourceId: number, bid: number, ask: number) =>
  fill(FeedRule, { path, dataSourceId, markup: fill(FeedRuleMarkup, { bid, ask }) });

/**
 * The general rule for / has to come first, since a later match overrides it.
 */
export const startingFeeds = (): Feed[] => [
  fill(Feed, {
    id: 1,
    name: 'OVX',
    description: 'Orvexa Markets',
    rules: [
      rule('/', SOURCES.quotes, 0, 0),
      rule('/Stocks', SOURCES.trades, 0, 0),
      rule('/Forex/', SOURCES.quotes, -1, 1),
    ],
  }),
  fill(Feed, {
    id: 2,
    name: 'EXT',
    description: 'Extended Quotes',
    rules: [rule('/', SOURCES.quotes, -2, 3)],
  }),
];

/** The last rule that matches holds. */
export const ruleOf = (feed: Feed | undefined, { path }: Pick<Listing, 'path'>) =>
  feed?.rules?.findLast((one) => path.startsWith(one.path ?? ''));

/** What the client sees on a feed and trades at, in units of the last digit. */
export function shownQuote(market: Market, listing: Listing, feed: Feed | undefined, time = market.time) {
  // Without a feed or a matching rule, the source of quotes applies with no markup. On feed 1 a
  // bid of 110000 and an ask of 110010 under /Forex/ become 109999 and 110011.
  const found = ruleOf(feed, listing);
  const source = found?.dataSourceId ?? SOURCES.quotes;
  const { bid, ask, price } = market.quote(listing, source, time);
  // a markup may have a fraction, a price has none
  const marked = (units: number, markup = 0) => Math.trunc(units + markup);
  const { markup } = found ?? {};
  return { source, price, bid: marked(bid, markup?.bid ?? 0), ask: marked(ask, markup?.ask ?? 0) };
}
