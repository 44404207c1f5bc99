import { createAction, props } from '@ngrx/store';
import type { User } from '@sdk/users/user';

export const loadUser = createAction('[User] Load user data', props<{ login: string; isGuest: boolean }>());
/** `user` holds its login or id, and only the fields that change. */
export const modifyUser = createAction('[User] Modify user data', props<{ user: User }>());
export const updateUser = createAction('[User] Update user data', props<{ user: User }>());
export const clearUser = createAction('[User] Clear user data');
/** Tells both back ends to forget the login. */
export const logoutUser = createAction('[User] Logout');
