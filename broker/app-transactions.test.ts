// @vitest-environment jsdom
// first of all: it brings the compiler that the others need
import { startApp } from './test-app';
import { firstValueFrom } from 'rxjs';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { type Broker, startBroker } from './broker';

describe('the transactions of the personal area', { timeout: 60_000 }, () => {
  let broker: Broker;
  beforeAll(async () => {
    vi.spyOn(console, 'log').mockReturnValue();
    // A given time stops the world's clock at 16:00 UTC on 22 December 2026 and leaves the broker
    // without a timer. Prices and statuses then change only when the test calls `advance`.
    broker = await startBroker({ time: Date.UTC(2026, 11, 22, 16) });
  });
  afterAll(() => broker.close());

  it('are loaded for the current account, follow their notifications, and are asked for members only', async () => {
    const app = await startApp(broker.port, 'lk2');
    // once the app has its address of the broker
    const { WalletApi } = await import('@core/rest/apis');
    const { sessionIdentityUpdate } = await import('@core/state/actions');
    const { changeCurrentAccount } = await import('@store/accounts/actions');
    const { selectAccounts, selectCurrentAccountId } = await import('@store/accounts/selectors');
    const { addTransaction, loadTransactions } = await import('@store/transactions/actions');
    const Transactions = await import('@store/transactions/selectors');
    // Polls for up to ten seconds and resolves with the first truthy value, so a check that gives
    // undefined or false is simply tried again.
    const until = <Value>(check: () => Promise<Value>) => vi.waitUntil(check, 10_000);

    await app.login('member@orvexa.test');
    app.store.dispatch(loadTransactions());
    const past = await until(() => app.now(Transactions.selectTransactions));
    const [account = 0, other = 0] = (await app.now(selectAccounts)).keys();
    const has = (id: number) => app.now(Transactions.selectAccountHasTransactions(String(id)));
    // Only the current account has been asked for so far. The second has to stay without
    // transactions until the test moves to it.
    expect([await has(account), await has(other)]).toEqual([true, false]);
    expect(await app.now(Transactions.selectLatestWithdrawal)).toMatchObject({ type: 'withdraw' });

    const transaction = await firstValueFrom(
      app
        .inject(WalletApi)
        .createDeposit({ account, createDepositRequestBody: { amount: '250' } })
        .pipe(unwrapRestResponse()),
    );
    const status = async () => (await app.now(Transactions.selectTransactionById(transaction.id)))?.status;
    // With the default pace of 250 ms the stride is 150000 / 100 = 1500 ms, so the world passes
    // through these two and a half minutes in 100 steps rather than in one jump.
    broker.advance(150_000);
    await until(async () => (await status()) === 'sold');
    // the answer is handed in after its notifications
    app.store.dispatch(addTransaction({ transaction }));
    // `transaction` was received before the clock moved on. Adding it late must not put its older
    // state over what the notifications brought.
    expect(await status()).toBe('sold');
    const held = await app.now(Transactions.selectTransactions);
    // The deposit stands first and once, although both the notifications and the answer brought
    // it.
    expect([...held!.keys()]).toEqual([transaction.id, ...past.keys()]);

    const fetched = vi.spyOn(globalThis, 'fetch');
    const moveTo = (accountId: number) => {
      app.store.dispatch(changeCurrentAccount({ accountId }));
      return until(async () => (await app.now(selectCurrentAccountId)) === accountId);
    };
    await moveTo(other);
    // Nobody dispatches `loadTransactions` here: the change of account alone has to load them.
    await until(() => has(other));

    // Forgets the requests made so far, so that the last expectation counts only those sent after
    // the identity has changed.
    fetched.mockClear();
    const identityInfo = { login: 'trader', isGuest: false, shouldShowGuest: false, isLK2: false };
    app.store.dispatch(sessionIdentityUpdate({ identityInfo }));
    const { updateAccounts } = await import('@store/accounts/actions');
    const { fill } = await import('@core/codec/record');
    const { Account } = await import('@sdk/accounts/account');
    app.store.dispatch(
      updateAccounts({ accounts: [fill(Account, { id: account })], currentAccountId: account }),
    );
    await moveTo(account);
    expect(fetched).not.toHaveBeenCalled();
  });
});
