import { createReducer, on } from '@ngrx/store';
import type { NewsItem } from '@core/rest/news';
import { addNews, clearNews, getNews, newsError } from './actions';

/** The news of one instrument. While others are loaded, those shown so far stay. */
export interface InstrumentNewsState {
  news: readonly NewsItem[] | null;
  error: boolean;
  /** The instrument last asked for. */
  symbol: string | null;
}

const initial: InstrumentNewsState = { news: null, error: false, symbol: null };

export const instrumentNewsReducer = createReducer(
  initial,
  on(getNews, (state, { symbol }) => ({ ...state, symbol, error: false })),
  on(addNews, (state, { news }) => ({ ...state, news })),
  on(newsError, (state) => ({ ...state, error: true })),
  on(clearNews, (state) => ({ ...state, news: null })),
);
