import { fill } from '@core/codec/record';
import { CopyTradeSubscription } from '@sdk/trading/copy-trade';
import { CopyTradeStatus } from '@sdk/trading/enums';

/** Who follows whom. A pair that has ended stays, with the status Unset. */
export class Subscriptions {
  readonly all: CopyTradeSubscription[] = [];

  find(investor: number | null, trader: number | null): CopyTradeSubscription | undefined {
    return this.all.find((one) => one.investor === investor && one.trader === trader);
  }

  statusOf(investor: number | null, trader: number | null): CopyTradeStatus {
    return this.find(investor, trader)?.status ?? CopyTradeStatus.Unset;
  }

  /** Of all who ever followed a trader. */
  to(trader: number): CopyTradeSubscription[] {
    return this.all.filter((one) => one.trader === trader);
  }

  /** Those who pause count too. */
  followersOf(trader: number): number {
    return this.to(trader).filter(({ status }) => status !== CopyTradeStatus.Unset).length;
  }

  /** What the request leaves out stays as it was. */
  set(request: CopyTradeSubscription): void {
    const stored = this.find(request.investor, request.trader);
    const before = stored ?? fill(CopyTradeSubscription, defaults);
    const after = new CopyTradeSubscription({ ...before.backingObject, ...request.backingObject });
    if (stored) this.all[this.all.indexOf(stored)] = after;
    else this.all.push(after);
  }
}

const defaults = { status: CopyTradeStatus.Active, volume: 0, factor: 0, rate: 1, scope: false };
