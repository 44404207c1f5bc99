import type { WebSocket } from 'ws';
import type { Backing } from '@core/codec/backing';
import { encodeFrame, type Message } from './frames';

/** The server's side of one trading socket: what it hears goes to `answer`, what it says travels in frames. */
export class TradingLink {
  /** Notifications that the app asked for over this socket. */
  readonly subscribed = new Set<number>();
  private silent = false;

  constructor(
    private readonly socket: WebSocket,
    private readonly answer: (link: TradingLink, request: Request) => void,
  ) {
    socket.on('message', (data, isBinary) => {
      if (!isBinary) this.hear(String(data));
    });
    socket.on('error', () => socket.terminate());
    // The first status ends the requests that were lost, the second asks for a login.
    this.send({ status: 1 });
    this.send({ status: 2 });
  }

  send(...messages: Message[]): void {
    this.sendFrame(encodeFrame(...messages));
  }

  /** Sends bytes that several links may share. */
  sendFrame(frame: Uint8Array): void {
    if (!this.silent) this.socket.send(frame);
  }

  notify(messageId: number, data: Backing): void {
    if (this.subscribed.has(messageId)) this.send({ messageId, data });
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
      if (!this.silent) this.socket.send('\n');
      return;
    }
    const envelope = parsed(text);
    if (envelope?.m === 'Request') {
      this.answer(this, { commandId: envelope.p.m, requestId: envelope.p.r, payload: envelope.p.f });
    } else if (envelope?.m === 'Subscribe') {
      for (const id of envelope.p.f) this.subscribed.add(id);
      this.send({ requestId: envelope.p.r, errorCode: 0 });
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
    return JSON.parse(text) as Envelope;
  } catch {
    return null;
  }
}
