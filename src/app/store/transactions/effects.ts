import { ErrorHandler, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { EMPTY, filter, map, switchMap } from 'rxjs';
import { reportFailure } from '@core/errors/end-on-failure';
import { WalletApi } from '@core/rest/apis';
import { OpenapiNotifications } from '@core/rest/openapi-notifications';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { selectIdentity } from '@core/state/selectors';
import { selectCurrentAccount, selectCurrentAccountId } from '../accounts/selectors';
import { notificationEffect } from '../effects';
import { loadTransactions, setTransactions, updateTransactionByNtf } from './actions';

export const loadTransactions$ = createEffect(
  () => {
    const store = inject(Store);
    const wallet = inject(WalletApi);
    const errors = inject(ErrorHandler);
    const identity = store.selectSignal(selectIdentity);
    // the personal area answers anybody else with a 401, which would log him out
    const isMember = () => !!identity()?.isLK2 && !identity()?.isGuest;
    const load = (account: string) =>
      wallet.getTransactions({ account }).pipe(
        unwrapRestResponse(),
        // the next connection, or another account, asks again
        reportFailure(errors),
      );
    return inject(Actions).pipe(
      ofType(loadTransactions),
      switchMap(() => store.select(selectCurrentAccount)),
      switchMap((account) => (account?.id && isMember() ? load(String(account.id)) : EMPTY)),
      map(({ list }) => setTransactions({ data: list })),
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
