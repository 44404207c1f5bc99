/*
 * Checks in a simulated world, without a network, how a trader's deals reach the accounts that
 * follow him: volume, partial closing, pauses, copies of copies, fees, and the deals that traders
 * make by themselves. A helper builds the world with two accounts of one investor and subscribes
 * the first. The tests then deal as the trader or let time pass, and read the followers' books.
 */
import { fill } from '@core/codec/record';
import { CopyTradeOffer, CopyTradeSubscription } from '@sdk/trading/copy-trade';
import { CopyTradeStatus as Status } from '@sdk/trading/enums';
import { TransactionOrigin } from '@sdk/wallet/wallet';
import type { AccountBook } from '../accounts/account-book';
import { cents } from '../accounts/money';
import { DAY, HOUR, MINUTE } from '../market/schedule';
import { World } from '../world';
import { netOf } from './figures';
import { QUIET } from './roster';

const HARBOUR = 90_001;

function following(trader: number, settings: Partial<CopyTradeSubscription>) {
  const world = new World('seed', Date.UTC(2026, 11, 22, 12), new Set());
  const { copyTrading, market, desk } = world;
  const [dollars, euros] = world.accounts.of(world.people.find('investor@orvexa.test')!) as [
    AccountBook,
    AccountBook,
  ];
  const follow = (book: AccountBook, values: Partial<CopyTradeSubscription>) =>
    copyTrading.subscribe(book, fill(CopyTradeSubscription, { investor: book.id, trader, ...values }));
  follow(dollars, settings);
  // Time moves first, so that the desk and then copy trading work at the new market time. However
  // long the leap, each is stepped once.
  const pass = (time: number) => {
    market.advance(market.time + time);
    desk.step();
    copyTrading.step();
  };
  return { copyTrading, dealing: copyTrading.dealing, market, dollars, euros, follow, pass };
}

const held = ({ deals }: AccountBook) => [...deals.values()].map(({ contracts }) => contracts);
const classic = (factor: number) => ({ rate: 0, factor });

// In the second row 0.39 × 10 000 = 3900 is cut to 3000 by steps of 1000; in the third 0.05 × 10 =
// 0.5 is under the least volume.
it.each([
  ['times the factor', 2, 'TSLA.nq', 10, [20]],
  ['down to the step', 0.39, 'EURUSD', 10_000, [3000]],
  ['not below the least volume', 0.05, 'TSLA.nq', 10, []],
  ['not without free margin', 900, 'TSLA.nq', 10, []],
  ['not where the instrument is closed to it', 1, 'BTCUSD', 0.01, []],
])('copies %s', (_, factor, symbol, contracts, expected) => {
  const { dealing, dollars } = following(QUIET, classic(factor));
  dealing.open(QUIET, symbol, 'sell', contracts);
  expect(held(dollars)).toEqual(expected);
});

it('copies in proportion to the equities in dollars', () => {
  // Unset keeps the dollar account out, so that the euro account alone follows.
  const { copyTrading, dealing, market, euros, follow } = following(HARBOUR, { status: Status.Unset });
  follow(euros, { rate: 1.5 });
  dealing.open(HARBOUR, 'EURUSD', 'buy', 200_000);
  const equity = 10_000 * market.shownAt(market.find('EURUSD')!, market.time);
  const exact = (200_000 * 1.5 * equity) / copyTrading.equityUsd(copyTrading.book(HARBOUR));
  expect(held(euros)).toEqual([Math.floor(exact / 1000) * 1000]);
  const [{ signalTraderId, signalDealId, signalOpeningOrderId }] = [...euros.deals.values()] as [never];
  expect([signalTraderId, signalDealId > 0, signalOpeningOrderId > 0]).toEqual([HARBOUR, true, true]);
});

it('closes with the trader during a pause too, and leaves the copies alone after unsubscribing', () => {
  const { dealing, dollars, follow } = following(QUIET, classic(2));
  dealing.open(QUIET, 'TSLA.nq', 'buy', 10);
  dealing.open(QUIET, 'AAPL.nq', 'buy', 3);
  follow(dollars, { status: Status.Paused });
  dealing.open(QUIET, 'MSFT.nq', 'buy', 1);
  dealing.close(QUIET, 'TSLA.nq', 4);
  // Factor 2 made copies of 20 and 6. Closing 4 of 10 is a part of 0.4, so 8 of the 20 go and 12
  // stay; the deal opened during the pause has no copy.
  expect(held(dollars)).toEqual([12, 6]);
  dealing.close(QUIET, 'TSLA.nq');
  follow(dollars, { status: Status.Unset });
  dealing.close(QUIET, 'AAPL.nq');
  expect(held(dollars)).toEqual([6]);
  expect(dollars.balance).toBe(cents(20_000 + netOf(dollars.trades)));
});

it('does not copy a copy', () => {
  const { copyTrading, dealing, market, dollars, euros, follow } = following(QUIET, classic(1));
  // The offer has to stand before the next line, since following an account without an Active
  // offer is refused.
  copyTrading.offers.set(fill(CopyTradeOffer, { accountId: dollars.id }), market.time);
  follow(euros, { trader: dollars.id, ...classic(1) });
  dealing.open(QUIET, 'TSLA.nq', 'buy', 5);
  dealing.open(dollars.id, 'AAPL.nq', 'buy', 2);
  expect([held(dollars), held(euros)]).toEqual([[5, 2], [2]]);
});

it.each([
  ['buy', 0.2],
  ['sell', 0],
] as const)('takes the fee once at the end of the period, from a gain alone: %s', (direction, share) => {
  const { copyTrading, dealing, market, dollars, follow, pass } = following(HARBOUR, classic(1));
  dealing.open(HARBOUR, 'TSLA.nq', direction, 5);
  market.move(market.find('TSLA.nq')!, 900, market.time + HOUR);
  dealing.close(HARBOUR, 'TSLA.nq');
  // Leaving does not spare the follower the fee. It also keeps the trader from dealing by himself,
  // which would change the result.
  follow(dollars, { status: Status.Unset });
  const fees = ({ transactions }: AccountBook) =>
    transactions
      .filter(({ kind }) => kind === TransactionOrigin.CopyTradeCommission)
      .map(({ value }) => value);
  // The period began at midnight and the world at noon, so this is day 6.5 of 7. The next pass
  // crosses the end, and a further week must bring no second fee.
  pass(6 * DAY);
  expect(fees(dollars)).toEqual([]);
  pass(DAY);
  pass(7 * DAY);
  const fee = cents(netOf(dollars.trades) * share);
  expect([fees(dollars), fees(copyTrading.book(HARBOUR))]).toEqual(share ? [[-fee], [fee]] : [[], []]);
});

it('lets a followed trader deal by himself, but not the quiet one', () => {
  const { copyTrading, dollars, pass } = following(HARBOUR, classic(1));
  const quiet = () => copyTrading.book(QUIET).pastOrders.length;
  const before = quiet();
  // Breaks last 3 to 8 minutes, and the first step merely sets one. At the slowest he acts in
  // minutes 9, 17, 25 and 33, which makes two closings; at the quickest 13 times from minute 4 on,
  // which makes six.
  for (let minute = 0; minute < 40; minute++) pass(MINUTE);
  expect(dollars.trades.length).toBeGreaterThan(1);
  expect(dollars.trades.length).toBeLessThan(7);
  expect(quiet()).toBe(before);
});
