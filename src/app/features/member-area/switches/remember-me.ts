/*
 * Builds the switch that ties the login kept on this device to the rememberMe field of the user's
 * record. A change goes to the device first, then to the server, and reaches the user in the store
 * only once the server has accepted it. The switch takes its position from that user, so a failed
 * request leaves it where it was, and the device is set back to what it held before.
 */
import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { filter, firstValueFrom, switchMap, take } from 'rxjs';
import { fill } from '@core/codec/record';
import { CoreStoreService } from '@core/state/core-store.service';
import { StoredLogin } from '@core/storage/stored-login';
import { ANALYTICS } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import { User } from '@sdk/users/user';
import { UsersService } from '@sdk/users/users-service';
import { AuthService } from '@shell/session/auth.service';
import { updateUser } from '@store/user/actions';
import { selectCurrentUser } from '@store/user/selectors';
import { type SettingSwitch, settingSwitch } from './setting-switch';

/** Whether the login outlasts the app: the server notes it in the user's record, and this device keeps the token. */
export function injectRememberMe(): SettingSwitch {
  const store = inject(Store);
  const auth = inject(AuthService);
  const stored = inject(StoredLogin);
  const users = injectCommands(UsersService);
  const analytics = inject(ANALYTICS);
  const user$ = store.select(selectCurrentUser).pipe(filter(Boolean));
  const shown = toSignal(user$);
  const userWhenReady$ = inject(CoreStoreService).isReady$.pipe(
    switchMap(() => user$),
    take(1),
  );
  const keepLogin = (isKept: boolean) => (isKept ? auth.restoreAuthData() : auth.removeAuthData());

  async function changeAuthPersistance(rememberMe: boolean): Promise<void> {
    void analytics.logClick(`Remember ${rememberMe ? 'ON' : 'OFF'}`);
    // Taken before the wait below. If another user is logged in when the wait ends, the logins
    // differ and neither device nor server is touched.
    const login = shown()?.login;
    const user = await firstValueFrom(userWhenReady$);
    if (user.login !== login) return;
    const change = fill(User, { id: user.id, rememberMe });
    // another device may have moved the switch since
    const wasKept = !stored.isOfLink && !!(await firstValueFrom(stored.read())).token;
    keepLogin(rememberMe);
    try {
      await firstValueFrom(users.userUpdate(change));
    } catch (failure) {
      keepLogin(wasKept);
      // a request whose answer was lost may have arrived
      const hasArrived = (next: User) => next.login === login && !!next.rememberMe === rememberMe;
      // Not awaited, so the failure is passed on without waiting for the store. The take(1) ends
      // this subscription after one user.
      userWhenReady$.subscribe((next) => hasArrived(next) && keepLogin(rememberMe));
      throw failure;
    }
    // The user is read again after the request, and only the fields of the change are laid over
    // it, so what else changed in the meantime survives.
    store.dispatch(updateUser({ user: new User({ ...shown()?.backingObject, ...change.backingObject }) }));
  }

  // Undefined without a user, which locks the switch; a user whose flag is missing counts as off.
  return settingSwitch(() => shown() && !!shown()?.rememberMe, changeAuthPersistance);
}
