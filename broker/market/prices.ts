/*
 * Answers requests for data sources, feeds, trading hours, bar history and mini charts. Trading
 * hours and prices are worked out on demand from the market at its current time, so nothing is
 * stored here. Instruments are looked up by number for trading hours and by symbol for charts.
 * Prices leave in the instrument's own scale, after ticks have been multiplied by the tick and
 * divided by the power of ten of its digits.
 */
import { fill } from '@core/codec/record';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { TradingHours, TradingHoursRecord } from '@sdk/aggregator/quotes';
import { ChartService } from '@sdk/charts/chart-service';
import { ChartHistory } from '@sdk/charts/history';
import { encodeOhlcBlock, type Bars } from '@sdk/charts/history-block';
import { MiniChartHistory, MiniChartPeriod, MiniChartPoint } from '@sdk/charts/prices';
import { timeframeToMinutes } from '@sdk/charts/timeframes';
import { found, on, type Answer } from '../server/answers';
import type { World } from '../world';
import { dataSources } from './feeds';
import { block, type TimedBar } from './history';
import type { Listing } from './listing';
import { SOURCES, type Market } from './market';
import { DAY, MINUTE, midnightOf, serverTime } from './schedule';

const aggregator = AggregatorService.commands;
const charts = ChartService.commands;

/** More than a week of trading periods. */
const PERIODS = 10;

export const priceAnswers = ({ market, feeds }: World): readonly Answer[] => [
  on(aggregator.datasourceGetAll, () => dataSources),
  on(aggregator.getFeeds, () => [...feeds.values()]),
  on(aggregator.aggregatorNextTradingHours, ({ instrumentId }) => {
    const { schedule } = found(market.listings.find(({ id }) => id === instrumentId));
    // The shift to server time comes before the rounding: 22:30 UTC is 01:30 of the next server
    // day, so that next day is the one given.
    const today = midnightOf(serverTime(market.time));
    // Each period becomes two records, on and then off, so 10 periods give 20. The first may lie
    // in the past, as a period under way is included.
    return fill(TradingHours, {
      startingFrom: today,
      records: schedule
        .periods(market.time, PERIODS)
        .flatMap(({ from, to }) => [
          fill(TradingHoursRecord, { timestamp: serverTime(from), sessionOn: true }),
          fill(TradingHoursRecord, { timestamp: serverTime(to), sessionOn: false }),
        ]),
    });
  }),
  on(charts.chartHistory, (request) => historyBlock(market, request)),
  on(charts.chartMiniHistory, ({ instrument, timespan }) => {
    const [span, count] = miniCharts[timespan ?? MiniChartPeriod.Month1];
    return fill(MiniChartHistory, {
      points: pointsOf(market, found(market.find(instrument)), span, count).map(({ value, time }) =>
        fill(MiniChartPoint, { value, timestamp: time }),
      ),
    });
  }),
];

/**
 * Span and number of points, which give steps of 30 minutes, 3 hours, 12 hours, 1 day and 5 days.
 */
const miniCharts: Readonly<Record<MiniChartPeriod, readonly [number, number]>> = {
  [MiniChartPeriod.Day1]: [DAY, 48],
  [MiniChartPeriod.Week1]: [7 * DAY, 56],
  [MiniChartPeriod.Month1]: [30 * DAY, 60],
  [MiniChartPeriod.Month3]: [90 * DAY, 90],
  [MiniChartPeriod.Year1]: [365 * DAY, 73],
};

/** Prices at even distances over a span of time, the oldest first and the last one a step before now. */
export function pointsOf(market: Market, listing: Listing, span: number, count: number) {
  const step = span / count;
  return Array.from({ length: count }, (_, i) => {
    const time = market.time - (count - i) * step;
    // The price is taken at the start of the minute while the point keeps its exact time, so a
    // value does not flicker as the market moves within a minute.
    return { time, value: market.shownAt(listing, Math.floor(time / MINUTE) * MINUTE) };
  });
}

function historyBlock(market: Market, request: ChartHistory): ChartHistory {
  const listing = found(market.find(request.instrument));
  const { instrument, timeframe, count, dataSourceId } = request;
  const asked = { instrument, timeframe, count, dataSourceId };
  // Answered before any block is looked up: no bars, and a `backward` of 0 as for the first block.
  if (listing.oddity === 'no history') return fill(ChartHistory, { ...asked, id: 1, backward: 0, oHLC: [] });
  const { id, bars } = found(block(market, listing, timeframeToMinutes(request), request.id ?? 0));
  // Block 7 points back to 6, and on to 8 only if the request named a block. The bars don't depend
  // on the source; only the flag for the encoder does.
  return fill(ChartHistory, {
    ...asked,
    id,
    backward: id - 1,
    forward: request.id ? id + 1 : 0,
    oHLC: encodeOhlcBlock(series(listing, bars), listing, dataSourceId === SOURCES.trades),
  });
}

function series(listing: Listing, bars: readonly TimedBar[]): Bars {
  // With a tick of 25 and 2 digits, 18000 ticks become 4500.
  const price = (of: (bar: TimedBar) => number) =>
    bars.map((bar) => (of(bar) * listing.tick) / 10 ** listing.digits);
  return {
    time: bars.map((bar) => bar.time),
    open: price((bar) => bar.open),
    high: price((bar) => bar.high),
    low: price((bar) => bar.low),
    close: price((bar) => bar.close),
    volume: bars.map((bar) => bar.volume),
  };
}
