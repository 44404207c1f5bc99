import type { Datasource, Feed, FeedRule } from '@sdk/aggregator/feeds';
import type { Instrument } from '@sdk/instruments/instrument';
import type { AggregatorData } from './reducer';

/** What is traded and quoted is always an instrument on a feed; without one it is the instrument's first. */
export interface InstrumentOnFeed {
  readonly symbol: string | null;
  readonly feedId?: number | null | undefined;
}

export const feedOf = ({ feedId }: InstrumentOnFeed, instrument: Pick<Instrument, 'feedIds'>) =>
  feedId ?? instrument.feedIds?.[0];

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

/** Whether the prices that the feed shows for instruments of that path are trades; null while nothing is loaded. */
export function hasLastPrices(
  { feeds, datasources }: AggregatorData,
  feedId: number | undefined,
  path: string | null,
): boolean | null {
  if (!feeds.size || !datasources.size) return null;
  return !!datasourceOf({ feeds, datasources }, feedId, path)?.hasLastPrices;
}

export function datasourceOf(
  { feeds, datasources }: AggregatorData,
  feedId: number | undefined,
  path: string | null,
): Datasource | null {
  const rule = findFeedRule(feeds.get(feedId ?? NaN), path);
  return datasources.get(rule?.dataSourceId ?? NaN) ?? null;
}
