import type { WebSocket } from 'ws';
import type { Backing } from '@core/codec/backing';
import type { TaggedRecord } from '@core/codec/record';
import { ResultCode } from '@core/errors/result-code';
import type { Entry } from '@sdk/command-service';
import { encodeFrame, type Message } from '../frames';
import type { Person } from '../users/people';
import { packed } from './answers';

/** What the app's table says that a notification brings; where it reads the payload itself, any record does. */
export type News<Value> = Value extends TaggedRecord
  ? Value
  : Value extends readonly (infer One)[]
    ? readonly One[]
    : TaggedRecord;

/** One connection of an app to the trading server. */
export class Client {
  /** Before the login only the login itself is served. */
  isLoggedIn = false;
  /** Who has logged in over it; nobody for a guest, and before the login. */
  person: Person | null = null;
  /** Notifications that the app asked for. They add up. */
  readonly subscribed = new Set<number>();
  private silent = false;
  private held: Message[] | null = null;

  constructor(
    private readonly socket: WebSocket,
    private readonly answer: (client: Client, request: Request) => void,
  ) {
    socket.on('message', (data, isBinary) => {
      if (!isBinary) this.hear(String(data));
    });
    socket.on('error', () => socket.terminate());
    // The first status ends the requests that were lost, the second asks for a login.
    this.send({ status: 1 });
    this.send({ status: 2 });
  }

  get isOpen(): boolean {
    return this.socket.readyState === this.socket.OPEN && !this.silent;
  }

  /** A login takes the place of the one before, also that of a guest. */
  logIn(person: Person | null): void {
    this.isLoggedIn = true;
    this.person = person;
  }

  send(...messages: Message[]): void {
    this.sendFrame(encodeFrame(...messages));
  }

  /** Sends bytes that several connections may share. */
  sendFrame(frame: Uint8Array): void {
    if (this.isOpen) this.socket.send(frame);
  }

  notify<Value>({ id }: Entry<[], Value>, news: News<NoInfer<Value>>): void {
    if (!this.subscribed.has(id)) return;
    const message = { messageId: id, data: packed(news) };
    if (this.held) this.held.push(message);
    else this.send(message);
  }

  /** Keeps notifications back until `release`, so that a reply comes before what it brings about. */
  hold(): void {
    this.held ??= [];
  }

  release(): void {
    const messages = this.held ?? [];
    this.held = null;
    if (messages.length) this.send(...messages);
  }

  fallSilent(): void {
    this.silent = true;
  }

  /** Breaks the connection off without a goodbye. */
  cut(): void {
    this.socket.terminate();
  }

  private hear(text: string): void {
    if (text === '\n') {
      if (this.isOpen) this.socket.send('\n');
      return;
    }
    const envelope = parsed(text);
    if (envelope?.m === 'Request') {
      this.answer(this, { commandId: envelope.p.m, requestId: envelope.p.r, payload: envelope.p.f });
    } else if (envelope?.m === 'Subscribe') {
      if (this.isLoggedIn) for (const id of envelope.p.f) this.subscribed.add(id);
      const errorCode = this.isLoggedIn ? ResultCode.ERR_SUCCESS : ResultCode.ERR_ACCESS_DENIED;
      this.send({ requestId: envelope.p.r, errorCode });
    } else {
      console.warn(`Not understood: ${text.slice(0, 200)}`);
    }
  }
}

export interface Request {
  commandId: number;
  requestId: number;
  payload: Backing;
}

type Envelope =
  | { m: 'Request'; p: { m: number; r: number; f: Backing } }
  | { m: 'Subscribe'; p: { r: number; f: number[] } };

function parsed(text: string): Envelope | null {
  try {
    const envelope = JSON.parse(text) as Envelope;
    const isWhole = envelope.m === 'Subscribe' ? Array.isArray(envelope.p.f) : envelope.p.m > 0;
    return isWhole ? envelope : null;
  } catch {
    return null;
  }
}
