import { createReducer, on } from '@ngrx/store';
import type { Account } from '@sdk/accounts/account';
import type { AccountStats } from '@sdk/trading/account-stats';
import { withItems } from '../maps';
import {
  changeCurrentAccount,
  clearAccounts,
  keepCurrentAccount,
  updateAccount,
  updateAccounts,
  updateCurrentAccount,
  updateStatistics,
} from './actions';

/** Both maps go by the account's number. */
export interface AccountsState {
  /** As the server lists them. */
  accounts: ReadonlyMap<number, Account>;
  accountStats: ReadonlyMap<number, AccountStats>;
  /** 0 or null while there is none. */
  currentAccountId: number | null;
  /** The one that becomes the current one as soon as its figures are there. */
  nextAccountId: number | null;
}

const initial: AccountsState = {
  accounts: new Map(),
  accountStats: new Map(),
  currentAccountId: 0,
  nextAccountId: null,
};

const withStats = (state: AccountsState, stats: readonly AccountStats[]) =>
  withItems(state.accountStats, stats, ({ accountId }) => accountId);

export const accountsReducer = createReducer(
  initial,
  on(clearAccounts, () => initial),
  on(updateAccounts, (state, { accounts, currentAccountId }) => ({
    ...state,
    accounts: withItems(initial.accounts, accounts, ({ id }) => id),
    currentAccountId,
  })),
  on(updateAccount, (state, { account }) => ({
    ...state,
    accounts: withItems(state.accounts, [account], ({ id }) => id),
  })),
  on(updateStatistics, (state, { accountStats }) => ({
    ...state,
    accountStats: withStats(state, accountStats),
  })),
  on(changeCurrentAccount, (state, { accountId }) => ({ ...state, nextAccountId: accountId })),
  // its figures can't be had: the client stays where he is
  on(keepCurrentAccount, (state) => ({ ...state, nextAccountId: null })),
  on(updateCurrentAccount, (state, { stat }) => ({
    ...state,
    accountStats: withStats(state, [stat]),
    currentAccountId: stat.accountId,
    nextAccountId: null,
  })),
);
