/*
 * Hears of deals that open and close on an account and repeats them on the accounts that follow
 * it. An opening gives the Active followers a market order, sized by factor or by equities and
 * marked with a number for the trader's deal. A closing looks for that number among a follower's
 * deals and closes the same part. The copies themselves come back through the same two methods,
 * where they are merely reported.
 */
import { fill } from '@core/codec/record';
import type { CopyTradeSubscription } from '@sdk/trading/copy-trade';
import type { Deal } from '@sdk/trading/deal';
import { CopyTradeStatus, oppositeOf } from '@sdk/trading/enums';
import { Order } from '@sdk/trading/order';
import type { AccountBook } from '../accounts/account-book';
import { isCopied } from '../market/listing';
import type { DealListener } from '../trading/positions';
import { inSteps } from '../trading/terms';
import type { Exchange } from '../exchange';
import type { CopyTrading } from './copy-trading';

export const closingOrder = ({ id, instrument, direction }: Deal, contracts: number) =>
  fill(Order, { dealId: id, instrument, direction: oppositeOf(direction!), type: 'market', contracts });

/** Does on the followers' accounts what a trader does on his own, by orders like any other. */
export class Copier implements DealListener {
  /** The short number by which copies name a trader's deal, by its id. */
  private readonly signals = new Map<string, number>();

  constructor(
    private readonly exchange: Exchange,
    private readonly copyTrading: CopyTrading,
  ) {}

  signalOf({ id }: Deal): number {
    // Nothing is removed from the map, so its size yields a new number each time: 700 001 for the
    // first deal, 700 002 for the second.
    if (!this.signals.has(id!)) this.signals.set(id!, 700_001 + this.signals.size);
    return this.signals.get(id!)!;
  }

  opened(book: AccountBook, deal: Deal): void {
    // The copies ordered below arrive here too; stopping at them keeps a copy from being copied
    // further.
    if (deal.signalTraderId) return this.tellOfCopy(book, deal.signalTraderId);
    const listing = this.exchange.market.find(deal.instrument)!;
    if (!isCopied(listing) || !this.copyTrading.trader(book.id)) return;
    for (const subscription of this.copyTrading.subscriptions.to(book.id)) {
      if (subscription.status !== CopyTradeStatus.Active) continue;
      const follower = this.copyTrading.book(subscription.investor!);
      const contracts = inSteps(listing, deal.contracts! * this.ratioOf(subscription, follower, book));
      // Written as a negation so that NaN is skipped as well as too small a volume.
      if (!(contracts >= listing.contracts[0])) continue;
      const { instrument, direction } = deal;
      const signal = { signalTraderId: book.id, signalOrderId: this.signalOf(deal), createdBySignal: true };
      // The result is not looked at: a follower whose order is refused, for want of free margin
      // for instance, goes without a copy and the loop carries on.
      this.exchange.desk.takeAtOnce(
        follower,
        fill(Order, { instrument, direction, type: 'market', contracts, ...signal }),
      );
    }
  }

  closed(book: AccountBook, deal: Deal, part: number): void {
    if (deal.signalTraderId) return this.tellOfCopy(book, deal.signalTraderId);
    const signal = this.signals.get(deal.id!);
    if (!signal) return;
    const listing = this.exchange.market.find(deal.instrument)!;
    for (const { investor, status } of this.copyTrading.subscriptions.to(book.id)) {
      // Looks among the open books alone, as copyTrading.book could create an account that has no
      // copies to close. Paused followers are served too; those who left keep their copies.
      const follower = this.exchange.accounts.books.get(investor!);
      if (!follower || status === CopyTradeStatus.Unset) continue;
      const copy = [...follower.deals.values()].find(({ signalDealId }) => signalDealId === signal);
      // With 4 of 10 closed, part is 0.4 and a copy of 20 closes 8. If the result is under one
      // step, nothing is closed.
      const contracts = inSteps(listing, (copy?.contracts ?? 0) * part);
      if (copy && contracts) this.exchange.desk.takeAtOnce(follower, closingOrder(copy, contracts));
    }
  }

  private ratioOf(
    { rate, factor }: CopyTradeSubscription,
    follower: AccountBook,
    trader: AccountBook,
  ): number {
    // With a rate of 1.5 and equities of 10 000 and 50 000, a copy gets 0.3 of the trader's
    // volume. A rate of 0, or none, leaves the factor.
    return rate
      ? (rate * this.copyTrading.equityUsd(follower)) / this.copyTrading.equityUsd(trader)
      : factor!;
  }

  private tellOfCopy(follower: AccountBook, traderId: number): void {
    this.copyTrading.onListChange?.(follower, this.copyTrading.subscriptions.statusOf(follower.id, traderId));
  }
}
