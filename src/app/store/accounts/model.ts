import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { unrounded } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { AccountStats } from '@sdk/trading/account-stats';
import type { Deal } from '@sdk/trading/deal';
import { MarginMethod } from '@sdk/trading/enums';

/** An account's figures as they stand at the last prices. */
export class AccountStatModel extends record(AccountStats.fields, {
  profit: unrounded(AccountStats.fields.profit),
  freeMargin: unrounded(AccountStats.fields.freeMargin),
}) {
  equity: Decimal | undefined;
  marginDecimal: Decimal | undefined;
  /** Not of a cash account. */
  marginLevelPct: Decimal | undefined;
}

/** What was closed is in the balance already. */
const isInBalance = ({ status }: Pick<Deal, 'status'>) => status === 'closed' || status === 'trade';

export function liveStats(
  stats: AccountStats,
  deals: Iterable<Pick<Deal, 'status' | 'netProfit'>>,
): AccountStatModel {
  let profit = 0;
  for (const deal of deals) if (!isInBalance(deal)) profit += deal.netProfit?.value ?? 0;

  const { balance, freeMargin } = stats;
  // a figure of nothing may come as a plain 0: the others know the cents
  const digits = Math.max(...[balance, stats.profit, freeMargin].map((figure) => figure?.digits ?? -1));
  const equity = (balance?.value ?? 0) + profit;
  const live = new AccountStatModel({ ...stats.backingObject });
  live.equity = createFromNumber(equity, digits);
  if (stats.marginMethod === MarginMethod.AMM_CASH) {
    live.marginDecimal = createFromNumber(equity - (freeMargin?.value ?? 0), digits);
    return live;
  }
  const margin = stats.margin ?? 0;
  live.profit = createFromNumber(profit, digits);
  live.freeMargin = createFromNumber(equity - margin, digits);
  live.marginDecimal = createFromNumber(margin, digits);
  live.marginLevelPct = createFromNumber(margin ? (equity / margin) * 100 : 0, 2);
  return live;
}
