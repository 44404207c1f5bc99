import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { EMPTY, defaultIfEmpty, map, switchMap } from 'rxjs';
import { logFailure } from '@core/errors/end-on-failure';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { backendErrorUpdate, clientReady } from '@core/state/actions';
import { selectIsGuestSession } from '@core/state/selectors';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { LOGGER } from '@core/tokens';
import type { Account } from '@sdk/accounts/account';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { injectCommands } from '@sdk/inject-commands';
import { TradingService } from '@sdk/trading/trading-service';
import { answered, failureOf } from '../advice/failure';
import { commandEffect, notificationEffect, subscribeOnLogin } from '../effects';
import { loadOrders } from '../orders/actions';
import { selectOrdersSortingValue } from '../orders/selectors';
import { addPositions, loadPositions } from '../positions/actions';
import {
  changeCurrentAccount,
  keepCurrentAccount,
  loadStatistics,
  updateAccount,
  updateAccounts,
  updateCurrentAccount,
  updateServerAccount,
  updateStatistics,
} from './actions';
import { selectAccountStats, selectCurrentAccountId } from './selectors';

const failure = (error: unknown) => backendErrorUpdate({ error });

export const subscribeAccounts$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.accounts);

export const accountUpdated$ = notificationEffect(
  () => injectCommands(AccountsService).onAccountUpdated(),
  (account) => updateAccount({ account }),
);
export const accountStatsUpdated$ = notificationEffect(
  () => injectCommands(TradingService).onAccountStats(),
  (stat) => updateStatistics({ accountStats: [stat] }),
);

/** The current account is the one that this phone remembers, if the client still has it. */
export const loadUserAccounts$ = commandEffect(clientReady, {
  order: 'newest',
  call: () => {
    const accounts = injectCommands(AccountsService);
    const trading = injectCommands(TradingService);
    const storage = inject(StorageService);
    return ({ isGuest }) =>
      isGuest
        ? EMPTY
        : accounts.accountGetAllUser({}).pipe(
            switchMap((list) =>
              trading
                .tradingGetAccountsStats(list.flatMap(({ id }) => id ?? []))
                .pipe(map((accountStats) => ({ list, accountStats }))),
            ),
            // read last: the client may have moved to another account meanwhile
            storage.getStorageItemsPropagationOperator(StorageKeys.CURRENT_ACCOUNT),
          );
  },
  answer: ([{ list, accountStats }, remembered]) => {
    const current = list.find(({ id }) => id === Number(remembered)) ?? list[0];
    return [
      updateAccounts({ accounts: list, currentAccountId: current?.id ?? null }),
      updateStatistics({ accountStats }),
    ];
  },
  failure,
});

export const changeCurrentAccount$ = commandEffect(changeCurrentAccount, {
  order: 'newest',
  call: () => {
    const trading = injectCommands(TradingService);
    const storage = inject(StorageService);
    const store = inject(Store);
    const current = store.selectSignal(selectCurrentAccountId);
    const sorting = store.selectSignal(selectOrdersSortingValue);
    const isGuest = store.selectSignal(selectIsGuestSession);
    const logger = inject(LOGGER);
    // a storage that is full or blocked must not keep anybody on his account
    const remember = (id: unknown) =>
      storage.setItem(StorageKeys.CURRENT_ACCOUNT, id).pipe(logFailure(logger), defaultIfEmpty(undefined));
    return ({ accountId }) =>
      storage.getText(StorageKeys.CURRENT_ACCOUNT).pipe(
        switchMap((before) =>
          remember(accountId).pipe(
            switchMap(() => trading.tradingGetAccountsStats([accountId])),
            map(([stat]) => {
              // a guest may have that account once he has logged in
              if (!stat && !isGuest()) remember(current() || before);
              return { stat, currentId: current(), sorting: sorting() };
            }),
          ),
        ),
      );
  },
  answer: ({ stat, currentId, sorting }, { accountId }) => {
    const outcome = stat ? updateCurrentAccount({ stat }) : keepCurrentAccount();
    // screens load the lists of another account; of the same one they would see no change
    if (!currentId || (stat && currentId !== accountId)) return outcome;
    return [outcome, loadPositions({ accountId: currentId }), loadOrders(currentId, sorting)];
  },
  failure,
});

export const loadStatistics$ = commandEffect(loadStatistics, {
  order: 'newest',
  call: () => {
    const trading = injectCommands(TradingService);
    return ({ accountIds }) => trading.tradingGetAccountsStats(accountIds);
  },
  answer: (accountStats) => updateStatistics({ accountStats }),
  failure,
});

/** No list of accounts is shown while one of them has no figures, and the server may not tell those of a new one. */
export const loadNewAccountStats$ = commandEffect(updateAccount, {
  order: 'together',
  call: () => {
    const trading = injectCommands(TradingService);
    const held = inject(Store).selectSignal(selectAccountStats);
    return ({ account: { id } }) =>
      id === null || held().has(id) ? EMPTY : trading.tradingGetAccountsStats([id]);
  },
  answer: (accountStats) => updateStatistics({ accountStats }),
});

export const loadCurrentAccountStats$ = commandEffect(addPositions, {
  order: 'newest',
  call: () => {
    const trading = injectCommands(TradingService);
    return ({ accountId }) => trading.tradingGetAccountsStats([accountId]);
  },
  answer: (accountStats) => updateStatistics({ accountStats }),
  failure,
});

const closesPlan = ({ vexoadvisingPortfolioId }: Account) => vexoadvisingPortfolioId?.isZero();

/** The server notifies the changed account. Of a failure the client hears only if he was closing his plan. */
export const updateServerAccount$ = commandEffect(updateServerAccount, {
  order: 'newest',
  call: () => {
    const accounts = injectCommands(AccountsService);
    return ({ account }) =>
      closesPlan(account)
        ? accounts.accountUpdate(account).pipe(answered())
        : accounts.accountUpdate(account);
  },
  failure: (error, { account }) => (closesPlan(account) ? failureOf('close')(error) : undefined),
});
