/*
 * Holds the model portfolios and builds from one of them the description a client gets, with its
 * positions, its own figures and those of a benchmark. The figures are worked out anew at each
 * call from the market's present time, so they move on with the broker's clock. Ids come from the
 * names alone, which therefore have to be unique and stable.
 */
import { fill } from '@core/codec/record';
import { VexoAdvisingPortfolio, VexoAdvisingPosition } from '@sdk/accounts/advice';
import { instanceId } from '../ids';
import type { Market } from '../market/market';
import { figuresOf, monthlyReturns } from './figures';

export interface Model {
  name: string;
  /** Whom it fits, from 0 for the most cautious client to 1 for the boldest. */
  boldness: number;
  /** By symbol. What they leave of the whole is cash. */
  shares: Readonly<Record<string, number>>;
  /**
   * What the shares are parts of, 100 if left out. The cautious shares add up to 70, so 30 of 100
   * is cash; the balanced ones add up to 1.
   */
  whole?: 1;
}

// prettier-ignore
export const models: readonly Model[] = [
  { name: 'cautious', boldness: 0.1, shares: { 'TLT.ar': 35, XAUUSD: 15, 'JNJ.ny': 10, 'KO.ny': 10 } },
  { name: 'dividend', boldness: 0.3,
    shares: { 'TLT.ar': 30.5, 'KO.ny': 19, 'PG.ny': 17, 'JNJ.ny': 16.75, 'VZ.ny': 16.25 } },
  { name: 'balanced', boldness: 0.5, whole: 1,
    shares: { GER40: 0.2, 'SPY.ar': 0.4, 'TLT.ar': 0.3, XAUUSD: 0.1 } },
  { name: 'growth', boldness: 0.7,
    shares: { 'QQQ.ar': 20, 'MSFT.nq': 14, 'AAPL.nq': 12, 'TSLA.nq': 10, GER40: 10, 'AMZN.nq': 10, 'TSM.ny': 8,
      'V.ny': 8, 'EEM.ar': 8 } },
  { name: 'bold', boldness: 0.9, shares: { 'TSLA.nq': 35, 'NVDA.nq': 29, BTCUSD: 21, 'ARKK.ar': 15 } },
];

const BENCHMARK = 'US500';

export const idOf = (name: string) => instanceId('portfolio', name);

/**
 * Keeps the order in which the shares are written, and needs each symbol to exist on the market.
 */
export const listingsOf = (market: Market, { shares }: Model) =>
  Object.keys(shares).map((symbol) => market.find(symbol)!);

/**
 * A position carries its share as written, 35 or 0.4, while the figures need fractions and get 35
 * / 100 or 0.4 / 1. The benchmark is held whole, without cash, over the same months.
 */
export function portfolioOf(market: Market, model: Model): VexoAdvisingPortfolio {
  const { name, shares, whole = 100 } = model;
  const holding = (symbol: string, weight: number) => ({
    weight,
    returns: monthlyReturns(market.find(symbol)!, market.time),
  });
  return fill(VexoAdvisingPortfolio, {
    id: idOf(name),
    name,
    positions: listingsOf(market, model).map(({ symbol, description, feedIds }) =>
      fill(VexoAdvisingPosition, {
        instrument: symbol,
        instrumentDescription: description,
        volume: shares[symbol]!,
        feedId: feedIds[0]!,
      }),
    ),
    strategyStats: figuresOf(Object.entries(shares).map(([symbol, share]) => holding(symbol, share / whole))),
    benchmarkStats: figuresOf([holding(BENCHMARK, 1)]),
  });
}
