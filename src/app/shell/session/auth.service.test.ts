/*
 * Tests the login service against the real store and reducers, with the server, the storage, the
 * window and the dialogs replaced. A test lines up the server's answers, plays the connection by
 * setting its status, and then looks at the requests sent, the actions dispatched, the stored keys
 * and the status. Each change to Connected lets the service log in, and the service itself ends a
 * connection by setting TemporaryDisconnected. Most checks follow a call directly, because storage
 * and plain answers emit at once; pauses run on fake timers.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { type Action, ScannedActionsSubject, Store, provideStore } from '@ngrx/store';
import { type Observable, Subject, defer, of, throwError } from 'rxjs';
import { AppService } from '@core/app.service';
import { fill } from '@core/codec/record';
import { CommandError, ErrorPayload } from '@core/errors/command-error';
import { AuthMethodError, CaptchaNeededError } from '@core/errors/login-errors';
import { ResultCode } from '@core/errors/result-code';
import { clientReady, updateConnectionState, updateNextConnectionUrl } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { connectionReducer, logsReducer, sessionReducer } from '@core/state/reducers';
import { selectConnectionConfig, selectConnectionStatus, selectIdentity } from '@core/state/selectors';
import { StorageService } from '@core/storage/storage.service';
import { ANALYTICS, ATTRIBUTION, CHAT_WIDGET, REMOTE_CONFIG } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { AuthProvider, AuthResult, type AuthorizeRequest, AuthorizeResponse } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';
import { logoutUser } from '@store/user/actions';
import { usersReducer } from '@store/user/reducer';
import { AuthService } from './auth.service';
import { LK_MODE } from './lk-mode';
import { TOTP_GENERATOR, VERIFICATION_DIALOGS } from './second-factors';

const { Connected, Ready, Disconnected, TemporaryDisconnected } = ConnectionStatus;

/** Answers at once, so that a test needs no waiting. */
class MemoryStorage extends StorageService {
  readonly values = new Map<string, string>();
  override getText(key: string) {
    return of(this.values.get(key) ?? null);
  }
  override setItem(key: string, value: unknown) {
    // Null and undefined delete the key, so a test can tell by the keys alone what has been
    // dropped. Other values are kept as text.
    if (value === null || value === undefined) this.values.delete(key);
    else this.values.set(key, String(value));
    // The value is written when the method is called, not when somebody subscribes.
    return of(undefined);
  }
  override removeItem(key: string) {
    return this.setItem(key, null);
  }
}

/**
 * Values are laid over an authorized response, an error is thrown to the caller, and a stream
 * leaves it to the test when the answer comes, or whether it does.
 */
type Answer = Partial<AuthorizeResponse> | Error | Observable<AuthorizeResponse>;
/**
 * What a test leaves out is a login that went well on the server 'trade'.
 */
const answer = (values: Partial<AuthorizeResponse>) =>
  fill(AuthorizeResponse, {
    authResult: AuthResult.Authorized,
    serverAddress: 'trade',
    timezone: 3,
    ...values,
  });
const guest = { login: 'guest-1', isGuest: true, shouldShowGuest: true };
/**
 * The token 'fresh' is what later requests and the storage are searched for.
 */
const client = { login: 'trvx-1', token: 'fresh', rememberMe: true };
/**
 * The refusals in these tests differ by their code alone.
 */
const refusal = (code: ResultCode) => new CommandError(96, code, new ErrorPayload());

/**
 * Builds one session from what a test wants to differ: by default nothing is stored and the page
 * is at /home. The answers are used up in order, one for each request. The service is created
 * here, but logs in only when the test calls become(Connected).
 */
function start({ stored = {}, address = '/home', answers }: Partial<Start> & { answers: Answer[] }) {
  const requests: AuthorizeRequest[] = [];
  const actions: Action[] = [];
  const navigate = vi.fn(() => Promise.resolve(true));
  const reload = vi.fn();
  // A real event target, so that a test can send the 'online' event to the window.
  const page = new EventTarget();
  const dialogs = { showSMS: vi.fn(), showEquipment: vi.fn(), showTOTP: vi.fn(), showJurisdictions: vi.fn() };
  const totp = { canGenerateTOTP: () => of(false), generateAndVerifyTOTP: vi.fn() };
  // The request is noted on subscription, so a call that nobody subscribes to does not count and a
  // repeated subscription counts again.
  const userAuthorize = (request: AuthorizeRequest) =>
    defer(() => {
      requests.push(request);
      // When the answers have run out the request stays open for good, which leaves the session as
      // it was after the last answer.
      const next = answers.shift() ?? new Subject<AuthorizeResponse>();
      if (next instanceof Error) return throwError(() => next);
      return 'subscribe' in next ? next : of(answer(next));
    });
  TestBed.configureTestingModule({
    providers: [
      provideStore(
        {
          connection: connectionReducer('guest', (host) => `ws://${host}`),
          session: sessionReducer,
          users: usersReducer,
          logs: logsReducer(100),
        },
        { runtimeChecks: { strictStateImmutability: false, strictActionImmutability: false } },
      ),
      { provide: StorageService, useFactory: () => new MemoryStorage() },
      { provide: UsersService, useValue: { userAuthorize } },
      {
        provide: WindowRef,
        useValue: {
          NativeWindow: Object.assign(page, {
            location: Object.assign(new URL(address, 'http://app'), { reload }),
            history: { replaceState: vi.fn() },
            navigator: { onLine: false },
          }),
        },
      },
      { provide: LK_MODE, useValue: new URL(address, 'http://app').searchParams.get('lkMode') },
      { provide: Router, useValue: { navigate } },
      { provide: VERIFICATION_DIALOGS, useValue: dialogs },
      { provide: TOTP_GENERATOR, useValue: totp },
      { provide: REMOTE_CONFIG, useValue: { getNumber: () => of(6) } },
      { provide: ANALYTICS, useValue: { logEvent: vi.fn() } },
      { provide: ATTRIBUTION, useValue: { setupCustomerUserIdAndLogEvent: vi.fn() } },
      { provide: CHAT_WIDGET, useValue: { setLogin: vi.fn(), setJurisdiction: vi.fn() } },
    ],
  });
  const storage = TestBed.inject(StorageService) as MemoryStorage;
  // The storage is filled before the service is created below, so whatever it reads on the way
  // finds these values.
  Object.entries(stored).forEach(([key, value]) => storage.setItem(key, value));
  // Scanned actions come after the reducers have run, and in the order in which the reducers took
  // them.
  TestBed.inject(ScannedActionsSubject).subscribe((action) => actions.push(action));
  const store = TestBed.inject(Store);
  const auth = TestBed.inject(AuthService);
  // Plays the part of the connection, which otherwise reports its status to the store.
  const become = (status: ConnectionStatus) => store.dispatch(updateConnectionState({ status }));
  return {
    ...{ auth, store, storage: storage.values, requests, actions, navigate, page, reload },
    ...{ dialogs, totp, become },
  };
}
interface Start {
  stored: Record<string, string>;
  address: string;
}

describe('the login of a new connection', () => {
  it.each([
    ['a guest without anything', {}, '/home', {}],
    ['a client by the kept token', { app_token: '123' }, '/home', { token: '123' }],
    [
      'a client of the personal area',
      { app_token: 'abc', app_lk2_bearer_token: 'member', app_auth_device_id: '77' },
      '/home',
      { token: 'abc', authProvider: AuthProvider.LK2, deviceId: '77' },
    ],
    ['the bearer of a once-off code', { app_token: 'abc' }, '/home?token=once', { tempCode: 'once' }],
    ['a client who resets a password', { app_token: 'abc' }, '/reset?token=mail&code=1', { token: 'abc' }],
  ])('is that of %s', (_, stored, address, expected) => {
    // Only the request matters here, so the server's answer is a guest in all cases. A code in the
    // address goes in place of the kept token: 'once' is sent with a null token. In the reset
    // address the token comes with a code and belongs to the new password, so the kept 'abc' is
    // sent as usual.
    const { requests, become } = start({ stored, address, answers: [guest] });
    become(Connected);
    const { token, tempCode, deviceId, authProvider, login } = requests[0]!;
    // All five fields are compared, so a value that slips into a field the case does not name
    // fails the test too.
    expect({ token, tempCode, deviceId, authProvider, login }).toEqual({
      token: null,
      tempCode: null,
      deviceId: null,
      authProvider: AuthProvider.LK,
      login: null,
      ...expected,
    });
  });

  it('tells everybody once the status, the answer and the identity are there', () => {
    const { actions, become } = start({ answers: [guest] });
    become(Connected);
    // The first action is the test's own change to Connected and is cut off. The order is the
    // point: the second connection update, the token response and the identity all come before the
    // client is announced as ready, so whoever listens to that finds them in the store.
    expect(actions.map(({ type }) => type).slice(1)).toEqual([
      '[User] Clear user data',
      '[Logs] info',
      '[Auth] app update check protocols on login',
      '[Connection] update',
      '[Session] Token Login Response',
      '[Session] Identity Response',
      '[Core] client loggend in and ready',
      '[User] Load user data',
      '[App] update user att policy',
    ]);
  });

  it('gives up an answer that comes after the link was lost', () => {
    const late = new Subject<AuthorizeResponse>();
    const { actions, become, requests } = start({ answers: [late, guest] });
    become(Connected);
    become(TemporaryDisconnected);
    // The answer belongs to a connection that is gone. Were it taken, the client would be
    // announced as ready without a link.
    late.next(answer(client));
    expect(actions.map(({ type }) => type)).not.toContain(clientReady.type);
    become(Connected);
    // The next connection sends a request of its own instead of waiting for the old one.
    expect(requests).toHaveLength(2);
    expect(actions).toContainEqual(clientReady({ isGuest: true, login: 'guest-1', hostname: 'localhost' }));
  });
});

describe('a refused login', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());
  const refused = refusal(ResultCode.ERR_SECURITY);

  // A kept token that is refused costs no pause: the timers are not moved, and the status has
  // already changed. The locale stays, since it belongs to the device and not to the session.
  it('drops the kept token and opens the login screen for the guest who is next', () => {
    const stored = { app_token: 'old', app_auth_url: 'trade', app_lk2_bearer_token: 'old', app_locale: 'de' };
    const { store, storage, requests, navigate, become } = start({ stored, answers: [refused, guest] });
    const status = store.selectSignal(selectConnectionStatus);
    // The bearer for the REST calls lives outside the storage, so its removal has to be checked
    // apart.
    TestBed.inject(AppService).setOpenAPIToken('old');
    become(Connected);
    expect([...storage.keys()]).toEqual(['app_locale']);
    expect(TestBed.inject(AppService).getOpenAPIToken()).toBeUndefined();
    expect(status()).toBe(TemporaryDisconnected);
    expect(navigate).toHaveBeenCalledWith(['login'], undefined);
    become(Connected);
    // The second request carries no token, which is what makes it the login of a guest.
    expect(requests[1]!.token).toBeNull();
    expect(status()).toBe(Ready);
  });

  it('is not tried again at once where guests are refused too, and not from the background', () => {
    const { store, become } = start({ answers: [refused, refused] });
    const status = store.selectSignal(selectConnectionStatus);
    become(Connected);
    // The pause is exactly two seconds: at 1999 ms the connection still stands, one more
    // millisecond ends it.
    vi.advanceTimersByTime(1999);
    expect(status()).toBe(Connected);
    vi.advanceTimersByTime(1);
    expect(status()).toBe(TemporaryDisconnected);
    become(Connected);
    // The app goes to the background while the pause runs. Its end must not turn Disconnected into
    // TemporaryDisconnected, not even ten seconds later.
    become(Disconnected);
    vi.advanceTimersByTime(10_000);
    expect(status()).toBe(Disconnected);
  });

  it('uses up the code of the address', () => {
    const { requests, become } = start({ address: '/home?token=stale', answers: [refused, refused, guest] });
    for (let login = 0; login < 3; login++) {
      become(Connected);
      // Two seconds let the pause after a refusal run out, so that the next round starts on a new
      // connection.
      vi.advanceTimersByTime(2000);
    }
    // A refused code would be refused again, so it is sent once and the following logins go
    // without it.
    expect(requests.map(({ tempCode }) => tempCode)).toEqual(['stale', null, null]);
  });
});

describe('a server in trouble', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());
  // A numeric enum holds its names among its values as well, so the names are filtered out, and
  // with them the codes that are not above zero.
  const codes = Object.values(ResultCode).filter(
    (code) => typeof code === 'number' && code > 0,
  ) as ResultCode[];
  const troubles = ['NETWORK', 'NOT_READY', 'NOT_INITIALIZED', 'TIMEOUT', 'BUSY', 'TOO_MANY_REQUESTS'];

  it.each<[string, Record<string, string>]>([
    ['a client', { app_token: 'kept' }],
    ['a guest', {}],
  ])('logs %s out by no other code than a refusal', (_, stored) => {
    // Each code gets a session of its own. A call of navigate is the sign of a logout, so the
    // codes that remain are those after which the client stays where he is.
    const staying = codes.filter((code) => {
      const { become, navigate } = start({ stored, answers: [refusal(code)] });
      become(Connected);
      vi.advanceTimersByTime(2000);
      // The test bed cannot be configured again once it has been used, so it is reset within the
      // loop.
      TestBed.resetTestingModule();
      return !navigate.mock.calls.length;
    });
    // Both lists are sorted, as the order of the enum does not matter. A new code counts as a
    // refusal until it is added to the troubles.
    expect(staying.map((code) => ResultCode[code]).sort()).toEqual(
      troubles.map((name) => `ERR_${name}`).sort(),
    );
  });

  it('is asked less and less often, with all that is good for one login', () => {
    const busy = () => refusal(ResultCode.ERR_BUSY);
    const answers = [busy(), busy(), busy(), busy(), busy(), busy(), { ...client, token: 'own' }];
    const { store, requests, become } = start({ address: '/home?token=once', answers });
    // Measures each pause in steps of one second, from the failed login until the service gives up
    // the connection.
    const pauses = Array.from({ length: 6 }, () => {
      become(Connected);
      const begin = Date.now();
      while (store.selectSignal(selectConnectionStatus)() === Connected) vi.advanceTimersByTime(1000);
      return (Date.now() - begin) / 1000;
    });
    become(Connected);
    // The pause doubles from 2 to 16 seconds; the next would be 32 and is held at 30, where it
    // stays.
    expect(pauses).toEqual([2, 4, 8, 16, 30, 30]);
    // Trouble does not use up the code, unlike a refusal: all seven requests carry 'once'.
    expect(new Set(requests.map(({ tempCode }) => tempCode))).toEqual(new Set(['once']));
  });
});

describe('the login of a link', () => {
  const stored = { app_token: 'kept', app_auth_url: 'trade', app_lk2_bearer_token: 'kept' };
  // Logs in twice with a break between. The first request uses the code of the address, the second
  // shows what the service goes on with when the code is spent.
  const open = (answers: Answer[], address = '/home?token=once') => {
    const session = start({ stored, address, answers });
    session.become(Connected);
    session.become(TemporaryDisconnected);
    session.become(Connected);
    return session;
  };

  it('goes on by its own token, beside the one that is kept', () => {
    const { requests, storage, reload } = open([{ ...client, token: 'own' }, client]);
    // The first request has the code and no token, the second the token from the first answer. The
    // kept token appears in neither.
    expect(requests.map(({ token, tempCode, authProvider }) => [tempCode, token, authProvider])).toEqual([
      ['once', null, AuthProvider.LK2],
      [null, 'own', AuthProvider.LK2],
    ]);
    expect(storage.get('app_token')).toBe('kept');
    expect(reload).not.toHaveBeenCalled();
  });

  it('takes the kind of its client from the server, not from the one that is kept', () => {
    // Both the stored bearer and the address speak for the personal area, yet the answer does not,
    // and the answer counts.
    const { store } = open([{ ...client, token: 'own' }, client], '/home?token=once&lkMode=lk2');
    expect(store.selectSignal(selectIdentity)()!.isLK2).toBe(false);
  });

  it.each<[string, Answer[]]>([
    ['is missing', [{ ...client, token: null }]],
    ['is refused', [{ ...client, token: 'own' }, refusal(ResultCode.ERR_SECURITY)]],
  ])('makes room for the one that is kept when its token %s', (_, answers) => {
    const { storage, reload } = open(answers);
    // Loading the page anew is how the kept session gets its turn. It happens once, and the kept
    // token must still be there for it.
    expect(reload).toHaveBeenCalledOnce();
    expect(storage.get('app_token')).toBe('kept');
  });
});

describe('a login by password', () => {
  const credentials = { login: 'me@example.com', password: 'secret' };
  // The guest's answer comes first, because a password is typed on a connection that is already
  // ready. The answers given here begin with the one to the password.
  const run = (answers: Answer[]) => {
    const session = start({ answers: [guest, ...answers] });
    session.become(Connected);
    const results: unknown[] = [];
    // Every call is a login of its own, and the results of all are gathered in order. A login that
    // is given up leaves nothing here.
    const login = () => session.auth.login(credentials).subscribe((result) => results.push(result));
    return { ...session, results, login };
  };

  it.each([
    [true, 'fresh'],
    [false, undefined],
  ])('moves to the server of a client (remembered: %s)', (rememberMe, kept) => {
    const { actions, requests, storage, results, login, become } = run([
      { ...client, rememberMe },
      client,
      guest,
    ]);
    login();
    expect(results).toEqual([{ result: true }]);
    expect(actions).toContainEqual(updateNextConnectionUrl({ url: 'trade' }));
    // For a client who is not remembered both keys have to be absent, so kept && 'trade' gives
    // undefined as well.
    expect([storage.get('app_token'), storage.get('app_auth_url')]).toEqual([kept, kept && 'trade']);
    // Request 0 was the guest's and request 1 the password's. Request 2 takes the token to the
    // client's own server, and request 3 shows what is left of it after a break.
    become(Connected);
    become(TemporaryDisconnected);
    become(Connected);
    // the token of a client who is not remembered is good for one login
    expect(requests.slice(2).map(({ token }) => token)).toEqual(['fresh', kept ?? null]);
  });

  it('is completed on the next connection when the line takes the login on the own server along', () => {
    // This stream never answers, so the token has been sent but nobody knows whether it was taken.
    const lost = new Subject<AuthorizeResponse>();
    const { requests, login, become } = run([{ ...client, rememberMe: false }, lost, client]);
    login();
    for (let connection = 0; connection < 2; connection++) {
      become(Connected);
      become(TemporaryDisconnected);
    }
    // A token that is not remembered is spent by an answered login, not by one that was merely
    // sent. So the second connection sends 'fresh' again.
    expect(requests.slice(2).map(({ token }) => token)).toEqual(['fresh', 'fresh']);
  });

  it('stays where it is when the answer names no server', () => {
    const { store, requests, login, become } = run([{ ...client, serverAddress: null }, client]);
    login();
    // The address is still the one the reducer was given at the start. The connection is renewed
    // all the same, and the token goes to that same server.
    expect(store.selectSignal(selectConnectionConfig)().url).toBe('ws://guest');
    expect(store.selectSignal(selectConnectionStatus)()).toBe(TemporaryDisconnected);
    become(Connected);
    expect(requests.at(-1)!.token).toBe('fresh');
  });

  const { WaitForCode, WaitForEquipment, WaitForTotpCode, WaitForJurisdiction, GoToFirstStep } = AuthResult;
  it.each([
    ['showSMS', WaitForCode, { length: 6, deviceId: 'd' }],
    ['showEquipment', WaitForEquipment, { deviceId: 'd' }],
    ['showTOTP', WaitForTotpCode, { deviceId: 'd' }],
  ] as const)('asks by %s, and takes yes, no and back', (dialog, authResult, props) => {
    // All three logins meet the same question, and the dialog answers each in another way: with a
    // login, with the wish to go back, and with nothing because it was closed.
    const asked = { authResult, deviceId: 'd' };
    const { results, login, dialogs } = run([asked, asked, asked]);
    dialogs[dialog]
      .mockReturnValueOnce(of(answer(client)))
      .mockReturnValueOnce(of(answer({ authResult: GoToFirstStep })))
      .mockReturnValueOnce(of(undefined));
    login();
    login();
    login();
    // Only the dialog for the SMS gets a length; the 6 is what the remote config in start gives
    // for a number.
    expect(dialogs[dialog]).toHaveBeenCalledWith(props);
    // Going back is no failure and comes without an error, while a closed dialog has one.
    expect(results).toEqual([
      { result: true },
      { result: false },
      { result: false, error: expect.any(AuthMethodError) },
    ]);
  });

  it('lets a client of two companies choose, and goes on with the factors of that one', () => {
    const { requests, results, login, dialogs } = run([
      { authResult: WaitForJurisdiction, jurisdictions: ['bz', 'sc'], deviceId: 'd' },
      { authResult: WaitForCode, deviceId: 'd' },
    ]);
    dialogs.showJurisdictions.mockReturnValue(of('sc'));
    dialogs.showSMS.mockReturnValue(of(answer(client)));
    login();
    // The choice is sent as a second request with the same credentials, together with the device
    // id from the first answer. Its own answer then asks for the SMS code.
    expect(requests.at(-1)).toMatchObject({ jurisdiction: 'sc', deviceId: 'd', login: credentials.login });
    expect(results).toEqual([{ result: true }]);
  });

  // No return value is set for the dialog of companies, as it must not be needed. Unlike after a
  // choice, a question for a code at this point ends the login with an error.
  it('takes the only company unasked, but no further factor after it', () => {
    const { results, login } = run([
      { authResult: WaitForJurisdiction, jurisdictions: ['bz'] },
      { authResult: WaitForCode },
    ]);
    login();
    expect(results).toEqual([{ result: false, error: new Error('Unhandled Response Authorization Result') }]);
  });

  it('is given up by who goes on as a guest while it is under way', () => {
    const late = new Subject<AuthorizeResponse>();
    const { auth, store, storage, results, login } = run([late]);
    login();
    // The guest's decision comes before the server's answer. From then on the answer must neither
    // report a result nor store a token, and the connection stays ready.
    auth.loginAsGuest();
    late.next(answer(client));
    expect([results, storage.has('app_token')]).toEqual([[], false]);
    expect(store.selectSignal(selectConnectionStatus)()).toBe(Ready);
  });

  it('says what went wrong, and stays connected as a guest', () => {
    const lost = new Subject<AuthorizeResponse>();
    const { store, results, login } = run([
      refusal(ResultCode.ERR_CAPTCHA_NEEDED),
      refusal(ResultCode.ERR_SECURITY),
      lost,
    ]);
    // The first two attempts are answered at once; the third hangs on the stream until it is
    // completed below.
    for (let attempt = 0; attempt < 3; attempt++) login();
    // Ending without an answer stands for a line that broke, and is reported as such instead of
    // leaving the form waiting.
    lost.complete();
    // The need for a captcha becomes an error of its own, while a refusal is passed on unchanged.
    // A wrong password does not end the guest's session, in contrast to a refused token.
    expect(results).toEqual([
      { result: false, error: new CaptchaNeededError() },
      { result: false, error: refusal(ResultCode.ERR_SECURITY) },
      { result: false, error: new Error('utils.internet.connection.lost') },
    ]);
    expect(store.selectSignal(selectConnectionStatus)()).toBe(Ready);
  });
});

it('tells the server of a logout before the connection goes', () => {
  const stored = { app_token: 'abc', app_auth_url: 'trade', app_current_account: '5' };
  const { auth, store, storage, become } = start({ stored, answers: [client] });
  become(Connected);
  const seen: ConnectionStatus[] = [];
  // Notes the status at the very moment of the logout action. Looking afterwards would only show
  // the connection already gone.
  TestBed.inject(ScannedActionsSubject).subscribe(({ type }) => {
    if (type === logoutUser.type) seen.push(store.selectSignal(selectConnectionStatus)());
  });
  auth.onLogout();
  // The action needs a live connection to reach the server, so it has to come before the change of
  // status.
  expect(seen).toEqual([Ready]);
  expect(store.selectSignal(selectConnectionStatus)()).toBe(TemporaryDisconnected);
  for (const key of Object.keys(stored)) expect(storage.has(key)).toBe(false);
});

it('a logout whose login screen could not be loaded waits for the network to load the page anew', async () => {
  const { auth, become, navigate, page, reload } = start({ stored: { app_token: 'abc' }, answers: [client] });
  become(Connected);
  // Set after the login, so that it is the way to the login screen which fails.
  navigate.mockRejectedValueOnce(new Error('gone'));
  await expect(auth.logOut()).rejects.toThrow('gone');
  // The window in start says that it is offline, so loading the page now would lead nowhere. Until
  // then the service goes on saying that it is leaving.
  expect([auth.isLeaving(), reload.mock.calls.length]).toEqual([true, 0]);
  page.dispatchEvent(new Event('online'));
  expect(reload).toHaveBeenCalledOnce();
});
