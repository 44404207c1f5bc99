import { createAction } from '@ngrx/store';

export const loadTransactions = createAction('[lk2] load transactions');
export const resetTransactions = createAction('[lk2] reset transaction');
