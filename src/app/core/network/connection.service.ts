import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  catchError,
  combineLatest,
  debounce,
  EMPTY,
  filter,
  interval,
  map,
  merge,
  type Observable,
  repeat,
  startWith,
  Subject,
  switchMap,
  take,
  takeUntil,
  tap,
  timeInterval,
  timer,
  withLatestFrom,
} from 'rxjs';
import { webSocket, type WebSocketSubject } from 'rxjs/webSocket';
import { address, isHost } from '@environments/address';
import { sessionIdentityUpdate, sessionUpdate, updateConnectionState } from '../state/actions';
import { ConnectionStatus } from '../state/connection-status';
import { CoreStoreService } from '../state/core-store.service';
import { StoredLogin } from '../storage/stored-login';
import { LOGGER } from '../tokens';
import { type DecodedMessage, MessageType } from './decoded-message';
import { CMD_USER_AUTHORIZE } from './message-ids';
import { ParsingService } from './parsing.service';
import { type RequestEntry, requestText } from './request';
import { WEBSOCKET } from './tokens';

type Frame = string | ArrayBuffer;

const WAKE_UP_CHECK = 20_000;
/** Only a page that was frozen, as when the device slept, leaves such a gap before a check. */
const ASLEEP = 60_000;

/** By a plain timer: `debounceTime` measures by the clock, which may be set back. */
const silence = <Value>(milliseconds: number) => debounce<Value>(() => timer(milliseconds));

/**
 * The one socket to the trading server. Four streams look after it, each with a job of its own: connecting,
 * noticing that the page has slept, keeping the link alive, and noticing that it is lost. They meet in the
 * connection status, which the server, the session and this service set.
 */
@Injectable({ providedIn: 'root' })
export class ConnectionService {
  private readonly timing = inject(WEBSOCKET);
  private readonly store = inject(CoreStoreService);
  private readonly login = inject(StoredLogin);
  private readonly parsing = inject(ParsingService);
  private readonly logger = inject(LOGGER);

  private socket: WebSocketSubject<Frame> | undefined;
  private readonly socketMade = new Subject<void>();
  private readonly tornDown = new Subject<void>();
  private readonly dropped = new Subject<void>();
  /** What the sockets bring, one after the other. */
  private readonly received = new Subject<Frame>();
  private readonly decoded = new Subject<DecodedMessage>();
  private lastRequestId = 0;
  private sentCharacters = 0;
  private receivedBytes = 0;

  /** Replies and notifications. */
  readonly messages = this.decoded.asObservable();

  constructor() {
    this.parsing.messages.pipe(takeUntilDestroyed()).subscribe((message) => this.onData(message));
    this.received.subscribe((frame) => this.receive(frame));
    this.resetupPingPong()
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.sendPing());
    this.lostLinks()
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.logger.info('Disconnect (pong timeout)');
        this.update(ConnectionStatus.TemporaryDisconnected);
      });
    this.connectRoutine()
      .pipe(takeUntilDestroyed())
      .subscribe((frame) => this.received.next(frame));
    inject(DestroyRef).onDestroy(() => this.teardown());
  }

  /** Never starts again, so that a late reply can't be taken for another one's. */
  getNewRequestId(): number {
    return ++this.lastRequestId;
  }

  /** Sends the request, or drops it when the status doesn't let it out now. */
  send(entry: RequestEntry): void {
    this.store.connectionStatus$
      .pipe(
        take(1),
        filter((status) => canMessageBeSentNow(status, entry)),
      )
      .subscribe(() => {
        const text = requestText(entry);
        this.sentCharacters += text.length;
        this.socket?.next(text);
      });
  }

  restore(): void {
    this.update(ConnectionStatus.TemporaryDisconnected);
  }

  teardown(): void {
    this.close();
    this.tornDown.next();
    this.update(ConnectionStatus.Disconnected);
    this.store.dispatch(sessionUpdate({ authResponse: undefined }));
    this.store.dispatch(sessionIdentityUpdate({ identityInfo: undefined }));
  }

  /** Opens a socket whenever the status asks for one. After a socket has dropped, it rests and begins anew. */
  private connectRoutine(): Observable<Frame> {
    const state = combineLatest([this.store.connectionStatus$, this.store.connectionConfig$]);
    const checks = this.socketMade.pipe(
      // A new socket starts the checks anew. Else the first check after a resume would find the gap that the sleep has
      // left, and replace the socket that was opened after it.
      startWith(undefined),
      switchMap(() => interval(WAKE_UP_CHECK).pipe(timeInterval())),
      tap(({ interval: gap }) => gap > ASLEEP && this.restore()),
    );
    return merge(state, checks).pipe(
      withLatestFrom(state),
      filter(([, [status]]) => status === ConnectionStatus.TemporaryDisconnected),
      switchMap(([, [, { url }]]) => this.nextAddress(url).pipe(takeUntil(this.tornDown))),
      tap(() => this.closePrevious()),
      switchMap((url) => this.open(url).pipe(takeUntil(this.tornDown))),
      takeUntil(this.dropped),
      repeat({ delay: this.timing.reconnectInterval }),
    );
  }

  /** The server where the client stayed logged in goes before the configured one. */
  private nextAddress(configured: string): Observable<string> {
    return this.login
      .read()
      .pipe(map(({ token, server }) => (token && isHost(server) ? address('ws', server) : configured)));
  }

  private closePrevious(): void {
    if (!this.socket) return;
    this.close();
    this.logger.info('connection closed (completed)');
  }

  private close(): void {
    const { socket } = this;
    // first, so that its end is not taken for a drop
    this.socket = undefined;
    socket?.complete();
  }

  private open(url: string): Observable<Frame> {
    const log = (line: string) => ({ next: () => this.logger.info(line) });
    this.logger.info('connection opening...');
    const socket = webSocket<Frame>({
      url,
      binaryType: 'arraybuffer',
      serializer: (text) => text,
      deserializer: ({ data }: MessageEvent<Frame>) => data,
      openObserver: log('connection established'),
      closingObserver: log('connection is closing by server'),
      closeObserver: log('connection is closed'),
    });
    this.socket = socket;
    this.socketMade.next();
    return socket.pipe(
      catchError(() => EMPTY),
      tap({ complete: () => socket === this.socket && this.onDrop() }),
    );
  }

  /** The socket has failed or was closed, and the app did not ask for it. */
  private onDrop(): void {
    this.socket = undefined;
    // before the status, which would otherwise open the next socket without a rest
    this.dropped.next();
    this.update(ConnectionStatus.TemporaryDisconnected);
  }

  /** Once the server has spoken on a connection, each silence is met with a sign of life. */
  private resetupPingPong(): Observable<Frame> {
    return this.store.connectionStatus$.pipe(
      filter((status) => status === ConnectionStatus.Connected || !isLinked(status)),
      switchMap((status) => {
        if (status !== ConnectionStatus.Connected) return EMPTY;
        this.logger.info('connection esteblished (status Connected)');
        return this.received.pipe(silence(this.timing.pingTimeout));
      }),
    );
  }

  private sendPing(): void {
    // one character, and counted as two
    this.sentCharacters += 2;
    this.socket?.next('\n');
  }

  /** Also watches a link that breaks before the login, when no sign of life is sent yet. */
  private lostLinks(): Observable<unknown> {
    return merge(this.received, this.socketMade).pipe(
      silence(this.timing.pingTimeout + this.timing.pongTimeout),
      withLatestFrom(this.store.connectionStatus$),
      filter(([, status]) => isLinked(status)),
    );
  }

  private receive(frame: Frame): void {
    if (typeof frame === 'string') {
      this.receivedBytes += frame.length;
    } else {
      this.receivedBytes += frame.byteLength;
      this.parsing.postBinaryMessage(frame);
    }
  }

  private onData(message: DecodedMessage): void {
    switch (message.messageType) {
      case MessageType.Status:
        // the decoder may still hand out a frame of a socket that is gone
        if (this.socket) this.update(message.status || ConnectionStatus.TemporaryDisconnected);
        break;
      case MessageType.Response:
      case MessageType.Notification:
      case MessageType.Subscription:
        this.decoded.next(message);
        break;
      default:
        this.logger.error(`Connection server: unknown server message type: ${message.messageType}`);
    }
  }

  private update(status: ConnectionStatus): void {
    this.store.dispatch(updateConnectionState({ status }));
  }
}

const isLinked = (status: ConnectionStatus) =>
  status !== ConnectionStatus.Disconnected && status !== ConnectionStatus.TemporaryDisconnected;

/** Before the login only the login itself goes out. */
function canMessageBeSentNow(status: ConnectionStatus, { commandIds }: RequestEntry): boolean {
  return (
    status === ConnectionStatus.Ready ||
    (status === ConnectionStatus.Connected && commandIds[0] === CMD_USER_AUTHORIZE)
  );
}
