/*
 * Makes up the news of an instrument from fixed lists of headlines and sources, without storing
 * any of it. Time is cut into slots of five hours, and a slot's number seeds the random choices
 * together with the symbol, so the same slot gives the same choices whenever it is asked for. An
 * answer counts back from the slot of the market's clock and holds at most 30 items.
 */
import type { InstrumentContentType } from '@core/rest/codes';
import type { NewsItem } from '@core/rest/news';
import type { Market } from '../market/market';
import { pickFrom, seeded } from '../market/random';
import { HOUR } from '../market/schedule';

const headlines = [
  '{name} beats expectations for the quarter',
  'Analysts raise their target for {name}',
  '{name} names a new head of finance',
  'Why investors are watching {name} this week',
  '{name} under pressure as rates rise again, while competitors in Europe and Asia report record orders',
  'Three charts that explain {name}',
  '{name}: what the options market says',
  'Fund managers add to {name}',
];
const sources = ['Harbour Wire', 'Market Ledger', 'The Closing Bell', null];
const types: InstrumentContentType[] = ['html', 'html', 'html', 'pdf'];

/** News about an instrument, the latest first. An unknown one has none, and neither has one without a past. */
export function newsOf(market: Market, symbol: string, max: number, address: string): NewsItem[] {
  const listing = market.find(symbol);
  if (!listing || listing.oddity === 'no history') return [];
  // In whole hours. At hour 1003 the latest slot is 200, which began at hour 1000, and 199 and 198
  // follow it.
  const newest = Math.floor(market.time / HOUR);
  return Array.from({ length: Math.min(max, 30) }, (_, i) => {
    // every five hours one, which stays the same
    const number = Math.floor(newest / 5) - i;
    // One sequence feeds all draws of an item, so a draw that is added or moved changes those
    // after it.
    const random = seeded('news', symbol, number);
    const url_content_type = pickFrom(random, types);
    return {
      title: pickFrom(random, headlines).replace('{name}', listing.description),
      source: pickFrom(random, sources),
      timestamp: number * 5 * HOUR + Math.floor(random() * HOUR),
      url_content: `${address}/news/${encodeURIComponent(symbol)}/${number}`,
      url_content_type,
      ...(url_content_type === 'html' && random() < 0.7 && { url_pic: `${address}/news/${number}.svg` }),
    };
  });
}
