/*
 * Fetches the history's records and sums from the trading and wallet services. The requested
 * period and the account form a scope, which small functions translate into the parameters of each
 * list. Records come back wrapped as rows, separately for each source; merging them is left to the
 * reducer.
 */
import { forkJoin, map, type Observable } from 'rxjs';
import type { Account } from '@sdk/accounts/account';
import { injectCommands } from '@sdk/inject-commands';
import { DealField } from '@sdk/trading/deal';
import { PaymentField } from '@sdk/trading/payment';
import { TradingService } from '@sdk/trading/trading-service';
import { TransactionOrigin, WalletTransactionField } from '@sdk/wallet/wallet';
import { WalletService } from '@sdk/wallet/wallet-service';
import type { HistoryRequest } from './actions';
import { HistoryItem } from './history-item';
import { type BySource, bySource, type HistoryRest, HistorySortKind, nextRange, total } from './model';

const { TIME, MONEY, INSTRUMENT } = HistorySortKind;

/** Whose records, and of which time: milliseconds, null for an open side. */
interface Scope {
  account: Account;
  from: number | null;
  to: number | null;
}

interface Source {
  /** Its own field for each kind of sorting. */
  sortFields: Readonly<Record<number, number>>;
  list(scope: Scope, page: { sortBy: number; skip: number; take: number }): Observable<HistoryItem['item'][]>;
}

/**
 * Rounds down, so 1999 becomes 1; null and 0 pass through unchanged.
 */
const seconds = (time: number | null) => time && Math.floor(time / 1000);

const ofTrades = ({ account, from, to }: Scope) =>
  ({ accountId: account.id, status: 'trade', fromCloseTime: from, toCloseTime: to }) as const;
const ofPayments = ({ account, from, to }: Scope) => ({ accountId: account.id, timeGte: from, timeLte: to });
/**
 * The wallet goes by its own id and counts in seconds, unlike the trades and payments, which take
 * the milliseconds as they are.
 */
const ofWallet = ({ account, from, to }: Scope) => ({
  walletId: account.walletId,
  timeFrom: seconds(from),
  timeTo: seconds(to),
});

/** The server's three lists that make the history. To be made where services can be injected. */
export class HistorySources {
  private readonly trading = injectCommands(TradingService);
  private readonly wallet = injectCommands(WalletService);

  /**
   * Transactions have no instrument, so sorting by it asks for them by time. The merge treats them
   * as equal then and keeps the order in which they came.
   */
  private readonly sources: BySource<Source> = {
    trades: {
      sortFields: {
        [TIME]: DealField.closeTime,
        [MONEY]: DealField.netProfit,
        [INSTRUMENT]: DealField.instrument,
      },
      list: (scope, page) => this.trading.tradingTradesGet({ ...ofTrades(scope), ...page }),
    },
    payments: {
      sortFields: {
        [TIME]: PaymentField.time,
        [MONEY]: PaymentField.grossPayment,
        [INSTRUMENT]: PaymentField.instrument,
      },
      list: (scope, page) => this.trading.tradingSearchPayments({ ...ofPayments(scope), ...page }),
    },
    transactions: {
      sortFields: {
        [TIME]: WalletTransactionField.time,
        [MONEY]: WalletTransactionField.value,
        [INSTRUMENT]: WalletTransactionField.time,
      },
      list: (scope, page) =>
        this.wallet.walletHistory({
          ...ofWallet(scope),
          kinds: [TransactionOrigin.Default, TransactionOrigin.CopyTradeCommission],
          ...page,
        }),
    },
  };

  /** What each source has after that which it has given. */
  nextRecords(account: Account, { req, sortBy }: HistoryRequest, rest: HistoryRest, pageSize: number) {
    const scope = { account, from: req.fromCloseTime, to: req.toCloseTime };
    // Answers once all three lists have come; if one fails, the whole page fails.
    return forkJoin(
      bySource((name) => {
        const source = this.sources[name];
        // The kind is looked up without its sign, which is put back on the field: -2 asks for
        // trades by netProfit, descending.
        const field = source.sortFields[Math.abs(sortBy)];
        // Reached by 0 or an unknown kind. The effect calls this inside switchMap, which turns the
        // throw into an error of the stream.
        if (!field) throw new Error(`incorrect sort value${sortBy}`);
        // The range differs from source to source: with pages of 10, one that has given 20 records
        // and had 12 shown is asked to skip 20 and take 8.
        return source
          .list(scope, { sortBy: field * Math.sign(sortBy), ...nextRange(rest[name], pageSize) })
          .pipe(map((records) => records.map((record) => new HistoryItem(record))));
      }),
    );
  }

  sums(account: Account, { req }: HistoryRequest) {
    // A start of 0 stands for a period without one, and becomes null here, the open side.
    const scope = { account, from: req.fromCloseTime || null, to: req.toCloseTime };
    // Trades and payments arrive as decimals, but the wallet's sum is a plain number, to which the
    // reducer gives the digits of the other two.
    return forkJoin({
      trades: this.trading.tradingTradesGetSum(ofTrades(scope)).pipe(map(total)),
      // without the commissions of copy trading, though the list shows them: that is meant
      trans: this.wallet
        .walletHistoryGetSum({ ...ofWallet(scope), kind: TransactionOrigin.Default })
        .pipe(map(({ positiveSum, negativeSum }) => (positiveSum ?? 0) + (negativeSum ?? 0))),
      payments: this.trading.tradingPaymentsGetSum(ofPayments(scope)).pipe(map(total)),
    });
  }
}
