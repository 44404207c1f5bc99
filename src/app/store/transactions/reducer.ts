import { createReducer, on } from '@ngrx/store';
import type { PersonalTransaction } from '@core/rest/wallet';
import { changeCurrentAccount } from '../accounts/actions';
import { withItems } from '../maps';
import {
  addTransaction,
  loadTransactions,
  resetTransactions,
  setTransactions,
  transactionsFailed,
  updateTransactionByNtf,
} from './actions';

/** Money moved in the personal area. */
export interface TransactionState {
  /** By id, in the order of the list; absent until they are loaded. */
  transactions?: ReadonlyMap<string, PersonalTransaction>;
  /** Whether the last load has failed. */
  hasFailed?: boolean;
}
const initial: TransactionState = {};

/** Of two with the same id the later one stays, in the place of the first. */
const holding = (list: readonly PersonalTransaction[]): TransactionState => ({
  transactions: withItems(new Map<string, PersonalTransaction>(), list, ({ id }) => id),
});
const held = ({ transactions }: TransactionState) => transactions?.values() ?? [];

export const transactionsReducer = createReducer(
  initial,
  on(loadTransactions, (state) => ({ ...state, hasFailed: false })),
  on(transactionsFailed, (state) => ({ ...state, hasFailed: true })),
  on(setTransactions, (_, { data }) => holding(data)),
  // a notification may have overtaken the answer that brought it
  on(addTransaction, (state, { transaction }) => holding([transaction, ...held(state)])),
  on(updateTransactionByNtf, (state, { data }) => holding([...held(state), data])),
  on(resetTransactions, changeCurrentAccount, () => initial),
);
