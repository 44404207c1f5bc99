import type { Deal } from '@sdk/trading/deal';
import type { AccountBook } from '../accounts/account-book';
import { DAY, utcOf } from '../market/schedule';

const period = (name: string, localized: string, days: number) => ({
  name: `TraderRatingPeriod::${name}`,
  localized,
  days,
});

export const ALL_TIME = period('All', 'All time', Infinity);
export const MONTH = period('Month', '1 month', 30);
export const periods = [
  ALL_TIME,
  period('Week', '1 week', 7),
  period('TwoWeeks', '2 weeks', 14),
  MONTH,
  period('ThreeMonths', '3 months', 91),
  period('HalfAYear', '6 months', 182),
  period('Year', '1 year', 365),
];

export type Period = typeof ALL_TIME;
export const periodNamed = (name: string | null | undefined) =>
  periods.find((one) => one.name === name) ?? ALL_TIME;

export interface Point {
  time: number;
  value: number;
}

/** All in percent, but for the number of deals. */
export interface Figures {
  profit: number;
  drawdown: number;
  deals: number;
  won: number;
  /** Both are empty without a deal. The drawdown's hangs down from 0. */
  profitCurve: Point[];
  drawdownCurve: Point[];
  /** Of the deals, by instrument. */
  shares: [symbol: string, share: number][];
}

export const netOf = (deals: readonly Deal[]) => deals.reduce((sum, deal) => sum + deal.netProfit!.value, 0);

const percent = (part: number, whole: number) => (whole > 0 ? Math.round((part / whole) * 10_000) / 100 : 0);

/** What a trader's own deals of a period have made of the money that he would have without them. */
export function figuresOf(book: AccountBook, { days }: Period, now: number): Figures {
  const from = Math.max(now - days * DAY, book.account.timeCreatedUtc ?? 0);
  const deals = book.trades
    .filter((deal) => !deal.signalTraderId && utcOf(deal.closeTime!) >= from)
    .reverse();
  const capital = book.balance - netOf(deals);
  const start = deals.length ? [{ time: from, value: 0 }] : [];
  const [profitCurve, drawdownCurve] = [[...start], [...start]];
  const counts = new Map<string, number>();
  let [held, peak, drawdown] = [capital, capital, 0];
  for (const deal of deals) {
    const time = utcOf(deal.closeTime!);
    held += deal.netProfit!.value;
    peak = Math.max(peak, held);
    drawdown = Math.max(drawdown, percent(peak - held, peak));
    profitCurve.push({ time, value: percent(held - capital, capital) });
    drawdownCurve.push({ time, value: 0 - percent(peak - held, peak) });
    counts.set(deal.instrument!, (counts.get(deal.instrument!) ?? 0) + 1);
  }
  return {
    profit: profitCurve.at(-1)?.value ?? 0,
    drawdown,
    deals: deals.length,
    won: percent(deals.filter((deal) => deal.netProfit!.value > 0).length, deals.length),
    profitCurve,
    drawdownCurve,
    shares: [...counts].map(([symbol, count]) => [symbol, percent(count, deals.length)]),
  };
}
