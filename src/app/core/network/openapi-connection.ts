import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, Subject, catchError, filter, map, switchMap } from 'rxjs';
import { webSocket } from 'rxjs/webSocket';
import { address } from '@environments/address';
import { WindowRef } from '../window-ref';
import { OPENAPI_WS_CONFIG } from './tokens';

export interface OpenapiMessage {
  /** Without the dotted prefixes that the server puts in front. */
  readonly type: string;
  readonly msg: unknown;
}

/**
 * The personal area's notification socket. It lives as long as its token: once it ends, whatever the reason, only
 * the next token opens another one.
 */
@Injectable({ providedIn: 'root' })
export class OpenapiConnection {
  private readonly settings = inject(OPENAPI_WS_CONFIG, { optional: true });
  private readonly console = inject(WindowRef).NativeWindow.console;
  private readonly tokens = new Subject<string>();
  private readonly messages = new Subject<OpenapiMessage>();

  constructor() {
    if (this.settings) this.setupConnection(address('ws', this.settings.url) + '/ntf');
  }

  /** Closes the socket of the token before. No token opens none. */
  setAccessToken(token: string): void {
    this.tokens.next(token);
  }

  /** Nothing is kept for who comes later. */
  getMessages(): Observable<OpenapiMessage> {
    return this.messages.asObservable();
  }

  private setupConnection(url: string): void {
    this.tokens
      .pipe(
        switchMap((token) => (token ? this.open(url, token) : EMPTY)),
        filter(isMessage),
        map((message) => ({ ...message, type: message.type.slice(message.type.lastIndexOf('.') + 1) })),
      )
      .subscribe((message) => this.messages.next(message));
  }

  private open(url: string, token: string): Observable<unknown> {
    const socket = webSocket<unknown>({
      url,
      openObserver: { next: () => this.console.log('Openapi ws connection opened') },
      closeObserver: { next: () => this.console.log('Openapi ws connection closed') },
    });
    // waits for the socket to open
    socket.next({ access_token: token });
    return socket.pipe(
      catchError((error: unknown) => {
        this.console.log(`Openapi ws error ${JSON.stringify(error)}`);
        return EMPTY;
      }),
    );
  }
}

const isMessage = (message: unknown): message is OpenapiMessage =>
  typeof message === 'object' &&
  message !== null &&
  'type' in message &&
  !!message.type &&
  typeof message.type === 'string';

/** What the personal area pushes, as it comes. */
@Injectable({ providedIn: 'root' })
export class OpenapiNotificationService {
  private readonly openapiConnection = inject(OpenapiConnection);

  onNotification(): Observable<OpenapiMessage> {
    return this.openapiConnection.getMessages();
  }
}
