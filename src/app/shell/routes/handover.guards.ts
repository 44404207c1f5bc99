import { Injectable, InjectionToken, inject, signal } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { BehaviorSubject, map, type Observable, take } from 'rxjs';
import { AppRoutes, defaultRoute } from '@core/app-routes';
import { loadTransactions } from '@store/transactions/actions';

// Some screens show what the one before has left for them. Opened by address they have nothing to show.

/**
 * Login and password for the credentials screen, the login alone for the login screen, or the jurisdiction for the
 * welcome.
 */
interface RegistrationCredentials {
  readonly login?: string;
  readonly password?: string;
  readonly jurisdiction?: string;
}

/** The credentials of a registration that has just ended, or nothing. */
export const REGISTRATION_CREDENTIALS = new InjectionToken('registration-credentials-token', {
  factory: () => new BehaviorSubject<RegistrationCredentials | undefined>(undefined),
});

export const registrationCredentialsGuard: CanActivateFn = () =>
  presentOr(defaultRoute, inject(REGISTRATION_CREDENTIALS));

/** The account that has just been opened, or nothing. Its route provides it. */
export const ACCOUNT_DETAILS = new InjectionToken<Observable<unknown>>('account-details-token');

export const accountDetailsGuard: CanActivateFn = () =>
  presentOr(AppRoutes.ACCOUNTS, inject(ACCOUNT_DETAILS));

function presentOr(route: string, left: Observable<unknown>) {
  const elsewhere = inject(Router).createUrlTree([route]);
  return left.pipe(
    take(1),
    map((value) => !!value || elsewhere),
  );
}

/** Lives as long as the screens on which an account of the broker's own platform is opened. */
@Injectable()
export class AccountOpenSuccessStateService<Opened = unknown> {
  private readonly opened = signal<Opened | null>(null);
  readonly account = this.opened.asReadonly();

  set(account: Opened): void {
    this.opened.set(account);
  }

  reset(): void {
    this.opened.set(null);
  }
}

export const accountOpenedGuard: CanActivateFn = () =>
  !!inject(AccountOpenSuccessStateService).account() || inject(Router).createUrlTree([defaultRoute]);

export const transactionsLoadGuard: CanActivateFn = () => {
  inject(Store).dispatch(loadTransactions());
  return true;
};
