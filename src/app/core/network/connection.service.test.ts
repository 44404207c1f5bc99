/*
 * Tests ConnectionService on fake sockets and fake timers, with the real store, reducers and frame
 * decoder. Frames go from the socket through the service to the decoder and come back as messages
 * that set the connection status; the status then decides whether a socket is opened, pinged,
 * given up or allowed to send. A socket opens only after the storage has been read, so the tests
 * let that time pass before they touch the latest one.
 */
import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngrx/store';
import { delay, of, Subject, type Subscriber } from 'rxjs';
import type { Backing } from '../codec/backing';
import {
  resetConnectionUrlToDefault,
  updateConnectionState,
  updateNextConnectionUrl,
} from '../state/actions';
import { ConnectionStatus } from '../state/connection-status';
import { connectionReducer, logsReducer, sessionReducer } from '../state/reducers';
import { selectConnectionStatus, selectLogs } from '../state/selectors';
import { StorageService } from '../storage/storage.service';
import { ConnectionService } from './connection.service';
import type { DecodedMessage } from './decoded-message';
import { FakeSocket } from './test-socket';
import { decodeFrame } from './frame-decoder';
import { ParsingService } from './parsing.service';
import { RequestType } from './request';
import { WEBSOCKET } from './tokens';

const { Disconnected, Connecting, Connected, Handshake, Authenticated, TemporaryDisconnected, Ready } =
  ConnectionStatus;

const { sockets } = FakeSocket;
const last = () => sockets.at(-1)!;

const SECOND = 1000;
const pass = (time: number) => vi.advanceTimersByTime(time);

/** Time that a read of the storage takes, and so the opening of a socket. */
const READ = 1;

/**
 * Builds the service on the given storage content. Its constructor already begins to connect, so
 * the first socket appears READ milliseconds later without a further call.
 */
function start(stored: Record<string, string> = {}) {
  // Stands for the decoder's output. Tests also push messages into it directly, to imitate a frame
  // that is decoded late.
  const decoded = new Subject<DecodedMessage>();
  const parsing = {
    messages: decoded,
    // Decodes within the same call, so a status that the socket brings is in the store when the
    // call returns.
    postBinaryMessage: (bin: ArrayBuffer) => decodeFrame(new Uint8Array(bin), (m) => decoded.next(m)),
  };
  const storage = { getText: (key: string) => of(stored[key] ?? null).pipe(delay(READ)) };
  TestBed.configureTestingModule({
    providers: [
      provideStore(
        {
          connection: connectionReducer('guest', (host) => `ws://${host}`),
          session: sessionReducer,
          logs: logsReducer(100),
        },
        { runtimeChecks: { strictStateImmutability: false, strictActionImmutability: false } },
      ),
      { provide: WEBSOCKET, useValue: { reconnectInterval: 2000, pingTimeout: 2000, pongTimeout: 60000 } },
      { provide: ParsingService, useValue: parsing },
      { provide: StorageService, useValue: storage },
    ],
  });
  const store = TestBed.inject(Store);
  const connection = TestBed.inject(ConnectionService);
  const request = (commandId: number, payload: Backing = {}) =>
    connection.send({
      type: RequestType.Request,
      commandIds: [commandId],
      requestId: connection.getNewRequestId(),
      payload,
      subscriber: {} as Subscriber<Backing>,
    });
  return {
    connection,
    request,
    decoded,
    dispatch: store.dispatch.bind(store),
    status: store.selectSignal(selectConnectionStatus),
    logged: (line: string) =>
      store
        .selectSignal(selectLogs)()!
        .filter((l) => l.content === line).length,
  };
}

beforeEach(() => {
  // Emptied in place, because `sockets` and FakeSocket must go on sharing one array.
  sockets.length = 0;
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', FakeSocket);
  vi.spyOn(console, 'log').mockImplementation(() => undefined);
});
afterEach(() => {
  // First, since it destroys the service, whose teardown should still meet the fake timers and the
  // fake socket.
  TestBed.resetTestingModule();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

describe('connecting', () => {
  // The stored server counts only together with a token and only if it passes isHost; otherwise
  // the configured address is used.
  it.each([
    ['the guest server when nothing is stored', {}, 'ws://guest'],
    ['the guest server without a token', { app_auth_url: 'trade' }, 'ws://guest'],
    [
      'the guest server for a stored one that is no host',
      { app_auth_url: 'a b:c', app_token: 't' },
      'ws://guest',
    ],
    ['the server where the client stayed logged in', { app_auth_url: 'trade', app_token: 't' }, 'ws://trade'],
  ])('opens the first socket to %s', (_, stored, url) => {
    start(stored);
    pass(READ);
    expect(sockets.map((socket) => socket.url)).toEqual([url]);
  });

  it('moves to another server and closes the former socket', () => {
    const { dispatch, logged } = start();
    pass(READ);
    last().open(Connecting, Connected, Ready);
    dispatch(updateNextConnectionUrl({ url: 'trade' }));
    pass(READ);
    // 3 is the closed state of a WebSocket. The line is logged once, as the first socket had no
    // predecessor. The new one came after a storage read alone: a socket that the service closes
    // itself is no drop and causes no two-second rest.
    expect([last().url, sockets[0]!.readyState, logged('connection closed (completed)')]).toEqual([
      'ws://trade',
      3,
      1,
    ]);
    last().open(Connecting, Connected, Ready);
    dispatch(resetConnectionUrlToDefault());
    pass(READ);
    expect(last().url).toBe('ws://guest');
  });

  it.each([
    ['fails', [], false],
    ['fails when ready', [Connecting, Connected, Ready], false],
    ['accepts and closes', [Connecting, Connected], true],
  ])('knows at once of a server that %s, and tries it every two seconds', (_, statuses, wasClean) => {
    const { status, decoded } = start();
    pass(READ);
    for (let attempt = 1; attempt < 5; attempt++) {
      if (statuses.length) last().open(...statuses);
      last().end(wasClean);
      // its last word may still be with the decoder
      decodeFrame(Uint8Array.of(2, 0x29, Connected), (message) => decoded.next(message));
      // The drop has already cleared the service's socket, so the late Connected is ignored.
      expect(status()).toBe(TemporaryDisconnected);
      pass(2 * SECOND);
      // The two seconds are only the rest. The storage is read again after it, so with a drop at 1
      // ms the routine restarts at 2001 ms and the next socket opens at 2002 ms.
      expect(sockets).toHaveLength(attempt);
      pass(READ);
      expect(sockets).toHaveLength(attempt + 1);
    }
  });

  it('opens a new socket at once when the server says that it disconnects', () => {
    const { status } = start();
    pass(READ);
    last().open(Connecting, Connected, Ready, Disconnected);
    pass(READ);
    // The service keeps the server's Disconnected as TemporaryDisconnected, the status that asks
    // for a socket. Nothing has dropped, so no rest comes first.
    expect([status(), sockets.length]).toEqual([TemporaryDisconnected, 2]);
  });

  it('opens a new socket after a sleep, whatever the status', () => {
    const { status } = start();
    pass(READ);
    last().open(Connecting, Connected, Ready);
    // 200 seconds of normal running: the checks find gaps of 20 seconds, and the messages keep the
    // 62-second silence from being reached.
    for (let i = 0; i < 10; i++) {
      pass(20 * SECOND);
      last().say(Ready);
    }
    expect(sockets).toHaveLength(1);
    // The clock jumps but the timers do not, as in a sleep. The next check measures 45 + 20 = 65
    // seconds, more than the 60 allowed.
    vi.setSystemTime(Date.now() + 45 * SECOND);
    pass(20 * SECOND + READ);
    expect([status(), sockets.length]).toEqual([TemporaryDisconnected, 2]);
  });
});

describe('pausing', () => {
  it('closes the socket and opens none before the resume', () => {
    const { connection, status } = start();
    pass(READ);
    last().open(Connecting, Connected, Ready);
    connection.teardown();
    expect([status(), last().readyState]).toEqual([Disconnected, 3]);
    // Long enough for many wake-up checks and for the 62-second silence; neither may open a socket
    // while the status is Disconnected.
    pass(300 * SECOND);
    expect(sockets).toHaveLength(1);
    connection.restore();
    pass(READ);
    expect(sockets).toHaveLength(2);
  });

  it('keeps the socket of the resume after a long sleep', () => {
    const { connection, status } = start();
    pass(READ);
    last().open(Connecting, Connected, Ready);
    connection.teardown();
    // a sleeping device stops the timers, but not the clock
    vi.setSystemTime(Date.now() + 600 * SECOND);
    connection.restore();
    pass(READ);
    last().open(Connecting, Connected, Ready);
    // Covers the new socket's first check after 20 seconds. It must measure those 20 seconds and
    // not the 600 of the sleep.
    pass(30 * SECOND);
    expect([status(), sockets.length]).toEqual([Ready, 2]);
  });

  it('opens none after a pause that came between two attempts', () => {
    const { connection } = start();
    pass(READ);
    last().end(false);
    // Falls into the two-second rest. When the routine begins anew, it finds the status
    // Disconnected and waits.
    connection.teardown();
    pass(30 * SECOND);
    expect(sockets).toHaveLength(1);
  });

  it('closes a socket that is still opening', () => {
    const { connection } = start();
    pass(READ);
    // The socket has not opened yet, so it is the end of the subscription, through tornDown, that
    // closes it.
    connection.teardown();
    expect(last().readyState).toBe(3);
  });

  it('opens no socket for an address that was still being read', () => {
    const { connection } = start();
    // Comes before READ has passed and cancels the pending read. Only that read ends, not the
    // whole routine, so restore can start another.
    connection.teardown();
    pass(SECOND);
    expect(sockets).toEqual([]);
    connection.restore();
    pass(SECOND);
    expect(sockets).toHaveLength(1);
  });

  it('takes no status from a frame that was decoded after the pause', () => {
    const { connection, decoded, status } = start();
    pass(READ);
    last().open(Connecting);
    connection.teardown();
    // Were this status taken, the store would say Connected without any socket.
    decodeFrame(Uint8Array.of(2, 0x29, Connected), (message) => decoded.next(message));
    expect(status()).toBe(Disconnected);
  });
});

describe('keeping the link alive', () => {
  it('answers each silence of two seconds with a line feed, but not before the first message', () => {
    start();
    pass(READ);
    last().open(Connecting, Connected);
    pass(10 * SECOND);
    // The frame that brought Connected came before the service began to listen for silences, so no
    // countdown is running yet.
    expect(last().sent).toEqual([]);
    for (let pings = 1; pings < 4; pings++) {
      last().onmessage?.({ data: '\n' });
      pass(2 * SECOND - 1);
      expect(last().sent).toHaveLength(pings - 1);
      // One silence gives one ping, however long it lasts; only another received frame starts a
      // new countdown.
      pass(30 * SECOND);
      expect(last().sent).toHaveLength(pings);
    }
    expect(new Set(last().sent)).toEqual(new Set(['\n']));
  });

  it.each([
    ['while connecting', [Connecting]],
    ['during the handshake', [Connecting, Handshake]],
    ['once authenticated', [Connecting, Authenticated]],
    ['before the answer to the login', [Connecting, Connected]],
    ['when ready', [Connecting, Connected, Ready]],
  ])('gives up a link that falls silent %s after 62 seconds', (_, statuses) => {
    const { logged, status } = start();
    pass(READ);
    last().open(...statuses);
    // 62 seconds are the ping timeout of 2 plus the pong timeout of 60, counted from the last
    // received frame or the making of the socket. The pings sent when ready do not prolong it.
    pass(62 * SECOND - 1);
    expect(sockets).toHaveLength(1);
    pass(1 + READ);
    expect([status(), sockets.length, logged('Disconnect (pong timeout)')]).toEqual([
      TemporaryDisconnected,
      2,
      1,
    ]);
  });

  it('does not mind a clock that is set back', () => {
    const { status } = start();
    pass(READ);
    last().open(Connecting, Connected, Ready);
    // Timers that compare with the clock would now wait an hour longer. The ping must still come
    // after 2 seconds and the loss be noticed after 62.
    vi.setSystemTime(Date.now() - 3600 * SECOND);
    pass(2 * SECOND);
    expect(last().sent).toEqual(['\n']);
    pass(60 * SECOND);
    expect(status()).toBe(TemporaryDisconnected);
  });
});

describe('sending', () => {
  it('lets only the login out before the session is ready', () => {
    const { request, dispatch } = start();
    pass(READ);
    request(96);
    last().open(Connecting, Connected);
    request(2000);
    request(96, { s1: [65, 0], u2: '7' });
    dispatch(updateConnectionState({ status: Ready }));
    request(2002);
    // The first 96 came before Connected and 2000 before Ready. Both were dropped, not queued, but
    // had used up the ids 1 and 2, so the requests that went out carry 3 and 4.
    expect(last().sent).toEqual([
      '{"m":"Request","p":{"m":96,"r":3,"f":{"s1":[65,0],"u2":"7"}}}',
      '{"m":"Request","p":{"m":2002,"r":4,"f":{}}}',
    ]);
  });
});
