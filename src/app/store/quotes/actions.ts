import { createAction, props } from '@ngrx/store';
import type { PriceChange, QuoteValuesList } from '@sdk/aggregator/quotes';
import type { InstrumentOnFeed } from '../feeds/model';
import type { QuoteModel } from './model';

/** One more holder of each. A screen leans on a `QuoteHold` instead. */
export const subscribeQuotes = createAction(
  '[Quote] Subscribe',
  props<{ items: readonly InstrumentOnFeed[] }>(),
);
/** Gives back what was subscribed: the same items. */
export const unsubscribeQuotes = createAction(
  '[Quote] Unsubscribe',
  props<{ items: readonly InstrumentOnFeed[] }>(),
);
export const addFirstQuotes = createAction('[Quote] Add first quotes', props<{ quotes: QuoteValuesList }>());
/** Packed as the server sends it; reducers see `updateQuotes` in its place. */
export const updateQuoteDelta = createAction(
  '[Quote] Update quote delta',
  props<{ quotes: readonly number[] | null }>(),
);
export const updateQuotes = createAction(
  '[Quote] update quotes after processing its deltas',
  props<{ quotes: readonly QuoteModel[] }>(),
);
export const updateLastPrice = createAction(
  '[Quote] Update last price',
  props<{ quotes: readonly PriceChange[] }>(),
);
export const quoteDatasourceError = createAction(
  '[Quote] Instrument Datasource Error',
  props<{ instrFeed: InstrumentOnFeed }>(),
);
