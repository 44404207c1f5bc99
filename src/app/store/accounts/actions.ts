import { createAction, props } from '@ngrx/store';
import type { Account } from '@sdk/accounts/account';
import type { AccountStats } from '@sdk/trading/account-stats';

export const clearAccounts = createAction('[Accounts] Clear Accounts');
export const updateAccounts = createAction(
  '[Accounts] Update Accounts',
  props<{ accounts: readonly Account[]; currentAccountId: number | null }>(),
);
export const updateAccount = createAction('[Accounts] update account', props<{ account: Account }>());
export const updateStatistics = createAction(
  '[Accounts] update accounts statistics',
  props<{ accountStats: readonly AccountStats[] }>(),
);
export const loadStatistics = createAction(
  '[Accounts] load accounts statistics',
  props<{ accountIds: readonly number[] }>(),
);
/** Moves to another account. Its lists are emptied at once; it is the current one when its figures have come. */
export const changeCurrentAccount = createAction(
  '[Accounts] change Current Account',
  props<{ accountId: number }>(),
);
/** The figures of the account that was asked for can't be had: the client stays where he is, if he has an account. */
export const keepCurrentAccount = createAction(
  '[Accounts] keep Current Account',
  props<{ accountId: number; currentId: number | null }>(),
);
export const updateCurrentAccount = createAction(
  '[Accounts] Update Current Account',
  props<{ stat: AccountStats }>(),
);
/** Sends a change to the server: `account` has its id and the fields that change. */
export const updateServerAccount = createAction(
  '[Accounts] update server account',
  props<{ account: Account }>(),
);
export const accountNotSaved = createAction('[Accounts] not saved', props<{ error: unknown }>());
/** Follows `changeCurrentAccount` where the client should be told, once he is on that account. */
export const changeAccountShowMessage = createAction('[Account] show message when changing account');
