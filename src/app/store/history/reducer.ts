import { createReducer, on } from '@ngrx/store';
import type { Deal } from '@sdk/trading/deal';
import type { Payment } from '@sdk/trading/payment';
import type { WalletTransaction } from '@sdk/wallet/wallet';
import { setHistoryPeriod } from './actions';

export enum HistoryPeriodType {
  ALL = 0,
  TODAY = 1,
  WEEK = 2,
  MONTH = 3,
  CUSTOM = 4,
}

export interface HistoryPeriod {
  periodType: HistoryPeriodType;
  /** Milliseconds, of a period of the client's own. */
  range?: { from: number; to: number };
}

/** Closed deals, wallet transactions and payments of the current account in one list. */
export interface TradeHistoryState {
  /** What has been fetched and is not shown yet, and how much of each source is shown. */
  rest: {
    trades: readonly Deal[];
    transactions: readonly WalletTransaction[];
    payments: readonly Payment[];
    usedTrades: number;
    usedTransactions: number;
    usedPayments: number;
  };
  /** The sources that have nothing more. */
  collectionsBottomed: { trades?: boolean; transactions?: boolean; payments?: boolean };
  historyPeriod: HistoryPeriod;
  /** Signed: a negative value sorts descending. */
  historySorting: number;
  isError: boolean;
}

const BY_TIME = 1;
const initial: TradeHistoryState = {
  rest: {
    trades: [],
    transactions: [],
    payments: [],
    usedTrades: 0,
    usedTransactions: 0,
    usedPayments: 0,
  },
  collectionsBottomed: {},
  historyPeriod: { periodType: HistoryPeriodType.ALL },
  historySorting: -BY_TIME,
  isError: false,
};

export const tradeHistoryReducer = createReducer(
  initial,
  on(setHistoryPeriod, ({ historySorting }, { type: _, ...historyPeriod }) => ({
    ...initial,
    historySorting,
    historyPeriod,
  })),
);
