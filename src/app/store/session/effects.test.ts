/*
 * Runs one effect at a time beside a real store with the connection and session reducers, and
 * records the types of what it emits. The effect listens to a subject of the test's own, not to
 * the store: actions pushed there leave the state alone, and store.dispatch changes the state
 * without passing through that subject. What the effect emits is recorded but not dispatched.
 */
import { TestBed } from '@angular/core/testing';
import { Actions } from '@ngrx/effects';
import { type Action, provideStore, Store } from '@ngrx/store';
import { type Observable, Subject } from 'rxjs';
import { appState, clientReady, sessionIdentityUpdate, updateNextConnectionUrl } from '@core/state/actions';
import { connectionReducer, sessionReducer } from '@core/state/reducers';
import { APP_ENVIRONMENT } from '@core/tokens';
import { runtimeChecks } from '../runtime-checks';
import { applicationResumed$, clientChanged$ } from './effects';

/**
 * A Subject replays nothing, so an effect must be subscribed through run before its actions are
 * pushed.
 */
const actions = new Subject<Action>();
function run(effect: () => Observable<Action>) {
  TestBed.configureTestingModule({
    providers: [
      provideStore(
        { connection: connectionReducer('guest', (host) => `wss://${host}`), session: sessionReducer },
        { runtimeChecks },
      ),
      { provide: Actions, useValue: new Actions(actions) },
      { provide: APP_ENVIRONMENT, useValue: { wsConn: { guestServer: 'guest' } } },
    ],
  });
  const seen: string[] = [];
  TestBed.runInInjectionContext(effect).subscribe(({ type }) => seen.push(type));
  return { seen, store: TestBed.inject(Store) };
}

describe('clientChanged$', () => {
  // Sent on every change of client; clearing the verification is checked apart because it depends
  // on who comes next.
  const own = ['[Accounts] Clear Accounts', '[lk2] reset transaction', '[TTP History] set period'];
  const identify = (login: string, isLK2 = false, isGuest = false) =>
    actions.next(sessionIdentityUpdate({ identityInfo: { login, isGuest, isLK2, shouldShowGuest: true } }));

  it('clears what the last client has left, but not what a pause interrupts or the next one has loaded', () => {
    const { seen } = run(clientChanged$);
    identify('anna');
    actions.next(sessionIdentityUpdate({ identityInfo: undefined }));
    identify('anna');
    // The undefined of the pause is filtered out before pairs are formed, so anna is compared with
    // anna.
    expect(seen).toEqual([]);
    identify('guest-1', true, true);
    // splice(0) also empties the record, so the next check sees only what comes after it. A guest
    // has the verification cleared even with isLK2 set.
    expect(seen.splice(0)).toEqual([...own, '[lk2] clear verification']);
    // the personal area answers before the trading server has said who this is
    identify('');
    // The empty login before this was skipped, so the pair is guest-1 and boris.
    identify('boris', true);
    expect(seen.splice(0)).toEqual(own);
    // his session has ended, and the next one finds nothing to clear
    actions.next(sessionIdentityUpdate({ identityInfo: null }));
    expect(seen.splice(0)).toEqual([...own, '[lk2] clear verification']);
    // The pair is now null and anna, and without a last client nothing is sent.
    identify('anna', true);
    expect(seen).toEqual([]);
  });
});

describe('applicationResumed$', () => {
  const login = (isGuest: boolean) => actions.next(clientReady({ isGuest, login: 'x', hostname: 'app' }));

  it('sends a guest on the server of a client to the login screen, after a pause only', () => {
    const { seen, store } = run(applicationResumed$);
    // The effect's filter stops logins on the guests' own server, so the connection needs another
    // address first.
    store.dispatch(updateNextConnectionUrl({ url: 'trade' }));
    login(true);
    store.dispatch(appState({ applicationState: 'active' }));
    // After the pause a client's login passes without effect; only the guest's login that follows
    // sets off the five actions.
    login(false);
    expect(seen).toEqual([]);
    login(true);
    expect(seen.at(-1)).toBe('[Connectivity] Navigate to Authentication');
    expect(seen).toHaveLength(5);
  });
});
