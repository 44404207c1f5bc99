import { createReducer, on } from '@ngrx/store';
import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { updateHistorySorting } from '../sorting/actions';
import * as History from './actions';
import type { HistoryItem } from './history-item';
import {
  type Bottomed,
  type HistoryPeriod,
  HistoryPeriodType,
  type HistoryRest,
  HistorySortKind,
  mergePage,
  noRest,
} from './model';

/** Closed deals, wallet transactions and payments of the current account in one list. */
export interface TradeHistoryState {
  /** Absent before the first page. */
  itemsToDisplay?: readonly HistoryItem[];
  rest: HistoryRest;
  collectionsBottomed: Bottomed;
  /** Of the whole period; absent until they are loaded. */
  tradesSum?: Decimal;
  transSum?: Decimal;
  paymentsSum?: Decimal;
  historyPeriod: HistoryPeriod;
  /** Signed: a negative value sorts descending. */
  historySorting: number;
  isError: boolean;
}

const initial: TradeHistoryState = {
  rest: noRest,
  collectionsBottomed: {},
  historyPeriod: { periodType: HistoryPeriodType.ALL },
  historySorting: -HistorySortKind.TIME,
  isError: false,
};

export const tradeHistoryReducer = createReducer(
  initial,
  on(History.loadHistory, ({ historyPeriod, historySorting }) => ({
    ...initial,
    historyPeriod,
    historySorting,
  })),
  on(History.loadMoreHistory, (state) => ({ ...state, isError: false })),
  on(History.addHistoryItems, (state, page) => {
    const shown = state.itemsToDisplay ?? [];
    const { rows, rest } = mergePage(state.rest, page, shown);
    return {
      ...state,
      itemsToDisplay: [...shown, ...rows],
      rest,
      collectionsBottomed: page.collectionsBottomed,
    };
  }),
  on(History.addHistorySums, (state, { trades, trans, payments }) => ({
    ...state,
    tradesSum: trades,
    // where both are a plain 0, nothing says how many digits the account has
    transSum: createFromNumber(trans, trades.digits || payments.digits || undefined),
    paymentsSum: payments,
  })),
  on(History.setHistoryPeriod, ({ historySorting }, { type: _, ...historyPeriod }) => ({
    ...initial,
    historySorting,
    historyPeriod,
  })),
  on(History.loadHistoryError, (state) => ({ ...state, isError: true })),
  on(updateHistorySorting, (state, { sortValue }) => ({ ...state, historySorting: sortValue })),
);
