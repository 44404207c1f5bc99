/*
 * Runs the personal area's connection against a fake WebSocket and checks which sockets it opens
 * and which messages get through. `start` joins the real connection and notification classes. The
 * `token` function it returns hands over a token, then plays the server accepting the socket.
 * Sockets made in a test gather in one shared list.
 */
import { TestBed } from '@angular/core/testing';
import { OpenapiNotifications } from '../rest/openapi-notifications';
import { FakeSocket } from './test-socket';
import { OpenapiConnection, OpenapiNotificationService } from './openapi-connection';
import { OPENAPI_WS_CONFIG, OPENAPI_WS_NETWORK } from './tokens';

const { sockets } = FakeSocket;
const open = () => sockets.filter(({ readyState }) => readyState === 1);
let lines: string[];

function start() {
  TestBed.configureTestingModule({
    providers: [
      { provide: OPENAPI_WS_CONFIG, useValue: { url: 'member' } },
      { provide: OPENAPI_WS_NETWORK, useExisting: OpenapiNotificationService },
    ],
  });
  const heard: unknown[] = [];
  const notifications = TestBed.inject(OpenapiNotifications);
  notifications.onTransactionResponse().subscribe((transaction) => heard.push(transaction));
  const connection = TestBed.inject(OpenapiConnection);
  return {
    heard,
    token(token: string) {
      connection.setAccessToken(token);
      // An empty token leaves no socket connecting, so nothing is opened here.
      sockets.findLast(({ readyState }) => readyState === 0)?.open();
    },
  };
}

beforeEach(() => {
  // Emptied in place, because `sockets` here and the static field are the same array.
  sockets.length = 0;
  lines = [];
  // rxjs picks up the global when a connection is made, so the stub has to stand before the first
  // token.
  vi.stubGlobal('WebSocket', FakeSocket);
  vi.spyOn(console, 'log').mockImplementation((line: string) => void lines.push(line));
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it('keeps one socket open, for the newest token, and none for no token', () => {
  const { token } = start();
  expect(sockets).toEqual([]);
  token('one');
  token('two');
  expect(open().map(({ url, sent }) => [url, sent])).toEqual([
    ['ws://member/ntf', ['{"access_token":"two"}']],
  ]);
  token('');
  // Closed sockets stay in the list: 2 shows that the empty token made no third.
  expect([open(), sockets.length]).toEqual([[], 2]);
});

it('hears what it knows the name of, with and without prefixes', () => {
  const { token, heard } = start();
  token('one');
  const say = (message: unknown) => open()[0]!.onmessage?.({ data: JSON.stringify(message) });
  say({ type: 'TransactionResponseNotification', msg: 1 });
  say({ type: 'a.b.TransactionResponseNotification', msg: 2 });
  // The first is cut down to "more"; the others are no non-empty string.
  for (const type of ['TransactionResponseNotification.more', '', undefined, 7]) say({ type, msg: 3 });
  say(null);
  // Arrives only if the dropped messages left the stream alive.
  say({ type: 'TransactionResponseNotification', msg: 4 });
  expect(heard).toEqual([1, 2, 4]);
});

it.each([
  ['an unclean close', (socket: FakeSocket) => socket.end(false)],
  ['a clean close', (socket: FakeSocket) => socket.end(true)],
  ['a frame that is no JSON', (socket: FakeSocket) => socket.onmessage?.({ data: 'one {' })],
])('opens no socket after %s until the next token', (name, end) => {
  const { token } = start();
  token('one');
  end(open()[0]!);
  expect([open(), sockets.length]).toEqual([[], 1]);
  expect(lines.some((line) => line.startsWith('Openapi ws error '))).toBe(name !== 'a clean close');
  // The same token again is enough, as tokens are not compared.
  token('one');
  expect(open()).toHaveLength(1);
});
