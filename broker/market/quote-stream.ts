import { fill } from '@core/codec/record';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { packBidAskChanges, type BidAskChange } from '@sdk/aggregator/bid-ask';
import {
  PriceChange,
  QuoteBidAsk,
  QuoteSubscriptionItem,
  QuoteValues,
  QuoteValuesList,
} from '@sdk/aggregator/quotes';
import { BackingFields } from '@core/codec/backing';
import { encodeFrame, type Message } from '../frames';
import { on, type Answer } from '../server/answers';
import type { Client } from '../server/client';
import type { Listing } from './listing';
import { SOURCES, type Market, type Quote } from './market';
import { hash } from './random';
import { SECOND } from './schedule';

const { subscribeQuotes, onQuoteBidAsk, onPriceChanged } = AggregatorService.commands;

/** One instrument on one data source, as somebody follows it. */
interface Pair extends Quote {
  readonly listing: Listing;
  readonly source: number;
  /** Traded on the day so far. */
  volume: number;
  changes: number;
  /** When it last changed, in which second of trading, and how. */
  at: number;
  second: number;
  absolute: BidAskChange;
  steps: readonly BidAskChange[];
  trade: Message | null;
}

/** Every so many changes come as new values instead of steps, and others as two steps. */
const ABSOLUTE_EVERY = 40;
const SPLIT_EVERY = 15;

/** Sends the quotes that each client follows. The list of a client replaces the one before. */
export class QuoteStream {
  private readonly pairs = new Map<string, Pair>();
  private readonly followed = new Map<Client, { pairs: readonly Pair[]; isNew: boolean }>();
  private sent = 0;

  constructor(private readonly market: Market) {}

  readonly answers: readonly Answer[] = [
    on(subscribeQuotes, (payload, client) => {
      const items = (BackingFields.getArray(payload, 1) ?? []).map((item) => new QuoteSubscriptionItem(item));
      const pairs = items.flatMap((item) => this.pairOf(item) ?? []);
      this.followed.set(client, { pairs, isNew: true });
      return fill(QuoteValuesList, { quoteValues: pairs.map((pair) => this.snapshot(pair)) });
    }),
  ];

  forget(client: Client): void {
    this.followed.delete(client);
  }

  /** Brings every followed quote to the market's time and sends what has changed. */
  step(): void {
    const { time } = this.market;
    // the same steps twice would add up
    if (time === this.sent) return;
    this.sent = time;
    const followed = new Set<Pair>();
    for (const { pairs } of this.followed.values()) for (const pair of pairs) followed.add(pair);
    for (const pair of followed) this.update(pair);
    for (const [client, list] of this.followed) this.send(client, list);
  }

  private send(client: Client, list: { pairs: readonly Pair[]; isNew: boolean }): void {
    const changed = list.pairs.filter((pair) => pair.at === this.market.time);
    if (!changed.length) return;
    const messages: Message[] = [];
    if (client.subscribed.has(onQuoteBidAsk.id)) {
      const changes = changed.flatMap((pair) => (list.isNew ? [pair.absolute] : pair.steps));
      const data = fill(QuoteBidAsk, { values: packBidAskChanges(changes) }).backingObject!;
      messages.push({ messageId: onQuoteBidAsk.id, data });
      list.isNew = false;
    }
    if (client.subscribed.has(onPriceChanged.id)) {
      messages.push(...changed.flatMap((pair) => pair.trade ?? []));
    }
    if (messages.length) client.sendFrame(encodeFrame(...messages));
  }

  private pairOf({ instrumentName, dataSourceId }: QuoteSubscriptionItem): Pair | null {
    const listing = this.market.find(instrumentName);
    if (!listing || !dataSourceId) return null;
    const key = `${listing.id} ${dataSourceId}`;
    let pair = this.pairs.get(key);
    if (!pair) {
      pair = {
        listing,
        source: dataSourceId,
        ...this.market.quote(listing, dataSourceId),
        volume: listing.walk.volumeUntil(this.market.time),
        changes: 0,
        at: 0,
        second: 0,
        absolute: null!,
        steps: [],
        trade: null,
      };
      this.pairs.set(key, pair);
    }
    this.update(pair);
    // the bars that are asked for with it have it all
    pair.volume = listing.walk.volumeUntil(this.market.time);
    return pair;
  }

  private update(pair: Pair): void {
    const { listing, source } = pair;
    const { time } = this.market;
    const quote = this.market.quote(listing, source);
    const isSame = quote.bid === pair.bid && quote.ask === pair.ask;
    // what is traded at the same price is told once a second
    if (pair.at === time || (isSame && time - pair.at < SECOND)) return;
    const volume = listing.walk.volumeUntil(time);
    // it begins anew with each day
    const traded = volume < pair.volume ? volume : volume - pair.volume;
    if (isSame && !traded) return;
    // the closing price comes with the first moment after the close
    const tradedAt = listing.schedule.lastTrading(time);
    const second = Math.floor(tradedAt / SECOND);
    const common = {
      instrumentId: listing.id,
      dataSourceId: source,
      ...depth(listing, time),
      tickCount: source === SOURCES.trades ? 1 : traded,
    };
    const absolute = { ...common, time: second, bid: quote.bid, ask: quote.ask };
    const step = {
      ...common,
      time: pair.at ? second - pair.second : 0,
      bid: quote.bid - pair.bid,
      ask: quote.ask - pair.ask,
    };
    pair.changes++;
    if (!pair.at || pair.changes % ABSOLUTE_EVERY === 0) pair.steps = [absolute];
    else if (pair.changes % SPLIT_EVERY === 0) pair.steps = halves(step);
    else pair.steps = [step];
    pair.absolute = absolute;
    pair.trade = source === SOURCES.trades ? tradeOf(listing, quote, traded, tradedAt) : null;
    Object.assign(pair, quote, { volume, at: time, second });
  }

  private snapshot(pair: Pair): QuoteValues {
    const { listing, source } = pair;
    // the steps that follow start from the last change
    const second = pair.second || Math.floor(listing.schedule.lastTrading(this.market.time) / SECOND);
    return fill(QuoteValues, {
      instrumentId: listing.id,
      symbol: listing.symbol,
      description: listing.description,
      tickSize: listing.tickSize,
      bid: pair.bid,
      ask: pair.ask,
      price: pair.price,
      lastSessionClosingPrice: this.market.lastClose(listing),
      bidAskTime: second,
      priceTime: second,
      ...depth(listing, this.market.time),
      priceVolume: Math.max(1, Math.round(listing.volume / 100)),
      dailyVolume: pair.volume,
      dataSourceId: source,
    });
  }
}

const depth = (listing: Listing, time: number) => ({
  bidVolume: 1 + (hash(`${listing.id} bid ${time}`) % 500),
  askVolume: 1 + (hash(`${listing.id} ask ${time}`) % 500),
});

/** The same step in two, which add up to it. */
function halves(step: BidAskChange): BidAskChange[] {
  const [bid, ask] = [Math.trunc(step.bid / 2), Math.trunc(step.ask / 2)];
  return [
    { ...step, time: 0, bid, ask },
    { ...step, bid: step.bid - bid, ask: step.ask - ask },
  ];
}

function tradeOf(listing: Listing, quote: Quote, volume: number, time: number): Message {
  const change = fill(PriceChange, {
    instrumentId: listing.id,
    dataSourceId: SOURCES.trades,
    time: Math.floor(time / SECOND),
    timeMilliseconds: time,
    price: quote.price,
    volume,
    bid: quote.bid,
    ask: quote.ask,
  });
  return { messageId: onPriceChanged.id, data: change.backingObject! };
}
