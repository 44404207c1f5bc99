/*
 * Describes the request for an instrument's news: it needs no token, takes the symbol in the path
 * and an optional `max`.
 */
import type { InstrumentContentType } from './codes';
import { data, open, query } from './operations';

export interface NewsItem {
  readonly title: string;
  readonly source: string | null;
  readonly timestamp: number;
  readonly url_pic?: string;
  readonly url_content: string;
  readonly url_content_type: InstrumentContentType;
}

export const newsOperations = {
  getNews: open('GET /v1/news/{symbol}', { max: query<number>() }, data<{ news: NewsItem[] }>()),
};
