import { createFeatureSelector, createSelector } from '@ngrx/store';
import { selectInstrument, selectInstruments } from '../instruments/selectors';
import { hasLastPrices, historyMarkup, type InstrumentOnFeed, priceSource, type PriceSource } from './model';
import type { AggregatorData } from './reducer';

export const selectAggregatorData = createFeatureSelector<AggregatorData>('aggregatorData');
export const selectFeeds = createSelector(selectAggregatorData, (state) => state.feeds);
export const selectDatasources = createSelector(selectAggregatorData, (state) => state.datasources);

export const selectFeedById = ({ feedId }: { readonly feedId: number }) =>
  createSelector(selectFeeds, (feeds) => feeds.get(feedId));

/** Whether lists and charts show trades, not bids; null while feeds or data sources aren't loaded. */
export const selectHasLastPrices = ({
  feedId,
  path,
}: {
  readonly feedId: number;
  readonly path: string | null;
}) => createSelector(selectAggregatorData, (state) => hasLastPrices(state, feedId, path));

/** Finds where an instrument's prices on a feed come from, once both are loaded. */
export const selectPriceSources = createSelector(
  selectInstruments,
  selectAggregatorData,
  (instruments, state) =>
    ({ symbol, feedId }: InstrumentOnFeed): PriceSource | null =>
      priceSource(state, instruments.get(symbol ?? ''), feedId),
);

export const selectDatasourceForInstrumentFeed = (symbol: string | null, feedId?: number | null) =>
  createSelector(selectPriceSources, (find) => find({ symbol, feedId })?.datasource ?? null);

export const selectHistoryMarkup = (item: InstrumentOnFeed) =>
  createSelector(selectPriceSources, (find) => historyMarkup(find(item)));

/** The first feed whose prices come from that source. */
export const selectFeedIdByDatasource = ({ datasourceId }: { readonly datasourceId: number }) =>
  createSelector(selectFeeds, (feeds): number | null => {
    const feed = [...feeds.values()].find(({ rules }) =>
      rules?.some((rule) => rule.dataSourceId === datasourceId),
    );
    return feed?.id ?? null;
  });

/** An instrument with the feed that it was picked on; null until both are loaded. */
export const selectInstrumentFeedPair = ({
  instrFeed,
}: {
  readonly instrFeed: { readonly symbol: string; readonly feedId: number };
}) =>
  createSelector(selectInstrument(instrFeed), selectFeedById(instrFeed), (instrument, feed) =>
    instrument && feed ? { instrument, feed } : null,
  );
