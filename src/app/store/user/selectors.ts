/*
 * Gives the current user's record and, for display, a profile of name, id and tags put together
 * from the identity, that record and the personal info.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import { selectIdentity } from '@core/state/selectors';
import { selectPersonalInfo } from '../verification/selectors';
import type { UsersState } from './reducer';

export const selectCurrentUser = createSelector(
  createFeatureSelector<UsersState>('users'),
  (state) => state.currentUser,
);

/**
 * Null and undefined are passed on as the sources have them, so a reader must expect both.
 */
export interface UserProfile {
  firstName: string | null | undefined;
  lastName: string | null | undefined;
  /** 24 hexadecimal characters. */
  userId: string | null | undefined;
  tags: readonly (string | null)[] | null | undefined;
}

/** The names of a client of the personal area stand there, those of the others in the trading server's record. */
export const selectUserProfile = createSelector(
  selectIdentity,
  selectCurrentUser,
  selectPersonalInfo,
  (identity, user, info): UserProfile | false => {
    // For these clients the profile is false until the personal info is there, even if the user's
    // record is. The reverse is allowed: without the record, `userId` and `tags` are undefined.
    if (identity?.isLK2) {
      return (
        !!info && {
          firstName: info.first_name,
          lastName: info.last_name,
          userId: user?.lk2UserId?.toHexStringOrNull(),
          tags: user?.tags,
        }
      );
    }
    return (
      !!user && {
        firstName: user.firstName,
        lastName: user.lastName,
        userId: user.id?.toHexStringOrNull(),
        tags: user.tags,
      }
    );
  },
);
