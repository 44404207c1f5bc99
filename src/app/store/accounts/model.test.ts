/*
 * Checks the figures that `liveStats` derives from an account's stored ones and the running profit
 * of its deals. Each case changes a few values of one shared account and compares five results as
 * text, so that the number of decimals counts too.
 */
import { create } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { AccountStats } from '@sdk/trading/account-stats';
import { type DealStatus, MarginMethod } from '@sdk/trading/enums';
import { liveStats } from './model';

const stats = fill(AccountStats, {
  accountId: 1,
  balance: create('1000.00'),
  margin: 200,
  profit: create('0.00'),
  freeMargin: create('900.00'),
  marginMethod: MarginMethod.AMM_SUM,
});
const deal = (netProfit: string, status: DealStatus | null = 'open') => ({
  status,
  netProfit: create(netProfit),
});

describe('liveStats', () => {
  // For the margin account, 15.25 and -5.25 make a profit of 10.00 and an equity of 1010.00. Less
  // the margin of 200 that leaves 810.00 free, and 1010 / 200 is 505 %. The cash account keeps its
  // free 900.00, so 1050.00 leaves 150.00 as margin.
  it.each([
    [
      'a margin account',
      {},
      [deal('15.25'), deal('-5.25')],
      ['1010.00', '10.00', '810.00', '200.00', '505.00'],
    ],
    ['one without margin', { margin: 0 }, [], ['1000.00', '0.00', '1000.00', '0.00', '0.00']],
    [
      'a cash account',
      { marginMethod: MarginMethod.AMM_CASH },
      [deal('50')],
      ['1050.00', '0.00', '900.00', '150.00', undefined],
    ],
    [
      'the cents where a figure came as a plain 0',
      { marginMethod: MarginMethod.AMM_CASH, balance: create('1000'), freeMargin: create('0') },
      [deal('0.55')],
      ['1000.55', '0.00', '0', '1000.55', undefined],
    ],
    [
      'what was closed, which is in the balance',
      {},
      [deal('70', 'closed'), deal('80', 'trade'), deal('3', 'closing'), deal('2', null)],
      ['1005.00', '5.00', '805.00', '200.00', '502.50'],
    ],
  ])('counts %s', (_, values, deals, expected) => {
    // A copy for each case keeps its values out of the shared `stats`.
    const account = Object.assign(new AccountStats({ ...stats.backingObject }), values);
    const { equity, profit, freeMargin, marginDecimal, marginLevelPct } = liveStats(account, deals);
    expect(
      [equity, profit, freeMargin, marginDecimal, marginLevelPct].map((one) =>
        one?.value.toFixed(one.digits),
      ),
    ).toEqual(expected);
    // The result must not be written back into the account that was passed in.
    expect(account.profit?.value).toBe(0);
  });
});
