import type { Account } from '@sdk/accounts/account';
import { MarginMethod } from '@sdk/trading/enums';
import type { Deal } from '@sdk/trading/deal';
import type { Order } from '@sdk/trading/order';
import type { Payment } from '@sdk/trading/payment';
import type { WalletTransaction } from '@sdk/wallet/wallet';

/** Everything that one trading account holds. What is past stands newest first. */
export class AccountBook {
  balance = 0;
  readonly deals = new Map<string, Deal>();
  readonly orders = new Map<string, Order>();
  readonly pastOrders: Order[] = [];
  readonly trades: Deal[] = [];
  readonly payments: Payment[] = [];
  readonly transactions: WalletTransaction[] = [];
  /** The level of each trailing stop, by deal. */
  readonly trailingStops = new Map<string, number>();

  constructor(
    readonly owner: string,
    public account: Account,
  ) {}

  get id(): number {
    return this.account.id!;
  }

  get currency(): string {
    return this.account.currency!;
  }

  get isCash(): boolean {
    return this.account.marginMethod === MarginMethod.AMM_CASH;
  }

  /** Whether holding a deal overnight costs anything: what is paid for in full doesn't. */
  get hasSwap(): boolean {
    return !this.isCash && !this.account.fullSwapFree;
  }

  get isNetting(): boolean {
    return this.account.nettingMode === true;
  }
}
