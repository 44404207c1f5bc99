import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { InstrumentOnFeed, PriceSource } from '../feeds/model';
import { selectDatasourceForInstrumentFeed, selectPriceSources } from '../feeds/selectors';
import { itemKey, type LastPriceModel, type QuoteModel, withMarkup, withVolume } from './model';
import type { QuotesState } from './reducer';

const selectQuotesState = createFeatureSelector<QuotesState>('quotes');
/** As their sources tell them, by `quoteKey`. */
export const selectQuotes = createSelector(selectQuotesState, (state) => state.quotesByInstrIdAndDatasource);

/** The prices at which the client trades, with the feed's markup; null while there are none. */
export function selectQuote(item: InstrumentOnFeed) {
  // not by the rule, which comes anew with each login: the chart would count the quote once more
  const shown = remembering((quote: QuoteModel, bid: number | null, ask: number | null) =>
    withMarkup(quote, { bid, ask }),
  );
  return selectPrices(item, ({ quotesByInstrIdAndDatasource: quotes }, { key, rule: { markup } }) => {
    const quote = quotes.get(key);
    return quote && shown(quote, markup.bid, markup.ask);
  });
}

export function selectLastPrice(item: InstrumentOnFeed) {
  const shown = remembering(withVolume);
  return selectPrices(item, ({ lastPricesByInstrIdAndDataSources: prices }, { key, instrument }) => {
    const last = prices.get(key);
    return last && shown(last, instrument.volumeDecimals);
  });
}

/** What a list shows: the last trade where the source reports trades, else the bid. */
export const selectDisplayPrice = (item: InstrumentOnFeed) =>
  selectPrices(item, (state, { key, rule, datasource }) => {
    if (datasource?.hasLastPrices) return state.lastPricesByInstrIdAndDataSources.get(key)?.decimalPrice;
    const quote = state.quotesByInstrIdAndDatasource.get(key);
    return quote && withMarkup(quote, rule.markup).decimalBid;
  });

/** For a row of a list, which at every tick runs this alone. The trade is null where the source reports none. */
export function selectRowPrices(item: InstrumentOnFeed) {
  const shown = remembering(
    (quote: QuoteModel, last: LastPriceModel, { instrument, rule, datasource }: PriceSource) => ({
      instrument,
      quote: withMarkup(quote, rule.markup),
      trade: datasource?.hasLastPrices ? last : null,
    }),
  );
  return selectPrices(item, (state, source) => {
    const quote = state.quotesByInstrIdAndDatasource.get(source.key);
    const last = state.lastPricesByInstrIdAndDataSources.get(source.key);
    return source.datasource && quote && last && shown(quote, last, source);
  });
}

/** Whether no source of prices was found for the instrument on that feed. */
export const selectQuoteDatasourceError = (item: InstrumentOnFeed) =>
  createSelector(
    selectQuotesState,
    selectDatasourceForInstrumentFeed(item.symbol, item.feedId),
    // one that was loaded late mends it
    (state, datasource) => !datasource && state.quotesDSError.has(itemKey(item)),
  );

/** Hundreds of these run at every tick, so each looks its instrument up only when feeds or instruments change. */
function selectPrices<Value>(
  item: InstrumentOnFeed,
  read: (state: QuotesState, source: PriceSource) => Value | null | undefined,
) {
  const sourceOf = remembering((find: (item: InstrumentOnFeed) => PriceSource | null) => find(item));
  return createSelector(selectQuotesState, selectPriceSources, (state, find): Value | null => {
    const source = sourceOf(find);
    return (source && read(state, source)) ?? null;
  });
}

/** Gives the same result while the arguments are the same, so that only a row whose price changed is drawn again. */
function remembering<Arguments extends readonly unknown[], Result>(
  compute: (...given: Arguments) => Result,
): (...given: Arguments) => Result {
  let last: { given: Arguments; result: Result } | undefined;
  return (...given) => {
    if (!last?.given.every((one, i) => one === given[i])) last = { given, result: compute(...given) };
    return last.result;
  };
}
