import type { Datasource, Feed, FeedRule } from '@sdk/aggregator/feeds';
import type { Instrument } from '@sdk/instruments/instrument';
import type { AggregatorData } from './reducer';

/** What is traded and quoted is always an instrument on a feed; without one it is the instrument's first. */
export interface InstrumentOnFeed {
  readonly symbol: string | null;
  readonly feedId?: number | null | undefined;
}

/** A feed that changes comes as a new record, so that nothing here outlives its rules. */
const feedRuleCache = new WeakMap<Feed, Map<string, FeedRule | null>>();

/** The feed's rule for the instruments of that path: the last one that covers it. */
export function findFeedRule(feed: Feed | undefined, path: string | null): FeedRule | null {
  if (!feed) return null;
  let rules = feedRuleCache.get(feed);
  if (!rules) feedRuleCache.set(feed, (rules = new Map()));
  let rule = rules.get(path ?? '');
  if (rule === undefined) {
    rule = feed.rules?.findLast((one) => (path ?? '').startsWith(one.path ?? '')) ?? null;
    rules.set(path ?? '', rule);
    if (!rule) console.error(`Cannot find the rule. FeedId: ${feed.id}, path: ${path}`);
  }
  return rule;
}

/** Where the prices of an instrument on a feed come from, and how the feed shows them. */
export interface PriceSource {
  readonly instrument: Instrument;
  readonly rule: FeedRule;
  /** Null until the data sources are loaded. */
  readonly datasource: Datasource | null;
  /** The instrument's quote and last price are held under it. */
  readonly key: string;
}

export const quoteKey = (instrumentId: number | null, dataSourceId: number | null) =>
  `${instrumentId}%${dataSourceId}`;

/**
 * What a feed adds to the prices of an instrument's past, in units of the last digit. They are bids where the source
 * reports no trades, and the server tells them without any feed.
 */
export function historyMarkup(source: PriceSource | null): number {
  return source?.datasource?.hasLastPrices ? 0 : (source?.rule.markup.bid ?? 0);
}

export function priceSource(
  { feeds, datasources }: AggregatorData,
  instrument: Instrument | undefined,
  feedId: number | null | undefined,
): PriceSource | null {
  const feed = feeds.get(feedId ?? instrument?.feedIds?.[0] ?? NaN);
  const rule = instrument && findFeedRule(feed, instrument.path);
  if (!rule) return null;
  return {
    instrument,
    rule,
    datasource: datasources.get(rule.dataSourceId ?? NaN) ?? null,
    key: quoteKey(instrument.id, rule.dataSourceId),
  };
}

/** Whether the prices that the feed shows for instruments of that path are trades; null while nothing is loaded. */
export function hasLastPrices(
  { feeds, datasources }: AggregatorData,
  feedId: number,
  path: string | null,
): boolean | null {
  if (!feeds.size || !datasources.size) return null;
  const rule = findFeedRule(feeds.get(feedId), path);
  return !!datasources.get(rule?.dataSourceId ?? NaN)?.hasLastPrices;
}
