/*
 * Keeps the latest quote and last price of each instrument at each source, and remembers which
 * instruments had no source. A packed delta is first worked out by the meta-reducer against the
 * quotes held, then goes on as `updateQuotes` with whole models that are merged in by key.
 * Snapshots have to come first, since deltas and trades for a key that isn't held are dropped.
 */
import { type Action, type ActionReducer, createReducer, on } from '@ngrx/store';
import { withItems } from '../maps';
import {
  addFirstQuotes,
  quoteDatasourceError,
  subscribeQuotes,
  updateLastPrice,
  updateQuoteDelta,
  updateQuotes,
} from './actions';
import {
  type LastPriceModel,
  type QuoteMap,
  changedLastPrices,
  changedQuotes,
  firstLastPrice,
  firstQuote,
  itemKey,
  keyOfQuote,
} from './model';

/** The maps go by `quoteKey`. What nobody follows any more keeps its last values. */
export interface QuotesState {
  quotesByInstrIdAndDatasource: QuoteMap;
  lastPricesByInstrIdAndDataSources: ReadonlyMap<string, LastPriceModel>;
  /** Those for which no source of prices was found, by `itemKey`. */
  quotesDSError: ReadonlySet<string>;
}

const initial: QuotesState = {
  quotesByInstrIdAndDatasource: new Map(),
  lastPricesByInstrIdAndDataSources: new Map(),
  quotesDSError: new Set(),
};

export const quotesReducer = createReducer(
  initial,
  on(addFirstQuotes, (state, { quotes: { quoteValues } }) => ({
    ...state,
    quotesByInstrIdAndDatasource: withItems(
      state.quotesByInstrIdAndDatasource,
      (quoteValues ?? []).map(firstQuote),
      keyOfQuote,
    ),
    lastPricesByInstrIdAndDataSources: withItems(
      state.lastPricesByInstrIdAndDataSources,
      (quoteValues ?? []).map(firstLastPrice),
      keyOfQuote,
    ),
  })),
  on(updateQuotes, (state, { quotes }) => ({
    ...state,
    quotesByInstrIdAndDatasource: withItems(state.quotesByInstrIdAndDatasource, quotes, keyOfQuote),
  })),
  on(updateLastPrice, (state, { quotes }) => {
    const held = state.lastPricesByInstrIdAndDataSources;
    // Each trade is added to the held price, not to the trade before it in the same action, so an
    // instrument should come once in an action. With a daily volume of 100, trades of 5 and 3
    // together would give 105 and 103, not 108.
    const changed = changedLastPrices(held, quotes);
    // The same state object is kept when no trade matched, so selectors don't run again for
    // nothing.
    return changed.length
      ? { ...state, lastPricesByInstrIdAndDataSources: withItems(held, changed, keyOfQuote) }
      : state;
  }),
  on(subscribeQuotes, (state, { items }) => {
    // Subscribing anew withdraws an earlier error; a source that is still missing has to be
    // reported again.
    const keys = items.map(itemKey).filter((key) => state.quotesDSError.has(key));
    return keys.length
      ? { ...state, quotesDSError: new Set([...state.quotesDSError].filter((key) => !keys.includes(key))) }
      : state;
  }),
  on(quoteDatasourceError, (state, { instrFeed }) => ({
    ...state,
    quotesDSError: new Set(state.quotesDSError).add(itemKey(instrFeed)),
  })),
);

const isDelta = (action: Action): action is ReturnType<typeof updateQuoteDelta> =>
  action.type === updateQuoteDelta.type;

/** Unpacks the stream of prices before any reducer sees it: open positions are valued by it too. */
export function quoteDeltaMetaReducer<State extends { quotes: QuotesState }>(
  reducer: ActionReducer<State>,
): ActionReducer<State> {
  return (state, action) => {
    // On the very first action there is no state yet, and so no quotes to apply a delta to.
    if (!state || !isDelta(action)) return reducer(state, action);
    const quotes = changedQuotes(state.quotes.quotesByInstrIdAndDatasource, action.quotes);
    // Reducers get this in place of the delta, so each works with the same finished quotes and
    // none unpacks them again.
    return reducer(state, updateQuotes({ quotes }));
  };
}
