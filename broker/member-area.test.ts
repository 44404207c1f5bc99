/*
 * Drives a whole broker over HTTP and sockets to check logins, text message codes, deposits and
 * withdrawals in the personal area. Each case starts its own broker at a fixed time, and
 * `broker.advance` moves the clock so that waits of minutes or an hour pass at once. `ask` sends
 * the `bearer` that `login` last stored, so the order of logins within a case decides on whose
 * behalf later requests are made.
 */
import { firstValueFrom } from 'rxjs';
import { WebSocket } from 'ws';
import { TradingService } from '@sdk/trading/trading-service';
import { UsersService } from '@sdk/users/users-service';
import { startBroker, type Broker } from './broker';
import { TestClient } from './test-client';
import { PASSWORD, SMS_CODE } from './users/people';

const noon = Date.UTC(2026, 11, 22, 12);

describe('the personal area', () => {
  let broker: Broker;
  let bearer = '';
  beforeEach(async () => void (broker = await startBroker({ time: noon })));
  afterEach(() => broker.close());

  async function ask(method: string, path: string, body?: object) {
    const response = await fetch(`http://127.0.0.1:${broker.port}/v1/${path}`, {
      method,
      headers: { ...(bearer && { Authorization: `Bearer ${bearer}` }) },
      ...(body && { body: JSON.stringify(body) }),
    });
    const { code, data } = (await response.json()) as { code: string; data: Record<string, unknown> };
    return { status: response.status, code, data };
  }
  const login = async (email: string, password = PASSWORD) => {
    const answer = await ask('POST', 'profile/authorize', { email, password });
    // A login that fails empties the bearer, so the requests after it go out without one.
    bearer = String(answer.data['access_token'] ?? '');
    return answer;
  };

  it('exchanges its login for one of the trading server and books a deposit there', async () => {
    await login('member@orvexa.test');
    const { data } = await ask('POST', 'profile/authorize_external', {
      access_token: bearer,
      service: 'ombrix',
    });
    const network = new TestClient(broker.port);
    await network.ready;
    const session = await firstValueFrom(
      new UsersService(network).userAuthorize({ token: String(data['access_token']) }),
    );
    expect([session.isLK2, session.isGuest]).toEqual([true, false]);

    const socket = new WebSocket(`ws://127.0.0.1:${broker.port}/ntf`);
    const heard: { type: string; msg: { status: string } }[] = [];
    // Listens before the socket opens, so that the first notice cannot slip by.
    socket.on('message', (text) => heard.push(JSON.parse(String(text)) as (typeof heard)[number]));
    await new Promise((opened) => socket.once('open', opened));
    // The socket has to be open before the token can be sent, and the deposit comes after it so
    // that its first status is heard too.
    socket.send(JSON.stringify({ access_token: bearer }));

    const trading = new TradingService(network);
    const [before] = await firstValueFrom(trading.tradingGetAccountsStats([]));
    const account = before!.accountId!;
    const deposit = await ask('POST', `wallet/${account}/deposit`, { amount: '250' });
    expect(deposit.data).toMatchObject({ type: 'deposit', status: 'not_performed' });
    // These 150 seconds cover both the wait before a transfer starts and the stage until it is
    // booked.
    broker.advance(150_000);
    const [after] = await firstValueFrom(trading.tradingGetAccountsStats([account]));
    expect(after!.balance!.value).toBeCloseTo(before!.balance!.value + 250, 2);
    // Notices arrive over the socket in their own time, so the expectation is repeated until the
    // three states are there in this order.
    await vi.waitFor(() =>
      expect(heard.map(({ msg }) => msg.status)).toEqual(['not_performed', 'performing', 'sold']),
    );
    expect(heard[0]!.type).toMatch(/\.TransactionResponseNotification$/);
    const { data: list } = await ask('GET', `wallet/${account}/transaction`);
    expect(list['list']).toContainEqual(expect.objectContaining({ id: deposit.data['id'], status: 'sold' }));
    socket.terminate();
    network.close();
  });

  it('tells a failure with a good status, and a bad bearer with 401', async () => {
    expect(await login('member@orvexa.test', 'wrong')).toMatchObject({
      status: 200,
      code: 'error',
      data: { result: 'denied' },
    });
    // Asks without a bearer, as the failed login above left none; the next request sends one that
    // no login gave out.
    expect((await ask('GET', 'profile/info')).status).toBe(401);
    bearer = 'made up';
    expect((await ask('GET', 'profile/info')).status).toBe(401);
  });

  it('asks for a captcha, then blocks, when the password stays wrong', async () => {
    const results = [];
    for (let i = 0; i < 3; i++) results.push((await login('member@orvexa.test', 'wrong')).data['result']);
    expect(results).toEqual(['denied', 'denied', 'captcha_needed']);
  });

  const check = async (code: string) => (await ask('PUT', 'profile/factor/sms', { code })).data['result'];

  it('lets a login through only once its code has come, and leaves the others of the client alone', async () => {
    expect((await login('member-sms@orvexa.test')).data['factors']).toEqual(['sms']);
    const exchange = async () =>
      (await ask('POST', 'profile/authorize_external', { access_token: bearer })).data;
    const seesProfile = async () => (await ask('GET', 'profile/info')).status === 200;
    // Neither of these codes uses up the login's step, since the right one still succeeds below.
    expect([await check('9999'), await check('0000')]).toEqual(['code_wrong', 'code_expired']);
    expect([await exchange(), await seesProfile()]).toEqual([{ result: 'denied' }, false]);
    // The elements are awaited in turn: the first check confirms the login, and the second finds
    // nothing that waits.
    expect([await check(SMS_CODE), await check(SMS_CODE)]).toEqual(['success', 'code_expired']);
    expect(await exchange()).toHaveProperty('access_token');

    const first = bearer;
    await login('member-sms@orvexa.test');
    expect(await seesProfile()).toBe(false);
    bearer = first;
    // The code that waits belongs to the second login. Asked with the first bearer, which is
    // confirmed already, the same code therefore counts as expired.
    expect([await seesProfile(), await check(SMS_CODE)]).toEqual([true, 'code_expired']);
  });

  it('carries out only the last step that waited for a code', async () => {
    await login('member-sms@orvexa.test');
    await check(SMS_CODE);
    // Two changes wait one after the other, but a single code follows. It must carry out the
    // second, which the login with 'Second123' proves.
    for (const new_password of ['Never123', 'Second123']) {
      const { data } = await ask('POST', 'profile/change_password', { old_password: PASSWORD, new_password });
      expect(data).toEqual({ result: 'pending_factors', factors: ['sms'] });
    }
    await check(SMS_CODE);
    expect((await login('member-sms@orvexa.test', 'Second123')).code).toBe('ok');
  });

  it('pays out no more than is free, and nothing whose code never came', async () => {
    await login('member-sms@orvexa.test');
    await check(SMS_CODE);
    const { data } = await ask('POST', 'profile/authorize_external', { access_token: bearer });
    const network = new TestClient(broker.port);
    await network.ready;
    await firstValueFrom(new UsersService(network).userAuthorize({ token: String(data['access_token']) }));
    const figures = async () =>
      (await firstValueFrom(new TradingService(network).tradingGetAccountsStats([])))[0]!;
    // Read before any withdrawal, as the measure for the amounts and the balance below.
    const { accountId, balance, freeMargin } = await figures();
    const withdraw = async (amount: number) =>
      (await ask('POST', `wallet/${accountId}/withdraw`, { amount: amount.toFixed(2) })).data;

    await withdraw(100);
    await check(SMS_CODE);
    // The confirmed 100 are still under way and already count against the free margin. If 1,000
    // were free, 900 would be left, and this asks for 900.01.
    expect(await withdraw(freeMargin!.value - 99.99)).toEqual({ result: 'denied' });
    // Exactly what is left is accepted, though it still waits for its code.
    const unconfirmed = await withdraw(freeMargin!.value - 100);
    expect(unconfirmed).toMatchObject({ status: 'pending_factors', factors: ['sms'] });

    broker.advance(150_000);
    // The code comes after the wait has run out, so it must not bring the cancelled withdrawal
    // back to life.
    await check(SMS_CODE);
    const { list } = (await ask('GET', `wallet/${accountId}/transaction`)).data;
    expect(list).toContainEqual(expect.objectContaining({ id: unconfirmed['id'], status: 'cancelled' }));
    // Only the confirmed 100 have left the balance.
    expect((await figures()).balance!.value).toBeCloseTo(balance!.value - 100, 2);
    network.close();
  });

  it('blocks a login for an hour from the fifth wrong password', async () => {
    const attempt = async (password: string) => {
      // Sent with each attempt, so that the demand for a captcha after a few wrong passwords does
      // not stand in the way of the fifth.
      const captcha_token = { type: 'v2', value: 'solved' };
      return (
        await ask('POST', 'profile/authorize', { email: 'member@orvexa.test', password, captcha_token })
      ).data;
    };
    for (let i = 0; i < 4; i++) await attempt('wrong');
    const block = await attempt('wrong');
    expect(block).toMatchObject({ result: 'temporary_blocked' });
    broker.advance(59 * 60_000);
    // The right password gets the very same answer, so trying during the block neither ends nor
    // prolongs it.
    expect(await attempt(PASSWORD)).toEqual(block);
    // The 59 minutes and this one make the full hour, at which the login is open again.
    broker.advance(60_000);
    expect(await attempt(PASSWORD)).toHaveProperty('access_token');
  });

  it('keeps its tokens over a new beginning', async () => {
    await login('member@orvexa.test');
    broker.reset();
    expect((await ask('GET', 'profile/info')).data).toMatchObject({ email: 'member@orvexa.test' });
  });
});
