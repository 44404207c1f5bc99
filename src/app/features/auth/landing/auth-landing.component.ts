/*
 * Shows nothing but a loader while it works out where a returning client belongs. The address may
 * name an account, which becomes the current one, and a login. A guest, or someone signed in under
 * another login, goes to the login screen with that login in the address; everybody else goes to
 * the start screen. Both decisions wait until the core state is ready.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, type ParamMap } from '@angular/router';
import { Store } from '@ngrx/store';
import { type Observable, filter, map, of, switchMap, take, takeWhile, tap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { CoreStoreService } from '@core/state/core-store.service';
import { AuthService } from '@shell/session/auth.service';
import { changeCurrentAccount } from '@store/accounts/actions';
import { selectCurrentUser } from '@store/user/selectors';
import { LoaderComponent } from '@ui/status/loader.component';

/** Where the member area hands a client back: to the account that it names, and as the client that it names. */
@Component({
  selector: 'kx-auth-landing',
  imports: [LoaderComponent],
  template: `<kx-loader class="m-auto" />`,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AuthLandingComponent {
  private readonly auth = inject(AuthService);
  private readonly core = inject(CoreStoreService);
  private readonly store = inject(Store);

  constructor() {
    // New query parameters drop a landing that is still under way, so only the latest address
    // counts.
    inject(ActivatedRoute)
      .queryParamMap.pipe(
        switchMap((query) => this.land(query)),
        takeUntilDestroyed(),
      )
      .subscribe((login) =>
        login
          ? this.auth.navigate([AppRoutes.LOGIN], { queryParams: { login }, replaceUrl: true })
          : this.auth.navigateToStartScreen(),
      );
  }

  /** Gives the address of whoever has to log in first, or null. */
  private land(query: ParamMap): Observable<string | null> {
    // One look at the guest state is enough. Without `take(1)` the logout below, which makes the
    // client a guest, would start the landing again.
    return this.core.isReady$.pipe(
      switchMap(() => this.core.isGuest$),
      take(1),
      switchMap((isGuest) => {
        const account = query.get('account') ?? '';
        // Digits only: "12a", "-5" and a missing account all become 0, which the next check
        // rejects. It also rejects numbers above 2^53 - 1, which would have been rounded to some
        // other account's id.
        const accountId = /^\d+$/.test(account) ? Number(account) : 0;
        if (accountId && Number.isSafeInteger(accountId)) {
          this.store.dispatch(changeCurrentAccount({ accountId }));
        }
        // Null if the address names nobody; a guest then goes to the start screen.
        const login = query.get('login');
        return isGuest ? of(login) : this.logOutUnless(login);
      }),
    );
  }

  /**
   * Emits null if the signed-in client is the named one or nobody is named, otherwise the login to
   * ask for, after logging out. Letter case makes no difference, and a user without an email
   * counts as somebody else.
   */
  private logOutUnless(login: string | null): Observable<string | null> {
    // The user may not be loaded yet; the comparison waits for one.
    return this.store.select(selectCurrentUser).pipe(
      filter((user) => !!user),
      map(({ email }) => (login && login.toLowerCase() !== email?.toLowerCase() ? login : null)),
      // the next user is the guest that the logout leaves behind
      takeWhile((other) => !other, true),
      tap((other) => other && this.auth.onLogout()),
    );
  }
}
