/*
 * Checks how server values become held quotes and last prices: packed steps, news that overtakes a
 * first answer, a feed's markup and the volume of trades. The cases start from one snapshot of
 * EURUSD at source 7 and state what differs from it afterwards.
 */
import { fill } from '@core/codec/record';
import { packBidAskChanges, type BidAskChange } from '@sdk/aggregator/bid-ask';
import { FeedRule, FeedRuleMarkup } from '@sdk/aggregator/feeds';
import { PriceChange, QuoteBidAsk, QuoteValues } from '@sdk/aggregator/quotes';
import {
  changedLastPrices,
  changedQuotes,
  firstLastPrice,
  firstQuote,
  keyOfQuote,
  overtake,
  withMarkup,
} from './model';

/**
 * Prices are whole units of the tick size: a bid of 117420 at 0.00001 is 1.17420.
 */
const values = fill(QuoteValues, {
  instrumentId: 1,
  dataSourceId: 7,
  symbol: 'EURUSD',
  tickSize: 0.00001,
  bid: 117_420,
  ask: 117_430,
  bidAskTime: 1_700_000_000,
  price: 117_425,
  priceTime: 1_700_000_000,
  dailyVolume: 1000,
});
const quote = firstQuote(values);
const held = new Map([[keyOfQuote(quote), quote]]);

/**
 * Time, bid and ask are differences to add to the held quote, whereas the volumes replace the old
 * ones.
 */
const step: BidAskChange = {
  instrumentId: 1,
  dataSourceId: 7,
  time: 1,
  bid: 3,
  ask: -1,
  bidVolume: 5,
  askVolume: 6,
  tickCount: 2,
};

describe('changedQuotes', () => {
  it('adds up the steps of one quote, whose order counts', () => {
    const absolute = { ...step, time: 1_700_000_009, bid: 100_000, ask: 100_010 };
    // The absolute values override the step before them, and the two steps after them count:
    // 100000 + 3 + 3 = 100006 for the bid, 100010 - 1 - 1 = 100008 for the ask, and two seconds
    // more for the time.
    const changed = changedQuotes(held, packBidAskChanges([step, absolute, step, step]));
    expect(changed).toHaveLength(1);
    expect(changed[0]).toMatchObject({
      bid: 100_006,
      ask: 100_008,
      decimalBid: 1.00006,
      bidAskTime: 1_700_000_011,
      bidVolume: 5,
    });
  });

  it('skips what has no snapshot yet, even with new values', () => {
    // Nothing is held for source 8, so there is no quote to change.
    const unknown = { ...step, dataSourceId: 8, time: 1_700_000_000 };
    expect(changedQuotes(held, packBidAskChanges([unknown]))).toEqual([]);
  });
});

describe('overtake', () => {
  const { bidAskTime } = quote;
  const absolute = { ...step, time: bidAskTime + 1, bid: 117_500, ask: 117_510 };
  const after = (...news: (BidAskChange | PriceChange)[]) => {
    // A copy, because `overtake` writes into the quotes it is given and `values` serves the other
    // cases too.
    const first = new QuoteValues({ ...values.backingObject });
    const notices = news.map((notice) =>
      notice instanceof PriceChange ? notice : fill(QuoteBidAsk, { values: packBidAskChanges([notice]) }),
    );
    overtake([first], notices);
    return pricesOf(first);
  };
  const pricesOf = ({ bid, price, dailyVolume }: QuoteValues) => ({ bid, price, dailyVolume });
  const trade = (time: number) =>
    fill(PriceChange, { instrumentId: 1, dataSourceId: 7, time, price: 117_490, volume: 5 });

  // An empty object means that nothing changes. In the first case the leading step is ignored, the
  // newer values set the bid to 117500, and the last step makes it 117503. A trade has to be later
  // than the answer: one of the same second is left out, one a second later makes the volume 1005.
  it.each([
    ['new values and the steps after them', [step, absolute, step], { bid: 117_503 }],
    ['no step that the answer may have counted', [step], {}],
    ['no older values', [{ ...absolute, time: bidAskTime - 1 }, step], {}],
    ['later trades', [trade(bidAskTime + 1)], { price: 117_490, dailyVolume: 1005 }],
    ['no trade that the answer may have counted', [trade(bidAskTime)], {}],
  ])('takes over %s', (_, news, changed) => {
    expect(after(...news)).toEqual({ ...pricesOf(values), ...changed });
  });
});

describe('withMarkup', () => {
  const rule = (bid?: number, ask?: number) => fill(FeedRule, { markup: fill(FeedRuleMarkup, { bid, ask }) });

  it('adds whole units and leaves the held quote as it is', () => {
    // Fractions are rounded down: 117420 - 2.5 gives 117417, and 117430 + 3.7 gives 117433.
    expect(withMarkup(quote, rule(-2.5, 3.7).markup)).toMatchObject({
      bid: 117_417,
      ask: 117_433,
      decimalAsk: 1.17433,
    });
    expect(quote.bid).toBe(117_420);
    // A bid of 0 gets no markup and stays 0, while the ask still rises by 15.
    expect(withMarkup({ ...quote, bid: 0 }, rule(15, 15).markup)).toMatchObject({ bid: 0, ask: 117_445 });
  });

  it('gives the same quote where the feed adds nothing', () => {
    // Compared by identity: no new object is made when there is nothing to add.
    expect(withMarkup(quote, rule().markup)).toBe(quote);
    expect(withMarkup(quote, new FeedRule().markup)).toBe(quote);
  });
});

describe('changedLastPrices', () => {
  const last = firstLastPrice(values);
  const trade = { instrumentId: 1, dataSourceId: 7, price: 117_500, volume: 5, time: 1_700_000_060 };
  // Applies the trades one after another, each to the result of the one before. That result holds
  // only changed prices, so a skipped trade leaves an empty list.
  const after = (lastPrice: typeof last, ...trades: Partial<typeof trade>[]) =>
    trades.reduce(
      (held, one) =>
        changedLastPrices(new Map(held.map((price) => [keyOfQuote(price), price])), [
          fill(PriceChange, { ...trade, ...one }),
        ]),
      [lastPrice],
    );

  it('counts the traded volume of a day only where the source reports one', () => {
    // Both trades count towards the day, 1000 + 5 + 5 = 1010, while price, time and `priceVolume`
    // are those of the last one.
    expect(after(last, { price: 117_400 }, {})).toMatchObject([
      { decimalPrice: 1.175, priceTime: 1_700_000_060, priceVolume: 5, dailyVolume: 1010 },
    ]);
    // A daily volume of 0 means that the source reports none, so the trade doesn't turn it into 5.
    expect(after({ ...last, dailyVolume: 0 }, {})).toMatchObject([{ dailyVolume: 0 }]);
  });

  it('skips what has no snapshot yet', () => expect(after(last, { dataSourceId: 8 })).toEqual([]));
});
