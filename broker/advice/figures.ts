/*
 * Turns the price history of instruments into monthly returns, and weighted returns into the
 * statistics of a portfolio. The returns of all holdings are first merged into one series for the
 * whole, from which growth, drawdowns, risk and turnover are then worked out. Fractions are used
 * throughout and become rounded percentages or ratios only in the result.
 */
import { fill } from '@core/codec/record';
import { VexoAdvisingStats } from '@sdk/accounts/advice';
import type { Listing } from '../market/listing';
import { dayOf } from '../market/schedule';

const YEAR = 12;
const MONTHS = 3 * YEAR;

interface Holding {
  /** Its part of the whole. */
  weight: number;
  /** One a month, as parts of the price. */
  returns: readonly number[];
}

/** Of the last whole months before this moment, the oldest first. */
export function monthlyReturns({ walk, schedule }: Listing, time: number): number[] {
  const now = new Date(time);
  // One close more than there are returns: 37 for 36 months. In December 2026 they run from the
  // end of November 2023 to the end of November 2026, so the unfinished month is left out.
  // `Date.UTC` carries negative months into earlier years.
  const closes = Array.from({ length: MONTHS + 1 }, (_, i) => {
    const firstDay = dayOf(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - MONTHS + i));
    return walk.day(schedule.indexOf(firstDay) - 1).close;
  });
  // `slice(1)` shifts the places by one, so `closes[i]` is the close a month before `close`.
  return closes.slice(1).map((close, i) => close / closes[i]! - 1);
}

/** The weights are restored each month; cash and money without risk earn nothing. */
export function figuresOf(holdings: readonly Holding[]): VexoAdvisingStats {
  // The first holding sets the number of months, so there must be at least one, and the others
  // need as many returns.
  const months = holdings[0]!.returns.map((_, month) =>
    sum(holdings.map(({ weight, returns }) => weight * returns[month]!)),
  );
  // The peak starts at the stake itself, so a loss in the very first month already counts as a
  // drawdown.
  let [value, peak] = [1, 1];
  const drawdowns = months.map((change) => {
    value *= 1 + change;
    peak = Math.max(peak, value);
    return value / peak - 1;
  });
  const cash = 1 - sum(holdings.map(({ weight }) => weight));
  // as much is bought as is sold
  const turnovers = months.map((change, month) => {
    // A holding drifts from its weight by how far its return differs from that of the whole. Half
    // at 0.2 in a whole at 0.1 gives 0.05, the cash as much again; over 1.1 and halved that is
    // 0.045.
    const drifts = holdings.map(({ weight, returns }) => weight * Math.abs(returns[month]! - change));
    return (sum(drifts) + cash * Math.abs(change)) / (1 + change) / 2;
  });
  const yearly = value ** (YEAR / months.length) - 1;
  const average = mean(months);
  const volatility = rootMeanSquare(months.map((change) => change - average)) * Math.sqrt(YEAR);
  // Months of gain count as 0 but still enter the mean.
  const downside = rootMeanSquare(months.map((change) => Math.min(change, 0))) * Math.sqrt(YEAR);
  // Without any risk the ratio is 0, not a division by zero.
  const perRisk = (risk: number) => (risk ? rounded(yearly / risk) : 0);
  return fill(VexoAdvisingStats, {
    annualizedReturn: percent(yearly),
    bestMonthReturn: percent(Math.max(...months)),
    sharpeRatio: perRisk(volatility),
    maxDrawdown: percent(Math.min(...drawdowns)),
    ulcerPerformanceIndex: perRisk(rootMeanSquare(drawdowns)),
    annualizedVolatility: percent(volatility),
    worstMonthReturn: percent(Math.min(...months)),
    sortinoRatio: perRisk(downside),
    percentOfProfitableMonths: percent(mean(months.map((change) => Number(change > 0)))),
    annualTurnover: percent(mean(turnovers) * YEAR),
  });
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
const mean = (values: readonly number[]) => sum(values) / values.length;
const rootMeanSquare = (values: readonly number[]) => Math.sqrt(mean(values.map((value) => value ** 2)));
const rounded = (value: number) => Number(value.toFixed(2));
const percent = (part: number) => rounded(100 * part);
