// @vitest-environment jsdom
// first of all: it brings the compiler that the others need
import { startApp } from './test-app';
import { firstValueFrom } from 'rxjs';
import { type Broker, startBroker } from './broker';

describe('the app in the personal area', { timeout: 30_000 }, () => {
  let broker: Broker;
  beforeAll(async () => {
    // Keeps the log of app and broker out of the test output.
    vi.spyOn(console, 'log').mockReturnValue();
    broker = await startBroker({ time: Date.UTC(2026, 11, 22, 16) });
  });
  afterAll(() => broker.close());

  it('logs in there, brings the login to the trading server and hears of its deposit', async () => {
    const app = await startApp(broker.port, 'lk2');
    // once the app has its address of the broker
    const { WalletApi, ProfileApi } = await import('@core/rest/apis');
    const { OpenapiNotifications } = await import('@core/rest/openapi-notifications');
    const { unwrapRestResponse } = await import('@core/rest/unwrap-rest-response');
    const { updateCurrentLocale } = await import('@core/state/actions');
    const { selectIdentity } = await import('@core/state/selectors');
    const { selectCurrentAccountId } = await import('@store/accounts/selectors');

    await app.login('member@orvexa.test');
    expect(await app.now(selectIdentity)).toMatchObject({ isGuest: false, isLK2: true });

    // Filled in order of arrival, and listened to before the deposit is made, so that its first
    // status can't be missed.
    const heard: unknown[] = [];
    app
      .inject(OpenapiNotifications)
      .onTransactionResponse()
      .subscribe(({ id, status }) => heard.push([id, status]));
    // The account is known only some time after the login, and the deposit needs it.
    const account = await vi.waitUntil(() => app.now(selectCurrentAccountId));
    const deposit = app
      .inject(WalletApi)
      .createDeposit({ account, createDepositRequestBody: { amount: '250' } });
    const { id, status } = await firstValueFrom(deposit.pipe(unwrapRestResponse()));
    expect(status).toBe('not_performed');
    // Moves the broker's clock by 150 seconds at once, so the test need not wait for the deposit
    // to go through.
    broker.advance(150_000);
    // The whole list is compared, so a status that came twice, out of order or for another deposit
    // would fail.
    await vi.waitFor(() =>
      expect(heard).toEqual([
        [id, 'not_performed'],
        [id, 'performing'],
        [id, 'sold'],
      ]),
    );

    // Without a replacement the spy still lets requests through and only records them.
    const fetched = vi.spyOn(globalThis, 'fetch');
    const languageOf = async (localeId: string) => {
      app.store.dispatch(updateCurrentLocale({ localeId }));
      // The request must not go out before the new language is stored, or it could still carry the
      // old one.
      await vi.waitUntil(() => localStorage.getItem('CapacitorStorage.app_locale') === localeId);
      await firstValueFrom(app.inject(ProfileApi).getInfo());
      return new Headers(fetched.mock.lastCall![1]!.headers).get('lang');
    };
    // The second call starts only when the first is done, so `lastCall` belongs to the right
    // language.
    expect([await languageOf('de'), await languageOf('pl')]).toEqual(['de', 'pl']);
  });
});
