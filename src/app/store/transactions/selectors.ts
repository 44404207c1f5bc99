import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { PersonalTransaction } from '@core/rest/wallet';
import type { TransactionState } from './reducer';

const selectTransactionState = createFeatureSelector<TransactionState>('transactionState');

/** By id; absent until they are loaded. */
export const selectTransactions = createSelector(selectTransactionState, (state) => state.transactions);
/** Whether there is nothing to show, and nothing on its way either. */
export const selectTransactionsMissing = createSelector(
  selectTransactionState,
  ({ transactions, hasFailed }) => !transactions && !!hasFailed,
);
const selectList = createSelector(selectTransactions, (transactions) => [...(transactions?.values() ?? [])]);

export const selectTransactionById = (id: string) =>
  createSelector(selectTransactions, (transactions) => transactions?.get(id));

export const selectLatestWithdrawal = createSelector(
  selectList,
  (list): PersonalTransaction | undefined =>
    list.filter(({ type }) => type === 'withdraw').sort((a, b) => b.create_timestamp - a.create_timestamp)[0],
);

/** False only while what is held is known to be another account's. */
export const selectAccountHasTransactions = (account: string | number) =>
  createSelector(
    selectList,
    (list) =>
      !list.length ||
      list.some(({ deposit, withdraw }) =>
        [deposit, withdraw].some((side) => side && String(side.account) === String(account)),
      ),
  );
