import { createReducer, on } from '@ngrx/store';
import { resetTransactions } from './actions';

/** Money moved in the personal area. */
export interface TransactionState {
  /** By id; absent until they are loaded. */
  transactions?: ReadonlyMap<string, unknown>;
}
const initial: TransactionState = {};

export const transactionsReducer = createReducer(
  initial,
  on(resetTransactions, () => initial),
);
