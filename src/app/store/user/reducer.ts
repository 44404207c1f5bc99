/*
 * Holds the current user's record, absent at first and after `clearUser`; each `updateUser`
 * replaces it whole, without merging.
 */
import { createReducer, on } from '@ngrx/store';
import type { User } from '@sdk/users/user';
import { clearUser, updateUser } from './actions';

export interface UsersState {
  currentUser?: User;
}
const initial: UsersState = {};

export const usersReducer = createReducer(
  initial,
  on(clearUser, () => initial),
  on(updateUser, (state, { user }) => ({ ...state, currentUser: user })),
);
