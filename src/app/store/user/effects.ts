/*
 * Connects the user actions with the trading server and the personal area. Records of the user,
 * asked for or notified, all come in as `updateUser`, which the reducer stores and which also
 * fetches the profile picture. A login that is no longer valid ends the session and leads to the
 * same `logoutUser` as any other logout; two separate effects answer that action, one for each
 * back end.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { EMPTY, filter, map, mergeMap, tap, withLatestFrom } from 'rxjs';
import { AppService } from '@core/app.service';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { ProfileApi } from '@core/rest/apis';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { injectSessionEnd } from '@core/session-end';
import { backendErrorUpdate, resetConnectionUrlToDefault } from '@core/state/actions';
import { StoredLogin } from '@core/storage/stored-login';
import { PROFILE_PICTURES } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import { UsersService } from '@sdk/users/users-service';
import { commandEffect, loginsAfterResume, notificationEffect, subscribeOnLogin } from '../effects';
import { loadUser, logoutUser, modifyUser, updateUser } from './actions';
import { selectCurrentUser } from './selectors';

export const userSubscriptions$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.user);

export const userChanged$ = notificationEffect(
  () => injectCommands(UsersService).onUserChanged(),
  (user) => updateUser({ user }),
);

/** The client has logged out elsewhere, or changed his password: he goes on as a guest. */
export const tokenInvalid$ = createEffect(
  () => {
    // The stored login is cleared first; the session ends only when `clear` has answered, and the
    // two actions follow last.
    const login = inject(StoredLogin);
    const endSession = injectSessionEnd();
    return injectCommands(UsersService)
      .onUserLkTokenNotValid()
      .pipe(
        mergeMap(() => login.clear()),
        tap(() => endSession('The login is no longer valid')),
        // while the connection is still open
        mergeMap(() => [logoutUser(), resetConnectionUrlToDefault()]),
      );
  },
  { functional: true },
);

/**
 * Loads the record again after a resume, by the login of the user held at that moment. If none is
 * held then, the resume is passed over and not made up for later.
 */
export const applicationResumed$ = createEffect(
  () =>
    loginsAfterResume().pipe(
      filter(({ isGuest }) => !isGuest),
      withLatestFrom(inject(Store).select(selectCurrentUser)),
      filter(([, user]) => !!user),
      map(([, user]) => loadUser({ login: user!.login ?? '', isGuest: false })),
    ),
  { functional: true },
);

export const loadUser$ = commandEffect(loadUser, {
  order: 'newest',
  // The outer function runs where `inject` is allowed; the one it returns runs for the actions and
  // can only use what was injected before.
  call: () => {
    const users = injectCommands(UsersService);
    const app = inject(AppService);
    return ({ login, isGuest }) =>
      users.userGet({ login }).pipe(
        tap(({ tags }) => {
          // The first tag names the jurisdiction. A guest's tags leave the one that is set
          // untouched.
          if (!isGuest) app.setJurisdiction(tags?.[0]);
        }),
      );
  },
  answer: (user) => updateUser({ user }),
  failure: (error) => backendErrorUpdate({ error }),
});

/**
 * Runs on each `updateUser` whose user has an id. It dispatches nothing, and the result of
 * `getAvatar` is not used here.
 */
export const userProfilePicture$ = createEffect(
  () => {
    const pictures = inject(PROFILE_PICTURES);
    return inject(Actions).pipe(
      ofType(updateUser),
      map(({ user }) => user.id?.toHexStringOrNull()),
      filter((id) => !!id),
      tap((id) => void pictures.getAvatar(id!)),
    );
  },
  { functional: true, dispatch: false },
);

/**
 * Nothing here puts the change into the store. The held record changes only when an `updateUser`
 * or `clearUser` follows.
 */
export const modifyUser$ = commandEffect(modifyUser, {
  order: 'together',
  call: () => {
    const users = injectCommands(UsersService);
    return ({ user }) => users.userUpdate(user);
  },
});

/** The personal area forgets the client; its notifications would otherwise go on in the next one's session. */
export const logoutMember$ = commandEffect(logoutUser, {
  order: 'together',
  call: () => {
    const app = inject(AppService);
    const profile = inject(ProfileApi);
    return () => {
      // The token has to be looked at before `leaveOpenapi`. Without one there is nobody to log
      // out there, and EMPTY ends the call with no request, but the app still leaves.
      const request = app.getOpenAPIToken() ? profile.logout() : EMPTY;
      // the request has taken it along, and whatever the answer is, the session is over
      app.leaveOpenapi();
      return request.pipe(unwrapRestResponse());
    };
  },
});

/** The trading server forgets the token. */
export const logoutUser$ = commandEffect(logoutUser, {
  order: 'together',
  call: () => {
    const users = injectCommands(UsersService);
    return () => users.userLkForgetMe();
  },
});
