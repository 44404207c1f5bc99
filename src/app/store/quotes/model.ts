import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { type BidAskChange, changedBidAsk, isAbsolute, readBidAskChanges } from '@sdk/aggregator/bid-ask';
import type { FeedRuleMarkup } from '@sdk/aggregator/feeds';
import {
  PriceChange,
  type QuoteBidAsk,
  QuoteSubscriptionItem,
  type QuoteValues,
} from '@sdk/aggregator/quotes';
import { tickSizeDigits } from '@sdk/instruments/tick-size';
import { type InstrumentOnFeed, type PriceSource, quoteKey } from '../feeds/model';

/** What quotes and last prices share. Whole prices count units of the last of `digits`; times are seconds. */
interface QuoteValuesModel {
  readonly instrumentId: number;
  readonly symbol: string;
  readonly dataSourceId: number;
  readonly digits: number;
  readonly lastSessionClosingPrice: number;
}

export interface QuoteModel extends QuoteValuesModel {
  readonly bid: number;
  readonly ask: number;
  readonly bidAskTime: number;
  readonly bidVolume: number;
  readonly askVolume: number;
  /** How many ticks the last change covered; 0 in a snapshot, whose ticks have been counted before. */
  readonly tickCount: number;
  /** As they are shown and traded at. */
  readonly decimalBid: number;
  readonly decimalAsk: number;
}

export interface LastPriceModel extends QuoteValuesModel {
  readonly price: number;
  readonly priceTime: number;
  /** Of the last trade; 0 in a snapshot, whose trade has been counted before. */
  readonly priceVolume: number;
  /** 0 where the source reports none. */
  readonly dailyVolume: number;
  readonly decimalPrice: number;
}

export type QuoteMap = ReadonlyMap<string, QuoteModel>;

export const keyOfQuote = (quote: QuoteValuesModel) => quoteKey(quote.instrumentId, quote.dataSourceId);

/** By which an instrument on a feed is remembered. */
export const itemKey = ({ symbol, feedId }: InstrumentOnFeed) => `${symbol}-${feedId ?? ''}`;

const valuesModel = (values: QuoteValues): QuoteValuesModel => ({
  instrumentId: values.instrumentId ?? 0,
  symbol: values.symbol ?? '',
  dataSourceId: values.dataSourceId ?? 0,
  digits: tickSizeDigits(values.tickSize),
  lastSessionClosingPrice: values.lastSessionClosingPrice ?? 0,
});

const shown = (price: number, digits: number) => price / 10 ** digits;

// `Object.assign` here and below: prices come by the hundred a second, and the build makes a slow loop of a spread
const priced = <Quote extends Omit<QuoteModel, 'decimalBid' | 'decimalAsk'>>(quote: Quote) =>
  Object.assign(quote, {
    decimalBid: shown(quote.bid, quote.digits),
    decimalAsk: shown(quote.ask, quote.digits),
  });

export const firstQuote = (values: QuoteValues): QuoteModel =>
  priced({
    ...valuesModel(values),
    bid: values.bid ?? 0,
    ask: values.ask ?? 0,
    bidAskTime: values.bidAskTime ?? 0,
    bidVolume: values.bidVolume ?? 0,
    askVolume: values.askVolume ?? 0,
    tickCount: 0,
  });

export const firstLastPrice = (values: QuoteValues): LastPriceModel => {
  const common = valuesModel(values);
  const price = values.price ?? 0;
  return {
    ...common,
    price,
    priceTime: values.priceTime ?? 0,
    priceVolume: 0,
    dailyVolume: values.dailyVolume ?? 0,
    decimalPrice: shown(price, common.digits),
  };
};

/**
 * Brings first quotes up to date with what was notified since they were asked for: their answer may have been overtaken.
 * Steps count only after new values, which tell when they are from.
 */
export function overtake(quotes: readonly QuoteValues[], news: readonly (QuoteBidAsk | PriceChange)[]): void {
  const asked = new Map(quotes.map((quote) => [quoteKey(quote.instrumentId, quote.dataSourceId), quote]));
  const overtaken = new Set<QuoteValues>();
  const changeBidAsk = (change: BidAskChange) => {
    const quote = asked.get(quoteKey(change.instrumentId, change.dataSourceId));
    if (!quote) return;
    if (isAbsolute(change) && change.time >= (quote.bidAskTime ?? 0)) overtaken.add(quote);
    if (!overtaken.has(quote)) return;
    const { bidAskTime, bid, ask, bidVolume, askVolume } = changedBidAsk(quote, change);
    Object.assign(quote, { bidAskTime, bid, ask, bidVolume, askVolume });
  };
  const trade = ({ instrumentId, dataSourceId, time, price, volume }: PriceChange) => {
    const quote = asked.get(quoteKey(instrumentId, dataSourceId));
    if (!quote || (time ?? 0) <= (quote.priceTime ?? 0)) return;
    const dailyVolume = quote.dailyVolume && quote.dailyVolume + (volume ?? 0);
    Object.assign(quote, { price, priceTime: time, dailyVolume });
  };
  for (const notice of news) {
    if (notice instanceof PriceChange) trade(notice);
    else readBidAskChanges(notice.values).forEach(changeBidAsk);
  }
}

/**
 * The quotes that a packed notification changes. What isn't held yet has no decimals: it waits for its snapshot.
 * Several steps of one quote add up.
 */
export function changedQuotes(held: QuoteMap, values: readonly number[] | null): QuoteModel[] {
  const changed = new Map<string, QuoteModel>();
  for (const change of readBidAskChanges(values)) {
    const key = quoteKey(change.instrumentId, change.dataSourceId);
    const quote = changed.get(key) ?? held.get(key);
    if (quote) changed.set(key, priced(Object.assign({}, quote, changedBidAsk(quote, change))));
  }
  return [...changed.values()];
}

/** The last prices that trades change, each at most one of an instrument. */
export function changedLastPrices(
  held: ReadonlyMap<string, LastPriceModel>,
  trades: readonly PriceChange[],
): LastPriceModel[] {
  return trades.flatMap((trade) => {
    const last = held.get(quoteKey(trade.instrumentId, trade.dataSourceId));
    return last ? tradedAt(last, trade) : [];
  });
}

/** The quote as a feed shows it. */
export function withMarkup(quote: QuoteModel, markup: Pick<FeedRuleMarkup, 'bid' | 'ask'>): QuoteModel {
  // nothing makes a price of none
  const marked = (price: number, added: number | null) => price && Math.trunc(price + (added ?? 0));
  const bid = marked(quote.bid, markup.bid);
  const ask = marked(quote.ask, markup.ask);
  return bid === quote.bid && ask === quote.ask ? quote : priced({ ...quote, bid, ask });
}

function tradedAt(last: LastPriceModel, change: PriceChange): LastPriceModel {
  const price = change.price ?? 0;
  const priceVolume = change.volume ?? 0;
  return Object.assign({}, last, {
    price,
    priceTime: change.time || last.priceTime,
    priceVolume,
    dailyVolume: last.dailyVolume && last.dailyVolume + priceVolume,
    decimalPrice: shown(price, last.digits),
  });
}

/** Milliseconds that a trade waits for others, a frame: together they change the state once. */
export const TRADES_DELAY = 16;

/** Sorts trades into as few groups as there can be with each instrument only once in a group. */
export function groupTrades(trades: readonly PriceChange[]): PriceChange[][] {
  const groups: PriceChange[][] = [];
  const counts = new Map<string, number>();
  for (const trade of trades) {
    const key = quoteKey(trade.instrumentId, trade.dataSourceId);
    const count = counts.get(key) ?? 0;
    (groups[count] ??= []).push(trade);
    counts.set(key, count + 1);
  }
  return groups;
}

/** Traded volumes count units of the last of the instrument's volume decimals. */
export const withVolume = (last: LastPriceModel, volumeDecimals: number | null) => ({
  ...last,
  formattedVolume: createFromNumber(last.priceVolume / 10 ** (volumeDecimals ?? 0), volumeDecimals ?? 0),
});

/** What the server is to send, by `listKey`. */
export type QuoteList = ReadonlyMap<string, QuoteSubscriptionItem>;

export const listKey = (symbol: string | null, dataSourceId: number | null) => `${symbol}$${dataSourceId}`;

/** What to ask the server for: each instrument once for each source, however many feeds show it. */
export function quoteList(
  items: readonly InstrumentOnFeed[],
  find: (item: InstrumentOnFeed) => PriceSource | null,
): QuoteList {
  const list = new Map<string, QuoteSubscriptionItem>();
  for (const item of items) {
    const dataSourceId = find(item)?.datasource?.id;
    if (!dataSourceId) continue;
    list.set(
      listKey(item.symbol, dataSourceId),
      fill(QuoteSubscriptionItem, { instrumentName: item.symbol, dataSourceId, filtered: true }),
    );
  }
  return list;
}
