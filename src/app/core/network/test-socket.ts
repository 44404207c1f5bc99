/*
 * Stands in for the browser's WebSocket: each instance adds itself to a static list, where a test
 * finds it and plays the server through `open`, `say` and `end`.
 */
import type { ConnectionStatus } from '../state/connection-status';

/** The server's end, as far as the app's socket layer sees it. */
export class FakeSocket {
  static readonly sockets: FakeSocket[] = [];

  readyState = 0;
  readonly sent: string[] = [];
  onopen?: () => void;
  onmessage?: (event: { data: string | ArrayBuffer }) => void;
  onerror?: (event: object) => void;
  onclose?: (event: { wasClean: boolean }) => void;

  constructor(readonly url: string) {
    FakeSocket.sockets.push(this);
  }
  send(text: string) {
    this.sent.push(text);
  }
  close() {
    this.end(true);
  }
  open(...statuses: ConnectionStatus[]) {
    this.readyState = 1;
    this.onopen?.();
    for (const status of statuses) this.say(status);
  }
  say(status: ConnectionStatus) {
    this.onmessage?.({ data: Uint8Array.of(2, 0x29, status).buffer });
  }
  end(wasClean: boolean) {
    // Set before the handlers run: one that still saw an open socket could call `close` and end up
    // here again.
    this.readyState = 3;
    if (!wasClean) this.onerror?.({});
    this.onclose?.({ wasClean });
  }
}
