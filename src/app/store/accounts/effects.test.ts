/*
 * Runs the account effects with the real reducers and selectors, while the tests steer fakes of
 * the server and the device's storage. `connect` makes a client ready and so requests the list of
 * accounts; `answer` delivers it to the latest request. Figures come at once for accounts in
 * `traded`, or by hand through `lateFigures`. Fake time must be advanced before a change of
 * account goes on, even by 0 ms, since a timer starts its request for figures.
 */
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { Subject, defer, delay, of, throwError } from 'rxjs';
import { fill } from '@core/codec/record';
import { SubscriptionService } from '@core/network/subscription.service';
import { backendErrorUpdate, clientReady, updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { connectionReducer, sessionReducer } from '@core/state/reducers';
import { StorageService } from '@core/storage/storage.service';
import { LOGGER } from '@core/tokens';
import { Account } from '@sdk/accounts/account';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { provideAnswers } from '@sdk/test-answers';
import { AccountStats } from '@sdk/trading/account-stats';
import { TradingService } from '@sdk/trading/trading-service';
import { ordersReducer } from '../orders/reducer';
import { positionsReducer } from '../positions/reducer';
import { runtimeChecks } from '../runtime-checks';
import { addPositions } from '../positions/actions';
import { changeCurrentAccount, loadStatistics } from './actions';
import * as AccountsEffects from './effects';
import { accountsReducer } from './reducer';
import {
  selectAccounts,
  selectAccountStats,
  selectCurrentAccountId,
  selectSettledAccountId,
  selectShownAccountId,
} from './selectors';

describe('the accounts of a client', () => {
  let store: Store;
  // One subject for each request of the list, in order, so that a test decides when a list
  // arrives.
  let lists: Subject<Account[]>[];
  /** The accounts of which the trading server knows. */
  let traded: Set<number>;
  /** What it says of any other: a refusal, or nothing. */
  let isRefused: boolean;
  /** What another tab may change too. */
  let stored: string | null;
  /** How long the device's storage takes, in milliseconds. */
  let storing: number;
  const changed = new Subject<Account>();
  const notifiedFigures = new Subject<AccountStats>();
  /** The answer to the next requests for figures, if the test gives it itself. */
  let lateFigures: Subject<AccountStats[]> | undefined;

  const account = (id: number) => fill(Account, { id });
  const listed = () => [...store.selectSignal(selectAccounts)().keys()];
  const current = () => store.selectSignal(selectCurrentAccountId)();
  const connect = () => {
    store.dispatch(updateConnectionState({ status: ConnectionStatus.Connected }));
    store.dispatch(updateConnectionState({ status: ConnectionStatus.Ready }));
    store.dispatch(clientReady({ isGuest: false, login: 'a', hostname: '' }));
  };
  const answer = (...ids: number[]) => lists.at(-1)!.next(ids.map(account));

  beforeEach(() => {
    vi.useFakeTimers();
    lists = [];
    // Account 3 is unknown at first: a request for its figures brings an empty list, or an error
    // with `isRefused`, until a test adds it.
    traded = new Set([1, 2]);
    stored = null;
    sessionStorage.clear();
    storing = 0;
    isRefused = false;
    lateFigures = undefined;
    const slowly = <Value>(value: Value) => (storing ? of(value).pipe(delay(storing)) : of(value));
    const storage = {
      getText: () => defer(() => of(stored)),
      // `stored` changes as soon as this is called; `storing` only holds back the answer.
      setItem: (_: string, id: number) => slowly((stored = String(id))),
      getStorageItemsPropagationOperator: StorageService.prototype.getStorageItemsPropagationOperator,
      // `defer` reads `stored` at the subscription, so a value that a test sets after the request
      // still counts.
      getItems: () => defer(() => slowly([stored])),
    };
    TestBed.configureTestingModule({
      providers: [
        provideStore(
          {
            connection: connectionReducer('', (host) => host),
            session: sessionReducer,
            accounts: accountsReducer,
            orders: ordersReducer,
            positions: positionsReducer,
          },
          { runtimeChecks },
        ),
        provideEffects(AccountsEffects),
        provideAnswers(AccountsService, {
          onAccountUpdated: () => changed,
          // `push` returns the new length, so the index is that of the subject just added.
          accountGetAllUser: () => lists[lists.push(new Subject()) - 1]!,
        }),
        provideAnswers(TradingService, {
          onAccountStats: () => notifiedFigures,
          tradingGetAccountsStats: (ids: number[]) =>
            lateFigures ??
            (ids.length === 1 && !traded.has(ids[0]!) && isRefused
              ? throwError(() => new Error('not found'))
              : of(ids.filter((id) => traded.has(id)).map((accountId) => fill(AccountStats, { accountId })))),
        }),
        { provide: StorageService, useValue: storage },
        { provide: SubscriptionService, useValue: { keepSubscribed: () => {} } },
        { provide: LOGGER, useValue: { error: () => undefined } },
      ],
    });
    store = TestBed.inject(Store);
    // The first list is already requested when a test begins, but not answered, so what the test
    // puts in `stored` before `answer` still decides.
    connect();
  });
  afterEach(() => vi.useRealTimers());

  it('stay on the one that this page shows, whatever another tab has picked', () => {
    stored = '2';
    answer(1, 2);
    expect(current()).toBe(2);
    stored = '1';
    connect();
    answer(1, 2);
    expect(current()).toBe(2);
  });

  it('stay on the one that was picked last when the address names none of them', () => {
    stored = '2';
    // There are no figures for 7, so it is never written to the storage, and the remembered 2 is
    // still there when the list comes.
    store.dispatch(changeCurrentAccount({ accountId: 7 }));
    vi.advanceTimersByTime(0);
    answer(1, 2);
    expect(current()).toBe(2);
  });

  it('are followed by one that was opened while their list was on its way', () => {
    answer(1, 2);
    // This request notes the accounts held now, 1 and 2. Account 3 comes after it, so a list
    // without 3 is merely older and must not remove it.
    connect();
    traded.add(3);
    changed.next(account(3));
    store.dispatch(changeCurrentAccount({ accountId: 3 }));
    vi.advanceTimersByTime(0);
    answer(1, 2);
    expect([listed(), current()]).toEqual([[1, 2, 3], 3]);
    // This request starts with 3 already held, so a list without it means that it is gone, and the
    // first account takes its place.
    connect();
    answer(1, 2);
    expect([listed(), current()]).toEqual([[1, 2], 1]);
  });

  it.each([
    ['a screen', () => loadStatistics({ accountIds: [] })],
    ['a login', () => clientReady({ isGuest: false, login: 'a', hostname: '' })],
    ['a change of account', () => changeCurrentAccount({ accountId: 2 })],
    ['the list of deals', () => addPositions({ deals: new Map(), positions: [], accountId: 2, sortBy: 0 })],
  ])('keep the figures that were notified after %s had asked for them', (_, ask) => {
    const margin = () => store.selectSignal(selectAccountStats)().get(2)?.margin;
    const figures = (margin: number) => fill(AccountStats, { accountId: 2, margin });
    answer(1, 2);
    lateFigures = new Subject();
    store.dispatch(ask());
    // The login asks for figures only after its list has come, so it needs this answer before the
    // notification.
    answer(1, 2);
    vi.advanceTimersByTime(0);
    notifiedFigures.next(figures(50));
    // The answer arrives last but was asked for first: 100 must not replace the 50 notified in
    // between.
    lateFigures.next([figures(100)]);
    expect(margin()).toBe(50);
  });

  it.each([
    ['a login', () => clientReady({ isGuest: false, login: 'a', hostname: '' })],
    ['a change of account', () => changeCurrentAccount({ accountId: 2 })],
  ])("keep the figures that are notified while the device's storage works after %s", (_, ask) => {
    const figures = (margin: number) => fill(AccountStats, { accountId: 2, margin });
    answer(1, 2);
    storing = 10;
    lateFigures = new Subject();
    store.dispatch(ask());
    answer(1, 2);
    // The login reads the storage before it asks for figures, and the change of account writes to
    // it after they have come. The first wait therefore brings the login to its request, and the
    // second lets the write end.
    vi.advanceTimersByTime(storing);
    lateFigures.next([figures(100)]);
    notifiedFigures.next(figures(50));
    vi.advanceTimersByTime(storing);
    expect(store.selectSignal(selectAccountStats)().get(2)?.margin).toBe(50);
  });

  // Figures are asked for 20 times, every 500 ms from 0 to 9500 ms. After 4000 ms the search still
  // runs and finds account 3 at the next try; after 11,000 ms it has ended and the client stays on
  // 1. A refusal counts as one more try without figures.
  it.each([
    [4000, 3, false],
    [4000, 3, true],
    [11_000, 1, false],
  ])(
    'give way to a new one whose figures come after %s ms: then %s is the current one (refused before: %s)',
    (delay, expected, isRefusal) => {
      stored = '1';
      isRefused = isRefusal;
      answer(1, 2);
      store.dispatch(changeCurrentAccount({ accountId: 3 }));
      vi.advanceTimersByTime(delay);
      // No account is settled while the move to 3 is still under way.
      expect(store.selectSignal(selectSettledAccountId)()).toBe(delay > 10_000 ? 1 : null);
      // a new connection changes nothing about it
      connect();
      store.dispatch(backendErrorUpdate({}));
      expect(store.selectSignal(selectShownAccountId)()).toBe(delay > 10_000 ? 1 : 3);
      answer(1, 2);
      traded.add(3);
      vi.advanceTimersByTime(1000);
      // The storage must name the same account, since 3 is written only once its figures have
      // come.
      expect([store.selectSignal(selectSettledAccountId)(), stored]).toEqual([expected, String(expected)]);
    },
  );

  // A client without an account has no limit of 20 tries: after 30,000 ms, long past the 9500 ms
  // of the last one, the next try must still find the figures.
  it.each([0, 30_000])('begin with the first one, wherever it was opened, and %s ms later', (delay) => {
    answer();
    expect(current()).toBeNull();
    changed.next(account(3));
    vi.advanceTimersByTime(delay);
    traded.add(3);
    // One interval is enough for the next try.
    vi.advanceTimersByTime(500);
    expect(current()).toBe(3);
  });
});
