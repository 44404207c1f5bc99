import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { EMPTY, defaultIfEmpty, filter, finalize, map, mergeMap, of, tap, withLatestFrom } from 'rxjs';
import { AppService } from '@core/app.service';
import { logFailure } from '@core/errors/end-on-failure';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { OpenapiConnection } from '@core/network/openapi-connection';
import { ProfileApi } from '@core/rest/apis';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import {
  backendErrorUpdate,
  resetConnectionUrlToDefault,
  sessionIdentityUpdate,
  sessionUpdate,
} from '@core/state/actions';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { LOGGER, PROFILE_PICTURES } from '@core/tokens';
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
    const { AUTHORIZATION_TOKEN, AUTH_SERVER } = StorageKeys;
    const removeLogin = inject(StorageService).removeStorageItemsOperator(AUTHORIZATION_TOKEN, AUTH_SERVER);
    const logger = inject(LOGGER);
    return injectCommands(UsersService)
      .onUserLkTokenNotValid()
      .pipe(
        // a browser that blocks the storage has nothing to remove
        mergeMap((notice) => of(notice).pipe(removeLogin, logFailure(logger), defaultIfEmpty(undefined))),
        mergeMap(() => [
          sessionUpdate({ authResponse: null }),
          sessionIdentityUpdate({ identityInfo: null }),
          // while the connection is still open
          logoutUser(),
          resetConnectionUrlToDefault(),
        ]),
      );
  },
  { functional: true },
);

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
  call: () => {
    const users = injectCommands(UsersService);
    const app = inject(AppService);
    return ({ login, isGuest }) =>
      users.userGet({ login }).pipe(
        tap(({ tags }) => {
          if (!isGuest) app.setJurisdiction(tags?.[0]);
        }),
      );
  },
  answer: (user) => updateUser({ user }),
  failure: (error) => backendErrorUpdate({ error }),
});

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
    const notifications = inject(OpenapiConnection);
    const storage = inject(StorageService);
    return () => {
      const token = app.getOpenAPIToken();
      notifications.setAccessToken('');
      if (!token) return EMPTY;
      return profile.logout().pipe(
        unwrapRestResponse(),
        finalize(() => {
          if (app.getOpenAPIToken() !== token) return;
          app.removeOpenAPIToken();
          // the next start would be refused with it, and send a guest to the login
          storage.removeItem(StorageKeys.LK2_BEARER_TOKEN);
        }),
      );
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
