import { createAction, props } from '@ngrx/store';
import type { PersonalTransaction } from '@core/rest/wallet';

/** Loads those of the current account, now, whenever it changes and after each break of the line. */
export const loadTransactions = createAction('[lk2] load transactions');
export const setTransactions = createAction(
  '[lk2] set transactions',
  props<{ data: readonly PersonalTransaction[] }>(),
);
export const transactionsFailed = createAction('[lk2] load transactions error');
/** One that the client has just made. */
export const addTransaction = createAction(
  '[lk2] add transaction',
  props<{ transaction: PersonalTransaction }>(),
);
export const updateTransactionByNtf = createAction(
  '[lk2] update transaction by ntf',
  props<{ data: PersonalTransaction }>(),
);
export const resetTransactions = createAction('[lk2] reset transaction');
