/*
 * Connects to a broker on a local port and lets the SDK's services send commands over one
 * WebSocket. Binary frames are decoded into one shared stream, from which requests pick out their
 * answers by request id and listeners their notifications. Nothing may be asked before `ready`;
 * `loggedIn` waits for it by itself.
 */
import { Subject, filter, firstValueFrom, map, type Observable } from 'rxjs';
import { WebSocket } from 'ws';
import type { Backing } from '@core/codec/backing';
import { CommandError, ErrorPayload } from '@core/errors/command-error';
import { MessageType, type DecodedMessage } from '@core/network/decoded-message';
import { decodeFrame } from '@core/network/frame-decoder';
import { UsersService } from '@sdk/users/users-service';
import { PASSWORD } from './users/people';

/** The shortest client: enough of a network for the app's own command services. */
export class TestClient {
  /**
   * Replays nothing, so a listener must subscribe before its message comes. It must stay above
   * `ready`, whose initializer subscribes to it before the constructor opens the socket.
   */
  private readonly messages = new Subject<DecodedMessage>();
  private readonly socket: WebSocket;
  private requests = 0;

  constructor(port: number) {
    this.socket = new WebSocket(`ws://127.0.0.1:${port}`);
    this.socket.on('message', (data: Buffer, isBinary) => {
      if (isBinary) decodeFrame(data, (message) => this.messages.next(message));
    });
  }

  /** One of the test clients, logged in as the app does it: by the password, and then by the token. */
  static async loggedIn(port: number, login = 'trader@orvexa.test'): Promise<TestClient> {
    const network = new TestClient(port);
    await network.ready;
    const users = new UsersService(network);
    const { token } = await firstValueFrom(users.userAuthorize({ login, password: PASSWORD }));
    await firstValueFrom(users.userAuthorize({ token }));
    return network;
  }

  /** Resolves when the server asks for a login. */
  readonly ready = firstValueFrom(this.messages.pipe(filter(({ status }) => status === 2)));

  commandRequest(m: number, f: Backing = {}): Observable<Backing> {
    return this.ask('Request', (r) => ({ m, r, f }));
  }

  subscribeTo(...f: number[]): Promise<Backing> {
    return firstValueFrom(this.ask('Subscribe', (r) => ({ r, f })));
  }

  /**
   * Without an id, or with 0, all notifications pass.
   */
  onNotification(id?: number): Observable<Backing> {
    return this.messages.pipe(
      filter((one) => one.messageType === MessageType.Notification && (!id || one.commandId === id)),
      map((one) => one.responsePayload),
    );
  }

  close(): void {
    this.socket.terminate();
  }

  private ask(m: string, parameters: (requestId: number) => object): Observable<Backing> {
    // The request goes out when the method is called, not on subscription, and a second subscriber
    // does not send it again.
    const requestId = ++this.requests;
    this.socket.send(JSON.stringify({ m, p: parameters(requestId) }));
    return this.messages.pipe(
      filter((one) => one.requestId === requestId),
      map(({ commandId, errorCode, responsePayload }) => {
        // A missing or zero `errorCode` is a success; another one ends this single stream with an
        // error.
        if (errorCode) throw new CommandError(commandId, errorCode, new ErrorPayload(responsePayload));
        return responsePayload;
      }),
    );
  }
}
