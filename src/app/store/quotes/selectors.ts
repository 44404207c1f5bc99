import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { InstrumentOnFeed } from '../feeds/model';
import { selectDatasourceForInstrumentFeed, selectFeedRule } from '../feeds/selectors';
import { selectInstrument } from '../instruments/selectors';
import { itemKey, quoteKey, tradedVolume, withMarkup } from './model';
import type { QuotesState } from './reducer';

// Each of these makes a selector for one instrument on one feed. It gives out the same object until that
// instrument's own price, or the feed's rule for it, changes.

const selectQuotesState = createFeatureSelector<QuotesState>('quotes');
const selectQuotes = createSelector(selectQuotesState, (state) => state.quotesByInstrIdAndDatasource);
const selectLastPrices = createSelector(
  selectQuotesState,
  (state) => state.lastPricesByInstrIdAndDataSources,
);

const selectKey = (item: InstrumentOnFeed) =>
  createSelector(selectInstrument(item), selectFeedRule(item), (instrument, rule) =>
    instrument && rule ? quoteKey(instrument.id, rule.dataSourceId) : '',
  );

/** The prices at which the client trades, with the feed's markup; null while there are none. */
export function selectQuote(item: InstrumentOnFeed) {
  const selectStored = createSelector(selectQuotes, selectKey(item), (quotes, key) => quotes.get(key));
  return createSelector(selectStored, selectFeedRule(item), (quote, rule) =>
    quote && rule ? withMarkup(quote, rule) : null,
  );
}

export function selectLastPrice(item: InstrumentOnFeed) {
  const selectStored = createSelector(selectLastPrices, selectKey(item), (prices, key) => prices.get(key));
  return createSelector(selectStored, selectInstrument(item), (last, instrument) =>
    last && instrument ? { ...last, formattedVolume: tradedVolume(last, instrument.volumeDecimals) } : null,
  );
}

/** What a list shows: the last trade where the source reports trades, else the bid. */
export const selectDisplayPrice = (item: InstrumentOnFeed) =>
  createSelector(
    selectDatasourceForInstrumentFeed(item.symbol, item.feedId),
    selectLastPrice(item),
    selectQuote(item),
    (datasource, last, quote) => (datasource?.hasLastPrices ? last?.decimalPrice : quote?.decimalBid) ?? null,
  );

/** Whether no source of prices was found for the instrument on that feed. */
export const selectQuoteDatasourceError = (item: InstrumentOnFeed) =>
  createSelector(
    selectQuotesState,
    selectDatasourceForInstrumentFeed(item.symbol, item.feedId),
    // one that was loaded late mends it
    (state, datasource) => !datasource && state.quotesDSError.has(itemKey(item)),
  );
