/*
 * Checks which rule of a feed covers a path, and what its source says about last prices.
 */
import { fill } from '@core/codec/record';
import { Datasource, Feed, FeedRule } from '@sdk/aggregator/feeds';
import { findFeedRule, hasLastPrices } from './model';

const rules = ['', '/Stocks/', '/Stocks/US/'].map((path, i) => fill(FeedRule, { path, dataSourceId: i + 1 }));
const feed = fill(Feed, { id: 1, rules });
const reversed = fill(Feed, { id: 1, rules: rules.toReversed() });

it.each([
  ['/Stocks/US/AAPL', 3],
  ['/Stocks/EU/SAP', 2],
  ['/Forex/EURUSD', 1],
])('finds the last rule that covers %s', (path, source) => {
  expect(findFeedRule(feed, path)?.dataSourceId).toBe(source);
  // Reversed, the rule of source 1 stands last and wins even where longer paths fit: order
  // decides, not length.
  expect(findFeedRule(reversed, path)?.dataSourceId).toBe(1);
});

it('tells of trades once feeds and sources are loaded', () => {
  const feeds = new Map([[1, feed]]);
  const datasources = new Map([[2, fill(Datasource, { id: 2, hasLastPrices: true })]]);
  // Null means not known yet, unlike the `false` below, where source 1 is missing from the loaded
  // ones.
  expect(hasLastPrices({ feeds, datasources: new Map() }, 1, '/Stocks/EU')).toBeNull();
  expect(hasLastPrices({ feeds, datasources }, 1, '/Stocks/EU')).toBe(true);
  expect(hasLastPrices({ feeds, datasources }, 1, '/Forex')).toBe(false);
});
