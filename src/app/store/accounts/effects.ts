import { inject } from '@angular/core';
import { Store, type Action } from '@ngrx/store';
import {
  EMPTY,
  type Observable,
  catchError,
  defaultIfEmpty,
  exhaustMap,
  filter,
  first,
  map,
  of,
  switchMap,
  take,
  timer,
} from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { logFailure } from '@core/errors/end-on-failure';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { backendErrorUpdate, clientReady } from '@core/state/actions';
import { selectIsGuestSession } from '@core/state/selectors';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { StoredLogin } from '@core/storage/stored-login';
import { LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import type { Account } from '@sdk/accounts/account';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { injectCommands } from '@sdk/inject-commands';
import type { AccountStats } from '@sdk/trading/account-stats';
import { TradingService } from '@sdk/trading/trading-service';
import { failureOf } from '../advice/failure';
import {
  answered,
  askWhenReady,
  commandEffect,
  notificationEffect,
  subscribeOnLogin,
  withNews,
} from '../effects';
import { withNewer } from '../maps';
import { loadOrders } from '../orders/actions';
import { selectOrdersSortingValue } from '../orders/selectors';
import { addPositions, loadPositions } from '../positions/actions';
import {
  accountNotSaved,
  changeCurrentAccount,
  clearAccounts,
  keepCurrentAccount,
  loadStatistics,
  updateAccount,
  updateAccounts,
  updateCurrentAccount,
  updateServerAccount,
  updateStatistics,
} from './actions';
import {
  selectAccounts,
  selectAccountStats,
  selectCurrentAccountId,
  selectShownAccountId,
} from './selectors';

/** In the storage of this window alone, which outlasts a reload. */
const OWN_ACCOUNT = 'app_own_account';

const FIGURES_INTERVAL = 500;
const FIGURES_TRIES = 20;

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

/** Asks for the figures of these accounts, or of all. What was notified since the request is newer than its answer. */
function injectStatistics() {
  const trading = injectCommands(TradingService);
  return (accountIds: readonly number[]) =>
    trading.tradingGetAccountsStats(accountIds).pipe(
      withNews(trading.onAccountStats()),
      map(([stats, news]) => [...stats, ...news]),
    );
}

/**
 * Asks for an account's figures over each new connection until they are told. Of one that has just been opened the
 * trading server may learn a moment later, so it is asked for some seconds; then there are none. Whoever has no other
 * account can't go on without them.
 */
function injectFigures() {
  const statistics = injectStatistics();
  const whenReady = askWhenReady();
  const known = inject(Store).selectSignal(selectAccountStats);
  const current = inject(Store).selectSignal(selectCurrentAccountId);
  const isGuest = inject(Store).selectSignal(selectIsGuestSession);
  return (accountId: number): Observable<AccountStats | undefined> => {
    const isAwaited = !known().has(accountId) && !isGuest();
    const tries = current() === null ? Infinity : FIGURES_TRIES;
    const ask = () => statistics([accountId]);
    return timer(0, FIGURES_INTERVAL).pipe(
      take(isAwaited ? tries : 1),
      exhaustMap(() => whenReady(() => (isAwaited ? ask().pipe(catchError(() => of([]))) : ask()))),
      map((stats) => stats.findLast((stat) => stat.accountId === accountId)),
      first(Boolean, undefined),
    );
  };
}

/** None is left after a logout or for another client. */
export const keepOwnAccount$ = commandEffect([updateAccounts, updateCurrentAccount, clearAccounts], {
  order: 'together',
  call: () => {
    const page = inject(WindowRef).NativeWindow;
    const current = inject(Store).selectSignal(selectCurrentAccountId);
    return () => {
      page.sessionStorage.setItem(OWN_ACCOUNT, String(current()));
      return EMPTY;
    };
  },
});

function ownAccountOf(page: Window): number {
  try {
    return Number(page.sessionStorage.getItem(OWN_ACCOUNT));
  } catch {
    // a browser may forbid it
    return 0;
  }
}

/**
 * The page keeps its account, also over a reload. Only one that has none yet takes the one that was picked last, here
 * or in another tab.
 */
export const loadUserAccounts$ = commandEffect(clientReady, {
  order: 'newest',
  call: () => {
    const accounts = injectCommands(AccountsService);
    const statistics = injectStatistics();
    const storage = inject(StorageService);
    const held = inject(Store).selectSignal(selectAccounts);
    const current = inject(Store).selectSignal(selectCurrentAccountId);
    const page = inject(WindowRef).NativeWindow;
    return ({ isGuest }) => {
      if (isGuest) return EMPTY;
      const before = held();
      return accounts.accountGetAllUser({}).pipe(
        storage.getStorageItemsPropagationOperator(StorageKeys.CURRENT_ACCOUNT),
        // asked for last: nothing may stand between figures and their place in the store, where newer ones arrive
        switchMap(([list, remembered]) =>
          statistics(list.flatMap(({ id }) => id ?? [])).pipe(
            map((accountStats) => ({
              accounts: withNewer(list, before, held(), ({ id }) => id),
              accountStats,
              wanted: [current() || ownAccountOf(page), Number(remembered)],
            })),
          ),
        ),
      );
    };
  },
  answer: ({ accounts, accountStats, wanted }) => {
    const account = wanted.map((id) => accounts.find((one) => one.id === id)).find(Boolean) ?? accounts[0];
    return [
      updateAccounts({ accounts, currentAccountId: account?.id ?? null }),
      updateStatistics({ accountStats }),
    ];
  },
  failure,
});

export const changeCurrentAccount$ = commandEffect(changeCurrentAccount, {
  order: 'newest',
  until: [clearAccounts],
  call: () => {
    const storage = inject(StorageService);
    const store = inject(Store);
    const current = store.selectSignal(selectCurrentAccountId);
    const sorting = store.selectSignal(selectOrdersSortingValue);
    const isGuest = store.selectSignal(selectIsGuestSession);
    const logger = inject(LOGGER);
    const login = inject(StoredLogin);
    const figures = injectFigures();
    const notified = injectCommands(TradingService).onAccountStats();
    // a storage that is full or blocked must not keep anybody on his account
    const remember = (id: unknown) =>
      login.isKept().pipe(
        filter(Boolean),
        switchMap(() => storage.setItem(StorageKeys.CURRENT_ACCOUNT, id)),
        logFailure(logger),
        defaultIfEmpty(undefined),
      );
    return ({ accountId }) =>
      figures(accountId).pipe(
        map((stat) => ({ stat, error: undefined })),
        catchError((error: unknown) => {
          logger.error(failureText(error));
          return of({ stat: undefined, error });
        }),
        switchMap((outcome) =>
          // a guest finds the account after his login
          (outcome.stat || isGuest() ? remember(accountId) : of(undefined)).pipe(
            withNews(notified.pipe(filter((stat) => stat.accountId === accountId))),
            map(([, news]) => ({
              ...outcome,
              stat: outcome.stat && (news.at(-1) ?? outcome.stat),
              currentId: current(),
              sorting: sorting(),
            })),
          ),
        ),
      );
  },
  answer: ({ stat, error, currentId, sorting }, { accountId }) => {
    const outcome: Action[] = [
      stat ? updateCurrentAccount({ stat }) : keepCurrentAccount({ accountId, currentId }),
    ];
    // who has another account reads that he stays on it, and can go on
    if (error && !currentId) outcome.unshift(failure(error));
    // the lists were emptied: screens load those of another account by themselves, but see no change if it is the same
    if (!currentId || (stat && currentId !== accountId)) return outcome;
    return [...outcome, loadPositions({ accountId: currentId }), loadOrders(currentId, sorting)];
  },
});

/** Whoever had no account goes on in his first one, wherever it was opened. */
export const enterFirstAccount$ = commandEffect(updateAccount, {
  order: 'together',
  call: () => {
    const shown = inject(Store).selectSignal(selectShownAccountId);
    return ({ account: { id } }) => (id !== null && shown() === null ? of(id) : EMPTY);
  },
  answer: (accountId) => changeCurrentAccount({ accountId }),
});

export const loadStatistics$ = commandEffect(loadStatistics, {
  order: 'newest',
  call: () => {
    const statistics = injectStatistics();
    return ({ accountIds }) => statistics(accountIds);
  },
  answer: (accountStats) => updateStatistics({ accountStats }),
  failure,
});

/** No list of accounts is shown while one of them has no figures, and the server may not tell those of a new one. */
export const loadNewAccountStats$ = commandEffect(updateAccount, {
  order: 'together',
  until: [clearAccounts],
  call: () => {
    const figures = injectFigures();
    const held = inject(Store).selectSignal(selectAccountStats);
    return ({ account: { id } }) => (id === null || held().has(id) ? EMPTY : figures(id));
  },
  answer: (stat) => stat && updateStatistics({ accountStats: [stat] }),
});

export const loadCurrentAccountStats$ = commandEffect(addPositions, {
  order: 'newest',
  call: () => {
    const statistics = injectStatistics();
    return ({ accountId }) => statistics([accountId]);
  },
  answer: (accountStats) => updateStatistics({ accountStats }),
  failure,
});

const closesPlan = ({ vexoadvisingPortfolioId }: Account) => vexoadvisingPortfolioId?.isZero();

/** The server notifies the changed account. */
export const updateServerAccount$ = commandEffect(updateServerAccount, {
  order: 'together',
  until: [clearAccounts],
  call: () => {
    const accounts = injectCommands(AccountsService);
    return ({ account }) => accounts.accountUpdate(account).pipe(answered('A change of an account'));
  },
  failure: (error, { account }) =>
    closesPlan(account) ? failureOf('close')(error) : accountNotSaved({ error }),
});
