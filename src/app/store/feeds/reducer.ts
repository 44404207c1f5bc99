/*
 * Keeps the feeds and the data sources by id. Loading builds both maps from the empty initial
 * ones, so nothing held before remains, while a feed update puts a single feed into the present
 * map and leaves the data sources alone.
 */
import { createReducer, on } from '@ngrx/store';
import type { Datasource, Feed } from '@sdk/aggregator/feeds';
import { withItems } from '../maps';
import { addFeedsAndDatasources, feedUpdate } from './actions';

export interface AggregatorData {
  /** By id, as the server lists them. */
  feeds: ReadonlyMap<number, Feed>;
  datasources: ReadonlyMap<number, Datasource>;
}

const initial: AggregatorData = { feeds: new Map(), datasources: new Map() };

export const aggregatorReducer = createReducer(
  initial,
  on(addFeedsAndDatasources, (_, { feeds, datasources }) => ({
    feeds: withItems(initial.feeds, feeds, (feed) => feed.id),
    datasources: withItems(initial.datasources, datasources, (datasource) => datasource.id),
  })),
  on(feedUpdate, (state, { feed }) => ({
    ...state,
    feeds: withItems(state.feeds, [feed], ({ id }) => id),
  })),
);
