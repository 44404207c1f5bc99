import { ErrorHandler, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store, createSelector } from '@ngrx/store';
import { EMPTY, catchError, concat, defer, filter, map, of, startWith, switchMap, take } from 'rxjs';
import { WalletApi } from '@core/rest/apis';
import { OpenapiNotifications } from '@core/rest/openapi-notifications';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { openApiAuthenticated } from '@core/state/actions';
import { selectIdentity } from '@core/state/selectors';
import { selectCurrentAccountId, selectHasNoAccount, selectSettledAccount } from '../accounts/selectors';
import { notificationEffect } from '../effects';
import { withNewer } from '../maps';
import {
  loadTransactions,
  resetTransactions,
  setTransactions,
  transactionsFailed,
  updateTransactionByNtf,
} from './actions';
import { selectAccountHasTransactions, selectTransactions } from './selectors';

/**
 * Null for a client who has none. A change of account that fails brings the same account once more: what was loaded for
 * it is gone by then.
 */
const selectSettledAccountOrNone = createSelector(
  selectSettledAccount,
  selectHasNoAccount,
  (account, hasNone) => account ?? (hasNone ? null : undefined),
);

export const loadTransactions$ = createEffect(
  () => {
    const actions = inject(Actions);
    const store = inject(Store);
    const wallet = inject(WalletApi);
    const errors = inject(ErrorHandler);
    const identity = store.selectSignal(selectIdentity);
    const held = store.selectSignal(selectTransactions);
    // the personal area answers anybody else with a 401, which would log him out
    const isMember = () => !!identity()?.isLK2 && !identity()?.isGuest;
    // they go at once: a deposit waits for that, and must not depend on the answer
    const dropAnothers = (account: string) =>
      store.select(selectAccountHasTransactions(account)).pipe(
        take(1),
        filter((isOwn) => !isOwn),
        map(() => resetTransactions()),
      );
    const load = (account: string) => {
      const before = held() ?? new Map();
      return wallet.getTransactions({ account }).pipe(
        unwrapRestResponse(),
        map(({ list }) => {
          // what was made meanwhile may be missing in the answer, and has its place before it
          const now = held() ?? new Map();
          const made = [...now.values()].filter(({ id }) => !before.has(id));
          return setTransactions({ data: [...made, ...withNewer(list ?? [], before, now, ({ id }) => id)] });
        }),
        catchError((failure: unknown) => {
          errors.handleError(failure);
          return of(transactionsFailed());
        }),
      );
    };
    return actions.pipe(
      ofType(loadTransactions),
      // what was notified while the line was broken has reached nobody
      switchMap(() => actions.pipe(ofType(openApiAuthenticated), startWith(null))),
      switchMap(() => store.select(selectSettledAccountOrNone)),
      switchMap((account) => {
        if (account === null) return of(setTransactions({ data: [] }));
        if (!account?.id || !isMember()) return EMPTY;
        const id = String(account.id);
        return concat(
          dropAnothers(id),
          defer(() => load(id)),
        );
      }),
    );
  },
  { functional: true },
);

export const transactionsNtf$ = notificationEffect(
  () => {
    const current = inject(Store).selectSignal(selectCurrentAccountId);
    return inject(OpenapiNotifications)
      .onTransactionResponse()
      .pipe(
        filter(
          ({ type, deposit, withdraw }) =>
            (type === 'deposit' ? deposit : withdraw)?.account === String(current()),
        ),
      );
  },
  (data) => updateTransactionByNtf({ data }),
);
