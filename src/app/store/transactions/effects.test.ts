/*
 * Checks how the loading effect, the reducer and the selectors of the transactions work together
 * in a real store with the accounts and session reducers. Only the wallet and the error handler
 * are replaced. Each request gets a Subject of its own, so a test decides when, and whether, an
 * answer comes, and what happens before it. Every test starts as a member with account 1 current
 * and a first request still open.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { Subject } from 'rxjs';
import { fill } from '@core/codec/record';
import { WalletApi } from '@core/rest/apis';
import type { PersonalTransaction } from '@core/rest/wallet';
import { openApiAuthenticated, sessionIdentityUpdate } from '@core/state/actions';
import { sessionReducer } from '@core/state/reducers';
import { Account } from '@sdk/accounts/account';
import { AccountStats } from '@sdk/trading/account-stats';
import {
  changeCurrentAccount,
  keepCurrentAccount,
  updateAccounts,
  updateCurrentAccount,
} from '../accounts/actions';
import { accountsReducer } from '../accounts/reducer';
import { runtimeChecks } from '../runtime-checks';
import { addTransaction, loadTransactions, resetTransactions } from './actions';
import { loadTransactions$ } from './effects';
import { transactionsReducer } from './reducer';
import { selectAccountHasTransactions, selectTransactions, selectTransactionsMissing } from './selectors';

const depositTo = (account: number, id: string) =>
  ({ id, type: 'deposit', deposit: { account: String(account) } }) as PersonalTransaction;

describe('the list of transactions', () => {
  let store: Store;
  let answers: Subject<{ data: { list: PersonalTransaction[] | null } }>[];
  // The keys come in the order of the list, so comparing them checks the order as well as the
  // content.
  const held = () => [...(store.selectSignal(selectTransactions)()?.keys() ?? [])];
  // Goes to the latest request; earlier ones stay in `answers` but get nothing more.
  const answer = (...list: PersonalTransaction[]) => answers.at(-1)!.next({ data: { list } });
  const makeCurrent = (id: number) =>
    store.dispatch(updateAccounts({ accounts: [fill(Account, { id })], currentAccountId: id }));

  beforeEach(() => {
    answers = [];
    // `push` returns the new length, so the first call gives 1 and hands out `answers[0]`.
    const getTransactions = () => answers[answers.push(new Subject()) - 1];
    TestBed.configureTestingModule({
      providers: [
        provideStore(
          { accounts: accountsReducer, session: sessionReducer, transactionState: transactionsReducer },
          { runtimeChecks },
        ),
        provideEffects({ loadTransactions$ }),
        { provide: WalletApi, useValue: { getTransactions } },
        { provide: ErrorHandler, useValue: { handleError: () => {} } },
      ],
    });
    store = TestBed.inject(Store);
    // The effect asks only for a member who is no guest. It reads the identity at the moment an
    // account arrives and does not wait for it, so this must precede the load.
    const identityInfo = { login: 'a', isGuest: false, shouldShowGuest: false, isLK2: true };
    store.dispatch(sessionIdentityUpdate({ identityInfo }));
    makeCurrent(1);
    store.dispatch(loadTransactions());
  });

  it('keeps what was made while it was on its way', () => {
    store.dispatch(addTransaction({ transaction: depositTo(1, 'new') }));
    answer(depositTo(1, 'old'));
    // 'new' was not held when the request began, so it is kept, and placed before the answer.
    expect(held()).toEqual(['new', 'old']);
    store.dispatch(loadTransactions());
    answer(depositTo(1, 'old'));
    // By the second request 'new' was already held. Its absence from the answer now counts, and it
    // goes.
    expect(held()).toEqual(['old']);
  });

  it('is loaded anew after a break of the line, and stays if that fails', () => {
    answer(depositTo(1, 'old'));
    store.dispatch(openApiAuthenticated());
    answer(depositTo(1, 'old'), depositTo(1, 'older'));
    store.dispatch(openApiAuthenticated());
    // A failure only sets `hasFailed`; the rows of the answer before it stay.
    answers.at(-1)!.error(new Error('offline'));
    expect(held()).toEqual(['old', 'older']);
  });

  it('is an empty one also without an account, and none where it could not be had', () => {
    const isMissing = store.selectSignal(selectTransactionsMissing);
    answers.at(-1)!.error(new Error('offline'));
    expect(isMissing()).toBe(true);
    store.dispatch(loadTransactions());
    // A new load clears the failure at once, before its answer: something is on its way again.
    expect(isMissing()).toBe(false);
    answers.at(-1)!.next({ data: { list: null } });
    expect(store.selectSignal(selectTransactions)()?.size).toBe(0);

    // Makes the list absent again, so that the size of 0 below can only come from the branch for a
    // client without accounts, which sends no request.
    store.dispatch(resetTransactions());
    store.dispatch(updateAccounts({ accounts: [], currentAccountId: null }));
    expect(store.selectSignal(selectTransactions)()?.size).toBe(0);
  });

  it('comes back when the client stays on his account after all', () => {
    answer(depositTo(1, 'old'));
    store.dispatch(resetTransactions());
    store.dispatch(changeCurrentAccount({ accountId: 2 }));
    // Account 1 is settled once more and must be asked for anew: both the reset and the change
    // have emptied the list.
    store.dispatch(keepCurrentAccount({ accountId: 2, currentId: 1 }));
    answer(depositTo(1, 'old'));
    expect(held()).toEqual(['old']);
  });

  it('holds nobody up with the rows of the former account, even when the new ones never come', () => {
    answer(depositTo(1, 'old'));
    // `updateAccounts` does not clear the transactions in the reducer. The effect has to see that
    // the rows belong to account 1 and reset them before it asks for account 2.
    makeCurrent(2);
    answers.at(-1)!.error(new Error('offline'));
    // An empty list counts as the account's own, so true here means that the former rows are gone.
    expect(store.selectSignal(selectAccountHasTransactions(2))()).toBe(true);
  });

  it('is missing if it could not be had, though the former account has none', () => {
    const accounts = [1, 2].map((id) => fill(Account, { id }));
    store.dispatch(updateAccounts({ accounts, currentAccountId: 1 }));
    answer();
    // The change itself must clear the list. The effect would take the empty list of account 1 for
    // one of account 2 and leave it, and after the failure it would pass for a loaded one.
    store.dispatch(changeCurrentAccount({ accountId: 2 }));
    store.dispatch(updateCurrentAccount({ stat: fill(AccountStats, { accountId: 2 }) }));
    answers.at(-1)!.error(new Error('offline'));
    expect(store.selectSignal(selectTransactionsMissing)()).toBe(true);
  });
});
