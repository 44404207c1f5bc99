import { createFeatureSelector, createSelector } from '@ngrx/store';
import { MarginMethod } from '@sdk/trading/enums';
import { selectPositionsState } from '../positions/selectors';
import { liveStats } from './model';
import type { AccountsState } from './reducer';

export const selectAccountsState = createFeatureSelector<AccountsState>('accounts');
export const selectAccounts = createSelector(selectAccountsState, (state) => state.accounts);
export const selectAccountStats = createSelector(selectAccountsState, (state) => state.accountStats);
/** 0 or null while there is none. */
export const selectCurrentAccountId = createSelector(selectAccountsState, (state) => state.currentAccountId);

/** The account for which whatever is loaded now will be shown: already the next one while the client moves to it. */
export const selectShownAccountId = createSelector(
  selectAccountsState,
  (state) => state.nextAccountId ?? state.currentAccountId,
);

/** None while the client moves to an account: all that was loaded for him is gone then, even if he ends on the same. */
export const selectSettledAccountId = createSelector(selectAccountsState, (state) =>
  state.nextAccountId === null ? state.currentAccountId : null,
);

export const selectAccountById = ({ accountId }: { readonly accountId: number }) =>
  createSelector(selectAccounts, (accounts) => accounts.get(accountId));

export const selectCurrentAccount = createSelector(selectAccounts, selectCurrentAccountId, (accounts, id) =>
  accounts.get(id ?? 0),
);
/** Nothing while the client moves to another account. */
export const selectSettledAccount = createSelector(selectAccounts, selectSettledAccountId, (accounts, id) =>
  accounts.get(id ?? 0),
);
/** False until the client's accounts have come. */
export const selectHasNoAccount = createSelector(
  selectAccounts,
  selectCurrentAccountId,
  (accounts, id) => id === null && !accounts.size,
);
/** Null if the client turns out to have none; undefined until his accounts have come. */
export const selectAccountOrNone = createSelector(
  selectCurrentAccount,
  selectHasNoAccount,
  (account, hasNone) => account ?? (hasNone ? null : undefined),
);
export const selectCurrentAccountStats = createSelector(
  selectAccountStats,
  selectCurrentAccountId,
  (stats, id) => stats.get(id ?? 0),
);
/** Whether the client trades with his own money alone, not on margin. */
export const selectIsCashAccount = createSelector(
  selectCurrentAccountStats,
  (stats) => stats?.marginMethod === MarginMethod.AMM_CASH,
);
export const selectCurrentAccountCurrencyDigits = createSelector(
  selectCurrentAccount,
  (account) => account?.currencyDigits,
);

/** Equity, margin and profit at the last prices; null until both the figures and the deals are there. */
export const selectCurrentAccountLiveStats = createSelector(
  selectCurrentAccountStats,
  createSelector(selectPositionsState, (state) => state.accountId),
  createSelector(selectPositionsState, (state) => state.dealPrices),
  (stats, accountId, deals) =>
    // while the client changes accounts one of them may still belong to the former
    stats && deals && stats.accountId === accountId ? liveStats(stats, deals.values()) : null,
);
