/*
 * Runs the core reducers in a real store: the tests dispatch actions and read the outcome through
 * selectors, a service and an injected stream. Dispatching takes effect at once, so nothing has to
 * be awaited. The store is built anew before each test, while the clock variable lives on between
 * them.
 */
import { TestBed } from '@angular/core/testing';
import { createSelector, provideStore, Store } from '@ngrx/store';
import * as Core from './actions';
import { ConnectionStatus } from './connection-status';
import { CoreStoreService, IS_LK2_SESSION } from './core-store.service';
import { commonReducer, connectionReducer, logsReducer, sessionReducer } from './reducers';
import {
  selectActiveInstrument,
  selectConnectionConfig,
  selectConnectionStatus,
  selectHasBackendError,
  selectLogs,
} from './selectors';

describe('core state', () => {
  let store: Store;
  let now = 0;
  beforeEach(() => {
    // The log keeps three records and takes its time from a counter, which makes the expected
    // times exact. The connection reducer gets a default host and a function that turns a host
    // into a socket address.
    TestBed.configureTestingModule({
      providers: [
        provideStore({
          common: commonReducer,
          connection: connectionReducer('guest.example', (host) => `wss://${host}`),
          logs: logsReducer(3, () => ++now),
          session: sessionReducer,
        }),
      ],
    });
    store = TestBed.inject(Store);
  });

  it('keeps the newest log lines only, the newest first', () => {
    // The counter is shared by the tests. From zero, the four messages get the times 1 to 4, and
    // the limit of three pushes out the one of time 1.
    now = 0;
    for (const content of ['a', 'b', 'c', 'd']) store.dispatch(Core.logsWarn({ content }));
    expect(store.selectSignal(selectLogs)()).toEqual([
      { content: 'd', level: 'warn', time: 4 },
      { content: 'c', level: 'warn', time: 3 },
      { content: 'b', level: 'warn', time: 2 },
    ]);
    const empty = { logs: [] };
    // With a limit of zero the very same state object must come back, hence `toBe`: a new but
    // equal object would count as a change for subscribers.
    expect(logsReducer(0)(empty, Core.logsInfo({ content: 'a' }))).toBe(empty);
  });

  it('moves the connection to another server, and back, in one step each', () => {
    const seen: unknown[] = [];
    // Status and address are read by one selector, so a state in which just one of them had moved
    // would show up as an extra entry in `seen`.
    const target = createSelector(selectConnectionStatus, selectConnectionConfig, (status, { url }) => [
      status,
      url,
    ]);
    store.select(target).subscribe((value) => seen.push(value));
    store.dispatch(Core.updateConnectionState({ status: ConnectionStatus.Ready }));
    store.dispatch(Core.updateNextConnectionUrl({ url: 'trade.example' }));
    store.dispatch(Core.resetConnectionUrlToDefault());
    // The first entry is the state on subscribing, before any action. The three dispatches must
    // add exactly one entry each.
    expect(seen.slice(1)).toEqual([
      [ConnectionStatus.Ready, 'wss://guest.example'],
      [ConnectionStatus.TemporaryDisconnected, 'wss://trade.example'],
      [ConnectionStatus.TemporaryDisconnected, 'wss://guest.example'],
    ]);
  });

  it('does not let the start overwrite an instrument that was chosen meanwhile', () => {
    const active = store.selectSignal(selectActiveInstrument);
    store.dispatch(Core.updateActiveInstrument({ instrumentFeed: { symbol: 'EUR/USD', feedId: 7 } }));
    // This comes too late, because an instrument is already set. The feed update after it then
    // changes 7 to 8 and leaves the symbol alone.
    store.dispatch(Core.setActiveInstrumentOnStartup({ instrumentFeed: { symbol: 'TSLA.nq', feedId: -1 } }));
    store.dispatch(Core.updateActiveFeed({ feedId: 8 }));
    expect(active()).toEqual({ symbol: 'EUR/USD', feedId: 8 });
  });

  it('tells who is logged in, and stays silent while nobody is', () => {
    const identity = { login: 'guest', isGuest: true, shouldShowGuest: true, isLK2: true };
    const lk2: boolean[] = [];
    const authenticated: boolean[] = [];
    TestBed.inject(IS_LK2_SESSION).subscribe((value) => lk2.push(value));
    TestBed.inject(CoreStoreService).isAuthenticated$.subscribe((value) => authenticated.push(value));
    // Of undefined, an identity and null, just the identity may produce a value. A guest has an
    // identity and still counts as not authenticated, hence a single false.
    store.dispatch(Core.sessionIdentityUpdate({ identityInfo: undefined }));
    store.dispatch(Core.sessionIdentityUpdate({ identityInfo: identity }));
    store.dispatch(Core.sessionIdentityUpdate({ identityInfo: null }));
    expect([lk2, authenticated]).toEqual([[true], [false]]);
  });

  it('remembers a failure of the back end for good', () => {
    const failed = store.selectSignal(selectHasBackendError);
    expect(failed()).toBe(false);
    store.dispatch(Core.backendErrorUpdate({ error: new Error('no accounts') }));
    expect(failed()).toBe(true);
  });
});
