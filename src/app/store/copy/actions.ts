import { createAction, props } from '@ngrx/store';

export const resetCopyTrading = createAction('[Copy] reset');

/** Without an account for the current one. */
export const loadTraderDetails = createAction(
  '[Copy] Load Trader Details',
  props<{ traderId: number; accountId?: number }>(),
);
