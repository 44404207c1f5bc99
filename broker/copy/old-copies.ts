/*
 * Gives one account a past as a follower. It enters a subscription, rebuilds the trader's closed
 * deals of recent weeks as copies, and then opens one gold deal on both sides. Each copy is made
 * by the same helper, which scales the size and attaches the signal ids of the deal it follows.
 */
import { fill } from '@core/codec/record';
import { CopyTradeSubscription } from '@sdk/trading/copy-trade';
import type { Deal } from '@sdk/trading/deal';
import type { AccountBook } from '../accounts/account-book';
import { closeAt, heldDeal } from '../accounts/past';
import { DAY, midnightOf, utcOf } from '../market/schedule';
import { signalIds } from '../trading/positions';
import { inSteps } from '../trading/terms';
import type { World } from '../world';
import { QUIET } from './roster';

const FACTOR = 0.5;
const DAYS = 20;

/** The first client's main account has followed the quiet trader for some weeks, and both hold gold. */
export function followFromOfOld(world: World): void {
  const { market, desk, copyTrading } = world;
  const person = world.people.find('trader@orvexa.test')!;
  const follower = world.accounts.of(person)[0]!;
  const trader = copyTrading.book(QUIET);
  person.user.copyTradeAgreed = true;
  copyTrading.subscriptions.set(
    fill(CopyTradeSubscription, { investor: follower.id, trader: QUIET, rate: 0, factor: FACTOR }),
  );

  const copyOf = (deal: Deal, until: number) => {
    const listing = market.find(deal.instrument)!;
    // The factor applies before the instrument's steps: the 4 contracts of gold below enter as 2.
    const contracts = inSteps(listing, deal.contracts! * FACTOR);
    const placed = { listing, direction: deal.direction!, type: 'market', contracts } as const;
    const copy = heldDeal(world, follower, placed, utcOf(deal.openTime!), until);
    return Object.assign(copy, signalIds(QUIET, copyTrading.copier.signalOf(deal)));
  };
  const hold = (book: AccountBook, deal: Deal) => book.deals.set(deal.id!, desk.positions.valueNow(deal));

  const today = midnightOf(market.time);
  // The opening counts, not the close: a deal opened before the limit gets no copy, even if it
  // closed within it.
  for (const deal of trader.trades.filter(({ openTime }) => utcOf(openTime!) > today - DAYS * DAY)) {
    const closed = utcOf(deal.closeTime!);
    closeAt(world, follower, copyOf(deal, closed), closed);
  }
  // Newest first, the order that figuresOf relies on when it reverses the trades.
  follower.trades.sort((a, b) => b.closeTime! - a.closeTime!);

  const placed = { listing: market.find('XAUUSD')!, direction: 'buy', type: 'market', contracts: 4 } as const;
  const gold = heldDeal(world, trader, placed, today - 0.3 * DAY, market.time);
  hold(trader, gold);
  // The trader's deal must exist first, as its copy takes over its opening time, direction and
  // size.
  hold(follower, copyOf(gold, market.time));
  follower.pastOrders.sort((a, b) => b.sortingTime! - a.sortingTime!);
}
