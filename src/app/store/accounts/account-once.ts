import type { Store } from '@ngrx/store';
import { type Observable, filter, first, map, take, takeUntil } from 'rxjs';
import { selectIdentity } from '@core/state/selectors';
import type { Account } from '@sdk/accounts/account';
import { selectAccountOrNone, selectAccountsState } from './selectors';

/**
 * The current account as soon as it is there, or null for a client who has none. For something that was asked for: if
 * the session ends before, no value comes, or the next client would find it done with his own account.
 */
export const accountOnce = (store: Store): Observable<Account | null> =>
  store.select(selectAccountOrNone).pipe(
    filter((account) => account !== undefined),
    take(1),
    takeUntil(store.select(selectIdentity).pipe(filter((identity) => identity === null))),
  );

/** The number of the account on which the client is once his moves between accounts are over. */
export const accountIdAfterMoves = (store: Store): Observable<number | null> =>
  store.select(selectAccountsState).pipe(
    first(({ nextAccountId }) => nextAccountId === null),
    map(({ currentAccountId }) => currentAccountId),
  );
