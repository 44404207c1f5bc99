import { SOURCES, type Market } from './market';

/** What one unit of a currency is worth in another one: `bid` when it is sold, `ask` when it is bought. */
export interface Rate {
  bid: number;
  ask: number;
}

const EVEN: Rate = { bid: 1, ask: 1 };

/** By the pair itself when it is traded, otherwise by way of the dollar; null for an unknown currency. */
export function rateOf(market: Market, from: string, to: string, time = market.time): Rate | null {
  if (from === to) return EVEN;
  const traded = pair(market, from, to, time);
  if (traded || from === 'USD' || to === 'USD') return traded;
  const [sold, bought] = [pair(market, from, 'USD', time), pair(market, 'USD', to, time)];
  return sold && bought && { bid: sold.bid * bought.bid, ask: sold.ask * bought.ask };
}

function pair(market: Market, from: string, to: string, time: number): Rate | null {
  const forward = priceOf(market, from + to, time);
  if (forward) return forward;
  const backward = priceOf(market, to + from, time);
  return backward && { bid: 1 / backward.ask, ask: 1 / backward.bid };
}

function priceOf(market: Market, symbol: string, time: number): Rate | null {
  const listing = market.find(symbol);
  if (!listing) return null;
  const { bid, ask } = market.quote(listing, SOURCES.quotes, time);
  const scale = 10 ** listing.digits;
  return { bid: bid / scale, ask: ask / scale };
}
