/*
 * Carries a request for news by symbol and its outcome, the items or an error; clearing also stops
 * a request under way.
 */
import { createAction, props } from '@ngrx/store';
import type { NewsItem } from '@core/rest/news';

export const getNews = createAction(
  '[Instrument News] get news by symbol',
  props<{ symbol: string; max?: number }>(),
);
export const addNews = createAction(
  '[Instrument News] add news by symbol',
  props<{ news: readonly NewsItem[] }>(),
);
export const newsError = createAction('[Instrument News] error news by symbol');
export const clearNews = createAction('[Instrument News] clear data on destroy component');
