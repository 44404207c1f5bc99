import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { Datasource } from '@sdk/aggregator/feeds';
import { selectInstrument, selectInstruments } from '../instruments/selectors';
import { datasourceOf, feedOf, findFeedRule, hasLastPrices, type InstrumentOnFeed } from './model';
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

/** The rule by which the feed shows the instrument, once both are loaded. */
export const selectFeedRule = (item: InstrumentOnFeed) =>
  createSelector(selectInstrument(item), selectFeeds, (instrument, feeds) =>
    instrument ? findFeedRule(feeds.get(feedOf(item, instrument) ?? NaN), instrument.path) : null,
  );

/** Finds where an instrument's prices on a feed come from. */
export const selectDatasourceFinder = createSelector(
  selectInstruments,
  selectAggregatorData,
  (instruments, state) =>
    (item: InstrumentOnFeed): Datasource | null => {
      const instrument = instruments.get(item.symbol ?? '');
      return instrument ? datasourceOf(state, feedOf(item, instrument), instrument.path) : null;
    },
);

export const selectDatasourceForInstrumentFeed = (symbol: string | null, feedId?: number | null) =>
  createSelector(selectDatasourceFinder, (find) => find({ symbol, feedId }));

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
