import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { DecodedMessage } from './decoded-message';
import { decodeFrame } from './frame-decoder';

/** Milliseconds that the thread waits for an idle moment to start in. */
const PATIENCE = 500;

/** Has binary frames decoded on a thread of its own, so that a large reply doesn't stall the page. */
@Injectable({ providedIn: 'root' })
export class ParsingService {
  /** Once it is at work. */
  private worker: Worker | undefined;
  private readonly decoded = new Subject<DecodedMessage>();

  /** In the order in which the frames were posted. */
  readonly messages = this.decoded.asObservable();

  constructor() {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => this.start(), { timeout: PATIENCE });
    else setTimeout(() => this.start(), PATIENCE);
  }

  postBinaryMessage(bin: ArrayBuffer): void {
    if (this.worker) this.worker.postMessage({ bin });
    // neither the first login nor the first screen waits for the thread: their frames are tiny
    else decodeFrame(new Uint8Array(bin), (message) => this.decoded.next(message));
  }

  private start(): void {
    const worker = new Worker(new URL('./decoder.worker', import.meta.url), {
      type: 'module',
      name: 'binary.worker',
    });
    // its first word is that it has started
    worker.onmessage = () => {
      this.worker = worker;
      worker.onmessage = ({ data }: MessageEvent<DecodedMessage[]>) =>
        data.forEach((message) => this.decoded.next(message));
    };
  }
}
